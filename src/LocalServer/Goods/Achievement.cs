using System.Xml.Linq;

namespace Hubbub.LocalServer.Goods;

/// <summary>A row of the achievement table: what to do, how often, and what it brings.</summary>
internal sealed record Achievement
{
    private Achievement(XElement row)
    {
        ID = row.Number("ID");
        Kind = Enum.Parse<AchievementType>(row.Text("Type"));
        Action = row.Text("Action") is { Length: > 0 } action ? Enum.Parse<AchievementAction>(action) : AchievementAction.NONE;
        Goal = row.Number("CompleteParam1");
        Season = row.Text("Season");
        IsReported = row.Tags().Any(static tag => tag.StartsWith("ACH_", StringComparison.Ordinal));
        Rewards = [.. row.Elements("AddItem").Select(static entry => new Portion(entry))];
    }

    public static IReadOnlyDictionary<int, Achievement> All => Rows.Value;

    public int ID { get; }
    public AchievementType Kind { get; }

    /// <summary>What counts.</summary>
    public AchievementAction Action { get; }

    public int Goal { get; }

    /// <summary>The tuning value with the last day of what it belongs to; empty for what is always there.</summary>
    public string Season { get; }

    /// <summary>Only the client sees it, and says so.</summary>
    public bool IsReported { get; }

    public IReadOnlyList<Portion> Rewards { get; }

    private static Lazy<Dictionary<int, Achievement>> Rows { get; } =
        new(static () =>
            Table
                .Read("Achievements")
                .Elements()
                .Select(static row => new Achievement(row))
                .ToDictionary(static achievement => achievement.ID)
        );
}

/// <summary>As the table calls them.</summary>
internal enum AchievementType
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
internal enum AchievementAction
{
    NONE,
    SIGN_IN, // on another day
    PLAY,
    WIN,
    TRAVEL, // to a map that is new to him
    HIT,
    THROW,
    INFECT,
    RESCUE,
    HIDE,
    WIN_PVE,
    REACH_GOAL,
    CRAFT,
    BUY,
    FINISH, // another task of the same season
}
