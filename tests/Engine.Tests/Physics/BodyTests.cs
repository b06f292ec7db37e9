/*
 * Drives rigid bodies through whole frames of a private TestHost and checks falling, sleeping,
 * stacking, bouncing, constraints and repeatability. A test builds its scene, gives bodies a
 * velocity or a push, and then steps for a fixed time or until a condition holds. Bounds are wide
 * where friction and contacts decide the outcome, and tight or exact where simple arithmetic gives
 * it. One step is a sixtieth of a second, which is why things moved by hand go by speed / 60 per
 * frame.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using static Hubbub.Engine.Tests.Physics.Things;
using Bounds = Hubbub.Engine.Maths.Bounds;

namespace Hubbub.Engine.Tests.Physics;

public sealed class BodyTests : IDisposable
{
    private readonly TestHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void AFallingBodyComesToRestOnTheGroundAndSleepsUntilItIsTouched()
    {
        var ground = Ground();
        var crate = Box(new Vector3(0, 3, 0), Vector3.One, new Vector3(10, 20, 30)).GameObject.AddComponent<Rigidbody>();
        _host.StepUntil(() => crate.IsAsleep, "the crate rests");
        // Half the crate's height above the ground's top at 0, so it must also have toppled from
        // its tilted start onto a face.
        Assert.Equal(0.5f, crate.Transform.Position.Y, 0.02f);

        // The crate is asleep now, so moving its support has to wake it. The ground's top is then
        // at -5 and the crate comes to rest near -4.5, which is below the -4 waited for.
        ground.Transform.Position -= Vector3.UnitY * 5;
        _host.StepUntil(() => crate.Transform.Position.Y < -4, "the crate falls after the ground");
        _host.StepUntil(() => crate.IsAsleep, "the crate rests again");
        // Removing the support must wake it as well; -20 is far below its last resting place.
        ground.GameObject.Destroy();
        _host.StepUntil(() => crate.Transform.Position.Y < -20, "the crate falls for good");
    }

    [Fact]
    public void ABodyThatIsDestroyedBeforeAStepTouchesNothing()
    {
        Ground();
        var crate = Box(new Vector3(0, 0.5f, 0), Vector3.One).GameObject.AddComponent<Rigidbody>();
        var lid = Box(new Vector3(0, 1.5f, 0), Vector3.One).GameObject.AddComponent<Rigidbody>();
        // Lets crate and lid settle on each other first, so that the crate is destroyed while it
        // is carrying something.
        _host.Step(2);
        crate.GameObject.Destroy(); // it leaves the solver only at the end of the frame
        // The lid started at 1.5 and lies at 0.5 once nothing is left beneath it.
        _host.StepUntil(() => lid.Transform.Position.Y < 0.6f, "the lid lies on the ground");
    }

    [Fact]
    public void ATowerStandsAndABallKnocksItOver()
    {
        Ground();
        var tower = Enumerable
            .Range(0, 5)
            .Select(i => Box(new Vector3(0, 0.5f + i, 0), Vector3.One).GameObject.AddComponent<Rigidbody>())
            .ToArray();
        _host.StepUntil(() => tower.All(block => block.IsAsleep), "the tower stands still");
        AssertClose(new Vector3(0, 4.5f, 0), tower[^1].Transform.Position, 0.08f);

        var ball = Ball(new Vector3(-6, 3, 0));
        ball.Mass = 5;
        ball.AddForce(new Vector3(100, 0, 0), Push.Impulse);
        // 100 / 5 = 20, and the impulse shows in Velocity at once, without a step.
        Assert.Equal(new Vector3(20, 0, 0), ball.Velocity);
        _host.StepUntil(() => tower[^1].Transform.Position.Y < 1.5f, "the top block lies on the ground");
    }

    [Theory]
    [InlineData(5)]
    [InlineData(60)]
    [InlineData(500)]
    public void NoSpeedCarriesABallThroughAThinWallAndItBouncesOff(float speed)
    {
        // The near face is at 9.975, so a ball of radius 0.2 should turn back with its middle near
        // 9.775. At a speed of 500 it covers over 8 units a frame, far more than the wall's 0.05.
        Box(new Vector3(10, 0, 0), new Vector3(0.05f, 20, 20)).Bounciness = 0.5f;
        var ball = Ball(default, 0.2f);
        ball.UseGravity = false;
        ball.Velocity = new Vector3(speed, 0, 0);
        var farthest = 0f;
        _host.StepUntil(
            () =>
            {
                farthest = MathF.Max(farthest, ball.Transform.Position.X);
                return ball.Velocity.X < 0;
            },
            "the ball comes back"
        );
        // The position is only sampled when the condition is evaluated, so a fast ball may be seen
        // well short of the wall; hence the low lower bound.
        Assert.InRange(farthest, 5, 9.9f);
        Assert.InRange(ball.Velocity.X, -speed * 0.55f, -speed * 0.45f);
    }

    [Fact]
    public void ABallRollsOverTheSeamsOfAFloorMadeOfBlocksWithoutAJump()
    {
        var floor = Place<MeshCollider>("floor", default);
        floor.Mesh = CollisionMesh.From(
            Enumerable.Range(0, 40).Select(i => new Bounds(new Vector3(i, -1, -2), new Vector3(i + 1, 0, 2))).ToArray()
        );
        var ball = Ball(new Vector3(2, 0.3f, 0.2f), 0.3f);
        // Gives the ball time to settle, so that the landing does not count as a jump.
        _host.StepSeconds(1);
        ball.Velocity = new Vector3(8, 0, 0);
        // Start beyond the ball's height of about 0.3 on either side, so the first sample replaces
        // both.
        var (lowest, highest) = (1f, 0f);
        _host.StepUntil(
            () =>
            {
                lowest = MathF.Min(lowest, ball.Transform.Position.Y);
                highest = MathF.Max(highest, ball.Transform.Position.Y);
                return ball.Transform.Position.X > 30;
            },
            "the ball has rolled far"
        );
        Assert.InRange(highest - lowest, 0, 0.01f);
        Assert.Equal(0.2f, ball.Transform.Position.Z, 0.05f);
    }

    [Fact]
    public void APlatformTakesThingsAlongAndAMovingWallPushesThem()
    {
        var platform = Box(new Vector3(0, 1, 0), new Vector3(4, 0.5f, 4));
        var crate = Box(new Vector3(0, 1.75f, 0), Vector3.One).GameObject.AddComponent<Rigidbody>();
        _host.StepSeconds(0.5f);
        // 120 frames carry the platform by (4, 1, 0). It is moved through its transform alone, yet
        // the crate must take on the matching velocity of (2, 0.5, 0).
        for (var i = 0; i < 120; i++)
        {
            platform.Transform.Position += new Vector3(2, 0.5f, 0) / 60;
            _host.Step();
        }
        AssertClose(platform.Transform.Position + new Vector3(0, 0.75f, 0), crate.Transform.Position, 0.4f); // it slips until friction has given it the speed
        AssertClose(new Vector3(2, 0.5f, 0), crate.Velocity, 0.05f);

        var wall = Box(crate.Transform.Position - new Vector3(2, 0, 0), new Vector3(0.5f, 2, 2));
        var start = crate.Transform.Position.X;
        for (var i = 0; i < 100; i++)
        {
            wall.Transform.Position += new Vector3(2, 0, 0) / 60;
            _host.Step();
        }
        // The wall travels 100 * 2 / 60 = 3.33 but starts with a gap of 1.25 to the crate, which
        // leaves a push of about 2.08.
        Assert.InRange(crate.Transform.Position.X - start, 1.5f, 3);
    }

    [Fact]
    public void ConstraintsDragAndSwitchesHold()
    {
        var frozen = Ball(new Vector3(0, 5, 0));
        frozen.Constraints = (BodyConstraints)36;
        frozen.AddForce(new Vector3(3, 3, 0), Push.VelocityChange);
        var slowed = Ball(new Vector3(20, 5, 0));
        (slowed.UseGravity, slowed.Drag, slowed.Velocity) = (false, 1, new Vector3(0, 0, 10));
        var kinematic = Ball(new Vector3(40, 5, 0));
        kinematic.IsKinematic = true;
        kinematic.AddForce(new Vector3(0, 100, 0), Push.Impulse);
        var pushed = Ball(new Vector3(60, 5, 0));
        pushed.Mass = 2;
        // The upward part cancels the weight of 2 * 9.81, and 4 / 2 gives an acceleration of 2
        // along z.
        pushed.GameObject.AddComponent<ConstantForce>().Force = new Vector3(0, 2 * 9.81f, 4);

        _host.StepSeconds(1);
        // Of the push by 3 along x and y only x shows after a second; height is held against both
        // the push and gravity.
        AssertClose(new Vector3(3, 5, 0), frozen.Transform.Position, 0.1f);
        // A drag of 1 lets the speed decay as e^-t, so 10 becomes about 3.68 after one second.
        Assert.Equal(10 / MathF.E, slowed.Velocity.Z, 0.1f);
        Assert.Equal(new Vector3(40, 5, 0), kinematic.Transform.Position);
        AssertClose(new Vector3(0, 0, 2), pushed.Velocity, 0.2f);

        kinematic.IsKinematic = false;
        _host.StepSeconds(0.5f);
        // Falling for half a second takes it down by about 1.2. Had the earlier impulse been
        // stored, it would have shot upwards instead.
        Assert.True(kinematic.Transform.Position.Y < 4.5f);
    }

    [Fact]
    public void AnExplosionThrowsNearThingsHarderAndUpwards()
    {
        Ground();
        var near = Ball(new Vector3(1, 0.5f, 0));
        var far = Ball(new Vector3(3, 0.5f, 0));
        var outside = Ball(new Vector3(6, 0.5f, 0));
        foreach (var ball in new[] { near, far, outside })
            ball.AddExplosion(10, new Vector3(0, 0.5f, 0), 5, lift: 3, Push.Impulse);
        Assert.True(near.Velocity.Y > far.Velocity.Y && far.Velocity.Y > 0);
        Assert.Equal(default, outside.Velocity);
    }

    [Fact]
    public void AnOffCentreColliderTurnsAboutItsOwnMiddle()
    {
        var pole = new GameObject();
        pole.Transform.Position = new Vector3(100, 5, 100);
        pole.Transform.LocalScale = new Vector3(2);
        pole.AddComponent<BoxCollider>().Center = new Vector3(0, 1, 0);
        var body = pole.AddComponent<Rigidbody>();
        (body.UseGravity, body.AngularDrag, body.AngularVelocity) = (false, 0, new Vector3(0, 0, MathF.PI));
        _host.StepSeconds(1);
        // The scale of 2 puts the collider's middle at y = 7, two above the transform. Half a turn
        // about it swings the transform from 5 up to 9.
        AssertClose(new Vector3(100, 9, 100), pole.Transform.Position, 0.15f);
    }

    [Fact]
    public void TheSameWorldMovesTheSameWayTwiceWhileAnotherOneRuns()
    {
        using var other = new TestHost();
        Vector3[] Run(TestHost host, bool shared)
        {
            // Makes this host the current one, so that Ground and Ball build their objects in it
            // and not in _host.
            using (host.Host.Enter())
            {
                Ground();
                var balls = Enumerable.Range(0, 20).Select(i => Ball(new Vector3(i % 3 * 0.3f, 1 + i, i % 4 * 0.2f))).ToArray();
                for (var i = 0; i < 200; i++)
                {
                    host.Step();
                    if (shared)
                        _host.Step();
                }
                return balls.Select(ball => ball.Transform.Position).ToArray();
            }
        }
        using var alone = new TestHost();
        // Compared without tolerance: stepping _host in between must not change a single bit of
        // the other world's result.
        Assert.Equal(Run(alone, shared: false), Run(other, shared: true));
    }
}
