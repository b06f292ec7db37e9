using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The trait roulette in a window of its own. Unlike the panel it leaves it to the server to say that gold is missing.</summary>
public sealed class Popup_TraitsUpgrade : UIPopup_Base
{
    /// <summary>By trait index.</summary>
    public List<Sprite> sp_items = [];

    public Popup_TraitsUpgrade_Cell[] Items = [];

    /// <summary>The marker that hops over the cells.</summary>
    public GameObject Select = null!;

    public Button btn_Upgrade = null!;
    public Text txt_ButtonGold = null!;

    // The explanation, and what shows with it
    public GameObject? object_Info;
    public GameObject? object_Info_Unacitve01;
    public GameObject? object_Info_Unacitve02;

    private Routine? cor_UpgradeEffect;

    /// <summary>From the click until the marker stands still, the board shows what it showed before.</summary>
    private bool _isSpinning;

    public override void Initialize()
    {
        base.Initialize();
        TraitRoulette.SetUp(Items, sp_items);
        CheckPVETrait();
        HideInfo();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED && GameManager.Get().IsOpen(this))
            Refresh();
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
        btn_Upgrade.Interactable = price != null;
    }

    public void SelectUpgrade()
    {
        _isSpinning = true;
        btn_Upgrade.Interactable = false;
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

    private IEnumerator<Wait?> UpgradeEffect(int select) => TraitRoulette.Show(Select, Items, select, EndUpgradeEffect, HideInfo);

    private void EndUpgradeEffect()
    {
        cor_UpgradeEffect = null;
        Refresh();
    }

    private void HideInfo()
    {
        object_Info_Unacitve01?.SetActive(false);
        object_Info_Unacitve02?.SetActive(false);
        object_Info?.SetActive(false);
    }
}
