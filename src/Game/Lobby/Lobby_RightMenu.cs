using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Core;
using Hubbub.Game.Crafting;
using Hubbub.Game.Social;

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

    public void OnClickToSetting() => LobbyScreens.Open("Popup_Menu");

    public void OnClickToCraft() => LobbyScreens.Open(nameof(Popup_Craft));

    public void OnClickToTraits() => LobbyScreens.Open<Popup_Traits>();

    public void OnClickToRanking() => LobbyScreens.Open("Popup_Ranking");

    public void OnClickToExchange() => LobbyScreens.Open("SoulExchange/Popup_SoulExchange");

    public void OnClickToPremium() => LobbyScreens.Open(nameof(Popup_RedSoul_PremiumInfo));
}
