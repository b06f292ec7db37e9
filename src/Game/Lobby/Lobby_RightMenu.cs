using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What one needs now and then.</summary>
[Rectangle]
public sealed class Lobby_RightMenu : Component
{
    public GameObject objBadge_Craft = null!,
        objBadge_Traits = null!;

    /// <summary>The lobby with the list of rooms has none.</summary>
    public Button? btExchange;

    public void Refresh()
    {
        btExchange?.SetActive(!GameManager.Get().IsCannotSoulExchange());
        objBadge_Craft.SetActive(Popup_Craft.HasNew());
        objBadge_Traits.SetActive(Popup_Traits.HasNew());
    }

    public void OnClickToSetting() => LobbyScreens.Spawn<Popup_Menu>();

    public void OnClickToCraft() => LobbyScreens.Spawn<Popup_Craft>();

    public void OnClickToTraits() => LobbyScreens.Show<Popup_Traits>();

    public void OnClickToRanking() => LobbyScreens.Spawn<Popup_Ranking>();

    public void OnClickToExchange() => LobbyScreens.Spawn<Popup_SoulExchange>();

    public void OnClickToPremium() => LobbyScreens.Spawn<Popup_RedSoul_PremiumInfo>();
}
