using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Keeps a bot out of everybody else. Friends stay out of a player's view, and foes stay where the player sees and reaches them.
/// </summary>
internal sealed class Elbowroom(Fighter fighter, Match match)
{
    // In blocks, between their middles, and more for those who are wide
    private const float DistanceToBots = 1.3f,
        DistanceToBotsInFight = 2.2f, // with monsters, which are easily lost behind them
        DistanceToOwnPlayers = 2,
        DistanceToSqueezePast = 1.2f, // bodies that touch push, and a push makes a player begin anew who works at something
        DistanceToFoes = 1.6f, // a blow reaches farther
        DistanceToProtectedFoes = 4,
        DistanceToSparedFoes = 2.8f,
        DistanceToLurker = 4.2f; // a bite reaches nearly as far

    /// <summary>Blocks a second. Players run into others faster than bots walk.</summary>
    private const float SpeedAside = 6;

    /// <summary>So old are a client's news of its player, with the time that ours take to get there.</summary>
    private const float SecondsOfDelay = 0.25f;

    /// <summary>How much of a blow's recoil is taken in a second: all of it within a twelfth.</summary>
    private const float RecoilPartPerSecond = 12;

    /// <summary>A foe right before a player is hidden by the player's own back, and moves aside.</summary>
    private const float HalfWidthOfBack = 0.9f,
        SpeedFromBehindBack = 3;

    // What a friend keeps free: the room between a player and the camera behind, and the way ahead
    private const float DistanceToCamera = 7.5f,
        HalfWidthOfView = 2,
        DistanceAhead = 4,
        HalfWidthOfPath = 1.8f,
        SpeedOutOfWay = 4,
        DetourFactor = 3;

    /// <summary>An aim so few steps away counts as reached when somebody stands on it.</summary>
    private const int StepsToAim = 2;

    /// <summary>A player who stands in a narrow place holds up a bot for so long. Then it squeezes past.</summary>
    private const float SecondsToWait = 0.7f,
        SecondsToGoRound = 3;

    /// <summary>With a wall behind it, a bot gives way to the side.</summary>
    private static readonly Quaternion[] Turns =
    [
        Quaternion.Identity,
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1.2f),
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, -1.2f),
    ];

    /// <summary>A bot that walks for so long without getting anywhere is shut in, and then minds nobody in its way for a moment.</summary>
    private const float SecondsShutIn = 1.5f,
        SecondsToGetOut = 1.2f,
        DistanceThatCounts = 0.7f;

    private float _secondsHeldUp,
        _secondsOnSpot;
    private Vector3 _spot;

    /// <summary>The bot is as near to its aim as it can get: somebody stands on it.</summary>
    /// <param name="steps">From here to the aim.</param>
    public bool IsBlocked(Vector3 way, int steps)
    {
        var ahead = fighter.Place + Vector3.Normalize(way) * 0.3f;
        foreach (var other in match.Fighters)
            if (other != fighter && !other.Unit.dead && RoomFor(other) is var room)
                if (steps <= Math.Max(StepsToAim, room) && Vector3.Distance(other.Place, ahead) < room)
                    return true;
        return false;
    }

    /// <summary>Steps aside from fighters who are too close, and back from a blow.</summary>
    /// <param name="stride">What the bot has just walked.</param>
    public void Keep(float seconds, Vector3 stride)
    {
        if (stride == default || Vector3.Distance(fighter.Place, _spot) > DistanceThatCounts && !GetsOut)
            (_spot, _secondsOnSpot) = (fighter.Place, 0);
        else
            _secondsOnSpot = _secondsOnSpot < SecondsShutIn + SecondsToGetOut ? _secondsOnSpot + seconds : 0;
        var recoil = fighter.Recoil * Math.Min(1, RecoilPartPerSecond * seconds);
        fighter.Recoil -= recoil;
        var push = Vector3.Zero;
        var isHeldUp = false;
        foreach (var other in match.Fighters)
        {
            if (other == fighter || other.Unit.dead)
                continue;
            var away = fighter.Place - other.Place;
            if (other.Owner != null)
                away -= other.Velocity with { Y = 0 } * SecondsOfDelay;
            var room = RoomFor(other);
            if (away.LengthSquared() >= room * room)
                continue;
            var (sin, cos) = MathF.SinCos(fighter.Unit.id); // two on the very same spot part, too
            var apart = Vector3.Normalize(away with { Y = 0 } + new Vector3(sin, 0, cos) * 0.05f);
            if (GetsOut && HoldsUp(other))
                continue;
            if (HoldsUp(other) && Vector3.Dot(apart, stride) < 0)
            {
                isHeldUp = true;
                if (_secondsHeldUp > (IsLurking(other) ? SecondsToGoRound : SecondsToWait))
                {
                    var gap = DistanceToSqueezePast + fighter.GirthWith(other) - away.Length();
                    if (other.Velocity.LengthSquared() < 1)
                        push += (apart + WayRound(stride, apart)) * Math.Max(0, gap);
                    continue;
                }
            }
            push += (apart + (IsLurking(other) ? WayRound(stride, apart) : DetourAround(other, apart))) * (room - away.Length());
        }
        _secondsHeldUp = isHeldUp ? _secondsHeldUp + seconds : 0;
        if (push.Length() is > 0 and var length)
            push *= Math.Min(1, SpeedAside * seconds / length);
        Go(push + recoil + ShowFace(stride) * (SpeedFromBehindBack * seconds) + GiveWay(stride) * (SpeedOutOfWay * seconds));
    }

    private bool GetsOut => _secondsOnSpot > SecondsShutIn;

    /// <summary>A player whom the bot is not after, and who needs no room to get up.</summary>
    private bool HoldsUp(Fighter other) => other.Owner != null && other != fighter.Foe && !match.Things.Snacks.Protects(other);

    /// <summary>
    /// A player who stands there as a zombie and waits for somebody to run past. Humans keep out of reach then: one has to go after them.
    /// </summary>
    private bool IsLurking(Fighter other) =>
        other is { Owner: not null, IsZombie: true } && other != fighter.Foe && !fighter.IsZombie && other.Velocity.LengthSquared() < 1;

    private static Vector3 WayRound(Vector3 stride, Vector3 apart)
    {
        var right = new Vector3(apart.Z, 0, -apart.X);
        return Vector3.Dot(right, stride) < 0 ? -right : right;
    }

    /// <summary>
    /// To a foe on the other side of a player a bot gets round before the player. Behind, it would have to give way at once.
    /// </summary>
    private Vector3 DetourAround(Fighter other, Vector3 apart)
    {
        if (fighter.Foe == null || other.Owner == null || other.Unit.teamTag != fighter.Unit.teamTag)
            return default;
        return DetourFactor * (other.View - apart * Vector3.Dot(other.View, apart));
    }

    /// <summary>
    /// A friend gets out of a player's way, and from between the player and the camera, as foes do in some modes. There it may walk across,
    /// or a player who stands still would keep it from the stairs of the temple.
    /// </summary>
    private Vector3 GiveWay(Vector3 stride)
    {
        if (GetsOut)
            return default;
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
            if (Vector3.Dot(away, ahead) is < 0 and > -DistanceToCamera and var behind)
            {
                if (
                    AsideOf(away, ahead) is var view
                    && Vector3.Dot(away, view) < Math.Min(HalfWidthOfView, DistanceToCamera + behind)
                    && Vector3.Dot(view + ahead, stride) >= 0
                )
                    return view + ahead;
            }
            else if (other.Unit.teamTag == fighter.Unit.teamTag && other.Velocity with { Y = 0 } is var run && run.Length() > 1)
            {
                run = Vector3.Normalize(run);
                if (
                    Vector3.Dot(away, run) is > 0 and < DistanceAhead
                    && AsideOf(away, run) is var lane
                    && Vector3.Dot(away, lane) < HalfWidthOfPath
                )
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

    /// <summary>A foe who only wants to get past a player goes on, or it would be held up for as long as the player stands there.</summary>
    private Vector3 ShowFace(Vector3 stride)
    {
        foreach (var other in match.Fighters)
        {
            if (other.Owner == null || other.Unit.dead || other.Unit.teamTag == fighter.Unit.teamTag)
                continue;
            var away = fighter.Place - other.Place;
            if (other != fighter.Foe && Vector3.Dot(away, stride) < 0)
                continue;
            var view = match.Former!.ViewOf(other);
            var right = new Vector3(view.Z, 0, -view.X);
            var aside = Vector3.Dot(away, right);
            if (away.Length() < DistanceToProtectedFoes && Vector3.Dot(away, view) > 0 && MathF.Abs(aside) < HalfWidthOfBack)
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

    private bool IsBesideInFight(Fighter other) =>
        fighter.Foe is { IsPerson: false, Unit.dead: false } && other.Unit.teamTag == fighter.Unit.teamTag;

    private float RoomFor(Fighter other)
    {
        var girth = fighter.GirthWith(other);
        if (other.Owner == null)
            return (IsBesideInFight(other) ? DistanceToBotsInFight : DistanceToBots) + girth;
        if (other.Unit.teamTag == fighter.Unit.teamTag)
            return DistanceToOwnPlayers + girth;
        return girth
            + (
                match.Things.Snacks.Protects(other) ? DistanceToProtectedFoes
                : match.Former!.Spares(other) ? DistanceToSparedFoes
                : IsLurking(other) ? DistanceToLurker
                : DistanceToFoes
            );
    }
}
