/*
 * Checks that running straight ahead brings a player up the temple, and that height there is
 * counted as the player would expect. Two tests go through the countdown with the whole row of
 * players; the others enter a match directly. StandAlone stops the time and hides the other units,
 * after which RunUp can put the one player at place after place and compare the height reached
 * with Top. It has to come after the match has begun where the starting places of others are
 * needed, since it switches those units off.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Physics;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A newcomer's first move is to run ahead.</summary>
public sealed class StairsTests : MatchWorld
{
    /// <summary>
    /// Feet above this height are up: the runs must get beyond it, and the grid test keeps only the
    /// positions beyond it.
    /// </summary>
    private const float Top = 2.2f;

    [Fact]
    public void NobodyHasAHeadStart()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        Preview.Server.IsClockStopped = false;
        Preview.Server.StartMatch();
        Preview.Test.StepUntil(() => Room.state == Room.State.FINAL_READY && Scene.myPlayerUnit != null, "the countdown ran");
        Wait(0.5f);
        var start = Me.position;
        // The key goes down before the start and stays down, so the same press is held back at
        // first and then carries the player 2 to 10 within a second.
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Preview.Test.StepUntil(() => Room.isPlaying, "the match had begun");
        Assert.InRange(Vector3.Distance(start, Me.position), 0, 0.3f);
        Wait(1);
        Assert.InRange(Vector3.Distance(start, Me.position), 2, 10);
    }

    [Fact]
    public void WhoRunsAheadFromAnyPlaceInTheRowGetsUpTheTemple()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        Preview.Server.IsClockStopped = false;
        Preview.Server.StartMatch();
        Preview.Test.StepUntil(() => Room.state == Room.State.FINAL_READY && Scene.myPlayerUnit != null, "everybody had a place");
        Wait(0.5f);
        var runners = Scene.units.Where(static unit => unit.tunit.playerID != 0).ToArray();
        // Noted while everybody still stands in the row, because the runs below repeat them one
        // after another with a single player.
        var starts = Array.ConvertAll(runners, static unit => (Position: unit.position, Facing: unit.Transform.Forward));
        Assert.True(starts.Length >= 8);
        Preview.Test.StepUntil(() => Room.isPlaying, "the match had begun");
        StandAlone();

        foreach (var (position, facing) in starts)
            RunUp(position, facing, () => Wait(2.5f));
    }

    /// <summary>Players who were pushed off used to jump in vain in the nooks between the stairs and the columns.</summary>
    [Fact]
    public void WhoRunsAndJumpsAtTheFootOfTheTempleGetsUpThere()
    {
        Enter(RoomMode.TEMPLE);
        StandAlone();
        // Nine places from -5.6 to 5.6; the bound of 5.7 keeps the last one in despite rounding in
        // the sum.
        for (var x = -5.6f; x < 5.7f; x += 1.4f)
            RunUp(new Vector3(x, 0, 12), -Vector3.UnitZ, Jump);

        void Jump()
        {
            // Five leaps of 0.7 seconds each, while RunUp holds the key for running: 3.5 seconds
            // to get up.
            for (var jump = 0; jump < 5; jump++)
            {
                Preview.Host.Input.Post(InputEvent.KeyDown(Key.Space));
                Wait(0.1f);
                Preview.Host.Input.Post(InputEvent.KeyUp(Key.Space));
                Wait(0.6f);
            }
        }
    }

    /// <summary>On the rim, with the feet beside it, and on the blocks beside the stairs players used to believe that they were up.</summary>
    [Fact]
    public void WhoeverStandsAsHighAsTheTopOfTheTempleCounts()
    {
        const float Farthest = 8.6f,
            Grid = 0.2f,
            Above = 2.9f;
        Enter(RoomMode.TEMPLE);
        StandAlone();
        var body = Me.GetComponent<CharacterController>()!;
        var positions = new List<Vector3>();
        for (var x = -Farthest; x < Farthest; x += Grid)
        for (var z = -Farthest; z < Farthest; z += Grid)
        {
            Me.Transform.Position = new Vector3(x, Above, z);
            // Lowers the body in 15 small moves, 3 in all, so that it comes to rest on whatever
            // lies below instead of being set there. From 2.9 this reaches the ground at 0 where
            // nothing is in the way.
            for (var fall = 0f; fall < Above; fall += Grid)
                body.Move(-Vector3.UnitY * Grid);
            if (Me.position.Y > Top)
                positions.Add(Me.position);
        }
        // Without this the next check would pass on an empty list.
        Assert.NotEmpty(positions);
        Assert.DoesNotContain(positions, static position => !PushStats.CountsAt(position));
    }

    private void StandAlone()
    {
        Preview.IsTimeStopped = true;
        // The copy keeps the loop independent of changes to the scene's units while they are
        // switched off.
        foreach (var other in Scene.units.Where(unit => unit != Me).ToArray())
            other.GameObject.SetActive(false);
    }

    private void RunUp(Vector3 position, Vector3 facing, Action meanwhile)
    {
        // Each run begins from a cleared state, with the camera turned the way the player faces,
        // since the key for running follows the camera.
        Me.ClearState(position, facing);
        Scene.observeCamera.SetDirectionView(facing);
        Wait(0.2f);
        Preview.Host.Input.Post(InputEvent.KeyDown(Key.W));
        meanwhile();
        Preview.Host.Input.Post(InputEvent.KeyUp(Key.W));
        Assert.True(Me.position.Y > Top, $"From {position} one gets to {Me.position}.");
    }
}
