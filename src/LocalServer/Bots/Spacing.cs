using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Keeps a bot out of everybody else: it parts from those who are too close, is thrown back by a blow, and leaves a friend who is a player
/// the way ahead and the view from behind.
/// </summary>
internal sealed class Spacing(Fighter fighter, Match match)
{
    // In blocks, between the middles of two people
    private const float RoomForBots = 1.6f,
        RoomForFriends = 2,
        RoomForFoes = 1.6f, // a blow reaches farther
        RoomForProtected = 4,
        RoomOnAim = 1.2f;

    // Blocks a second. Players run into others faster than bots walk
    private const float SpeedAside = 6,
        SpeedOutOfWay = 4;

    /// <summary>How much of a blow's recoil is taken in a second: all of it within a twelfth.</summary>
    private const float RecoilPartPerSecond = 12;

    // What a bot leaves free for a friend: the room between a player and the camera behind, and the way ahead
    private const float DistanceToCamera = 7.5f,
        DistanceAhead = 6,
        HalfWidthOfView = 1.9f;

    /// <summary>How much the bot's own way counts: who crosses there goes on, and does not turn back half-way.</summary>
    private const float StridesAhead = 10;

    /// <summary>With a wall behind it, a bot gives way to the side.</summary>
    private static readonly Quaternion[] Turns =
    [
        Quaternion.Identity,
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1.2f),
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, -1.2f),
    ];

    /// <summary>Who goes round somebody stays on that side, or the way there would lead back with each step.</summary>
    private const double SecondsToPass = 1;

    private float _hand;
    private double _passesUntil;

    /// <summary>Somebody stands where the bot wants to go, and the bot is right beside: it is as near as it can get.</summary>
    public bool IsTaken(Vector3 aim)
    {
        if (Vector3.Distance(aim, fighter.Position) > RoomForFriends)
            return false;
        foreach (var other in match.Fighters)
            if (other != fighter && !other.Unit.dead && other.IsSeenBy(fighter) && Vector3.Distance(other.Position, aim) < RoomOnAim)
                return true;
        return false;
    }

    /// <param name="stride">What the bot has just walked, in blocks.</param>
    public void Keep(float seconds, Vector3 stride)
    {
        var recoil = fighter.Recoil * Math.Min(1, RecoilPartPerSecond * seconds);
        fighter.Recoil -= recoil;
        var push = Vector3.Zero;
        foreach (var other in match.Fighters)
        {
            if (other == fighter || other.Unit.dead || !other.IsSeenBy(fighter))
                continue; // who went round somebody hidden would give that one away
            var (away, room) = (fighter.Position - other.Position, RoomFor(other));
            if (away.LengthSquared() >= room * room)
                continue;
            var (sin, cos) = MathF.SinCos(fighter.Unit.id); // two on the very same spot part, too
            var apart = Vector3.Normalize(away with { Y = 0 } + new Vector3(sin, 0, cos) * 0.05f);
            var aside = new Vector3(apart.Z, 0, -apart.X);
            if (stride != default && Vector3.Dot(apart, stride) < 0) // who wants to get past goes round
            {
                if (match.Now >= _passesUntil)
                    _hand = Vector3.Dot(aside, stride) < 0 ? -1 : 1;
                _passesUntil = match.Now + SecondsToPass;
                apart += aside * _hand;
            }
            push += apart * (room - away.Length());
        }
        if (push.Length() is > 0 and var length)
            push *= Math.Min(1, SpeedAside * seconds / length);
        Go(push + recoil + GiveWay(stride) * (SpeedOutOfWay * seconds));
    }

    private float RoomFor(Fighter other) =>
        fighter.GirthWith(other)
        + (
            !other.IsPlayer ? RoomForBots
            : other.IsFriendOf(fighter) ? RoomForFriends
            : match.Things.Buffs.IsInvulnerable(other) ? RoomForProtected
            : RoomForFoes
        );

    private Vector3 GiveWay(Vector3 stride)
    {
        if (match.IsPlaying || !match.Rules.Settings.IsGame)
            foreach (var player in match.Fighters)
            {
                if (player is not { IsPlayer: true, Unit.dead: false } || !player.IsFriendOf(fighter))
                    continue;
                if (match.Targets.StaysOnSpot(player))
                    continue; // or who wants to pass behind would wait there for as long
                var away = fighter.Position - player.Position;
                var isAhead = Vector3.Dot(away, player.View) > 0;
                var run = player.Velocity with { Y = 0 };
                var way = isAhead && run.LengthSquared() > 1 ? Vector3.Normalize(run) : player.View;
                var right = new Vector3(way.Z, 0, -way.X);
                var aside = Vector3.Dot(away, right);
                if (away.Length() < (isAhead ? DistanceAhead : DistanceToCamera) && MathF.Abs(aside) < HalfWidthOfView)
                    return aside + StridesAhead * Vector3.Dot(stride, right) < 0 ? -right : right;
            }
        return default;
    }

    /// <summary>Takes a step on level ground, beside whatever stands there.</summary>
    private void Go(Vector3 way)
    {
        if (way == default)
            return;
        foreach (var turn in Turns)
            if (fighter.Position + Vector3.Transform(way, turn) is var position && match.Plan.IsLevel(fighter.Position, position))
            {
                fighter.PutAt(position, default);
                return;
            }
    }
}
