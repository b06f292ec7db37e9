using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>A row of the achievement table: what to do, how often, and what it brings.</summary>
internal sealed record Achievement
{
    private Achievement(XElement row)
    {
        ID = row.Number("ID");
        var type = row.Text("Type");
        IsPiece = type == "SEASON_DAILY";
        IsMission = type is "CHRISTMAS_EVENT" or "HALLOWEEN";
        Rhythm = type switch
        {
            "DAILY" or "SEASON_DAILY" or "HALLOWEEN_DAILY" or "BLACKDAY_DAILY" => Rhythm.Daily,
            "WEEKLY" => Rhythm.Weekly,
            _ => Rhythm.Once,
        };
        Action = row.Text("Action") is { Length: > 0 } action ? Enum.Parse<AchievementAction>(action) : AchievementAction.NONE;
        Goal = row.Number("CompleteParam1");
        IsDueAtOnce = row.Text("InitialCompleted") == "true";
        Season = row.Text("Season");
        IsReported = row.Tags().Any(static tag => tag.StartsWith("ACH_", StringComparison.Ordinal));
        Rewards = [.. row.Elements("AddItem").Select(static entry => new ItemAmount(entry))];
    }

    public static IReadOnlyDictionary<int, Achievement> All => Rows.Value;

    public int ID { get; }
    public Rhythm Rhythm { get; }

    /// <summary>Pays with a piece of the season's picture. Players have only some of these, and they are drawn.</summary>
    public bool IsPiece { get; }

    /// <summary>A season's final reward is due when enough of these were claimed.</summary>
    public bool IsMission { get; }

    /// <summary>What counts.</summary>
    public AchievementAction Action { get; }

    public int Goal { get; }

    /// <summary>Its reward can be claimed without doing anything.</summary>
    public bool IsDueAtOnce { get; }

    /// <summary>The tuning value with the last day of what it belongs to; empty for what is always there.</summary>
    public string Season { get; }

    /// <summary>Only the client sees it, and says so.</summary>
    public bool IsReported { get; }

    public IReadOnlyList<ItemAmount> Rewards { get; }

    private static Lazy<Dictionary<int, Achievement>> Rows { get; } =
        new(static () =>
            Table
                .Read("Achievements")
                .Elements()
                .Select(static row => new Achievement(row))
                .ToDictionary(static achievement => achievement.ID)
        );
}

/// <summary>How often a task is set anew.</summary>
internal enum Rhythm
{
    Once,
    Daily,
    Weekly,
}

/// <summary>What players do, as far as something counts it.</summary>
internal enum AchievementAction
{
    NONE,
    SIGN_IN, // on another day
    PLAY,
    WIN,
    TRAVEL, // to a map that is new to the player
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
