using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The catalogue of all accessories, with the level at which the player owns each.</summary>
public sealed class Popup_Bag : UIPopup
{
    private const int AccessoryShopTab = 9;
    private const int Columns = 5;

    /// <summary>By tab.</summary>
    private static readonly ResourceItem.Type[] Kinds =
    [
        ResourceItem.Type.HAT,
        ResourceItem.Type.FACE,
        ResourceItem.Type.BACK,
        ResourceItem.Type.TRAIL,
    ];

    public UITabBar tab = null!;
    public UITableView table = null!;

    public override void Refresh()
    {
        var kind = Kinds.GetSafe(tab.selected, ResourceItem.Type.HAT);
        var rows = ResourceManager.Get().items.Values.Where(row => row is { shopTab: AccessoryShopTab, visible: true } && row.type == kind);
        table.ShowGrid([.. rows], Columns, FillCell);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tab.onChanged.Add(Refresh);
    }

    private void FillCell(GameObject cell, ResourceItem row)
    {
        var item = MyPlayer.Get()?.GetItemByDataID(row.id, checkUntilAt: false, checkCount: false) ?? new TItem { dataID = row.id };
        cell.Get<Image>("Icon")!.Sprite = row.sprite;
        cell.Get<Text>("Name")!.Text = $"{row.name} +{item.level}";
        var button = cell.Get<Button>()!;
        GradeColors.Paint(button, row.grade);
        button.SetOnClick(() =>
        {
            PlayClick();
            Popup_ItemTooltip.Show(item, Host.Current.Input.MousePosition);
        });
    }
}
