using Hubbub.Game.Core;

namespace Hubbub.Game.Lobby;

/// <summary>The doors of the lobby. Behind some of them the painters are still at work; those say so.</summary>
internal static class LobbyScreens
{
    /// <summary>Opens a screen by the name of its popup. Null for one that is made anew each time, and when there is none yet.</summary>
    public static UIPopup_Base? Open(string name)
    {
        var game = GameManager.Get();
        game.PlayClick_Default();
        if (game.SpawnPopup_Normal(name) is { } popup) return popup;
        if (Host.Current.Templates.Find("Popups/" + name) != null) game.ShowPopup(name);
        else game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Alert_Comingsoon"));
        return null;
    }
}
