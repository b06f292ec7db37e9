using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The second-hand stall: the player lays things on it, sees what they bring, and sells them together.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_SellItem : UIPopup_Base
{
    /// <summary>From this grade on nothing is sold without a second thought.</summary>
    private const int Precious = 2;

    private static readonly BagSection[] Sections = [BagSection.Costumes, BagSection.Pursuers, BagSection.Gear];

    public Toggle[] toggleTabs = [];
    public Panel_Inventory panel = null!;

    /// <summary>What lies on the stall.</summary>
    public Transform sellItems = null!;

    public Text text_sell_Counts = null!;
    public Text text_Sell_Result_Gold = null!;
    public Button buttonSell = null!;

    private readonly SmallCards _sellCards = new();
    private readonly List<long> _chosen = [];

    private IEnumerable<TItem> Chosen => BagSection.Visible.Where(item => _chosen.Contains(item.id));

    private bool IsFull => _chosen.Count >= GameData.Get().GetSellItemMaxCount();

    public override void Initialize()
    {
        base.Initialize();
        _chosen.Clear();
        panel.Initialize(static item => !MyPlayer.Get()!.IsEquipped(item.id), FillCard);
        toggleTabs[0].IsOn = true;
        panel.Show(Sections[0]);
        Refresh();
    }

    public override void Release()
    {
        base.Release();
        _sellCards.Clear();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            RefreshSoon();
    }

    protected override void RefreshChanged()
    {
        panel.Refresh();
        Refresh();
    }

    /// <summary>What lies on the stall, and what it brings.</summary>
    public override void Refresh()
    {
        var items = Chosen.ToArray();
        _chosen.RemoveAll(id => !Array.Exists(items, item => item.id == id));
        _sellCards.Clear();
        foreach (var item in items)
            _sellCards.Add(sellItems, item, OnClickToCardItem);
        text_sell_Counts.Text = $"{items.Length} / {GameData.Get().GetSellItemMaxCount()}";
        text_Sell_Result_Gold.Text = Utility.ToMoneyNum(items.Sum(PriceOf));
        buttonSell.Interactable = items.Length > 0;
    }

    public void OnClickToTab(int index)
    {
        GameManager.Get().Play_Sub();
        panel.Show(Sections[index]);
    }

    /// <summary>Lays everything of that grade from the shelf onto the stall that nobody has ever worked on.</summary>
    public void OnClickToAuto(int grade)
    {
        GameManager.Get().PlayClick_Default();
        var plain = panel.Shown.Where(item => IsPlain(item, grade) && !_chosen.Contains(item.id)).ToArray();
        if (IsFull)
            TellFull();
        else if (grade < Precious || plain.Length == 0)
            Choose(plain);
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_Inventory_SellItem_UniqueAlert"), answer =>
                {
                    if (answer == 1)
                        Choose(plain);
                });
    }

    public void OnClickToReset()
    {
        GameManager.Get().PlayClick_Default();
        _chosen.Clear();
        Show();
    }

    public void OnClickToSell()
    {
        GameManager.Get().PlayClick_Default();
        var isPrecious = Chosen.Any(static item => item.GetData() is { } row && (row.grade >= Precious || item.level > row.initLevel));
        var question = isPrecious ? "Popup_Inventory_SellItem_Alert" : "Popup_Inventory_SellItem_Confirm";
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L(question), answer =>
            {
                if (answer == 1)
                    Sell();
            });
    }

    private static int PriceOf(TItem item) =>
        item.GetData() is { } row ? Math.Max(0, GameData.Get().GetItemSellingPrice(row.type, row.grade, item.level)) : 0;

    private static bool IsPlain(TItem item, int grade) =>
        item is { locked: false, options.Count: 0 } && item.GetData() is { } row && row.grade == grade && item.level <= row.initLevel;

    private static void TellFull() =>
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Inventory_SellItem_Max"));

    private void FillCard(Card_Item card, TItem item)
    {
        card.Initialize(item, isSelected: _chosen.Contains(item.id), clickSound: "SFX_UI_CheckBox_Defalut");
        card.SetActiveBlock(item.locked);
        card.InitCallback(OnClickToCardItem);
    }

    private void OnClickToCardItem(TItem item)
    {
        if (item.locked)
            return;
        if (!_chosen.Remove(item.id))
        {
            if (IsFull)
            {
                TellFull();
                return;
            }
            _chosen.Add(item.id);
        }
        Show();
    }

    private void Choose(IEnumerable<TItem> items)
    {
        _chosen.AddRange(items.Take(GameData.Get().GetSellItemMaxCount() - _chosen.Count).Select(static item => item.id));
        Show();
    }

    private void Show()
    {
        panel.RefreshCards();
        Refresh();
    }

    private void Sell()
    {
        var request = new SellItem();
        request.materialIDs.AddRange(_chosen);
        WorldClient
            .Get()
            .SendPacket(
                request,
                static reply =>
                {
                    if (
                        reply?.Get<SellItem.Result>() is { } result
                        && GameManager.Get().HandleCommonStatus(result)
                        && result.addItems.Count > 0
                    )
                        Popup_ItemReward.Open(result.addItems);
                },
                withLoading: true
            );
    }
}
