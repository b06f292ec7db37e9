using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>What is fixed about a mode before anybody plays. A mode names only what it does its own way.</summary>
internal sealed record MatchSettings
{
    /// <summary>How long a match lasts at most. Without an end there is no clock either.</summary>
    public float Seconds { get; init; } = 240;

    /// <summary>How many points win a match of two equal sides, which <see cref="Teams"/> makes; 0 in other modes.</summary>
    public int PointsToWin { get; init; }

    public bool HasEqualSides => PointsToWin > 0;

    /// <summary>
    /// Where bots stay and fight, if not everywhere: they neither follow a foe down from there nor strike one who is on the way up.
    /// </summary>
    public Predicate<Vector3>? Arena { get; init; }

    /// <summary>False for a free room, which has no rounds.</summary>
    public bool IsGame { get; init; } = true;

    /// <summary>Whoever sets out first is ahead, so nobody walks during the countdown.</summary>
    public bool IsRace { get; init; }

    /// <summary>False where nobody can strike or shoot, so that nobody reloads for nothing either.</summary>
    public bool HasWeapons { get; init; } = true;

    /// <summary>Where all players look, if the camera always does so; see <see cref="Match.ViewOf"/>.</summary>
    public Vector3? View { get; init; }

    /// <summary>Bots join the room even when no match is starting.</summary>
    public bool IsPublic { get; init; }

    /// <summary>The match starts without a waiting time.</summary>
    public bool StartsByItself { get; init; }

    /// <summary>Bots fill the room before a match.</summary>
    public bool HasBots { get; init; } = true;

    /// <summary>Bots keep their mouths shut while the match runs.</summary>
    public bool IsQuiet { get; init; }

    /// <summary>Who falls can pay to get up at once.</summary>
    public bool SellsRevivals { get; init; }

    /// <summary>The best one of each side wears a crown, also on the side that has lost.</summary>
    public bool CrownsEachSide
    {
        get => field || HasEqualSides;
        init;
    }

    /// <summary>All who have won wear the crown of the best one.</summary>
    public bool SharesCrown { get; init; }

    /// <summary>Players read in large letters how it ended for them.</summary>
    public bool HasVerdict { get; init; } = true;

    /// <summary>How many bots go for one player, and how many of them strike at a time. The others wait for their turn.</summary>
    public int ChasersPerPlayer { get; init; } = 3;
    public int StrikersPerPlayer { get; init; } = 1;

    /// <summary>The health that people get back in each second, and after how many seconds without a blow that begins.</summary>
    public int HealthPerSecond { get; init; }
    public double SecondsToRecover { get; init; } = 6;

    /// <summary>Players who are zombies see on their map where the humans are.</summary>
    public bool ShowsHunted { get; init; }

    /// <summary>The result that winners get: in some modes clients greet only an escape as a win.</summary>
    public int Victory { get; init; } = Rules.Won;

    // Experience for each foe knocked out or caught, for each step towards the goal, and for each blow that has saved somebody
    public int WorthOfKill { get; init; } = 15;
    public int WorthOfStep { get; init; } = 10;
    public int WorthOfDefence { get; init; }

    /// <summary>A player who has hit somebody reads so beside the victim.</summary>
    public bool ShowsHits { get; init; } = true;

    /// <summary>The key of the clients' text that tells a newcomer what there is to do where no match begins.</summary>
    public string? Greeting { get; init; }

    /// <summary>The key of the clients' text that says how the match is won, if it is not the one that the lobby shows.</summary>
    public string? Explanation { get; init; }

    /// <summary>How long that text stays.</summary>
    public float SecondsOfExplanation { get; init; } = MatchTalk.BriefingSeconds;
}
