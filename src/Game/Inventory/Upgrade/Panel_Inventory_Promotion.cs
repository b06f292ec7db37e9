using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Three of a kind that have learned all they can become one thing of a better grade.</summary>
public sealed class Panel_Inventory_Promotion : UpgradePanel
{
    private const int Needed = 3,
        HighestGrade = 1;

    public Card_Item_Cell grid = null!;
    public GameObject textEmpty = null!;
    public Button btnPromotion = null!;
    public Text txtGoldCost = null!;

    private TItem _data = null!;
    private TItem[] _selected = [];

    public override string DescKey => "Popup_Inventory_Management_Upgrade_Desc";

    public override bool Suits(ResourceItem row) =>
        row.maxLevel > 0 && row.grade <= HighestGrade && Popup_Inventory_Management.CanImprove(row);

    public override void Initialize(TItem data)
    {
        _data = data;
        var copies = Spare(data).Where(item => item.dataID == data.dataID).OrderByDescending(static item => item.level);
        _selected = [.. copies.Prepend(data).Take(Needed)];
        var isReady = _selected.Length == Needed && Array.TrueForAll(_selected, IsGrown);
        textEmpty.SetActive(!isReady);
        grid.Show(_selected, static (card, item) =>
        {
            card.Initialize(item);
            card.SetActiveBlock(!IsGrown(item));
        });

        var cost = GameData.Get().GetIntArray("PromotionGoldCost").GetSafe(data.GetData()!.grade);
        txtGoldCost.Text = Utility.ToMoneyNum((long)cost);
        btnPromotion.Interactable = isReady && MyPlayer.Get()!.wallet.gold >= cost;
    }

    public void OnClickToPromotion()
    {
        GameManager.Get().PlayClick_Default();
        Send(_data.id, UpgradeItemType.PROMOTION, _selected.Select(static item => item.id), static result =>
            Popup_ItemReward.Open(result.addItems)
        );
    }

    private static bool IsGrown(TItem item) =>
        !item.locked && !MyPlayer.Get()!.IsEquipped(item.id) && item.level >= item.GetData()!.maxLevel;
}
