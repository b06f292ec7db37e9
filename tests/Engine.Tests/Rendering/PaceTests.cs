/*
 * Runs a stage for many frames to check how work is spread over them: how often pictures are drawn
 * with and without the focus, and how preloaded templates are prepared in the background.
 * Preloading is proved by planted mistakes, whose errors appear when a template is really worked
 * out or painted.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.Rendering;

[Collection("Graphics")]
public class PaceTests
{
    [Theory]
    [InlineData(InputKind.FocusGained, 60, 60)]
    [InlineData(InputKind.FocusLost, 10, 11)]
    public void WithoutTheFocusFewPicturesAreDrawnButEveryFrameRuns(InputKind focus, int min, int max)
    {
        using var stage = new Stage();
        var box = Stage.AddBox("#FF0000", new Vector3(0, 0, 3));
        stage.Host.Input.Post(new InputEvent(focus));
        var moves = 0;

        for (var frame = 0; frame < 60; frame++)
        {
            // The box moves in every frame, so there is always something new to draw. The count
            // shows that posted work runs even in frames without a picture.
            stage.Host.Dispatcher.Post(() => box.Transform.Position = new Vector3(++moves / 100f, 0, 3));
            stage.Step();
        }

        Assert.Equal(60, moves);
        Assert.InRange(stage.Renderer.DrawnFrames, min, max);
    }

    [Fact]
    public void APreloadReachesWhatItsTemplatesNameAlsoInACircle()
    {
        // Window names Hall again, so following the names has to end at a template already met and
        // still reach Cell.
        using var content = new TestContent()
            .Write("Hall.xml", """<Preload templates="Window"/>""")
            .Write("Window.xml", """<Preload templates="Cell, Hall"/>""")
            .Write("Cell.xml", "<Object misspelt='1'/>");
        using var stage = new Stage(content.Folder);

        Template.Create("Hall");
        stage.Step(120);

        stage.ExpectError("Cell.xml"); // only working it out finds the mistake
    }

    [Fact]
    public void WhatIsPreloadedIsPaintedOnceWhereNobodySeesOrFindsIt()
    {
        using var content = new TestContent()
            .Write("Hall.xml", """<Preload templates="Window"/>""")
            .Write("Window.xml", """<Panel anchor="stretch" color="#FF0000"><Icon shape="misspelt"/></Panel>""");
        using var stage = new Stage(content.Folder);

        Template.Create("Hall");
        stage.Step(120);

        stage.ExpectError("There is no icon 'misspelt'"); // only painting looks for it
        // The red panel would fill this pixel if the preloaded copy were visible.
        Assert.Equal(["#000000"], stage.Look(1, 1));
        Assert.Empty(stage.Host.Objects.FindAll<Icon>(includeInactive: true));
    }
}
