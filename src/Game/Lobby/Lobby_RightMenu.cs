/*
 * Keeps a foldable frame of buttons, its toggle and its badges in step. Lobby_Main_Manager
 * initializes it once and refreshes it later; both the start and a click on the toggle go through
 * the same fold method. The flag for unfolded changes at once, while the frame follows by
 * animation.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What one needs now and then; it folds away.</summary>
[Rectangle]
public sealed class Lobby_RightMenu : Component
{
    private const float FoldSeconds = 0.3f;
    private const string CommunityPage = "FacebookPageURL";

    /// <summary>What folds.</summary>
    public RectTransform rectFrame = null!;

    /// <summary>The second one stands for the first while that is folded away.</summary>
    public GameObject objBadge_Craft = null!,
        objBadge_Folded = null!;

    public GameObject objSoulExchage = null!,
        btFacebook = null!;

    /// <summary>Folds it, and shows which way.</summary>
    public Button btTabMenu = null!;

    /// <summary>It is unfolded.</summary>
    public bool showTabMenu;

    /// <summary>For a layout that has the options in place.</summary>
    public Popup_Menu? menu;

    public void Initialize()
    {
        // Applies the fold state set beforehand, with duration 0 instead of the usual animation,
        // and refreshes badges and toggle along the way.
        RefreshTabMenu(showTabMenu, 0);
        objSoulExchage.SetActive(!GameManager.Get().IsCannotSoulExchange());
        btFacebook.SetActive(Links.Has(CommunityPage));
    }

    public void Refresh()
    {
        var hasNew = Popup_Craft.HasNew(-1);
        objBadge_Craft.SetActive(hasNew);
        // Lit only while folded, since the craft badge itself is then out of sight.
        objBadge_Folded.SetActive(hasNew && !showTabMenu);
        btTabMenu.Icon = showTabMenu ? "minus" : "plus";
        btTabMenu.Label = LocalizerUtility.L(showTabMenu ? "Lobby_Less" : "Lobby_More");
    }

    /// <summary>
    /// Does nothing in a layout without a menu in place.
    /// </summary>
    public void RefreshMenu_Refresh() => menu?.Refresh();

    public void RefreshTabMenu(bool value, float duration)
    {
        Debug.Log($"RefreshTabMenu : {value}, {duration}");
        showTabMenu = value;
        // Has to follow the new flag, because the toggle's icon, its label and the folded badge
        // are derived from it.
        Refresh();
        // A fold still under way would otherwise compete with the new one for the scale.
        rectFrame.KillTweens();
        // Switched on even for folding, so that the shrinking can be seen; the frame is switched
        // off only on completion, if it ended folded.
        rectFrame.GameObject.SetActive(true);
        rectFrame.TweenScale(new Vector3(1, value ? 1 : 0, 1), duration).OnComplete(() => rectFrame.GameObject.SetActive(value));
    }

    public void OnClickToTabMenu()
    {
        GameManager.Get().PlayClick_Default();
        // The flag already holds the target during an animation, so a second click turns the
        // movement round.
        RefreshTabMenu(!showTabMenu, FoldSeconds);
    }

    public void OnClickToFacebook()
    {
        GameManager.Get().PlayClick_Default();
        Links.Open(CommunityPage);
    }

    public void OnClickToNotice() => LobbyScreens.SpawnOnce<Popup_Notice>();

    public void OnClickToSetting() => LobbyScreens.Spawn<Popup_Menu>();

    public void OnClickToCraft() => LobbyScreens.Spawn<Popup_Craft>();

    public void OnClickToTraits() => LobbyScreens.Show<Popup_Traits>();

    public void OnClickToRanking() => LobbyScreens.Spawn<Popup_Ranking>();

    public void OnClickToExchange() => LobbyScreens.Spawn<Popup_SoulExchange>();

    public void OnClickToPremium() => LobbyScreens.Spawn<Popup_RedSoul_PremiumInfo>();
}
