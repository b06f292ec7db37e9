/*
 * Puts widgets under strain: one that throws on demand, and texts of some 400,000 characters.
 * Broken throws in the one stage it is given, layout, painting or typing, and counts how often.
 * The fault test gives that component the focus, then changes the page, presses a key and captures
 * a picture, so that a round passes through the three stages while its neighbours must go on
 * working.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Tests.UI;

public class FaultTests
{
    [Theory]
    [InlineData("layout")]
    [InlineData("painting")]
    [InlineData("typing")]
    public void AFaultInAWidgetIsLoggedOnceAndTheRestOfTheScreenWorks(string stage)
    {
        using var page = new TestPage(
            "<Panel name='box' size='10 10'/><Text name='label' anchor='top-left'/><Panel name='red' size='50 50' color='#FF0000'/>"
        );
        // Broken is to take the panel's place on the same object, so the panel is destroyed and a
        // step run before it is added.
        page.Find<Panel>("box").Destroy();
        page.Test.Step();
        var broken = page.Box("box").GameObject.AddComponent<Broken>();
        broken.Stage = stage;
        page.Test.Host.Interface.Focus.Set(broken);

        for (var round = 1; round <= 3; round++)
        {
            var before = page.Box("label").Size.X;
            page.Find<Text>("label").Text = new string('W', round);
            page.Box("box").Size = new Vector2(100 * round);
            page.Test.Press(Key.A);
            using var picture = page.Test.Host.Renderer.CapturePicture();
            using var pixels = SKBitmap.FromImage(picture);
            // The red panel comes after the box in the template and lies over its middle, so red
            // here means that painting went on past the fault.
            Assert.Equal(SKColors.Red, pixels.GetPixel(960, 540));
            Assert.True(page.Box("label").Size.X > before);
        }
        // More than one failure shows that the component is still called after its first fault.
        Assert.True(broken.Failures > 1);
        page.Test.ExpectError($"broken in {stage}");
    }

    /// <summary>Work that grew with the square of the length would take hours here.</summary>
    [Theory]
    [InlineData("W", false)]
    [InlineData("<u>so</u> long ", true)]
    public void AHugeTextIsMeasuredAndPainted(string piece, bool wraps)
    {
        using var page = new TestPage("<Text name='text' size='300 60' rich='true'/>");
        var text = page.Find<Text>("text");
        text.Wraps = wraps;
        // The second piece has 15 characters, so 26,666 of them make 399,990.
        text.Text = string.Concat(Enumerable.Repeat(piece, 400_000 / piece.Length));
        page.Test.Step();
        page.Test.Host.Renderer.CapturePicture().Dispose();
        Assert.True(text.SizeOf(text.Text).X > 1_000_000);
    }

    private sealed class Broken : Graphic, IFocusable
    {
        public string Stage { get; set; } = "";
        public int Failures { get; private set; }
        public bool CanFocus => true;

        public void OnFocus(bool byKey) { }

        public void OnBlur() { }

        public bool OnInput(in InputEvent input)
        {
            FailIn("typing");
            return false;
        }

        protected override void Arrange() => FailIn("layout");

        protected override void Paint(Painter painter) => FailIn("painting");

        private void FailIn(string stage)
        {
            if (stage != Stage)
                return;
            Failures++;
            throw new InvalidOperationException($"broken in {stage}");
        }
    }
}
