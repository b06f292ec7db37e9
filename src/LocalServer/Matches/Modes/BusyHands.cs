using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Players who work at something that they have to stand still for. Who slides past it is told so.</summary>
internal sealed class BusyHands(Match match)
{
    private const float DistanceToSlide = 0.4f;

    private const double SecondsToBegin = 0.6,
        SecondsOfWork = 4;

    private static readonly Text StandStill = new("Server_Find_StandStill");

    private readonly Dictionary<Fighter, (double Since, Vector3 Place)> _works = [];

    public void HandleWork(Fighter player) => _works[player] = (match.Now, player.Place);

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

    public bool IsWorking(Fighter player) => _works.TryGetValue(player, out var work) && match.Now < work.Since + SecondsOfWork;
}
