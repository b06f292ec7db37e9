/*
 * Handles one request type that covers many kinds of work on an item. Upgrade finds the item and
 * picks a method by the request's type, here or in LevelUps; each returns a refusal, or null when
 * the work is done. After a success Tell reports the changed item, and the answer goes out last.
 * PutOn and Merge share FindFree, which leaves only pins that can be used.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Work on one item. What it costs is taken, and every change is told, before the answer goes out.</summary>
internal static class Upgrades
{
    /// <summary>
    /// The lowest item level for a change of colour, washing included.
    /// </summary>
    private const int DyeLevel = 3;
    private const int PinsToMerge = 3;

    public static readonly Refusal NotPossible = new(StatusCode.FAILED, "Server_Upgrades_NotPossible");
    public static readonly Refusal NoTicket = new(StatusCode.FAILED, "Server_Upgrades_NoTicket");
    private static readonly Refusal NotThreeAlike = new(StatusCode.FAILED, "Server_Upgrades_NotThreeAlike");

    public static void AddTo(Router router) => router.On<UpgradeItem>(ServerKind.World, Upgrade);

    private static void Upgrade(Session session, UpgradeItem request)
    {
        // The result is created before the work because Merge and Promote add the new items to its
        // list.
        var (player, result) = (session.Player, new UpgradeItem.Result());
        // The request must name an item the player owns even for a merger or a promotion, which
        // otherwise work on materialIDs alone.
        var refusal = player.FindOwned(request.id) is not { } item
            ? Refusal.NotYours
            : request.type switch
            {
                UpgradeItemType.NORMAL => LevelUps.Improve(player, item),
                UpgradeItemType.UPGRADE_ACCESSORY => LevelUps.Feed(player, item, request.materialIDs),
                UpgradeItemType.OPTION_ACCESSORY => LevelUps.DrawOptions(player, item),
                UpgradeItemType.DYE_ACCESSORY => Dye(player, item, wash: request.param2 == 1),
                UpgradeItemType.BADGE_EQUIP => PutOn(player, item, request.materialIDs, session.Server.Now),
                UpgradeItemType.BADGE_UNEQUIP => TakeOff(player, item, request.materialIDs),
                UpgradeItemType.BADGE_MERGER => Merge(player, request.materialIDs, result.addItems, session.Server.Now),
                UpgradeItemType.PROMOTION => LevelUps.Promote(player, request.materialIDs, result.addItems),
                UpgradeItemType.CHANGE_AVATAR_JOB => LevelUps.ChangeJob(player, item),
                UpgradeItemType.CHARACATER_LEVELUP => LevelUps.Practise(player, item),
                _ => NotPossible,
            };
        // Null means success, so a refused request reports no change to the item.
        if (refusal == null)
            Tell(player, player.Find(request.id)!);
        if (request.type is UpgradeItemType.BADGE_EQUIP or UpgradeItemType.BADGE_UNEQUIP)
            player.ShowToEdgeAgain();
        session.Reply(result, refusal);
    }

    /// <summary>Another colour than before, whichever; washing it out costs nothing.</summary>
    private static Refusal? Dye(Player player, TItem item, bool wash)
    {
        // An unknown item gets an empty palette. That is harmless for palette[0] below, as the
        // filter runs only for colours that exist. With a palette of 4, 6 and 9, an undyed item
        // counts as 4 and leaves 6 and 9.
        var palette = Item.Find(item.dataID)?.Dyes ?? [];
        var others = palette.Where(color => color != (item.color1 == 0 ? palette[0] : item.color1)).ToArray(); // undyed, it has the first
        if (others.Length == 0 || item.level < DyeLevel)
            return NotPossible;
        // The scroll is used up only after the other checks have passed; washing skips this step.
        if (!wash && !player.Use(ItemIDs.SCROLL_DYE, 1))
            return NoTicket;
        item.color1 = wash ? 0 : ServerRandom.Pick(others);
        return null;
    }

    /// <summary>In place of the one that was there. A pin holds one costume only.</summary>
    private static Refusal? PutOn(Player player, TItem costume, List<long> pins, double now) =>
        FindFree(player, pins, now) is [var pin] && Wardrobe.SetPin(costume, pin, (uint)pin.id) ? null : NotPossible;

    /// <summary>
    /// Looks the pin up directly, because FindFree would leave out a pin that is in use. Only the
    /// first id counts, and 0 clears the place.
    /// </summary>
    private static Refusal? TakeOff(Player player, TItem costume, List<long> pins)
    {
        if (pins.Count == 0 || player.Find(pins[0]) is not { } pin || !Wardrobe.SetPin(costume, pin, 0))
            return NotPossible;
        return null;
    }

    private static Refusal? Merge(Player player, List<long> ids, List<TItem> made, double now)
    {
        // FindFree drops repeated ids, so naming one pin three times yields a single pin and is
        // refused.
        var pins = FindFree(player, ids, now);
        // The length is checked first, which makes pins[0] safe to read.
        if (pins.Length != PinsToMerge || Array.Exists(pins, pin => pin.dataID != pins[0].dataID))
            return NotThreeAlike;
        // Looked up before any pin is taken, so a kind that merges into nothing costs the player
        // nothing.
        if (Item.Find(pins[0].dataID) is not { MergeResult: > 0 and var better })
            return NotPossible;
        foreach (var pin in pins)
            player.Take(pin);
        made.AddRange(player.Grant(better, 1));
        return null;
    }

    /// <summary>Those of them that hold nothing.</summary>
    private static TItem[] FindFree(Player player, List<long> ids, double now) =>
        [
            .. ids.Distinct()
                .Select(player.Find)
                .OfType<TItem>()
                .Where(pin => pin is { count: > 0, locked: false } && !Wardrobe.IsPinned(player, pin, now)),
        ];

    /// <summary>Others see it, too, if it is worn.</summary>
    private static void Tell(Player player, TItem item)
    {
        // The item is told by itself first; the wider change follows only when Follow returns
        // true.
        player.Changed(item);
        if (Wardrobe.Follow(player, item))
            player.Changed();
    }
}
