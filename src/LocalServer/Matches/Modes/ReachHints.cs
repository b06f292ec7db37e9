using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// A player who strikes near something that has to be worked at, but does not reach it, is told to go up to it, and who does not stop there,
/// to stand still.
/// </summary>
internal sealed class ReachHints(Match match)
{
    private const float DistanceToTry = 5,
        DistanceToAim = 12, // for who looks there
        CosineOfAim = 0.9f,
        DistanceToFoes = 5, // the blow was for one of them, or the player reads to drive them off
        DistanceToSlide = 0.4f;

    /// <summary>A blow that reaches it is followed by the work within this time.</summary>
    private const double SecondsToBegin = 0.6,
        SecondsOfWork = 4;

    private static readonly Text GoNearer = new("Server_Find_GoNearer");
    private static readonly Text StandStill = new("Server_Find_StandStill");

    private readonly Dictionary<Fighter, double> _swings = [];
    private readonly Dictionary<Fighter, (double Since, Vector3 Place)> _works = [];

    public void HandleSwing(Fighter player, Vector3 thing)
    {
        if (
            Vector3.Distance(player.Place, thing) is var distance
            && (distance < DistanceToTry || distance < DistanceToAim && Vector3.Dot(player.WayTo(thing), player.Facing) > CosineOfAim)
            && !IsWorking(player)
            && !match.Living(Rules.Zombies).Any(foe => Vector3.Distance(foe.Place, player.Place) < DistanceToFoes)
        )
            _swings.TryAdd(player, match.Now);
    }

    /// <summary>The player has reached it.</summary>
    public void HandleWork(Fighter player)
    {
        _works[player] = (match.Now, player.Place);
        _swings.Remove(player);
    }

    /// <summary>Clients show what was broken off only if there was something to see of it.</summary>
    public void HandleBrokenOff(Fighter player)
    {
        if (
            _works.Remove(player, out var work)
            && match.Now < work.Since + SecondsToBegin
            && Vector3.Distance(player.Place, work.Place) > DistanceToSlide
        )
            match.Talk.Hint(StandStill, player);
    }

    /// <summary>For how long it has worked by now.</summary>
    public double SecondsOfWorkBy(Fighter player) => _works.TryGetValue(player, out var work) ? match.Now - work.Since : 0;

    /// <summary>Its hands are busy.</summary>
    public bool IsWorking(Fighter player) => _works.TryGetValue(player, out var work) && match.Now < work.Since + SecondsOfWork;

    public void Step()
    {
        foreach (var (player, since) in _swings.ToArray())
        {
            if (match.Now < since + SecondsToBegin)
                continue;
            _swings.Remove(player);
            match.Talk.Hint(GoNearer, player);
        }
    }
}
