using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// How far the players are in PvE: the stage, their level in this match, and what they have got. What rises flies there first, as
/// a swarm of icons.
/// </summary>
[Rectangle]
public sealed class Panel_Stages : Component
{
    /// <summary>Instead of a level: there is none above it.</summary>
    private const int HighestLevel = -1;

    private const int Gift = 0,
        Star = 1,
        SwarmSize = 20;
    private const float FlySeconds = 0.5f,
        FillSeconds = 0.5f,
        SinkSeconds = 1;

    public Text textStage = null!,
        textLevel = null!;
    public Bar sliderExp = null!;
    public Text[] textRewards = [];

    private readonly int[] _rewards = new int[3];
    private int _exp;

    public void ShowStage(int stage) => textStage.Text = LocalizerUtility.L("Match_Stage", stage);

    public void HandleCleared(ClearStage message)
    {
        MyPlayerUnit.Get()?.SetZombieGauge(message.zombieGauge);
        if (message.reward_1 > 0 || message.reward_2 > 0 || message.reward_3 > 0)
            GameManager.Get().PlayFX("SFX_UI_XP_Acquire");
        ShowLevel(message.level, message.exp, message.isLevelUp);
        ShowRewards(message.reward_1, message.reward_2, message.reward_3);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
    }

    /// <param name="exp">In percent of the level.</param>
    public void ShowLevel(int level, int exp, bool isLevelUp)
    {
        if (level == HighestLevel)
            Fly(Star, sliderExp.Transform, () => Fill(() => textLevel.Text = LocalizerUtility.L("Match_HighestLevel")));
        else if (isLevelUp)
            Fly(Star, sliderExp.Transform, () => Fill(() => BeginLevel(level, exp)));
        else if (exp > _exp)
            Fly(Star, sliderExp.Transform, () => SetLevel(level, exp));
        else
            SetLevel(level, exp);
    }

    private void ShowRewards(params ReadOnlySpan<int> counts)
    {
        for (var i = 0; i < textRewards.Length; i++)
        {
            var (place, count) = (i, counts[i]);
            if (count > _rewards[i])
                Fly(Gift, textRewards[i].Transform, () => SetReward(place, count));
            else
                SetReward(place, count);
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
    private static void Fly(int kind, Transform to, Action done)
    {
        var left = SwarmSize;
        Bezier_Manager
            .Get()!
            .StartBezier(kind, SwarmSize, counter: to, speed: FlySeconds, callback: () =>
            {
                if (--left == 0)
                    done();
            });
    }
}
