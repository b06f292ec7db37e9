using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// What the crafting screens share. Slots, the craft shop and its offers are items of the bag whose fields carry their state.
/// </summary>
internal static class Workbench
{
    public static IEnumerable<ResourceItem> Recipes => ResourceManager.Get().GetItemsByType(ResourceItem.Type.RECIPE);

    public static TItem? Find(int dataID) => MyPlayer.Get()?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);

    /// <summary>An empty record when the bag has none.</summary>
    public static TItem SlotAt(int index) => Find(ItemIDs.CRAFT_SLOT_1 + index) ?? new TItem();

    public static double GetSecondsLeft(TItem slot) => Math.Max(0, slot.untilAt - WorldClient.Get().serverTime);

    public static long GetFinishPrice(TItem slot) =>
        CraftPrice.Of(GetSecondsLeft(slot), ResourceItem.Get(slot.param1)?.cashPricePer5Min ?? 0);

    /// <summary>What is left of all crafts, in the steps in which finishing them gets cheaper.</summary>
    public static long CountStepsLeft() =>
        Enumerable
            .Range(0, Popup_Craft.MAX_CRAFT_SLOT)
            .Select(static index => GetSecondsLeft(SlotAt(index)))
            .Sum(static left => left > 0 ? 1 + CraftPrice.Of(left, cashPricePer5Min: 1) : 0);

    public static bool HasMaterials(ResourceItem recipe) =>
        recipe.materialItems.All(static material => OwnedItems.CountOf(material.id) >= material.count);

    /// <summary>Writes a cost, in the warning colour while the player cannot pay it.</summary>
    public static void ShowCost(Text label, string cost, bool isMet)
    {
        label.Text = cost;
        label.Color = isMet ? null : GlobalData.RedText;
    }
}
