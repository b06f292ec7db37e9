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

    /// <summary>The day on which the event ends, or the shop that closes after it, written as 20261224; 0 for never.</summary>
    public int GetTag(EndTimeTag tag) =>
        First(
            tag switch
            {
                EndTimeTag.BlackDayEventEnd => "BlackEvent_End",
                EndTimeTag.BlackDayEventShopEnd => "BlackEventShop_End",
                EndTimeTag.ChristmasEventEnd => "Christmas_End",
                _ => "ChristmasShop_End",
            },
            0
        );

    /// <summary>Whether it is still there: until its last day begins.</summary>
    public bool IsEventDayEndTime(EndTimeTag tag) => IsBefore(GetTag(tag));

    public bool IsEliotSecretEndTime() => IsBefore(First("EliotSecret_End", 0));

    /// <summary>The time of day with better rewards. It may run over midnight.</summary>
    public bool IsHotTimeNow()
    {
        var range = GetIntArray("HottimeReward_TimeRange");
        var (begin, end) = (At(range, 0, 0), At(range, 1, 0));
        var time = Now.Hour * 100 + Now.Minute;
        return begin <= end ? begin <= time && time < end : begin <= time || time < end;
    }

    private static bool IsBefore(int date) =>
        date == 0
        || DateTime.TryParseExact($"{date}", "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var end) && Now <= end;
}
