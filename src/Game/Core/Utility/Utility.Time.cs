namespace Hubbub.Game.Core;

// Dates as the server writes them, and times as players read them. All times are UTC.
public static partial class Utility
{
    public const int SecondsOfDay = 86_400;

    /// <summary>The year 9999.</summary>
    private const double LastTimestamp = 253_370_764_800;

    /// <summary>Time left is rounded up a little, so that a fresh deadline does not look as if a minute were gone.</summary>
    private static readonly TimeSpan RoundedUp = TimeSpan.FromSeconds(90);

    public static int GetYearMonthInteger(DateTime now) => now.Year * 100 + now.Month;

    /// <summary>A day as the server stamps it: 20260131. Days before 2021 have one digit less.</summary>
    public static int GetDate(DateTime dt) => dt.Year * (dt.Year >= 2021 ? 10000 : 1000) + dt.Month * 100 + dt.Day;

    public static int GetTodayDate() => GetDate(Time.UtcNow);

    /// <summary>Unix time in seconds.</summary>
    public static double GetTime() => ToSeconds(Time.UtcNow);

    public static double ToSeconds(DateTime dt) => (dt.Ticks - DateTime.UnixEpoch.Ticks) / (double)TimeSpan.TicksPerSecond;

    /// <summary>The date of a Unix time. Servers send it, so what is none becomes the first of all dates instead of an error.</summary>
    public static DateTime FromSeconds(double timestamp) =>
        timestamp >= 0 && timestamp < LastTimestamp ? DateTime.UnixEpoch.AddMilliseconds(Math.Round(timestamp * 1000)) : DateTime.UnixEpoch;

    public static DateTime FromMilliseconds(long timestamp) => FromSeconds(timestamp / 1000.0);

    /// <summary>Midnight of the latest such weekday that is not after <paramref name="dt"/>.</summary>
    public static DateTime StartOfWeek(DateTime dt, DayOfWeek startOfWeek) => dt.Date.AddDays(-((7 + dt.DayOfWeek - startOfWeek) % 7));

    /// <summary>"1h 2m 5s" in the player's language; parts that are zero are left out.</summary>
    public static string BeautyTimeHMS(int seconds)
    {
        if (seconds < 1)
            return LocalizerUtility.L("Time_S_F", 0);
        var parts = new List<string>(3);
        if (seconds >= 3600)
            parts.Add(LocalizerUtility.L("Time_H_F", seconds / 3600));
        if (seconds / 60 % 60 > 0)
            parts.Add(LocalizerUtility.L("Time_M_F", seconds / 60 % 60));
        if (seconds % 60 > 0)
            parts.Add(LocalizerUtility.L("Time_S_F", seconds % 60));
        return string.Join(' ', parts);
    }

    /// <summary>"02:05", from one hour on "01:02:05".</summary>
    public static string BeautyTime(int seconds) =>
        seconds < 3600 ? $"{seconds / 60:00}:{seconds % 60:00}" : $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    public static string BeautyTime(TimeSpan span) => BeautyTime((int)span.TotalSeconds);

    /// <summary>"00:12.34", from one hour on "01:00:12.34".</summary>
    public static string BeautyTimeMilliseconds(long ms)
    {
        var rest = $"{ms / 1000 % 60:00}.{ms / 10 % 100:00}";
        return ms < 3_600_000 ? $"{ms / 60_000:00}:{rest}" : $"{ms / 3_600_000:00}:{ms / 60_000 % 60:00}:{rest}";
    }

    /// <summary>"01:05:25" for a minute, five seconds and a quarter.</summary>
    public static string BeautyTime2(float seconds) =>
        $"{(int)seconds / 60:00}:{(int)seconds % 60:00}:{(int)((decimal)(seconds % 1) * 100):00}";

    /// <summary>"05 : 07", from one day on "2D 05 : 07", with the player's word for days.</summary>
    public static string TimeSpainToTimeText(TimeSpan timer)
    {
        var time = $"{timer.Hours:00} : {timer.Minutes:00}";
        return timer.Days > 0 ? $"{LocalizerUtility.L("Time_D_F", timer.Days)} {time}" : time;
    }

    public static string ToPrettyFormat(int seconds) => ToPrettyFormat(TimeSpan.FromSeconds(seconds));

    /// <summary>A duration in its largest unit and the player's language: "2 days". Hours and minutes end in a space.</summary>
    /// <param name="showDigits">Hours get one decimal.</param>
    public static string ToPrettyFormat(TimeSpan span, bool showDigits = false)
    {
        if (span.Days >= 1)
        {
            var days = span.Hours > 11 ? span.Days + 1 : span.Days;
            return LocalizerUtility.L("Time_F", days, Unit("Time_Day", days));
        }
        if (span.Hours < 1)
            return span.Minutes < 1
                ? LocalizerUtility.L("Time_JustNow")
                : LocalizerUtility.L("Time_F", span.Minutes, Unit("Time_Minute", span.Minutes)) + " ";
        var hours = showDigits ? $"{span.Hours + span.Minutes / 60f:n1}" : $"{span.Hours}";
        return LocalizerUtility.L("Time_F", hours, Unit("Time_Hour", span.Hours)) + " ";
    }

    public static string ToPrettyFormatAgo(int seconds) => ToPrettyFormatAgo(TimeSpan.FromSeconds(seconds));

    /// <summary>How long ago, in the player's language: "2 days ago".</summary>
    public static string ToPrettyFormatAgo(TimeSpan span) =>
        span switch
        {
            { Days: >= 1 } => $"{span.Days}{Unit("TimeAgo_Day", span.Days)}",
            { Hours: >= 1 } => $"{span.Hours}{Unit("TimeAgo_Hour", span.Hours)} ",
            { Minutes: >= 1 } => $"{span.Minutes}{Unit("TimeAgo_Minute", span.Minutes)} ",
            _ => LocalizerUtility.L("TimeAgo_JustNow"),
        };

    public static string ToLeftTimeFormat(int seconds) => ToLeftTimeFormat(TimeSpan.FromSeconds(seconds));

    /// <summary>The time until a deadline, in the player's language; empty when it has passed.</summary>
    public static string ToLeftTimeFormat(TimeSpan span)
    {
        if (span <= TimeSpan.Zero)
            return "";
        span += RoundedUp;
        return span.Days < 1
            ? LocalizerUtility.L("TimeLeft_F", $"{span.Hours:00}:{span.Minutes:00}")
            : LocalizerUtility.L("DayLeft_F", (int)Math.Round(span.TotalDays));
    }

    /// <summary>Many languages have another word from two on.</summary>
    private static string Unit(string key, int count) => LocalizerUtility.L(count == 1 ? key : key + "s");
}
