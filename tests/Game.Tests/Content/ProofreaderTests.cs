/*
 * Writes a small layout into a content folder of its own, builds it in a TestHost and compares
 * what Proofreader reports with the fault expected. Each case stands alone, with its own folder
 * and host, both disposed at the end.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Templates;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Content;

public sealed class ProofreaderTests
{
    /// <summary>
    /// Many cases come in pairs that mark where a fault begins. "Two words" fits a button 400 wide
    /// but not one of 140, and a gap of 16 parts two texts that run together at 0. On the button of
    /// 90, a panel of 60 moved by 40 covers 35 by 60 and is reported, while one of 30 at its corner
    /// covers 15 by 15 and is not. A null means that nothing at all may be reported.
    /// </summary>
    [Theory]
    [InlineData("""<Button width="400" label="Two words"/>""", null)]
    [InlineData("""<Button width="140" label="Two words"/>""", "is cut off")]
    [InlineData("""<Text size="200 40" text="More words than one line can hold"/>""", "is cut off")]
    [InlineData("""<Text size="200 40" overflow="cut" text="More words than one line can hold"/>""", null)]
    [InlineData("""<Text size="60 400" text="Workbench"/>""", "is cut off")]
    [InlineData("""<Text size="110 400" text="ショーウィンドウ"/>""", "is cut off")]
    [InlineData("""<Text size="110 400" text="全員達成"/>""", "ends a line inside a word")]
    [InlineData("""<Panel style="plate" size="100"><Text anchor="center" text="Two long words"/></Panel>""", "leaves its plate")]
    [InlineData("""<Row color="#000" anchor="center" align="center"><Text text="Two words"/></Row>""", "touches both sides")]
    [InlineData(
        """<Panel clips="true" size="100 60"><Text wraps="false" overflow="spill" text="Two long words"/></Panel>""",
        "is cut through"
    )]
    [InlineData("""<Text anchor="right" at="40 0" text="Two words"/>""", "leaves the screen")]
    [InlineData("""<Text anchor="center" text="Popup_Shop_Title"/>""", "is no finished text")]
    [InlineData("""<Text anchor="center" text="AlertJoinFailed"/>""", "is no finished text")]
    [InlineData("""<Text anchor="center" text="{0} coins"/>""", "is no finished text")]
    [InlineData("""<Text anchor="center" text="Words"/><Panel color="#000" anchor="center" at="40 0" size="60"/>""", "lies under")]
    [InlineData("""<Text anchor="center" text="Words"/><Panel color="#000" anchor="center" size="400"/>""", null)]
    [InlineData("""<Text anchor="center" text="Words"/><Text anchor="center" at="40 0" text="Others"/>""", "lies under")]
    [InlineData("""<Row anchor="center" gap="0"><Text text="Catches"/><Text text="Finds"/></Row>""", "runs into")]
    [InlineData("""<Row anchor="center" gap="16"><Text text="Catches"/><Text text="Finds"/></Row>""", null)]
    [InlineData("""<Button anchor="center" size="90"/><Panel color="#000" anchor="center" at="40 0" size="60"/>""", "lies under")]
    [InlineData("""<Button anchor="center" size="90"/><Panel color="#000" anchor="center" at="45 45" size="30"/>""", null)]
    [InlineData("""<Row color="#000" anchor="center" size="200 60"><Text/></Row>""", "has nothing on it")]
    [InlineData("""<Row color="#000" anchor="center" size="200 60"><Text/><Icon shape="coin" size="34"/></Row>""", null)]
    [InlineData("""<Button style="square" icon="gear"/>""", "neither a word nor a hint")]
    [InlineData("""<Button style="square" icon="gear" hint="Settings"/>""", null)]
    [InlineData("""<Button style="smallTile" icon="check"><Text text="Go" width="88"/></Button>""", "in the middle below its icon")]
    [InlineData("""<Button style="smallTile" icon="check" label="Go"/>""", null)]
    public void ItFindsWhatCannotBeRead(string layout, string? fault)
    {
        using var content = new TestContent();
        content.Write("Page.xml", $"<Canvas>{layout}</Canvas>");
        // The page is written before the host starts, and the shipped content is given as a second
        // root beside it.
        using var test = new TestHost(new HostOptions { ContentRoots = [content.Folder, TestContent.Shipped] });
        Template.Create("Page");
        // The page is only created so far; a frame has to pass before it is judged as a player
        // would see it.
        test.Step();
        // An expected fault must be the only one. A second finding fails the case, even if the
        // first is right, while the wording is compared only in part.
        if (fault == null)
            Assert.Empty(Proofreader.FaultsOn(test.Host));
        else
            Assert.Contains(fault, Assert.Single(Proofreader.FaultsOn(test.Host)));
    }
}
