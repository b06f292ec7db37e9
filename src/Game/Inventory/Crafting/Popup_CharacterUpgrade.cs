using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>What makes a player stronger in PvE: a wheel of strengths, and better weapons.</summary>
public sealed class Popup_CharacterUpgrade : UIPopup_Base
{
    private static readonly string[] Explanations = ["Scene_Lobby_Traits_Desc", "Scene_Lobby_WeaponUpgrade_Desc"];

    /// <summary>In the order of the panels.</summary>
    public Toggle[] toggleTabs = [];

    public Text text_info = null!;

    public override void Initialize()
    {
        base.Initialize();
        HideAllTabs();
        toggleTabs[0].IsOn = true;
        ShowTab(0);
    }

    public override void Release()
    {
        base.Release();
        HideAllTabs();
    }

    public override void ShowTab(int index)
    {
        base.ShowTab(index);
        text_info.Text = LocalizerUtility.L(Explanations[index]);
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED)
            RefreshSoon();
    }

    public override void Refresh()
    {
        GetUITab(currentTabIndex)?.Refresh();
    }

    public void OnClickToTab(int index)
    {
        GameManager.Get().PlayClick_Default();
        ShowTab(index);
    }
}
