/*
 * Checks the sizes and places that layout gives to boxes, starting from a screen of 1920 by 1080.
 * A test builds a page from a template, which is laid out by the time it can be read, then may
 * change a box, a text or the display and let layout run again, by LayoutNow on the outermost
 * container or by a step of the host. Positions count upwards from the lower left corner of the
 * screen, so a box at the top has a high Y.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.UI;

public class LayoutTests
{
    [Fact]
    public void ARowSharesItsWidthAndFollowsEveryChange()
    {
        using var page = new TestPage(
            """
            <Row name="row" anchor="top-left" width="1000" height="100" padding="10 0" gap="20">
              <Panel name="fixed" size="200 50"/>
              <Panel name="one" height="40" grow="1"/>
              <Panel name="three" height="40" grow="3"/>
              <Panel name="corner" anchor="top-right" size="30 30"/>
            </Row>
            """
        );
        // 980 within the padding, less 200 and two gaps: 740 in four shares.
        Assert.Equal([200, 185, 555, 30], new[] { "fixed", "one", "three", "corner" }.Select(name => page.Box(name).Width));
        // The row takes the top 100 of 1080, so its middle is at 1030, and the panel of 40 is
        // centred in it.
        Assert.Equal(new Vector2(10 + 200 + 20 + 185 / 2f, 1030), TestPage.MiddleOf(page.Box("one")));

        // A hidden child gives up its gap too: 980 less one gap of 20 is 960, in shares of 240.
        page.Box("fixed").GameObject.SetActive(false);
        page.Test.Step();
        Assert.Equal((240f, 720f), (page.Box("one").Width, page.Box("three").Width));

        page.Box("row").Width = 520;
        page.Box("row").LayoutNow();
        Assert.Equal((120f, 360f), (page.Box("one").Width, page.Box("three").Width));

        // The 60 that the limit takes from the larger panel are not handed to the other, which
        // stays at 120.
        page.Box("three").MaxWidth = 300;
        page.Box("row").LayoutNow();
        Assert.Equal((120f, 300f), (page.Box("one").Width, page.Box("three").Width));
    }

    [Fact]
    public void APanelIsAsLargeAsItsContentAndItsParentsKnowAtOnce()
    {
        using var page = new TestPage(
            """
            <Column name="outer" anchor="top-left" padding="20" gap="10" width="300">
              <Row name="chip" padding="8" gap="4" wraps="true"><Panel size="100 30"/><Panel size="100 30"/><Panel size="100 50"/></Row>
              <Text name="text" textSize="40" text="one two three four"/>
            </Column>
            """
        );
        var text = page.Find<Text>("text");
        Assert.Equal(8 + 30 + 4 + 50 + 8, page.Box("chip").Height);
        Assert.Equal(100, page.Box("text").Height); // two lines of 50
        Assert.Equal(20 + 100 + 10 + 100 + 20, page.Box("outer").Height);

        text.Text = "one";
        page.Box("outer").LayoutNow();
        Assert.Equal(200, page.Box("outer").Height);
        Assert.Equal(new Vector2(260, 50), text.GameObject.Rectangle!.Size);
    }

    [Fact]
    public void InAColumnThatIsTooShortTheLastTextGivesUpLines()
    {
        using var page = new TestPage(
            """
            <Column name="column" anchor="top-left" size="300 200" textSize="40">
              <Text name="first" text="one two three four"/>
              <Text name="last" text="one two three four five six seven eight"/>
              <Panel name="foot" height="50"/>
            </Column>
            """
        );
        // The first text keeps its two lines of 50 and the foot its 50, which leaves 50 of the
        // 200, one line, for the last text.
        Assert.Equal([100, 50, 50], new[] { "first", "last", "foot" }.Select(name => page.Box(name).Height));
        Assert.Equal(TestPage.MiddleOf(page.Box("column")).Y - 75, TestPage.MiddleOf(page.Box("foot")).Y);
    }

    [Theory]
    [InlineData(2, 208)]
    [InlineData(9, 300)]
    public void AHorizontalListIsAsWideAsItsContentUpToItsGreatestWidth(int pictures, float width)
    {
        using var page = new TestPage(
            $"""
            <Row anchor="top-left">
              <ScrollView name="list" horizontal="true" vertical="false" maxWidth="300"><Row gap="8">{string.Concat(
                Enumerable.Repeat("<Panel size='100 50'/>", pictures)
            )}</Row></ScrollView>
            </Row>
            """
        );
        // Two pictures need 2 * 100 + 8 = 208. Nine would need 964 and are held at 300.
        Assert.Equal(new Vector2(width, 50), page.Box("list").Size);
    }

    [Theory]
    [InlineData(5, 4, 2)] // the width holds four cells of 100 with gaps of 20
    [InlineData(4, 4, 1)]
    [InlineData(0, 0, 0)]
    public void AGridFillsItsLines(int cells, int columns, int lines)
    {
        using var page = new TestPage(
            $"""
            <Grid name="grid" anchor="top-left" width="500" cell="100 60" gap="20 10">{string.Concat(
                Enumerable.Repeat("<Panel/>", cells)
            )}</Grid>
            """
        );
        var places = page.Box("grid").Children.Select(cell => cell.LocalPosition).ToArray();
        Assert.Equal(columns, places.Select(place => place.X).Distinct().Count());
        Assert.Equal(lines, places.Select(place => place.Y).Distinct().Count());
        // A line takes 60 and a gap of 10, with no gap after the last: two lines make 130. Without
        // the Max an empty grid would be expected at -10.
        Assert.Equal(Math.Max(0, lines * 70 - 10), page.Box("grid").Height);
    }

    /// <summary>
    /// The scale is the smaller of both ratios to 1920 by 1080: for 800 by 600 that is 800 / 1920 =
    /// 0.4167, and the height becomes 600 / 0.4167 = 1440. An upright screen is held against 1080
    /// by 1920 instead.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 1920, 1080, 1)]
    [InlineData(2560, 1080, 2560, 1080, 1)]
    [InlineData(800, 600, 1920, 1440, 0.4167f)]
    [InlineData(540, 960, 1080, 1920, 0.5f)]
    public void TheCanvasKeepsItsReferenceInViewOnEveryScreen(int width, int height, float canvasWidth, float canvasHeight, float scale)
    {
        using var page = new TestPage("<Panel name='edge' anchor='bottom-stretch' height='90'/>");
        ((HeadlessDisplay)page.Test.Host.Display).Size = new Size(width, height);
        page.Test.Step();

        var canvas = page.Canvas.GameObject.Rectangle!;
        Assert.Equal((canvasWidth, canvasHeight), (MathF.Round(canvas.Width), MathF.Round(canvas.Height)));
        Assert.Equal(scale, page.Canvas.Scale, 4);
        Assert.Equal(canvas.Width, page.Box("edge").Width);
        Assert.Equal(width / 2f, page.Box("edge").Position.X, 0.01f); // a world position is a pixel

        ((HeadlessDisplay)page.Test.Host.Display).Size = default; // minimised
        page.Test.Step();
        // With no size to fit, the canvas keeps the width it had.
        Assert.Equal(canvasWidth, MathF.Round(canvas.Width));
    }

    [Fact]
    public void AScreenThatOpensInAMinimisedWindowIsThereWhenThePlayerIsBack()
    {
        using var page = new TestPage("<Panel/>");
        var display = (HeadlessDisplay)page.Test.Host.Display;
        var size = display.Size;
        display.Size = default;
        page.Test.Step();
        // This canvas is made while the display has no size, so it has no earlier size of its own
        // to fall back on.
        var next = Template.Create<Canvas>("Page");
        page.Test.Step();

        display.Size = size;
        page.Test.Step();

        Assert.Equal(page.Canvas.GameObject.Rectangle!.Size, next.GameObject.Rectangle!.Size);
    }

    [Fact]
    public void FittersPlaceTheirRectangleWheneverTheScreenChanges()
    {
        using var page = new TestPage(
            """
            <Panel name="safe"><with><SafeArea conformY="true"/></with></Panel>
            <Panel name="sides"><with><SafeArea/></with></Panel>
            """
        );
        page.Test.Host.Interface.SafeMargins = new Edges(60, 20, 0, 0);
        page.Test.Step();
        Assert.Equal(new Vector2(1860, 1060), page.Box("safe").Size);
        Assert.Equal(new Vector2(1860, 1080), page.Box("sides").Size);

        ((HeadlessDisplay)page.Test.Host.Display).Size = new Size(960, 720); // half the size, and higher
        page.Test.Step();
        // The margins are screen pixels: at a scale of 0.5 they take twice as many canvas units,
        // 120 and 40.
        Assert.Equal(new Vector2(1920 - 120, 1440 - 40), page.Box("safe").Size);
    }
}
