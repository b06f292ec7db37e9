using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// The common zombies of a story: how many come and of which kind, whom they go for, and which of them are left to the players.
/// </summary>
internal sealed class StoryZombies(Match match, Episode episode, StoryMates mates)
{
    private const int StraysAtOnce = 2,
        AtOnceInFight = 4;

    private const double SecondsBeforeFirst = 3,
        SecondsBetweenStrays = 5,
        SecondsBetweenInFight = 1.2;

    /// <summary>
    /// So long the bots leave it to a player so near to finish a zombie off. Then they do it, and at once where the player only stands there.
    /// </summary>
    private const double SecondsForPlayers = 4;
    private const float DistanceOfPlayers = 5;

    private readonly Dictionary<Fighter, double> _weakSince = [];
    private double _comesAt;

    /// <summary>A chapter begins.</summary>
    public void Wait()
    {
        _weakSince.Clear();
        _comesAt = match.Now + SecondsBeforeFirst;
    }

    /// <summary>The kind of the one that comes now, if it is time for one.</summary>
    /// <param name="left">So many are still to be beaten.</param>
    /// <param name="present">So many are there.</param>
    public int? Next(Errand errand, int left, int present)
    {
        if (match.Now < _comesAt)
            return null;
        var isHorde = errand == Errand.Fight;
        _comesAt = match.Now + (isHorde ? SecondsBetweenInFight : SecondsBetweenStrays);
        return present < Math.Min(CrowdOf(errand), isHorde ? left : StraysAtOnce) ? PickKind() : null;
    }

    /// <summary>Half of them go for the players.</summary>
    public static bool IsAfterPlayers(Fighter zombie) => zombie.Unit.id % 2 == 0;

    public bool IsLeftToPlayers(Fighter zombie)
    {
        if (!IsAfterPlayers(zombie) || zombie.Unit.hp * 2 >= zombie.Unit.maxHP)
            return false;
        _weakSince.TryAdd(zombie, match.Now);
        return match.Now < _weakSince[zombie] + SecondsForPlayers
            && mates.LeaderNear(zombie.Place) is { } player
            && (player.Foe == zombie || player.Velocity != default)
            && Vector3.Distance(player.Place, zombie.Place) < DistanceOfPlayers;
    }

    private int PickKind()
    {
        var kind = Rules.FirstZombie + ServerRandom.Current.Next(Rules.ZombieKinds);
        return kind == episode.Double ? Rules.FirstZombie + Rules.ZombieKinds : kind;
    }

    /// <summary>How many are kept about. A boss comes alone, or it is lost in the heap; the way to the host is a breather.</summary>
    private static int CrowdOf(Errand errand) =>
        errand switch
        {
            Errand.Fight => AtOnceInFight,
            Errand.Collect => StraysAtOnce,
            _ => 0,
        };
}
