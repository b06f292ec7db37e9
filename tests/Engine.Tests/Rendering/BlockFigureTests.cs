/*
 * Checks that a figure made from a template wears models on its named parts, and that a clone can
 * be changed without touching the figure it came from. The test writes a small template of its own
 * and names the shipped content as a second root, where the hats and the key come from. After a
 * change it steps the host before it counts children.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Tests.Rendering;

public class BlockFigureTests
{
    [Fact]
    public void FiguresWearThingsAndCopiesAreDyedAlone()
    {
        using var content = new TestContent().Write(
            "Figure.xml",
            """
            <BlockFigure face="Smile" dye1="#E8743B">
              <wear on="hat" model="Models/Hats/Egg"/>
              <wear on="back" model="Models/Backs/WindUpKey"/>
              <Object name="hat"/>
              <Object name="back"/>
              <Object name="faces"><Object name="Smile"/><Object name="Joy" active="false"/></Object>
            </BlockFigure>
            """
        );
        using var test = new TestHost(new HostOptions { ContentRoots = [content.Folder, TestContent.Shipped] });
        var pip = Template.Create<BlockFigure>("Figure");
        var hat = pip.GameObject.Find("hat")!.Transform;
        Assert.Single(hat.Children);

        // The crown takes the place of the egg, so one child remains.
        pip.PutOn("hat", test.Host.Templates.Find("Models/Hats/Crown"));
        test.Step();
        Assert.Single(hat.Children);

        var copy = pip.Clone();
        copy.Dye1 = Color.Black;
        copy.Face = "Joy";
        test.Step();
        Assert.NotEqual(Color.Black, pip.Dye1);
        // The clone must neither lose the hat it was copied with nor put on another.
        Assert.Single(copy.GameObject.Find("hat")!.Transform.Children);
        Assert.Equal(["Joy"], Faces(copy));
        Assert.Equal(["Smile"], Faces(pip));

        // OwnMaterial belongs to this one model: white here leaves the figure's dye black.
        var key = copy.GameObject.Find("back")!.GetComponentInChildren<BlockModel>()!;
        key.OwnMaterial.Set("_Color1", Color.White);
        Assert.Equal((Color.White, Color.Black), (key.OwnMaterial.GetColor("_Color1"), copy.Dye1));

        copy.PutOn("hat", null);
        test.Step();
        Assert.Empty(copy.GameObject.Find("hat")!.Transform.Children);

        static IEnumerable<string> Faces(BlockFigure figure) =>
            figure.GameObject.Find("faces")!.Transform.Children.Where(face => face.GameObject.ActiveSelf).Select(face => face.Name);
    }
}
