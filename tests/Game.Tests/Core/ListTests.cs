/*
 * Checks the scrolling lists: which rows have an object, where they lie, and how mouse and
 * keyboard move through them. A test first calls Show, which writes its template to a temporary
 * page, starts a host on it and returns the list. It then fills the list with Initialize, scrolls,
 * clicks or presses keys, and steps the host. The objects are named after the rows they show, so
 * Names and Places can tell from list.cells what is in view.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Core;

public sealed class ListTests : IDisposable
{
    private readonly TestContent _content = new();
    /// <summary>
    /// Show sets this, so a test has to call Show before it uses the host, and Dispose relies on it
    /// too.
    /// </summary>
    private TestHost _test = null!;

    public void Dispose()
    {
        // The host goes first, since the folder holds the page it was started with.
        _test.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void ScrollingMovesObjectsFromRowToRow()
    {
        var list = Show<UITableView>(
            "<UITableView width='400' height='450' paddingTop='20' rowHeight='100'><Button id='prefab' height='90' label='x'/></UITableView>"
        );
        var clicked = -1;
        list.Initialize(10_000, (row, cell) => Name(cell, row), row => clicked = row);
        // Row n begins at 20 + 100 × n. Row 4 begins at 420 and is the last one within the 450 in
        // view.
        Assert.Equal(("0 1 2 3 4", 10_000 * 100 + 20f), (Names(list), list.contentView.Height));

        var objects = list.cells.ToHashSet();
        list.ScroolsToY(250);
        // The view covers 250 to 700. Row 1 ends at 220 and row 7 begins at 720, so both are out.
        Assert.Equal("2 3 4 5 6", Names(list));
        // The first argument is the expected subset: the cells shown now must all be among the
        // objects made before.
        Assert.Superset(list.cells.ToHashSet(), objects);

        list.ScroolsToY(130);
        Assert.Equal("1 2 3 4 5", Names(list));
        _test.Step();
        _test.Click(MiddleOf(list.cells[1]));
        // The second object shows row 2 here. The click has to report the row and not the place
        // among the cells.
        Assert.Equal(2, clicked);

        _test.Press(Key.PageDown);
        _test.StepSeconds(0.5f);
        // Six rows fit when the offset lies between 770 and 820, as row 7 ends at 820 and row 12
        // begins at 1220.
        Assert.Equal("7 8 9 10 11 12", Names(list));

        list.ScrollsToBottom();
        Assert.Equal("9995 9996 9997 9998 9999", Names(list));
        list.Initialize(3, (row, cell) => Name(cell, row));
        // Three rows are shorter than the view, so the old offset near a million has to return to
        // 0.
        Assert.Equal(("0 1 2", 0), (Names(list), list.Offset.Y)); // and does not look at nothing
    }

    /// <summary>
    /// A pause of 0 adds no time between two presses, so the order must not depend on a movement
    /// having ended.
    /// </summary>
    [Theory]
    [InlineData(0.3f), InlineData(0)]
    public void TabGoesThroughAListToItsEnd(float pause)
    {
        var list = Show<UITableView>(
            "<UITableView size='400 450' rowHeight='100'><Button id='prefab' height='90' label='x'/></UITableView>"
        );
        list.Initialize(9, (row, cell) => Name(cell, row));
        var reached = new List<string>();
        // Only about half of the nine rows fit in the view, so Tab has to reach rows that have no
        // object at first.
        for (var i = 0; i < 9; i++)
        {
            _test.Press(Key.Tab);
            _test.StepSeconds(pause);
            reached.Add(((Component)_test.Host.Interface.Focus.Current!).Name);
        }
        Assert.Equal("0 1 2 3 4 5 6 7 8", string.Join(' ', reached));

        var (focus, pages) = (_test.Host.Interface.Focus, new List<string>());
        foreach (var key in (Key[])[Key.PageUp, Key.PageUp, Key.PageDown, Key.PageDown, Key.Home, Key.End])
        {
            _test.Press(key);
            _test.StepSeconds(0.5f);
            Assert.True(focus.IsReachable(focus.Current!));
            pages.Add(((Component)focus.Current!).Name);
        }
        // From row 8, PageUp leads to 3 and 0, PageDown to 5 and 8, Home to 0 and End to 8.
        Assert.Equal("3 0 5 8 0 8", string.Join(' ', pages)); // none that is cut off, and both ends

        // Three rows take 300 of 450. Nothing can scroll, and the keys have to move the focus
        // alone.
        list.Initialize(3, (row, cell) => Name(cell, row)); // all in sight
        _test.Press(Key.Home);
        _test.Step();
        _test.Press(Key.End);
        _test.Step();
        Assert.Equal("2", ((Component)focus.Current!).Name);
    }

    [Fact]
    public void TheFirstKeyLeavesAListWhereItStands()
    {
        var list = Show<UITableView>(
            "<UITableView size='400 450' rowHeight='100'><Button id='prefab' height='90' label='x'/></UITableView>"
        );
        list.Initialize(30, (row, cell) => Name(cell, row));
        _test.Step();
        list.ScroolsToY(330);
        _test.Press(Key.Tab);
        _test.StepSeconds(0.5f);
        // At 330 row 3, which begins at 300, is cut off. Row 4 is the first whole one, so the
        // focus goes there and the offset stays.
        Assert.Equal(("4", 330), (((Component)_test.Host.Interface.Focus.Current!).Name, list.Offset.Y));
    }

    [Fact]
    public void TheKeyboardStaysOnItsRowWhileTheArrowsReadTheRest()
    {
        var list = Show<UITableView>(
            "<UITableView size='400 450' rowHeight='100'><Button id='prefab' height='90' label='x'/></UITableView>"
        );
        list.Initialize(9, Fill);
        var focus = _test.Host.Interface.Focus;
        focus.FollowsArrows = true;
        Press(Key.Tab);
        Assert.Equal("0", NameOf(focus.Current));

        Press(Key.Down, Key.Down);
        Press(Key.Right); // there is nothing
        // Row 0 has been scrolled away and no other row can take the focus, so nothing has it
        // while the list is being read.
        Assert.Equal((null, true, true), (NameOf(focus.Current), list.FirstRowInView > 0, list.IsRead));
        // Filling the list again while row 0 is out of sight must not lose the place. Scrolling
        // back gives the focus to it again.
        list.Initialize(9, Fill);
        Press(Key.Up, Key.Up);
        Assert.Equal("0", NameOf(focus.Current));

        list.idOf = static row => row;
        list.Initialize(9, Fill);
        // What had id 0 in row 0 now has it in row 1, and the fill names that row "0". The focus
        // has to follow the id and not the row number.
        list.idOf = static row => row - 1; // one more has come before it
        list.Initialize(10, (row, cell) => Fill(row - 1, cell));
        Press();
        Assert.Equal("0", NameOf(focus.Current));

        static void Fill(int row, GameObject cell)
        {
            Name(cell, row);
            // Only row 0 can be pressed, so the arrows find no other target in the list and scroll
            // it.
            cell.GetComponent<Button>()!.Interactable = row == 0;
        }

        void Press(params Key[] keys)
        {
            foreach (var key in keys)
            {
                _test.Press(key);
                _test.StepSeconds(0.3f);
            }
            // Without any keys, Press is just this one step.
            _test.Step();
        }

        static string? NameOf(IFocusable? target) => (target as Component)?.Name;
    }

    [Fact]
    public void TheArrowsGoFromRowToRowEvenWhereAListShowsOnlyOne()
    {
        var list = Show<UITableView>(
            "<UITableView size='400 100' rowHeight='100'><Button id='prefab' height='90' label='x'/></UITableView>"
        );
        list.Initialize(2, (row, cell) => Name(cell, row));
        var focus = _test.Host.Interface.Focus;
        focus.FollowsArrows = true;
        var reached = new List<string>();
        foreach (var key in (Key[])[Key.Tab, Key.Down, Key.Up])
        {
            _test.Press(key);
            _test.StepSeconds(0.5f);
            reached.Add(((Component)focus.Current!).Name);
        }
        // The view is as high as one row, so Down must reach a row that is not yet in view instead
        // of leaving the list.
        Assert.Equal("0 1 0", string.Join(' ', reached));
    }

    [Fact]
    public void RowsThatDifferUprightKeepTheirPlacesWhenTheWindowTurns()
    {
        var list = Show<UITableView>(
            "<UITableView size='400 450' paddingTop='10' rowHeight='100' tall.rowHeight='200'><Panel id='prefab' height='90' tall.height='190'/></UITableView>"
        );
        list.Initialize(3, (row, cell) => Name(cell, row));

        ((HeadlessDisplay)_test.Host.Display).Size = new Size(1080, 1920);
        _test.Step(2);
        // The attributes with "tall." hold while the window is upright: 10 + 200 × n there, and 10
        // + 100 × n once it is wide again.
        Assert.Equal("0 at 10, 1 at 210, 2 at 410", Places(list));

        ((HeadlessDisplay)_test.Host.Display).Size = new Size(1920, 1080);
        _test.Step(2);
        Assert.Equal("0 at 10, 1 at 110, 2 at 210", Places(list));
    }

    [Fact]
    public void AListFollowsItsSizeAndWaitsUntilItShows()
    {
        var list = Show<UITableView>(
            """
            <Column height="300" width="400">
              <UITableView grow="1" isEndCell="true"><Row id="prefab" height="100"/><Panel id="endPrefab" height="100"/><Panel id="emptyCell"/></UITableView>
              <Panel name="below" height="200"/>
            </Column>
            """
        );
        Assert.False(list.emptyCell!.ActiveSelf); // nobody has said yet that there is nothing
        var filled = 0;
        list.GameObject.SetActive(false);
        list.Initialize(50, (_, _) => filled++);
        list.Initialize(50, (_, _) => filled++);
        // Nothing is filled while the list is hidden, however often it is initialized. The end
        // cell counts as a row: 50 + 1.
        Assert.Equal((0, 51), (filled, list.Count));

        list.GameObject.SetActive(true);
        _test.Step();
        // The panel below leaves the list 300 - 200 = 100. Row 1 begins exactly at the lower edge,
        // which counts as in view.
        Assert.Equal(2, filled);
        list.GameObject.Scene.Roots[^1].Find("below")!.SetActive(false);
        _test.Step();
        // With all 300 for the list, rows 2 and 3 join. The two that were there are not filled
        // again.
        Assert.Equal((4, 4), (filled, list.CellCount));
    }

    /// <summary>
    /// Without reuse the list keeps its height of 250 but has an object for every row. Without a
    /// content object it grows to hold them itself: 20 + 8 × 100 = 820.
    /// </summary>
    [Theory]
    [InlineData("reuseCells", 250)]
    [InlineData("createContent", 820)]
    public void AListMayKeepEveryRow(string switchedOff, float height)
    {
        var list = Show<UITableView>(
            $"<UITableView width='400' height='250' paddingHeight='20' {switchedOff}='false'><Row id='prefab' height='100'/></UITableView>"
        );
        list.Initialize(8, (row, cell) => Name(cell, row));
        _test.Step();
        Assert.Equal(("0 1 2 3 4 5 6 7", height), (Names(list), list.GameObject.Rectangle!.Height));
    }

    [Fact]
    public void SectionsHaveTheirOwnTemplatesBelowAHeader()
    {
        var list = Show<UIMultiSectionTableView>(
            """
            <UIMultiSectionTableView width="400" height="200" paddingTop="10" spacing="4" paddingBottom="6">
              <Row id="headerCell" height="30"/>
              <Button id="sectionPrefabs[0]" height="50"/>
              <Row id="sectionPrefabs[2]" color="raised"><with><PointerTrigger/></with></Row>
            </UIMultiSectionTableView>
            """
        );
        var clicked = "";
        list.Initialize(
            section => section + 1,
            (section, row, cell) => cell.Name = $"{section}.{row}",
            (section, row) => clicked = $"{section}.{row}",
            (section, _) => section == 2 ? 70 : 20
        );
        // The header ends at 10 + 30 = 40 and the spacing is 4, which gives 44. Then 44 + 50 + 4 =
        // 98 and 98 + 70 + 4 = 172. Section 1 has no template and takes no space.
        Assert.Equal("0.0 at 44, 2.0 at 98, 2.1 at 172", Places(list));
        Assert.Equal((44 + 50 + 3 * (4 + 70) + 6, 70f), (list.contentView.Height, list.cells[1].Rectangle!.Height));

        list.ScrollsTo(2, 1);
        // The middle of the row, 172 + 35, comes to the middle of the view, which is 200 high.
        Assert.Equal(172 + 35 - 100, list.Offset.Y);
        _test.Step();
        _test.Click(MiddleOf(list.cells.Single(cell => cell.Name == "2.1")));
        Assert.Equal("2.1", clicked);

        list.ScrollsTo(1, 0); // has no template and so no rows
        list.headerCell!.SetActive(false);
        list.ReloadData();
        list.ScrollsToTop();
        // A hidden header gives up its 30 and its spacing, so everything moves up by 34.
        Assert.Equal("0.0 at 10, 2.0 at 64, 2.1 at 138", Places(list));
    }

    [Fact]
    public void ARowThatWentWithoutAWordIsNeitherClickedNorFilled()
    {
        var list = Show<UIMultiSectionTableView>(
            """<UIMultiSectionTableView width="400" height="100"><Button id="sectionPrefabs[0]" height="50"/></UIMultiSectionTableView>"""
        );
        var things = new List<string> { "a", "b", "c", "d" };
        // Both callbacks index the list of things and would throw for a row that is gone. The
        // table therefore has to ask for the count again before it uses a row.
        list.Initialize(_ => things.Count, (_, row, cell) => cell.Name = things[row], (_, row) => Assert.NotNull(things[row]));
        _test.Step();
        things.RemoveRange(1, 3);
        _test.Click(MiddleOf(list.cells[1]));
        list.ScrollsToBottom();
        _test.Step(2);
        Assert.Equal(["a"], list.cells.Select(cell => cell.Name));
    }

    [Fact]
    public void AChatRestsAtItsEndUnlessSomebodyReads()
    {
        var list = Show<UIAdvancedTableView>(
            """
            <UIAdvancedTableView width="400" height="300" reverseScroll="true">
              <Text id="prefabs[0]" height="40"/><Panel id="prefabs[1]" height="40"/>
            </UIAdvancedTableView>
            """
        );
        var chat = new Chat { Rows = 2 };
        list.Initialize(chat);
        _test.Step();
        // Two rows of 50 make 100 in a view of 300, so the offset is 100 - 300 = -200.
        Assert.Equal((-200, false, "0 1"), (list.Offset.Y, list.scrolling, Names(list))); // a short one lies at the bottom

        chat.Rows = 20;
        list.ReloadData();
        _test.Step();
        // Rows 0 and 1 take 50 each, and then each pair takes 40 + 60. That makes 1000, less the
        // view of 300. Row 14 begins at exactly 700.
        Assert.Equal((700, "14 15 16 17 18 19"), (list.Offset.Y, Names(list)));
        Assert.All(list.cells, cell => Assert.Equal(int.Parse(cell.Name) % 2 == 0, cell.GetComponent<Text>() != null));

        // Up to 60 from the end still counts as resting there. At 61 somebody is reading.
        list.ScrollTo(new Vector2(0, 640));
        Assert.False(list.scrolling);
        list.ScrollTo(new Vector2(0, 639));
        Assert.True(list.scrolling);
        list.ScrollsToBottom();
        Assert.Equal(700, list.Offset.Y);
    }

    [Fact]
    public void AShortChatLiesStillUnderTheArrowsAndLetsThemPass()
    {
        var list = Show<UIAdvancedTableView>(
            """
            <Column width="400">
              <UIAdvancedTableView height="300" reverseScroll="true"><Button id="prefabs[0]" height="50"/><Panel id="prefabs[1]" height="50"/></UIAdvancedTableView>
              <Button name="send" height="50"/>
            </Column>
            """
        );
        list.Initialize(new Chat { Rows = 2 });
        var focus = _test.Host.Interface.Focus;
        focus.FollowsArrows = true;
        var reached = new List<string>();
        foreach (var key in (Key[])[Key.Tab, Key.Down, Key.Down, Key.Up])
        {
            _test.Press(key);
            _test.StepSeconds(0.1f);
            reached.Add($"{((Component)focus.Current!).Name} {list.Offset.Y}");
        }
        // Row 1 is a plain panel, so Down goes from row 0 straight to the button below. Pressed
        // again it has nowhere to go, and the list does not move at all.
        Assert.Equal(["0 -200", "send -200", "send -200", "0 -200"], reached);
    }

    [Fact]
    public void ARowThatFailsOrLaysItselfOutLeavesTheOthersAlone()
    {
        var list = Show<UITableView>("<UITableView width='400' height='300'><Row id='prefab' height='100'/></UITableView>");
        list.Initialize(9, (row, cell) =>
        {
            if (row == 1)
                throw new InvalidOperationException("on purpose");
            Name(cell, row);
            cell.Rectangle!.LayoutNow();
        });
        // The fill of row 1 throws before it sets a name, so its object keeps the one it got as a
        // copy. Row 3 begins at the lower edge and counts as in view.
        Assert.Equal("0 prefab(Clone) 2 3", Names(list));
        _test.ExpectError("on purpose");
    }

    private sealed class Chat : UIAdvancedTableViewDelegate
    {
        public int Rows;

        public int NumberOfSections() => 1;

        public int NumberOfRowsInSection(int section) => Rows;

        public int PrefabIndexForRow(int section, int row) => row % 2;

        /// <summary>
        /// Even rows from 2 on ask for 10, which is less than their template has. The list then
        /// uses the template's height.
        /// </summary>
        public int GetHeightForRow(int section, int row) => row < 2 ? 50 : 10 + row % 2 * 50;

        public void RefreshCellForRow(int section, int row, GameObject cell) => Name(cell, row);

        public void RowClicked(int section, int row) { }
    }

    /// <summary>
    /// Writes the page, starts the host with the test's folder ahead of the shipped content, and
    /// steps once before it looks for the list. The test still has to fill it.
    /// </summary>
    private T Show<T>(string page)
        where T : Component
    {
        _content.Write("Page.xml", $"<Canvas>{page}</Canvas>");
        _test = new TestHost(
            new HostOptions
            {
                Size = new Size(1920, 1080),
                ContentRoots = [_content.Folder, TestContent.Shipped],
                ComponentAssemblies = [typeof(ListView).Assembly],
            }
        );
        var canvas = Template.Create<Canvas>("Page");
        _test.Step();
        return canvas.GetComponentInChildren<T>()!;
    }

    [Fact]
    public void ARowThatIsFilledMayShortenTheList()
    {
        var list = Show<UITableView>("<UITableView width='400' height='450' rowHeight='100'><Button id='prefab' label='x'/></UITableView>");
        list.Initialize(5, (row, cell) =>
        {
            Name(cell, row);
            if (row == 1)
                list.Initialize(2, (row, cell) => Name(cell, row));
        });
        _test.Step(2);
        Assert.Equal(("0 1", 200f), (Names(list), list.contentView.Height));
    }

    [Fact]
    public void ARowThatReloadsTheListOnTheWayBackLeavesNoneBehind()
    {
        var list = Show<UITableView>("<UITableView width='400' height='450' rowHeight='100'><Button id='prefab' label='x'/></UITableView>");
        var isStale = false;
        list.Initialize(20, (row, cell) =>
        {
            Name(cell, row);
            if (isStale)
                list.ReloadData();
            // The flag falls only after ReloadData has returned, so a row filled within that call
            // would ask for a reload again.
            isStale = false;
        });
        list.ScroolsToY(500);
        isStale = true;
        list.ScroolsToY(300);
        _test.Step(2);
        Assert.Equal("3 4 5 6 7", Names(list));
        // An object that was taken out for a row and then forgotten would be an active child
        // without being a cell.
        Assert.Equal(list.CellCount, list.contentView.Children.Count(row => row.GameObject.ActiveSelf));
    }

    private static void Name(GameObject cell, int row) => cell.Name = $"{row}";

    private static string Names(ListView list) => string.Join(' ', list.cells.Select(cell => cell.Name));

    /// <summary>
    /// Positions count upwards, so the sign is turned to give the distance from the top.
    /// </summary>
    private static string Places(ListView list) =>
        string.Join(", ", list.cells.Select(cell => $"{cell.Name} at {-cell.Rectangle!.AnchoredPosition.Y}"));

    private static Vector2 MiddleOf(GameObject box) => box.Rectangle!.ToScreen(box.Rectangle.Rect.Center);
}
