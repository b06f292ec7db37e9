/*
 * Drives a player by held keys through small scenes of boxes, ladders and moving ground, and
 * checks where his motor has taken him. He starts at z 8, and W moves him toward -z, so a smaller
 * z means farther ahead. Things are created while the host is entered, and the steps come after
 * that block has ended. Tests with a frame rate go through Step, which covers the same time in
 * more and shorter frames, so that a result depending on the frame rate shows up.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

public sealed class MotorTests : IDisposable
{
    private readonly YardWorld _world = new(Human(0, 8));

    public void Dispose() => _world.Dispose();

    private YardClient Me => _world.Me;
    private CharacterMotor Motor => Me.Unit.starter.motor;

    [Theory]
    [InlineData(0.02f, 0.7f, 1)]
    [InlineData(1, 1, 2.2f)] // held longer it goes higher
    public void TheLongerTheButtonIsHeldTheHigherTheJump(float seconds, float lowest, float highest)
    {
        var top = 0f;
        Me.Hold(Key.Space);
        for (var passed = 0f; passed < 1.2f; passed += 1 / 60f)
        {
            // With 0.02 seconds the key is down for two steps, at 0 and 0.0167, and released
            // before the third at 0.0333.
            if (passed >= seconds)
                Me.LetGo(Key.Space);
            Me.Host.Step();
            top = Math.Max(top, Me.Unit.position.Y);
            // The first 0.3 seconds are left out, as a player who has not yet left the ground
            // would end the loop at once. Ending at the landing keeps a key that is still held
            // from adding a second jump to the measure.
            if (passed > 0.3f && Motor.grounded)
                break;
        }
        Assert.InRange(top, lowest, highest);
    }

    [Fact]
    public void TheCameraStaysBehindAPlayerWhoJumps()
    {
        Me.Hold(Key.Space);
        for (var frame = 0; frame < 60; frame++)
        {
            Me.Host.Step();
            Assert.InRange(Me.Yard.orbit.Transform.Position.Z - Me.Unit.position.Z, 6, 7);
        }
    }

    [Fact]
    public void WhoStandsWhereAThingAppearsCanWalkOutOfItOnce()
    {
        using (Me.Host.Host.Enter())
        {
            var thing = new GameObject("thing");
            thing.Transform.Position = Me.Unit.position + new Vector3(0, 1, 0);
            // The box reaches from z 7 to 9 and from the player's feet to 2 above them, so he
            // starts in the middle of it.
            thing.AddComponent<BoxCollider>().Size = new Vector3(8, 2, 2);
            thing.AddComponent<IgnoreFirstOverlapBox>();
        }
        var start = Me.Unit.position.Z;
        Me.Hold(Key.W);
        Me.Host.StepUntil(() => Me.Unit.position.Z < start - 2, "the player was out", 2);
        Me.LetGo(Key.W);
        Me.Host.StepSeconds(0.5f);
        Me.Hold(Key.S);
        Me.Host.StepSeconds(1);
        // His first way out led past z 6. Coming back for a second he must be stopped by the face
        // at z 7, which is start - 1.
        Assert.True(Me.Unit.position.Z < start - 1, "The player walked into it.");
    }

    [Theory]
    [InlineData(60), InlineData(240)]
    public void OnALadderAPushAheadLeadsUpAndWithoutOneAPlayerStays(int framesASecond)
    {
        using (Me.Host.Host.Enter())
        {
            var ladder = new GameObject("ladder");
            ladder.Transform.Position = Me.Unit.position + new Vector3(0, 3, 0);
            (ladder.AddComponent<BoxCollider>().Size, ladder.GetComponent<BoxCollider>()!.IsTrigger) = (new Vector3(6), true);
            ladder.AddComponent<Ladder>();
        }
        Me.Hold(Key.W);
        Step(framesASecond, 0.5f);
        Me.LetGo(Key.W);
        // A moment without the key lets the climb end before the height is taken as the mark for
        // staying.
        Step(framesASecond, 0.05f);
        var height = Me.Unit.position.Y;
        // Half a second of pushing gives half of climbSpeed; the tolerance of 0.2 leaves room for
        // starting and stopping.
        Assert.Equal(Me.Unit.resUnit.climbSpeed / 2, height, 0.2f);
        Step(framesASecond, 0.5f);
        Assert.Equal(height, Me.Unit.position.Y, 0.01f);
    }

    [Theory]
    [InlineData(60), InlineData(240)]
    public void TheSlideIsClimbedByItsLadderAndLeadsDownByItself(int framesASecond)
    {
        using (Me.Host.Host.Enter())
        {
            var slide = Template.Create<Component>("Prefabs/Field/Slide").GameObject;
            slide.Transform.Position = new Vector3(0, 0, 5);
            slide.Transform.Rotation = Rotation.FromEuler(0, 180, 0);
            slide.GetComponentInChildren<BlockModel>()!.GameObject.AddComponent<MeshCollider>();
        }
        Me.Hold(Key.W);
        // Ends as soon as he slides, or after three seconds. A player who never got up would still
        // be at height 0 and fail the range below.
        for (var frame = 0; frame < 3 * framesASecond && !Motor.IsSliding(); frame++)
            Me.Host.StepFrame(1f / framesASecond);
        Me.LetGo(Key.W);
        Assert.InRange(Me.Unit.position.Y, 1, 1.7f);
        Step(framesASecond, 1);
        Assert.Equal(0, Me.Unit.position.Y, 0.01f);
        // No key is held by now, so only the slide can have brought him past its own place at z 5
        // to the other side.
        Assert.True(Me.Unit.position.Z < 3);
    }

    [Fact]
    public void AFasterScreenDoesNotHoldAPlayerWhoRunsAlongAWall()
    {
        using (Me.Host.Host.Enter())
        {
            var wall = new GameObject("wall");
            wall.Transform.Position = new Vector3(0, 1, 4);
            // Turned by 40 degrees, the wall turns a run straight ahead into a way along +x, which
            // is what RunAlong measures.
            wall.Transform.Rotation = Rotation.FromEuler(0, 40, 0);
            wall.AddComponent<BoxCollider>().Size = new Vector3(12, 3, 0.5f);
        }
        Me.Hold(Key.W);
        // ToArray makes both runs happen here, one after the other, with W held throughout.
        var ways = new[] { 60, 240 }.Select(RunAlong).ToArray();
        Assert.True(ways[0] > 0.3f);
        Assert.Equal(ways[0], ways[1], 0.15f);

        float RunAlong(int framesASecond)
        {
            // Both runs begin at x 0, so the x returned is the way covered along the wall in 72 or
            // 288 frames.
            Me.PutAt(new Vector3(0, 0, 8));
            Step(framesASecond, 1.2f);
            return Me.Unit.position.X;
        }
    }

    [Fact]
    public void OverAnEdgeAPlayerDropsRatherThanSailsOn()
    {
        Me.PutAt(new Vector3(-6.6f, 2.2f, 0.4f)); // above a step of the jump course
        // The height tells the step from the ground: a player who missed it would be grounded near
        // 0 and never fulfil this.
        Me.Host.StepUntil(() => Motor.grounded && Me.Unit.position.Y > 1.5f, "the player stood on it");
        Me.Hold(Key.W);
        Me.Host.StepUntil(() => !Motor.grounded, "the player ran over its edge");
        var edge = Me.Unit.position.Z;
        Me.Host.StepUntil(() => Motor.grounded, "the player landed");
        // W stays down during the fall, so the range bounds how far the run carries him through
        // the air.
        Assert.InRange(edge - Me.Unit.position.Z, 0.5f, 1.5f);
    }

    [Fact]
    public void AFrozenUnitStaysAndAPushedOneGoesWhereItIsPushed()
    {
        Motor.DisableMove(0.3f);
        Me.Hold(Key.W);
        Me.Host.StepSeconds(0.25f);
        // The key has been down for 0.25 of the 0.3 seconds of the freeze. The next 0.4 seconds
        // reach beyond its end, and the same key then moves him.
        Assert.Equal(8, Me.Unit.position.Z, 0.01f);
        Me.Host.StepSeconds(0.4f);
        Assert.True(Me.Unit.position.Z < 7.5f);

        var start = Me.Unit.position;
        Motor.Knockback3D(new Vector3(1, 0, 0), 0.2f); // added in each of 12 frames, of which the feet brake a half
        Me.Host.StepSeconds(0.2f);
        Assert.InRange(Motor.movement.velocity.X, 6, 9);
        Assert.InRange(Me.Unit.position.X - start.X, 0.6f, 1.2f);
        // W is still held while he is pushed aside, hence the wide tolerance along z.
        Assert.Equal(start.Z, Me.Unit.position.Z, 0.6f);
    }

    [Fact]
    public void APlayerWhoFellOnACarouselIsNotCarriedAwayAfterTheRescue()
    {
        using (Me.Host.Host.Enter())
        {
            var carousel = new GameObject("carousel");
            carousel.Transform.Position = Me.Unit.position - new Vector3(3, 0.9f, 0);
            // The turn lays the box flat, 2 thick, so its top is 0.1 above the feet. Its centre is
            // 3 to the side, because at the centre a spin would carry the player nowhere.
            carousel.Transform.LocalEuler = new Vector3(-90, 0, 0);
            carousel.AddComponent<BoxCollider>().Size = new Vector3(10, 10, 2);
            carousel.AddComponent<ObstacleSpin>().speed = 0.5f;
        }
        var start = Me.Unit.position;
        Me.Host.StepSeconds(0.5f);
        // Proves that the carousel did carry him; otherwise the last check would pass without
        // testing anything.
        Assert.NotInRange(Vector3.Distance(Me.Unit.position, start), 0, 0.5f);
        SetDead(true);
        Me.Host.StepSeconds(3);
        (Me.Unit.tunit.posX, Me.Unit.tunit.posY, Me.Unit.tunit.posZ) = (6, 0, 8);
        SetDead(false);
        Me.Host.StepSeconds(0.5f);
        Assert.True(Vector3.Distance(Me.Unit.position, new Vector3(6, 0, 8)) < 0.2f, $"{Me.Unit.position}");

        void SetDead(bool isDead)
        {
            Me.Unit.tunit.dead = isDead;
            // The place in tunit is imposed only when he comes back to life, not when he dies.
            Me.Unit.HandleTUnit(Me.Unit.tunit, fixPosition: !isDead);
        }
    }

    private void Step(int framesASecond, float seconds)
    {
        // A product that is not whole rounds up to one more frame.
        for (var frame = 0; frame < seconds * framesASecond; frame++)
            Me.Host.StepFrame(1f / framesASecond);
    }
}
