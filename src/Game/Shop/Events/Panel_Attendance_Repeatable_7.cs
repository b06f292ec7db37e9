using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// Seven presents, one for each day of a week on which the player comes in, and each day a second one for a video. The server counts in two
/// entries of the bag; the panel only reads them.
/// </summary>
[Rectangle]
public sealed class Panel_Attendance_Repeatable_7 : EventBehaviour
{
    private const string Settings = "Attendance_Repeatable_7";
    private const int UsualDays = 7,
        Phases = 3;

    /// <summary>The first day comes first.</summary>
    public Cell_EventDay?[] cells = [];

    /// <summary>The time until the count begins again.</summary>
    public Text refreshTime = null!;

    public Button btnClaim = null!;

    /// <summary>Nothing can be taken now; only a video brings something.</summary>
    public GameObject imgClaimDisable = null!,
        imgClaimAd = null!;

    private int _itemID;
    private DateTime _resetTime;
    private TimeSpan _resetTimer = TimeSpan.MinValue;

    private static double Now => WorldClient.Get().serverTime;
    private static DateTime Monday => Utility.StartOfWeek(WorldClient.Get().serverDateTime, DayOfWeek.Monday);
    private static IReadOnlyDictionary<string, string>? Days => GameData.Get().GetDict(Settings);
    private static TItem? Stamps => Find(ItemIDs.ATTENDANCE_REPEATABLE_7);

    private static int ResetDay => Days?.GetValueOrDefault("ResetDay") is { } text ? EventDays.ReadNumber(text) : UsualDays;

    public static bool IsActive() => EventDays.IsOn(Settings);

    public static bool HasNew() => IsActive() && IsAvailableDay();

    /// <summary>Today's present waits.</summary>
    public static bool IsAvailableDay() =>
        MyPlayer.Get() != null && (Stamps is not { } stamps || Now > stamps.untilAt && (Days == null || CurrentDay() < ResetDay));

    /// <summary>How many were taken since the count began, which it does each Monday.</summary>
    public static int CurrentDay() =>
        Stamps is not { } stamps || Now > stamps.untilAt && Utility.FromSeconds(stamps.untilAt) < Monday ? 0 : stamps.param1;

    /// <summary>The present for today's video waits.</summary>
    public static bool IsAvailableAd() =>
        AdvertisementManager.Get().hasVideos && (Find(ItemIDs.ATTENDANCE_REPEATABLE_7_AD) is not { } locked || Now > locked.untilAt);

    /// <summary>Which of several boxes of presents has its turn. They change after as many days as one round has.</summary>
    public static int CurrentPhase()
    {
        if (Days?.GetValueOrDefault("StartDate") is not { } start || start == "0" || ResetDay < 1)
            return 0;
        var days = (WorldClient.Get().serverDateTime - EventDays.ReadDay(start)).Days;
        return Math.Max(0, days / ResetDay) % Phases;
    }

    public void Initialize() => Refresh();

    public override void Refresh()
    {
        GetRewardItemId();
        InitCells();
        InitButtun();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    /// <summary>Takes today's present, or shows the video for the next one.</summary>
    public void OnClaim()
    {
        if (imgClaimAd.ActiveSelf)
            EventDays.ShowVideo(AdUnit.Attendance_Repeatable_7, static () => ReceiveReward(isAd: true));
        else
            ReceiveReward(isAd: false);
    }

    public static void ReceiveReward(bool isAd) => EventDays.Receive(Constants.EventType.ATTENDANCE_REPEATABLE_7, isAd);

    /// <summary>Finds the box of the current phase. Fewer boxes than phases take turns.</summary>
    public void GetRewardItemId()
    {
        if (Days?.GetValueOrDefault("Reward") is not { Length: > 0 } reward)
            return;
        var boxes = reward.Split(',');
        _itemID = EventDays.ReadNumber(boxes[CurrentPhase() % boxes.Length]);
    }

    public void InitCells() => EventDays.Fill(cells, _itemID, RefreshCell);

    /// <param name="day">From 1.</param>
    public static void RefreshCell(int day, Cell_EventDay cell, TItem titem)
    {
        var isNext = day == CurrentDay() + 1;
        cell.Show(LocalizerUtility.L("Day_N_F", day), titem);
        cell.Mark(day <= CurrentDay(), isNext && IsAvailableDay(), isNext && !IsAvailableDay() && IsAvailableAd());
    }

    public void InitButtun()
    {
        var isLeft = CurrentDay() < UsualDays;
        imgClaimAd.SetActive(isLeft && !IsAvailableDay() && IsAvailableAd());
        imgClaimDisable.SetActive(!isLeft || !IsAvailableDay() && !IsAvailableAd());
        btnClaim.Interactable = !imgClaimDisable.ActiveSelf;
    }

    /// <summary>By the server's date alone: the device's clock may be wrong by days.</summary>
    protected override void OnUpdate()
    {
        var before = _resetTimer;
        if (before < TimeSpan.Zero)
            _resetTime = Monday.AddDays(UsualDays);
        _resetTimer = _resetTime - WorldClient.Get().serverDateTime;
        EventDays.ShowTimeLeft(refreshTime, _resetTimer, before);
    }

    private static TItem? Find(int dataID) => MyPlayer.Get()?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);
}
