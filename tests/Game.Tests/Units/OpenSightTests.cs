/*
 * Renders real pictures of 640 by 360 offscreen and judges by the colour of single pixels what
 * hides the player and what does not. A test sets up a match or a player-made game, places the
 * player and the camera, steps until the view has settled, projects a point of the world onto the
 * screen and reads the pixel there. The long wall test builds on one terrain step by step, so its
 * checks depend on their order.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Rendering;
using Hubbub.Workshop;
using SkiaSharp;

namespace Hubbub.Game.Tests.Units;

/// <summary>In pictures of a match on a map that players have built, where a blue wall is put up beside the player.</summary>
[Collection("Graphics")]
public sealed class OpenSightTests
{
    /// <summary>
    /// The height of the player's feet and also the row of the wall's lowest blocks; the beam and
    /// the roof are counted up from it.
    /// </summary>
    private const int Ground = 2;
    private const float Frame = 1 / 30f;

    private static readonly Vector3 Position = new(24.5f, Ground, 23.5f);

    [Fact]
    public void TheTempleStaysWholeForWhoStandsOnItsSteps()
    {
        using var preview = new Preview(new HostOptions { Display = new OffscreenDisplay(new Size(640, 360)) });
        preview.EnterMatch(new RoomChoice(RoomMode.TEMPLE, IsWaiting: true));
        MyPlayerUnit.Get()!.ClearState(new Vector3(4.5f, 0.9f, 8.3f), -Vector3.UnitZ);
        var camera = Match.Scene!.observeCamera!;
        camera.SetView(180, 30);
        preview.Test.StepSeconds(1);

        using var picture = SKBitmap.FromImage(preview.Host.Renderer.CapturePicture());
        var point = camera.camera!.WorldToScreen(new Vector3(1, 2.5f, 3));
        // Screen places count y from the bottom and bitmaps from the top, so y is turned over
        // before the pixel is read.
        var color = picture.GetPixel((int)point.X, picture.Height - (int)point.Y);
        Assert.True(color.Blue > 140, $"{color}"); // its floor is light, and what is below it is brown
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(90, 1)] // between him and the camera
    public void APictureThatAScriptHangsOnThePlayerShowsFromAnySide(float heading, float aside)
    {
        using var preview = new Preview(new HostOptions { Display = new OffscreenDisplay(new Size(640, 360)) });
        preview.EnterPlayerGame("Melon Island");
        // The id of the player's unit goes into the script, which hangs the picture on him by it.
        var (me, scripts) = (Scene_World.Get()!.myPlayerUnit, MyPlayingGame.Get()!.scriptManager);
        scripts.DoString($"Sprite('Pictures/Plate.png', Rect(0, 0, 1.8, 0.5)).AttachToUnitID(Point({aside}, -1), {me.tunit.id})");
        me.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(heading));
        preview.Host.Step(Frame);
        preview.Host.Step(Frame);

        using var picture = SKBitmap.FromImage(preview.Host.Renderer.CapturePicture());
        var camera = Scene_World.Get()!.tpsCamera;
        // Single also demands that the script made exactly one such sprite.
        var plate = preview.Host.Objects.FindAll<SpriteRenderer>().Single(sprite => sprite.Name == nameof(ScriptSprite)).Transform.Position;
        // Looks 0.8 to the right of the plate's own position as the camera sees it, so the same
        // spot on screen is meant whichever way the player is turned.
        var point = camera.WorldToScreen(plate + 0.8f * camera.Transform.Right);
        var color = picture.GetPixel((int)point.X, picture.Height - (int)point.Y);
        Assert.True(color.Green < 90, $"{color}"); // it is dark, and the sky and the grass are not
    }

    [Fact]
    public void AWallBeforeThePlayerIsGoneAndOneBehindHimStays()
    {
        using var preview = new Preview(new HostOptions { Display = new OffscreenDisplay(new Size(640, 360)) });
        preview.EnterMatch(new RoomChoice(Map: "sample1", IsWaiting: true));
        preview.IsTimeStopped = true;
        var terrain = preview.Host.Objects.FindFirst<WorldTerrain>()!;
        var blue = terrain.blockSet.GetBlocks("Blue").Single();
        // Seven blocks wide and two high, centred on the player's x and on the -z side of him. It
        // is put up locally, without sending packets.
        for (var x = 21; x <= 27; x++)
        for (var y = 0; y < 2; y++)
            terrain.PutBlock(new BlockData(blue), new Vector3i(x, Ground + y, 22), sendPacket: false);

        Assert.Equal("player, player, player", Look(heading: 0, height: 1)); // it stands before the player
        Assert.Equal("player, player, player", Look(heading: 0, height: 0.4f, isDown: true));
        Assert.Equal("wall, player, wall", Look(heading: 180, height: 1)); // and behind

        // The words are not needed here. The call brings back the state in which the wall is
        // hidden, from which the fade below is timed.
        Look(heading: 0, height: 1);
        Match.Scene!.observeCamera!.SetView(120, pitch: 12);
        var frames = 0;
        // The first step counts as 0, so the lower bound asks for at least two more frames, which
        // rules out a sudden return. A wall that never came back would stop at 100 frames, or 3.3
        // seconds, and fail the range.
        do preview.Host.Step(Frame);
        while (!IsWall(new Vector3(-2.5f, 1.9f, -0.5f)) && ++frames < 100);
        Assert.InRange(frames * Frame, 0.05f, 0.4f); // beside the way it fades in again

        for (var x = 21; x <= 27; x++)
            terrain.PutBlock(new BlockData(blue), new Vector3i(x, Ground + 2, 23), sendPacket: false); // a beam right over the player
        // The beam must not press the camera close to the player from any of four sides; under the
        // roof, which is added to wall and beam, a shorter distance is allowed.
        Assert.All([0, 45, 90, 180], heading => Assert.True(DistanceOfView(heading) > 4, $"Under a beam, {heading} degrees"));
        for (var x = 20; x <= 28; x++)
        for (var z = 20; z <= 28; z++)
            terrain.PutBlock(new BlockData(blue), new Vector3i(x, Ground + 3, z), sendPacket: false); // a roof
        Assert.All([0, 45, 90, 180], heading => Assert.True(DistanceOfView(heading) > 2.4f, $"Under a roof, {heading} degrees"));

        // Measured from the player's feet, not from the point around which the camera turns.
        float DistanceOfView(float heading) => Vector3.Distance(Stand(heading).Transform.Position, Position);

        bl_LocalOrbitCamera Stand(float heading, bool isDown = false)
        {
            var me = MyPlayerUnit.Get()!;
            me.ClearState(Position, Vector3.UnitZ);
            // The flag and the animator are set together, so that the unit both counts as down and
            // lies down; a later call without isDown sets both back.
            me.tunit.dead = isDown;
            me.animator!.Set(Constants.keyDead, isDown);
            var camera = Match.Scene!.observeCamera!;
            camera.SetView(heading, pitch: 12);
            // One second lets the camera and the fades come to rest before anything is read.
            preview.Test.StepSeconds(1);
            return camera;
        }

        string Look(float heading, float height, bool isDown = false)
        {
            Stand(heading, isDown);
            // Samples left of the player, at him and right of him. "player" only means that the
            // pixel is not blue; it may as well be ground or sky.
            return string.Join(", ", new[] { -1.6f, 0, 1.6f }.Select(aside => IsWall(new Vector3(aside, height, 0)) ? "wall" : "player"));
        }

        bool IsWall(Vector3 way)
        {
            using var picture = SKBitmap.FromImage(preview.Host.Renderer.CapturePicture());
            var point = Match.Scene!.observeCamera!.camera!.WorldToScreen(Position + way);
            var color = picture.GetPixel((int)point.X, picture.Height - (int)point.Y);
            // Compares blue with red rather than with a fixed value, so that light and shade on
            // the wall matter less.
            return color.Blue > color.Red + 20;
        }
    }
}
