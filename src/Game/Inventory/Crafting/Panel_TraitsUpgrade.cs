/*
 * Shows the price of the next spin and leaves the spin itself to a TraitRoulette. Show hands the
 * roulette its sprites and then checks the price. SelectUpgrade locks the button and starts a
 * spin, whose chosen index comes back through StartUpgradeEffect. The roulette also holds Refresh
 * as a callback, and disabling the panel stops it.
 */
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

    /// <summary>
    /// Made on first use, because it takes Items and Select as they are at that moment.
    /// </summary>
    private TraitRoulette Roulette => field ??= new TraitRoulette(this, Items, Select, Refresh);

    public override void Show()
    {
        base.Show();
        Roulette.SetUp(sp_items);
        CheckPVETrait();
    }

    public override void Refresh()
    {
        // A player update in mid-spin would otherwise run CheckPVETrait, which could unlock the
        // button that SelectUpgrade has locked.
        if (Roulette.IsSpinning)
            return;
        foreach (var cell in Items)
            cell.Refresh();
        CheckPVETrait();
    }

    public void CheckPVETrait()
    {
        var price = TraitRoulette.NextPrice;
        txt_ButtonGold.Text = TraitRoulette.TextOf(price);
        // Without a player the gold is null and both comparisons are false: the button is locked
        // and has no hint.
        SetButtonUpgradeInteractable(MyPlayer.Get()?.wallet.gold >= price);
        btn_Upgrade.Hint = MyPlayer.Get()?.wallet.gold < price ? LocalizerUtility.L("AlertNotEnoughCoin") : "";
    }

    public void SetButtonUpgradeInteractable(bool active)
    {
        btn_Upgrade.Interactable = active;
        txt_btn_Upgrade_Enable.SetActive(active);
        txt_btn_Upgrade_Disable.SetActive(!active);
    }

    public void SelectUpgrade()
    {
        SetButtonUpgradeInteractable(false);
        Roulette.Spin(StartUpgradeEffect);
    }

    public void StartUpgradeEffect(int select) => Roulette.Show(select);

    protected override void OnDisable() => Roulette.Stop();
}
