using System.Globalization;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// How far the player is in PvE: the stage, his level in this match, and what he has got. What rises flies there first, as a swarm of icons.
public sealed partial class Scene_Game
{
    /// <summary>Instead of a level: there is none above it.</summary>
    private const int MaxLevel = -1;

    /// <summary>Instead of the experience: the highest level is shown already.</summary>
    private const int MaxLevelShown = 1;

    /// <summary>In an offer that is none.</summary>
    private const int NoBuff = -1;

    private const int SwarmSize = 20;
    private const float FlySeconds = 0.5f,
        FillSeconds = 0.5f,
        MoveSeconds = 1,
        LevelUpSeconds = 3,
        LiftSeconds = 0.5f;

    /// <summary>All that only PvE has.</summary>
    public GameObject objPVEUI = null!;

    public GameObject[] objNotPVEUI = [];

    /// <summary>Keeps the health of a tall boss from sliding under what the players are after.</summary>
    public LabelFence goalFence = null!;

    /// <summary>Messages lie below the player there: above him are the faces of bosses. A touch screen has its pads here.</summary>
    public Transform placePVEMessages = null!;
    public Text textStage = null!;
    public Text textLevel = null!;
    public Bar sliderExp = null!;
    public Text textReward_1 = null!;
    public Text textReward_2 = null!;
    public Text textReward_3 = null!;

    /// <summary>In percent of the level.</summary>
    private int currentExp;

    private int currentRewardCount_1;
    private int currentRewardCount_2;
    private int currentRewardCount_3;

    /// <summary>What flies, in the order of the layout.</summary>
    private enum BezierType_PVE
    {
        reward,
        exp,
    }

    public int currentStage { get; private set; }

    public void RefreshStage(int stage)
    {
        if (!room.isPVEMode)
            return;
        currentStage = stage;
        textStage.Text = stage.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="level">-1 for the highest.</param>
    /// <param name="exp">In percent of the level.</param>
    public void RefreshLevelAndExp(int level, int exp, bool isLevelUp)
    {
        if (!room.isPVEMode)
            return;
        if (level == MaxLevel)
            ShowMaxLevel();
        else if (isLevelUp)
            FlyThen(BezierType_PVE.exp, sliderExp.Transform, () => FillExp(() => BeginLevel(level, exp)));
        else if (exp > currentExp)
        {
            currentExp = exp;
            FlyThen(BezierType_PVE.exp, sliderExp.Transform, () => RefreshLevelAndExp(level, exp, isLevelUp: false));
        }
        else
        {
            currentExp = exp;
            sliderExp.TweenValue(exp * 0.01f, MoveSeconds);
            textLevel.Text = string.Create(CultureInfo.InvariantCulture, $"Lv{level}");
        }
    }

    public void RefreshReward(int rewardCount_1, int rewardCount_2, int rewardCount_3)
    {
        ShowReward(textReward_1, rewardCount_1, currentRewardCount_1, () => currentRewardCount_1 = rewardCount_1);
        ShowReward(textReward_2, rewardCount_2, currentRewardCount_2, () => currentRewardCount_2 = rewardCount_2);
        ShowReward(textReward_3, rewardCount_3, currentRewardCount_3, () => currentRewardCount_3 = rewardCount_3);
    }

    private void PreparePVE()
    {
        objPVEUI.SetActive(room.isPVEMode);
        goalFence.Enabled = room.isPVEMode;
        autoAttack.GameObject.SetActive(room.isPVEMode);
        if (!room.isPVEMode)
            return;
        foreach (var each in objNotPVEUI)
            each.SetActive(false);
        if (!Host.Current.Input.UsesTouch)
            panelCenterLabel.Transform.SetParent(placePVEMessages, keepWorldPlacement: false);
        sliderExp.SetWithoutNotify(0);
        textStage.Text = "0";
        textLevel.Text = "LV1";
    }

    private IEnumerator<Wait?> CoPVEClearStage(ClearStage l)
    {
        myPlayerUnit?.SetZombieGauge(l.zombieGauge);
        if (l.reward_1 > 0 || l.reward_2 > 0 || l.reward_3 > 0)
            PlayFX("SFX_UI_XP_Acquire");
        RefreshLevelAndExp(l.level, l.exp, l.isLevelUp);
        RefreshReward(l.reward_1, l.reward_2, l.reward_3);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
        if (l.isLevelUp)
            yield return Wait.Seconds(LevelUpSeconds);
        if (l is { buff_1: not NoBuff, buff_2: not NoBuff, buff_3: not NoBuff })
        {
            OnPause(true, callback: null);
            GameManager
                .Get()
                .SpawnPopup_Normal<Popup_LevelUp>() // above an offer that still waits for its answer
                .Init(l.isLevelUp, l.buff_1, l.buff_2, l.buff_3, callback: null, isFirst: l.level == 1);
        }
        if (fader.Color?.A == 1)
            fader.TweenColor(Color.Clear, LiftSeconds);
    }

    private void ShowMaxLevel()
    {
        if (currentExp == MaxLevelShown)
            Fill();
        else
        {
            currentExp = MaxLevelShown;
            Fly(BezierType_PVE.exp, sliderExp.Transform, Fill);
        }

        void Fill() => FillExp(() => textLevel.Text = "Max");
    }

    private void FillExp(Action done) => sliderExp.TweenValue(1, FillSeconds).OnComplete(done);

    private void BeginLevel(int level, int exp)
    {
        sliderExp.SetWithoutNotify(0);
        currentExp = exp;
        RefreshLevelAndExp(level, exp, isLevelUp: false);
        PlayFX("SFX_UI_Level_Up_Ingame");
        if (myPlayerUnit is { } me)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "fx_ch_levelup_001", Vector3.Zero, me.Transform, isLocal: true);
    }

    private static void ShowReward(Text text, int count, int shown, Action remember)
    {
        if (count > shown)
            FlyThen(BezierType_PVE.reward, text.Transform, Show);
        else
            Show();

        void Show()
        {
            remember();
            text.Text = count.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <param name="done">When the last one has arrived.</param>
    private static void FlyThen(BezierType_PVE kind, Transform to, Action done)
    {
        var left = SwarmSize;
        Fly(kind, to, () =>
        {
            if (--left == 0)
                done();
        });
    }

    /// <summary>While the counters are hidden nothing flies, and all arrive at once.</summary>
    private static void Fly(BezierType_PVE kind, Transform to, Action arrived)
    {
        if (Bezier_Manager.Get() is { IsActiveAndEnabled: true } flier)
            flier.StartBezier((int)kind, SwarmSize, counter: to, speed: FlySeconds, callback: arrived);
        else
            for (var i = 0; i < SwarmSize; i++)
                arrived();
    }
}
