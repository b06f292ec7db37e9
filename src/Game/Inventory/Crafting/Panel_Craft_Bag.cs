namespace Hubbub.Game.Inventory;

/// <summary>What the player has to make things of, most of it first.</summary>
public sealed class Panel_Craft_Bag : UIPanel_New
{
    private const int ShopTab = 8;

    public CellRow materials = null!;

    public override void Refresh() =>
        materials.Show(
            [
                .. ResourceManager
                    .Get()
                    .items.Values.Where(static row => row is { shopTab: ShopTab, visible: true })
                    .OrderByDescending(static row => Workbench.CountOf(row.id)),
            ],
            FillCell
        );

    private static void FillCell(GameObject cell, ResourceItem row)
    {
        var count = Workbench.CountOf(row.id);
        cell.GetComponent<GoodsCell>()!.Show(row.id, Utility.ToMoneyNum((long)count), isStop: row.maxCount >= 0 && count >= row.maxCount);
    }
}
