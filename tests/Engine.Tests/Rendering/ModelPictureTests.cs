/*
 * Checks the pictures that the engine makes of block models so that they can serve as sprites. A
 * test writes model XML into a content folder, starts a host on it, gets a sprite by its path and
 * compares colours. The image behind a sprite's texture may come later, so a test steps frames,
 * calls Complete or puts the texture into a material before it reads the image. The boxes glow and
 * have no rounding, which lets the colours be compared exactly.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using SkiaSharp;

namespace Hubbub.Engine.Tests.Rendering;

[Collection("Graphics")]
public class ModelPictureTests
{
    [Theory]
    [InlineData(Stage.Width, Stage.Height)]
    [InlineData(300, 256)] // large enough to lend its canvas
    public void AModelOrAPartOfItFillsItsPictureAndLeavesNothingBehind(int width, int height)
    {
        using var content = new TestContent();
        content.Write(
            "Models/Snowman.xml",
            """
            <Object>
              <BlockModel name="body"> <box size="1 1 1" at="0 0 0" color="#FF0000" glow="true" round="0"/> </BlockModel>
              <BlockModel name="head"> <box size="1 1 1" at="0 5 0" color="#0000FF" glow="true" round="0"/> </BlockModel>
            </Object>
            """
        );
        using var stage = new Stage(content.Folder);
        ((OffscreenDisplay)stage.Host.Display).Size = new Size(width, height);
        stage.Step();
        // Taken before a model picture is asked for. The same bytes must come back at the end, so
        // anything that drawing into a texture leaves on the stage shows up as a difference.
        var shown = stage.Pixels();
        var pictures = stage.Renderer.Pictures;

        var whole = pictures.Get("Models/Snowman")!;
        var head = pictures.Get("Models/Snowman#head")!;
        var material = new Material("Block");
        material.Set("whole", whole.Texture); // a material cannot wait
        material.Set("head", head.Texture);

        // The boxes are one unit high and start five apart, which leaves four empty units between
        // them: blue above, clear in the middle, red below. The head alone is framed anew, so its
        // one box covers all three samples.
        Assert.Equal(("#0000FF", "", "#FF0000"), Look(whole));
        Assert.Equal(("#0000FF", "#0000FF", "#0000FF"), Look(head));
        Assert.Null(pictures.Get("Models/Snowwoman"));
        Assert.Equal(shown, stage.Pixels());
    }

    /// <summary>
    /// Both layouts show the red model and keep the other out of sight: on the canvas by being
    /// inactive, in the world by lying at z -9, behind a camera that looks towards positive z.
    /// </summary>
    [Theory]
    [InlineData("""<Canvas><Image sprite="Models/Red" anchor="stretch"/><Image sprite="Models/Hidden" active="false"/></Canvas>""")]
    [InlineData(
        """<Object><SpriteRenderer sprite="Models/Red" at="0 0 3"/><SpriteRenderer sprite="Models/Hidden" at="0 0 -9"/></Object>"""
    )]
    public void OnlyWhatIsSeenIsDrawnAndItAppearsWithoutAnotherChange(string layout)
    {
        const string model = """<BlockModel><box size="1 1 1" color="#FF0000" glow="true" round="0"/></BlockModel>""";
        using var content = new TestContent().Write("Models/Red.xml", model).Write("Models/Hidden.xml", model).Write("Shown.xml", layout);
        using var stage = new Stage(content.Folder);

        Template.Create("Shown");
        stage.Step();
        // After one frame the picture is still missing and the black background shows. The layout
        // isn't touched again, so the red that follows has to come from the engine's own later
        // work.
        Assert.Equal(["#000000"], stage.Look(1, 1));

        stage.Step(4); // a busy machine takes a frame for each chore
        Assert.Equal(["#FF0000"], stage.Look(1, 1));
        var hidden = stage.Renderer.Pictures.Get("Models/Hidden")!.Texture;
        // Getting the sprite doesn't draw it. Complete does so at once, without a further frame.
        Assert.Null(hidden.Image);

        hidden.Complete();
        Assert.NotNull(hidden.Image);
    }

    /// <summary>Each has an OpenGL context of its own, in which the other's numbers mean other pictures.</summary>
    [Fact]
    public void TwoHostsInOneProcessShowTheirOwnPictures()
    {
        using var content = new TestContent();
        using var first = Show("Red", "#FF0000");
        using var second = Show("Blue", "#0000FF");
        // The hosts take turns, so each frame of one follows work in the other's context. A
        // texture number carried across would show the wrong colour.
        for (var frame = 0; frame < 6; frame++)
        {
            first.Step();
            second.Step();
        }

        Assert.Equal((SKColors.Red, SKColors.Blue), (Middle(first), Middle(second)));

        TestHost Show(string name, string color)
        {
            content.Write($"Models/{name}.xml", $"""<BlockModel><box size="1 1 1" color="{color}" glow="true" round="0"/></BlockModel>""");
            content.Write($"{name}.xml", $"""<Canvas><Image sprite="Models/{name}" anchor="stretch"/></Canvas>""");
            var display = new OffscreenDisplay(new Size(Stage.Width, Stage.Height), drawsEveryFrame: true);
            var test = new TestHost(new HostOptions { Display = display, ContentRoots = [content.Folder, TestContent.Shipped] });
            // Template.Create is static and builds in the host that was entered. The scope ends
            // when the method returns, so the next host can be entered.
            using var _ = test.Host.Enter();
            Template.Create(name);
            return test;
        }

        static SKColor Middle(TestHost test)
        {
            using var picture = test.Host.Renderer.CapturePicture();
            using var pixels = SKBitmap.FromImage(picture);
            return pixels.GetPixel(Stage.Width / 2, Stage.Height / 2);
        }
    }

    [Fact]
    public void ADyedModelHasAPictureOfItsOwn()
    {
        using var content = new TestContent().Write(
            "Models/Cap.xml",
            """<BlockFigure dye1="#FF0000"><BlockModel><box size="1 1 1" dye="1" glow="true" round="0"/></BlockModel></BlockFigure>"""
        );
        using var stage = new Stage(content.Folder);
        // Without a dye the figure keeps its own dye1, red. The third entry repeats the first
        // after blue was made, to show that a dye gets a separate picture and doesn't recolour the
        // undyed one.
        Color?[] dyes = [null, Color.FromArgb(0xFF0000FF), null];

        var looks = dyes.Select(dye =>
        {
            var picture = stage.Renderer.Pictures.Get("Models/Cap", dye)!;
            picture.Texture.Complete();
            return Look(picture).Item2;
        });

        Assert.Equal(["#FF0000", "#0000FF", "#FF0000"], looks);
    }

    [Fact]
    public void AModelThatAnUpdateChangesHasANewPicture()
    {
        using var content = new TestContent();
        using var stage = new Stage(content.Folder);
        // Select is lazy, so each colour is written, rescanned and looked at before the next one
        // overwrites the file. The rescan belongs between the write and the lookup, which would
        // otherwise work with the older content.
        var looks = new[] { "#FF0000", "#0000FF" }.Select(color =>
        {
            content.Write("Models/Hat.xml", $"""<BlockModel><box size="1 1 1" color="{color}" glow="true" round="0"/></BlockModel>""");
            stage.Host.Content.Rescan();
            var picture = stage.Host.Sprites.Find("Models/Hat")!;
            picture.Texture.Complete();
            return Look(picture).Item2;
        });

        Assert.Equal(["#FF0000", "#0000FF"], looks);
    }

    /// <summary>Near the top, in the middle and near the bottom; nothing where the picture is clear.</summary>
    private static (string, string, string) Look(Sprite sprite)
    {
        // The image must exist by now, which is why callers complete the texture first.
        using var pixels = SKBitmap.FromImage(sprite.Texture.Image);
        return (At(0.15f), At(0.5f), At(0.85f));

        // A pixel counts when it is fully opaque; a half-clear edge gives "" like an empty spot.
        // In a picture 256 high the samples lie in rows 38, 128 and 217.
        string At(float height) =>
            pixels.GetPixel(pixels.Width / 2, (int)(pixels.Height * height)) is { Alpha: 255 } color
                ? $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}"
                : "";
    }
}
