using Hubbub.Engine.Maths;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Tests.UI;

public class PaintingTests
{
    [Fact]
    public void AQuietPageCostsNothingAndAChangePaintsOnlyWhatItTouches()
    {
        using var page = new TestPage("""
            <Panel color="panel"/>
            <Row style="plate" anchor="top-left" padding="40" gap="20"><Button name="button" label="Play" icon="jump"/><Bar name="bar" width="300"/></Row>
            <Panel name="moving" color="#F00" size="100 100" at="400 0"/>
            """);
        var size = new Size(1920, 1080);
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var ui = page.Test.Host.Interface;
        ui.Paint(surface.Canvas, size);
        page.Test.Step(10);

        var before = GC.GetAllocatedBytesForCurrentThread();
        page.Test.Step(100);
        Assert.Equal((0, false), (GC.GetAllocatedBytesForCurrentThread() - before, ui.NeedsPaint));

        // Whatever is painted over the old picture shows where the interface painted again.
        surface.Canvas.Clear(SKColors.Magenta);
        page.Box("moving").AnchoredPosition = new(450, 0);
        page.Test.Step();
        ui.Paint(surface.Canvas, size);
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
}
