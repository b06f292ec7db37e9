namespace Hubbub.LocalServer.Matches;

/// <summary>What a fighter has done in a match. The rules choose the three numbers that players read.</summary>
internal sealed class Score
{
    /// <summary>Foes knocked out, infected or found.</summary>
    public int Kills { get; set; }

    /// <summary>Zombies that somebody has knocked out as a human.</summary>
    public int Defences { get; set; }

    public int Falls { get; set; }
    public int Hits { get; set; }
    public int Bites { get; set; }
    public int HitsTaken { get; set; }
    public int Damage { get; set; }

    /// <summary>Steps towards the mode's goal: things found, seconds on the temple, stages cleared.</summary>
    public int Progress { get; set; }

    /// <summary>Blows that got a friend out of trouble.</summary>
    public int Rescues { get; set; }

    /// <summary>The place in a race, from 1; 0 until the goal.</summary>
    public int Rank { get; set; }

    /// <summary>What the match adds to the weekly boards.</summary>
    public int Points => Kills * 10 + Hits;
}
