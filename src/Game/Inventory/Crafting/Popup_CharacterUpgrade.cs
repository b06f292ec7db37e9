using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// What makes a player stronger in PvE: the trait roulette and the weapon upgrade, each on its tab. Characters themselves are upgraded in
/// <see cref="Panel_Inventory_LevelUp"/>.
/// </summary>
public sealed class Popup_CharacterUpgrade : UIPopup_Base
{
    public enum TabIndex
    {
        Traits,
        weapon,
    }

    /// <summary>In the order of the panels.</summary>
    public Toggle[] toggleTabs = [];

    /// <summary>The explanation of the current tab.</summary>
    public GameObject? object_Info;

    /// <summary>The backdrop of the explanation; a click on it closes both.</summary>
    public GameObject? object_Info_Unacitve01;

    public Text text_header = null!;
    public Text? text_info;

    private bool isInitShow;

    public override void Initialize()
    {
        isInitShow = false;
        base.Initialize();
        currentTabIndex = -1;
        foreach (var (i, toggle) in toggleTabs.Index())
            toggle.IsOn = i == (int)TabIndex.Traits;
        ShowTab((int)TabIndex.Traits);
        OnClickToUnActiveInfo(); // Escape may have closed the window with the explanation open
        isInitShow = true;
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED && GameManager.Get().IsOpen(this))
            GetUITab(currentTabIndex)?.Refresh();
    }

    /// <summary>Hears the toggle that goes off and then the one that goes on.</summary>
    public void OnClickToTab(int index)
    {
        if (isInitShow)
            PlayClick_Default();
        OnClickToUnActiveInfo();
        if (toggleTabs.GetSafe(index) is { IsOn: true })
            ShowTab(index);
        text_header.Text = LocalizerUtility.L(
            index == (int)TabIndex.Traits ? "Popup_CharacterUpgrade_Traits" : "Popup_CharacterUpgrade_Weapons"
        );
    }

    public void OnClickToInfo()
    {
        text_info?.Text = LocalizerUtility.L(
            currentTabIndex == (int)TabIndex.Traits ? "Scene_Lobby_Traits_Desc" : "Scene_Lobby_WeaponUpgrade_Desc"
        );
        object_Info_Unacitve01?.SetActive(true);
        object_Info?.SetActive(true);
    }

    public void OnClickToUnActiveInfo()
    {
        object_Info_Unacitve01?.SetActive(false);
        object_Info?.SetActive(false);
    }

    public override void OnClickToCancel()
    {
        HideAllTabs();
        base.OnClickToCancel();
    }
}
