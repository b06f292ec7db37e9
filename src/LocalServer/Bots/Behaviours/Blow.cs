using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>One way in which a boss strikes.</summary>
/// <param name="Reach">How near it wants to be, in blocks.</param>
/// <param name="Seconds">How long the boss is on the way before it strikes.</param>
/// <param name="Height">How high it jumps, in blocks. Higher, its head would be behind what the players read.</param>
/// <param name="Aim">Puts up the circles for a boss and the place of its prey, and returns where the boss is when it strikes.</param>
internal sealed record Blow(float Reach, float Seconds, float Height, Func<Bot, Vector3, Splashes, Vector3> Aim)
{
    // In blocks
    private const float DistanceBetweenCircles = 1.6f, // they overlap, and nobody stands safe between two
        DistancePastPrey = 0.8f, // the prey stands in the last circle, not at its edge
        DistanceBeforePrey = 2.5f, // it must not stand on top of the player
        DistanceBetweenBooks = 3;

    private const int BooksPerSide = 2;

    /// <summary>Jumps, and lands on all who have stayed beside it.</summary>
    public static readonly Blow Stomp = new(3.2f, 0.7f, 1.2f, static (boss, _, splashes) => LandAt(boss.Me.Position, splashes));

    /// <summary>Leaps at its prey.</summary>
    public static readonly Blow Pounce = new(6, 0.7f, 1.2f, static (boss, prey, splashes) =>
        LandAt(boss.Match.Plan.IsOpen(boss.Me.Position, prey) ? prey with { Y = boss.Me.Position.Y } : boss.Me.Position, splashes)
    );

    /// <summary>Jumps, and shakes the ground under everybody.</summary>
    public static readonly Blow Quake = new(3.2f, 0.7f, 1.2f, static (boss, _, splashes) =>
    {
        foreach (var foe in boss.Foes)
            splashes.AimAt(foe.Position, Spot.Track);
        return LandAt(boss.Me.Position, splashes);
    });

    /// <summary>Runs at its prey, and stops right before the place where that was, so that a player who has dodged sees it there.</summary>
    public static readonly Blow Charge = new(6, 0.45f, 0, RunAt);

    /// <summary>Throws a book at everybody.</summary>
    public static readonly Blow Throw = new(6, 0, 0, static (boss, _, splashes) =>
    {
        foreach (var foe in boss.Foes)
            splashes.AimAt(foe.Position, Spot.Book);
        return boss.Me.Position;
    });

    /// <summary>Throws a whole row of them, and one has to step towards the boss or away.</summary>
    public static readonly Blow ThrowRow = new(6, 0, 0, static (boss, prey, splashes) =>
    {
        var way = boss.Me.WayTo(prey);
        var right = new Vector3(way.Z, 0, -way.X) * DistanceBetweenBooks;
        for (var spot = -BooksPerSide; spot <= BooksPerSide; spot++)
            if (boss.Match.Plan.IsLevel(prey, prey + right * spot))
                splashes.AimAt(prey + right * spot, Spot.Book);
        return boss.Me.Position;
    });

    /// <param name="secondsLeft">Until it strikes; below 0 afterwards.</param>
    public Vector3 PositionAt(Vector3 from, Vector3 to, float secondsLeft)
    {
        var part = secondsLeft <= 0 ? 0 : Math.Min(1, secondsLeft / Seconds);
        return Vector3.Lerp(to, from, part) + Vector3.UnitY * (4 * Height * part * (1 - part));
    }

    private static Vector3 LandAt(Vector3 position, Splashes splashes)
    {
        splashes.AimAt(position, Spot.Large);
        return position;
    }

    private static Vector3 RunAt(Bot boss, Vector3 prey, Splashes splashes)
    {
        var (position, plan) = (boss.Me.Position, boss.Match.Plan);
        var (way, length) = (boss.Me.WayTo(prey), Vector3.Distance(prey with { Y = position.Y }, position));
        var end = 0f;
        splashes.AimAt(position, Spot.Track);
        while (end < length + DistancePastPrey && plan.IsLevel(position, position + way * (end + DistanceBetweenCircles)))
        {
            end += DistanceBetweenCircles;
            splashes.AimAt(position + way * end, Spot.Track);
        }
        if (end + Spot.Track.Radius < length) // furniture stops the boss, but protects nobody
            splashes.AimAt(prey, Spot.Track);
        return position + way * Math.Clamp(length - DistanceBeforePrey, 0, end);
    }
}
