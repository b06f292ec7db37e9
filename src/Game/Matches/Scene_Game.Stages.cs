using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// PvE: one stage after the other, and between them a choice.
public sealed partial class Scene_Game
{
    /// <summary>Stands in place of each buff when a stage brings no offer.</summary>
    private const int NoBuff = -1;

    private const float LevelUpSeconds = 3,
        LiftSeconds = 0.5f;

    /// <summary>All that only PvE has.</summary>
    public Panel_Stages objPVEUI = null!;

    public GameObject[] objNotPVEUI = [];

    /// <summary>Keeps the health of a tall boss from sliding under what the players are after.</summary>
    public LabelFence goalFence = null!;

    public int currentStage => objPVEUI.currentStage;

    private void PreparePVE()
    {
        objPVEUI.GameObject.SetActive(room.isPVEMode);
        goalFence.Enabled = room.isPVEMode;
        panelController.autoAttack.GameObject.SetActive(room.isPVEMode);
        if (!room.isPVEMode)
            return;
        Hide(objNotPVEUI);
        objPVEUI.Prepare();
    }

    private IEnumerator<Wait?> CoPVEClearStage(ClearStage l)
    {
        myPlayerUnit?.SetZombieGauge(l.zombieGauge);
        if (l.reward_1 > 0 || l.reward_2 > 0 || l.reward_3 > 0)
            PlayFX("SFX_UI_XP_Acquire");
        if (room.isPVEMode)
            objPVEUI.ShowLevel(l.level, l.exp, l.isLevelUp);
        objPVEUI.ShowRewards(l.reward_1, l.reward_2, l.reward_3);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
        if (l.isLevelUp)
            yield return Wait.Seconds(LevelUpSeconds);
        if (!room.isDecided && l is { buff_1: not NoBuff, buff_2: not NoBuff, buff_3: not NoBuff })
        {
            panelCenterLabel.Show(null, Color.White); // the offer would cover half of it, for as long as the player chooses
            var offer = GameManager.Get().SpawnPopup_Normal<Popup_LevelUp>(); // above one that still waits for its answer
            pause.Hold(offer, done: null);
            offer.Init(l.isLevelUp, l.buff_1, l.buff_2, l.buff_3, callback: null, isFirst: l.level == 1);
        }
        if (fader.Color?.A == 1)
            fader.TweenColor(Color.Clear, LiftSeconds).Unscaled();
    }
}
