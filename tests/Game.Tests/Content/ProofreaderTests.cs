using Hubbub.Engine.Hosting;
using Hubbub.Engine.Templates;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Content;

public sealed class ProofreaderTests
{
    [Theory]
    [InlineData("""<Button width="400" label="Two words"/>""", null)]
    [InlineData("""<Button width="140" label="Two words"/>""", "is cut off")]
    [InlineData("""<Text size="200 40" text="More words than one line can hold"/>""", "is cut off")]
    [InlineData("""<Text size="60 400" text="Workbench"/>""", "is cut off")]
    [InlineData("""<Panel style="plate" size="100"><Text anchor="center" text="Two long words"/></Panel>""", "leaves its plate")]
    [InlineData("""<Text anchor="right" at="40 0" text="Two words"/>""", "leaves the screen")]
    [InlineData("""<Button style="square" icon="gear"/>""", "neither a word nor a hint")]
    [InlineData("""<Button style="square" icon="gear" hint="Settings"/>""", null)]
    public void ItFindsWhatCannotBeRead(string layout, string? fault)
    {
        using var content = new TestContent();
        content.Write("Page.xml", $"<Canvas>{layout}</Canvas>");
        using var test = new TestHost(new HostOptions { ContentRoots = [content.Folder, TestContent.Shipped] });
        var page = Template.Create("Page");
        test.Step();
        if (fault == null)
            Assert.Empty(Proofreader.FaultsIn(page));
        else
            Assert.Contains(fault, Assert.Single(Proofreader.FaultsIn(page)));
    }
}
