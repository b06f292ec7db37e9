using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>What one needs now and then.</summary>
[Rectangle]
public sealed class Lobby_RightMenu : Component
{
    public void OnClickToSetting() => LobbyScreens.Open("Popup_Menu");
    public void OnClickToCraft() => LobbyScreens.Open("Popup_Craft");
    public void OnClickToRanking() => LobbyScreens.Open("Popup_Ranking");
}
