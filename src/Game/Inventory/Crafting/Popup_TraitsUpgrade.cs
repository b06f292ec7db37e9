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

    private TraitRoulette Roulette => field ??= new TraitRoulette(this, Items, Select, Refresh);

    public override void Initialize()
    {
        base.Initialize();
        Roulette.SetUp(sp_items);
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
        btn_Upgrade.Interactable = price != null;
    }

    public void SelectUpgrade()
    {
        btn_Upgrade.Interactable = false;
        Roulette.Spin(StartUpgradeEffect);
    }

    public void StartUpgradeEffect(int select) => Roulette.Show(select, HideInfo);

    protected override void OnDisable() => Roulette.Stop();

    private void HideInfo()
    {
        object_Info_Unacitve01?.SetActive(false);
        object_Info_Unacitve02?.SetActive(false);
        object_Info?.SetActive(false);
    }
}
