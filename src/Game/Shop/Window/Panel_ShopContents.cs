namespace Hubbub.Game.Shop;

/// <summary>Holds the panels of the shop. Those that have a tab follow the player's wallet and bag, shown or not.</summary>
public sealed class Panel_ShopContents : UIPanel
{
    /// <summary>All that there are; the game data names them by their positions.</summary>
    public Shop_Panel?[] PrefabPanels = [];

    /// <summary>What <see cref="OnTabClick"/> passes on.</summary>
    public int index = -1;

    private readonly List<Shop_Panel?> Panels = [];
    private Action<int>? OnClick;

    public Shop_Panel? Shown => Panels.Find(static panel => panel is { GameObject.ActiveSelf: true });

    private ResourceItem[] allItems => field ??= [.. ShopCatalog.Listed];

    public void Initialize(Action<int> callback) => OnClick = callback;

    public void OnTabClick() => OnClick?.Invoke(index);

    /// <summary>Gives the next tab position its panel, and says whether there is such a panel.</summary>
    public bool SetIndex(int idx)
    {
        var panel = PrefabPanels.GetSafe(idx);
        if (panel == null)
            Log.Warning($"ShopTab_Index names a panel {idx}; the shop has {PrefabPanels.Length}.");
        panel?.Initialize();
        Panels.Add(panel);
        return panel != null;
    }

    /// <summary>Shows the panel of that tab position, and no other.</summary>
    public void Panels_On(int idx)
    {
        foreach (var panel in PrefabPanels)
            panel.SetActive(false);
        Panels.GetSafe(idx).SetActive(true);
    }

    public override void Refresh()
    {
        foreach (var panel in Panels)
            panel?.Initialize();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    public List<ResourceItem> GetShopItemTypeContents(ResourceItem.Type type) => Find(row => row.type == type);

    public List<ResourceItem> GetShopItemTagContents(Tag tag) => Find(row => row.ContainsTag(tag));

    public List<ResourceItem> GetShopItemANDContents(ResourceItem.Type type, Tag tag) =>
        Find(row => row.type == type && row.ContainsTag(tag));

    /// <param name="playGreat">Has no effect.</param>
    public void SendBuyItem(int id, int param1, bool playGreat) => ShopRequests.Buy(id, param1, static result =>
        {
            if (result.addItems.Count > 0)
                Popup_ItemReward.Open(result.addItems);
        });

    public void SendUseItem(long id, int param1) => ShopRequests.Use(id, param1, () => this.OrNull()?.Refresh());

    private List<ResourceItem> Find(Func<ResourceItem, bool> matches) => ShopCatalog.Sorted(allItems.Where(matches));
}
