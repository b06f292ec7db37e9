using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;
using Hubbub.Game.Core;
using Hubbub.Game.Units;
using network;

namespace Hubbub.Game.Matches;

/// <summary>
/// How far the players are against the machine: the stage, their level in this match, and what they have got. What rises flies there first, as
/// a swarm of icons.
/// </summary>
[Rectangle]
public sealed class Panel_Stages : Component
{
    /// <summary>Instead of a level: there is none above it.</summary>
    private const int HighestLevel = -1;

    private const int SwarmSize = 20;
    private const float SwarmPause = 0.05f, FlySeconds = 0.5f, FillSeconds = 0.5f, SinkSeconds = 1;

    public Text textStage = null!, textLevel = null!;
    public Bar sliderExp = null!;
    public Text[] textRewards = [];

    /// <summary>Stays hidden; what flies is copied from it.</summary>
    public Icon prefabFlying = null!;

    private readonly int[] _rewards = new int[3];
    private int _exp;

    public void ShowStage(int stage) => textStage.Text = LocalizerUtility.L("Match_Stage", stage);

    public void HandleCleared(ClearStage message)
    {
        MyPlayerUnit.Get()?.SetZombieGauge(message.zombieGauge);
        if (message.reward_1 > 0 || message.reward_2 > 0 || message.reward_3 > 0) GameManager.Get().PlayFX("SFX_UI_XP_Acquire");
        ShowLevel(message.level, message.exp, message.isLevelUp);
        ShowRewards(message.reward_1, message.reward_2, message.reward_3);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
    }

    /// <param name="exp">In percent of the level.</param>
    public void ShowLevel(int level, int exp, bool isLevelUp)
    {
        if (level == HighestLevel) Fly("star", sliderExp.Transform, () => Fill(() => textLevel.Text = LocalizerUtility.L("Match_HighestLevel")));
        else if (isLevelUp) Fly("star", sliderExp.Transform, () => Fill(() => BeginLevel(level, exp)));
        else if (exp > _exp) Fly("star", sliderExp.Transform, () => SetLevel(level, exp));
        else SetLevel(level, exp);
    }

    private void ShowRewards(params ReadOnlySpan<int> counts)
    {
        for (var i = 0; i < textRewards.Length; i++)
        {
            var (place, count) = (i, counts[i]);
            if (count > _rewards[i]) Fly("gift", textRewards[i].Transform, () => SetReward(place, count));
            else SetReward(place, count);
        }
    }

    private void SetReward(int place, int count)
    {
        _rewards[place] = count;
        textRewards[place].Text = count.ToString(CultureInfo.InvariantCulture);
    }

    private void Fill(Action done) => sliderExp.TweenValue(1, FillSeconds).OnComplete(done);

    private void BeginLevel(int level, int exp)
    {
        sliderExp.SetWithoutNotify(0);
        _exp = 0;
        SetLevel(level, exp);
        GameManager.Get().PlayFX("SFX_UI_Level_Up_Ingame");
    }

    private void SetLevel(int level, int exp)
    {
        _exp = exp;
        textLevel.Text = LocalizerUtility.L("Match_Level", level);
        sliderExp.TweenValue(exp / 100f, SinkSeconds);
    }

    /// <param name="done">When the last one has arrived.</param>
    private void Fly(string shape, Transform to, Action done) => Run(Swarm(shape, to, done));

    private IEnumerator<Wait?> Swarm(string shape, Transform to, Action done)
    {
        for (var i = 1; i <= SwarmSize; i++)
        {
            var icon = prefabFlying.Clone(prefabFlying.Transform.Parent, active: true);
            icon.Shape = shape;
            icon.GameObject.AddComponent<BezierCruve>().StartBezier(prefabFlying.Transform, to, speed: FlySeconds, callback: i == SwarmSize ? done : null);
            yield return Wait.Seconds(SwarmPause);
        }
    }
}
