using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>After a PvE stage: three buffs, of which the player takes one. The match is paused while their reels spin.</summary>
public sealed class Popup_LevelUp : UIPopup_Base
{
    /// <summary>In real time, since the match stands still.</summary>
    public const float RollSeconds = 2;

    public GameObject img_Levelup = null!;
    public Popup_LevelUp_Cell[] cells = [];
    public Text txt_Tooltip = null!;

    /// <summary>Three other buffs for a video.</summary>
    public Button btn_Reroll_Ad = null!;

    private bool isLevelUp;
    private Action? callback;
    private int _buff1;
    private int _buff2;
    private int _buff3;
    private bool _isRolling;

    public override void Initialize()
    {
        base.Initialize();
        callback = null;
        txt_Tooltip.SetActive(false);
    }

    /// <param name="callback">Runs after the popup has closed.</param>
    /// <param name="isFirst">Only the first offer of a match can be rolled again.</param>
    public void Init(bool isLevelup, int buff1, int buff2, int buff3, Action? callback, bool isFirst)
    {
        this.callback = callback;
        isLevelUp = isLevelup;
        (_buff1, _buff2, _buff3) = (buff1, buff2, buff3);
        btn_Reroll_Ad.SetActive(isFirst && AdvertisementManager.Get().hasVideos);
        img_Levelup.SetActive(isLevelUp);
        BuffRoll();
    }

    /// <summary>It stays until the match no longer waits for it.</summary>
    public override void Hide()
    {
        AdvertisementManager.Get().isShowAd = false;
        foreach (var cell in cells)
            cell.btn_Select.Interactable = false; // one pick, however long the server takes
        if (Scene_Game.Get() is { } scene)
            scene.pause.Release(this, Close);
        else
            Close();
    }

    public void BuffRoll()
    {
        PlayFX("SFX_UI_Skill_Roulette");
        txt_Tooltip.SetActive(false); // it spoke of the last offer
        cells[0].Init(_buff1, Hide);
        cells[1].Init(_buff2, Hide);
        cells[2].Init(_buff3, Hide);
        Run(WaitBuffSlot());
    }

    public void OnClickToTip(int index)
    {
        Play_Sub();
        foreach (var (i, cell) in cells.Index())
            cell.SetActiveButtonTipOn(i == index);
        txt_Tooltip.Text = cells[index].GetBuffDesc();
        txt_Tooltip.SetActive(true);
    }

    public void OnClickToTipOff()
    {
        foreach (var cell in cells)
            cell.SetActiveButtonTipOn(false);
        txt_Tooltip.SetActive(false);
    }

    public void OnClickReroll()
    {
        AdvertisementManager.Get().isShowAd = true;
        AdvertisementManager.Get().ClickRewardAd(AdUnit.PVE_Buff_Reroll, inUICallback: null, HandleVideoEnded, isRewardItem: false);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!_isRolling || GameManager.Get().GetPopup<Popup_LevelUp>() != this)
            return;
        foreach (var (i, chosen) in cells.Index())
            if (Inputs.IsPressed(Key.Digit1 + i))
                foreach (var cell in cells)
                    cell.objAwaited.SetActive(cell == chosen);
    }

    /// <summary>Others play here, too: the match does not wait until everybody has chosen.</summary>
    private IEnumerator<Wait?> WaitBuffSlot()
    {
        _isRolling = true;
        yield return Wait.RealSeconds(RollSeconds);
        _isRolling = false;
        Scene_Game.Get()?.pause.Release(this, done: null);
        Array.Find(cells, static cell => cell.objAwaited.ActiveSelf)?.btn_Select.Press();
    }

    private void HandleVideoEnded(bool isEarned)
    {
        if (!isEarned)
            return;
        btn_Reroll_Ad.SetActive(false);
        EdgeClient.Get().Ask<SetBuffReroll.Result>(new SetBuffReroll(), HandleRerolled, withLoading: true, judge: Judge.None);
    }

    private void HandleRerolled(SetBuffReroll.Result offer)
    {
        (_buff1, _buff2, _buff3) = (offer.buff_1, offer.buff_2, offer.buff_3);
        if (IsActiveAndEnabled)
            BuffRoll();
    }

    private void Close()
    {
        var closed = callback;
        callback = null;
        base.Hide();
        closed?.Invoke();
    }
}
