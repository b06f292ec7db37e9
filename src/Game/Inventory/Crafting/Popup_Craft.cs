namespace Hubbub.Game.Inventory;

/// <summary>The workbench: what the player has made and has left over, what is being made, and what he knows how to make.</summary>
public sealed class Popup_Craft : UIPopup_Base
{
    public const int BAG = 0,
        CRAFT = 1,
        RECIPE = 2;

    public UITabBar tabBar = null!;

    /// <summary>Something is ready to be taken or begun.</summary>
    public GameObject imgCraftNew = null!;

    /// <summary>Whether the lobby should point at the workbench.</summary>
    public static bool HasNew() => Workbench.HasNew;

    public override void Initialize()
    {
        base.Initialize();
        SetStateTabBar(BAG);
    }

    /// <summary>The edge server must hear of a new weapon, also when Escape closes the window.</summary>
    public override void Hide()
    {
        base.Hide();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public override void Release()
    {
        base.Release();
        LobbyScene.Current?.TryOn([]);
    }

    public void SetStateTabBar(int tab) => tabBar.selected = tab;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            RefreshSoon();
    }

    public override void Refresh()
    {
        imgCraftNew.SetActive(HasNew());
        RefreshTabs();
    }

    public void OnHelp()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Craft_Help"));
    }
}
