using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>A player who strikes near something that has to be worked at, but does not reach it, is told to go up to it.</summary>
internal sealed class ReachHints(Match match)
{
    private const float DistanceToTry = 5,
        DistanceToFoes = 4; // the blow was for one of them

    /// <summary>A blow that reaches it is followed by the work within this time.</summary>
    private const double SecondsToBegin = 0.6,
        SecondsOfWork = 4;

    private static readonly Text GoNearer = new("Server_Find_GoNearer");

    private readonly Dictionary<Fighter, double> _swings = [];
    private readonly Dictionary<Fighter, double> _works = [];

    public void HandleSwing(Fighter player, Vector3 thing)
    {
        if (
            Vector3.Distance(player.Place, thing) < DistanceToTry
            && !IsWorking(player)
            && !match.Living(Rules.Zombies).Any(foe => Vector3.Distance(foe.Place, player.Place) < DistanceToFoes)
        )
            _swings.TryAdd(player, match.Now);
    }

    /// <summary>The player has reached it.</summary>
    public void HandleWork(Fighter player)
    {
        _works[player] = match.Now;
        _swings.Remove(player);
    }

    /// <summary>Its hands are busy, unless it has given up.</summary>
    public bool IsWorking(Fighter player) => match.Now < _works.GetValueOrDefault(player) + SecondsOfWork;

    public void Step()
    {
        foreach (var (player, since) in _swings.ToArray())
        {
            if (match.Now < since + SecondsToBegin)
                continue;
            _swings.Remove(player);
            match.Talk.Announce(GoNearer, only: player);
        }
    }
}
