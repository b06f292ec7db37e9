using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>How a player-made map presents itself, wherever there is a row or a sheet for it.</summary>
internal static class CustomMapInfo
{
    public static string Popularity(int likes, int plays) =>
        $"{LocalizerUtility.L("Popup_CustomMode_Likes")} {likes}, {LocalizerUtility.L("Popup_CustomMode_Plays")} {plays}";

    /// <summary>A map without a picture of its own has that of its mode.</summary>
    public static void ShowLogo(Image image, string? url, int mode)
    {
        var usual = ModeInfo.PictureOf(mode);
        image.LoadImage(url, loadingSprite: usual, failSprite: usual); // also without one: another may be on its way to this element
    }
}
