/*
 * Explains what an item can contain: a header, a text chosen by type, a cell for each item group
 * and a table of lines. Open shows the popup and hands it the row; amounts and shares are worked
 * out in GachaRates.Of. The group cells are clones of cellGroup, which OnCreate hides so that the
 * template itself is not seen.
 */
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

    public Cell_GachaGroup cellGroup = null!;

    /// <summary>
    /// Has to keep the order of Tiers, as the place of the matched word picks the sprite.
    /// </summary>
    public Sprite?[] spriteTiers = [];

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
        // For types other than SET and GACHA there is no key, and the text stays as it is.
        if (DescKeyOf(resGachaItem) is { } key)
            txtDesc.Text = LocalizerUtility.L(key);
        panelGroups.SetActive(resGachaItem.addItemGroups.Count > 0);
        foreach (var group in resGachaItem.addItemGroups)
            cellGroup.Clone(cellGroup.Transform.Parent, active: true).Show(group, TierOf(group));
        var lines = GachaRates.Of(resGachaItem);
        table.Initialize(lines.Count, (row, cell) => cell.GetComponent<Cell_GachaLine>()!.Show(lines[row]));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        cellGroup.SetActive(false);
    }

    /// <summary>
    /// The arm for tagged capsules has to stand before the plain GACHA one, which would match them
    /// too.
    /// </summary>
    private static string? DescKeyOf(ResourceItem row) =>
        row.type switch
        {
            ResourceItem.Type.SET => "Popup_GachaInfo_Set_Desc",
            ResourceItem.Type.GACHA when row.ContainsTag(Tag.ACCESSORY_GACHA) => "Popup_GachaInfo_Desc_Accessory",
            ResourceItem.Type.GACHA => "Popup_GachaInfo_Desc",
            _ => null,
        };

    /// <summary>
    /// The first word of Tiers found in the name wins, in any letter case: "Rare Box" gives 1. No
    /// match gives -1, for which GetSafe has to yield no sprite.
    /// </summary>
    private Sprite? TierOf(ResourceItem.AddItemGroup group) =>
        spriteTiers.GetSafe(Array.FindIndex(Tiers, word => group.name.Contains(word, StringComparison.OrdinalIgnoreCase)));
}
