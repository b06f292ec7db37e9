using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Grub's shop: a tab for each panel that the tuning values name, in their order. Grub has something to say about each.</summary>
[PopupFolder("Shop")]
public sealed class Popup_Shop : UIPopup_Base
{
    public Cell_ShopTab cell_ShopTab = null!;
    public Panel_ShopContents cell_ShopContents = null!;

    /// <summary>What the player has for a tab besides money, by the number of its panel. Only the chosen one's is shown.</summary>
    public GameObject?[] Tickets = [];

    /// <summary>Grub speaks as long as one sees him.</summary>
    public GameObject bubble = null!;

    public Text txtKeeper = null!;

    private readonly List<Cell_ShopTab> dic_CellShopTab = [];

    /// <summary>The place of the chosen tab; -1 before the first.</summary>
    [RuntimeState]
    public int select_Tab { get; private set; } = -1;

    private static int[] ShopTabs => GameData.Get().GetIntArray("ShopTab_Index") ?? [];

    public override void Initialize()
    {
        base.Initialize();
        if (dic_CellShopTab.Count == 0)
            CreateTabs();
        ForcedRefreshPanel(0);
    }

    public override void Release()
    {
        base.Release();
        LobbyScene.Current?.ShowShopView(ShopView.None);
    }

    /// <summary>Chooses a tab. One that is chosen already only gets up to date.</summary>
    public void RefreshPanel(int selectIndex)
    {
        if (selectIndex != select_Tab)
            Select(selectIndex);
        cell_ShopContents.Refresh();
    }

    /// <summary>The same, also when the tab is chosen already: what it offers has changed.</summary>
    public void ForcedRefreshPanel(int selectIndex)
    {
        Select(selectIndex);
        cell_ShopContents.Refresh();
    }

    public override void OnClickToCancel()
    {
        GameManager.Get().Play_Close();
        Hide();
    }

    /// <summary>At the stall, or at the avatar as long as he tries something on.</summary>
    private void LookAround(int panel)
    {
        var isFitting = cell_ShopContents.Shown is Tab_Shop;
        bubble.SetActive(!isFitting);
        if (!isFitting)
            txtKeeper.Text = LocalizerUtility.L($"Popup_Shop_Keeper_{panel}");
        LobbyScene.Current?.ShowShopView(isFitting ? ShopView.Fitting : ShopView.Counter);
    }

    private void CreateTabs()
    {
        cell_ShopTab.SetActive(false);
        foreach (var panel in ShopTabs)
        {
            dic_CellShopTab.Add(cell_ShopTab.Clone(cell_ShopTab.Transform.Parent, active: true));
            cell_ShopContents.SetIndex(panel);
        }
        if (dic_CellShopTab.Count == 0)
            Log.Warning("The tuning values name no tab for the shop.");
    }

    private void Select(int selectIndex)
    {
        select_Tab = selectIndex;
        foreach (var (i, tab) in dic_CellShopTab.Index())
            tab.Initialize(i, ShopTabs[i], i == selectIndex, RefreshPanel);
        cell_ShopContents.Panels_On(selectIndex);
        var panel = ShopTabs.GetSafe(selectIndex, -1);
        foreach (var (i, ticket) in Tickets.Index())
            ticket?.SetActive(i == panel);
        LookAround(panel);
    }
}
