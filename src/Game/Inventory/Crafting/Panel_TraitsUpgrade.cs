using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The trait roulette: each spin costs more gold than the last and raises one PvE trait by a level.</summary>
public sealed class Panel_TraitsUpgrade : UIPanel_New
{
    /// <summary>By trait index.</summary>
    public List<Sprite> sp_items = [];

    public Popup_TraitsUpgrade_Cell[] Items = [];

    /// <summary>The marker that hops over the cells.</summary>
    public GameObject Select = null!;

    public Button btn_Upgrade = null!;
    public Text txt_ButtonGold = null!;
    public Text txt_btn_Upgrade_Enable = null!;
    public Text txt_btn_Upgrade_Disable = null!;

    private Routine? cor_UpgradeEffect;

    /// <summary>From the click until the marker stands still, the board shows what it showed before.</summary>
    private bool _isSpinning;

    public override void Show()
    {
        base.Show();
        TraitRoulette.SetUp(Items, sp_items);
        CheckPVETrait();
    }

    public override void Refresh()
    {
        if (_isSpinning)
            return;
        foreach (var cell in Items)
            cell.Refresh();
        CheckPVETrait();
    }

    public void CheckPVETrait()
    {
        var price = TraitRoulette.NextPrice;
        txt_ButtonGold.Text = TraitRoulette.TextOf(price);
        SetButtonUpgradeInteractable(MyPlayer.Get()?.wallet.gold >= price);
    }

    public void SetButtonUpgradeInteractable(bool active)
    {
        btn_Upgrade.Interactable = active;
        txt_btn_Upgrade_Enable.SetActive(active);
        txt_btn_Upgrade_Disable.SetActive(!active);
    }

    public void SelectUpgrade()
    {
        _isSpinning = true;
        SetButtonUpgradeInteractable(false);
        TraitRoulette.Spin(StartUpgradeEffect, Stop);
    }

    public void StartUpgradeEffect(int select)
    {
        if (IsActiveAndEnabled)
            cor_UpgradeEffect ??= Run(UpgradeEffect(select));
    }

    protected override void OnDisable()
    {
        TraitRoulette.End(ref cor_UpgradeEffect, Select, Items);
        Refresh();
    }

    private IEnumerator<Wait?> UpgradeEffect(int select) => TraitRoulette.Show(Select, Items, select, EndUpgradeEffect);

    private void EndUpgradeEffect()
    {
        cor_UpgradeEffect = null;
        Refresh();
    }
}
