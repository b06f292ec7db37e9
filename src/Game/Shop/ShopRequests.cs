namespace Hubbub.Game.Shop;

/// <summary>What the shop screens ask of the server without a dialog of their own, and without the loading indicator.</summary>
internal static class ShopRequests
{
    /// <param name="onResult">Gets every result, unjudged.</param>
    public static void Buy(int id, int param1, Action<BuyCashItem.Result> onResult) =>
        WorldClient.Get().Ask(new BuyCashItem { itemID = id, param1 = param1 }, onResult, judge: Judge.None);

    public static void Use(long id, int param1, Action onSuccess) =>
        WorldClient.Get().Ask<UseCashItem.Result>(new UseCashItem { itemID = id, param1 = param1 }, _ => onSuccess());
}
