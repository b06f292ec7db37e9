/*
 * Checks how XML templates, parts, themes and scenes become wired objects, and how mistakes in
 * them are reported. A test writes its files into a temporary content folder, calls Start for a
 * host that reads this folder, creates a template or loads a scene, and examines the components
 * that come out. The elements in the XML, such as Dialog, Label and Knob, are the small components
 * of this test assembly, which the host is told to search. Files come before the first Start,
 * except where a test changes them under a running host.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Tests.Templates;

public sealed class TemplateTests : IDisposable
{
    private readonly TestContent _content = new();
    /// <summary>
    /// Lazy, so that a test can write its files before the host starts and reads them.
    /// </summary>
    private readonly Lazy<TestHost> _host;

    public TemplateTests() =>
        _host = new Lazy<TestHost>(() =>
            new TestHost(new HostOptions { ContentRoots = [_content.Folder], ComponentAssemblies = [typeof(TemplateTests).Assembly] })
        );

    public void Dispose()
    {
        // Value would start a host here if the test had not done so. The host goes before the
        // content, so that the folder still exists while it closes.
        _host.Value.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void AScreenStandsWiredBeforeItsCreationHookRuns()
    {
        _content.Write(
            "Popups/Sell.xml",
            """
            <Dialog mood="cheerful" sides="left right" step="3 4" limit="7" prices="1.5, 20" pages="#pageA, , #pageC" target="#title" cell="Cells/Row">
              <sections template="#row" height="40" heading="Friends, near"/>
              <sections height="20"/>
              <Label id="title" text="Sell this hat?" color="#FF0000 50%"/>
              <Plate name="Buttons">
                <Knob id="knobs[0]" clicked="Choose(3); Say('a, b')" turned="Turn"/>
                <Knob id="knobs[2]" clicked="#row.SetActive(true)"><with><Weight mass="2.5"/></with></Knob>
              </Plate>
              <Object id="row" active="false"/>
              <Plate id="pageA"/>
              <Plate id="pageC"/>
            </Dialog>
            """
        );
        _content.Write("Cells/Row.xml", "<Label text='cell'/>");
        Start();

        // The file is Popups/Sell.xml, so the case of the letters does not matter in a template's
        // name.
        var dialog = Template.Create<Dialog>("popups/sell");
        // OnCreate copies the title's text, so this holds only if the title field was wired and
        // its text set before the hook ran.
        Assert.Equal("Sell this hat?", dialog.SeenAtCreation);
        Assert.Equal(
            (Mood.Cheerful, Sides.Left | Sides.Right, new Vector2(3, 4), 7),
            (dialog.Mood, dialog.Sides, dialog.Step, dialog.Limit)
        );
        Assert.Equal([1.5f, 20f], dialog.Prices);
        // The blank between two commas in pages keeps its place as null, so pageC stays third.
        Assert.Equal(["pageA", null, "pageC"], dialog.Pages.Select(page => page?.Name));
        // The ids knobs[0] and knobs[2] make an array of three with a gap at index 1.
        Assert.Equal([true, false, true], dialog.knobs.Select(knob => knob != null));
        Assert.Same(dialog.title, dialog.Target);
        Assert.Equal(new Color(1, 0, 0, 0.5f), dialog.title!.Color);
        // Two sections elements fill one list in their order. The comma in "Friends, near" does
        // not split the text, and what the second element leaves out keeps its default.
        Assert.Equal([(dialog.row, 40f, "Friends, near"), (null, 20f, "")], dialog.Sections.Select(s => (s.Template, s.Height, s.Heading)));
        Assert.Equal(2.5f, dialog.GetComponentInChildren<Weight>()!.mass);
        Assert.Equal("cell", dialog.Cell!.Create<Label>(dialog.Transform).Text);

        var copy = dialog.Clone(); // a copy answers for itself
        // The copy's signals must reach the copy's own Dialog and its own row. If they still
        // pointed to the first dialog, its Calls would fill up and its row would become active.
        copy.knobs[0]!.Clicked.Invoke();
        copy.knobs[0]!.Turned.Invoke(0.5f);
        copy.knobs[2]!.Clicked.Invoke();
        // The quotes in Say('a, b') keep the comma in one argument, and the missing mood takes the
        // default of the method's parameter. Turn is named without parentheses and receives the
        // value the signal was invoked with.
        Assert.Equal(["choose 3", "say a, b Cheerful", "turn 0.5"], copy.Calls);
        Assert.True(copy.row!.ActiveSelf);
        Assert.Empty(dialog.Calls);
        Assert.False(dialog.row!.ActiveSelf);
    }

    [Fact]
    public void APartIsUsedLikeAnElementAndEachUseHasItsOwnIds()
    {
        // Braces mark what a use of the part fills in: {text} must be given, {size|30} falls back
        // to 30, and {tint|} falls back to nothing. The children of the using element go where
        // Slot stands.
        _content.Write(
            "Parts/Choice.xml",
            """
            <Plate corner="8" color="#FFF">
              <Label id="caption" text="{text}" fontSize="{size|30}" color="{tint|}"/>
              <Knob clicked="{chosen}" turned="#caption.Destroy"/>
              <Slot/>
              <Object name="after"/>
            </Plate>
            """
        );
        _content.Write(
            "Popups/Ask.xml",
            """
            <Dialog>
              <Label id="title" text="Where to?"/>
              <Choice name="left" text="Go {0}" chosen="Choose(1)" corner="12"/>
              <Choice text="Stay" size="40" chosen="#title.SetActive(false)"><Object name="inside"/></Choice>
            </Dialog>
            """
        );
        Start();

        var dialog = Template.Create<Dialog>("Popups/Ask");
        var left = dialog.GameObject.Find("left")!;
        // The part has no placeholder for corner, so the 12 given at the use goes to the part's
        // root and replaces its 8. The colour was not given and stays as the part has it.
        Assert.Equal((12f, Color.White), (left.GetComponent<Plate>()!.Corner, left.GetComponent<Plate>()!.Color));
        // "Go {0}" arrives unchanged, so braces in a filled-in value are not taken for another
        // placeholder.
        Assert.Equal(("Go {0}", 30f), (left.GetComponentInChildren<Label>()!.Text, left.GetComponentInChildren<Label>()!.FontSize));
        left.GetComponentInChildren<Knob>()!.Clicked.Invoke();
        // Choose(1) was written in the popup and passed through the part, and it is found on the
        // popup's Dialog.
        Assert.Equal(["choose 1"], dialog.Calls);

        var stay = dialog.GameObject.Find("Choice")!;
        // This use has no name and is called after the part. The object written inside it stands
        // at the slot, between Knob and "after".
        Assert.Equal(["caption", "Knob", "inside", "after"], stay.Transform.Children.Select(child => child.Name));
        stay.GetComponentInChildren<Knob>()!.Clicked.Invoke();
        // #title is an id of the popup, not of the part, so a reference passed in as an attribute
        // is looked up where it was written.
        Assert.False(dialog.title!.GameObject.ActiveSelf);
    }

    [Fact]
    public void StylesComeFromTheThemeBasesFirst()
    {
        // Label derives from Plate, so a Label takes the Plate style first, then the plain Label
        // style, then the named one, with "like" bringing in the style it builds on. The names
        // gap, title, ink and sun stand for the theme's sizes and colours.
        _content.Write(
            "Theme.xml",
            """
            <Theme>
              <Colors ink="#102030" sun="#FFC53A"/>
              <Sizes title="44" gap="8"/>
              <Styles>
                <Plate corner="gap" color="ink"/>
                <Label fontSize="30" height="40"/>
                <Label style="loud" fontSize="title"/>
                <Label style="warm" like="loud" color="sun 66%"/>
              </Styles>
            </Theme>
            """
        );
        _content.Write("Cells/Row.xml", "<Plate><Label style='warm' corner='2'/><Label/></Plate>");
        Start();

        var labels = Template.Create("Cells/Row").GetComponentsInChildren<Label>();
        // "warm" gets 44 from "loud", which reads it from the size "title", and 66% of the colour
        // sun. The corner written on the element wins over the 8 from the Plate style.
        Assert.Equal((44f, 2f, 0.66f), (labels[0].FontSize, labels[0].Corner, labels[0].Color.A));
        Assert.Equal((30f, 8f, 40f), (labels[1].FontSize, labels[1].Corner, labels[1].GameObject.Rectangle!.Height));
        Assert.Equal(Color.Parse("#102030"), labels[1].Color);
    }

    // In a parent of 400 by 200 whose lower left corner is 0, 0.
    [Theory]
    [InlineData("", 0, 0, 400, 200)]
    [InlineData("size='100 50'", 150, 75, 100, 50)]
    [InlineData("height='20'", 0, 90, 400, 20)]
    [InlineData("anchor='top-left' size='100 50' margin='10 20'", 10, 130, 100, 50)]
    [InlineData("anchor='top-left' size='100 50' margin='10 20' pivot='center'", 10, 130, 100, 50)]
    [InlineData("anchor='right' size='100 50' margin='10' at='0 5'", 290, 80, 100, 50)]
    [InlineData("anchor='bottom-stretch' height='30' margin='1 2 3 4'", 1, 4, 396, 30)]
    [InlineData("anchor='0.5 0 1 1'", 200, 0, 200, 200)]
    public void ARectangleHangsOnItsAnchor(string attributes, float x, float y, float width, float height)
    {
        // Margins are written left, top, right, bottom, or as one value for each axis. For anchor
        // right with margin 10, x is 400 - 10 - 100 = 290 and y is (200 - 50) / 2 + 5 = 80. For
        // bottom-stretch with 1 2 3 4, x is 1, y is 4 and the width is 400 - 1 - 3 = 396.
        _content.Write("Cells/Box.xml", $"<Plate size='400 200' pivot='bottom-left'><Plate {attributes}/></Plate>");
        Start();
        var child = Template.Create("Cells/Box").Transform.Children[0].GameObject.Rectangle!;
        // LocalPosition is the place of the pivot and Rect.Min is measured from it, so the sum is
        // the lower left corner whatever the pivot. The parent's own pivot is its lower left
        // corner, which makes that the origin.
        var corner = child.LocalPosition + new Vector3(child.Rect.Min, 0);
        Assert.Equal((x, y, width, height), (corner.X, corner.Y, child.Width, child.Height));
    }

    [Fact]
    public void ASceneOfSeveralRootsWakesAsOne()
    {
        _content.Write(
            "Scenes/Town.xml",
            """
            <Scene>
              <Dialog name="screen"/>
              <Object name="ball" at="1 2 3" turn="90" scale="2"><with><Weight/></with><Label id="title" text="far away"/></Object>
              <Object name="asleep" active="false"/>
            </Scene>
            """
        );
        var host = Start();
        host.Host.Scenes.Load("Town");
        host.Step(2);

        Assert.Equal(["screen", "ball", "asleep"], host.Host.Scenes.Active.Roots.Select(root => root.Name));
        // The title lies under another root than the Dialog. So ids are shared by the whole scene,
        // and the hooks ran only after all roots were built.
        Assert.Equal("far away", host.Host.Objects.FindFirst<Dialog>()!.SeenAtCreation);
        var ball = host.Host.Objects.Find("ball")!.Transform;
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(2)), (ball.Position, ball.LocalScale));
        // A turn of 90 makes the object face along the x axis; four decimals allow for the
        // rounding of the rotation.
        Assert.Equal(1, ball.Forward.X, 4);
        // The object is among the roots above, but Find passes over inactive ones.
        Assert.Null(host.Host.Objects.Find("asleep"));
    }

    [Fact]
    public void ALanguageChangeRefreshesTextsThatCodeLeftAlone()
    {
        // One @ asks for the text of a key, and a doubled @@ stands for a plain @. A key without a
        // text is shown itself and reported as an error.
        _content.Write(
            "Cells/Row.xml",
            "<Plate><Label text='@OK'/><Label text='@OK'/><Label text='@@home'/><Label text='@Missing'/></Plate>"
        );
        var host = Start();
        host.Host.Texts.Source = new Table { ["OK"] = "Fine" };
        // The labels examined belong to a clone, so a copy must remember its keys too.
        var labels = Template.Create("Cells/Row").Clone().GetComponentsInChildren<Label>();
        Assert.Equal(["Fine", "Fine", "@home", "Missing"], labels.Select(label => label.Text));

        // A text set by code is no longer tied to the key, so "Pip" must outlast the change. The
        // label switched off on the next line must still get the new text.
        labels[1].Text = "Pip";
        labels[0].GameObject.SetActive(false);
        host.Host.Texts.Source = new Table { ["OK"] = "확인" };
        Assert.Equal(["확인", "Pip", "@home", "Missing"], labels.Select(label => label.Text));
        host.ExpectError("Row.xml(1): text: there is no text 'Missing'");
    }

    [Fact]
    public void ASavedFileShowsInTheRunningGame()
    {
        _content.Write("Parts/Title.xml", "<Label text='before'/>");
        // The popup uses the part Title, so a change of the part's file alone has to renew the
        // popup.
        _content.Write("Popups/Ask.xml", "<Dialog><Title id='title'/></Dialog>").Write("Scenes/Town.xml", "<Label text='town'/>");
        var host = Start();
        using var live = new LiveContent(host.Host);
        host.Host.Scenes.Load("Town");
        host.Step();
        var canvas = new GameObject("canvas");
        var popup = Template.Create<Dialog>("Popups/Ask", canvas.Transform);
        // A sibling after the popup, to show whether the new popup takes the old one's place or
        // lands at the end.
        new GameObject("above").Transform.SetParent(canvas.Transform);

        _content.Write("Parts/Title.xml", "<Label text='after'/>");
        host.Await(() => !popup.IsAlive, "the popup was made anew");
        // Dead children are left out, in case the old popup is still listed. The Replace lets the
        // new one be called either after its element or after its file.
        Assert.Equal(
            ["Ask", "above"],
            canvas.Transform.Children.Where(child => child.IsAlive).Select(child => child.Name.Replace("Dialog", "Ask"))
        );
        Assert.Equal("after", canvas.GetComponentInChildren<Dialog>()!.title!.Text);

        // Broken XML, as when a file is read while only half written. It must be reported without
        // ending the watching, since the next write is expected to load the scene again.
        _content.Write("Scenes/Town.xml", "<Label text='half'");
        host.Await(() => host.Errors.Count > 0, "the mistake was reported");
        host.ExpectError("Scenes/Town.xml(1): ");
        _content.Write("Scenes/Town.xml", "<Label text='city'/>");
        host.Await(() => host.Host.Objects.FindFirst<Label>()?.Text == "city", "the scene was loaded again");
    }

    [Fact]
    public void TheContentCheckListsEveryMistakeOfEveryFile()
    {
        _content.Write(
            "Theme.xml",
            """
            <Theme>
              <Colors sun="yellow"/>
              <Styles>
                <Label style="loud" fontsize="9" colour="#FFF"/>
                <Lable corner="1"/>
              </Styles>
            </Theme>
            """
        );
        _content.Write("Parts/Title.xml", "<Label id='title' text='{text}'/>"); // finds its owner where it is used
        _content.Write("Parts/Lonely.xml", "<Label text='{text|none}' fontSize='big'/>");
        _content.Write("Popups/Ask.xml", "<Dialog>\n\n<Title/></Dialog>");
        _content.Write("Popups/Toast.xml", "<Toast/>");
        _content.Write("Tables/Items.xml", "<Items>\n<Item/></Items>");

        var result = Start().Host.Content.Checks.Run();
        // The six are the theme, two parts, two popups and the table. Parts/Title.xml counts as
        // checked but adds no error.
        Assert.Equal(6, result.FileCount);
        // Collection demands exactly these seven errors in this order: by path, then by line. That
        // "fontsize" in the theme is not among them shows that attribute names are matched without
        // regard to case.
        Assert.Collection(
            result.Errors.Select(error => error.ToString()),
            error => Assert.StartsWith("Parts/Lonely.xml(1): fontSize: 'big' is no number", error),
            error => Assert.StartsWith("Popups/Ask.xml(3): Title needs the attribute 'text'", error),
            error => Assert.StartsWith("Popups/Toast.xml(1): Toast needs a Label with the id 'text'", error),
            error => Assert.StartsWith("Tables/Items.xml(2): this Item has no ID", error),
            error => Assert.StartsWith("Theme.xml(2): 'yellow' is no colour", error),
            error => Assert.StartsWith("Theme.xml(4): unknown attribute 'colour' on Label", error),
            error => Assert.StartsWith("Theme.xml(5): there is no component or part 'Lable'", error)
        );
    }

    [Fact]
    public void APortraitScreenShowsWhatIsSaidForIt()
    {
        _content.Write(
            "Theme.xml",
            "<Theme><Styles><Label style='big' fontSize='44' color='#F00'/><Label style='small' fontSize='26'/></Styles></Theme>"
        );
        // An attribute with "tall." in front counts only while the screen is higher than wide, and
        // the plain one counts otherwise. tall.width replaces just the width of size, so the tall
        // size is 30 by 20.
        _content.Write(
            "Popups/Ask.xml",
            """
            <Dialog>
              <Label id="title" style="small" tall.style="big" anchor="top-left" tall.anchor="bottom-right" size="10 20" tall.width="30"/>
              <Object id="row" tall.active="false"/>
            </Dialog>
            """
        );
        var display = (HeadlessDisplay)Start().Host.Display;
        var wide = Template.Create<Dialog>("Popups/Ask");
        // A value set by code that no attribute mentions; changing the layout must not reset it.
        wide.title!.Transform.LocalScale = new Vector3(0.5f);
        display.Size = new Size(720, 1280);
        // Start returns the same host again, and the frame lets the new display size take effect.
        Start().Step();
        Assert.Equal(0.5f, wide.title.Transform.LocalScale.X); // the layout says nothing of it
        var copy = wide.Clone();
        // These are a dialog that lived through the change, a clone of it, and one created on the
        // tall screen. All three must look alike, here and after the way back.
        Dialog[] tall = [wide, copy, Template.Create<Dialog>("Popups/Ask")];
        Assert.All(tall, dialog => Assert.Equal((44, new Vector2(1, 0), new Vector2(30, 20), false), Look(dialog)));

        display.Size = new Size(1280, 720);
        Start().Step();
        // The two made on the tall screen must know the wide values as well, or they could not
        // return to them.
        Assert.All(tall, dialog => Assert.Equal((26, new Vector2(0, 1), new Vector2(10, 20), true), Look(dialog)));

        static (float, Vector2, Vector2, bool) Look(Dialog dialog)
        {
            var place = dialog.title!.GameObject.Rectangle!;
            return (dialog.title.FontSize, place.AnchorMin, place.Size, dialog.row!.ActiveSelf);
        }
    }

    [Theory]
    [InlineData("<Knob tall.clicked='Close'/>", "clicked is the same on every screen")]
    [InlineData("<Label tall.colour='#FFF'/>", "Row.xml(2): unknown attribute 'colour' on Label; did you mean 'color'?")]
    [InlineData(
        "<Label colour='#FFF'/>",
        "Row.xml(2): unknown attribute 'colour' on Label; did you mean 'color'? It knows active, anchor, at, color,"
    )]
    [InlineData("<Labl/>", "Row.xml(2): there is no component or part 'Labl'; did you mean 'Label'?")]
    [InlineData("<Label fontSize='1,5'/>", "fontSize: '1,5' is no number")]
    [InlineData("<Label color='sunn'/>", "color: 'sunn' is no colour; write #RRGGBB or one of")]
    [InlineData("<Label style='loud'/>", "there is no style 'loud' for Label")]
    [InlineData("<Label id='titel'/>", "no component above has a field 'titel', and nothing refers to it; did you mean 'title'?")]
    [InlineData("<Plate id='knobs[1]'/>", "Dialog.knobs is a Knob[], but 'knobs[1]' is Plate")]
    [InlineData("<Knob clicked='Chose(1)'/>", "clicked: nobody here has an operation 'Chose'; did you mean 'Choose'?")]
    [InlineData("<Knob clicked='Choose'/>", "clicked: Choose takes (Int32 number)")]
    [InlineData("<Knob clicked='Choose(x)'/>", "clicked: Choose does not take x: 'x' is no number")]
    [InlineData("<Dialog mood='sad'/>", "mood: unknown Mood 'sad'; there are Calm, Cheerful")]
    [InlineData("<Dialog target='#gone'/>", "there is no id 'gone' in this file")]
    [InlineData("<Label id='title'/>", "Dialog.title already keeps another object of that id")]
    [InlineData("<Dialog target='#title'><Label id='title'/></Dialog>", "target: '#title' could be line 1 or line 2")]
    [InlineData("<Dialog cell='Cells/Rwo'/>", "cell: there is no template 'Cells/Rwo'; did you mean 'Cells/Row'?")]
    [InlineData("<Dialog><secton height='1'/></Dialog>", "Dialog has no property 'secton'; did you mean 'sections'?")]
    [InlineData("<Plate anchor='up'/>", "anchor: 'up' is no place")]
    [InlineData("<Loop/>", "Parts/Pool.xml(1): Parts/Loop.xml uses itself")]
    [InlineData("<Plate>", "Row.xml(4): ")]
    public void AMistakeIsReportedWithItsLineAndTheRestStands(string element, string error)
    {
        _content.Write("Cells/Row.xml", $"<Dialog><Label id='title' text='here'/>\n{element}\n\n</Dialog>");
        // The two parts use each other, so building either would never end unless the ring is
        // noticed.
        _content.Write("Parts/Loop.xml", "<Plate><Pool/></Plate>").Write("Parts/Pool.xml", "<Plate><Loop/></Plate>");
        var host = Start();
        // The title stands before the faulty element and must be there in spite of it.
        Assert.Equal("here", Template.Create<Dialog>("Cells/Row").SeenAtCreation);
        // The expected texts are fragments: some begin with the file and line, others only with
        // the attribute or the message.
        host.ExpectError(error);
    }

    /// <summary>
    /// Later calls in the same test get the same running host, not a new one.
    /// </summary>
    private TestHost Start() => _host.Value;

    private sealed class Table : Dictionary<string, string>, ITextSource
    {
        /// <summary>
        /// Null tells the engine that there is no text for the key.
        /// </summary>
        public string? Find(string key) => this.GetValueOrDefault(key);
    }
}
