/*
 * Shows the day's video rewards in a window of their own, which closes itself at the start when
 * the event is off. Refresh draws cells and button from the server's count in the bag, and OnClaim
 * plays the video that belongs to that count before it asks for the reward. OnUpdate counts down
 * to the server's midnight apart from both.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Gold for watching videos, a little more for each of the day. The server counts them in an entry of the bag.</summary>
public sealed class Popup_Ad_FreeGolds : UIPopup
{
    /// <summary>
    /// Limits the videos of a day whatever the length of the reward box: counts 0 to 4 leave one
    /// open, 5 leaves none.
    /// </summary>
    public const int REWARD_COUNT = 5;

    private const string Settings = "Ad_FreeGolds";

    /// <summary>The first video comes first.</summary>
    public Cell_EventDay?[] cells = [];

    /// <summary>The time until the count begins again.</summary>
    public Text refreshTime = null!;

    public Button btnClaim = null!;

    /// <summary>Says that all were watched.</summary>
    public GameObject imgClaimDisable = null!;

    /// <summary>
    /// Keeps its last value when the setting is missing or empty.
    /// </summary>
    private int itemID;
    private DateTime resetTime;
    /// <summary>
    /// Starts below zero so that the first OnUpdate works out the reset time.
    /// </summary>
    private TimeSpan resetTimer = TimeSpan.MinValue;

    /// <summary>Never without a service that has videos.</summary>
    public static bool IsActive() => AdvertisementManager.Get().hasVideos && EventDays.IsOn(Settings);

    /// <summary>How many were watched today.</summary>
    public static int CurrentIndex() =>
        MyPlayer.Get()?.GetItemByDataID(ItemIDs.AD_FREEGOLDS, checkUntilAt: false, checkCount: false) is { } watched
        && WorldClient.Get().serverTime <= watched.untilAt
            ? watched.param1
            : 0;

    public static bool IsAvailableIndex() => MyPlayer.Get() != null && CurrentIndex() < REWARD_COUNT;

    /// <param name="tab">Makes no difference.</param>
    public static bool HasNew(int tab) => IsActive() && IsAvailableIndex();

    public static void ReceiveReward(bool isAd) => EventDays.Receive(Constants.EventType.AD_FREEGOLDS, isAd);

    public override void Refresh()
    {
        if (!IsActive())
            return;
        if (GameData.Get().GetDict(Settings)?.GetValueOrDefault("Reward") is { Length: > 0 } reward)
            itemID = EventDays.ReadNumber(reward);
        EventDays.Fill(cells, itemID, static (number, cell, item) =>
        {
            cell.Show($"{number}", item);
            // Numbers start at 1: with 2 watched, 1 and 2 are taken and 3 is open.
            cell.Mark(number <= CurrentIndex(), IsAvailableIndex() && number == CurrentIndex() + 1);
        });
        imgClaimDisable.SetActive(!IsAvailableIndex());
        btnClaim.Interactable = IsAvailableIndex();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY)
            Refresh();
    }

    public void OnClaim()
    {
        if (imgClaimDisable.ActiveSelf)
            return;
        // A count outside 0 to 4 falls back to the first unit, so the sum stays within the five
        // that follow one another.
        var offer = CurrentIndex() is >= 0 and < REWARD_COUNT and var watched ? watched : 0;
        EventDays.ShowVideo(AdUnit.Ad_FreeGolds_1 + offer, static () => ReceiveReward(isAd: true));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        contents!.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (IsActive())
            contents!.SetActive(true);
        else
            OnCancel();
    }

    protected override void OnUpdate()
    {
        var now = WorldClient.Get().serverDateTime;
        var before = resetTimer;
        // Midnight is kept until the remainder turns negative. The update after that picks the
        // next one, so the countdown starts over in a window left open.
        if (before < TimeSpan.Zero)
            resetTime = now.Date.AddDays(1);
        resetTimer = resetTime - now;
        EventDays.ShowTimeLeft(refreshTime, resetTimer, before);
    }
}
