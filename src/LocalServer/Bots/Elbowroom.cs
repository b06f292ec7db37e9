using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Keeps a bot out of everybody else. Friends leave a player his view, and foes stay where he sees them and his blow reaches them.</summary>
internal sealed class Elbowroom(Fighter fighter, Match match)
{
    private const float Elbows = 1.3f,
        Respect = 2,
        Arms = 1.6f,
        Awe = 4;

    /// <summary>Blocks a second. Players run into others faster than bots walk.</summary>
    private const float Sidestep = 6;

    /// <summary>Seconds that a client's news of its player are old, and that ours take to get there.</summary>
    private const float Lead = 0.25f;

    private const float Recovery = 12;

    /// <summary>A foe right before a player is hidden by the player's own back, and moves that far to the side.</summary>
    private const float Shoulder = 0.9f,
        Slip = 3;

    /// <summary>How far behind a player his camera is, and how far before him he wants to run.</summary>
    private const float Camera = 7.5f,
        View = 2,
        Path = 4,
        Lane = 1.8f,
        Dodge = 4,
        Detour = 3;

    private const int NearAim = 2;

    /// <summary>Where a wall is behind him he gives way to the side.</summary>
    private static readonly Quaternion[] Turns =
    [
        Quaternion.Identity,
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1.2f),
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, -1.2f),
    ];

    /// <summary>He is as near to his aim as he can get: somebody stands on it.</summary>
    /// <param name="steps">From here to his aim.</param>
    public bool IsBlocked(Vector3 way, int steps)
    {
        var ahead = fighter.Place + Vector3.Normalize(way) * 0.3f;
        foreach (var other in match.Fighters)
            if (other != fighter && !other.Unit.dead && RoomFor(other) is var room)
                if (steps <= Math.Max(NearAim, room) && Vector3.Distance(other.Place, ahead) < room)
                    return true;
        return false;
    }

    /// <summary>Steps aside from whoever is too close, and back from a blow.</summary>
    public void Keep(float seconds)
    {
        var recoil = fighter.Recoil * Math.Min(1, Recovery * seconds);
        fighter.Recoil -= recoil;
        var push = Vector3.Zero;
        foreach (var other in match.Fighters)
        {
            if (other == fighter || other.Unit.dead)
                continue;
            var away = fighter.Place - other.Place;
            if (other.Owner != null)
                away -= other.Velocity with { Y = 0 } * Lead;
            var room = RoomFor(other);
            if (away.LengthSquared() >= room * room)
                continue;
            var (sin, cos) = MathF.SinCos(fighter.Unit.id); // two on the very same spot part, too
            var apart = Vector3.Normalize(away with { Y = 0 } + new Vector3(sin, 0, cos) * 0.05f);
            push += (apart + DetourAround(other, apart)) * (room - away.Length());
        }
        if (push.Length() is > 0 and var length)
            push *= Math.Min(1, Sidestep * seconds / length);
        Go(push + recoil + ShowFace() * (Slip * seconds) + GiveWay() * (Dodge * seconds));
    }

    /// <summary>To a foe on the other side of a player he gets round before him. Behind him he would have to give way at once.</summary>
    private Vector3 DetourAround(Fighter other, Vector3 apart)
    {
        if (fighter.Foe == null || other.Owner == null || other.Unit.teamTag != fighter.Unit.teamTag)
            return default;
        return Detour * (other.View - apart * Vector3.Dot(other.View, apart));
    }

    /// <summary>A friend gets out of a player's way, and from between him and his camera.</summary>
    private Vector3 GiveWay()
    {
        foreach (var other in match.Fighters)
        {
            if (
                !match.IsPlaying
                || other == fighter
                || other.Owner == null
                || other.Unit.dead
                || other.Unit.teamTag != fighter.Unit.teamTag
            )
                continue;
            var (ahead, away) = (other.View, fighter.Place - other.Place);
            if (Vector3.Dot(away, ahead) is < 0 and > -Camera and var behind)
            {
                if (AsideOf(away, ahead) is var view && Vector3.Dot(away, view) < Math.Min(View, Camera + behind))
                    return view + ahead;
            }
            else if (other.Velocity with { Y = 0 } is var run && run.Length() > 1)
            {
                run = Vector3.Normalize(run);
                if (Vector3.Dot(away, run) is > 0 and < Path && AsideOf(away, run) is var lane && Vector3.Dot(away, lane) < Lane)
                    return lane;
            }
        }
        return default;
    }

    /// <summary>To the right of a direction or to the left, wherever somebody is already.</summary>
    private static Vector3 AsideOf(Vector3 place, Vector3 direction)
    {
        var right = new Vector3(direction.Z, 0, -direction.X);
        return Vector3.Dot(place, right) < 0 ? -right : right;
    }

    private Vector3 ShowFace()
    {
        foreach (var other in match.Fighters)
        {
            if (other.Owner == null || other.Unit.dead || other.Unit.teamTag == fighter.Unit.teamTag)
                continue;
            var away = fighter.Place - other.Place;
            var view = match.Rules.ViewOf(other);
            var right = new Vector3(view.Z, 0, -view.X);
            var aside = Vector3.Dot(away, right);
            if (away.Length() < Awe && Vector3.Dot(away, view) > 0 && MathF.Abs(aside) < Shoulder)
                return aside < 0 ? -right : right;
        }
        return default;
    }

    /// <summary>Takes a step on level ground, beside whatever stands there.</summary>
    public void Go(Vector3 way)
    {
        if (way == default)
            return;
        foreach (var turn in Turns)
        {
            var place = fighter.Place + Vector3.Transform(way, turn);
            if (!match.Plan.IsLevel(fighter.Place, place))
                continue;
            fighter.PutAt(place, default);
            return;
        }
    }

    private float RoomFor(Fighter other)
    {
        var girth = fighter.GirthWith(other);
        if (other.Owner == null)
            return Elbows + girth;
        if (other.Unit.teamTag == fighter.Unit.teamTag)
            return Respect + girth;
        return (match.Things.Snacks.Protects(other) ? Awe : Arms) + girth;
    }
}
