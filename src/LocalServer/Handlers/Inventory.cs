using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players do with the items in their bag.</summary>
internal static class Inventory
{
    private static readonly Refusal AlreadyBought = new(StatusCode.NOT_BUYABLE, "Server_Shop_AlreadyBought");
    private static readonly Text Timed = new("Server_Inventory_Timed");

    public static void AddTo(Router router)
    {
        router.On<LockCashItem>(ServerKind.World, Lock);
        router.On<SyncUseItemCount>(ServerKind.World, (session, request) => Change(session, request.itemID, item =>
            {
                if (request.count > 0 && request.count <= item.count)
                    item.count -= request.count;
            }));
        router.On<UseCashItem, UseCashItem.Result>(ServerKind.World, Use);
    }

    /// <summary>What is lent stays locked.</summary>
    private static void Lock(Session session, LockCashItem request)
    {
        var isLent = session.Player.Find(request.itemID) is { untilAt: > 0 };
        Change(session, request.itemID, item => item.locked = request.locked || isLent);
        if (isLent && !request.locked)
            session.Send(new Alert { text = Timed.In(session.Player.Language) });
    }

    /// <summary>The client has already shown the change: it hears how the item stands now, also when nothing came of it.</summary>
    private static void Change(Session session, long itemID, Action<TItem> change)
    {
        if (session.Player.Find(itemID) is not { } item)
            return;
        change(item);
        session.Player.Changed(item);
    }

    private static Refusal? Use(Session session, UseCashItem request)
    {
        var (player, refusal) = (session.Player, (Refusal?)null);
        var item = player.Find(request.itemID);
        var row = item == null ? null : Item.Find(item.dataID);
        if (row?.Season is { } season)
            refusal = Seasons.Use(session, item!, season, request.param1);
        else if (item == null || player.FindOwned(item.id) == null || !item.IsAliveAt(session.Server.Now))
            refusal = Refusal.NotYours;
        else if (row is { Kind: ItemKind.SET, IsUsable: true })
            Open(session, item, row);
        else if (row is { Kind: ItemKind.SET, Limit: not Limit.None })
            refusal = AlreadyBought; // the entry only counts the purchase
        else if (Wardrobe.CanWear(item)) // the shop asks for whatever is clicked; an emote is only looked at
        {
            Wear(player, item, off: request.param2 == 1, asCover: request.param1 == 1);
            player.Changed();
            if (row!.Kind == ItemKind.TITLE)
                session.Server.Hall.HandleRenamed(player);
        }
        return refusal;
    }

    /// <summary>One of the boxes in the bag, with what is in it.</summary>
    private static void Open(Session session, TItem boxes, Item box)
    {
        session.Player.Use(boxes.dataID, 1);
        var got = new ShowGotItems { playGreat = box.Grade > 0 };
        got.addItems.AddRange(Delivery.Hand(session, box.Content));
        session.Send(got);
    }

    /// <summary>Trails and titles come without a word whether they go on or off: the one that is worn goes off.</summary>
    private static void Wear(Player player, TItem item, bool off, bool asCover)
    {
        var isWorn = Wardrobe.IsWorn(player, item);
        off |= isWorn && Item.Find(item.dataID)?.Kind is ItemKind.TRAIL or ItemKind.TITLE;
        if (off && (!isWorn || !Wardrobe.CanTakeOff(item)))
            return;

        // An item is in one slot at most.
        if (Wardrobe.IsCover(player, item))
            Wardrobe.Cover(player, item, null);
        else if (isWorn && Wardrobe.CanTakeOff(item))
            Wardrobe.TakeOff(player, item);
        if (off)
            return;
        if (asCover && Wardrobe.CanCover(item))
            Wardrobe.Cover(player, item, item);
        else
            Wardrobe.PutOn(player, item);
    }
}
