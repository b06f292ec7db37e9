/*
 * Plays a person with mouse and keyboard against toggles, sliders, input fields, lists, drop-downs
 * and buttons. Each test builds a page of its own; many add listeners that collect what they hear
 * in a list, so that one comparison covers the order and the number of calls. Posted input is
 * handled in a later step, which is why the helpers post and then step. The keyboard tests follow
 * the focus of the interface, sometimes after choosing which keys it follows or the area that it
 * is kept to.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.UI;

public class WidgetTests
{
    [Fact]
    public void InAGroupTheOneThatGoesOffIsHeardFirst()
    {
        using var page = new TestPage(
            """
            <Tabs anchor="top-left"><with><ToggleGroup/></with>
              <Toggle name="a" style="tab" label="A" isOn="true"/><Toggle name="b" style="tab" label="B"/>
            </Tabs>
            """
        );
        var (a, b) = (page.Find<Toggle>("a"), page.Find<Toggle>("b"));
        var notes = new List<string>();
        a.Changed.Add(isOn => notes.Add($"a {isOn}"));
        b.Changed.Add(isOn => notes.Add($"b {isOn}"));

        page.Click("b");
        page.Click("b"); // the chosen one stays
        Assert.Equal(["a False", "b True"], notes);
        // Set by code, the group keeps the same order: b goes off, then a goes on. The silent
        // change of b that follows still switches a off, but adds no note, so the list ends with
        // "a True" although a is off by then.
        a.IsOn = true;
        b.SetWithoutNotify(true);
        Assert.Equal(["a False", "b True", "b False", "a True"], notes);
        Assert.False(a.IsOn);

        // The copy stands under the same parent and belongs to the same group. Switching it on
        // must therefore make it the chosen one and switch b off.
        var copy = Hubbub.Engine.Objects.Cloning.Clone(a, a.Transform.Parent);
        copy.IsOn = true;
        Assert.Equal((copy, false), (a.Group!.Chosen, b.IsOn));
    }

    [Fact]
    public void ValuesSetByCodeAreHeardOnceAndSilentOnesNever()
    {
        using var page = new TestPage(
            """
            <Slider name="slider" anchor="top-left" width="400" max="10" wholeNumbers="true" value="3"/>
            <InputField name="field" anchor="left" width="400" limit="5"/>
            """
        );
        var heard = new List<object>();
        var (slider, field) = (page.Find<Slider>("slider"), page.Find<InputField>("field"));
        slider.Changed.Add(value => heard.Add(value));
        field.Changed.Add(text => heard.Add(text));

        // The slider has whole numbers, so 7.4 becomes 7 and is heard. Setting 7 again changes
        // nothing and is not heard, and 99 is silently held at the maximum of 10. The field keeps
        // five letters of "too long", which is what its listener gets.
        slider.Value = 7.4f;
        slider.Value = 7;
        slider.SetWithoutNotify(99);
        Assert.Equal(10, slider.Value);
        field.Text = "too long";
        field.SetWithoutNotify("ab");
        Assert.Equal([7f, "too l"], heard);
    }

    [Fact]
    public void TheArrowKeysMoveASliderFromOneRoundNumberToTheNext()
    {
        using var page = new TestPage("""<Slider name="slider" anchor="top-left" width="400" value="0.5"/>""");
        IFocusable slider = page.Find<Slider>("slider");
        // Each press takes off 0.05, and the comparison has no tolerance. A slider that merely
        // went on subtracting could drift from these numbers by the rounding of floats and fail
        // here.
        foreach (var value in (float[])[0.45f, 0.4f, 0.35f])
        {
            slider.OnInput(InputEvent.KeyDown(Key.Left));
            Assert.Equal(value, page.Find<Slider>("slider").Value);
        }
    }

    /// <summary>At the end of the track, one half of the knob stands out of the slider.</summary>
    [Theory]
    [InlineData(0, -20)]
    [InlineData(1, 420)]
    public void ASliderIsGrabbedByEitherHalfOfItsKnob(float value, float x)
    {
        using var page = new TestPage($"""<Slider name="slider" size="400 60" value="{value}"/>""");
        var slider = page.Find<Slider>("slider");
        var area = slider.GameObject.Rectangle!;
        // The place is counted from the left edge of a slider that is 400 wide, so -20 lies to the
        // left of it and 420 to the right, each on the half of the knob that stands out.
        var knob = area.ToScreen(new Vector2(area.Rect.X + x, area.Rect.Center.Y));
        // The pointer ends in the middle, where the value has to be 0.5. A drag that only added
        // its way of 220 to a value of 0 would come to 0.55 and miss the tolerance.
        page.Drag(knob, TestPage.MiddleOf(area) - knob);
        Assert.Equal(0.5f, slider.Value, 0.01f);
    }

    [Fact]
    public void APressElsewhereTakesTheSyllableInTheMaking()
    {
        using var page = new TestPage(
            """
            <InputField name="field" size="400 88"/>
            <Button name="send" size="100 100" at="0 300"/>
            """
        );
        var sent = "";
        page.Find<Button>("send").Clicked.Add(() => sent = page.Find<InputField>("field").Text);
        page.Click("field");
        page.Input.Post(InputEvent.Typed("한"));
        // This syllable is still being composed, so the field has not yet taken it as typed. The
        // press on the button has to put it into the text before the click is heard, because the
        // listener reads the text at that moment.
        page.Input.Post(new InputEvent(InputKind.Composition) { Text = "글" });
        page.Test.Step();
        page.Click("send");
        Assert.Equal("한글", sent);
    }

    [Fact]
    public void WhatIsComposedStandsInPlaceOfTheSelection()
    {
        using var page = new TestPage("""<InputField name="field" size="400 88" text="Suggestion"/>""");
        var field = page.Find<InputField>("field");
        field.FocusAnew();
        // The caret must stand where it stands in an empty field with the same syllable, which
        // shows that the selected word makes room while something is composed. Both places are
        // taken before the text is emptied for the comparison.
        var caret = CaretAfter("글");
        var end = CaretAfter(""); // the player thinks better of it
        field.Text = "";
        Assert.Equal(caret, CaretAfter("글"));
        // With the composition taken back the old word is there again, and the caret stands
        // further right. The comparison is false if either place is null, so it also proves that
        // there was a caret to compare.
        Assert.True(end?.X > caret?.X);

        // The picture is thrown away at once. It is taken for the painting alone, after which the
        // display is asked for the rectangle of the caret.
        Rect? CaretAfter(string composed)
        {
            page.Input.Post(new InputEvent(InputKind.Composition) { Text = composed });
            page.Test.Step();
            page.Test.Host.Renderer.CapturePicture().Dispose();
            return ((HeadlessDisplay)page.Test.Host.Display).Edited;
        }
    }

    [Fact]
    public void ALineThatWasTooLongIsSeenFromItsBeginningAgain()
    {
        using var page = new TestPage("""<InputField name="field" size="400 88"/>""");
        var field = page.Find<InputField>("field");
        field.Focus();
        var caret = CaretAfter("melon");
        // Eighty letters are wider than the field, so the line has to move to keep its end in
        // view. If it stayed moved for the short text that follows, the caret would not be back in
        // its first place.
        Assert.True(CaretAfter(new string('m', 80))?.X > caret?.X);
        Assert.Equal(caret, CaretAfter("melon"));

        // Control and A select what is there, so that each text replaces the one before instead of
        // being added to it.
        Rect? CaretAfter(string text)
        {
            page.Input.Post(InputEvent.KeyDown(Key.A, KeyModifiers.Control));
            page.Input.Post(InputEvent.Typed(text));
            page.Test.Step(2);
            page.Test.Host.Renderer.CapturePicture().Dispose();
            return ((HeadlessDisplay)page.Test.Host.Display).Edited;
        }
    }

    [Theory]
    [InlineData("closed")]
    [InlineData("hidden")]
    [InlineData("left")]
    public void AnInputMethodLetsGoOfTheKeysWhenItsFieldIs(string end)
    {
        using var page = new TestPage(
            """
            <InputField name="field" size="400 88"/>
            """
        );
        page.Click("field");
        var display = (HeadlessDisplay)page.Test.Host.Display;
        // The display is told of an edited place by hand, without any painting. The test thus has
        // something that the end of the field must take away, and null afterwards means that it
        // was taken away.
        display.EditText(new Rect(0, 0, 2, 40));

        var field = page.Find<InputField>("field");
        // The field can go in three ways: destroyed, switched off with its object, or left while
        // it stays on the page. One step has to be enough for each.
        if (end == "closed")
            field.GameObject.Destroy();
        else if (end == "hidden")
            field.GameObject.SetActive(false);
        else
            field.Leave();
        page.Test.Step();
        Assert.Null(display.Edited);
    }

    [Fact]
    public void AnInputFieldTakesWhatIsTypedComposedAndPasted()
    {
        using var page = new TestPage(
            """
            <InputField name="field" size="400 88" limit="8"/>
            <Button name="other" size="100 100" at="0 300"/>
            """
        );
        var field = page.Find<InputField>("field");
        var ends = new List<EditEnd>();
        var submitted = "";
        field.EditEnded.Add(ends.Add);
        field.Submitted.Add(text => submitted = text);

        page.Click("field");
        // The composed syllable is shown but not yet part of Text, which stays "hey".
        Type(InputEvent.Typed("hey"), new InputEvent(InputKind.Composition) { Text = "미" });
        Assert.Equal("hey", field.Text);
        // An input method first empties its composition and then types the finished syllable. That
        // gives "hey민"; Left puts the caret before the last syllable and Backspace takes the "y".
        Type(new InputEvent(InputKind.Composition) { Text = "" }, InputEvent.Typed("민"));
        Type(InputEvent.KeyDown(Key.Left), InputEvent.KeyDown(Key.Backspace));
        Assert.Equal("he민", field.Text);

        // Three of the eight places are taken. "0123" fills four more and the line break becomes a
        // space in the eighth, so nothing is left for the emoji or the digits after it.
        page.Test.Host.Desktop.Clipboard = "0123\n😀56789";
        Type(InputEvent.KeyDown(Key.End), InputEvent.KeyDown(Key.V, KeyModifiers.Control));
        Assert.Equal("he민0123 ", field.Text); // a letter that does not fit whole is left out
        Assert.Equal("8/8", page.Find<Text>("note").Text);

        Type(InputEvent.KeyDown(Key.Return));
        Assert.Equal(("he민0123 ", false), (submitted, field.IsEditing));

        page.Click("field");
        ((HeadlessDisplay)page.Test.Host.Display).Letters[Key.Q] = "A"; // a French keyboard
        // The key Q carries the letter A here, so with Control it selects everything, and "x"
        // replaces the whole text. Shortcuts go by the letter on the key and not by its place.
        Type(InputEvent.KeyDown(Key.Q, KeyModifiers.Control), InputEvent.Typed("x"), InputEvent.KeyDown(Key.W));
        Assert.False(page.Input.IsHeld(Key.W)); // who types does not walk
        Type(InputEvent.KeyDown(Key.Escape));
        Assert.Equal("x", field.Text); // nothing that was typed is lost
        Assert.False(page.Find<Text>("note").GameObject.ActiveSelf);
        page.Click("field");
        page.Click("other");
        // One end for each round: Return submitted, Escape canceled, and the press on the other
        // button left the field. Canceled names only the way it ended, as the text was kept.
        Assert.Equal([EditEnd.Submitted, EditEnd.Canceled, EditEnd.Left], ends);

        // Every input gets a frame of its own, so that a key acts on what the input before it has
        // done.
        void Type(params ReadOnlySpan<InputEvent> inputs)
        {
            foreach (var input in inputs)
            {
                page.Input.Post(input);
                page.Test.Step();
            }
        }
    }

    [Fact]
    public void TheKeyboardReachesEveryWidgetThatNothingCovers()
    {
        using var page = new TestPage(
            """
            <Button name="covered" size="200 100"/>
            <Panel color="scrim"/>
            <Button name="keep" size="200 100" at="-200 0"/>
            <Button name="sell" size="200 100" at="200 0"/>
            """
        );
        var clicks = new List<string>();
        foreach (var name in new[] { "covered", "keep", "sell" })
            page.Find<Button>(name).Clicked.Add(() => clicks.Add(name));
        // Three rounds for two buttons that can be reached: after "sell" the Tab key comes round
        // to "keep" again. The panel is written after "covered" and lies over it, so that button
        // is passed.
        for (var i = 0; i < 3; i++)
        {
            page.Test.Press(Key.Tab);
            page.Test.Press(Key.Return);
        }
        Assert.Equal(["keep", "sell", "keep"], clicks);
    }

    [Theory]
    [InlineData("""<Button name="close" size="80 80" anchor="top-right"/>""")]
    [InlineData("""<Button name="close" size="80 80" isWayOut="true"/>""")]
    public void TabBeginsWithWhatAScreenOffersAndComesToItsWayOutLast(string wayOut)
    {
        // The way out is written first, so the order of the markup alone would reach it first. It
        // has to come last both when it is only anchored to the top right corner and when it is
        // marked as the way out.
        using var page = new TestPage(
            $"""
            <Column size="600 400">
              {wayOut}
              <Button name="read" size="300 100"/>
              <Button name="reply" size="300 100"/>
            </Column>
            """
        );
        var reached = new List<Button>();
        for (var i = 0; i < 3; i++)
        {
            page.Test.Press(Key.Tab);
            reached.Add((Button)page.Test.Host.Interface.Focus.Current!);
        }
        Assert.Equal([page.Find<Button>("read"), page.Find<Button>("reply"), page.Find<Button>("close")], reached);
    }

    [Fact]
    public void TheArrowsGoThroughAListThatIsLongerThanItsWindow()
    {
        using var page = new TestPage(
            """
            <ScrollView size="400 250">
              <Column>
                <Row><Button name="0" size="100 100"/><Button name="1" size="100 100"/></Row>
                <Row><Button name="2" size="100 100"/><Button name="3" size="100 100"/></Row>
                <Row><Button name="4" size="100 100"/><Button name="5" size="100 100"/></Row>
                <Row><Button name="6" size="100 100"/><Button name="7" size="100 100"/></Row>
              </Column>
            </ScrollView>
            """
        );
        var clicks = "";
        for (var i = 0; i < 8; i++)
        {
            // A variable within the loop gives each listener its own name. Had they captured i,
            // every click would add "8", the value after the loop.
            var name = $"{i}";
            page.Find<Button>(name).Clicked.Add(() => clicks += name);
        }
        page.Test.Press(Key.Tab);
        // Two buttons stand in each of four rows, and the window of 250 shows only two and a half
        // rows. From "0" the keys lead to 2, 4, 6, 7, 7, 5 and 4: the second Right finds nothing
        // further and stays. Return after each key writes down the place, and the pause before it
        // gives the list time to move.
        foreach (var key in new[] { Key.Down, Key.Down, Key.Down, Key.Right, Key.Right, Key.Up, Key.Left })
        {
            page.Test.Press(key);
            page.Test.StepSeconds(0.2f);
            page.Test.Press(Key.Return);
        }
        Assert.Equal("2467754", clicks);
    }

    [Fact]
    public void AnArrowToTheLockOnATileMovesNoList()
    {
        using var page = new TestPage(
            """
            <ScrollView name="list" size="200 200">
              <Column>
                <Button name="tile" size="150 150"><Button name="lock" size="40 40" anchor="bottom-right"/></Button>
                <Button size="150 150"/>
              </Column>
            </ScrollView>
            """
        );
        var focus = page.Test.Host.Interface.Focus;
        focus.Set(page.Find<Button>("tile"));
        // The lock lies within the tile, at its lower right corner, and so needs no scrolling to
        // be seen. The key has to move the focus to it and leave the list at 0.
        page.Test.Press(Key.Right);
        page.Test.StepSeconds(0.2f);
        Assert.Equal((page.Find<Button>("lock"), 0), (focus.Current, page.Find<ScrollView>("list").Offset.Y));
    }

    [Fact]
    public void AnArrowLeadsBackIntoAListThatWasReadToItsEnd()
    {
        using var page = new TestPage(
            """
            <ScrollView size="400 250"><Column><Button name="top" size="100 100"/><Panel size="400 600"/></Column></ScrollView>
            <Button name="below" size="100 100" at="0 -300"/>
            """
        );
        var focus = page.Test.Host.Interface.Focus;
        page.Test.Press(Key.Tab);
        // The panel is taller than the window and holds no button, so the presses scroll the list
        // first and leave it only at its end. Ten presses are the limit: if the focus never
        // arrives, the test fails below instead of running on.
        for (var i = 0; i < 10 && focus.Current != page.Find<Button>("below"); i++)
        {
            page.Test.Press(Key.Down);
            page.Test.StepSeconds(0.3f);
        }
        Assert.Same(page.Find<Button>("below"), focus.Current);
        // A single press must be enough, although the list was scrolled to its end and "top"
        // stands at its beginning.
        page.Test.Press(Key.Up);
        Assert.Same(page.Find<Button>("top"), focus.Current);
    }

    /// <param name="walks">Each begins at a button; then a key, where it leads, the next key and so on.</param>
    [Theory]
    [InlineData(
        "what lies on a tile is passed",
        """
            <Button name="tile" size="200 200" at="-200 0"/>
            <Button name="empty" size="200 0"/>
            <Button name="next" size="200 200" at="200 0"/>
            <Button name="lock" size="40 40" at="-120 80"/>
            """,
        "tile Right next"
    )]
    [InlineData(
        "back to where the opposite came from, and never far aside",
        """
            <Button name="left" size="100 60" at="-200 100"/>
            <Button name="middle" size="100 60" at="0 100"/>
            <Button name="wide" size="600 60" at="0 200"/>
            <Button name="lower" size="60 60" at="400 60"/>
            """,
        "left Up wide Down left Down left Right middle"
    )]
    [InlineData(
        "what stands beside is not below",
        """
            <Button name="flag" size="300 200" at="320 200"/>
            <Button name="row" size="500 60" at="-100 90"/>
            <Button name="join" size="300 60" at="320 -200"/>
            <ScrollView size="200 500" at="40 -50"><Button size="200 60"/></ScrollView>
            """,
        "flag Down join",
        "join Up flag"
    )]
    [InlineData(
        "nor is a taller tile",
        """
            <Button name="tab" size="150 60" at="0 300"/>
            <Button name="finish" size="200 60" at="0 100"/>
            <Button name="free" size="200 200" at="220 170"/>
            """,
        "tab Down finish"
    )]
    [InlineData(
        "down its column, and from a wide row to the main answer",
        """
            <Row gap="20">
              <Column><Button name="logo" size="300 60"/><Object size="10 200"/><Button name="market" size="300 60"/></Column>
              <Column><Button name="rename" size="300 60"/><Button name="leave" size="300 60"/></Column>
            </Row>
            <Column name="dialog" at="0 -250">
              <Button name="wide" size="620 60"/>
              <Row gap="20"><Button name="cancel" size="300 60"/><Button name="create" size="300 60" isDefault="true"/></Row>
            </Column>
            <Row gap="20" at="0 350">
              <Column><ScrollView size="300 100"><Button name="map" size="300 60"/></ScrollView><Button name="new" size="300 60"/></Column>
              <Column><Object size="10 100"/><Button size="300 60" isDefault="true"/></Column>
            </Row>
            <ScrollView size="200 100" at="470 40"><Button name="trait" size="200 60"/></ScrollView>
            <Button name="reset" size="200 60" at="470 -60"/>
            <Button size="200 60" at="700 -40" isDefault="true"/>
            """,
        "logo Down market",
        "rename Down leave",
        "wide Down create",
        "map Down new",
        "trait Down reset"
    )]
    [InlineData(
        "from a list to what is bought with the things in it",
        """
            <ScrollView size="600 100" at="0 100">
              <Column anchor="top-stretch" align="left"><Button name="material" size="150 60"/></Column>
            </ScrollView>
            <Row gap="20" at="0 0"><Button name="clear" size="300 60"/><Button name="enhance" size="300 60" isPriced="true"/></Row>
            """,
        "material Down enhance"
    )]
    [InlineData(
        "to the next row down, and aside in their row",
        """
            <Button name="tab" size="150 60" at="200 300"/>
            <Button name="tile" size="150 150" at="-200 150"><Button name="lock" size="40 40" anchor="top-right"/></Button>
            <Button name="sort" size="150 60" at="200 -300"/>
            <Button name="wear" size="150 60" at="600 150"/>
            """,
        "tab Down tile Right wear Left tile Down sort"
    )]
    [InlineData(
        "from the end of a list's row to what stands beside the list",
        """
            <Button name="tab" size="150 60" at="200 360"/>
            <ScrollView size="400 600"><Column anchor="top-stretch" align="top"><Button name="tile" size="150 150"/></Column></ScrollView>
            <Button name="wear" size="150 60" at="400 -250"/>
            """,
        "tile Right wear"
    )]
    [InlineData(
        "into a list whose buttons stand at the end of their rows",
        """
            <Button name="tab" size="150 60" at="0 300"/>
            <ScrollView size="800 100" at="0 200">
              <Column anchor="top-stretch" align="right"><Button name="accept" size="150 80"/></Column>
            </ScrollView>
            <Button name="member" size="800 80" at="0 80"/>
            """,
        "tab Down accept Down member"
    )]
    [InlineData(
        "to the buttons in a row, and on to those of the next",
        """
            <Button name="friend" size="800 80" at="0 100">
              <Button name="picture" size="60 60" anchor="left"/><Button name="join" size="150 60" anchor="right"/>
            </Button>
            <Button name="other" size="800 80" at="0 0"><Button name="follow" size="150 60" anchor="right"/></Button>
            """,
        "friend Right join Left friend Left picture Right friend Right join Down follow"
    )]
    [InlineData(
        "from a tile's help up its column",
        """
            <Button name="left" size="200 200" at="-110 110"><Button name="aside" size="40 40" anchor="top-right"/></Button>
            <Button name="above" size="200 200" at="110 110"/>
            <Button name="below" size="200 200" at="110 -110"><Button name="help" size="40 40" anchor="top-right"/></Button>
            """,
        "help Up above"
    )]
    public void TheArrowsLead(string where, string layout, params string[] walks)
    {
        using var page = new TestPage(layout);
        var focus = page.Test.Host.Interface.Focus;
        foreach (var walk in walks)
        {
            // A walk such as "tab Down finish" has its names at the even places and its keys at
            // the odd ones. The first name is where the focus is set, and each further pair is one
            // press and the button it should reach.
            var steps = walk.Split(' ');
            focus.Clear();
            focus.Set(page.Find<Button>(steps[0]));
            var walked = steps[0];
            for (var i = 1; i < steps.Length; i += 2)
            {
                page.Test.Press(Enum.Parse<Key>(steps[i]));
                // The way is written down from where the focus really went, in the same form as
                // the walk, so that one comparison covers every step. Without a focused button the
                // name is empty, which fails and shows in the message where the way was lost.
                walked += $" {steps[i]} {(focus.Current as Button)?.GameObject.Name}";
            }
            Assert.True(walk == walked, $"{where}: {walked}");
        }
    }

    [Fact]
    public void WhoGoesOnPressingReturnBuysOnceButClosesWhatHasComeOverTheButton()
    {
        // The thanks stretch over the button but do not take the focus. Return must nevertheless
        // go to them while they are shown, and not to the button below.
        using var page = new TestPage(
            """<Button name="buy" size="200 60" isPriced="true"/><Button name="thanks" anchor="stretch" takesFocus="false" active="false"/>"""
        );
        var (bought, thanks) = (0, page.Find<Button>("thanks"));
        page.Find<Button>("buy")
            .Clicked.Add(() =>
            {
                bought++;
                thanks.GameObject.SetActive(true);
            });
        thanks.Clicked.Add(() => thanks.GameObject.SetActive(false));
        page.Test.Host.Interface.Focus.Return(page.Find<Button>("buy"));
        foreach (var expected in new[] { 1, 2 })
        {
            // Five presses, a second apart, may buy only once. One of them closes the thanks, and
            // those that are left over must not count as a wish to buy again.
            for (var i = 0; i < 5; i++)
            {
                page.Test.Press(Key.Return);
                page.Test.StepSeconds(1);
            }
            Assert.Equal((expected, false), (bought, thanks.GameObject.ActiveSelf));
            // Together with the second after the last press this makes a pause of three seconds.
            // After it Return buys again, so the next round expects 2.
            page.Test.StepSeconds(2);
        }
    }

    [Fact]
    public void TheArrowsLeaveAFieldAndGoOnFromAButtonThatIsSwitchedOff()
    {
        using var page = new TestPage(
            """
            <InputField name="search" width="400" at="0 300"/>
            <Button name="card" size="150 60" at="0 -100"/>
            <Button name="improve" size="150 60" at="0 -300"/>
            """
        );
        var focus = page.Test.Host.Interface.Focus;
        var improve = page.Find<Button>("improve");
        improve.Clicked.Add(() => improve.Interactable = false);
        focus.FollowsArrows = true;
        // The three arrows stop at the field, the card and "improve", which shows that a field
        // lets go of them. Return then clicks "improve", whose listener switches it off, and the
        // focus is empty.
        foreach (var key in (Key[])[Key.Down, Key.Down, Key.Down, Key.Return])
            page.Test.Press(key);
        Assert.Null(focus.Current);
        // The next arrow goes on from where the button was. Nothing lies below it, so it leads to
        // the card beside that place and not to the field at the top, where a fresh start began.
        page.Test.Press(Key.Down);
        Assert.Same(page.Find<Button>("card"), focus.Current);
    }

    /// <summary>Return would give it without any frame.</summary>
    [Theory]
    [InlineData(
        "Column",
        """<Button name="yes" size="300 60" isDefault="true"/><Button name="no" size="300 60"/>""",
        Key.Down,
        "no",
        Key.Up,
        "yes"
    )]
    [InlineData(
        "Row",
        """<Button name="no" size="300 60"/><Button name="yes" size="300 60" isDefault="true"/>""",
        Key.Left,
        "no",
        Key.Right,
        "yes"
    )]
    [InlineData(
        "Row",
        """<Button name="no" size="300 60" isWayOut="true"/><Button name="yes" size="300 60" isDefault="true"/>""",
        Key.Left,
        "no",
        Key.Right,
        "yes"
    )]
    [InlineData(
        "Row",
        """<Button name="no" size="300 60"/><Button name="yes" size="300 60" isDefault="true"/>""",
        Key.Right,
        "yes",
        Key.Left,
        "no"
    )]
    [InlineData(
        "Column",
        """<Button name="sound" size="300 60"/><Button name="leave" size="300 60"/><Button name="yes" size="300 60" isDefault="true"/>""",
        Key.Up,
        "leave",
        Key.Down,
        "yes"
    )]
    [InlineData(
        "Column",
        """<Button name="like" size="300 60"/><Row><Button name="leave" size="300 60"/><Button name="yes" size="300 60" isDefault="true"/></Row>""",
        Key.Left,
        "leave",
        Key.Right,
        "yes"
    )]
    [InlineData(
        "Column",
        """<Button name="like" size="300 60"/><Button name="other" size="300 60"/><Button name="yes" size="300 60" isDefault="true"/>""",
        Key.Down,
        "like",
        Key.Down,
        "other"
    )]
    public void InADialogTheFirstArrowLeadsOnFromTheMainAnswer(string layout, string answers, Key first, string to, Key second, string then)
    {
        using var page = new TestPage($"""<{layout} name="question" gap="20">{answers}</{layout}>""");
        // No button has the focus yet, but the first arrow counts from the one marked as default.
        // In a column of "yes" and "no", Down therefore leads to "no". Where nothing lies that
        // way, a row gives the frame to "yes" itself on Right, and in a column of three Down goes
        // round from the last to "like".
        var focus = page.Test.Host.Interface.Focus;
        (focus.FollowsArrows, focus.Area) = (true, page.Box("question").GameObject);
        page.Test.Press(first);
        Assert.Same(page.Find<Button>(to), focus.Current);
        page.Test.Press(second);
        Assert.Same(page.Find<Button>(then), focus.Current);
    }

    [Fact]
    public void AfterAnotherPageHasComeTabBeginsAtItsTopAndAfterARowHasGoneBesideIt()
    {
        using var page = new TestPage(
            """
            <Panel name="old" size="1600 900">
              <Button name="first" size="150 60" at="0 200"/><Button name="craft" size="150 60" at="0 -300"/>
            </Panel>
            <Panel name="new" size="1600 900" active="false">
              <Button name="top" size="150 60" at="0 300"/><Button name="low" size="150 60" at="0 -300"/>
            </Panel>
            """
        );
        var focus = page.Test.Host.Interface.Focus;
        var craft = page.Find<Button>("craft");
        craft.Clicked.Add(() => craft.GameObject.SetActive(false));
        // Tab reaches "first" and then "craft", and Return makes "craft" hide itself. The next Tab
        // goes on to the button that is left on the same page.
        foreach (var key in (Key[])[Key.Tab, Key.Tab, Key.Return, Key.Tab])
            page.Test.Press(key);
        Assert.Same(page.Find<Button>("first"), focus.Current);

        craft.GameObject.SetActive(true);
        craft.Clicked.Set(() =>
        {
            page.Find<Panel>("old").GameObject.SetActive(false);
            page.Find<Panel>("new").GameObject.SetActive(true);
        });
        // From "first", Tab leads to "craft", and Return now changes the pages. "low" stands just
        // where "craft" stood, so a search by place would find it; on a new page Tab has to begin
        // with "top".
        foreach (var key in (Key[])[Key.Tab, Key.Return, Key.Tab])
            page.Test.Press(key);
        Assert.Same(page.Find<Button>("top"), focus.Current);
    }

    [Fact]
    public void WithAltTheArrowsReachButtonsEvenWhereTheKeyboardSteers()
    {
        using var page = new TestPage("""<Button name="invite" size="150 60"/>""");
        var focus = page.Test.Host.Interface.Focus;
        // The keys belong to the game here, so a plain Down must leave the focus empty. With Alt,
        // Reach gets to the button all the same.
        focus.FollowsTab = false;
        var clicks = 0;
        page.Find<Button>("invite").Clicked.Add(() => clicks++);
        page.Test.Press(Key.Down);
        Assert.Null(focus.Current);
        Reach();
        page.Test.Press(Key.Return);
        // A key that steers gives the keyboard back to the game. The Return after it finds no
        // focus, and the count stays at the one click from before.
        page.Test.Press(Key.W);
        page.Test.Press(Key.Return);
        Assert.Equal((1, null), (clicks, focus.Current));
        Reach();
        page.Test.Press(Key.Space); // to jump
        Assert.Equal((1, null), (clicks, focus.Current));

        void Reach()
        {
            page.Test.Host.Input.Post(InputEvent.KeyDown(Key.Down, KeyModifiers.Alt));
            page.Test.Step();
            Assert.Same(page.Find<Button>("invite"), focus.Current);
        }
    }

    [Fact]
    public void InADialogAClickBesideTheFieldLeavesItTheCaret()
    {
        using var page = new TestPage(
            """
            <Column name="dialog"><InputField name="line" size="400 60"/><InputField name="other" size="400 60"/><Button name="tile" size="150 60"/>
              <Dropdown name="sort" width="300" options="New, Best"><Column id="list"><Toggle id="entry"/></Column></Dropdown></Column>
            """
        );
        var (focus, line, ends) = (page.Test.Host.Interface.Focus, page.Find<InputField>("line"), new List<EditEnd>());
        line.EditEnded.Add(ends.Add);
        page.Click("line");
        page.Click("tile");
        // Without an area, a click beside the field ends the typing and leaves nothing focused.
        Assert.Null(focus.Current); // the game behind it has the keys again

        focus.Area = page.Find<Column>("dialog").GameObject;
        page.Click("line");
        page.Click("tile");
        // The typing did end a second time, as the count shows, but within the area the focus goes
        // back to the field.
        Assert.Equal((line, 2), (focus.Current, ends.Count));
        page.Click("sort");
        // Down goes from "New" to "Best" in the open list, and Return chooses it. The list had the
        // keys meanwhile, and closing it must return them to the field and not to the drop-down.
        page.Test.Press(Key.Down);
        page.Test.Press(Key.Return);
        Assert.Equal((line, "Best"), (focus.Current, page.Find<Dropdown>("sort").Label));
        // The focus goes back only after clicks on other things. Another field that is clicked
        // keeps it.
        page.Click("other");
        Assert.Same(page.Find<InputField>("other"), focus.Current);
    }

    /// <summary>What the first press has opened must not get the next one.</summary>
    [Fact]
    public void AKeyThatIsHeldActsOnce()
    {
        using var page = new TestPage(
            "<Column><InputField name='line' staysOnSubmit='true' size='150 60'/><Button name='buy' size='150 60'/></Column>"
        );
        var (buy, line, acts) = (page.Find<Button>("buy"), page.Find<InputField>("line"), new List<string>());
        buy.Clicked.Add(() =>
        {
            acts.Add("bought");
            buy.Interactable = false;
        });
        line.Submitted.Add(acts.Add);
        page.Click("line");
        page.Input.Post(InputEvent.Typed("hello"));
        // The field stays in use after it is submitted, so it would hear each repeat of Return.
        // Only one "hello" may arrive.
        Hold(Key.Return);
        page.Test.Press(Key.Tab);
        // The first press buys and switches the button off at once. The repeats then meet a page
        // without that button and must not act on anything else.
        Hold(Key.Return);
        Assert.Equal(["hello", "bought"], acts);

        // Posts the key as going down in four frames without letting go, as the repeat of a held
        // key does. From the second frame on it must no longer count as pressed, and only then is
        // it let go.
        void Hold(Key key)
        {
            for (var i = 0; i < 4; i++)
            {
                page.Input.Post(InputEvent.KeyDown(key));
                page.Test.Step();
                Assert.False(i > 0 && page.Input.IsPressed(key));
            }
            page.Input.Post(InputEvent.KeyUp(key));
            page.Test.Step();
        }
    }

    [Fact]
    public void TheKeyboardGoesOnWhereItWas()
    {
        using var page = new TestPage(
            "<Column><Button name='first' size='150 60'/><InputField name='line' size='150 60'/><Button name='ask' size='150 60'/></Column>"
        );
        var (focus, ask) = (page.Test.Host.Interface.Focus, page.Find<Button>("ask"));
        page.Click("line");
        page.Find<InputField>("line").Submitted.Add(static _ => { });
        page.Test.Press(Key.Return); // ends the typing
        Assert.Null(focus.Current);
        // Though nothing is focused any more, Tab goes on from the field to the button after it
        // and does not begin with "first" again.
        page.Test.Press(Key.Tab);
        Assert.Same(ask, focus.Current);

        // A button that is switched off loses the focus but not its place. Once it can be used
        // again, one step is enough to reach it anew, without a key.
        ask.Interactable = false; // until there is an answer
        page.Test.Step(2);
        Assert.Null(focus.Current);
        ask.Interactable = true;
        page.Test.Step();
        Assert.Same(ask, focus.Reached);
    }

    [Fact]
    public void ThePageKeysTurnAListThatTheMouseIsNotOn()
    {
        using var page = new TestPage("""<ScrollView name="list" size="400 250"><Column><Panel size="400 2000"/></Column></ScrollView>""");
        // Neither the mouse nor the focus points at the list, so the key has to find it by itself.
        // The panel of 2000 in a window of 250 leaves plenty of way, and half a second gives the
        // list time to pass 100.
        page.Test.Press(Key.PageDown);
        page.Test.StepSeconds(0.5f);
        Assert.True(page.Find<ScrollView>("list").Offset.Y > 100);
    }

    [Fact]
    public void OnlyOneThingHasTheFrameWhileTheArrowsMoveAList()
    {
        using var page = new TestPage(
            """
            <Object anchor="stretch">
              <Button name="close" size="150 60" anchor="top"/>
              <ScrollView name="list" size="400 250" anchor="center"><Column><Panel size="400 2000"/></Column></ScrollView>
            </Object>
            """
        );
        var (focus, list) = (page.Test.Host.Interface.Focus, page.Find<ScrollView>("list"));
        focus.FollowsArrows = true;
        page.Test.Press(Key.Tab);
        page.Test.Press(Key.Down);
        page.Test.StepSeconds(0.5f);
        // Three things are checked together: the button is still the one reached, the list has
        // moved, and the list does not count as read, which would give the frame to a second
        // thing.
        Assert.Equal((page.Find<Button>("close"), true, false), (focus.Reached, list.Offset.Y > 100, list.IsRead));
    }

    [Fact]
    public void ADropDownHearsTheSameChoiceAgain()
    {
        using var page = new TestPage(
            """
            <Dropdown name="sort" anchor="bottom" width="300" margin="0 20" options="New, Best, Worn">
              <Column id="list" color="panel"><Toggle id="entry" style="choice"/></Column>
            </Dropdown>
            """
        );
        var sort = page.Find<Dropdown>("sort");
        var heard = new List<string>();
        sort.Changed.Add(value => heard.Add($"changed {value}"));
        sort.Chosen.Add(value => heard.Add($"chosen {value}"));
        for (var i = 0; i < 2; i++)
        {
            page.Click("sort");
            page.Test.Step();
            // The entry that stands for "Best" is child 2 although its value is 1, because the
            // options begin at child 1 of the list.
            var entry = sort.List!.Transform.Children[2].GameObject.Rectangle!;
            Assert.True(entry.Position.Y > sort.Transform.Position.Y); // there is no room below
            page.Test.Click(TestPage.MiddleOf(entry));
        }
        // Both rounds choose the same entry. Changed is heard for the first alone, since the value
        // stays the same in the second, while Chosen is heard for both.
        Assert.Equal(["changed 1", "chosen 1", "chosen 1"], heard);
        Assert.Equal(("Best", false), (sort.Label, sort.IsOpen));

        page.Click("sort");
        // Tab and Right must not lead out of the open list. Whatever the keys before it did, End
        // goes to the last entry, so Return takes "Worn", closes the list and leaves the focus on
        // the drop-down.
        foreach (var key in (Key[])[Key.Tab, Key.Home, Key.Right, Key.Down, Key.Up, Key.End, Key.Return])
            page.Test.Press(key);
        Assert.Equal(("Worn", false, sort), (sort.Label, sort.IsOpen, page.Test.Host.Interface.Focus.Current));
    }

    [Theory]
    [InlineData("New, Best", true)]
    [InlineData("New, Best, Worn, Old", false)]
    public void ADropdownOpensWhereItsListHasRoom(string options, bool below)
    {
        // The margin leaves 200 below the drop-down. Two entries of 60 need 120 and fit there;
        // four need 240 and have to open above.
        using var page = new TestPage(
            $"""
            <Dropdown name="sort" anchor="bottom" width="300" height="60" margin="0 200" options="{options}">
              <Column id="list" color="panel"><Toggle id="entry" height="60" style="choice"/></Column>
            </Dropdown>
            """
        );
        var sort = page.Find<Dropdown>("sort");
        // Opening it again must give the same side as the first time, so the list may not be
        // judged by where it was put before.
        for (var i = 0; i < 3; i++)
        {
            page.Click("sort");
            page.Test.Step();
            // The comparison of the heights binds more tightly than the equality, so this reads as
            // "the list is lower" equals below. A smaller Y is lower on the screen.
            Assert.True(sort.List!.Transform.Position.Y < sort.Transform.Position.Y == below, $"opening {i + 1}");
            sort.Close();
        }
    }

    [Fact]
    public void WhatIsTypedDuringASlowFrameIsThereAtOnce()
    {
        using var page = new TestPage("<InputField name='name' width='400'/>");
        page.Click("name");
        // All these keys go down and up again before a single step, and the press that ends the
        // field comes in the same frame. Inputs have to be handled in the order in which they were
        // posted, or letters would be lost to the end of the typing.
        foreach (var (key, letter) in ((Key, string)[])[(Key.M, "m"), (Key.E, "e"), (Key.L, "l"), (Key.O, "o"), (Key.N, "n")])
        {
            page.Input.Post(InputEvent.KeyDown(key));
            page.Input.Post(InputEvent.Typed(letter));
            page.Input.Post(InputEvent.KeyUp(key));
        }
        page.Input.Post(InputEvent.MouseDown(Vector2.One)); // beside the field, which that ends
        page.Input.Post(InputEvent.MouseUp(Vector2.One));
        page.Test.Step();
        Assert.Equal("melon", page.Find<InputField>("name").Text);
        // Once the posted inputs are worked off, no key or button may remain held and the field
        // must have let go of the typing.
        page.Test.StepSeconds(0.1f);
        Assert.False(page.Input.IsAnythingHeld || page.Find<InputField>("name").IsEditing);
    }

    [Fact]
    public void AFieldThatGoesLeavesTheCaretToTheNext()
    {
        using var page = new TestPage("<InputField name='question' anchor='top' width='400'/><InputField name='chat' width='400'/>");
        page.Click("question");
        // The old field is destroyed and the new one focused before the next step. What the old
        // one still does on its way out must not end the typing that has just begun in the other.
        page.Find<InputField>("question").GameObject.Destroy();
        page.Find<InputField>("chat").Focus();
        page.Test.Step();
        Assert.True(page.Find<InputField>("chat").IsEditing);
    }
}
