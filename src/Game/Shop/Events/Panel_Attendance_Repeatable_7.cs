using System.Globalization;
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

    private static double Now => WorldClient.Get().serverTime;
    private static DateTime Monday => Utility.StartOfWeek(WorldClient.Get().serverDateTime, DayOfWeek.Monday);
    private static IReadOnlyDictionary<string, string>? Days => GameData.Get().GetDict(Settings);
    private static TItem? Stamps => Find(ItemIDs.ATTENDANCE_REPEATABLE_7);

    private static int ResetDay =>
        Days?.GetValueOrDefault("ResetDay") is not { } text ? UsualDays
        : int.TryParse(text, CultureInfo.InvariantCulture, out var days) ? days
        : 0;

    public static bool IsActive() => Popup_Events.IsActive(Settings);

    public static bool HasNew() => IsActive() && IsAvailableDay();

    /// <summary>Today's present waits.</summary>
    public static bool IsAvailableDay() =>
        MyPlayer.Get() != null && (Stamps is not { } stamps || Now > stamps.untilAt && CurrentDay() < ResetDay);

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
        var days = (WorldClient.Get().serverDateTime - Popup_Events.ReadDay(start)).Days;
        return Math.Max(0, days / ResetDay) % Phases;
    }

    public void Initialize() => Refresh();

    public override void Refresh()
    {
        InitCells();
        InitButton();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    /// <summary>Takes today's present, or shows the video for the next one.</summary>
    public void OnClaim()
    {
        if (!imgClaimAd.ActiveSelf)
            Popup_Events.Receive(Constants.EventType.ATTENDANCE_REPEATABLE_7, isAd: false);
        else
            AdvertisementManager
                .Get()
                .ClickRewardAd(
                    AdUnit.Attendance_Repeatable_7,
                    null,
                    isEarned =>
                    {
                        if (isEarned)
                            Popup_Events.Receive(Constants.EventType.ATTENDANCE_REPEATABLE_7, isAd: true);
                    },
                    isRewardItem: false
                );
    }

    protected override void OnUpdate() =>
        refreshTime.Text =
            $"{Utility.TimeSpainToTimeText(Monday.AddDays(7) - WorldClient.Get().serverDateTime)} {LocalizerUtility.L("Reset_Timer")}";

    private static TItem? Find(int dataID) => MyPlayer.Get()?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);

    private void InitCells()
    {
        var boxes = Days?.GetValueOrDefault("Reward")?.Split(',') ?? [];
        var box =
            boxes.Length > 0 && int.TryParse(boxes[CurrentPhase() % boxes.Length], CultureInfo.InvariantCulture, out var id)
                ? ResourceItem.Get(id)
                : null;
        if (box == null)
            return;
        var isOpen = IsAvailableDay();
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < box.addItems.Count);
            if (cell == null || i >= box.addItems.Count)
                continue;
            cell.Show(LocalizerUtility.L("Day_N_F", i + 1), box.addItems[i]);
            var isNext = i == CurrentDay();
            cell.Mark(i < CurrentDay(), isNext && isOpen, isNext && !isOpen && IsAvailableAd());
        }
    }

    private void InitButton()
    {
        var isLeft = CurrentDay() < UsualDays;
        imgClaimAd.SetActive(isLeft && !IsAvailableDay() && IsAvailableAd());
        imgClaimDisable.SetActive(!isLeft || !IsAvailableDay() && !IsAvailableAd());
        btnClaim.Interactable = !imgClaimDisable.ActiveSelf;
    }
}
