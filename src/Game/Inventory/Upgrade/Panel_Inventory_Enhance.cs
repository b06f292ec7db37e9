using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Feeds an item others of its family, until it has grown a level.</summary>
public sealed class Panel_Inventory_Enhance : UpgradePanel
{
    /// <summary>What it has, with what the chosen food adds in another colour.</summary>
    public Bar sliderEXP = null!;

    public Text txtEXP = null!;
    public Card_Item_Cell grid = null!;
    public GameObject textEmpty = null!;
    public Button btnEnahncement = null!;
    public Text txtGoldCost = null!;

    private readonly HashSet<long> _selectedIDs = [];
    private TItem _data = null!;
    private IReadOnlyList<TItem> _food = [];

    public override string DescKey => "Popup_Inventory_Management_Boost_Desc";

    private ResourceItem Row => _data.GetData()!;

    /// <summary>What the next level takes; 0 at the last one.</summary>
    private int Needed => _data.level < Row.maxLevel ? EXP("UpgradeEXPs", Row.grade, _data.level) : 0;

    private int Chosen => _food.Where(item => _selectedIDs.Contains(item.id)).Sum(item => EXP("EXPs", item.GetData()!.grade, item.level));

    public override bool Suits(ResourceItem row) => Popup_Inventory_Management.CanImprove(row);

    public override void Initialize(TItem data)
    {
        _data = data;
        _food = Panel_Inventory.SortingOrderTItem(Spare(data), item => IsFood(item.GetData()!), order: 2, isDescending: false);
        _selectedIDs.IntersectWith(_food.Select(static item => item.id));
        textEmpty.SetActive(_food.Count == 0);
        grid.Show(_food, FillCard);
        Refresh_EXP();
    }

    public override void Hide()
    {
        base.Hide();
        _selectedIDs.Clear();
    }

    public void OnClickToEnhance()
    {
        GameManager.Get().PlayClick_Default();
        Send(_data.id, UpgradeItemType.UPGRADE_ACCESSORY, _selectedIDs);
    }

    private static bool IsThing(ResourceItem row) =>
        ResourceItem.IsGear(row.type) || ResourceItem.IsAccessory(row.type, includeTrail: false);

    private bool IsFood(ResourceItem row) => IsThing(Row) ? IsThing(row) : row.type == Row.type;

    /// <summary>What has no level yet counts as the first.</summary>
    private int EXP(string list, int grade, int level)
    {
        var family = Row.type == ResourceItem.Type.AVATAR ? "Avatar" : "Accessory";
        return GameData.Get().GetIntArray($"{family}{list}_Grade_{grade}").GetSafe(Math.Max(0, level - 1));
    }

    private void FillCard(Card_Item card, TItem item)
    {
        card.Initialize(item, isSelected: _selectedIDs.Contains(item.id), clickSoundString: "SFX_UI_CheckBox_Defalut");
        card.InitCallback(OfferRiches);
    }

    /// <summary>Takes more until the next level is reached; the last bite may be too much.</summary>
    private void OfferRiches(TItem item)
    {
        if (!_selectedIDs.Remove(item.id) && _data.exp + Chosen < Needed)
            _selectedIDs.Add(item.id);
        grid.Refresh();
        Refresh_EXP();
    }

    private void Refresh_EXP()
    {
        var (needed, chosen) = (Needed, Chosen);
        txtEXP.Text = needed > 0 ? $"{_data.exp + chosen} / {needed}" : LocalizerUtility.L("Panel_Iventory_LevelUp_Max");
        sliderEXP.Value = needed > 0 ? Math.Min(1, (float)(_data.exp + chosen) / needed) : 1;
        sliderEXP.GainFrom = needed > 0 ? (float)_data.exp / needed : 1;

        var cost = (long)chosen * GameData.Get().GetItemEnhanceCost(Row);
        txtGoldCost.Text = Utility.ToMoneyNum(cost);
        btnEnahncement.Interactable = chosen > 0 && MyPlayer.Get()!.wallet.gold >= cost;
    }
}
