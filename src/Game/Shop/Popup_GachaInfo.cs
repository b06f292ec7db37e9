using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The rates of a capsule, or the contents of a set.</summary>
public sealed class Popup_GachaInfo : UIPopup
{
    /// <summary>A group whose name holds one of these shows that tier's icon instead.</summary>
    private static readonly string[] Tiers = ["normal", "rare", "unique"];

    public Text txtHeader = null!,
        txtDesc = null!;
    public GameObject panelGroups = null!;

    /// <summary>Its children are "Name", "Icon" and "Details".</summary>
    public GameObject cellGroup = null!;

    public Sprite?[] spriteTiers = [];

    /// <summary>Its rows have an "Icon", a "Name" and "Details", and every second one a "Stripe".</summary>
    public UITableView table = null!;

    public static void Open(ResourceItem row)
    {
        GameManager.Get().PlayClick();
        GameManager.Get().ShowPopup<Popup_GachaInfo>().Initialize(row, includeInfinite: row.type == ResourceItem.Type.SET);
    }

    /// <param name="includeInfinite">Has no effect: every entry is listed.</param>
    public void Initialize(ResourceItem resGachaItem, bool includeInfinite)
    {
        txtHeader.Text = resGachaItem.name;
        if (DescKeyOf(resGachaItem) is { } key)
            txtDesc.Text = LocalizerUtility.L(key);
        panelGroups.SetActive(resGachaItem.addItemGroups.Count > 0);
        foreach (var group in resGachaItem.addItemGroups)
            FillHeader(Utility.Clone(cellGroup), group);
        var lines = GachaRates.Of(resGachaItem);
        table.Initialize(lines.Count, (row, cell) => FillLine(cell, lines[row]));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        cellGroup.SetActive(false);
    }

    private static string? DescKeyOf(ResourceItem row) =>
        row.type switch
        {
            ResourceItem.Type.SET => "Popup_GachaInfo_Set_Desc",
            ResourceItem.Type.GACHA when row.ContainsTag(Tag.ACCESSORY_GACHA) => "Popup_GachaInfo_Desc_Accessory",
            ResourceItem.Type.GACHA => "Popup_GachaInfo_Desc",
            _ => null,
        };

    private static void FillLine(GameObject cell, GachaRates.Line line)
    {
        cell.Get("Stripe")!.SetActive(line.IsStriped);
        DeferredImage.Show(cell.Get<Image>("Icon")!, line.Item?.sprite ?? LazyLoad<Sprite>.None);
        cell.Get<Text>("Name")!.Text = line.Name;
        cell.Get<Text>("Details")!.Text = line.Details;
    }

    private void FillHeader(GameObject header, ResourceItem.AddItemGroup group)
    {
        var tier = Array.FindIndex(Tiers, word => group.name.Contains(word, StringComparison.OrdinalIgnoreCase));
        var icon = header.Get<Image>("Icon")!;
        icon.Sprite = spriteTiers.GetSafe(tier);
        icon.SetActive(tier >= 0);
        var name = header.Get<Text>("Name")!;
        name.Text = group.name;
        name.SetActive(tier < 0);
        header.Get<Text>("Details")!.Text = $"{group.percent:#}%";
    }
}
