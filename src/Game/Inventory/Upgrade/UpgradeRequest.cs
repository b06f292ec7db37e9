namespace Hubbub.Game.Inventory;

/// <summary>Asks the world server to change an item. The changed item is in the bag by the time the answer comes.</summary>
internal static class UpgradeRequest
{
    public static UpgradeItem For(long id, int type, params IEnumerable<long> materials)
    {
        var request = new UpgradeItem { id = id, type = type };
        request.materialIDs.AddRange(materials);
        return request;
    }

    /// <summary>The loading indicator keeps the player from asking again meanwhile, and a refusal is shown.</summary>
    public static void Send(this UpgradeItem request, Action<UpgradeItem.Result> onSuccess, Action<UpgradeItem.Result?>? onReply = null) =>
        WorldClient.Get().Ask(request, onSuccess, withLoading: true, onReply: onReply);
}
