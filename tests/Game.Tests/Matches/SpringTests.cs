/*
 * Plays springs in a real match world: the player is dropped or run onto a zone, the server
 * answers with a push, and the height reached is checked. DropOn finds the zone through Find and
 * waits for the first push; BeginCourse only enters the course and finds its spring. RunUntil
 * drives the frames at a chosen rate, so the same flight can be compared at 30, 60 and 144 frames
 * a second. The server's clock must run for this, which Find sees to; a test that does not call
 * Find starts it by itself if it needs it.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A spring is a zone of the map; the push comes from the server.</summary>
public sealed class SpringTests : MatchWorld
{
    private const int SpringSoles = 14;

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void TheCoursesSpringCarriesAPlayerToTheStageAbove(int rate)
    {
        Enter(RoomMode.JUMP);
        Wait(2); // the field is loaded anew when the race begins
        var spring = DropOn("spring_high", rate);
        Scene.observeCamera.SetDirectionView(spring.Forward);
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        // Passing the spring by 2 comes first, since a check for the ground alone could be met
        // before the flight.
        RunUntil(() => Me.position.Z > spring.Position.Z + 2, rate);
        RunUntil(() => Me.starter.motor.grounded, rate);
        Assert.Equal(spring.Position.Y + 4.2f, Me.position.Y, 0.2f);
    }

    /// <summary>So one gets from each other step to the next.</summary>
    [Fact]
    public void ALeapOntoTheCoursesSpringDoesNotFlyPastIt()
    {
        var spring = BeginCourse();
        Me.position = spring.Position + new Vector3(0, 0.3f, -3);
        Scene.observeCamera.SetDirectionView(Vector3.UnitZ);
        // The player stands before running, so the leap at 1.6 before the spring starts from the
        // ground.
        RunUntil(() => Me.starter.motor.grounded, rate: 60);
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        RunUntil(() => Me.position.Z > spring.Position.Z - 1.6f, rate: 60);
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.Space));
        // Both must hold in the same frame: the player is still grounded when the key is posted,
        // but not yet beyond the spring.
        RunUntil(() => Me.position.Z > spring.Position.Z + 2 && Me.starter.motor.grounded, rate: 60);
        Assert.Equal(spring.Position.Y + 4.2f, Me.position.Y, 0.2f);
    }

    /// <summary>After long in the air the client keeps the speed of each push, and the player would fly off into the sky.</summary>
    [Fact]
    public void OnASlowMachineWhoLeapsOntoASpringStaysInSight()
    {
        var spring = BeginCourse();
        Scene.observeCamera.SetDirectionView(Vector3.UnitZ);
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        // The fixed seed gives the same uneven frames in each run, so a failure can be repeated.
        var random = new Random(1);
        for (var leap = 0; leap < 12; leap++)
        {
            // Each leap starts 0.1 nearer, from 3 before the spring down to 1.9, so that the
            // landing meets it at different moments.
            Me.position = spring.Position + new Vector3(0, 0.3f, -3 + leap * 0.1f);
            for (var seconds = 0f; seconds < 2 && Me.position.Z < spring.Position.Z + 2; )
            {
                // The key is held for 0.5 of each 0.8 seconds and let go for the rest, which gives
                // repeated leaps instead of one long press.
                Preview.Host.Input.Post(seconds % 0.8f < 0.5f ? InputEvent.KeyDown(Key.Space) : InputEvent.KeyUp(Key.Space));
                // Frames last from 0.06 to just under 0.14 seconds, about 7 to 17 a second.
                var frame = 0.06f + 0.08f * random.NextSingle();
                Preview.Test.StepFrame(frame);
                seconds += frame;
                Assert.InRange(Me.position.Y - spring.Position.Y, -2, 17);
            }
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void TheSquaresSpringThrowsAPlayerAboveTheFirstStep(int rate)
    {
        Enter(RoomMode.TOWN);
        DropOn("spring", rate);
        RunUntil(() => Me.position.Y > 2.2f, rate);
        // The speed turns negative just after the peak, so the height read next is close to the
        // highest point.
        RunUntil(() => Me.starter.motor.OjectVelocity.Y < 0, rate);
        Assert.InRange(Me.position.Y, 2.2f, 4);
    }

    [Fact]
    public void WhoWasNotLiftedIsThrownALittleLater()
    {
        Enter(RoomMode.TOWN);
        DropOn("spring", rate: 60);
        // DropOn has waited for this push; without it, the player needs another one to get above
        // 2.2.
        Me.starter.motor.knockbacked3D = null; // as when the next push comes in the same frame
        RunUntil(() => Me.position.Y > 2.2f, rate: 60);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void SpringSolesDoubleAJump(int rate)
    {
        Enter(RoomMode.TOWN);
        // No zone is looked up here, so the clock has to be started before the skill is used.
        Preview.Server.IsClockStopped = false;
        Me.UseSkill(SpringSoles);
        RunUntil(() => Me.HasBuffByTag(Tag.JUMP_TRIGGER), rate);
        // Taken before the leap, because the result is the height gained and not the height on the
        // map.
        var ground = Me.position.Y;
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.Space));
        RunUntil(() => !Me.starter.motor.grounded, rate);
        Preview.Host.Input.Post(InputEvent.KeyUp(Key.Space));
        RunUntil(() => Me.starter.motor.OjectVelocity.Y < 0, rate);
        Assert.InRange(Me.position.Y - ground, 2.6f, 3.4f);
    }

    [Fact]
    public void TheClansSpringThrowsAPlayerOntoItsRoof()
    {
        Enter(RoomMode.CLAN_HOME);
        var spring = DropOn("spring_high", rate: 60);
        Scene.observeCamera.SetDirectionView(-Vector3.UnitZ);
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        RunUntil(() => Me.position.Z < spring.Position.Z - 2, rate: 60);
        RunUntil(() => Me.starter.motor.grounded, rate: 60);
        Assert.InRange(Me.position.Y, 6.4f, 9);
    }

    [Fact]
    public void WhoFliesAboutAnOwnMapIsNotPushed()
    {
        Enter(RoomMode.CUSTOM);
        var height = Me.position.Y;
        // The touch is sent by hand, without any zone, so that only the server's answer is tested;
        // the second that follows gives a push time to arrive.
        EdgeClient.Get().SendPacket(new ObjectTouched { name = "spring" });
        Wait(1);
        Assert.Equal(height, Me.position.Y, 0.1f);
    }

    /// <returns>The course's own spring.</returns>
    private Engine.Objects.Transform BeginCourse()
    {
        Enter(RoomMode.JUMP);
        Wait(2); // the field is loaded anew when the race begins
        return Find("spring_high");
    }

    private Engine.Objects.Transform Find(string key)
    {
        // Also starts the server's clock, on which the callers rely. A key that no zone has makes
        // First throw.
        Preview.Server.IsClockStopped = false;
        return Preview.Host.Objects.FindAll<EnterTrigger>().First(zone => zone.key == key).Transform;
    }

    /// <summary>Lets the player fall on it as after a jump, and waits for the first push.</summary>
    private Engine.Objects.Transform DropOn(string key, int rate)
    {
        var spring = Find(key);
        Me.position = spring.Position + Vector3.UnitY * 2;
        RunUntil(() => Me.starter.motor.knockbacked3D != null, rate);
        return spring;
    }

    private void RunUntil(Func<bool> condition, int rate)
    {
        // The condition is tested before each frame, so one that already holds costs no time. The
        // limit is three seconds of play whatever the rate: 90 frames at 30, 432 at 144.
        for (var frames = 0; !condition(); frames++)
        {
            Assert.True(frames < 3 * rate, $"The player is still at {Me.position}.");
            Preview.Test.StepFrame(1f / rate);
        }
    }
}
