using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>How all screens write a clan's name and texts and mark a chosen row.</summary>
internal static class ClanLook
{
    public static string JoinType(int joinType) => LocalizerUtility.L($"Popup_CreateClan_JoinType_{joinType}");

    public static string Description(string desc) => desc == "" ? LocalizerUtility.L("Popup_Clan_Desc_Default") : desc;

    /// <param name="color">As 0xAARRGGBB; with 0 the label keeps the colour of its plate's other texts.</param>
    public static void ShowName(Text label, string name, uint color)
    {
        label.Text = name;
        label.Color = color == 0 ? null : Utility.ColorFrom(color);
    }

    public static void ShowLogo(Image image, string? address, Sprite? standIn, bool cache = true) =>
        image.LoadImage(address, cache: cache, loadingSprite: standIn, failSprite: standIn);

    public static void MarkRow(GameObject row, bool isSelected)
    {
        row.Get("normal_bg")?.SetActive(!isSelected);
        row.Get("select_bg")?.SetActive(isSelected);
    }

    /// <param name="rows">The filled rows of a list, with the entry that each shows.</param>
    public static void MarkRows<T>(Dictionary<GameObject, int> rows, IReadOnlyList<T> entries, T? selected)
        where T : class
    {
        foreach (var (row, index) in rows)
            if (row.IsAlive && row.ActiveSelf)
                MarkRow(row, index < entries.Count && ReferenceEquals(entries[index], selected));
    }
}
