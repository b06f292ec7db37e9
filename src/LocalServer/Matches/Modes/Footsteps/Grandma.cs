using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// She counts with her back to the runners, looks over her shoulder, and then turns round to them. From turn to turn she is quicker.
/// </summary>
internal sealed class Grandma(Match match)
{
    private const double ShortestCount = 2.4,
        LongestCount = 4.4, // also the first one: until then players read how it is won
        ShortestLook = 1,
        LongestLook = 1.9,
        SecondsOfWarning = 1;

    // With each turn her pauses get shorter by a part of the first ones, down to the least
    private const double HastePerTurn = 0.05,
        MinPartOfPause = 0.6;

    private static readonly Vector3 Garden = new(0, 0, 20.4f);
    private static readonly Text Name = new("Server_Footsteps_Grandma");
    private static readonly Text Call = new("Server_Footsteps_Call");

    private TUnit _unit = new();
    private int _turns;
    private double _turnsAt;
    private bool _hasPointed;

    public bool IsLooking { get; private set; }

    /// <summary>She is about to turn round.</summary>
    public bool HasWarned { get; private set; }

    public double TurnedAt { get; private set; }

    public void Come() => _unit = match.Scenery.Put(UnitRows.Grandma, Garden, -Vector3.UnitZ);

    public void Step()
    {
        if (match.Now >= _turnsAt)
            Turn(isLooking: !IsLooking);
        else if (!IsLooking && !HasWarned && match.Now >= _turnsAt - SecondsOfWarning)
        {
            HasWarned = true;
            Face(Vector3.UnitX, "place");
        }
    }

    public void Turn(bool isLooking)
    {
        (IsLooking, TurnedAt, HasWarned, _hasPointed) = (isLooking, match.Now, false, false);
        var (shortest, longest) = isLooking ? (ShortestLook, LongestLook) : (ShortestCount, LongestCount);
        var pause = _turns == 0 ? longest : shortest + ServerRandom.Current.NextDouble() * (longest - shortest);
        _turnsAt = match.Now + pause * Math.Max(MinPartOfPause, 1 - ++_turns * HastePerTurn);
        Face(isLooking ? -Vector3.UnitZ : Vector3.UnitZ, isLooking ? "ring" : "pop");
    }

    /// <summary>
    /// Points at somebody, and tells a player whom she means. For the first one she takes her time, but nobody holds the others up by running on.
    /// </summary>
    public void PointAt(Fighter runner, double seconds)
    {
        if (!_hasPointed)
            _turnsAt = Math.Max(_turnsAt, match.Now + seconds);
        _hasPointed = true;
        var way = Vector3.Normalize((runner.Position - Garden) with { Y = 0 });
        Face(way, sound: null);
        match.Tell(
            new UnitMove
            {
                unitID = _unit.id,
                timestamp = match.Now,
                command = Match.StrikeCommand,
                posX = Garden.X,
                posY = Garden.Y,
                posZ = Garden.Z,
                dirX = way.X,
                dirZ = way.Z,
            }
        );
        if (runner.IsPlayer)
            match.Talk.ShowBalloon(_unit, "", Call.With(runner.Name), Name);
    }

    private void Face(Vector3 way, string? sound)
    {
        (_unit.dirX, _unit.dirZ) = (way.X, way.Z);
        match.Tell(new UnitUpdated { unit = _unit, fixPosition = true });
        if (sound == null)
            return;
        match.Tell(new PlaySound { soundID = sound });
        match.TellScore();
    }
}
