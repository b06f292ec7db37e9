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

    public Vector3 Place => Fighter.PlaceOf(_unit);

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

    public void Say(string words) => match.Talk.Say(_unit, words);
}
