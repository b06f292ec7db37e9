using System.Globalization;

namespace Hubbub.Game.Data;

// What depends on the server's date and time, which are UTC.
public sealed partial class GameData
{
    public enum EndTimeTag
    {
        BlackDayEventEnd,
        BlackDayEventShopEnd,
        ChristmasEventEnd,
        ChristmasEventShopEnd,
    }

    private static DateTime Now => WorldClient.Get().serverDateTime;

    // Times of day, written as 1230
    public int hotTimeRangeBegin => GetIntArray("HottimeReward_TimeRange").GetSafe(0);
    public int hotTimeRangeEnd => GetIntArray("HottimeReward_TimeRange").GetSafe(1);

    // Days, written as 20261224; 0 for never
    public int eliotSecretEnd => First("EliotSecret_End", 0);
    public int blackDayTimeEnd => First("BlackEvent_End", 0);
    public int blackDayShopTimeEnd => First("BlackEventShop_End", 0);
    public int christmasTimeEnd => First("Christmas_End", 0);
    public int christmasShopTimeEnd => First("ChristmasShop_End", 0);

    /// <summary>The day on which the event ends, or the shop that closes after it.</summary>
    public int GetTag(EndTimeTag tag) =>
        tag switch
        {
            EndTimeTag.BlackDayEventEnd => blackDayTimeEnd,
            EndTimeTag.BlackDayEventShopEnd => blackDayShopTimeEnd,
            EndTimeTag.ChristmasEventEnd => christmasTimeEnd,
            EndTimeTag.ChristmasEventShopEnd => christmasShopTimeEnd,
            _ => 0,
        };

    /// <summary>Whether it is still there: until its last day begins.</summary>
    public bool IsEventDayEndTime(EndTimeTag tag) => IsBefore(GetTag(tag));

    public bool IsEliotSecretEndTime() => IsBefore(eliotSecretEnd);

    /// <summary>The time of day with better rewards. A range that runs over midnight never holds.</summary>
    public bool IsHotTimeNow()
    {
        var time = Now.Hour * 100 + Now.Minute;
        return hotTimeRangeBegin <= time && time < hotTimeRangeEnd;
    }

    private static bool IsBefore(int date) =>
        date == 0
        || DateTime.TryParseExact($"{date}", "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var end) && Now <= end;
}
