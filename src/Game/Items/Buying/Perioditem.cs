using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>
/// On something that can be had only once in a period: counts down what is left of it. What there is once for an account disappears when
/// it was bought.
/// </summary>
[Rectangle]
public sealed class Perioditem : EventBehaviour
{
    public int Itemid;
    public Panel Timer = null!;
    public Text txTimer = null!;

    /// <summary>Of a daily limit, then of a longer one.</summary>
    public Color[] background = [];

    private DateTime Untilat;
    private long _shownMinutes = -1;

    /// <summary>The period runs.</summary>
    public bool IsWaiting => Timer.GameObject.ActiveSelf;

    private TimeSpan RemainTime => Untilat - WorldClient.Get().serverDateTime;

    public static TimeSpan TimeLeftOf(TItem owned) => Utility.FromSeconds(owned.untilAt) - WorldClient.Get().serverDateTime;

    public static bool IsRunning([NotNullWhen(true)] TItem? owned) => owned != null && WorldClient.Get().serverTime <= owned.untilAt;

    /// <summary>The label of a video button: the offer, or how long the last reward still lasts.</summary>
    public static string WatchAdText(TItem? owned) =>
        IsRunning(owned) ? Utility.ToPrettyFormat(TimeLeftOf(owned), showDigits: true) : LocalizerUtility.L("Price_WatchAD");

    public void SetItemId(int id)
    {
        Itemid = id;
        Refresh();
    }

    public override void Refresh()
    {
        var owned = MyPlayer.Get()?.GetItemByDataID(Itemid, checkUntilAt: false, checkCount: false);
        var limit = owned?.GetData()?.limite ?? Limite.None;
        if (limit == Limite.Account)
            GameObject.SetActive(false);
        Timer.SetActive(limit is not (Limite.None or Limite.Account));
        if (owned == null || !IsWaiting)
            return;
        Timer.Color = background.GetSafe(limit == Limite.Day ? 0 : 1);
        Untilat = Utility.FromSeconds(owned.untilAt);
        CountDown();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnUpdate()
    {
        if (IsWaiting)
            CountDown();
    }

    private void CountDown()
    {
        var left = RemainTime;
        if (left < TimeSpan.Zero)
            Timer.SetActive(false);
        else if ((long)left.TotalMinutes != _shownMinutes)
        {
            _shownMinutes = (long)left.TotalMinutes;
            txTimer.Text = LocalizerUtility.L("TimeLeft_F", Utility.TimeSpainToTimeText(left));
        }
    }
}
