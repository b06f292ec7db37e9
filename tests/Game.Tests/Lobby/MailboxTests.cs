/*
 * Exercises letters, notices, attendance and friend thanks against a running server. Two tests
 * sign up through a SignInWorld with a lobby and press the popups as a player would. The others
 * let a TestPlayer or RichPlayer send packets such as GetNotices and ReadMail and read the
 * results. Time is simulated by stepping the host, so days pass within a test. Worlds and players
 * are built inside each test and disposed at its end.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Lobby;

public sealed class MailboxTests
{
    [Fact]
    public void PresentsAreTakenOutOfTheirLetters()
    {
        using var world = new SignInWorld(withLobby: true);
        world.SignUp("Otter");
        world.Tap();
        // Read before collecting, because the present is checked as a difference: the balance must
        // end at exactly this value plus 200.
        var gold = MyPlayer.Get()!.@private.gameMoney;
        // Must be true here, or the false expected after collecting would prove nothing.
        Assert.True(Popup_Mailbox.HasNew(-1));

        world.ClickIcon("mail");
        world.Click("Collect");
        // The reward popup needs simulated time to uncover the present, so OK is clicked only once
        // IsDone is set.
        world.Host.StepUntil(() => GameManager.Get().GetPopup<Popup_ItemReward>() is { IsDone: true }, "the present was uncovered");
        world.Click("OK");
        var box = GameManager.Get().GetPopup<Popup_Mailbox>()!;
        Assert.Equal(
            (gold + 200, "0 of 100 letters", false),
            (MyPlayer.Get()!.@private.gameMoney, box.txtTotal.Text, box.btReceiveAll.Interactable)
        );
        Assert.Equal((true, false), (box.tableMails.emptyCell!.ActiveSelf, Popup_Mailbox.HasNew(-1)));
        Assert.True(box.objReceiveCompleted.ActiveSelf);

        // Nothing the test does triggers this second letter. It arrives as simulated time passes,
        // hence the wait with its own limit of 130.
        world.Host.StepUntil(() => MyPlayer.Get()!.hasNewMails, "somebody else wrote", 130);
        world.Host.Press(Key.Escape);
        world.ClickIcon("mail");
        // Wait for the row itself, not only for hasNewMails, because the cell taken next must
        // already be filled.
        world.Host.StepUntil(
            () => box.tableMails.GameObject.GetComponentsInChildren<Cell_Mail>().Exists(static letter => letter.txtSender.Text == "민아"),
            "the new letter was there"
        );

        var letter = box.tableMails.cells[0].GetComponent<Cell_Mail>()!;
        Assert.False(letter.btRead.IsActive());
        // 20 sentences of 28 characters and 19 spaces make 579 characters, enough for the cell to
        // offer "Read on". The letter as it arrived was short, so its button was inactive.
        var news = string.Join(" ", Enumerable.Repeat("The server sleeps on Monday.", 20));
        letter.Show(new network.TMail { text = news }, static () => { });
        world.Click("Read on");
        Assert.Equal(news, SignInWorld.Alert);
    }

    [Fact]
    public void NoticesUnfoldAndOnlyLinksWithAnAddressAreOffered()
    {
        using var world = new SignInWorld(withLobby: true);
        world.SignUp("Otter");
        world.Tap();
        var board = Open();
        // Rows are looked up below the prefab's parent, where the copies are placed.
        var rows = board.prefabNotice.Transform.Parent!.GameObject.GetComponentsInChildren<Cell_Notice>();
        Assert.Equal(3, rows.Count); // none is left from the lobby's own opening
        Assert.DoesNotContain(rows, row => row.objOpened.ActiveSelf);
        rows[1].GetComponent<Button>()!.Press();
        Assert.Equal([false, true, false], rows.Select(row => row.objOpened.ActiveSelf));
        rows[0].GetComponent<Button>()!.Press();
        rows[2].GetComponent<Button>()!.Press();
        // Gives the rows time to unfold and the list time to scroll before positions are measured.
        world.Host.StepSeconds(1);
        var list = rows[2].GetComponentInParent<ScrollView>()!.GameObject.Rectangle!;
        // The last row is measured in the list's own coordinates. Its edge may pass the list's
        // edge by less than one unit, which leaves room for rounding.
        Assert.True(rows[2].GameObject.Rectangle!.BoundsIn(list).Y > list.Rect.Y - 1, "The end of the last one is out of sight.");
        // No link has an address yet, so the tab cannot be pressed. Once an address is added below
        // and the board is opened again, the same tab reacts.
        Assert.False(board.toggles[1].CanPress);
        rows[0].Show(new TNotice { name = "Melons!" });
        Assert.Equal("", rows[0].txtCreatedAt.Text); // the server did not say when

        board.Hide();
        Localizer.Get().AddString("DiscordURL", "https://example.org/chat");
        Localizer.Get().AddString("CafeURL", "https://example.org/cafe"); // for Korean devices only
        board = Open();
        board.toggles[1].Press();
        // Two addresses are set but exactly one button may appear, so the cafe link must stay
        // hidden on this device.
        Assert.Single(board.tabs[1]!.GameObject.GetComponentsInChildren<Button>()).Press();
        // The headless desktop records the address in Browsed, which lets the test see where the
        // button leads.
        Assert.Equal("/chat", Assert.Single(((Engine.Services.HeadlessDesktop)world.Host.Host.Desktop).Browsed).AbsolutePath);

        Popup_Notice Open()
        {
            var popup = GameManager.Get().SpawnPopup_Normal<Popup_Notice>();
            world.Host.StepSeconds(1);
            return popup;
        }
    }

    [Fact]
    public void LettersComeDayByDayWaitAMonthAndAreTakenOnce()
    {
        // Declared before the world so that it is disposed after it: the server works in this
        // folder until the world is gone.
        using var folder = new TestContent();
        using var world = new TestWorld(folder.Folder);
        var player = world.Join();
        var account = player.SignIn();
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.Await<GotNewMails>();
        var welcome = Assert.Single(Letters());

        Assert.NotEmpty(Take(welcome.id).addItems);
        // The first take hands over the items. Taking the same letter again must give a negative
        // status.
        Assert.True(Take(welcome.id).status < 0);
        // Long enough for a letter from a neighbour. With the three daily ones that follow, this
        // makes four, since the welcome letter has left the list once taken.
        player.Host.StepSeconds(121);
        for (var day = 1; day <= 3; day++)
            Sleep(1);
        Assert.Equal(4, Letters().Count);

        world.RestartServer();
        player.SignIn(account.snsID);
        Assert.Equal(4, Letters().Count);
        // One absence of 28 days brings a single new letter, not 28, so four become five.
        Sleep(28);
        var early = Letters().ConvertAll(static letter => letter.id);
        Assert.Equal(5, early.Count); // while the player was away, no letter grew older
        // Thirty separate days, with a sign-in after each, do age the letters, so the five noted
        // above must be gone.
        for (var day = 1; day <= 30; day++)
            Sleep(1);
        Assert.DoesNotContain(Letters(), letter => early.Contains(letter.id));
        // An ID of -1 takes all remaining letters in one request.
        Assert.NotEmpty(Take(-1).addItems);
        Assert.Empty(Letters());

        // Closes the connection before time jumps, so the player counts as away. The days pass in
        // one frame of 86,400 seconds each, and two seconds after signing in leave time for new
        // letters.
        void Sleep(int days)
        {
            player.World.Close();
            player.Host.StepFrame(days * 86_400f);
            player.SignIn(account.snsID);
            player.Host.StepSeconds(2);
        }

        List<TMail> Letters() => player.Ask<GetNotices.Result>(player.World, new GetNotices { inEvent = true }).mails;
        ReadMail.Result Take(long id) => player.Ask<ReadMail.Result>(player.World, new ReadMail { mailID = id });
    }

    [Fact]
    public void WhatANewLevelBringsIsToldOnce()
    {
        using var player = new RichPlayer();
        var before = Hints();
        // Two more days give the server two chances to repeat the hint. The count must stay at
        // one.
        for (var i = 0; i < 2; i++)
            player.Sleep(1);
        Assert.Equal((1, 1), (before, Hints()));

        int Hints()
        {
            player.Player.Host.StepSeconds(2);
            return player.Ask<GetNotices.Result>(new GetNotices()).mails.Count(static mail => mail.text.Contains("unlocks more stats"));
        }
    }

    [Fact]
    public void FourWeeksWithoutAGapBringOnePresentMore()
    {
        using var world = new TestWorld();
        var player = world.Join();
        var account = player.SignIn();
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.Host.StepSeconds(125);
        for (var day = 2; day <= 29; day++)
        {
            // Checked before each night: day 2 expects 1, and day 29 expects 28.
            Assert.Equal(day - 1, News().eventAttendance28!.dayContinued);
            player.World.Close();
            player.Host.StepFrame(86_400);
            player.SignIn(account.snsID);
            player.Host.StepSeconds(4);
        }
        // After the 28th night the count starts over at 1 instead of reaching 29.
        Assert.Equal(1, News().eventAttendance28!.dayContinued);
        Assert.Null(player.Ask<GetNotices.Result>(player.World, new GetNotices()).eventAttendance28); // the notice board has no calendars
        Assert.Equal(29 + 2, News().mails.Count); // one for each day, one from a neighbour, and one more

        GetNotices.Result News() => player.Ask<GetNotices.Result>(player.World, new GetNotices { inEvent = true });
    }

    [Fact]
    public void WhoBringsFriendsGetsPresentsAndEachFriendThanksOnce()
    {
        using var world = new TestWorld();
        var host = Join("Otter");
        var friends = new[] { "Mole", "Newt", "Toad" }.Select(Join).ToArray();
        // An unknown name is refused, and so is the player's own: friends[0] is Mole.
        Assert.All(["Nobody", "Mole"], name => Assert.True(Thank(friends[0], name) < 0));
        // The host is called "Otter", so the lookup must ignore case and surrounding spaces.
        Assert.All(friends, friend => Assert.Equal(0, Thank(friend, " otter ")));
        // Newt exists, but this friend has already thanked someone, and that can be done once
        // only.
        Assert.True(Thank(friends[0], "Newt") < 0);

        // Three friends have thanked the host, yet done stays false because the host has thanked
        // nobody so far.
        Assert.Equal((3, false), (News(host).eventRecommend!.count, News(host).eventRecommend!.done));
        Assert.True(News(friends[0]).eventRecommend!.done);
        // Compares the first three letters in the server's order. A letter without an item reads
        // as (0, 0).
        Assert.Equal(
            [(-21, 2), (0, 0), (-1, 1000)],
            News(host).mails.Take(3).Select(static letter => (letter.item?.dataID ?? 0, letter.item?.count ?? 0))
        );
        // The tuple is evaluated from left to right: the first request takes the presents, the
        // second finds none left.
        Assert.Equal((0, StatusCode.NOT_FOUND_USER), (TakeAll(host), TakeAll(host)));
        Assert.Null(Assert.Single(News(host).mails).item); // the thanks without a present stay to be read
        Assert.Equal(0, Thank(host, "juno")); // a bot, known from the rooms and the ranking boards
        Assert.True(Thank(host, "Mole") < 0);

        TestPlayer Join(string name)
        {
            var player = world.Join();
            player.SignIn();
            player.Ask<Signup.Result>(player.World, new Signup { name = name });
            // Waits for the first letter, so that it cannot arrive in the middle of the checks
            // that follow.
            player.Await<GotNewMails>();
            return player;
        }

        static int Thank(TestPlayer player, string name) =>
            player.Ask<EventRecommendPlayer.Result>(player.World, new EventRecommendPlayer { name = name }).status;
        static int TakeAll(TestPlayer player) => player.Ask<ReadMail.Result>(player.World, new ReadMail { mailID = -1 }).status;
        static GetNotices.Result News(TestPlayer player) => player.Ask<GetNotices.Result>(player.World, new GetNotices { inEvent = true });
    }
}
