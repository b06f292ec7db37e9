using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The one who asks the players for help. Between the chapters the host waits somewhere for them.</summary>
internal sealed class StoryHost(Match match, Episode episode)
{
    private readonly Text _name = new($"Server_Story_Host{episode.Number}");

    private readonly TUnit _unit = new()
    {
        dataID = episode.Host,
        teamTag = Rules.Humans, // allies are named, and marked on the mini-map
        hp = 1,
        maxHP = 1,
    };

    // In blocks
    private const int ClearingAround = 4;
    private const float DetourToBeSeen = 2,
        DetourToClearing = 6,
        DetourRoundThings = 6;

    public Vector3 Place => Fighter.PositionOf(_unit);

    /// <summary>
    /// Comes so far from all players that they have to go there, before their eyes, with room around and nothing in between, if there is such a
    /// place.
    /// </summary>
    public void WaitFor(Fighter[] players, float walk)
    {
        var clearings = match.Plan.FindClearings(1, ClearingAround).ToHashSet();
        var place = match.Plan.Free.MinBy(place =>
            MathF.Abs(players.Min(player => Vector3.Distance(player.Position, place)) - walk)
            - (clearings.Contains(place) ? DetourToClearing : 0)
            - DetourToBeSeen * players.Max(player => Vector3.Dot(player.View, player.WayTo(place)))
            - (Array.TrueForAll(players, player => match.Plan.IsOpen(player.Position, place)) ? DetourRoundThings : 0)
        );
        Come(place, players[0].Position - place);
    }

    /// <summary>Comes to the free place nearest to that one.</summary>
    public void Come(Vector3 wish, Vector3 view)
    {
        var place = match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free, wish));
        (_unit.posX, _unit.posY, _unit.posZ) = (place.X, place.Y, place.Z);
        (_unit.dirX, _unit.dirZ) = (view.X, view.Z);
        match.Put(_unit, _name);
    }

    /// <summary>Everything is well again.</summary>
    public void CheerUp() => _unit.dataID = episode.HappyHost;

    public void Leave() => match.TakeAway(_unit);

    public void Say(string words) => match.Talk.ShowBalloon(_unit, words);
}
