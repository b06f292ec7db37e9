using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>What players do with the items in their bag.</summary>
internal static class Inventory
{
    public static void AddTo(Router router)
    {
        router.On<LockCashItem>(Place.World, (session, request) => Change(session, request.itemID, item => item.locked = request.locked));
        router.On<SyncUseItemCount>(Place.World, (session, request) => Change(session, request.itemID, item =>
        {
            if (request.count > 0 && request.count <= item.count) item.count -= request.count;
        }));
    }

    /// <summary>The client has already shown the change: it hears how the item stands now, also when nothing came of it.</summary>
    private static void Change(Session session, long itemID, Action<TItem> change)
    {
        if (session.Player.Bag.Find(item => item.id == itemID) is not { } item) return;
        change(item);
        session.Player.Changed(item);
    }
}
