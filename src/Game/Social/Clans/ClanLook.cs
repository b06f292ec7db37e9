/*
 * Builds the shared texts for join types, descriptions and member names, and loads clan logos.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>How all screens write the names and texts of a clan.</summary>
internal static class ClanLook
{
    public static string JoinType(int joinType) => LocalizerUtility.L($"Popup_CreateClan_JoinType_{joinType}");

    public static string Description(string desc) => desc == "" ? LocalizerUtility.L("Popup_Clan_Desc_Default") : desc;

    public static void ShowLogo(Image image, string? address, Sprite? standIn, bool cache = true) =>
        image.LoadImage(address, cache: cache, loadingSprite: standIn, failSprite: standIn);

    /// <summary>
    /// Gives "Lv27 Pip"; without a public record only "Lv " remains.
    /// </summary>
    public static string NameWithLevel(TPlayer player) => $"Lv{player.@public?.level} {player.@public?.name}";
}
