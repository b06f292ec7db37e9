namespace Hubbub.Game.Inventory;

/// <summary>What the server says of the player's workbench and of the craft shop beside it: items of the bag that stand for something else.</summary>
internal static class Workbench
{
    /// <summary>Things that can be made at the same time.</summary>
    private const int Slots = 3;

    private const int SecondsOfAPrice = 300;

    public static IEnumerable<ResourceItem> Recipes => ResourceManager.Get().GetItemsByType(ResourceItem.Type.RECIPE);

    /// <summary>When the craft shop comes again, and how often he still shows other goods before that.</summary>
    public static TItem CraftShop => Read(ItemIDs.CRAFT_SHOP);

    /// <summary>Something waits to be taken, or could be begun.</summary>
    public static bool HasNew =>
        MyPlayer.Get() != null
        && Enumerable
            .Range(0, Slots)
            .Select(SlotAt)
            .Any(static slot => slot.param1 > 0 ? GetSecondsLeft(slot) <= 0 : Recipes.Any(HasMaterials));

    public static TItem SlotAt(int index) => Read(ItemIDs.CRAFT_SLOT_1 + index);

    public static TItem OfferAt(int index) => Read(ItemIDs.CRAFT_SHOP_ITEM_1 + index);

    public static int CountOf(int dataID) => MyPlayer.Get()?.GetItemCountByDataID(dataID, checkUntilAt: true, checkCount: false) ?? 0;

    public static bool HasMaterials(ResourceItem recipe) =>
        recipe.materialItems.All(static material => CountOf(material.id) >= material.count);

    public static double GetSecondsLeft(TItem slot) => slot.untilAt - WorldClient.Get().serverTime;

    /// <summary>In souls, for having it done at once. The last five minutes are a present.</summary>
    public static long GetPrice(TItem slot) =>
        (long)(ResourceItem.Get(slot.param1)?.cashPricePer5Min ?? 0) * (long)(Math.Max(0, GetSecondsLeft(slot)) / SecondsOfAPrice);

    private static TItem Read(int dataID) => MyPlayer.Get()?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false) ?? new TItem();
}
