using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The wheel of strengths: for more gold each time, a light hops about and makes one of them better. The server says which.</summary>
public sealed class Panel_TraitsUpgrade : UIPanel_New
{
    private const int Hops = 40;
    private const float FirstHop = 0.03f,
        SlowerEachHop = 0.005f;

    /// <summary>The board. Later ones open later.</summary>
    public StrengthCell[] Items = [];

    public Button btn_Upgrade = null!;
    public Text txt_ButtonGold = null!;

    private bool _isTurning;

    public override void Show()
    {
        base.Show();
        Light(null);
    }

    /// <summary>The turn counts, whether the player watches or not.</summary>
    public override void Hide()
    {
        base.Hide();
        _isTurning = false;
    }

    public override void Refresh()
    {
        if (_isTurning)
            return; // the light has not said yet what it is
        foreach (var cell in Items)
            cell.Refresh();
        var prices = ResourcePVEPlayerData.Get()?.playerTraitGolds.gold ?? [];
        var turns = Workbench.CountOf(ItemIDs.PVE_TRAITS_COUNT);
        var isOver = turns >= prices.Count;
        txt_ButtonGold.Text = isOver ? LocalizerUtility.L("Panel_Iventory_LevelUp_Max") : Utility.ToMoneyNum((long)prices[turns]);
        btn_Upgrade.Interactable = !isOver && MyPlayer.Get()?.wallet.gold >= prices[turns];
    }

    public void SelectUpgrade()
    {
        GameManager.Get().PlayClick_Default();
        (_isTurning, btn_Upgrade.Interactable) = (true, false);
        WorldClient
            .Get()
            .SendPacket(
                new SetPveTrait { trait = 1 },
                reply =>
                {
                    var result = reply?.Get<SetPveTrait.Result>();
                    var won = result is { status: >= 0 } ? Array.Find(Items, cell => cell.itemID == result.traitresult) : null;
                    if (won != null && GameObject.ActiveInHierarchy)
                        Run(Turn(won));
                    else
                        StopTurning();
                    if (result is { status: < 0 })
                        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L($"{result.status}"));
                    GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
                },
                withLoading: true
            );
    }

    private IEnumerator<Wait?> Turn(StrengthCell won)
    {
        var open = Array.FindAll(Items, static cell => cell.IsOpen);
        for (var hop = 0; hop < Hops; hop++)
        {
            Light(open[Random.Shared.Next(open.Length)]);
            GameManager.Get().PlayFX("SFX_UI_Trait_Roulette");
            yield return Wait.Seconds(FirstHop + SlowerEachHop * hop);
        }
        Light(won);
        won.sparks.SetActive(true);
        GameManager.Get().PlayFX("SFX_UI_Upgrade");
        StopTurning();
    }

    private void Light(StrengthCell? lit)
    {
        foreach (var cell in Items)
        {
            cell.Select.SetActive(cell == lit);
            cell.sparks.SetActive(false);
        }
    }

    private void StopTurning()
    {
        _isTurning = false;
        Refresh();
    }
}
