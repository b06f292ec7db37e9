using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>What the events with a reward for each day or step have in common.</summary>
internal static class EventDays
{
    /// <summary>Whether an event is on, by its dictionary in the tuning values.</summary>
    public static bool IsOn(string settings) =>
        GameData.Get().GetDict(settings) is { } days
        && days.GetValueOrDefault("Active") == "true"
        && days.TryGetValue("StartDate", out var start)
        && Popup_Events.IsEventDayStartTime(start)
        && days.TryGetValue("EndDate", out var end)
        && !Popup_Events.IsEventDayEndTime(end);

    /// <summary>The beginning of a day that is written 20261224. One that cannot be read is long past.</summary>
    public static DateTime ReadDay(string day) =>
        DateTime.TryParseExact(day, "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var read) ? read : DateTime.MinValue;

    /// <summary>0 for what is no number.</summary>
    public static int ReadNumber(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static TItem ToItem(ResourceItem.AddItem reward) =>
        new()
        {
            dataID = reward.id,
            count = reward.count,
            days = reward.days,
        };

    /// <summary>
    /// Gives each cell its day, from 1, and that entry of the box. Cells beyond the box are hidden; without a box nothing changes.
    /// </summary>
    public static void Fill(Cell_EventDay?[] cells, int boxID, Action<int, Cell_EventDay, TItem> fill)
    {
        if (ResourceItem.Get(boxID) is not { } box)
            return;
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetActive(i < box.addItems.Count);
            if (cell != null && i < box.addItems.Count)
                fill(i + 1, cell, ToItem(box.addItems[i]));
        }
    }

    /// <summary>Writes the time until a reset when its minute has changed.</summary>
    public static void ShowTimeLeft(Text label, TimeSpan left, TimeSpan before)
    {
        if (label.Text == "" || (long)left.TotalMinutes != (long)before.TotalMinutes)
            label.Text = $"{Utility.TimeSpainToTimeText(left)} {LocalizerUtility.L("Reset_Timer")}";
    }

    public static void Receive(int eventType, bool isAd) =>
        WorldClient
            .Get()
            .Ask<EventRewardReceive.Result>(
                new EventRewardReceive { eventType = eventType, isAd = isAd },
                withLoading: true,
                onSuccess: static result =>
                {
                    if (result.addItems.Count > 0)
                        Popup_ItemReward.Open(result.addItems);
                }
            );

    /// <summary>Runs <paramref name="onEarned"/> only when the video was watched to its end.</summary>
    public static void ShowVideo(AdUnit unit, Action onEarned) =>
        AdvertisementManager
            .Get()
            .ClickRewardAd(unit, inUICallback: null, isRewardItem: false, inEndCallback: isEarned =>
            {
                if (isEarned)
                    onEarned();
            });
}
