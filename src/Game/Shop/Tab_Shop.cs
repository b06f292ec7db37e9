using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// What hangs and lies about in the shop, a shelf for each kind, and one for the event of the day. The avatar tries on what the player touches,
/// and keeps it on while he looks for something that goes with it.
/// </summary>
public sealed class Tab_Shop : Shop_Panel
{
    private const int People = 4;

    private static readonly ResourceItem.Type[][] Kinds =
    [
        [ResourceItem.Type.HAT],
        [ResourceItem.Type.FACE],
        [ResourceItem.Type.BACK],
        [ResourceItem.Type.TRAIL],
        [ResourceItem.Type.AVATAR, ResourceItem.Type.ZOMBIE_AVATAR],
        [ResourceItem.Type.STONE_AVATAR, ResourceItem.Type.ARMOR],
        [ResourceItem.Type.NAMETAG, ResourceItem.Type.NAME_COLOR],
    ];

    /// <summary>One for each kind; the last one is the event's.</summary>
    public Toggle[] tabBar = [];

    public Panel_ShopSmallTab smallTab = null!;

    /// <summary>How many of the event's coins the player has.</summary>
    public GameObject coins = null!;

    public ScrollView table = null!;
    public Cell_ShopProduct Cell = null!;

    private readonly List<Cell_ShopProduct> _cells = [];

    /// <summary>Things of a kind take turns; people and zombies do, too.</summary>
    private readonly Dictionary<ResourceItem.Type, TItem> _tried = [];

    private int _shelf;

    private ResourceItem.Type[] ShownKinds =>
        _shelf == People && smallTab.selectTab > 0 ? [Kinds[People][smallTab.selectTab - 1]] : Kinds[_shelf];

    public override void Initialize()
    {
        tabBar[_shelf].IsOn = true;
        tabBar[^1].SetActive(EventShop.Coin != 0);
        var isEvent = _shelf == Kinds.Length;
        coins.SetActive(isEvent && this.IsActive());
        smallTab.SetActive(_shelf == People);
        smallTab.Initialize();
        var products = isEvent
            ? EventShop.Products
            : ShownKinds.SelectMany(ResourceManager.Get().GetItemsByType).Where(static row => row.buyable);
        Show([
            .. products
                .Where(static row => row.visible)
                .OrderBy(static row => row.shopOrder)
                .ThenBy(static row => row.grade)
                .ThenBy(static row => row.id),
        ]);
    }

    public void OnClickToTab(int shelf)
    {
        GameManager.Get().Play_Sub();
        _shelf = shelf;
        Initialize();
        table.ScrollToTop();
    }

    protected override void OnCreate() => smallTab.Changed.Add(() => OnClickToTab(_shelf));

    protected override void OnEnable() => coins.SetActive(_shelf == Kinds.Length);

    protected override void OnDisable()
    {
        coins.SetActive(false);
        _tried.Clear();
        LobbyScene.Current?.TryOn([]);
    }

    private void Show(ResourceItem[] products)
    {
        Cell.SetActive(false);
        while (_cells.Count < products.Length)
            _cells.Add(Cell.Clone(Cell.Transform.Parent, active: true));
        foreach (var (i, cell) in _cells.Index())
        {
            cell.SetActive(i < products.Length);
            if (i < products.Length)
                cell.Initialize(products[i], TryOn, _shelf == Kinds.Length);
        }
        MarkTried();
    }

    private void TryOn(ResourceItem product)
    {
        GameManager.Get().Play_Sub();
        var isOn = _tried.GetValueOrDefault(product.type)?.dataID == product.id;
        if (product.type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR)
        {
            _tried.Remove(ResourceItem.Type.AVATAR);
            _tried.Remove(ResourceItem.Type.ZOMBIE_AVATAR);
        }
        if (isOn)
            _tried.Remove(product.type);
        else
            _tried[product.type] = new TItem { dataID = product.id };
        LobbyScene.Current?.TryOn([.. _tried.Values]);
        MarkTried();
    }

    private void MarkTried()
    {
        foreach (var cell in _cells)
            cell.objTried?.SetActive(_tried.Values.Any(item => item.dataID == cell.Product?.id));
    }
}
