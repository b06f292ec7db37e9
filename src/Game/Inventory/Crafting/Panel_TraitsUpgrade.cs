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

    /// <summary>Hiding the panel or its window ends the show. The spin is done on the server, and the board shows its result.</summary>
    protected override void OnDisable()
    {
        cor_UpgradeEffect?.Stop();
        TraitRoulette.Place(Select, Items[0]);
        Stop();
    }

    private void Stop()
    {
        cor_UpgradeEffect = null;
        _isSpinning = false;
        Refresh();
    }

    private IEnumerator<Wait?> UpgradeEffect(int select)
    {
        yield return Wait.Seconds(TraitRoulette.StartDelay);
        foreach (var wait in TraitRoulette.Hop(Select, Items, select))
            yield return wait;
        Stop();
    }
}
