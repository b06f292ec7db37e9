namespace Hubbub.LocalServer.Matches;

/// <summary>What is special about a wave: its monsters, or how the grease comes down.</summary>
[Flags]
internal enum Twist
{
    None = 0,

    /// <summary>Blows do little to the monsters, but the grease fells them.</summary>
    Tough = 1,

    /// <summary>The monsters run, and fall easily.</summary>
    Quick = 2,

    /// <summary>A monster bursts a moment after its fall.</summary>
    Bursts = 4,

    /// <summary>The grease comes down in three places.</summary>
    Shower = 8,

    /// <summary>The grease comes down right across the room.</summary>
    Rows = 16,

    /// <summary>Every other time the grease comes down all round a player, who had better stay there.</summary>
    Rings = 32,

    /// <summary>The grease comes down again at once, where the player has gone.</summary>
    Twice = 64,
}

/// <summary>One wave of a stage. The last is the boss.</summary>
/// <param name="Number">From 1.</param>
/// <param name="News">What the player has not met in the wave before.</param>
/// <param name="Twists">All that is special about the wave.</param>
internal sealed record Wave(int Number, Twist News = Twist.None, Twist Twists = Twist.None)
{
    public const int Last = 5;

    /// <summary>How many monsters each wave has.</summary>
    private static readonly int[] Crowds = [6, 9, 12, 15, 1];

    /// <summary>For each stage, what is new in each of its waves.</summary>
    private static readonly Twist[][] Table =
    [
        [Twist.Tough, Twist.Quick, Twist.Bursts, Twist.Shower],
        [Twist.Shower, Twist.Twice, Twist.Quick, Twist.Bursts],
        [Twist.Shower, Twist.Rows, Twist.Quick, Twist.Bursts],
        [Twist.Quick, Twist.Tough, Twist.Rows, Twist.Shower],
        [Twist.Quick, Twist.Rings, Twist.Bursts, Twist.Rows],
        [Twist.Twice, Twist.Bursts, Twist.Tough, Twist.Rings],
        [Twist.Bursts, Twist.Twice, Twist.Rows, Twist.Rings],
        [Twist.Shower, Twist.Tough, Twist.Rings, Twist.Quick],
        [Twist.Rows, Twist.Rings, Twist.Quick, Twist.Bursts],
        [Twist.Tough, Twist.Bursts, Twist.Rows, Twist.Rings],
    ];

    public bool IsBoss => Number == Last;
    public int Monsters => Crowds[Number - 1];
    public int AtOnce => 2 + Number;

    /// <param name="keepsLast">The wave also has what was new in the one before it.</param>
    public static Wave At(int stage, int number, bool keepsLast)
    {
        if (number == Last)
            return new Wave(number);
        var news = Table[stage][number - 1];
        return new Wave(number, news, keepsLast && number > 1 ? news | Table[stage][number - 2] : news);
    }

    public bool Has(Twist twist) => Twists.HasFlag(twist);
}
