using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A circle in which something comes down.</summary>
/// <param name="Row">The unit row of the circle.</param>
/// <param name="Sound">What players hear when it comes down.</param>
internal sealed record Spot(int Row, float Radius, string Sound)
{
    public static readonly Spot Small = new(UnitRows.Splash, 1.8f, "squirt"),
        Large = new(UnitRows.Landing, 3.6f, "clank"),
        Track = new(UnitRows.Splash, 1.8f, "dash"),
        Book = new(UnitRows.FallingBook, 1.8f, "land");
}

/// <summary>
/// Something is about to come down: a circle warns of it, and who is still in it a moment later is hurt. What a boss does never hurts other
/// monsters, and anything else does.
/// </summary>
/// <param name="hurt">Hurts somebody who was still in a circle.</param>
internal sealed class Splashes(Match match, Action<Fighter, Spot> hurt)
{
    /// <summary>Seconds to get away.</summary>
    public const double SecondsOfWarning = 1.3; // with 1.6 nobody who looks out is ever hurt

    /// <summary>Who stands on the rim of a circle has got out of it: from above it looks so.</summary>
    private const float Rim = 0.24f;

    private readonly List<(TUnit Unit, Spot Spot, double At)> _coming = [];

    /// <summary>
    /// Puts up a circle. What falls into the middle of another needs none of its own: with too many, nobody sees where there is none.
    /// </summary>
    public void AimAt(Vector3 position, Spot circle)
    {
        if (
            !_coming.Exists(other => other.Spot == circle && Vector3.Distance(Fighter.PositionOf(other.Unit), position) < circle.Radius / 2)
        )
            _coming.Add((match.Scenery.Put(circle.Row, position), circle, match.Now + SecondsOfWarning));
    }

    /// <summary>Lets those come down that are due. Together they hurt nobody twice.</summary>
    public void Step()
    {
        HashSet<Fighter> victims = [];
        HashSet<string> sounds = [];
        while (_coming.Count > 0 && match.Now >= _coming[0].At)
        {
            var (unit, circle, _) = _coming[0];
            var middle = Fighter.PositionOf(unit);
            _coming.RemoveAt(0);
            match.Scenery.TakeAway(unit);
            if (sounds.Add(circle.Sound))
                match.Tell(new PlaySound { soundID = circle.Sound });
            foreach (var fighter in match.Fighters.ToArray())
                if (
                    !fighter.Unit.dead
                    && (fighter.IsPerson || circle == Spot.Small)
                    && Vector3.Distance(fighter.Position, middle) < circle.Radius + (fighter.IsPerson ? -Rim : fighter.Width / 2)
                    && victims.Add(fighter)
                )
                    hurt(fighter, circle);
        }
    }

    /// <summary>Something is about to come down on that place, or so near it.</summary>
    public bool Threaten(Vector3 position, float margin)
    {
        foreach (var (unit, circle, _) in _coming)
            if (Vector3.Distance(Fighter.PositionOf(unit), position) < circle.Radius + margin)
                return true;
        return false;
    }

    public void Clear()
    {
        foreach (var (unit, _, _) in _coming)
            match.Scenery.TakeAway(unit);
        _coming.Clear();
    }
}
