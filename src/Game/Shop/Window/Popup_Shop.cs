using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The lobby's shop: a tab for each panel that the game data names, in that order.</summary>
[PopupFolder("Shop")]
public sealed class Popup_Shop : UIPopup_Base
{
    public const string ProbabilityUrl = "Probability_Url";

    public Cell_ShopTab? cell_ShopTab;
    public Panel_ShopContents cell_ShopContents = null!;

    /// <summary>The ticket balance of each tab position, where it has one.</summary>
    public GameObject?[] Tickets = [];

    public Image Back = null!;

    /// <summary>The names of its pictures, by tab position.</summary>
    public string[] backsprites = [];

    /// <summary>Refreshed when the shop closes.</summary>
    public UIPopup_Base? currentShowPopup;

    /// <summary>Hides the popup that the shop was opened from. Over the bare lobby one sees the stall and its keeper instead.</summary>
    public GameObject backdrop = null!;

    public Text txtKeeper = null!;

    private readonly Dictionary<int, Cell_ShopTab> dic_CellShopTab = [];
    private bool isInit;

    /// <summary>The position of the selected tab; -1 before the first.</summary>
    [RuntimeState]
    public int select_Tab { get; private set; } = -1;

    public override void Initialize()
    {
        backdrop.SetActive(GameManager.Get().isPopupOpening);
        base.Initialize();
        if (!isInit)
        {
            isInit = true;
            CreateTabs();
        }
        RefreshPanel(0);
        LobbyScene.Current?.ShowShopView(true);
    }

    public override void Release()
    {
        base.Release();
        currentShowPopup.OrNull()?.Refresh();
        LobbyScene.Current?.ShowShopView(false);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    /// <summary>The panels follow the player by themselves, and the keeper follows them.</summary>
    public override void Refresh()
    {
        if (cell_ShopContents.Shown is { } panel)
            txtKeeper.Text = panel.Remark;
    }

    /// <summary>Selects a tab. For the selected one it only refreshes the panels.</summary>
    public void RefreshPanel(int selectIndex)
    {
        if (selectIndex != select_Tab)
            Select(selectIndex);
        cell_ShopContents.Refresh();
    }

    /// <summary>Selects a tab also when it is the selected one, which redraws the badges.</summary>
    public void ForcedRefreshPanel(int selectIndex)
    {
        Select(selectIndex);
        cell_ShopContents.Refresh();
    }

    /// <summary>The panels' callback for a claimed video reward.</summary>
    public static void HandleAdReward(bool isUIRefresh)
    {
        if (isUIRefresh && GameManager.Get().GetPopupNew<Popup_Shop>() is { } shop)
            shop.ForcedRefreshPanel(shop.select_Tab);
    }

    public void SetTicket(int idx)
    {
        foreach (var ticket in Tickets)
            ticket?.SetActive(false);
        Tickets.GetSafe(idx)?.SetActive(true);
    }

    public bool GetTabShopState(int tabIndex) => tabIndex == select_Tab;

    public void Close()
    {
        Play_Close();
        Hide();
    }

    public void OpenProbabilityTable() => Links.Open(ProbabilityUrl);

    private void CreateTabs()
    {
        if (cell_ShopTab == null)
        {
            Debug.Log("The shop's tab template is missing.");
            return;
        }
        cell_ShopTab.SetActive(false);
        var panels = GameData.Get().GetIntArray("ShopTab_Index") ?? [];
        if (panels.Length == 0)
            Debug.Log("상점 텝 데이터 없음.");
        foreach (var (i, panel) in panels.Index())
        {
            // A tab without a panel keeps its position, by which the others find their labels and tickets.
            var hasPanel = cell_ShopContents.SetIndex(panel);
            dic_CellShopTab[i] = cell_ShopTab.Clone(cell_ShopTab.Transform.Parent, hasPanel);
        }
        cell_ShopContents.Initialize(RefreshPanel);
    }

    private void Select(int selectIndex)
    {
        select_Tab = selectIndex;
        foreach (var (i, tab) in dic_CellShopTab)
            tab.Initialize(i, GetTabShopState(i), RefreshPanel);
        cell_ShopContents.Panels_On(selectIndex);
        DeferredImage.Show(Back, new LazyLoad<Sprite>(backsprites.GetSafe(selectIndex)));
        SetTicket(selectIndex);
        Refresh();
    }
}
