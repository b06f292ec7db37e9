/*
 * Plays through the lobby's shop, daily stamps, videos, missions, title album, puzzle and ranking
 * boards with a freshly signed-up player. The constructor brings that player to the square, where
 * each test starts, and Dispose ends the world. Tests click by visible text or press a button
 * directly, then step the host until a popup or state appears; Find does the same for a component.
 * Rewards are compared with amounts noted beforehand. Where the order or number of requests
 * matters, sendCallback records what the client sends.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The shop and the reward screens of the lobby, clicked through against the real server.</summary>
public sealed class LobbyShopTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public LobbyShopTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    private static MyPlayer Me => MyPlayer.Get()!;

    [Fact]
    public void ATurnOfACapsuleMachineIsUncoveredAndLiesInTheBag()
    {
        // Both values are noted before the purchase. Bag entries with a count of 0 are left out,
        // since they aren't things the player has.
        var (souls, things) = (Me.wallet.redSoul, Me.bag.Count(static item => item.count > 0));
        _world.Click("Shop");
        var shop = Find<Popup_Shop>();
        Assert.Single(shop.GameObject.GetComponentsInChildren<Shop_Panel>());
        _world.Click("Draw 1");
        Find<Popup_BuyItem>().buttonOk.Press();
        var scene = Find<Cinematic_Reward>();
        _world.Host.Press(Engine.Input.Key.Escape); // too early to skip, and not for the shop below
        // The text turning white is the sign that the capsule now takes a key; Return is pressed
        // only then.
        _world.Host.StepUntil(() => scene.textTouch.Color == Engine.Maths.Color.White, "the capsule waited");
        _world.Host.Press(Engine.Input.Key.Return);
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the capsule was open");
        Assert.Equal((souls - 30, things + 1), (Me.wallet.redSoul, Me.bag.Count(static item => item.count > 0)));

        _world.Click("OK");
        _world.Host.StepUntil(() => !scene.IsActive(), "the stage was empty");
    }

    [Fact]
    public void NobodyInterruptsThePlayerWhoOpensAPresent()
    {
        _world.Click("Shop");
        _world.Click("Draw 1");
        Find<Popup_BuyItem>().buttonOk.Press();
        // The invitation arrives right after the purchase, and the present below once the reward
        // scene exists, so both moments of the opening are covered.
        Push(new GotInvite { senderName = "Mina" });
        var scene = Find<Cinematic_Reward>();
        Push(
            new ShowGotItems
            {
                addItems =
                {
                    new TItem { dataID = 3301, count = 1 },
                },
            }
        );
        // Escape does nothing until skipping is allowed, so the test waits for the button first.
        _world.Host.StepUntil(() => scene.buttonSkip.IsActive(), "one could skip");
        _world.Host.Press(Engine.Input.Key.Escape);
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the prize was there");
        // The prize is on screen, yet neither the invitation nor the other present may show until
        // the player has closed it.
        Assert.Equal((null, false), (SignInWorld.Alert, IsGiftShown()));

        _world.Click("OK");
        // What was held back comes one at a time, in order of arrival: first the invitation, and
        // the present only after it has been answered.
        _world.Host.StepUntil(static () => SignInWorld.Alert == "Mina invites you to a room", "the player was asked");
        Assert.False(IsGiftShown());
        _world.Click("No");
        _world.Host.StepUntil(IsGiftShown, "the next present was there");

        bool IsGiftShown() => _world.Host.Host.Objects.FindFirst<Popup_GotItems>() != null;

        // Hands the packet straight to the client's event, as if it had just arrived; the server
        // takes no part.
        static void Push(Message message) => WorldClient.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(message));
    }

    [Fact]
    public void TheStampOfTheDayIsTakenOnce()
    {
        var gold = Me.wallet.gold;
        _world.Click("Events");
        var events = Find<Popup_Events>();
        _world.Click("Collect");
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the present was there");
        var day = events.panelAttendanceRepeatable_7!.cells[0]!;
        // The stamp pays 300 gold, and its cell changes from today's mark to the tick.
        Assert.Equal((gold + 300, true, false), (Me.wallet.gold, day.objCheck.ActiveSelf, day.objToday.ActiveSelf));
        Assert.False(events.panelAttendanceRepeatable_7.btnClaim.Interactable);

        // The next day begins, and the server has nothing to say
        Me.GetItemByDataID(ItemIDs.ATTENDANCE_REPEATABLE_7, checkUntilAt: false, checkCount: false)!.untilAt = 1;
        // The stamp's item has just been given an end time far in the past, so it has run out.
        // This event alone must make the open popup offer the next stamp, with its badge and
        // button.
        GameManager.Get().DispatchEvent(GameEventType.CHANGE_DAY);
        Assert.Equal((true, true), (events.tabBar.badges[0]!.ActiveSelf, events.panelAttendanceRepeatable_7.btnClaim.Interactable));
    }

    [Fact]
    public void EachVideoPaysMore()
    {
        Videos.Offer();
        var gold = Me.wallet.gold;
        GameManager.Get().ShowPopup<Popup_Ad_FreeGolds>();
        // The sums are running totals: the first video pays 100 and the second 150, making 250.
        // The index equals the number of videos watched.
        foreach (var (watched, sum) in new[] { (1, 100), (2, 250) })
        {
            _world.Click("Watch a video");
            _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the gold was there");
            _world.Click("OK");
            Assert.Equal((watched, gold + sum), (Popup_Ad_FreeGolds.CurrentIndex(), Me.wallet.gold));
        }
    }

    [Fact]
    public void ComingInIsTheFirstTaskOfTheDay()
    {
        var gold = Me.wallet.gold;
        _world.Click("Missions");
        var missions = Find<Popup_Mission>();
        _world.Host.StepSeconds(0.5f);
        // Single makes sure that signing in has completed one task and no other.
        Tasks().Single(static task => task.objButtonComplete!.CanPress).objButtonComplete!.Press();
        _world.Host.StepUntil(() => Find<Popup_GotItems>().IsDone, "the reward was there");
        _world.Click("OK");
        Assert.Equal(gold + 100, Me.wallet.gold);
        Assert.DoesNotContain(Tasks(), static task => task.objButtonComplete!.CanPress); // the others have to be done first
        // Cuts off the closing bracket and the goal's digits, so that "(0 / 5)" would end in "(0 /
        // " and the check holds for any goal.
        Assert.EndsWith(" (0 / ", Tasks().First().textContentsDesc!.Text.TrimEnd(")0123456789".ToCharArray()));

        var sent = new List<Packet>();
        WorldClient.Get().sendCallback = sent.Add;
        // A hand-made task with a web address: pressing it opens the page first, and the reward is
        // not requested yet.
        missions.OnRewardData(
            new ResourceAchievement(new TXMLElement("Achievement", "", [new TXMLAttribute("ID", "1")]))
            {
                webURL = "https://example.org/visit",
            }
        );
        _world.Host.StepSeconds(1);
        Assert.Single(((Engine.Services.HeadlessDesktop)_world.Host.Host.Desktop).Browsed);
        Assert.DoesNotContain(sent, static packet => packet.type == Packet.Type.GetAchievementReward);
        // Leaving for the browser and coming back is played as a loss and a return of focus, in
        // that order. The claim goes out only after this, as the check before the loop found none.
        foreach (var change in (InputKind[])[InputKind.FocusLost, InputKind.FocusGained])
        {
            _world.Host.Host.Input.Post(new InputEvent(change));
            _world.Host.StepSeconds(0.5f);
        }
        Assert.Contains(sent, static packet => packet.type == Packet.Type.GetAchievementReward);
        _world.Click("OK"); // the server knows of no such task

        missions.Hide();
        // The page is chosen after ShowPopup has returned but before the next step, which is early
        // enough for the tab bar to open on it.
        GameManager.Get().ShowPopup<Popup_Achievements>().tabBar.defaultPage = Popup_Achievements.Frames;
        _world.Click("Holiday Frame");
        Assert.Equal("Holiday Frame (0/9)", Find<Popup_Frame>().txtHeader.Text);

        // Read anew at each call, because the cells can change once a reward has been taken.
        IEnumerable<Popup_Mission_Cell> Tasks() => missions.table.cells.Select(static cell => cell.GetComponent<Popup_Mission_Cell>()!);
    }

    [Fact]
    public void ATitleFromTheAlbumIsCollectedAndWorn()
    {
        // Two kinds of ID: the first is that of the achievement, the second is the dataID of the
        // title item it gives.
        const int talkOfTheTown = 204,
            stillAwake = 4605;
        GameManager.Get().ShowPopup<Popup_Collection_List>();
        _world.Click("Weekly");
        var album = Find<Popup_Collection_List>();
        // Six packets of 5 make the 30 emotes that the task asks for.
        for (var i = 0; i < 6; i++)
            WorldClient
                .Get()
                .SendPacket(
                    new IncreaseAchievement
                    {
                        achievement = new TAchievement { id = talkOfTheTown, param1 = 5 },
                    }
                );
        // The row is looked up again at each step, and the pattern is simply false while there is
        // no such row.
        _world.Host.StepUntil(() => Task() is { btComplete.Interactable: true }, "the task was done");
        Task()!.btComplete.Press();
        _world.Host.StepUntil(() => Find<Popup_GotItems>().IsDone, "the title was there");
        var got = Find<Popup_GotItems>().GameObject.GetComponentsInChildren<Cell_GotItem>().Select(static cell => cell.txtName.Text);
        Assert.Contains("Still Awake\n7-day", got);
        _world.Click("OK");
        _world.Host.StepSeconds(1);
        Task()!.btEquip.Press();
        // Wearing the title closes the album by itself; only then is the player's public title
        // compared.
        _world.Host.StepUntil(() => !album.IsAlive(), "the album was closed");
        Assert.Equal(stillAwake, Me.@public.title?.dataID);

        Cell_Achievement? Task() =>
            album
                .tableAchievements.cells.Select(static cell => cell.GetComponent<Cell_Achievement>()!)
                .FirstOrDefault(static task => task.txtName.Text == "Use 30 emotes in matches");
    }

    [Fact]
    public void ThePiecesOfThePuzzleFitTogether()
    {
        GameManager.Get().ShowPopup<Popup_Collection_List>();
        _world.Click("Holiday Frame");
        var puzzle = Find<Popup_Collection>();
        _world.Host.Step(2);
        var pieces = puzzle
            .GameObject.GetComponentsInChildren<JigsawPiece>()
            .Where(static piece => piece.IsActive())
            .Select(static piece => piece.Sides)
            .ToArray();
        // The puzzle has 6 columns and 5 rows, and the pieces come row by row from the top.
        Assert.Equal(30, pieces.Length);
        for (var i = 0; i < pieces.Length; i++)
        {
            if (pieces[i] == Engine.Maths.Color.White)
                continue; // a plain piece; its neighbours' sides differ from its 1 anyway
            // Piece 8, for example, is in column 2 of row 1. The channels hold the sides: R left,
            // G right, B bottom and A top. A side is straight exactly where it lies on the edge of
            // the picture.
            var (column, row) = (i % 6, i / 6);
            Assert.Equal(
                (column == 0, column == 5, row == 4, row == 0),
                (IsStraight(pieces[i].R), IsStraight(pieces[i].G), IsStraight(pieces[i].B), IsStraight(pieces[i].A))
            );
            // Sides that touch must differ, as a tab needs a hole. Only the right and lower
            // neighbours are compared, which covers each seam once; the last column and row have
            // none.
            if (column < 5)
                Assert.NotEqual(pieces[i].G, pieces[i + 1].R);
            if (row < 4)
                Assert.NotEqual(pieces[i].B, pieces[i + 6].A);
        }

        static bool IsStraight(float side) => side == JigsawPiece.Straight;
    }

    [Fact]
    public void BoardsShowThePlayerAmongTheOthers()
    {
        _world.Click("Ranks");
        var board = Find<Popup_Ranking>();
        var mine = board.myCell.GetComponent<Cell_Ranking>()!;
        _world.Host.StepUntil(() => mine.IsActive(), "the board was there");
        Assert.Equal("-", mine.txtRank.Text); // the player has not escaped yet
        Assert.True(board.table.Count > 10);
        Assert.NotEqual("0", board.txtMyWeeklyRanking.Text);

        List<GetRankings> asked = [];
        // Set after the first board has loaded, so its request isn't among those counted.
        WorldClient.Get().sendCallback = packet =>
        {
            if (packet.type == Packet.Type.GetRankings)
                asked.Add(packet.Get<GetRankings>()!);
        };
        Assert.False(board.btDateRange.IsActive()); // this board has only one list
        foreach (var words in (string[])["Level", "This week", "Zombies", "Level", "This week", "All time"])
            _world.Click(words);
        // Level starts with the week's list, and the switch, labelled with the list in view, leads
        // from (2, true) to (1, false) and back. Going to Zombies and returning resets Level to
        // the week, hence the second (2, true).
        Assert.Equal(
            [(2, true), (1, false), (6, true), (2, true), (1, false), (2, true)],
            asked.Select(static request => (request.type, request.weekly))
        );
        Assert.Equal("LV.1 Otter", mine.txtName.Text);
        _world.Click("Stories");
        _world.Host.StepSeconds(1);
        Assert.Equal("-", mine.txtScore.Text); // the player finished none
        _world.Click("Clans");
        _world.Host.StepSeconds(1);
        // A player without a clan still has a row of their own, with a dash for the rank and 0 for
        // the score.
        Assert.Equal((true, "-", "0"), (mine.IsActive(), mine.txtRank.Text, mine.txtScore.Text)); // the player has none
    }

    [Fact]
    public void ABoardThatNobodyAnswersIsNotShownAsTheLastOne()
    {
        _world.Click("Ranks");
        var board = Find<Popup_Ranking>();
        _world.Host.StepUntil(() => board.table.Count > 0, "the board was there");
        // With this delay the answer isn't there within the 15.5 seconds stepped below, by which
        // time the client has given up and says so.
        _world.Network.Delay = 8;
        _world.Click("Level");
        _world.Host.StepSeconds(15.5f);
        // The previous board's rows must be gone, or they would pass for the levels.
        Assert.Equal((0, false), (board.table.Count, board.table.emptyCell!.ActiveSelf)); // nor does it say that nobody is on it
        Assert.StartsWith("The server does not answer.", SignInWorld.Alert);
        var tab = (Toggle)board.tabBar.buttons[0]!;
        Assert.False(tab.IsOn); // so another click asks again
        // The delay is lifted before the alert is closed, so that the next request gets its
        // answer.
        _world.Network.Delay = 0;
        _world.Click("OK");
        _world.Click("This week");
        _world.Host.StepUntil(() => board.table.Count > 0, "the board of all time was there");
        // The tab is marked as chosen again only now that its board has an answer.
        Assert.True(tab.IsOn);
    }

    /// <summary>
    /// Waits for the first component of the type, so it can directly follow the click that opens
    /// it. The condition stores what it finds, which spares a second search, and the type's name
    /// tells which wait failed.
    /// </summary>
    private T Find<T>()
        where T : Component
    {
        T? found = null;
        _world.Host.StepUntil(() => (found = _world.Host.Host.Objects.FindFirst<T>()) != null, $"{typeof(T).Name} was open");
        return found!;
    }
}
