namespace Hubbub.LocalServer.Tables;

/// <summary>The server's days and weeks, in UTC. Weeks begin on Monday.</summary>
internal static class Calendar
{
    public const int SecondsOfDay = 86400,
        DaysOfWeek = 7;
    private const int FirstMonday = 4, // 1970 began on a Thursday
        DaysOfMonth = 30;

    public static int DayOf(DateTime now) => (int)(now - DateTime.UnixEpoch).TotalDays;

    /// <summary>The day with which the week began.</summary>
    public static int WeekOf(DateTime now) => DayOf(now) - (DayOf(now) + DaysOfWeek - FirstMonday) % DaysOfWeek;

    /// <summary>A day as it can be read: 20260131.</summary>
    public static int DateOf(DateTime now) => now.Year * 10000 + now.Month * 100 + now.Day;

    /// <summary>
    /// In seconds since 1970, up to which a limit counts; 0 for ever. What ends with a day is free with the first second of the next.
    /// </summary>
    public static uint EndOf(Limit limit, DateTime now) =>
        limit switch
        {
            Limit.Day => EndBefore(DayOf(now) + 1),
            Limit.Week => EndBefore(WeekOf(now) + DaysOfWeek),
            Limit.Month => EndBefore(DayOf(now) + 1 + DaysOfMonth),
            _ => 0,
        };

    private static uint EndBefore(int day) => (uint)((long)day * SecondsOfDay - 1);
}
