/*
 * Plays clan life from end to end: the local player, Otter, clicks through the game's windows,
 * while others such as Heron and Newt act by sending packets over their own connections. Three
 * helpers bring a test to its start: `Found` has Otter found a clan, `Admit` then brings Heron
 * into it, and `ChooseClanOfHeron` has Heron found one that Otter picks in the search. From there
 * a test changes something on one side and checks the other, the window's copy of the clan against
 * what the server answers to Heron. Packets sent without `Ask` and news from others take a while
 * to show, so the host is stepped until the expected state is reached.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Web;
using network;
using SkiaSharp;

namespace Hubbub.Game.Tests.Social;

/// <summary>The whole life of a clan, from its founding to its end.</summary>
public sealed class ClanTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of this class for every test, so no clan, player or open window
    /// is carried from one test to the next. The runner calls `Dispose` after each one.
    /// </summary>
    private readonly SocialWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Otter goes through the whole course as master. Leaving and disbanding are both refused as
    /// long as Heron is in the clan, and disbanding succeeds once he has left.
    /// </summary>
    [Fact]
    public void AClanIsFoundedJoinedLeftAndDisbanded()
    {
        // The type must be `ByRequest` here, because `Admit` expects Heron's request to wait for
        // an answer.
        var window = Found(ClanJoinType.ByRequest);
        Assert.Equal((ClanRole.MASTER, ClanJoinType.ByRequest), (MyPlayer.Get()!.clanRole, window.tclan!.joinType));
        var heron = Admit(window);
        Assert.Equal("Ponders", Clan(heron)!.name);

        // `Admit` leaves the members' page open, while the buttons clicked next are on the home
        // page.
        _world.Click("Home");
        foreach (var offer in new[] { "Market", "Battles" })
        {
            _world.Click(offer);
            _world.ReadAlert("Coming soon.");
        }
        // A master with another member in the clan is refused twice for different reasons: leaving
        // needs a new leader first, and disbanding needs an empty clan. Both have to leave the
        // clan untouched for the steps below.
        _world.Click("Leave clan");
        _world.Click("Yes");
        _world.ReadAlert("Make another member leader before you leave.");
        _world.Click("Disband clan"); // the window is open again
        _world.Click("Yes");
        _world.ReadAlert("The clan still has other members.\nRemove them first.");

        // Status 0 is success; a refusal is a negative status, as the test of the handover checks.
        // With Heron gone Otter is alone, so the disbanding refused above now goes through, this
        // time from the settings.
        Assert.Equal(0, heron.Ask<LeaveClan.Result>(heron.World, new LeaveClan()).status);
        _world.Click("Settings");
        _world.Click(_world.Find<Popup_ClanSetting>().objClanDestroyButton.GetComponent<Button>()!);
        _world.Click("Yes");
        _world.Find<Scene_Clan_NotJoined>();
        // The end is checked on both sides: the own record holds no clan, and a search by Heron on
        // the server finds none of that name.
        Assert.Null(MyPlayer.Get()!.tclan);
        Assert.Empty(heron.Ask<SearchClans.Result>(heron.World, new SearchClans { keyword = "Ponders" }).clans);
    }

    /// <summary>
    /// The roles are turned round: Heron is the master and Otter applies through the window. A
    /// decline must leave the way open for another request, and a member who leaves must not take
    /// the clan along.
    /// </summary>
    [Fact]
    public void AnApplicationIsWithdrawnRepeatedAcceptedAndTheMemberLeaves()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders", joinType = ClanJoinType.ByRequest });
        _world.Click("Clan");
        var window = _world.Find<Popup_Clan>();
        _world.Click(_world.Find<Scene_Clan_NotJoined>().toggleSameLanguage);
        _world.Click("Ponders");
        // Each pass changes the request and counts it on the server through Heron, which gives 1,
        // then 0, then 1. The last pass leaves one pending, and the decline below needs it.
        foreach (var (button, applicants) in new[] { ("Join", 1), ("Withdraw request", 0), ("Join", 1) })
        {
            _world.Click(button);
            _world.Click("OK");
            Assert.Equal(applicants, heron.Ask<GetClan.Result>(heron.World, new GetClan()).joinRequests.Count);
        }
        // `allow` is not set and so is false, which makes this message a decline.
        heron.Ask<AllowJoinRequest.Result>(heron.World, new AllowJoinRequest { playerID = _world.Otter });
        _world.Click("Join"); // it is offered again, as the request was declined
        _world.Click("OK");
        heron.Ask<AllowJoinRequest.Result>(heron.World, new AllowJoinRequest { playerID = _world.Otter, allow = true });
        var home = _world.Find<Scene_Clan_Home>();
        // Otter is the second of at most 20 members and has no rank, so the button for invitations
        // is hidden.
        Assert.Equal(("Heron", "2 / 20", false), (home.txtMaster.Text, home.txtMembers.Text, home.objInviteClan.ActiveSelf));

        // The server refuses a plain member's change, and the old choice comes back
        home.dropdownJoinType.Value = ClanJoinType.Private;
        _world.Click("OK");
        Assert.Equal((ClanJoinType.ByRequest, ClanJoinType.ByRequest), (home.dropdownJoinType.Value, window.tclan!.joinType));

        _world.Click("Leave clan");
        _world.Click("Yes");
        // The own record has to lose the clan and the window has to be shut as well. Disbanding
        // ends differently in the first test, where the search panel comes up.
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.tclan == null, "the closed window had reloaded the clan");
        Assert.False(GameManager.Get().IsOpen(window));
        Assert.Single(Clan(heron)!.players);
    }

    /// <summary>
    /// Covers what people are told: the one who is declined or removed gets a letter, and the
    /// clan's chat keeps lines about requests and arrivals.
    /// </summary>
    [Fact]
    public void WhoIsDeclinedGetsALetterAndTheMembersReadWhoComesAndLeads()
    {
        var window = Found(ClanJoinType.ByRequest);
        var newt = _world.Join("Newt", out _);
        newt.Ask<JoinClan.Result>(newt.World, new JoinClan { id = window.tclan!.id });
        _world.Click("Members");
        _world.Click("Decline");
        Assert.Contains("Your request to join the clan was declined.", Letters(newt));

        var heron = Admit(window);
        // The comparison includes the order. Newt's request keeps its line although it was
        // declined, and the decline itself adds none. Heron can be asked for the chat since
        // `Admit` has just made him a member.
        Assert.Equal(
            ["Newt asks to join the clan.", "Heron asks to join the clan.", "Heron is now in the clan."],
            heron.Ask<JoinChat.Result>(heron.World, new JoinChat { clanID = window.tclan!.id }).messages.Select(static line => line.text)
        );

        _world.Click("Lv1 Heron");
        _world.Click("Remove from clan");
        _world.Click("Yes");
        // The letter is looked for only after the notice of new mail has reached Heron, so the
        // question cannot overtake it.
        heron.Await<GotNewMails>();
        Assert.Contains("You are no longer a member of the clan.", Letters(heron));

        static IEnumerable<string?> Letters(TestPlayer reader) =>
            reader.Ask<GetNotices.Result>(reader.World, new GetNotices()).mails.Select(static letter => letter.text);
    }

    /// <summary>
    /// Heron holds the name "Puddles" from the start, so Otter meets the same refusal twice, once
    /// when founding and once when renaming.
    /// </summary>
    [Fact]
    public void ARefusedNameStaysToBeMended()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Puddles" });
        _world.Click("Clan");
        _world.Click("Create a clan");
        var form = _world.Find<Popup_CreateClan>();
        // A cancelled form must come back empty, whereas a refused one keeps its text. The same
        // `form` object is checked throughout, so it is the reopened dialog that has been cleared.
        form.inputName.Text = "Pud";
        _world.Click("Cancel");
        _world.Click("Create a clan");
        Assert.Equal("", form.inputName.Text); // or the next name would be typed behind the old one
        form.inputName.Text = "Puddles";
        _world.Click("Create");
        _world.ReadAlert("This name is already taken.");
        Assert.Equal("Puddles", form.inputName.Text);
        form.inputName.Text = "Ponders";
        _world.Click("Create");
        _world.Read(_world.Find<Scene_Clan_Home>(), "Ponders");

        // Renaming uses the general input dialog. After the refusal it has to be still open with
        // the refused name in it, so that the player can change a letter instead of starting
        // again.
        _world.Click("Rename");
        var dialog = _world.Find<Popup_Input>();
        dialog.input.Text = "Puddles";
        _world.Click(dialog.btOK);
        _world.ReadAlert("This name is already taken.");
        Assert.Equal("Puddles", dialog.input.Text);
        Assert.True(dialog.IsActiveAndEnabled);
    }

    /// <summary>
    /// Follows the master's rights until they pass to Heron. The same `KickClanPlayer` message that
    /// is refused from Heron as a member works once he leads.
    /// </summary>
    [Fact]
    public void TheMasterSetsTheJoinTypeEditsTheNoticeAndHandsOver()
    {
        var window = Found(ClanJoinType.ByRequest);
        var heron = Admit(window);
        _world.Click("Home");
        var home = _world.Find<Scene_Clan_Home>();
        // The reference is kept to compare objects, not values: a reload would put a new `TClan`
        // into the window, and `Assert.Same` would notice.
        var loaded = window.tclan;
        _world.Click("Settings");
        var settings = _world.Find<Popup_ClanSetting>();
        _world.Click(settings.toggleJoinTypes[ClanJoinType.Private]);
        // The result is checked after the settings have closed, on the server through Heron and in
        // the dropdown of the home page beneath.
        settings.OnClickToClose();
        Assert.Equal((ClanJoinType.Private, ClanJoinType.Private), (Clan(heron)!.joinType, home.dropdownJoinType.Value));
        Assert.Same(loaded, window.tclan); // no reload

        _world.Click(home.objEditNotice.GetComponent<Button>()!);
        _world.Find<Popup_Input>().input.Text = "Cake at four";
        _world.Click("OK");
        _world.Read(home, "Cake at four");

        // A negative status is a refusal: a plain member cannot remove the master.
        Assert.True(heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter }).status < 0);
        _world.Click("Members");
        // A click on the own row must open no menu, while the same click on Heron's row offers the
        // handover.
        _world.Click("Lv1 Otter");
        Assert.Null(GameManager.Get().GetPopupNew<Popup_ClanPlayerMenu>());
        _world.Click("Lv1 Heron");
        _world.Click("Make leader");
        _world.Click("Yes");
        // Whoever hands the clan over becomes the deputy and not a plain member, and this change
        // of the own role marks the handover as done.
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.clanRole == ClanRole.SUB_MASTER, "Heron led the clan");
        // The head comes first in the list, so Otter moves from place 0 to place 1.
        Assert.Equal(["Heron", "Otter"], window.tclan!.players.Select(static member => member.@public!.name));
        var crowns = _world
            .Find<Scene_Clan_Members>()
            .tableMembers.cells.Select(static cell => cell.GetComponent<Cell_ClanMember>()!.iconRole);
        Assert.Equal(2, crowns.Select(static crown => crown.Accent).Distinct().Count()); // the deputy's is another one
        // Heron is the master now, so he may do what was refused above. The window must notice
        // without a click and let go of its clan.
        heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => window.tclan == null, "the window had followed");
    }

    /// <summary>
    /// Otter's rights rise twice while the windows stay open, first to deputy and then to master,
    /// and the buttons must follow without anything being reopened.
    /// </summary>
    [Fact]
    public void AnOpenWindowGivesAPromotedMemberTheNewRights()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        // `SendPacket` does not wait for an answer, hence the stepping until the clan's name has
        // arrived. Heron gave no join type when founding, and such a clan takes Otter in without a
        // request.
        WorldClient.Get().SendPacket(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanName == "Ponders", "Otter was in");
        _world.Click("Clan");
        var home = _world.Find<Scene_Clan_Home>();
        Assert.False(home.objInviteClan.ActiveSelf);

        heron.Ask<SetClanRole.Result>(heron.World, new SetClanRole { playerID = _world.Otter, role = ClanRole.SUB_MASTER });
        _world.World.Host.StepUntil(() => home.objInviteClan.ActiveSelf, "Otter could invite");

        _world.Click("Settings");
        var settings = _world.Find<Popup_ClanSetting>();
        // The settings are open while Otter becomes master. The button for disbanding has to
        // appear and the one for leaving has to go.
        heron.Ask<GiveClan.Result>(heron.World, new GiveClan { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => settings.objClanDestroyButton.ActiveSelf, "Otter could disband the clan");
        Assert.False(settings.objClanLeaveButton.ActiveSelf);
    }

    /// <summary>The search for another clan comes up beneath the chat, and has a field, too.</summary>
    [Fact]
    public void WhoIsRemovedWhileWritingWritesOn()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        WorldClient.Get().SendPacket(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanName == "Ponders", "Otter was in");
        _world.Click("Clan");
        _world.Click("Chat");
        _world.Click("World");
        // This is the field of the chat that lies over the clan window. It has the focus before
        // Otter is removed and must still have it afterwards.
        var field = _world.Find<Popup_GlobalChats>().inputChat;
        Assert.True(field.IsEditing);
        heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter });
        _world.Find<Scene_Clan_NotJoined>();
        // The search panel is there already, but it might take the focus some frames later. The
        // extra half second would bring that to light.
        _world.World.Host.StepSeconds(0.5f);
        Assert.True(field.IsEditing);
    }

    /// <summary>The dialog makes way for the clan, and the Return that was meant for the name does not lead out of the lobby.</summary>
    [Fact]
    public void WhoIsAcceptedWhileFoundingAClanStaysInTheLobby()
    {
        // The helper's clan lets anyone in, so Heron changes it to `ByRequest` first. Otter's
        // "Join" is then a mere request, and the form for an own clan can be opened while it is
        // pending.
        ChooseClanOfHeron(out var heron);
        heron.Ask<SetClanJoinType.Result>(heron.World, new SetClanJoinType { joinType = ClanJoinType.ByRequest });
        _world.Click("Join");
        _world.Click("OK");
        _world.Click("Create a clan");
        var form = _world.Find<Popup_CreateClan>();
        _world.World.Host.StepSeconds(0.5f);
        // The name is posted as input to the host instead of being set on the field, so it takes
        // the way that a player's typing takes.
        _world.World.Host.Host.Input.Post(InputEvent.Typed("Newts"));
        _world.World.Host.StepSeconds(2); // the player ponders
        heron.Ask<AllowJoinRequest.Result>(heron.World, new AllowJoinRequest { playerID = _world.Otter, allow = true });
        _world.Find<Scene_Clan_Home>();
        _world.World.Host.StepUntil(() => !GameManager.Get().IsOpen(form), "the dialog had closed");
        // Return is pressed just after the dialog has gone, as by a player who was about to
        // confirm the name. Two seconds later there must still be no room.
        _world.World.Host.Press(Key.Return);
        _world.World.Host.StepSeconds(2);
        Assert.Null(GameManager.Get().room);

        _world.World.Host.Press(Key.Return); // but now it does
        _world.World.Host.StepUntil(() => Room.Get()?.mode == RoomMode.CLAN_HOME, "the player went into the clan's house", 20);
    }

    /// <summary>
    /// The counterpart to the test above: with no dialog closed under the player's hands, the first
    /// Return leads into the clan's house.
    /// </summary>
    [Fact]
    public void WhoHasJustJoinedGoesIntoTheClansHouseWithReturn()
    {
        ChooseClanOfHeron();
        _world.Click("Join");
        _world.Find<Scene_Clan_Home>();
        // The second of waiting matters, since Return right after the acceptance leads nowhere in
        // the test above.
        _world.World.Host.StepSeconds(1);
        _world.World.Host.Press(Key.Return);
        _world.World.Host.StepUntil(() => Room.Get()?.mode == RoomMode.CLAN_HOME, "the player went into the clan's house", 20);
    }

    /// <summary>
    /// Heron's changes come over his own connection, and Otter's open window must show them without
    /// being asked to reload.
    /// </summary>
    [Fact]
    public void AnOpenWindowShowsWhatTheOthersDo()
    {
        var window = Found(ClanJoinType.ByRequest);
        var heron = Admit(window);
        // The master stands first, so `players[1]` is Heron. The index holds as long as the clan
        // has these two members and Otter leads it.
        var deputy = new SetClanRole { playerID = window.tclan!.players[1].id, role = ClanRole.SUB_MASTER };
        WorldClient.Get().SendPacket(deputy);
        heron.World.SendPacket(new ClanDonate { gameMoney = 500 });
        _world.World.Host.StepUntil(() => window.tclan!.players[1].clan!.donate == 500, "the donation was counted");
        heron.Ask<ChangeClanNotice.Result>(heron.World, new ChangeClanNotice { text = "Cake at four" });
        _world.Click("Home");
        _world.Read(_world.Find<Scene_Clan_Home>(), "Cake at four");
    }

    [Fact]
    public void TheMenuOfAMemberStaysWithItsRowAndGoesWithTheMember()
    {
        // A gift makes the window load the clan anew while the menu is open. The selection must
        // survive that, and the menu must close only when Heron himself leaves.
        var window = Found(ClanJoinType.ByRequest);
        var heron = Admit(window);
        _world.Click("Lv1 Heron");
        heron.World.SendPacket(new ClanDonate { gameMoney = 500 });
        _world.World.Host.StepUntil(() => window.tclan!.players[1].clan!.donate == 500, "the clan was loaded anew");
        // Exactly one row may be marked after the reload: none would mean that the selection was
        // lost, two that an old row had stayed marked.
        Assert.Single(_world.World.Host.Host.Objects.FindAll<Cell_ClanMember>(), static row => row.select_bg.ActiveSelf);

        heron.Ask<LeaveClan.Result>(heron.World, new LeaveClan());
        _world.World.Host.StepUntil(() => GameManager.Get().GetPopupNew<Popup_ClanPlayerMenu>() == null, "the menu had closed");
    }

    [Fact]
    public void AnOpenWindowShowsWhoHasGone()
    {
        var window = Found(ClanJoinType.ByRequest);
        // Closing the connection does not take Heron out of the clan. He stays at place 1 and just
        // counts as no longer online.
        Admit(window).World.Close();
        _world.World.Host.StepUntil(() => window.tclan!.players[1].@public!.online == false, "Heron was away");
    }

    /// <summary>A server need not tell of them in the own record, too.</summary>
    [Fact]
    public void TheClansListTellsOfTheOwnGifts()
    {
        var window = Found(ClanJoinType.Private);
        _world.Click("Donate");
        // The values are running totals: each pass gives 500, so the list shows 500 after the
        // first and 1000 after the second.
        foreach (var sum in (int[])[500, 1000]) // both within a second, as the history has it
        {
            _world.Find<Scene_Clan_Donate>().OnClickToDonateGameMoney();
            _world.Find<Popup_Alert>().OnClickToOK();
            _world.World.Host.StepUntil(() => window.tclan!.players[0].clan!.donate == sum, "the gift was counted");
        }
        // The own record is blanked, so the 1000 checked at the end can only come from the clan's
        // list.
        MyPlayer.Get()!.tplayer.clan = new TPlayerClan();
        // A reload is recognised by the new object in `tclan`, so the old one must be remembered
        // before the request is made.
        var before = window.tclan;
        window.RequestUpdate();
        _world.World.Host.StepUntil(() => window.tclan != before, "the clan was loaded anew");
        Assert.Equal(1000, window.tclan!.players[0].clan!.donate);
    }

    [Fact]
    public void TheHistoryOfGiftsNeedNotSayWhenTheyWereMade()
    {
        Found(ClanJoinType.Private);
        _world.Click("Donate");
        var page = _world.Find<Scene_Clan_Donate>();
        // The history goes straight to the page, with a name and a sum but no time. The row must
        // still appear, with an empty date.
        page.RefreshHistory(new ClanDonateHistory { playerNames = { "Heron" }, gameMoney = { 500 } });
        var row = Assert.Single(page.tableDonateHistory.cells).GetComponent<Cell_ClanDonation>()!;
        Assert.Equal(("", "Heron", "500"), (row.txtDate.Text, row.txtName.Text, row.txtAmount.Text));
    }

    /// <summary>
    /// No clan window is opened here, so `FriendManager` has to learn of the clan mates from the
    /// joining and leaving alone.
    /// </summary>
    [Fact]
    public void WhoJoinsOrLeavesAClanKnowsItsMembers()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        _world.World.Host.StepSeconds(2); // that is no news any more
        WorldClient.Get().SendPacket(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => FriendManager.Get().IsClanMember(id), "Otter knew Heron");
        WorldClient.Get().SendPacket(new LeaveClan());
        _world.World.Host.StepUntil(() => !FriendManager.Get().IsClanMember(id), "Heron was no mate any more");
    }

    /// <summary>
    /// Otter gives the lead away first, because the new head must be able to remove him while he
    /// has the menu open. The page then goes, and the menu must not be left behind.
    /// </summary>
    [Fact]
    public void TheMenuOfAMemberGoesWithThePage()
    {
        var window = Found(ClanJoinType.ByRequest);
        var heron = Admit(window);
        _world.Click("Lv1 Heron");
        _world.Click("Make leader");
        _world.Click("Yes");
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.clanRole == ClanRole.SUB_MASTER, "Heron led the clan");
        _world.Click("Lv1 Heron");
        Assert.NotNull(GameManager.Get().GetPopupNew<Popup_ClanPlayerMenu>());
        heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter });
        _world.Find<Scene_Clan_NotJoined>();
        Assert.Null(GameManager.Get().GetPopupNew<Popup_ClanPlayerMenu>());
    }

    [Fact]
    public void ALeaderReadsWhatCameToNothing()
    {
        var window = Found(ClanJoinType.ByRequest);
        Admit(window);
        // Both passes ask for the same promotion. The first one makes Heron deputy; in the second
        // the awaited state is there from the start, and what remains is the alert read after the
        // loop.
        for (var time = 0; time < 2; time++)
        {
            _world.Click("Lv1 Heron");
            _world.Click("Make deputy");
            _world.Click("Yes");
            _world.World.Host.StepUntil(() => window.tclan!.players[1].clan!.role == ClanRole.SUB_MASTER, "Heron was the deputy");
        }
        _world.ReadAlert("This member has that role already.");

        var newt = _world.Join("Newt", out _);
        newt.Ask<JoinClan.Result>(newt.World, new JoinClan { id = window.tclan!.id });
        // Newt's request must be on the page before he withdraws it, otherwise there would be no
        // "Accept" to click.
        _world.World.Host.StepUntil(() => window.joinRequests.Count == 1, "Newt's application was there");
        newt.Ask<JoinClan.Result>(newt.World, new JoinClan { id = window.tclan!.id, cancel = true });
        // The request is already gone on the server when Otter accepts it. He gets an alert, and
        // the outdated entry then leaves the list.
        _world.Click("Accept");
        _world.ReadAlert("This request no longer exists.");
        _world.World.Host.StepUntil(() => window.joinRequests.Count == 0, "it was gone");
    }

    /// <summary>
    /// A clan is chosen and could be joined, so Return in the search field has two things it might
    /// set off. It must send the search and nothing else.
    /// </summary>
    [Fact]
    public void ReturnInTheSearchFieldSearchesAndJoinsNothing()
    {
        var panel = ChooseClanOfHeron();
        _world.Click(panel.inputName);
        // Recording starts after the panel is set up, so the searches that filled the list are not
        // counted and exactly one `SearchClans` is expected.
        var sent = _world.RecordSent();
        _world.World.Host.Press(Key.Return);
        _world.World.Host.StepSeconds(0.5f);
        Assert.Single(sent, packet => packet.type == Packet.Type.SearchClans);
        Assert.DoesNotContain(sent, packet => packet.type == Packet.Type.JoinClan);
        Assert.True(panel.inputName.IsEditing);
    }

    [Fact]
    public void TheChosenClanStaysInSightDuringAnotherSearch()
    {
        var panel = ChooseClanOfHeron();
        // Nothing matches this text, so no row stays visible, yet the card beside the list must
        // keep "Ponders" and its button. The count takes active cells only, as hidden ones may
        // still be in the table.
        panel.inputName.Text = "Nobody is called that";
        panel.OnSearch();
        _world.World.Host.StepSeconds(0.5f);
        Assert.Equal((0, "Ponders"), (panel.table.cells.Count(static cell => cell.ActiveSelf), panel.txtClanName.Text));
        Assert.True(panel.btJoinClan.IsActiveAndEnabled);
    }

    [Fact]
    public void TheCardOfADisbandedClanGoesWithItsRow()
    {
        var panel = ChooseClanOfHeron(out var heron);
        // The clan goes while its card is on show. Otter learns of it by trying to join, and after
        // the alert both the row and the card must be cleared.
        heron.Ask<DestroyClan.Result>(heron.World, new DestroyClan());
        _world.Click("Join");
        _world.ReadAlert("This clan no longer exists.");
        _world.World.Host.StepUntil(() => panel.panelEmpty.ActiveSelf, "no clan was chosen");
        // Looks through the texts of the whole panel, so a leftover in either the list or the card
        // would be found.
        Assert.DoesNotContain(panel.GameObject.GetComponentsInChildren<Text>(), text => text.Text == "Ponders");
    }

    [Fact]
    public void WhoDisbandsTheClanThatWasChosenHereChoosesAnew()
    {
        var panel = ChooseClanOfHeron(out var heron);
        _world.Click("Join");
        var home = _world.Find<Scene_Clan_Home>();
        // Heron hands over before he leaves, as a master with members cannot go. Otter is then the
        // only member and the master, which disbanding requires.
        heron.Ask<GiveClan.Result>(heron.World, new GiveClan { playerID = _world.Otter });
        heron.Ask<LeaveClan.Result>(heron.World, new LeaveClan());
        _world.World.Host.StepUntil(() => (home.txtMaster.Text, home.txtMembers.Text) == ("Otter", "1 / 20"), "the player was alone");
        _world.Click("Disband clan");
        _world.Click("Yes");
        // This is the same panel in which "Ponders" was chosen at the beginning. It must come back
        // without that choice, as the clan no longer exists.
        _world.World.Host.StepUntil(() => panel.IsActiveAndEnabled && panel.panelEmpty.ActiveSelf, "no clan was chosen");
    }

    /// <summary>
    /// A logo is uploaded in two ways, from a chosen file and from bare bytes. Each must store the
    /// picture and make the window reload its clan.
    /// </summary>
    [Fact]
    public void ALeaderUploadsALogoAndTheClanReloads()
    {
        var window = Found(ClanJoinType.Immediate);
        using var folder = new TestContent();
        using var service = new LogoServer(folder.Folder, _world.World.Servers.Server);
        // The game and the server must both be given the address of the logo service: one uploads
        // there, and the other builds the clan's `imageURL` from it.
        Config.fixWebHost = _world.World.Servers.Server.WebAddress = service.Address;
        var file = Path.Combine(folder.Folder, "pond.png");
        using (var surface = SKSurface.Create(new SKImageInfo(64, 64)))
        using (var picture = surface.Snapshot())
            File.WriteAllBytes(file, picture.Encode().ToArray());
        ((HeadlessDesktop)_world.World.Host.Host.Desktop).Choices.Enqueue(file);
        _world.World.Host.StepSeconds(1);

        var before = window.tclan!;
        // The page asks for a file, and the headless desktop answers with the path queued above,
        // so no real dialog is needed.
        _world.Find<Scene_Clan_Home>().OnClickToEditLogo();
        _world.World.Host.Await(() => window.tclan != before, "the clan was reloaded");
        // The stored file is named after the clan's id and ends in .jpg, although the picture
        // chosen is a PNG.
        var logo = Path.Combine(folder.Folder, "clans", $"{before.id}.jpg");
        Assert.True(File.Exists(logo));

        // Bytes go without a file name, and arrive all the same
        File.Delete(logo);
        // The first logo has been deleted and the reference is taken anew, so both the reload and
        // the file that follow must stem from the second upload.
        before = window.tclan!;
        PlatformManager.Get().Run(_world.Find<Scene_Clan_Home>().UploadClanLogo(File.ReadAllBytes(file), ""));
        _world.World.Host.Await(() => window.tclan != before, "the clan was reloaded again");
        Assert.True(File.Exists(logo));
        Assert.Equal($"{service.Address}clans/{before.id}.jpg", window.tclan!.imageURL);
    }

    /// <summary>
    /// The three friends stand for three answers: Newt is in another clan, Heron is free, and Toad
    /// goes offline before he is asked.
    /// </summary>
    [Fact]
    public void OnlyAFriendWithoutAClanIsInvited()
    {
        var heron = _world.Befriend("Heron", out _);
        var newt = _world.Befriend("Newt", out _);
        var toad = _world.Befriend("Toad", out _);
        newt.Ask<CreateClan.Result>(newt.World, new CreateClan { name = "Others" });
        var window = Found(ClanJoinType.Private);
        _world.Click("Invite");
        foreach (var (name, answer) in new[] { ("Newt", "This player is already in a clan."), ("Heron", "Invitation sent.") })
        {
            _world.Click(name);
            _world.Click("Yes");
            _world.ReadAlert(answer);
        }
        Assert.Null(GameManager.Get().GetPopupNew<Popup_GlobalChats>());
        // Heron takes the clan's id from the invitation he received and accepts. The clan is
        // private, so it is the invitation that lets him in. His question after it uses the same
        // connection and is answered after the reply.
        heron.World.SendPacket(new GotClanInviteReply { clanID = heron.Await<GotClanInvite>().clanID, result = true });
        Assert.Equal(window.tclan!.id, Clan(heron)!.id);

        toad.World.Close();
        _world.Click("Invite");
        _world.Click("Toad");
        _world.Click("Yes");
        _world.ReadAlert("This player is offline.");
    }

    [Fact]
    public void AnInvitationGoesWhenThePlayerHasAClan()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        heron.Ask<InviteClan.Result>(heron.World, new InviteClan { name = "Otter" });
        _world.World.Host.StepUntil(() => SignInWorld.Alert == "Heron invites you to join the clan Ponders", "the invitation came");
        // Otter gets into the clan by another way while the invitation is still on the screen,
        // which must make it disappear.
        WorldClient.Get().Ask<JoinClan.Result>(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => SignInWorld.Alert == null, "it went");

        var change = new GotClanInvite { senderName = "Mina", clanName = "Bakers" }; // some servers may let a member change
        // This invitation is put in by hand, when Otter already has a clan. The update of the
        // player after it must not close it: gaining a clan takes an invitation away, merely
        // having one does not.
        WorldClient.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(change));
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.Equal("Mina invites you to join the clan Bakers", SignInWorld.Alert);
    }

    [Fact]
    public void TheWindowThatTheChatOpensFollowsTheClanToo()
    {
        var heron = Admit(Found(ClanJoinType.ByRequest));
        _world.Click("Home");
        _world.Click("Chat");
        _world.Click("Clan page");
        // The window is looked up again, because the one opened from the chat is under test and
        // not the one that `Found` returned.
        var window = _world.Find<Popup_Clan>();
        _world.Click("Donate");
        _world.Click("Donate 500 gold");
        _world.Click("Yes");
        _world.Read(_world.Find<Scene_Clan_Donate>().tableDonateHistory, "Otter");
        _world.Click("Members");
        _world.Read(_world.Find<Scene_Clan_Members>().tableMembers, "500");
        // The gift of 500 must be in the clan's money both in the window and on the server.
        Assert.Equal((500, 500), (window.tclan!.clanMoney, Clan(heron)!.clanMoney));

        _world.Click("Members");
        _world.Click("Lv1 Heron");
        _world.Click("Remove from clan");
        _world.Click("Yes");
        _world.World.Host.StepUntil(() => window.tclan!.players.Count == 1, "Heron was off the list");
    }

    [Fact]
    public void DonationsPayForTheShopAndEarnItsPoints()
    {
        var heron = Admit(Found(ClanJoinType.ByRequest));
        _world.Click("Donate");
        var donate = _world.Find<Scene_Clan_Donate>();
        Assert.False(donate.btDonateCashMoney.Interactable); // red souls do not count
        // Four gifts of 500 make the 2,000 read below and use up 4 of the day's 10, which leaves
        // 6. They also earn the 80 points seen in the shop, 20 for each gift.
        for (var donation = 0; donation < 4; donation++)
        {
            _world.Click("Donate 500 gold");
            _world.Click("Yes");
        }
        _world.Read(donate, "2,000");
        Assert.Equal("Gold donations left today: 6", donate.txtDonateGameMoney.Text);
        // The item that counts the day's gifts is made to expire and the stored day is set back,
        // so the page believes a new day has begun and offers all 10 again.
        MyPlayer.Get()!.bag.Find(static item => item.dataID == ItemIDs.CLAN_DONATE)!.untilAt = 1;
        Preferences.Set(Constants.Key.SERVER_DAY, 1); // midnight has passed
        _world.Read(donate, "Gold donations left today: 10");
        // Heron never asks for the history here, so this one was sent to him unasked. The last
        // packet must list all four gifts.
        var history = heron.Packets.FindLast(packet => packet.type == Packet.Type.ClanDonateHistory)!.Get<ClanDonateHistory>()!;
        Assert.Equal(4, history.playerNames.Count);
        Assert.Equal(Clan(heron)!.exp, _world.Find<Popup_Clan>().tclan!.exp); // no message would tell of more

        _world.Click(_world.Find<Scene_Clan_Joined>().GetComponent<UITabBar>()!.buttons[2]!);
        var shop = _world.Find<Scene_Clan_Shops>();
        _world.Read(shop, "600 gold");
        Assert.Equal("80", shop.txtClanPoint.Text);
        // One purchase is made in each of the two tables. Although both cells show a price of 40
        // clan points, the balance only falls from 80 to 40 in the end.
        foreach (var table in new[] { shop.tableShopAdd, shop.tableShopBuy })
        {
            _world.World.Host.StepSeconds(0.5f);
            _world.Click(table.GameObject.GetComponentsInChildren<Popup_Clan_Cell>().First(cell => cell.txtPrice.Text == "40 clan points"));
            _world.Click("Yes");
        }
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.CountItems(ItemIDs.VACCINE) == 3, "the soup was there");
        Assert.Equal(40, MyPlayer.Get()!.CountItems(ItemIDs.CLAN_POINT));
        // The window may lag behind the server after the purchases, so its value need only lie
        // between 1 and the server's.
        Assert.InRange(_world.Find<Popup_Clan>().tclan!.exp, 1, Clan(heron)!.exp);
    }

    /// <summary>
    /// 3725 seconds are 1 hour, 2 minutes and 5 seconds, written without leading zeros. 90061
    /// seconds are a little over 25 hours and give "2 days", so a day that has begun counts as a
    /// whole one. Zero gives dashes.
    /// </summary>
    [Theory]
    [InlineData(0, "--:--:--")]
    [InlineData(3725, "1:2:5")]
    [InlineData(90061, "2 days")]
    public void TheShopCountsDown(double seconds, string text) => Assert.Equal(text, Popup_Clan_Cell.FormatTimer(seconds));

    /// <summary>
    /// The card is opened by itself, without the clan window. Joining from it must close it and
    /// make Otter the second member.
    /// </summary>
    [Fact]
    public void TheCardOfAnotherClanJoinsIt()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        var card = GameManager.Get().ShowPopup<Popup_ClanInfo>();
        card.Initialize(Clan(heron)!.id);
        _world.Read(card, "Heron");
        _world.Click("Join");
        _world.World.Host.StepUntil(() => !card.IsAlive(), "the card had closed");
        Assert.Equal(2, Clan(heron)!.players.Count);
    }

    /// <summary>
    /// The card is initialised once and stays open while the lead changes, so it has to reorder its
    /// members by itself.
    /// </summary>
    [Fact]
    public void TheOpenCardOfTheOwnClanListsANewHeadFirst()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        WorldClient.Get().SendPacket(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanName == "Ponders", "Otter was in");
        var card = GameManager.Get().ShowPopup<Popup_ClanInfo>();
        card.Initialize(MyPlayer.Get()!.@public.clanID);
        AwaitFirst("Heron");
        heron.Ask<GiveClan.Result>(heron.World, new GiveClan { playerID = _world.Otter });
        AwaitFirst("Otter");

        // Rank and name must match in the same cell: finding "1" and the name in different rows
        // would not prove who is first.
        void AwaitFirst(string name) =>
            _world.World.Host.StepUntil(
                () =>
                    card
                        .GameObject.GetComponentsInChildren<Cell_ClanInfoMember>()
                        .Exists(cell => cell.txtRank.Text == "1" && cell.txtName.Text == name),
                $"{name} was first"
            );
    }

    /// <summary>
    /// No clan is founded here, so the list is empty and the scene must say so. Going back has to
    /// end in the lobby.
    /// </summary>
    [Fact]
    public void TheClanSceneOffersTheSearchAndLeadsBack()
    {
        GameManager.Get().scene!.GoScene(nameof(Scene_Clan));
        var scene = _world.Find<Scene_Clan>();
        _world.Read(scene.panelNotJoined, "No clans found.");
        scene.OnBack();
        _world.Find<Scene_NewLobby>();
    }

    [Fact]
    public void WhenItsHeadDeletesTheAccountTheNextOneGetsTheKeys()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        WorldClient.Get().SendPacket(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanName == "Ponders", "Otter was in");

        // The head's account is deleted while there is another member. The clan must live on, with
        // Otter as its master, instead of being left without one.
        heron.Ask<RemoveRegistration.Result>(heron.World, new RemoveRegistration { playerID = id, nickname = "Heron" });

        _world.World.Host.StepUntil(() => MyPlayer.Get()!.tplayer.clan!.role == ClanRole.MASTER, "Otter had the keys");
    }

    /// <summary>
    /// Founds "Ponders" through the window and returns that window once the home page shows the
    /// name, so callers can use its `tclan` at once.
    /// </summary>
    private Popup_Clan Found(int joinType)
    {
        _world.Click("Clan");
        var window = _world.Find<Popup_Clan>();
        _world.Click("Create a clan");
        var form = _world.Find<Popup_CreateClan>();
        // The first "Create" is clicked with no name, to check that the form stays open, shows an
        // error and puts the cursor into the field.
        _world.Click("Create");
        Assert.True(form.inputName.IsEditing && form.inputName.Error != ""); // it wants a name
        // The spaces must be cut off: the first test expects exactly "Ponders" from the server.
        form.inputName.Text = " Ponders ";
        // The join type serves as an index, 0 for immediate, 1 for by request and 2 for private,
        // so the toggles must stand in the order of those constants.
        _world.Click(new[] { form.toggleImmediate, form.toggleRequest, form.togglePrivate }[joinType]);
        _world.Click("Create");
        _world.Read(_world.Find<Scene_Clan_Home>(), "Ponders");
        return window;
    }

    /// <summary>Heron applies and is accepted on the members' page.</summary>
    private TestPlayer Admit(Popup_Clan window)
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<JoinClan.Result>(heron.World, new JoinClan { id = window.tclan!.id });
        // Applying must not make Heron a member yet. This holds for a clan that is joined by
        // request, so callers have to found it that way.
        Assert.Null(Clan(heron));
        _world.Click("Members");
        _world.Click("Accept");
        _world.World.Host.StepUntil(() => window.tclan!.players.Count == 2, "there were two");
        return heron;
    }

    /// <summary>
    /// Asks the server over the given player's connection, so the answer is independent of Otter's
    /// window. It is null for a player without a clan.
    /// </summary>
    private static TClan? Clan(TestPlayer player) => player.Ask<GetClan.Result>(player.World, new GetClan()).clan;

    private Scene_Clan_NotJoined ChooseClanOfHeron() => ChooseClanOfHeron(out _);

    /// <summary>
    /// Leaves Otter with "Ponders" chosen in the search but not joined. Heron founds it without a
    /// join type, so a click on "Join" leads straight in unless the test changes the type first.
    /// </summary>
    private Scene_Clan_NotJoined ChooseClanOfHeron(out TestPlayer heron)
    {
        heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        _world.Click("Clan");
        var panel = _world.Find<Scene_Clan_NotJoined>();
        _world.Click(panel.toggleSameLanguage);
        _world.Click("Ponders");
        return panel;
    }
}
