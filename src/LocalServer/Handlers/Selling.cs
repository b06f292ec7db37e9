/*
 * Takes a list of items from a player and pays gold for them, or refuses the whole list. Sell
 * checks every item before it changes anything; IsSaleable and the sum both use PriceOf, where 0
 * means that an item can't be sold.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Selling items for gold.</summary>
internal static class Selling
{
    private static readonly Refusal Unsaleable = new(StatusCode.FAILED, "Server_Selling_Unsaleable");

    public static void AddTo(Router router) => router.On<SellItem>(ServerKind.World, Sell);

    /// <summary>All of them or none: the player has agreed to one sum.</summary>
    private static void Sell(Session session, SellItem request)
    {
        var (player, result) = (session.Player, new SellItem.Result());
        // An ID sent twice would otherwise be paid twice. Unknown IDs must stay in the array as
        // null, so that they fail the check below.
        var items = request.materialIDs.Distinct().Select(player.Find).ToArray();
        var isPossible =
            items.Length > 0
            && items.Length <= Tuning.Get("Sell_Item_Min_Max_Count", 1)
            && Array.TrueForAll(items, item => IsSaleable(player, item));
        if (isPossible)
        {
            // One item that fails refuses all, so each item is known to be there and to have a
            // price above 0 here.
            var sum = items.Sum(item => PriceOf(item!));
            player.Take(items!);
            player.Earn(CurrencyType.GOLD, sum);
            result.addItems.Add(new TItem { dataID = ItemIDs.COIN, count = sum });
        }
        session.Reply(result, isPossible ? null : Unsaleable);
    }

    /// <summary>
    /// Locked or worn items can't be sold, nor those whose price is rounded down to 0.
    /// </summary>
    private static bool IsSaleable(Player player, TItem? item) =>
        item is { count: > 0, locked: false } && !Wardrobe.IsWorn(player, item) && PriceOf(item) > 0;

    /// <summary>By the grade, times a share for the level.</summary>
    private static int PriceOf(TItem item)
    {
        if (Item.Find(item.dataID) is not { } row)
            return 0;
        var prices = row.Kind switch
        {
            ItemKind.AVATAR => "Avatar_Selling_Price",
            ItemKind.ZOMBIE_AVATAR => "Zombie_Avatar_Selling_Price",
            _ => row.IsGear ? "Gear_Selling_Price" : "",
        };
        // The cast drops the fraction only after multiplying: 50 times 1.25 gives 62.
        return (int)(Tuning.Get(prices, row.Grade) * Tuning.Get("Item_Selling_Price_Multiply", item.level));
    }
}
