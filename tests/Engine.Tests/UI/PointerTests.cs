/*
 * Plays mouse, finger, wheel and keys against small pages and checks which object answers. Input
 * is posted to the host and takes effect when the page is stepped, so the steps between posts are
 * part of what a test says: events posted together belong to one frame, and hints and double
 * clicks depend on the time that passes. Clicks and drops are noted through the widgets' events,
 * and scrolling is read from the offsets of the views. Positions are pixels counted upwards from
 * the lower left corner.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.UI;

public class PointerTests
{
    [Fact]
    public void AClickReachesTheTopmostThingThatTakesIt()
    {
        using var page = new TestPage(
            """
            <Button name="below" size="400 200"/>
            <Panel name="cover" size="100 100" color="panel"/>
            <Button name="small" size="40 40" at="0 300"/>
            """
        );
        var clicks = new List<string>();
        foreach (var name in new[] { "below", "small" })
            page.Find<Button>(name).Clicked.Add(() => clicks.Add(name));

        // The panel has no handler but still stops the click, and the pointer counts as being over
        // the interface.
        page.Click("cover");
        Assert.Empty(clicks);
        Assert.True(page.Test.Host.Interface.IsPointerOver(InputState.MouseFinger));

        page.Box("cover").GameObject.AddComponent<CanvasGroup>().BlocksPointer = false;
        page.Click("cover");
        // The button is 40 wide, so 40 from its middle is 20 beyond its edge.
        page.Test.Click(TestPage.MiddleOf(page.Box("small")) + new Vector2(40, 0)); // a near miss of something small
        page.Find<Button>("below").Interactable = false;
        page.Click("below");
        Assert.Equal(["below", "small"], clicks);

        page.Test.Click(new Vector2(10, 10));
        Assert.False(page.Test.Host.Interface.IsPointerOver(InputState.MouseFinger));
    }

    /// <summary>All that happens between two frames is seen at once.</summary>
    [Fact]
    public void AClickCountsAlsoWhenTheMouseHurriesOn()
    {
        using var page = new TestPage("""<Button name="leave" size="400 200"/>""");
        var clicks = 0;
        page.Find<Button>("leave").Clicked.Add(() => clicks++);
        var place = TestPage.MiddleOf(page.Box("leave"));
        for (var i = 1; i <= 2; i++)
        {
            page.Input.Post(InputEvent.MouseDown(place));
            page.Test.Step();
            page.Input.Post(InputEvent.MouseUp(place));
            // Release and move reach the same frame, and the move ends 500 away from a button 200
            // high. The click must count where the mouse was released.
            page.Input.Post(InputEvent.MouseMove(place + new Vector2(0, 500)));
            page.Test.Step();
            Assert.Equal((i, 0), (clicks, page.Input.Touches.Count));
        }
    }

    [Fact]
    public void ADoubleClickDoesNotPressWhatItsFirstHalfHasBroughtUp()
    {
        using var page = new TestPage("""<Button name="next" size="400 200"/><Button name="done" size="400 200" active="false"/>""");
        var clicks = new List<string>();
        page.Find<Button>("next").Clicked.Add(() => clicks.Add("next"));
        page.Find<Button>("done").Clicked.Add(() => clicks.Add("done"));
        page.Click("next");
        page.Click("next"); // whoever wants the same thing twice has it
        page.Box("done").GameObject.SetActive(true);
        // The new button lies where the old one was clicked a moment ago, so this click is taken
        // for the rest of a double click and dropped. After 0.4 seconds the same click counts.
        page.Click("done");
        Assert.Equal(["next", "next"], clicks);

        page.Test.StepSeconds(0.4f);
        page.Click("done");
        Assert.Equal("done", clicks[^1]);
    }

    [Fact]
    public void AHintShowsBesideWhatTheMouseRestsOnAndStaysOnTheScreen()
    {
        using var page = new TestPage("""<Button name="gear" style="square" icon="gear" hint="All the settings" anchor="top-right"/>""");
        page.Test.Host.Interface.Hints.Layout = "Prefabs/HintBubble";
        var gear = page.Box("gear");
        // Looks anew at each call, so it gives null once the bubble is gone.
        Text? Bubble() => page.Test.Host.Objects.FindAll<Text>().Find(static text => text.Text == "All the settings");

        page.Input.Post(InputEvent.MouseMove(TestPage.MiddleOf(gear)));
        page.Test.Step(2);
        Assert.Null(Bubble());

        page.Test.StepSeconds(0.5f);
        var words = Bubble()!.GameObject.Rectangle!;
        var corner = words.ToScreen(words.Rect.Max);
        Assert.InRange(corner.X, 1800, 1920);
        // The button sits in the corner of the screen, so its words have to end within the right
        // edge and below the button.
        Assert.InRange(corner.Y, 900, gear.ToScreen(gear.Rect.Min).Y);
        // The bubble takes no pointer; otherwise it could come between the mouse and what it
        // describes.
        Assert.Null(page.Test.Host.Interface.ObjectAt(TestPage.MiddleOf(words)));

        page.Input.Post(InputEvent.MouseMove(new Vector2(10, 10)));
        page.Test.Step(2);
        Assert.Null(Bubble());

        page.Input.Post(InputEvent.TouchDown(1, TestPage.MiddleOf(gear)));
        page.Test.StepSeconds(0.5f);
        Assert.NotNull(Bubble()); // a finger is held on it
        page.Input.Post(InputEvent.TouchUp(1, TestPage.MiddleOf(gear)));
        page.Test.Step(2);
        Assert.Null(Bubble());

        page.Test.Press(Key.Tab);
        page.Test.StepSeconds(0.5f);
        Assert.NotNull(Bubble()); // the keyboard has reached it

        page.Test.Host.Interface.Focus.FollowsTab = false; // as in a match, without Alt
        page.Test.Step(2);
        Assert.Null(Bubble());
    }

    [Fact]
    public void AHintIsForWhoPointsNow()
    {
        using var page = new TestPage("""<Button name="gear" style="square" icon="gear" hint="All the settings"/>""");
        page.Test.Host.Interface.Hints.Layout = "Prefabs/HintBubble";
        var place = TestPage.MiddleOf(page.Box("gear"));
        bool HasBubble() => page.Test.Host.Objects.FindAll<Text>().Exists(static text => text.Text == "All the settings");

        page.Input.Post(InputEvent.MouseMove(place));
        page.Test.Step(2);
        // The touch and the key come after the mouse, so the mouse that still lies on the button
        // earns no hint until it moves.
        page.Input.Post(InputEvent.TouchDown(1, new Vector2(10, 10)));
        page.Test.Step(2);
        page.Input.Post(InputEvent.TouchUp(1, new Vector2(10, 10)));
        page.Test.Press(Key.A);
        page.Test.StepSeconds(0.5f);
        Assert.False(HasBubble()); // the mouse was left there

        // One pixel in each direction is enough to make the mouse count again.
        page.Input.Post(InputEvent.MouseMove(place + Vector2.One));
        page.Test.StepSeconds(0.5f);
        Assert.True(HasBubble());

        page.Test.Host.Interface.Focus.FollowsTab = false;
        // The finger goes down on the button while FollowsTab is off. Switching it on must not
        // turn that same touch into one that asks for a hint.
        page.Input.Post(InputEvent.TouchDown(1, place));
        page.Test.Step(2);
        page.Test.Host.Interface.Focus.FollowsTab = true; // a menu comes up while a thumb still steers
        page.Test.StepSeconds(0.5f);
        Assert.False(HasBubble());
    }

    [Fact]
    public void AHintGoesWithItsButtonWhenTheArrowsMoveTheListOn()
    {
        using var page = new TestPage(
            """
            <ScrollView size="400 250"><Column><Button size="100 100" hint="How it is earned"/><Panel size="400 2000"/></Column></ScrollView>
            """
        );
        page.Test.Host.Interface.Hints.Layout = "Prefabs/HintBubble";
        bool HasBubble() => page.Test.Host.Objects.FindAll<Text>().Exists(static text => text.Text == "How it is earned");

        page.Test.Press(Key.Tab);
        page.Test.StepSeconds(0.5f);
        Assert.True(HasBubble());

        // There is no other button to go to, so Down moves the content of 2100 in its view of 250,
        // and the hint ends although no pointer has moved.
        page.Test.Press(Key.Down);
        page.Test.StepSeconds(0.5f);
        Assert.False(HasBubble());
    }

    [Theory]
    [InlineData("upper", 1), InlineData("middle", 0), InlineData("lower", -1)]
    public void AHintCoversNoOtherButtonWhereItNeedNot(string name, int side)
    {
        using var page = new TestPage(
            """
            <Button name="upper" size="200 100" at="0 110" hint="What it does"/>
            <Button name="middle" size="200 100" hint="What it does"/>
            <Button name="lower" size="200 100" at="0 -110" hint="What it does"/>
            """
        );
        page.Test.Host.Interface.Hints.Layout = "Prefabs/HintBubble";
        page.Input.Post(InputEvent.MouseMove(TestPage.MiddleOf(page.Box(name))));
        page.Test.StepSeconds(0.5f);
        var words = page.Test.Host.Objects.FindAll<Text>().Find(static text => text.Text == "What it does")!.GameObject.Rectangle!;
        // The buttons stand 10 apart. The upper one has room above and the lower one below; the
        // middle one has neighbours on both sides, so its hint goes beside it at the same height,
        // and the sign is 0.
        Assert.Equal(side, Math.Sign(TestPage.MiddleOf(words).Y - TestPage.MiddleOf(page.Box(name)).Y));
    }

    [Fact]
    public void WhatIsDroppedReachesItsTargetBeforeTheDragEnds()
    {
        using var page = new TestPage(
            """
            <Panel name="item" color="sun" size="100 100" at="-300 0"><with><DragTrigger/><PointerTrigger/></with></Panel>
            <Panel name="slot" color="well" size="100 100" at="300 0"><with><DropTrigger/></with></Panel>
            """
        );
        var notes = new List<string>();
        page.Find<PointerTrigger>("item").Clicked.Add(_ => notes.Add("click"));
        page.Find<DragTrigger>("item").Began.Add(_ => notes.Add("begin"));
        page.Find<DragTrigger>("item").Ended.Add(pointer => notes.Add("end " + pointer.Dragged?.Name));
        page.Find<DropTrigger>("slot").Dropped.Add(pointer => notes.Add("drop " + pointer.Dragged?.Name));

        page.Drag(TestPage.MiddleOf(page.Box("item")), new Vector2(600, 0));
        // The way of 600 takes the item from -300 to the slot at 300. The pointer still knows its
        // item when the drag ends, and the press that became a drag makes no click.
        Assert.Equal(["begin", "drop item", "end item"], notes);
    }

    [Fact]
    public void AListMovesUnderTheFingerAndItsRowsAreNotClicked()
    {
        using var page = new TestPage(
            """
            <ScrollView name="pages" size="400 300" horizontal="true" vertical="false" pageSize="400">
              <Row>
                <ScrollView name="list" size="400 300"><Column><Button name="row" height="600"/><Panel height="300"/></Column></ScrollView>
                <Panel size="400 300"/>
              </Row>
            </ScrollView>
            """
        );
        var (list, pages) = (page.Find<ScrollView>("list"), page.Find<ScrollView>("pages"));
        var clicks = 0;
        page.Find<Button>("row").Clicked.Add(() => clicks++);
        Assert.Equal(1, list.VerticalShare);

        page.Drag(new Vector2(960, 500), new Vector2(0, 150));
        // Let go, the list may run on for a while, hence the wider range once it has come to rest.
        // The content is 900 high in a view of 300, so 600 is the furthest it can go.
        Assert.InRange(list.Offset.Y, 140, 400);
        page.Test.StepUntil(() => !list.IsMoving, "the list has come to rest");
        Assert.InRange(list.Offset.Y, 150, 600);
        Assert.Equal((Vector2.Zero, 0), (pages.Offset, clicks));

        page.Drag(new Vector2(960, 500), new Vector2(-300, 0)); // sideways it is the pager's
        page.Test.StepUntil(() => !pages.IsMoving, "the pager has come to rest");
        Assert.Equal((1, new Vector2(400, 0)), (pages.Page, pages.Offset));
        page.Test.Host.Input.Post(InputEvent.MouseMove(new Vector2(960, 500)));
        page.Test.Host.Input.Post(InputEvent.Wheel(1)); // there is nothing to scroll on the second page, so it turns back
        page.Test.StepUntil(() => pages.Offset == Vector2.Zero, "the first page was back");

        list.ScrollTo(new Vector2(0, 10000));
        // Asked for 10000, the list stops at its end: 900 of content less 300 of view.
        Assert.Equal((600f, 0f), (list.Offset.Y, list.VerticalShare));
    }

    [Fact]
    public void APageMovesOnWhereAListOnItEnds()
    {
        using var page = new TestPage(
            """
            <ScrollView name="page" size="400 300">
              <Column>
                <ScrollView name="pictures" size="400 100" horizontal="true" vertical="false"><Row><Panel size="900 100"/></Row></ScrollView>
                <ScrollView name="list" size="400 200"><Column><Panel height="300"/></Column></ScrollView>
                <Panel height="2000"/>
              </Column>
            </ScrollView>
            """
        );
        var lists = new[] { "page", "pictures", "list" }.Select(page.Find<ScrollView>).ToArray();

        // The list has 300 in a view of 200 and ends at 100. Further notches of the same turn are
        // swallowed there; the page takes over with a new turn.
        Assert.Equal([0, 0, 100], Turn("list", -1, -1, -1, -1, -1, -1)); // whoever reads quickly to its end does not lose the place
        Assert.Equal([130, 0, 100], Turn("list", -1));
        Assert.Equal([130, 0, 0], Turn("list", 1));
        Assert.Equal([0, 0, 0], Turn("list", 1));
        // One notch moves the page by 130, more than the height of the pictures, so the list
        // slides under the mouse during the turn. The second notch still goes to the page, which
        // makes 260.
        Assert.Equal([260, 0, 0], Turn("pictures", -1, -1)); // a row of pictures leaves it to the page, which the list that comes does not stop

        var place = TestPage.MiddleOf(page.Box("page"));
        // With the page back at its top, its middle lies on the list, where both drags begin.
        lists[0].ScrollToTop();
        page.Drag(place, new Vector2(0, 60)); // a finger moves the list,
        Assert.Equal((true, 0f), (lists[2].Offset.Y > 0, lists[0].Offset.Y));
        lists[2].ScrollToBottom();
        page.Drag(place, new Vector2(0, 60)); // and from its end on the page
        Assert.Equal((100f, true), (lists[2].Offset.Y, lists[0].Offset.Y > 0));

        // Three frames between notches keep them one turn, and waiting for rest ends it, so the
        // next call starts a new one. X and Y can be added since each view here scrolls along one
        // axis. Results come in the order page, pictures, list.
        int[] Turn(string under, params int[] notches)
        {
            page.Test.Host.Input.Post(InputEvent.MouseMove(TestPage.MiddleOf(page.Box(under))));
            foreach (var notch in notches)
            {
                page.Test.Host.Input.Post(InputEvent.Wheel(notch));
                page.Test.Step(3);
            }
            page.Test.StepUntil(() => !Array.Exists(lists, static list => list.IsMoving), "the lists have come to rest");
            return Array.ConvertAll(lists, static list => (int)MathF.Round(list.Offset.X + list.Offset.Y));
        }
    }

    [Theory]
    [InlineData("Column"), InlineData("ScrollView")]
    public void AFingerOnOpenChoicesLeavesThePageBelowAlone(string list)
    {
        using var page = new TestPage(
            $"""
            <ScrollView name="page" size="400 300">
              <Column>
                <Dropdown name="sort" size="300 60" options="New, Best, Worn">
                  <{list} id="list" size="300 100"><Toggle id="entry" size="300 60"/></{list}>
                </Dropdown>
                <Panel height="2000"/>
              </Column>
            </ScrollView>
            """
        );
        page.Find<Dropdown>("sort").Open();
        page.Test.Step(2);
        var choice = page.Test.Host.Objects.FindAll<Toggle>().Find(static entry => entry.Label == "Best")!;
        // A Column does not scroll by itself, so the drag could pass on to the page, whose 2060 of
        // content has room to move in a view of 300. The page must stay still for both kinds of
        // list, also through the second that follows.
        page.Drag(TestPage.MiddleOf(choice.GameObject.Rectangle!), new Vector2(0, 60));
        page.Test.StepSeconds(1);
        Assert.Equal(Vector2.Zero, page.Find<ScrollView>("page").Offset);
    }
}
