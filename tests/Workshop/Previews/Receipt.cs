using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Tables;
using network;

namespace Hubbub.Workshop;

/// <summary>What a player has got for a price.</summary>
public static class Receipt
{
    /// <summary>The price of a line for everybody, in gold. The line is gone when it was read.</summary>
    private const int Megaphone = 500;

    /// <summary>Kinds of items of which one is as good as several.</summary>
    private static readonly ItemKind[] EnoughOnce = [ItemKind.AVATAR_EMOTION, ItemKind.NAMETAG, ItemKind.NAME_COLOR, ItemKind.TITLE];

    /// <summary>The rows of the item table, for sale or not.</summary>
    public static IEnumerable<int> Goods => Item.Rows.Select(static row => row.ID);

    /// <summary>Something is otherwise than before, and not only what a price is paid with.</summary>
    /// <param name="saved">The player's record before, as the server keeps it.</param>
    public static bool HasGained(byte[] saved, LoginResult record)
    {
        var (before, after) = (PlayerStore.Decode(saved), networkSerializer.Clone(record));
        var gold = after.player!.@private!.gameMoney - before.player!.@private!.gameMoney;
        if (gold is > 0 or -Megaphone || after.currencies.Exists(now => before.currencies.Exists(then => IsMore(now, then))))
            return true;
        foreach (var each in (LoginResult[])[before, after])
        {
            each.currencies.Clear();
            each.achievements.Clear();
            (each.player!.@private!.gameMoney, each.player.@private.traitMoney, each.player.@public!.online) = (0, 0, false);
            each.player.privateBag!.items.RemoveAll(static item => Item.Find(item.dataID) is { Kind: ItemKind.SET, IsUsable: false }); // counts
        }
        var owned = before.player.privateBag!.items;
        after.player.privateBag!.items.RemoveAll(item => !owned.Exists(old => old.id == item.id) && IsEnough(item, owned));
        foreach (var item in after.player.privateBag.items)
            if (owned.Find(old => old.id == item.id) is { } old && (item.count < old.count || IsEnough(item, owned)))
                item.count = old.count;
        return !networkSerializer.Encode(before).AsSpan().SequenceEqual(networkSerializer.Encode(after));
    }

    private static bool IsMore(TCurrency now, TCurrency then) => now.type == then.type && now.amount > then.amount;

    /// <summary>The player has that item for good already.</summary>
    private static bool IsEnough(TItem item, List<TItem> owned) =>
        owned.Exists(old => old.dataID == item.dataID && old is { count: > 0, untilAt: 0 })
        && (item.untilAt > 0 || EnoughOnce.Contains(Item.Find(item.dataID)!.Kind));
}
