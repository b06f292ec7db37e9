/*
 * Draws small scenes and compares the pixels with what should be seen. Typically a test builds a
 * Stage, adds coloured boxes and calls Look(columns, rows), which gives one colour for each
 * sampled place, row by row from the top left. Where single samples are not enough, whole pictures
 * are compared through Pixels, and some tests count drawn frames or allocated bytes instead. Tests
 * of things that stand in the way step the stage a number of times before they look.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Tests.Rendering;

/// <summary>
/// xUnit runs the tests of one collection one after another, so those under this name do not draw
/// at the same time.
/// </summary>
[Collection("Graphics")]
public class DrawingTests
{
    /// <summary>
    /// Look answers in this same form, so the constants serve both to paint and to compare.
    /// </summary>
    private const string Red = "#FF0000",
        Green = "#00FF00",
        Blue = "#0000FF",
        White = "#FFFFFF",
        Black = "#000000";

    [Fact]
    public void EastIsRightAndWhatIsNearHidesWhatIsFar()
    {
        using var stage = new Stage();
        Stage.AddBox(Red, new Vector3(3, 0, 6), 2);
        Stage.AddBox(Green, new Vector3(-3, 2, 6), 2);
        Stage.AddBox(Blue, new Vector3(0, 0, 12), 3);
        // Stands in front of the blue box and so takes the middle. The next one is behind the
        // camera and must not appear.
        Stage.AddBox(White, new Vector3(0, 0, 6));
        Stage.AddBox(White, new Vector3(0, 0, -6), 3);

        Assert.Equal([Green, Black, Black, Black, White, Red, Black, Black, Black], stage.Look(3, 3));
        stage.Camera.Transform.LookAt(-Vector3.UnitX);
        Assert.Equal([Black], stage.Look(1, 1));
    }

    [Fact]
    public void AHigherRankStaysInSightBehindALowerOneButNotBehindAWall()
    {
        using var stage = new Stage();
        // Far and small enough to show only in the middle one of three samples.
        Stage.AddBox(Green, new Vector3(0, 0, 16), 3).OwnMaterial.Rank = 2;
        var near = Stage.AddBox(Red, new Vector3(0, 0, 10), 8).OwnMaterial;
        Assert.Equal([Red, Red, Red], stage.Look(3, 1));

        // With a rank on both, green with 2 shows through red with 1, though it is farther away. A
        // box whose rank was left alone, like red until now and blue below, hides it as a wall
        // does.
        near.Rank = 1;
        Assert.Equal([Red, Green, Red], stage.Look(3, 1));
        // Being drawn as a blended material must not change the rule.
        near.Blend = BlendMode.Alpha;
        Assert.Equal([Red, Green, Red], stage.Look(3, 1));

        Stage.AddBox(Blue, new Vector3(0, 0, 4));
        Assert.Equal([Red, Blue, Red], stage.Look(3, 1));
    }

    [Fact]
    public void WhatHidesAShownPointGoesWithAllThatHangsOnItAndSoDoesWhatFillsThePicture()
    {
        using var stage = new Stage();
        Stage.AddBox(Green, new Vector3(0, 0, 40), 40);
        var wall = Stage.AddBox(Red, new Vector3(0, 0, 6), 2).Transform;
        var door = Stage.AddBox(White, new Vector3(-3, 0, 6), 2);
        // Switched off while it is hung on the wall, so that it is enabled with its parent already
        // in place.
        door.Enabled = false;
        door.Transform.SetParent(wall);
        door.Enabled = true;
        Stage.AddBox(Blue, new Vector3(4, 0, 8.2f), 2); // stands beside the point
        Stage.AddBox(Blue, new Vector3(0, 2, 6), 2); // and this on the wall
        Assert.Equal([Green, Blue, Green, White, Red, Blue, Green, Green, Green], stage.Look(3, 3));

        stage.Camera.Followed = new Vector4(0, -3, 9, 0);
        // Seen from the origin, the line to the first point runs through the wall, and the line to
        // the second passes (0, 2, 6), the middle of the upper blue box.
        stage.Camera.Shown.AddRange([new Vector3(0, 0, 9), new Vector3(0, 3, 9)]);
        stage.Step(40);
        // The door touches neither line but goes with its parent, while the blue box beside the
        // point stays.
        Assert.Equal([Green, Green, Blue], stage.Look(3, 1));
        Assert.Equal(Green, stage.Look(3, 3)[1]);

        wall.Position = new Vector3(0, 0, 12); // behind the point it hides nobody
        // Spans x from 0.3 to 2.3 and so misses the line along x = 0, yet this near to the camera
        // it would fill much of the picture. No black is expected below.
        Stage.AddBox(Black, new Vector3(1.3f, 0, 2), 2);
        stage.Step(40);
        Assert.Equal([Green, Red, Blue], stage.Look(3, 1));
    }

    [Fact]
    public void AWindowStaysOnAWallThatStays()
    {
        using var stage = new Stage();
        // Begins at x = 0.6 and leaves the line to the point free. The window reaches in as far as
        // 0.35 and has to stay because its wall does.
        var wall = Stage.AddBox(Red, new Vector3(2.6f, 0, 6), 4);
        var window = Stage.AddBox(Blue, new Vector3(0.5f, 0, 4)); // sticks out, so that it is nearer to the line than the wall
        window.Boxes[0].Size = new Vector3(0.3f, 1, 1);
        window.Enabled = false;
        window.Transform.SetParent(wall.Transform);
        window.Enabled = true;
        stage.Camera.Followed = new Vector4(0, -3, 9, 0);
        stage.Camera.Shown.Add(new Vector3(0, 0, 9));
        stage.Step(40);
        // Of 15 samples number 7 is the middle one. From there to the right the view goes from
        // empty space over the window to the wall.
        Assert.Equal([Black, Blue, Red], stage.Look(15, 1)[7..10]);
    }

    [Fact]
    public void DuringAJumpNoHedgeComesBackAndAfterItTheCeilingDoes()
    {
        using var stage = new Stage();
        Stage.AddBox(Green, new Vector3(0, 0, 50), 60);
        // The hedge ends at 0.1 and the ceiling begins at 2.3 - 1.5 = 0.8, so a level line of
        // sight at height 0 passes through the hedge only, and one at height 1 through the ceiling
        // only.
        Stage.AddBox(Red, new Vector3(0, -1.4f, 6), 3);
        Stage.AddBox(White, new Vector3(0, 2.3f, 6), 3);
        stage.Camera.Followed = new Vector4(0, -20, 12, 0);

        Assert.Equal([White, Green, Green], LookFrom(height: 0));
        // The hedge is out of the line now, yet the lowest sample must stay green. Back at height
        // 0 the ceiling is seen again.
        Assert.Equal([Green, Green, Green], LookFrom(height: 1));
        Assert.Equal([White, Green, Green], LookFrom(height: 0));

        string[] LookFrom(float height)
        {
            // Camera and shown point rise together while Followed keeps its value.
            stage.Camera.Transform.Position = height * Vector3.UnitY;
            stage.Camera.Shown.Clear();
            stage.Camera.Shown.Add(new Vector3(0, height, 12));
            stage.Step(12); // what has not been drawn for a while counts as new
            return stage.Look(1, 3);
        }
    }

    [Fact]
    public void WhatIsLeftOfAThingInTheWayIsSolidWhereItIsCut()
    {
        using var stage = new Stage();
        stage.Camera.HasFog = false;
        Stage.AddBox(Green, new Vector3(0, -30, 0), 50);
        // Spans y from -5 to 1. The line from the origin to the point enters it at y = -1 and
        // leaves it at -3, so green can show there only through a cut.
        Stage.AddBox(Red, new Vector3(0, -2, 6), 6);
        var beyond = new Vector3(0, -4, 12);
        stage.Camera.Followed = new Vector4(beyond - Vector3.UnitY, 1);
        stage.Camera.Shown.Add(beyond);
        stage.Step(40);

        stage.Camera.Transform.LookAt(beyond);
        Assert.Equal([Green], stage.Look(1, 1));
        // Lower down the box is still there, and this view must end on red, not pass through a
        // hollow to the green floor.
        stage.Camera.Transform.LookAt(new Vector3(0, -4, 6));
        Assert.Equal([Red], stage.Look(1, 1));
    }

    [Fact]
    public void CamerasDrawOverEachOtherIntoPartsAndIntoTextures()
    {
        using var stage = new Stage();
        Layers.Define(5, "Dolls");
        Stage.AddBox(Red, new Vector3(0, 0, 14), 20);
        // Nearer than the red box, so only the choice of layers keeps it out of the first picture.
        Stage.AddBox(Blue, new Vector3(0, 0, 12), 20).GameObject.Layer = 5;
        stage.Camera.Sees = ["Default"];
        Assert.Equal([Red, Red], stage.Look(2, 1));

        var right = Add(order: 1);
        (right.Sees, right.Viewport) = (["Dolls"], new Rect(0.5f, 0, 0.5f, 1));
        Assert.Equal([Red, Blue], stage.Look(2, 1));

        // From here on the second camera draws into the texture, and blue reaches the screen by
        // way of the board, which the first camera sees.
        var texture = new RenderTexture(8, 8);
        (right.Target, right.Viewport) = (texture, new Rect(0, 0, 1, 1));
        var board = new GameObject("board").AddComponent<SpriteRenderer>();
        board.Sprite = new Sprite(texture) { PixelsPerUnit = 2 };
        board.Transform.Position = new Vector3(2, 0, 1); // four units wide, over the right half
        Assert.Equal([Red, Blue], stage.Look(2, 1));

        // The one that came last wins, until it goes.
        var cut = Add(order: 0);
        cut.Background = Color.Parse(Green);
        // Turned away from the boxes, so that nothing but its green background is seen.
        cut.Transform.LookAt(-Vector3.UnitZ);
        Assert.Equal([Green, Green], stage.Look(2, 1));
        Assert.Same(cut, Camera.Main);
        cut.GameObject.SetActive(false);
        Assert.Equal([Red, Blue], stage.Look(2, 1));

        static Camera Add(int order)
        {
            var camera = new GameObject("camera").AddComponent<Camera>();
            (camera.Order, camera.Backdrop) = (order, Backdrop.Color);
            return camera;
        }
    }

    [Fact]
    public void TheInterfaceFollowsWhatACameraDraws()
    {
        using var stage = new Stage();
        var far = new GameObject("camera").AddComponent<Camera>();
        (far.Backdrop, far.Background, far.Target) = (
            Backdrop.Color,
            Color.Parse(Red),
            new RenderTexture(Stage.Width * 3, Stage.Height * 3)
        );
        var page = GameObject.CreateRectangle("page").AddComponent<Canvas>();
        var picture = GameObject.CreateRectangle("picture", page.Transform).AddComponent<RawImage>();
        picture.GameObject.Rectangle!.Stretch();
        picture.Texture = far.Target;
        foreach (var color in (string[])[Red, Blue, Green])
        {
            // Frames without a change are not drawn, so a new background in a camera that draws
            // into a texture must also get the canvas drawn again, or the old colour would stay on
            // the screen.
            far.Background = Color.Parse(color);
            stage.Step(3);
            Assert.Equal([color], stage.Look(1, 1));
        }
    }

    [Fact]
    public void ACutOutHidesWhatIsBehindItWhereverItIsDrawn()
    {
        using var stage = new Stage();
        var material = new Material("Sprite") { Blend = BlendMode.Cutout, Faces = Faces.Both };
        // Two pixels wide and not smoothed: the left half is solid red, the right half clear.
        material.Set("_MainTex", ImageTexture.FromPixels(2, [Color.Parse(Red), Color.Clear], smooth: false));
        foreach (var (z, tint) in new[] { (5f, Color.White), (6f, Color.Parse(Blue)) }) // blue and red make black
        {
            var mesh = new Mesh();
            mesh.SetVertices(
                [new(-9, -9, z), new(-9, 9, z), new(9, 9, z), new(9, -9, z)],
                default,
                [new(0, 0), new(0, 1), new(1, 1), new(1, 0)]
            );
            mesh.SetTriangles([0, 1, 2, 2, 3, 0]);
            var shown = new GameObject("leaf").AddComponent<MeshRenderer>();
            (shown.Mesh, shown.Material) = (mesh, material.Copy());
            // Each renderer has its own copy of the material; with a shared one the second tint
            // would colour both leaves.
            shown.Material.Set("_Color", tint);
        }
        Stage.AddBox(Green, new Vector3(0, 0, 30), 40);
        // On the left the nearer red must win over the black leaf behind it, in whichever order
        // they are drawn. On the right both are clear and the green box shows.
        Assert.Equal([Red, Green], stage.Look(2, 1));
    }

    /// <summary>
    /// Each entry makes one change that must lead to one more drawn frame. The entries find their
    /// object through Model when they run, since no stage exists yet when the table is built.
    /// </summary>
    public static TheoryData<string, Action<Stage>> Changes =>
        new()
        {
            { "a move", stage => Model.Transform.Position += Vector3.UnitX },
            { "a parent's move", stage => Model.Transform.Parent!.Position += Vector3.UnitX },
            { "another colour", stage => Model.Material!.Set("_Color", Color.Black) },
            {
                "other boxes",
                stage =>
                {
                    Model.Boxes[0].Size *= 2;
                    Model.Rebuild();
                }
            },
            { "another layer", stage => Model.GameObject.Layer = 3 },
            { "being gone", stage => Model.GameObject.Destroy() },
            { "another view", stage => stage.Camera.FieldOfView = 20 },
            { "fog", stage => new GameObject("air").AddComponent<Atmosphere>().FogEnd = 30 },
        };

    private static BlockModel Model => Hubbub.Engine.Hosting.Host.Current.Objects.FindFirst<BlockModel>()!;

    [Theory, MemberData(nameof(Changes))]
    public void OnlyAChangeIsDrawn(string what, Action<Stage> change)
    {
        using var stage = new Stage();
        var model = Stage.AddBox(Red, new Vector3(0, 0, 5));
        // The table needs a material to recolour and, from the next line, a parent to move.
        model.Material = new Material("Block");
        model.Transform.SetParent(new GameObject("parent").Transform);
        stage.Step(3);
        // Three steps and one picture: the steps in which nothing changed are not drawn.
        Assert.Equal(1, stage.Renderer.DrawnFrames);

        change(stage);
        stage.Step(3);
        Assert.True(stage.Renderer.DrawnFrames == 2, $"{what}: drawn {stage.Renderer.DrawnFrames - 1} times instead of once");
    }

    [Fact]
    public void DrawingOnlyWhatChangedLeavesNothingBehind()
    {
        using var stage = new Stage();
        var ground = new GameObject("ground").AddComponent<Ground>();
        (ground.Start, ground.Plan) = (new Vector2(-10, 0), string.Join('\n', Enumerable.Repeat(new string('g', 20), 20)));
        ground.Tiles.Add(new GroundTile { Letter = 'g', Color = Color.Parse("#8CCB5A") });
        (stage.Camera.Transform.Position, stage.Camera.Transform.Euler) = (new Vector3(0, 4, -2), new Vector3(20, 0, 0));
        stage.Camera.Backdrop = Backdrop.Sky;
        // The fixed seed gives the same moves in every run, so a failing round can be met again.
        var random = new Random(7);
        var things = Enumerable.Range(0, 8).Select(_ => Template.Create("Models/Town/Pigeon").Transform).ToArray();
        foreach (var thing in things)
            thing.LocalScale = new Vector3(4);

        for (var round = 0; round < 60; round++)
        {
            var moved = things[random.Next(things.Length)];
            moved.Position = new Vector3(random.Next(-9, 9), random.Next(3), random.Next(1, 18));
            moved.Euler = new Vector3(0, random.Next(360), 0);
            stage.Step();
            // This picture comes from drawing only what changed, the one below from drawing
            // everything. They must agree in every value, or a moved bird has left a trace at its
            // old place.
            var changed = stage.Pixels();
            new GameObject("new").AddComponent<Camera>().GameObject.DestroyNow(); // has everything drawn again
            Assert.True(changed.SequenceEqual(stage.Pixels()), $"Round {round} left something of an older picture.");
        }
    }

    /// <summary>Models of few boxes share one draw call for their shadows, one of very many has its own.</summary>
    [Fact]
    public void AShadowIsTheSameHoweverManyBoxesCastIt()
    {
        using var stage = new Stage();
        LookAtGround(stage);
        BlockModel[] models = [Stage.AddBox(Red, new Vector3(-3, 2, 7), size: 2), Stage.AddBox(Blue, new Vector3(3, 3, 6), size: 2)];
        models[1].Transform.Euler = new Vector3(20, 30, 0);
        var together = stage.Pixels();

        foreach (var model in models)
        {
            // The repeats lie exactly on the first box, so the shape stays the same and only the
            // number of boxes grows. One model is enlarged per round, so the first round compares
            // a large one beside a small one.
            model.Boxes.AddRange(Enumerable.Repeat(model.Boxes[0], 500));
            model.Rebuild();
            Assert.DoesNotContain(together.Zip(stage.Pixels()), pair => Math.Abs(pair.First - pair.Second) > 2);
        }
        // Shows that the comparison above could fail at all: without this shadow some value has to
        // change by more than 20.
        models[1].CastsShadow = false;
        Assert.Contains(together.Zip(stage.Pixels()), pair => Math.Abs(pair.First - pair.Second) > 20);
    }

    [Fact]
    public void AFigureThatIsNotSeenCastsNoShadow()
    {
        using var stage = new Stage();
        LookAtGround(stage);
        var empty = stage.Pixels();
        var figure = Template.Create<BlockFigure>("Models/Backs/Wings");
        figure.Transform.Position = new Vector3(0, 1, 7);
        // The figure must first be seen to change the picture, or the equality after Alpha = 0
        // would prove nothing.
        Assert.False(empty.SequenceEqual(stage.Pixels()));
        figure.Alpha = 0;
        Assert.True(empty.SequenceEqual(stage.Pixels()));
    }

    /// <summary>
    /// Lays a white field of 20 by 20 tiles and looks down on it from a height of 8, tilted by 50
    /// degrees, so that shadows on the ground fall into the picture.
    /// </summary>
    private static void LookAtGround(Stage stage)
    {
        var ground = new GameObject("ground").AddComponent<Ground>();
        ground.Start = new Vector2(-10, 0);
        ground.Plan = string.Join('\n', Enumerable.Repeat(new string('g', 20), 20));
        ground.Tiles.Add(new GroundTile { Letter = 'g', Color = Color.White });
        stage.Camera.Transform.Position = new Vector3(0, 8, 0);
        stage.Camera.Transform.Euler = new Vector3(50, 0, 0);
    }

    /// <summary>Only the painted parts of the interface are laid over the world: none may be missing, and none come twice.</summary>
    [Fact]
    public void EveryPixelOfTheInterfaceIsBlendedOnce()
    {
        var size = new Size(333, 187);
        using var test = new TestHost(new HostOptions { Display = new OffscreenDisplay(size), ContentRoots = [TestContent.Shipped] });
        var page = GameObject.CreateRectangle("page").AddComponent<Canvas>();
        // With the reference equal to the picture's size, one unit of the canvas is one pixel.
        page.Reference = new Vector2(size.Width, size.Height);
        var panel = GameObject.CreateRectangle("panel", page.Transform).AddComponent<Panel>();
        panel.Color = Color.White.WithAlpha(0.5f);
        var rectangle = panel.GameObject.Rectangle!;
        rectangle.AnchorMin = rectangle.AnchorMax = rectangle.Pivot = Vector2.Zero;
        foreach (var area in (SKRectI[])[new(0, 0, 20, 11), new(101, 60, 250, 61), new(300, 150, 333, 187), new(0, 0, 333, 187)])
        {
            // The panel is placed from the bottom left, while the areas count from the top: the
            // first one, from 0 to 11, goes to 187 - 11 = 176.
            rectangle.AnchoredPosition = new Vector2(area.Left, size.Height - area.Bottom);
            rectangle.SizeDelta = new Vector2(area.Width, area.Height);
            test.Step();
            using var picture = test.Host.Renderer.CapturePicture();
            using var pixels = SKBitmap.FromImage(picture);
            foreach (var (i, pixel) in pixels.Pixels.Index())
            {
                // White at half strength over black gives 128. Blended twice it would come to
                // about 191, and a missing part would stay at 0.
                var expected = area.Contains(i % size.Width, i / size.Width) ? 128 : 0;
                Assert.InRange(pixel.Red, expected - 2, expected + 2);
            }
        }
    }

    [Fact]
    public void FramesAllocateNothing()
    {
        using var stage = new Stage();
        for (var i = 0; i < 20; i++)
            Stage.AddBox(Red, new Vector3(i - 10, 0, 20));
        var moving = Stage.AddBox(Green, new Vector3(0, 3, 10)).Transform;
        moving.GameObject.AddComponent<TrailRenderer>();
        Move(0.1f); // until shaders are compiled and lists are as long as they get

        var before = GC.GetAllocatedBytesForCurrentThread();
        // Runs back over the same way, and only this second run is measured.
        Move(-0.1f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Twice 60 steps, each with a move, so each was drawn. Without this check the zero above
        // could come from frames that were skipped.
        Assert.Equal(120, stage.Renderer.DrawnFrames);

        void Move(float step)
        {
            for (var i = 0; i < 60; i++)
            {
                moving.LocalPosition += new Vector3(step, 0, 0);
                stage.Step();
            }
        }
    }

    [Fact]
    public void SpritesCoverEachOtherByOrderAndThenByDistance()
    {
        using var stage = new Stage();
        using var bitmap = new SKBitmap(1, 1);
        bitmap.Erase(SKColors.White);
        var sprite = new Sprite(new ImageTexture(SKImage.FromBitmap(bitmap))) { PixelsPerUnit = 1 };
        Add(Green, new Vector3(-0.5f, 0, 1.5f), order: 0);
        // Farther off than white but of higher order. Seen from the origin the two overlap from
        // 0.7 / 1.9 = 0.37 to 1 / 1.5 = 0.67 across, and there blue has to lie on top.
        Add(Blue, new Vector3(1.2f, 0, 1.9f), order: 1);
        // Added after green but farther away. Green and white meet at x = 0 and together cover it,
        // so no red may be seen.
        Add(Red, new Vector3(0, 0, 2), order: 0);
        Add(White, new Vector3(0.5f, 0, 1.5f), order: 0);
        Assert.Equal([Green, Green, White, Blue], stage.Look(4, 1));

        void Add(string color, Vector3 at, int order)
        {
            var shown = new GameObject(color).AddComponent<SpriteRenderer>();
            (shown.Sprite, shown.Color, shown.Order) = (sprite, Color.Parse(color), order);
            shown.Transform.Position = at;
        }
    }

    [Fact]
    public void AFaultyShaderIsNamedWithItsLineAndTheRestIsDrawn()
    {
        using var content = new TestContent()
            .Write("Shaders/Tools.glsl", "\nvec3 paint() { return vec3(1.0); }\n")
            .Write(
                "Shaders/Broken.glsl",
                """
                #include "Tools.glsl"
                #ifdef VERTEX
                in vec3 position;
                void main() { gl_Position = vec4(position, 1.0); }
                #endif
                #ifdef FRAGMENT
                out vec4 fragment;
                void main() { fragment = vec4(paint(), colour); }
                #endif
                """
            );
        using var stage = new Stage(content.Folder);
        Stage.AddBox(Red, new Vector3(0, 0, 8), 10);
        // This box and the next stand in front of the red one, so red is seen only if neither of
        // their materials draws anything.
        Stage.AddBox(Blue, new Vector3(0, 0, 7), 10).Material = new Material("Broken");
        Stage.AddBox(Blue, new Vector3(0, 0, 7), 10).Material = new Material("Missing");
        stage.Step(2);
        stage.ExpectError("Shaders/Broken.glsl(8)");
        stage.ExpectError("There is no file 'Shaders/Missing.glsl'");
        Assert.Equal([Red], stage.Look(1, 1));
    }

    [Fact]
    public void EveryShippedShaderCompiles()
    {
        using var stage = new Stage();
        var texts = Directory
            .GetFiles(Path.Combine(TestContent.Shipped, "Shaders"))
            .ToDictionary(file => Path.GetFileName(file), File.ReadAllText);
        // A text that another one includes is a part and not a shader by itself, so it gets no
        // material of its own.
        foreach (var name in texts.Keys)
            if (!texts.Values.Any(text => text.Contains($"#include \"{name}\"")))
                Stage.AddBox(Red, new Vector3(0, 0, 5)).Material = new Material(Path.GetFileNameWithoutExtension(name));
        stage.Step(2); // a logged error fails the test
        new GameObject("air").AddComponent<Atmosphere>().Night = 1;
        stage.Step(2);
    }

    [Fact]
    public void ALampLightsWhatIsNearItAfterDarkOnly()
    {
        using var stage = new Stage();
        // Sun and air give no light here, so whatever is seen on the white box comes from the
        // lamp.
        new GameObject("sun").AddComponent<SceneLight>().Strength = 0;
        var air = new GameObject("air").AddComponent<Atmosphere>();
        (air.LightStrength, air.HasFog) = (0, false);
        Stage.AddBox(White, new Vector3(0, 0, 20), 20).Boxes[0].Glow = false;
        var lamp = new GameObject("lamp").AddComponent<LampLight>();
        (lamp.Transform.Position, lamp.Glow, lamp.Color) = (new Vector3(-3, 0, 8), 0, Color.Parse(Red));
        // Dark although the lamp is there, because LampStrength has not been raised yet.
        Assert.Equal([Black, Black], stage.Look(2, 1));

        air.LampStrength = 2;
        // Matches only if the far side is exactly black. Otherwise Black goes to IsRed, which
        // turns it down, and the test fails.
        Assert.True(IsRed(stage.Look(2, 1) is [var near, Black] ? near : Black));
        lamp.Transform.Position = new Vector3(3, 0, 8);
        Assert.True(IsRed(stage.Look(2, 1) is [Black, var moved] ? moved : Black));
        lamp.GameObject.SetActive(false);
        Assert.Equal([Black, Black], stage.Look(2, 1));

        static bool IsRed(string color) => Color.Parse(color) is { R: > 0.3f, G: 0, B: 0 };
    }

    [Fact]
    public void MeshesChangeTheirColoursAloneAndShowEachPartInItsMaterial()
    {
        using var stage = new Stage();
        var mesh = new Mesh();
        // Six corners make two rectangles side by side, which share the edge between corners 2 and
        // 3.
        Vector3[] corners = [new(-9, -9, 5), new(-9, 9, 5), new(0, 9, 5), new(0, -9, 5), new(9, 9, 5), new(9, -9, 5)];
        mesh.SetVertices(corners, colors: [.. corners.Select(_ => new Vector4(1, 0, 0, 1))]);
        mesh.SetTriangles([0, 1, 2, 2, 3, 0], 0);
        mesh.SetTriangles([3, 2, 4, 4, 5, 3], 2); // part 1 stays empty
        var renderer = new GameObject("mesh").AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Materials = [new Material("Sprite"), new Material("Sprite")];
        Assert.Equal([Red, Red], stage.Look(2, 1));

        // Replaces the colours and leaves corners and triangles as they are. White corners let the
        // material's tint through, so the left part turns blue, while the right part has the other
        // material and stays white.
        mesh.SetColors([.. corners.Select(_ => Vector4.One)]);
        renderer.OwnMaterial.Set("_Color", Color.Parse(Blue));
        Assert.Equal([Blue, White], stage.Look(2, 1));

        // The six corners have the indices 0 to 5, so 6 is refused.
        Assert.Throws<ArgumentOutOfRangeException>(() => mesh.SetTriangles([0, 1, 6]));
        mesh.Destroy();
        Assert.Equal([Black, Black], stage.Look(2, 1));
    }
}
