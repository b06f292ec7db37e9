/*
 * Reads pixels back to check what the interface and its world labels paint and what they leave
 * alone. Tests step a page and paint into a raster surface of their own, which keeps its content
 * from one paint to the next; the last two capture the renderer's picture through the Paint
 * helper. The interface and its Labels are painted by separate calls. A camera 10 units before the
 * origin puts a unit there in the middle of the picture, at 960, 540. A label of 40 stands on that
 * point, in rows 500 to 540, since picture rows count downwards.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Tests.UI;

public class PaintingTests
{
    [Fact]
    public void AQuietPageCostsNothingAndAChangePaintsOnlyWhatItTouches()
    {
        using var page = new TestPage(
            """
            <Panel color="panel"/>
            <Row style="plate" anchor="top-left" padding="40" gap="20"><Button label="Play" icon="jump"/><Bar width="300"/></Row>
            <Panel name="moving" color="#F00" size="100 100" at="400 0"/>
            """
        );
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var ui = page.Test.Host.Interface;
        ui.Paint(surface.Canvas, size);
        // The paint above settles what is new. After it, fifty steps of a page at rest must
        // allocate nothing and ask for no paint.
        Assert.Equal((0, false), (Memory.AllocatedBy(() => page.Test.Step(50)), ui.NeedsPaint));

        // Whatever is painted over the old picture shows where the interface painted again.
        surface.Canvas.Clear(SKColors.Magenta);
        page.Box("moving").AnchoredPosition = new(450, 0);
        page.Test.Step();
        ui.Paint(surface.Canvas, size);
        // The panel spanned 1310 to 1410 and now spans 1360 to 1460. Its old place at 1320 shows
        // the plate below again and 1450 is red, while 1300 and 1500 keep the magenta: nothing was
        // painted there.
        Assert.Equal(["#FFFF00FF", "#FF1D3640", "#FFFF0000", "#FFFF00FF"], Colors(1300, 1320, 1450, 1500));

        ui.RepaintAll();
        ui.Paint(surface.Canvas, size);
        Assert.Equal("#FF1D3640", Colors(1300)[0]);

        string[] Colors(params int[] places)
        {
            using var picture = surface.PeekPixels();
            return [.. places.Select(x => picture.GetPixelColor(x, 540).ToString().ToUpperInvariant())];
        }
    }

    /// <summary>Sparks and a long line that is typed lie over a plate that is painted anew. Then all comes to rest.</summary>
    [Fact]
    public void WhatIsGoneLeavesNoTraces()
    {
        using var page = new TestPage(
            """
            <Panel color="panel"/>
            <Panel name="blinks" color="#F00" size="1000 1000"/>
            <InputField name="field" size="300 88" at="0 400"/>
            <Particles size="10 10" burst="300" speed="0 900" gravity="0" reach="200"/>
            """
        );
        var field = page.Find<InputField>("field");
        field.Focus();
        field.Text = new string('W', 40);
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var ui = page.Test.Host.Interface;
        for (var frame = 0; frame < 90; frame++)
        {
            // Thirty frames of changes overlap: the plate turns from white to black and back while
            // sparks fly and forty letters fill the field. Sixty frames without letters follow,
            // for the sparks to die out.
            if (frame < 30)
                page.Find<Panel>("blinks").Color = frame % 2 == 0 ? Color.White : Color.Black;
            else
                field.Text = "";
            page.Test.Step();
            ui.Paint(surface.Canvas, size);
        }
        // A snapshot keeps its pixels when the surface is painted on, so the picture built up from
        // partial paints can be held against one painted whole.
        using var left = surface.Snapshot();
        ui.RepaintAll();
        ui.Paint(surface.Canvas, size);
        using var fresh = surface.Snapshot();
        Assert.True(left.PeekPixels().GetPixelSpan().SequenceEqual(fresh.PeekPixels().GetPixelSpan()));
    }

    /// <summary>Its components are told only after the frame was drawn.</summary>
    [Fact]
    public void ADestroyedWindowIsGoneFromTheSameFrame()
    {
        using var page = new TestPage(
            """
            <Panel name="below" color="#00F" size="100 100"/>
            <Panel name="window" color="#F00" size="1000 1000"><Panel color="#0F0" size="100 100" at="-550 0"/></Panel>
            """
        );
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var ui = page.Test.Host.Interface;
        ui.Paint(surface.Canvas, size);

        page.Box("window").GameObject.Destroy();
        page.Find<Panel>("below").Color = Color.White; // so that the interface looks at what it covers
        // The paint has to happen within the frame of the destruction; after Step has returned it
        // would come too late to show a window that lingers.
        page.Canvas.Run(PaintWhenDrawn());
        page.Test.Step();
        using var picture = surface.PeekPixels();
        // The window covered 460 to 1460 and its child 360 to 460, outside it. Both 1300 and 400
        // must be empty, so the child goes with its parent.
        Assert.Equal([SKColors.White, SKColors.Empty, SKColors.Empty], new[] { 960, 1300, 400 }.Select(x => picture.GetPixelColor(x, 540)));

        IEnumerator<Wait?> PaintWhenDrawn()
        {
            yield return Wait.EndOfFrame;
            ui.Paint(surface.Canvas, size);
        }
    }

    [Fact]
    public void ALabelFollowsItsObjectWithoutPaintingAnythingAgain()
    {
        using var page = new TestPage("<Panel color='panel' anchor='bottom' size='300 100'/>");
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        new GameObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -10);
        var unit = new GameObject("unit");
        var label = GameObject.CreateRectangle("label", unit.Transform).AddComponent<WorldLabel>();
        (label.Color, label.Alpha) = (Color.White, 0.5f);
        label.GameObject.Rectangle!.Size = new Vector2(100, 40);
        page.Test.Step(2);
        var ui = page.Test.Host.Interface;
        ui.Paint(surface.Canvas, size);
        ui.Labels.Paint(surface.Canvas, size);
        // Half of 255 is 128. A label painted over itself without wiping would read about 191.
        Assert.Equal((128, 128), (AlphaAt(960, 530), AlphaAt(1000, 510)));

        unit.Transform.Position = new Vector3(3, 0, 0);
        page.Test.Step();
        Assert.Equal((false, true), (ui.NeedsPaint, ui.Labels.NeedsPaint));
        ui.Labels.Paint(surface.Canvas, size);
        // The new place is asked of the camera, and the old one must be empty, so the labels wipe
        // what they leave.
        var x = (int)Camera.Main!.WorldToScreen(unit.Transform.Position).X;
        Assert.Equal((0, 128), (AlphaAt(960, 530), AlphaAt(x, 530)));

        int AlphaAt(int x, int y)
        {
            using var picture = surface.PeekPixels();
            return picture.GetPixelColor(x, y).Alpha;
        }
    }

    /// <summary>
    /// A label that the camera leaves out gets a size of 0. IsSpeech sets what is said apart from
    /// names, so Speech hides the one and keeps the other.
    /// </summary>
    [Theory]
    [InlineData(ShownLabels.All, 1, 1)]
    [InlineData(ShownLabels.Speech, 0, 1)]
    [InlineData(ShownLabels.None, 0, 0)]
    public void ACameraMayLeaveOutNamesAndStillShowWhatIsSaid(ShownLabels shown, float nameSize, float speechSize)
    {
        using var page = new TestPage("<Object/>");
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Labels, camera.Transform.Position) = (shown, new Vector3(0, 0, -10));
        var unit = new GameObject("unit");
        var name = GameObject.CreateRectangle("name", unit.Transform).AddComponent<WorldLabel>();
        var speech = GameObject.CreateRectangle("speech", unit.Transform).AddComponent<WorldLabel>();
        speech.IsSpeech = true;
        page.Test.Step(2);
        Assert.Equal((nameSize, speechSize), (name.Size, speech.Size));
    }

    /// <summary>Its place on the screen would be too far off for any number.</summary>
    [Fact]
    public void WhatStandsRightBesideTheCameraHasNoLabel()
    {
        using var page = new TestPage("<Object/>");
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        new GameObject("camera").AddComponent<Camera>();
        var unit = new GameObject("unit");
        // The camera is at the origin, so the unit is 1e-9 in front of it and 5 to the side: a
        // projection that divides 5 by 1e-9 gets 5,000,000,000.
        unit.Transform.Position = new Vector3(5, 1, 1e-9f);
        var label = GameObject.CreateRectangle("label", unit.Transform).AddComponent<WorldLabel>();
        label.GameObject.Rectangle!.Size = new Vector2(100, 40);
        page.Test.Step(2);
        page.Test.Host.Interface.Labels.Paint(surface.Canvas, size);
        Assert.Equal(0, label.Size);
    }

    [Theory]
    [InlineData(true, 0, 255)]
    [InlineData(false, 255, 0)]
    public void WhatIsSaidStandsRightAboveTheName(bool hasName, byte below, byte above)
    {
        using var page = new TestPage("<Object/>");
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        new GameObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -10);
        var unit = new GameObject("unit");
        var name = GameObject.CreateRectangle("name", unit.Transform).AddComponent<WorldLabel>();
        var speech = GameObject.CreateRectangle("speech", unit.Transform).AddComponent<WorldLabel>();
        (speech.StandsOn, speech.Color) = (name, Color.White);
        name.GameObject.Rectangle!.Size = speech.GameObject.Rectangle!.Size = new Vector2(100, 40);
        name.GameObject.SetActive(hasName);
        page.Test.Step(2);
        page.Test.Host.Interface.Labels.Paint(surface.Canvas, size);
        using var picture = surface.PeekPixels();
        // The name has no colour and leaves its pixels empty. With it, the speech stands in rows
        // 460 to 500 and shows at 465; when the name is inactive, the speech comes down to 500 to
        // 540 and shows at 535.
        Assert.Equal((below, above), (picture.GetPixelColor(960, 535).Alpha, picture.GetPixelColor(960, 465).Alpha));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 255)]
    public void ASpeechBubbleAtTheEdgeCanBeReadWhole(bool staysInView, byte alpha)
    {
        using var page = new TestPage("<Object/>");
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        var unit = new GameObject("unit");
        var label = GameObject.CreateRectangle("label", unit.Transform).AddComponent<WorldLabel>();
        (label.Color, label.StaysInView) = (Color.White, staysInView);
        label.GameObject.Rectangle!.Size = new Vector2(400, 40);
        page.Test.Step(2);
        // WorldToScreen answers from the current position, so the loop needs no step. It stops
        // once the unit is at 1890 or beyond.
        while (camera.WorldToScreen(unit.Transform.Position).X < size.Width - 30)
            unit.Transform.Position += new Vector3(0.05f, 0, 0);
        page.Test.Step();
        page.Test.Host.Interface.Labels.Paint(surface.Canvas, size);
        using var picture = surface.PeekPixels();
        // A label of 400 centred on 1890 begins at 1690, so 1530 is empty. Pushed in until its
        // right end is at 1920, it begins at 1520 and covers 1530.
        Assert.Equal(alpha, picture.GetPixelColor(size.Width - 390, 530).Alpha);
    }

    /// <summary>
    /// The plates span these rows: 380 to 480, clear of the label at 500; the same, with the fence
    /// lowered to 510 by the overhang; and 430 to 530, centred on a parent without height, from
    /// which the plate hangs out. In the second and third case the label moves down below the
    /// fence, so 505 is empty and 535 is covered.
    /// </summary>
    [Theory]
    [InlineData("<Panel anchor='top' margin='0 380 0 0' size='300 100'><with><LabelFence/></with></Panel>", 255, 255)]
    [InlineData("<Panel anchor='top' margin='0 380 0 0' size='300 100'><with><LabelFence overhang='30'/></with></Panel>", 0, 255)]
    [InlineData("<Object at='0 60' size='300 0'><Panel anchor='center' size='300 100'><with><LabelFence/></with></Panel></Object>", 0, 255)]
    [InlineData(
        """
            <Panel anchor="top" margin="0 545 0 0" size="300 50"><with><LabelFence/></with></Panel>
            <Panel anchor="top" margin="0 380 0 0" size="300 130"><with><LabelFence/></with></Panel>
            """,
        0,
        0
    )]
    public void ALabelKeepsClearOfPlatesAndWhatHangsOutBelow(string plates, byte alpha, byte below)
    {
        using var page = new TestPage(plates);
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        new GameObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -10);
        var label = GameObject.CreateRectangle("label", new GameObject("unit").Transform).AddComponent<WorldLabel>();
        label.Color = Color.White;
        label.GameObject.Rectangle!.Size = new Vector2(100, 40);
        page.Test.Step(2);
        page.Test.Host.Interface.Labels.Paint(surface.Canvas, size);
        using var picture = surface.PeekPixels();
        // In the last case the plate from 380 to 510 pushes the label to 510 to 550, where it
        // meets the other at 545, which it had cleared at first. It has to keep clear of both, so
        // 535 is empty too.
        Assert.Equal((alpha, below), (picture.GetPixelColor(960, 505).Alpha, picture.GetPixelColor(960, 535).Alpha));
    }

    [Fact]
    public void ALabelFadesAndSoDoesTheScreenAfterIt()
    {
        using var page = new TestPage("<Panel color='#FFF' anchor='stretch'><with><CanvasGroup alpha='0.5'/></with></Panel>");
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        new GameObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -10);
        var label = GameObject.CreateRectangle("label", new GameObject("unit").Transform).AddComponent<WorldLabel>();
        label.GameObject.Rectangle!.Size = new Vector2(100, 40);
        label.GameObject.AddComponent<CanvasGroup>().Alpha = 0.5f;
        var thin = GameObject.CreateRectangle("thin", label.Transform).AddComponent<Panel>();
        thin.Color = Color.White;
        thin.Alpha = 0.5f;
        thin.GameObject.Rectangle!.Size = new Vector2(100, 40);
        page.Test.Step(2);
        var ui = page.Test.Host.Interface;
        ui.Labels.Paint(surface.Canvas, size);
        // The label has no colour; its white child shows, at half its own alpha times half of the
        // group's: a quarter of 255 is 64.
        Assert.Equal((64, 0), (AlphaAt(960, 530), AlphaAt(1900, 1000)));

        ui.Paint(surface.Canvas, size);
        // The interface puts its picture in place of what was there: 128 laid over the label's 64
        // would come to about 160. The label's group does not fade the screen either.
        Assert.Equal((128, 128), (AlphaAt(960, 530), AlphaAt(1900, 1000)));

        int AlphaAt(int x, int y)
        {
            using var picture = surface.PeekPixels();
            return picture.GetPixelColor(x, y).Alpha;
        }
    }

    [Fact]
    public void AWindowThatGrowsInsideAnotherIsPaintedWhereItIs()
    {
        using var page = new TestPage(
            """
            <Object size="1000 1000">
              <with><Entrance/></with>
              <Panel name="window" color="#F00" size="400 200" at="200 100" pivot="top-left"><with><Entrance/></with></Panel>
            </Object>
            """
        );
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        page.Test.Host.Interface.Paint(surface.Canvas, size);
        using var picture = surface.PeekPixels();

        var window = page.Box("window");
        // Less than full size shows that the entrance is still under way, so the corners are not
        // yet where they will come to rest.
        Assert.InRange(window.ToWorldMatrix.M11, 0.8f, 0.98f);
        var (low, high) = (window.ToScreen(window.Rect.Min), window.ToScreen(window.Rect.Max));
        Assert.Equal((true, true), (IsRed(low.X + 2, low.Y + 2), IsRed(high.X - 2, high.Y - 2)));
        Assert.Equal((false, false), (IsRed(low.X - 2, low.Y + 2), IsRed(high.X + 2, high.Y - 2)));

        // Screen places count upwards and picture rows downwards, so Y is turned over.
        // GetPixelColor undoes the premultiplied alpha, so a half transparent red still reads as
        // bright red.
        bool IsRed(float x, float y) => picture.GetPixelColor((int)x, size.Height - 1 - (int)y) is { Alpha: > 0, Red: > 200 };
    }

    [Fact]
    public void APictureIsTintedSlicedAndShadedByAnEffect()
    {
        // Blue with a green edge of one pixel.
        using var drawn = SKSurface.Create(new SKImageInfo(8, 8));
        drawn.Canvas.Clear(SKColors.Lime);
        drawn.Canvas.DrawRect(1, 1, 6, 6, new SKPaint { Color = SKColors.Blue });
        using var page = new TestPage("<Image name='picture' size='100 100'/>");
        var image = page.Find<Image>("picture");
        image.Sprite = new Sprite(new ImageTexture(drawn.Snapshot(), smooth: false)) { Border = Vector4.One };
        // The border stays one pixel wide, so 912 is blue. Stretched whole, 8 pixels to 100, the
        // green edge would reach 12.5 pixels in and cover it.
        Assert.Equal(["#FF00FF00", "#FF0000FF", "#FF0000FF"], Paint(page, 910, 912, 960));

        image.Color = new Color(1, 0.5f, 0);
        Assert.Equal("#FF008000", Paint(page, 910)[0]);

        var effect = new PictureEffect(
            """
            uniform float part;
            half4 main(float2 at) { return at.x < size.x * part ? half4(1, 0, 0, 1) : picture.eval(at); }
            """
        );
        (image.Color, image.Effect) = (null, effect);
        effect.Set("part", 0.5f);
        // Half of 100 is 50: 950 lies 40 from the left edge and turns red, 970 lies 60 from it and
        // shows the picture.
        Assert.Equal(["#FFFF0000", "#FF0000FF"], Paint(page, 950, 970));
        effect.Set("part", 0); // a new value is painted without anybody asking
        page.Test.Step();
        Assert.True(page.Test.Host.Interface.NeedsPaint);
    }

    [Fact]
    public void APictureThatCoversIsCutAndNotStretched()
    {
        // Blue with a wide green edge on the left and on the right.
        using var drawn = SKSurface.Create(new SKImageInfo(12, 4));
        drawn.Canvas.Clear(SKColors.Lime);
        drawn.Canvas.DrawRect(4, 0, 4, 4, new SKPaint { Color = SKColors.Blue });
        using var page = new TestPage("<Image name='picture' size='100 100'/>");
        var image = page.Find<Image>("picture");
        image.Sprite = new Sprite(new ImageTexture(drawn.Snapshot(), smooth: false));
        // Stretched, the 12 columns fill 100 and the green edge reaches 33 pixels in, past 912.
        Assert.Equal(["#FF00FF00", "#FF0000FF"], Paint(page, 912, 960));
        image.Covers = true;
        // To cover, the 4 rows grow to 100 and the 12 columns to 300. Of those the middle 100 are
        // kept, which are just the blue ones.
        Assert.Equal(["#FF0000FF", "#FF0000FF"], Paint(page, 912, 1008));
    }

    /// <summary>
    /// Steps the page first, so that changes made just before are in the picture, then reads the
    /// given columns in its middle row. SKColor writes #aarrggbb in lower case, hence the change to
    /// upper case.
    /// </summary>
    private static string[] Paint(TestPage page, params int[] places)
    {
        page.Test.Step();
        using var picture = page.Test.Host.Renderer.CapturePicture();
        using var pixels = SKBitmap.FromImage(picture);
        return [.. places.Select(x => pixels.GetPixel(x, 540).ToString().ToUpperInvariant())];
    }
}
