/*
 * Moves a CharacterController through scenes of boxes, balls and other units and checks where it
 * ends up and which contacts it reports. Unit builds the usual capsule with its feet at the
 * transform's position, and Walk turns a velocity into one Move per frame, adding a downward part,
 * and by default steps the host after each. Tests that call Move themselves look at single moves,
 * without frames in between. Heard collects the reported hits until Take empties it.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using static Hubbub.Engine.Tests.Physics.Things;
using Bounds = Hubbub.Engine.Maths.Bounds;

namespace Hubbub.Engine.Tests.Physics;

public sealed class ControllerTests : IDisposable
{
    private readonly TestHost _host = new();

    /// <summary>
    /// xUnit makes a new instance for each test case, so each begins with a fresh host that has
    /// already run one frame.
    /// </summary>
    public ControllerTests() => _host.Step();

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(0.05f, true)]
    [InlineData(0.3f, true)]
    [InlineData(0.33f, false)]
    [InlineData(0.6f, false)]
    public void ItClimbsStepsUpToItsLimitFromARunAndFromAStandstill(float height, bool climbs)
    {
        Ground();
        Box(new Vector3(4, height / 2, 0), new Vector3(4, height, 8));
        // Both speeds cover 1.2 units, from 1.5 to 2.7 if nothing blocks; the step begins at 2. At
        // 0.3 that takes 240 frames of 5 mm each, at 6 only 12 frames of 0.1.
        foreach (var speed in new[] { 0.3f, 6f })
        {
            var unit = Unit(new Vector3(1.5f, 0, 0));
            Walk(unit, new Vector3(speed, 0, 0), 1.2f / speed);
            Assert.Equal(climbs ? height : 0, unit.Transform.Position.Y, 1e-3f);
            Assert.Equal(climbs, unit.Transform.Position.X > 2);
            // Removes the unit at once, or it would stand in the way of the next one.
            unit.GameObject.DestroyNow();
        }
    }

    [Fact]
    public void OneLongMoveGetsUpAStair()
    {
        Ground();
        for (var step = 1; step <= 6; step++)
            Box(new Vector3(5 + step * 0.5f, step * 0.1f, 0), new Vector3(8, step * 0.2f, 8));
        var unit = Unit(new Vector3(1, 0, 0));
        Walk(unit, default, 0.1f);
        // A single move from x = 1 to 2.25 crosses two edges while also pressing down; getting up
        // the first step is enough to pass.
        unit.Move(new Vector3(1.25f, -1.25f, 0));
        Assert.True(unit.Transform.Position.Y > 0.15f, $"It stands at {unit.Transform.Position}.");
    }

    [Theory]
    [InlineData(30, true)]
    [InlineData(44, true)]
    [InlineData(46, false)]
    [InlineData(70, false)]
    public void ItWalksUpSlopesToItsLimitAndStandsStillOnThem(float angle, bool climbs)
    {
        Ground();
        Ramp(angle);
        var unit = Unit(default);
        Walk(unit, new Vector3(5, 0, 0), 1);
        // The ramp starts at x = 2, so 3 units remain for climbing; at 30 degrees that already
        // gives about 1.7.
        Assert.Equal(climbs, unit.Transform.Position.Y > 1);
        if (!climbs)
            return;

        Assert.Equal(5, unit.Transform.Position.X, 0.01f); // full speed over ground
        var place = unit.Transform.Position;
        Walk(unit, default, 2);
        AssertClose(place, unit.Transform.Position, 1e-4f);
        Walk(unit, new Vector3(-5, 0, 0), 0.3f);
        Assert.True(unit.IsGrounded); // sticks to it downhill, too
    }

    [Fact]
    public void NothingCatchesAtTheSeamsOfBlocks()
    {
        // Ten rows of forty unit blocks with their tops at 0; i / 40 is an integer division and
        // picks the row.
        var blocks = Enumerable.Range(0, 400).Select(i => new Vector3(i % 40, -1, i / 40 - 5)).ToList();
        blocks.AddRange(Enumerable.Range(0, 80).Select(i => new Vector3(i % 40, i / 40, 2))); // a wall beside the way
        var floor = Place<MeshCollider>("blocks", default);
        floor.Mesh = CollisionMesh.From(blocks.Select(at => new Bounds(at, at + Vector3.One)).ToArray());
        var unit = Unit(new Vector3(1, 0, 0));
        for (var i = 1; i <= 300; i++)
        {
            // Goes 0.1 along x each frame while the z part presses it against the wall, so a catch
            // at any seam would show as a lag in x.
            Walk(unit, new Vector3(6, 0, 4), 1 / 60f);
            Assert.Equal(1 + i * 0.1f, unit.Transform.Position.X, 2e-3f);
            Assert.Equal(0, unit.Transform.Position.Y, 1e-4f);
        }
        Assert.Equal(2 - unit.Radius, unit.Transform.Position.Z, 1e-3f);
    }

    [Theory]
    [InlineData(0.4f, 0, false)] // a post
    [InlineData(0.4f, 1.5f, true)]
    [InlineData(1.8f, 1.5f, true)] // a bench
    [InlineData(8, 1.5f, false)] // a house
    public void ItSlipsRoundWhatIsNarrow(float width, float slipWidth, bool passes)
    {
        Ground();
        Box(new Vector3(3, 1, 0), new Vector3(0.4f, 2, width), default);
        var unit = Unit(default);
        unit.SlipWidth = slipWidth;
        Walk(unit, new Vector3(5, -1, 0), 2);
        // The post's far face is at 3.2, so beyond 4 the unit is clear of it. Unhindered it would
        // get to 10.
        Assert.Equal(passes, unit.Transform.Position.X > 4);
    }

    /// <summary>It used to tremble before the post where one way past was nearer from here, and the other one from there.</summary>
    [Fact]
    public void ItKeepsToTheSideOnWhichItSlips()
    {
        Ground();
        Box(new Vector3(3, 1, 0), new Vector3(1, 2, 1), default);
        // Its edge is at z = 1.4 and the post's at 0.5, a gap of 0.9 for a unit 0.8 wide.
        Box(new Vector3(3, 1, 2.4f), new Vector3(4, 2, 2), default); // leaves a gap that is hardly wide enough
        var unit = Unit(default);
        unit.SlipWidth = 1.5f;
        // Tries starting points in steps of 0.01, because the choice of side depends on how far
        // off the middle it meets the post.
        for (var aside = 0f; aside < 0.5f; aside += 0.01f)
        {
            unit.Transform.Position = new Vector3(0, 0, aside);
            Walk(unit, new Vector3(5, -1, 0), 2);
            Assert.InRange(unit.Transform.Position.X, 4, 10);
        }
    }

    [Fact]
    public void ItStaysBeforeAPostThatLeavesOnlyAnEdge()
    {
        // The floor is as wide as the post, with nothing below it on either side; slipping round
        // would mean walking off the edge.
        Box(new Vector3(0, -1, 0), new Vector3(20, 2, 1.2f));
        Box(new Vector3(3, 1, 0), new Vector3(0.4f, 2, 1.2f));
        var unit = Unit(default);
        unit.SlipWidth = 1.5f;
        Walk(unit, new Vector3(5, -1, 0), 2);
        AssertClose(new Vector3(2.8f - unit.Radius, 0, 0), unit.Transform.Position, 0.05f);
    }

    [Fact]
    public void ACornerHoldsItQuietly()
    {
        Ground();
        // The two walls cross at x = 3 with different turns and form a corner that narrows in the
        // walking direction.
        Box(new Vector3(3, 1, 0), new Vector3(1, 4, 20), new Vector3(0, 15, 0));
        Box(new Vector3(3, 1, 0), new Vector3(1, 4, 20), new Vector3(0, -25, 0));
        var unit = Unit(default);
        Walk(unit, new Vector3(5, 0, 0.5f), 1);
        var place = unit.Transform.Position;
        for (var i = 0; i < 60; i++)
        {
            Walk(unit, new Vector3(5, 0, 0.5f), 1 / 60f);
            // It keeps pushing into the corner, and even a slight trembling from frame to frame
            // would exceed this limit.
            AssertClose(place, unit.Transform.Position, 1e-4f);
        }
    }

    /// <summary>Others can push somebody in between a post and a fence, whose boards used to hold him for good.</summary>
    [Fact]
    public void ItWalksOutOfAPlaceThatIsTooNarrow()
    {
        Ground();
        for (var board = -5; board <= 5; board++)
            Box(new Vector3(board * 0.4f, 1, -0.4f), new Vector3(0.3f, 2, 0.1f));
        // Between the boards' face at -0.35 and the post's at 0.3 there is 0.65, less than the
        // unit's width of 0.8, so it starts out overlapping.
        Box(new Vector3(0, 1, 0.4f), new Vector3(0.2f, 2, 0.2f));
        foreach (var way in (float[])[-5, 5])
        {
            var unit = Unit(default);
            Walk(unit, new Vector3(way, -1, 0), 1);
            // Dividing by the signed way covers both directions: it must have gone more than 2.5
            // of the 5 units the right way.
            Assert.True(unit.Transform.Position.X / way > 0.5f);
            Assert.Equal(0, unit.Transform.Position.Y, 0.02f);
            unit.GameObject.Destroy();
        }
    }

    [Theory]
    [InlineData(0.2f, 0, 0)]
    [InlineData(8, 0, 0)]
    [InlineData(3, -40, 0.1f)]
    public void NoMoveIsFastEnoughToPassAThinWallOrFloor(float x, float y, float z)
    {
        Box(new Vector3(0, -0.02f, 0), new Vector3(50, 0.04f, 50));
        Box(new Vector3(2, 2, 0), new Vector3(0.04f, 4, 50));
        var unit = Unit(default);
        // A move of 8 ends far behind the wall, whose near face is at 1.98, so checking only the
        // end point of a move would miss it.
        for (var i = 0; i < 60; i++)
            unit.Move(new Vector3(x, y, z));
        Assert.Equal(2 - 0.02f - unit.Radius, unit.Transform.Position.X, 0.01f);
        Assert.Equal(0, unit.Transform.Position.Y, 1e-3f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void ALongStrollThroughRubbleNeverEndsInsideSomething(int seed)
    {
        // The seed makes the scene and the stroll repeatable, so a failing move number can be
        // reached again.
        var random = new Random(seed);
        Ground();
        for (var i = 0; i < 60; i++)
            Box(
                Somewhere(random.Next(3)),
                new Vector3(1 + random.NextSingle() * 2),
                new Vector3(random.Next(-50, 50), random.Next(360), random.Next(-50, 50))
            );
        var unit = Unit(new Vector3(0, 8, 0));
        var (direction, inside) = (Vector3.Zero, new Collider[4]);
        for (var i = 0; i < 4000; i++)
        {
            if (i % 40 == 0)
                direction = Vector3.Normalize(Somewhere(0) - unit.Transform.Position with { Y = 0 });
            // Of every 90 moves the first 12 rise and the others press down, so it also lands on
            // top of the rubble and drops off it.
            unit.Move(direction * 0.1f + new Vector3(0, i % 90 < 12 ? 0.15f : -0.2f, 0));
            var middle = unit.Transform.Position + unit.Center;
            var core = new Vector3(0, unit.Height / 2 - unit.Radius, 0);
            // The capsule is 0.02 thinner than the unit, so mere touching does not count. It finds
            // the unit itself, which is why exactly one collider is expected.
            var touched = PhysicsWorld.Current.OverlapCapsule(middle - core, middle + core, unit.Radius - 0.02f, inside);
            Assert.True(touched == 1 && inside[0] == unit, $"After {i} moves it is inside something at {unit.Transform.Position}.");
        }

        Vector3 Somewhere(float height) => new(random.NextSingle() * 16 - 8, height, random.NextSingle() * 16 - 8);
    }

    [Fact]
    public void ContactsTellWhatItStandsOnAndWhatIsInItsWay()
    {
        var ground = Ground();
        var block = Box(new Vector3(0, 0.1f, 0), new Vector3(1, 0.2f, 1));
        var wall = Box(new Vector3(2, 1, 0), new Vector3(1, 4, 4));
        var unit = Unit(new Vector3(0.6f, 0.2f, 0)); // its middle is beyond the rim of the block
        var heard = unit.GameObject.AddComponent<Heard>();

        unit.Move(new Vector3(0, -0.1f, 0));
        Assert.True(unit.IsGrounded);
        var standing = Assert.Single(heard.Take());
        // Although it rests on the rim with its middle 0.1 outside the block, the normal reported
        // is straight up.
        Assert.Equal((block, Vector3.UnitY, -Vector3.UnitY), (standing.Collider, standing.Normal, standing.Direction));

        unit.Transform.Position = new Vector3(1, 0, 0);
        // The wall's face is at 1.5 and the unit's front at 1.4, so only 0.1 of the wanted 1 is
        // possible.
        Assert.Equal(TouchedSides.Sides | TouchedSides.Below, unit.Move(new Vector3(1, -0.1f, 0)));
        var hits = heard.Take();
        Assert.Equal([wall, ground], hits.Select(hit => hit.Collider));
        Assert.Equal((-Vector3.UnitX, Vector3.UnitX), (hits[0].Normal, hits[0].Direction));
        AssertClose(new Vector3(1.5f, 1, 0), hits[0].Point with { Y = 1 });
        // Velocity follows from the distance really covered, 0.1 in a sixtieth of a second, not
        // from the one asked for.
        Assert.Equal(new Vector3(0.1f, 0, 0), unit.Velocity / 60, new Near(1e-3f));

        unit.Move(default);
        // A move by nothing still reports what it rests against. Sorting by height makes the
        // comparison independent of the order of the reports.
        Assert.Equal([ground, wall], heard.Take().Select(hit => hit.Collider).OrderBy(collider => collider.Bounds.Center.Y));
        Assert.Equal(default, unit.Velocity);

        // Moves that are not finite must neither shift it nor reach the listener, and the same
        // goes for a disabled unit; the last two asserts cover all three.
        unit.Move(new Vector3(float.NaN, 0, 0));
        unit.Move(new Vector3(0, float.PositiveInfinity, 0));
        unit.Enabled = false;
        Assert.Equal(TouchedSides.None, unit.Move(-Vector3.UnitX));
        Assert.Empty(heard.Take());
        AssertClose(new Vector3(1.1f, 0, 0), unit.Transform.Position);
    }

    [Fact]
    public void ItBumpsItsHeadAndSlipsPastWhatItOnlyGrazes()
    {
        Box(new Vector3(0, 3, 0), new Vector3(2, 1, 2));
        var unit = Unit(default);
        Assert.Equal(TouchedSides.Above, unit.Move(new Vector3(0, 2, 0)));
        // The block's underside is at 2.5, so the feet stop at 0.7 although the move asked for 2.
        Assert.Equal(2.5f - unit.Height, unit.Transform.Position.Y, 1e-3f);

        // It reaches from 0.95 while the block ends at 1, an overlap of 0.05. It has to be pushed
        // aside to rise past 2.5.
        unit.Transform.Position = new Vector3(1.35f, 0, 0); // only the rim of its head is under the block
        for (var i = 0; i < 20; i++)
            unit.Move(new Vector3(0, 0.15f, 0));
        Assert.True(unit.Transform.Position.Y > 2.5f);

        unit.Transform.Position = new Vector3(1.39f, 4, 0);
        // Falls 6 in all, from 4 to below 0, past a top at 3.5 that it overlaps by only 0.01.
        for (var i = 0; i < 40; i++)
            unit.Move(new Vector3(0, -0.15f, 0));
        Assert.True(unit.Transform.Position.Y < 0); // a hair's breadth of ledge carries nobody
    }

    [Fact]
    public void UnitsAreInEachOthersWayUntilOneIsSwitchedOff()
    {
        Ground();
        var unit = Unit(default);
        var other = Unit(new Vector3(3, 0, 0));
        Walk(unit, new Vector3(5, 0, 0), 1);
        Assert.Equal(3 - 2 * unit.Radius, unit.Transform.Position.X, 0.01f);

        other.Transform.Position -= new Vector3(0.5f, 0, 0); // moved by its transform, as remote units are
        // A velocity of zero still makes Move calls, and these push the unit out of the other one:
        // 2.5 - 0.8 = 1.7.
        Walk(unit, default, 0.1f);
        Assert.Equal(2.5f - 2 * unit.Radius, unit.Transform.Position.X, 0.01f);

        other.Enabled = false;
        Walk(unit, new Vector3(5, 0, 0), 1);
        Assert.True(unit.Transform.Position.X > 5);
    }

    [Fact]
    public void AGiantThatLandsOnItPressesItIntoNoWallAndNoGround()
    {
        Ground();
        Box(new Vector3(2, 2, 0), new Vector3(0.4f, 4, 20));
        var unit = Unit(new Vector3(1.3f, 0, 0));
        var giant = Unit(new Vector3(0.7f, 0, 0));
        (giant.Radius, giant.Height, giant.Center) = (2, 4, new Vector3(0, 2, 0));
        Walk(unit, default, 0.1f);
        // The wall's face is at 1.8, so 1.4 is as far as a radius of 0.4 can be pressed; the giant
        // overlaps it from the other side.
        AssertClose(new Vector3(1.4f, 0, 0), unit.Transform.Position, 0.02f);
        Walk(unit, new Vector3(0, 0, 5), 1);
        Assert.True(unit.Transform.Position.Z > 3);
    }

    [Fact]
    public void WhoIsInTheMidstOfACrowdWalksOut()
    {
        Ground();
        var unit = Unit(default);
        for (var i = 0; i < 5; i++)
            Unit(Vector3.Transform(new Vector3(0.3f, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / 5)));
        Walk(unit, new Vector3(5, 0, 0), 1);
        Assert.True(unit.Transform.Position.X > 2);
    }

    [Fact]
    public void ARisingPlatformLiftsItAndALoweredOneTakesItDown()
    {
        var platform = Box(new Vector3(0, -0.25f, 0), new Vector3(3, 0.5f, 3));
        var unit = Unit(default);
        foreach (var speed in new[] { 2f, -2f })
            for (var i = 0; i < 60; i++)
            {
                // The platform moves before the unit does, so each Move has to settle the feet on
                // the new height, whether it went up or down.
                platform.Transform.Position += new Vector3(0, speed / 60, 0);
                Walk(unit, default, 1 / 60f);
                Assert.Equal(platform.Bounds.Max.Y, unit.Transform.Position.Y, 2e-3f);
            }
    }

    [Fact]
    public void ItKicksABallButNotACupboard()
    {
        Ground();
        var ball = Ball(new Vector3(2, 0.3f, 0), 0.3f);
        var cupboard = Box(new Vector3(2, 1, 5), new Vector3(1, 2, 1)).GameObject.AddComponent<Rigidbody>();
        cupboard.Mass = 200;
        var (kicker, pusher) = (Unit(default), Unit(new Vector3(0, 0, 5)));
        for (var i = 0; i < 90; i++)
        {
            // The pusher's walk below steps the host; stepping here too would run two frames for
            // each move.
            Walk(kicker, new Vector3(5, 0, 0), 1 / 60f, step: false);
            Walk(pusher, new Vector3(5, 0, 0), 1 / 60f);
        }
        Assert.True(ball.Velocity.X > 3 && ball.Transform.Position.X > 5);
        Assert.Equal(2, cupboard.Transform.Position.X, 0.05f);
    }

    [Fact]
    public void TwoHundredMovesAllocateNothing()
    {
        Ground();
        for (var i = 0; i < 20; i++)
            Box(new Vector3(i * 2, 0.1f, 0), new Vector3(1, 0.2f, 1));
        var unit = Unit(default);
        // Gives the hits a listener that keeps nothing; Heard would allocate as its list grows.
        unit.GameObject.AddComponent<Deaf>();
        Assert.Equal(
            0,
            Memory.AllocatedBy(() =>
            {
                for (var i = 0; i < 200; i++)
                    unit.Move(new Vector3(0.1f, -0.3f, 0));
            })
        );
    }

    private static CharacterController Unit(Vector3 feet)
    {
        var unit = Place<CharacterController>("unit", feet);
        (unit.Radius, unit.Height, unit.Center) = (0.4f, 1.8f, new Vector3(0, 0.9f, 0));
        return unit;
    }

    private static void Ramp(float angle)
    {
        var ramp = Box(default, new Vector3(12, 1, 8), new Vector3(0, 0, angle));
        // Placed after tilting, since the offset from the upper left edge to the middle must be
        // turned as well. This puts the ramp's lower edge at (2, 0, 0) for any angle.
        ramp.Transform.Position = new Vector3(2, 0, 0) + ramp.Transform.TransformDirection(new Vector3(6, -0.5f, 0));
    }

    /// <summary>Drives it as a motor does: pressed to the ground while it stands there, falling otherwise.</summary>
    private void Walk(CharacterController unit, Vector3 velocity, float seconds, bool step = true)
    {
        // Rounds because a product such as 1 / 60f * 60 need not be a whole number, and cutting it
        // off could lose a frame.
        for (var frames = (int)MathF.Round(seconds * 60); frames > 0; frames--)
        {
            // On the ground it presses down by at least the step height, and by the way covered if
            // that is more, so that it keeps contact downhill and off steps. In the air it sinks
            // by a steady 0.1 a frame.
            var down = unit.IsGrounded ? MathF.Max(unit.StepOffset, velocity.Length() / 60) : 0.1f;
            unit.Move(velocity / 60 - new Vector3(0, down, 0));
            if (step)
                _host.Step();
        }
    }

    private sealed class Heard : Component, IControllerListener
    {
        private readonly List<ControllerHit> _hits = [];

        public void OnControllerHit(in ControllerHit hit) => _hits.Add(hit);

        public ControllerHit[] Take()
        {
            // Copies the hits before clearing, so each call returns only those since the last one.
            ControllerHit[] taken = [.. _hits];
            _hits.Clear();
            return taken;
        }
    }

    private sealed class Deaf : Component, IControllerListener
    {
        public void OnControllerHit(in ControllerHit hit) { }
    }

    private sealed class Near(float within) : IEqualityComparer<Vector3>
    {
        public bool Equals(Vector3 a, Vector3 b) => (a - b).Length() < within;

        /// <summary>
        /// Vectors that count as equal here can differ in their bits, so they must all share one
        /// hash code.
        /// </summary>
        public int GetHashCode(Vector3 value) => 0;
    }
}
