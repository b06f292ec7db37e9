/*
 * Shows the PvE counters and animates their rise. ShowLevel and ShowRewards compare new values
 * with the remembered ones: a rise sends a swarm of icons first and changes the counter when they
 * land, while an equal or lower value is applied without a swarm. FlyThen waits for the whole
 * swarm, so it relies on one callback for each icon.
 */
using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// How far the player is in PvE: the stage, the level in this match, and the loot. What rises flies there first, as a swarm of icons.
/// </summary>
[Rectangle]
public sealed class Panel_Stages : UIComponent
{
    /// <summary>Instead of a level: there is none above it.</summary>
    private const int MaxLevel = -1;

    /// <summary>Instead of the experience: the highest level is shown already.</summary>
    private const int MaxLevelShown = 1;

    private const int SwarmSize = 20;
    private const float FlySeconds = 0.5f,
        FillSeconds = 0.5f,
        MoveSeconds = 1;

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

    public int currentStage { get; private set; }

    public void Prepare()
    {
        sliderExp.SetWithoutNotify(0);
        textStage.Text = "0";
        textLevel.Text = "LV1";
    }

    public void ShowStage(int stage)
    {
        currentStage = stage;
        textStage.Text = stage.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="level">-1 for the highest.</param>
    /// <param name="exp">In percent of the level.</param>
    public void ShowLevel(int level, int exp, bool isLevelUp)
    {
        if (level == MaxLevel)
            ShowMaxLevel();
        else if (isLevelUp)
            FlyThen(BezierType_PVE.exp, sliderExp.Transform, () => FillExp(() => BeginLevel(level, exp)));
        else if (exp > currentExp)
        {
            // Remembered before the flight, so that the call after it no longer sees a rise and
            // takes the last branch instead of flying again. From 30 to 45, currentExp becomes 45,
            // the icons land, and the bar moves to 0.45.
            currentExp = exp;
            FlyThen(BezierType_PVE.exp, sliderExp.Transform, () => ShowLevel(level, exp, isLevelUp: false));
        }
        else
        {
            currentExp = exp;
            sliderExp.TweenValue(exp * 0.01f, MoveSeconds).Unscaled();
            textLevel.Text = string.Create(CultureInfo.InvariantCulture, $"Lv{level}");
        }
    }

    public void ShowRewards(int rewardCount_1, int rewardCount_2, int rewardCount_3)
    {
        ShowReward(textReward_1, rewardCount_1, currentRewardCount_1, () => currentRewardCount_1 = rewardCount_1);
        ShowReward(textReward_2, rewardCount_2, currentRewardCount_2, () => currentRewardCount_2 = rewardCount_2);
        ShowReward(textReward_3, rewardCount_3, currentRewardCount_3, () => currentRewardCount_3 = rewardCount_3);
    }

    private void ShowMaxLevel()
    {
        // Here currentExp serves as a mark that the swarm for the highest level has been sent, so
        // repeated calls just fill the bar.
        if (currentExp == MaxLevelShown)
            Fill();
        else
        {
            currentExp = MaxLevelShown;
            // Through Fly, not FlyThen: the filling starts with the first icon that lands, not the
            // last.
            Fly(BezierType_PVE.exp, sliderExp.Transform, Fill);
        }

        void Fill() => FillExp(() => textLevel.Text = "Max");
    }

    private void FillExp(Action done) => sliderExp.TweenValue(1, FillSeconds).Unscaled().OnComplete(done);

    private void BeginLevel(int level, int exp)
    {
        // The bar has just been filled to the end, and starts the new level from empty. Setting
        // currentExp before ShowLevel keeps that call from seeing a rise and sending a second
        // swarm.
        sliderExp.SetWithoutNotify(0);
        currentExp = exp;
        ShowLevel(level, exp, isLevelUp: false);
        PlayFX("SFX_UI_Level_Up_Ingame");
        if (MyPlayerUnit.Get() is { } me)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "fx_ch_levelup_001", Vector3.Zero, me.Transform, isLocal: true);
    }

    /// <summary>
    /// The count is remembered together with the text, so after the swarm if it has risen: 3 to 5
    /// flies first, 5 to 5 is written at once. Each reward passes its own setter, since the fields
    /// are separate.
    /// </summary>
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
        // Each call counts down its own swarm, so flights that overlap do not disturb each other.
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
        // Without an active manager, arrived still has to run SwarmSize times, or the countdown in
        // FlyThen would not reach zero.
        if (Bezier_Manager.Get() is { IsActiveAndEnabled: true } flier)
            flier.StartBezier((int)kind, SwarmSize, counter: to, speed: FlySeconds, callback: arrived);
        else
            for (var i = 0; i < SwarmSize; i++)
                arrived();
    }
}
