using System.Xml.Linq;

namespace Hubbub.LocalServer.Goods;

/// <summary>A row of the achievement table: what to do, how often, and what it brings.</summary>
internal sealed record Quest
{
    private Quest(XElement row)
    {
        ID = row.Number("ID");
        Kind = Enum.Parse<QuestKind>(row.Text("Type"));
        Deed = row.Text("Deed") is { Length: > 0 } deed ? Enum.Parse<Deed>(deed) : Deed.NONE;
        Goal = row.Number("CompleteParam1");
        Season = row.Text("Season");
        IsReported = row.Tags().Any(static tag => tag.StartsWith("ACH_", StringComparison.Ordinal));
        Rewards = [.. row.Elements("AddItem").Select(static entry => new Portion(entry))];
    }

    public static IReadOnlyDictionary<int, Quest> All => Rows.Value;

    public int ID { get; }
    public QuestKind Kind { get; }

    /// <summary>What counts.</summary>
    public Deed Deed { get; }

    public int Goal { get; }

    /// <summary>The tuning value with the last day of what it belongs to; empty for what is always there.</summary>
    public string Season { get; }

    /// <summary>Only the client sees it, and says so.</summary>
    public bool IsReported { get; }

    public IReadOnlyList<Portion> Rewards { get; }

    private static Lazy<Dictionary<int, Quest>> Rows { get; } =
        new(static () => Table.Read("Achievements").Elements().Select(static row => new Quest(row)).ToDictionary(static quest => quest.ID));
}

/// <summary>As the table calls them.</summary>
internal enum QuestKind
{
    NORMAL,
    DAILY,
    WEEKLY,
    GOOGLE_PLAY,
    FRAME,
    SUMMER_EVENT,
    HALLOWEEN,
    HALLOWEEN_DAILY,
    HALLOWEEN_EVENT_COMPLETE,
    SEASON_DAILY,
    BLACKDAY,
    BLACKDAY_DAILY,
    CHRISTMAS_EVENT,
    CHRISTMAS_DAILY_EVENT,
    CHRISTMAS_COMPLETE,
}

/// <summary>What players do, as far as something counts it.</summary>
internal enum Deed
{
    NONE,
    COME_IN, // on another day
    PLAY,
    WIN,
    TRAVEL, // to a map that is new to him
    HIT,
    THROW,
    INFECT,
    RESCUE,
    HIDE,
    BEAT_MACHINE,
    REACH_GOAL,
    CRAFT,
    BUY,
    FINISH, // another task of the same season
}
