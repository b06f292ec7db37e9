/*
 * Plays with simulated keys and checks the leaps and the platforms, mostly on the course of
 * RoomMode.JUMP. In the full run, the test works out per frame which step comes next, Approach
 * turns the camera towards it and sets W and Space, and Preview.Test.Step then moves the world on.
 * GroundAt tells what lies under a point, and Hold posts an input event only when a key has to
 * change.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Bots fly over a course by themselves. Only somebody who jumps like a player shows that no gap is too wide.</summary>
public sealed class RaceTests : MatchWorld
{
    /// <summary>
    /// 10,200 frames, or 170 seconds at 60 frames a second.
    /// </summary>
    private const int MaxFrames = 60 * 170;

    /// <summary>Blocks a second, which only a spring gives.</summary>
    private const float Flung = 10;

    [Fact]
    public void TheCourseCanBeFinishedWithTheKeys()
    {
        Enter(RoomMode.JUMP);
        Preview.Server.IsClockStopped = false;
        Wait(3);
        Assert.Equal(0, Me.position.X, 0.1f); // right before the first step
        // The index in this list serves as the order of the course: units by id, and within a unit
        // the order in which its parts are found.
        var steps = Scene
            .units.OrderBy(unit => unit.tunit.id)
            .SelectMany(unit => unit.GameObject.GetComponentsInChildren<Transform>())
            .Where(part => part.GameObject.Name == "step")
            .ToList();
        var next = 0;
        var farthest = 0;
        for (var frame = 0; !HasArrived(); frame++)
        {
            Assert.True(frame < MaxFrames, $"The player got no farther than step {farthest} of {steps.Count}.");
            // Standing on step 4 makes step 5 the aim; on the last step the aim stays there.
            // FindIndex gives -1 for ground that is no step, so the aim falls back to step 0,
            // while farthest keeps the best for the message.
            if (Me.starter.motor.grounded && GroundAt(Me.position) is { } ground)
                next = Math.Min(steps.FindIndex(step => step == ground || step == ground.Parent) + 1, steps.Count - 1);
            // Who is flung up close to his aim has used that step, even if no frame saw him
            // grounded on it.
            if (Me.starter.motor.movement.velocity.Y > Flung && Vector3.Distance(steps[next].Position, Me.position) < 2)
                next++;
            farthest = Math.Max(farthest, next);
            Approach(steps[next].Position);
            Preview.Test.Step();
        }
    }

    [Fact]
    public void TheCourseStandsThereAlsoBetweenTwoRaces()
    {
        Enter(RoomMode.JUMP);
        var before = PlacesOfPieces();
        Preview.PlayToTheResult();
        Popup_GameResult.Open!.OnOK();
        Preview.Test.StepUntil(() => Room.isIdle, "the player was back in the waiting room");
        Wait(1);
        Assert.Equal(before, PlacesOfPieces());

        static Vector3[] PlacesOfPieces() =>
            [
                .. Scene
                    .units.Where(static unit => unit.unitSkin is UnitSkinPatternObject)
                    .Select(static unit => unit.unitSkin!.Transform.Position),
            ];
    }

    /// <summary>On a course a leap on landing would come too soon. Elsewhere it gets one up a row of blocks.</summary>
    [Theory]
    [InlineData(RoomMode.JUMP, 1)]
    [InlineData(RoomMode.TOWN, 2)]
    public void AHeldKeyIsOneLeapOnACourse(int mode, int leaps)
    {
        Enter(mode);
        Wait(2);
        var count = 0;
        Me.starter.motor.Jumped.Add(() => count++);
        Hold(Key.Space, true);
        // The key is still held at the landing. The 0.3 seconds after it show whether a second
        // leap follows: none in JUMP, one in TOWN.
        Preview.Test.StepUntil(() => count == 1 && Me.starter.motor.grounded, "the player had landed");
        Wait(0.3f);
        Assert.Equal(leaps, count);

        Hold(Key.Space, false);
        Preview.Test.StepUntil(() => Me.starter.motor.grounded, "the player stood");
        Wait(0.1f);
        Hold(Key.Space, true);
        Wait(0.1f);
        Assert.Equal(leaps + 1, count);
    }

    [Fact]
    public void WhoFallsStillSeesThePlatforms()
    {
        Enter(RoomMode.JUMP);
        Wait(2);
        var height = Me.position.Y;
        // ToList fixes the set of models that are enabled now. A lazy query would filter by
        // Enabled again at the end and leave out those that had vanished.
        var pieces = Scene
            .units.Where(static unit => unit.unitSkin is UnitSkinPatternObject)
            .SelectMany(static unit => unit.GameObject.GetComponentsInChildren<BlockModel>())
            .Where(static model => model.Enabled)
            .ToList();
        Hold(Key.W, true);
        Preview.Test.StepUntil(() => Me.position.Y < height - 7, "the player fell");
        Preview.Test.StepUntil(() => Me.position.Y > height - 1, "the player was carried back");
        Assert.All(pieces, static piece => Assert.True(piece.Enabled));
    }

    /// <summary>
    /// The ray starts 0.3 above the position and is 0.8 long, so it finds ground down to 0.5 below
    /// it.
    /// </summary>
    private static Transform? GroundAt(Vector3 position) =>
        PhysicsWorld.Current.Raycast(position + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.8f, out var hit, GameLayers.Ground)
            ? hit.Collider.Transform
            : null;

    private static bool HasArrived() => ((ModeManagerJump)Room.modeManager).GetPlayerRank(Room.myTRoomPlayer.id) != "-";

    /// <summary>Runs at it, and jumps at the edge.</summary>
    private void Approach(Vector3 aim)
    {
        var way = (aim - Me.position) with { Y = 0 };
        Scene.observeCamera.SetDirectionView(way);
        Hold(Key.W, way.Length() > 0.3f);
        // On the ground he leaps when nothing lies 0.4 ahead. In the air Space is let go within 2
        // of the aim, since on a course a key still held at the landing gives no further leap.
        Hold(Key.Space, Me.starter.motor.grounded ? GroundAt(Me.position + Vector3.Normalize(way) * 0.4f) == null : way.Length() > 2);
    }

    private void Hold(Key key, bool isHeld)
    {
        if (Preview.Host.Input.IsHeld(key) != isHeld)
            Preview.Host.Input.Post(isHeld ? InputEvent.KeyDown(key) : InputEvent.KeyUp(key));
    }
}
