using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The chances of a capsule, or what is in a box.</summary>
public sealed class Popup_GachaInfo : UIPopup
{
    public Text txtHeader = null!,
        txtDesc = null!;
    public GameObject panelGroups = null!;

    /// <summary>Its children are "Name" and "Details".</summary>
    public GameObject cellGroup = null!;

    /// <summary>Its rows have an "Icon", a "Name" and "Details", and every second one a "Stripe".</summary>
    public UITableView table = null!;

    public void Initialize(ResourceItem resGachaItem)
    {
        txtHeader.Text = resGachaItem.name;
        txtDesc.Text = LocalizerUtility.L(
            resGachaItem.type == ResourceItem.Type.SET ? "Popup_GachaInfo_Set_Desc"
            : resGachaItem.ContainsTag(Tag.ACCESSORY_GACHA) ? "Popup_GachaInfo_Desc_Accessory"
            : "Popup_GachaInfo_Desc"
        );
        panelGroups.SetActive(resGachaItem.addItemGroups.Count > 0);
        foreach (var group in resGachaItem.addItemGroups)
        {
            var header = Utility.Clone(cellGroup);
            header.Get<Text>("Name")!.Text = group.name;
            header.Get<Text>("Details")!.Text = $"{group.percent:#}%";
        }
        var lines = GachaRates.Of(resGachaItem);
        table.Initialize(lines.Count, (row, cell) =>
        {
            var (item, name, details) = lines[row];
            cell.Get("Stripe")!.SetActive(row % 2 == 0);
            cell.Get<Image>("Icon")!.Sprite = item?.sprite;
            cell.Get<Text>("Name")!.Text = name;
            cell.Get<Text>("Details")!.Text = details;
        });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        cellGroup.SetActive(false);
    }
}
