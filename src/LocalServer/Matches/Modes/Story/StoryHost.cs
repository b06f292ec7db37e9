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

    public Vector3 Position => Fighter.PositionOf(_unit);

    /// <summary>
    /// Comes so far from all players that they have to go there, before their eyes, with room around and nothing in between, if there is such a
    /// place.
    /// </summary>
    public void WaitFor(Fighter[] players, float walk)
    {
        var clearings = match.Plan.FindClearings(1, ClearingAround).ToHashSet();
        var position = match.Plan.Free.MinBy(position =>
            MathF.Abs(players.Min(player => Vector3.Distance(player.Position, position)) - walk)
            - (clearings.Contains(position) ? DetourToClearing : 0)
            - DetourToBeSeen * players.Max(player => Vector3.Dot(player.View, player.WayTo(position)))
            - (Array.TrueForAll(players, player => match.Plan.IsOpen(player.Position, position)) ? DetourRoundThings : 0)
        );
        Come(position, players[0].Position - position);
    }

    /// <summary>Comes to the free place nearest to that one.</summary>
    public void Come(Vector3 wish, Vector3 view)
    {
        var position = match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free, wish));
        (_unit.posX, _unit.posY, _unit.posZ) = (position.X, position.Y, position.Z);
        (_unit.dirX, _unit.dirZ) = (view.X, view.Z);
        match.Scenery.Put(_unit, _name);
    }

    /// <summary>Gives the host the happy look of the end.</summary>
    public void CheerUp() => _unit.dataID = episode.HappyHost;

    public void Leave() => match.Scenery.TakeAway(_unit);

    public void Say(string words) => match.Talk.ShowBalloon(_unit, words);
}
