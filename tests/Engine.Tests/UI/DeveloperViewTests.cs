/*
 * Opens the developer view over a small page with F12, finds its text among the host's objects and
 * closes it again with the same key.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.UI;

public sealed class DeveloperViewTests
{
    [Fact]
    public void AKeyShowsWhatIsUnderThePointerAndWhatAFrameTakes()
    {
        using var page = new TestPage(
            """<Panel name="shelf" size="400 300"><Button name="hat" size="200 100"><Text text="A hat"/></Button></Panel>"""
        );
        DeveloperView.AddTo(page.Test.Host);
        // The mouse is posted before F12, so the view has an object under the pointer to list.
        page.Input.Post(InputEvent.MouseMove(TestPage.MiddleOf(page.Box("hat"))));

        page.Test.Press(Key.F12);
        page.Test.StepSeconds(0.6f);
        var shown = page.Test.Host.Objects.FindAll<Text>().Single(static text => text.Text.Contains("Drawing"));
        Assert.Matches(@"shelf: Panel\s+hat: Button", shown.Text);

        page.Test.Press(Key.F12);
        page.Test.Step();
        Assert.False(shown.IsAlive);
    }
}
