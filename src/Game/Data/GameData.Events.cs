using System.Globalization;
using Hubbub.Game.Network;

namespace Hubbub.Game.Data;

// What depends on the server's date and time, which are UTC.
public sealed partial class GameData
{
    public enum EndTimeTag { BlackDayEventEnd, BlackDayEventShopEnd, ChristmasEventEnd, ChristmasEventShopEnd }

    private static DateTime Now => WorldClient.Get().serverDateTime;

    /// <summary>Whether the event, or the shop that closes after it, is still there: until its end date begins, or always.</summary>
    public bool IsEventDayEndTime(EndTimeTag tag) => IsBefore(tag switch
    {
        EndTimeTag.BlackDayEventEnd => "BlackEvent_End",
        EndTimeTag.BlackDayEventShopEnd => "BlackEventShop_End",
        EndTimeTag.ChristmasEventEnd => "Christmas_End",
        _ => "ChristmasShop_End",
    });

    public bool IsEliotSecretEndTime() => IsBefore("EliotSecret_End");

    /// <summary>The time of day with better rewards. It may run over midnight.</summary>
    public bool IsHotTimeNow()
    {
        var range = GetIntArray("HottimeReward_TimeRange");
        var (begin, end) = (At(range, 0, 0), At(range, 1, 0));
        var time = Now.Hour * 100 + Now.Minute;
        return begin <= end ? begin <= time && time < end : begin <= time || time < end;
    }

    /// <summary>Dates are written as 20261224.</summary>
    private bool IsBefore(string key)
    {
        var date = First(key, 0);
        if (date == 0) return true;
        return DateTime.TryParseExact($"{date}", "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var end) && Now <= end;
    }
}
