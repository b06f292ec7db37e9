namespace Hubbub.LocalServer.Bots;

/// <summary>
/// What the bots write. Each day on which a player is here brings a letter with the present of the calendar: the next one after a visit on
/// the day before, else the first again. On a player's very first day a neighbour writes as well.
/// </summary>
internal static class MailBots
{
    private const int RiceBall = 3102;
    private const int SecondsToNeighbour = 120,
        GoldForLevel = 200;

    private static readonly Line Welcome = new("", new("Server_MailBots_Welcome"));
    private static readonly Line Neighbour = new("민아", new("Server_MailBots_Neighbour"));
    private static readonly Line Resident = new("", new("Server_MailBots_Resident"));

    /// <summary>These texts name the attached present.</summary>
    private static readonly Line[] Days =
    [
        new("", new("Server_MailBots_Days1")),
        new("Bao", new("Server_MailBots_Days2")),
        new("Grub", new("Server_MailBots_Days3")),
        new("민아", new("Server_MailBots_Days4")),
        new("ジュノ", new("Server_MailBots_Days5")),
        new("", new("Server_MailBots_Days6")),
        new("Otto", new("Server_MailBots_Days7")),
    ];

    /// <summary>What a new level brings that one would not find by oneself.</summary>
    private static readonly (int Level, Line Line)[] Levels =
    [
        (2, new("", new("Server_MailBots_Levels"))),
        .. Traits.Grades.Select(static level => (level, new Line("", new("Server_MailBots_Stats")))),
    ];

    /// <summary>The next letter with what lies in it, if it is time for one.</summary>
    public static (Line Line, ItemAmount Present)? NextFor(Mailbox box, int level, DateTime now)
    {
        var (today, isNew) = (Calendar.DayOf(now), box.LastDay == 0);
        var presents = Item.Find(ItemIDs.EVENT_ATTENDANCE)!.Content; // of four weeks
        if (box.HasFourWeeks)
        {
            box.HasFourWeeks = false;
            return (Resident, presents[^1]);
        }
        if (Levels.LastOrDefault(news => news.Level <= level) is var (reached, line) && reached > box.ToldLevel)
        {
            box.ToldLevel = reached;
            return (line, new ItemAmount(ItemIDs.COIN, GoldForLevel, Days: -1, Percent: 100));
        }
        if (box.LastDay == today)
        {
            if (box.NeighbourAt is not { } at || now < at && at <= now.AddSeconds(SecondsToNeighbour))
                return null;
            box.NeighbourAt = null;
            return (Neighbour, new ItemAmount(RiceBall, 1, Days: -1, Percent: 100));
        }
        var isInRow = box.LastDay == today - 1;
        box.DaysInRow = isInRow ? box.DaysInRow % Days.Length + 1 : 1;
        box.DaysInFourWeeks = isInRow ? box.DaysInFourWeeks % presents.Count + 1 : 1;
        box.HasFourWeeks = box.DaysInFourWeeks == presents.Count;
        box.LastDay = today;
        if (isNew)
            box.NeighbourAt = now.AddSeconds(SecondsToNeighbour);
        return (isNew ? Welcome : Days[box.DaysInRow - 1], presents[box.DaysInRow - 1]);
    }

    internal sealed record Line(string Sender, Text Words);
}
