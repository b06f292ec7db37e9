/*
 * Runs two clients, Pip and Mo, against one server and compares what they see. The game's
 * singletons belong to the host that is entered, so At enters a player's host for one delegate,
 * and Until steps that host until a condition holds there. Stepping one client lets the other move
 * on too: several tests step one and then read the other. Meet, LetMoIn and EndAMatchWithoutMo
 * bring the players into a room that Pip opens, and PreparedServer ends matches or knocks players
 * out on the server.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Two whole clients in one match on the real server: what one does, the other sees.</summary>
public sealed class TwoPlayerTests : IDisposable
{
    private readonly SignInWorld _pip = new();
    /// <summary>
    /// Made from Pip's world by AddClient, so that both share the same servers. For that reason it
    /// is also disposed of first.
    /// </summary>
    private readonly SignInWorld _mo;

    public TwoPlayerTests() => _mo = _pip.AddClient();

    /// <summary>
    /// Scene, Me, Other and Label speak of the host entered at the moment. Outside At or Until they
    /// could answer for the wrong player.
    /// </summary>
    private static Scene_Game Scene => Scene_Game.Get()!;
    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;

    /// <summary>A line of the room's chat, which does not break.</summary>
    private static bool Reads(string line) =>
        Host.Current.Objects.FindAll<Text>().Exists(text => text.Text.Replace('\u00a0', ' ').Contains(line));

    /// <summary>
    /// Leaves out bots by their names. The pattern covers both names, so the test for the local
    /// player applies to either, and Single throws while the other player is not in the field.
    /// </summary>
    private static MovableUnit Other => Scene.units.Single(static unit => !unit.isLocalPlayer && unit.tunit.name is "Pip" or "Momo");

    public void Dispose()
    {
        _mo.Dispose();
        _pip.Dispose();
    }

    [Fact]
    public void WhatOneDoesTheOtherSees()
    {
        // The order matters, since each step starts from the state that the one before it leaves:
        // the ended match gives the result that BeginADuel waits for, and Pip and Mo need opposite
        // sides before one can knock out the other.
        PlayOnOneSide();
        BeginADuel();
        PipWalks();
        PipTalks();
        MoKnocksPipOut();
        BothReadTheResult();
    }

    [Fact]
    public void ABuilderLooksPastAFriendInTheSamePlace()
    {
        BuildTogether();
        // Half a step behind Mo and looking the same way, Pip would have him right in front. Three
        // steps behind, Mo has to be visible again.
        At(_pip, static () => Me.ClearState(Other.position - Me.direction * 0.5f, Me.direction));
        Until(_pip, static () => Other.unitSkin!.Alpha == 0, "Pip looked past Mo", seconds: 3);
        At(_pip, static () => Me.ClearState(Other.position - Me.direction * 3, Me.direction));
        Until(_pip, static () => Other.unitSkin!.Alpha == 1, "Pip saw Mo", seconds: 3);
    }

    [Fact]
    public void FriendsTryTheirMapSideBySide()
    {
        BuildTogether();
        foreach (var player in new[] { _pip, _mo }) // at the same moment
            At(player, () => player.Click("Test map"));
        Until(_mo, static () => Scene.room.isPlaying, "the trial began");
        // Both would begin in one place if the trial put them where they were building, so the
        // distance is checked soon after the start.
        Until(_pip, static () => Vector3.Distance(Me.position, Other.position) > 1, "they had room", seconds: 1);
        // Nobody steers Pip for these two seconds. More than 0.3 of movement would mean that the
        // players still push each other apart.
        var start = At(_pip, static () => Me.position);
        _mo.Host.StepSeconds(2);
        Assert.InRange(Vector3.Distance(start, At(_pip, static () => Me.position)), 0, 0.3f);
    }

    [Fact]
    public void TheHostDoesNotTakeAwayTheResult()
    {
        LeaveMoAtTheResult();
        At(_pip, () => _pip.Click("Start!"));
        // The click is refused with a reason while Mo has the result open.
        Until(_pip, static () => Label == "Somebody is still reading the result. One moment!", "Pip knew why it did not begin");
        Until(_mo, static () => Popup_GameResult.Open!.txtNext.Text == "Next (5)", "Mo read in peace");
        At(_mo, static () => Popup_GameResult.Open!.OnOK());
        At(_pip, () => _pip.Click("Start!"));
        // Once Mo has closed the result, nothing else may hold up the start, hence the short
        // limit.
        Until(_pip, static () => Scene.room.state == Room.State.FINAL_READY, "it began at once", seconds: 0.5f);
    }

    [Fact]
    public void TheHostAlsoChoosesWhenAFriendHasGoneHomeFromTheResult()
    {
        LeaveMoAtTheResult();
        At(_mo, static () => Popup_GameResult.Open!.OnLeaveRoom());
        // Nobody clicks during these twenty seconds. The room has to stay idle, as the start is up
        // to Pip even when Mo no longer reads anything.
        _pip.Host.StepSeconds(20);
        Assert.True(At(_pip, static () => Scene.room.isIdle));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(6)]
    public void WhoComesToAnEndWaitsForTheNextMatch(float seconds)
    {
        var roomID = EndAMatchWithoutMo(RoomMode.NO_RULE);
        // With 0 Mo joins as soon as the time has been ended, and with 6 he comes well into the
        // closing phase.
        _pip.Host.StepSeconds(seconds);
        LetMoIn(roomID);
        Until(_pip, static () => Popup_GameResult.Open != null, "the result came");
        _mo.Host.StepSeconds(1);
        // Mo has played no part in the match, so he gets no result and finds the room idle,
        // although Pip still has his result open.
        Assert.Equal((null, true), At(_mo, static () => (Popup_GameResult.Open, Scene.room.isIdle)));
        At(_pip, static () => Popup_GameResult.Open!.OnOK());
        At(_pip, () => _pip.Click("Start!"));
        Until(_mo, static () => Scene.room.isPlaying, "both played");
    }

    [Fact]
    public void WhoComesInTheLastSceneReadsNothingOfTheResult()
    {
        var roomID = EndAMatchWithoutMo(RoomMode.SQUIDGAME);
        Until(_pip, static () => Scene.room.isDecided, "it was decided");
        // Joins without LetMoIn, because Pip's card has to be seen before the test waits for Mo's
        // unit.
        At(_mo, () => GameManager.Get().JoinRoom(roomID, ""));
        Until(_pip, static () => Host.Current.Objects.FindFirst<Popup_Briefing>() != null, "Pip read beside the result who was quickest");
        Until(_mo, static () => MyPlayerUnit.Get() != null, "Mo stood in the field");
        // Gives a card that comes late the time to show, so that its absence means something.
        _mo.Host.StepSeconds(1);
        Assert.Null(At(_mo, static () => Host.Current.Objects.FindFirst<Popup_Briefing>()));
    }

    [Fact]
    public void WhoIsLeftAloneBehindAResultBeginsTheNextMatch()
    {
        var roomID = EndAMatchWithoutMo(RoomMode.NO_RULE);
        Until(_pip, static () => Popup_GameResult.Open != null, "the result came");
        LetMoIn(roomID);
        At(_pip, static () => Popup_GameResult.Open!.OnLeaveRoom());
        // Pip opened the room, and with his leaving the start button passes to Mo. The result that
        // Pip left behind must not delay the start.
        Until(_mo, static () => Scene.btStart.GameObject.ActiveInHierarchy, "Mo was the host", seconds: 2);
        At(_mo, () => _mo.Click("Start!"));
        Until(_mo, static () => Scene.room.state == Room.State.FINAL_READY, "it began at once", seconds: 1);
    }

    [Fact]
    public void FriendsAreAgainstEachOtherUntilTheyWantOtherwise()
    {
        Meet(RoomMode.TEMPLE, "melon");
        At(_mo, static () => EdgeClient.Get().SendPacket(new ChangeTeam()));
        Until(_pip, static () => Label == "Momo joins the red team.", "Pip read it");
        // The second round shows that the chosen sides outlast a finished match and the return to
        // the waiting room.
        for (var round = 0; round < 2; round++)
        {
            At(_pip, () => _pip.Click("Start!"));
            Until(_mo, static () => Scene.room.isPlaying, "the match began");
            foreach (var player in new[] { _pip, _mo })
                Until(player, static () => IsInList(Me.tunit.name), "the player's own side was in sight, in its colour", seconds: 1);
            Assert.Equal((Room.TEAM_HUMAN, Room.TEAM_ZOMBIE), At(_pip, static () => ((int)Me.tunit.teamTag, (int)Other.tunit.teamTag)));
            // Ends the time on the server, so that the round need not be played out.
            PreparedServer.EndTime(_pip.Servers.Server, At(_pip, static () => Room.Get()!.id));
            foreach (var player in new[] { _pip, _mo })
                Until(player, static () => Popup_GameResult.Open != null, "the result came");
            foreach (var player in new[] { _pip, _mo })
                At(player, static () => Popup_GameResult.Open!.OnOK());
            Until(_pip, static () => Scene.room.isIdle && Scene.panelGameUI.ActiveSelf, "they were back in the waiting room");
            // Reads the names by the colour of the rim: the survivors' colour must belong to Pip
            // and the red one to Momo, in spite of the match just played.
            Assert.Equal(
                ("Pip", "Momo"),
                At(_pip, static () => (NameWith(Scene.panelFeed.colorSurvivorName), NameWith(Scene.panelFeed.colorRedName)))
            );
        }

        static bool IsInList(string? name)
        {
            var list = Scene.sidePanels.panelPlayers;
            var row = list
                .scrollContents.GameObject.GetComponentsInChildren<Cell_RoomPlayer>()
                .Single(cell => cell.txtName.Text.EndsWith($" {name}"));
            // The row's middle is expressed in the coordinates of the visible part of the list. A
            // row that exists but is scrolled out of sight lies above or below these bounds and
            // fails.
            var view = list.scrollPlayerRect.GameObject.Rectangle!;
            var middle = row.GameObject.Rectangle!.BoundsIn(view).Center.Y;
            var colour = Me.tunit.teamTag == Room.TEAM_ZOMBIE ? Scene.panelFeed.colorRedName : Scene.panelFeed.colorSurvivorName;
            return middle > view.Rect.Y && middle < view.Rect.Y + view.Rect.Height && row.face.GetComponent<Panel>()!.HaloColor == colour;
        }

        // Looks among the plates that have a rim for the one in the given colour. Single throws if
        // none or several match. The name is the last word of the label, so "Lv.1 Momo" would give
        // "Momo".
        static string NameWith(Color rim) =>
            Scene
                .sidePanels.panelPlayers.scrollContents.GameObject.GetComponentsInChildren<Cell_RoomPlayer>()
                .Single(cell => cell.face.GetComponent<Panel>() is { Halo: > 0 } plate && plate.HaloColor == rim)
                .txtName.Text.Split(' ')[^1];
    }

    [Fact]
    public void WhoNeverChoosesASkillCanRunAllTheSame()
    {
        Meet(RoomMode.NEW_ESCAPE);
        At(_pip, () => _pip.Click("Start!"));
        At(_pip, () => _pip.Host.StepUntil(static () => Find<Popup_SelectSkill>() != null, "Pip was asked"));
        At(_pip, static () => Find<Popup_SelectSkill>()!.OnOK());
        Until(_mo, static () => Find<Popup_SelectSkill>() != null, "Mo was asked");
        // The skill that Mo has before he marks another, kept so that the last check can tell that
        // the marked one was taken.
        var usual = At(_mo, static () => Scene.room.myTRoomPlayer.game!.equipSkills[1]);
        _mo.Host.StepSeconds(3); // it fades in
        // Marks another skill but never confirms it, so the choice has to close by itself when the
        // match begins.
        At(_mo, static () => Find<Popup_SelectSkill>()!.tabBar.buttons[2]!.Press());
        Until(_mo, static () => Scene.room.isPlaying, "the match began", seconds: 40);
        Until(_mo, static () => Find<Popup_SelectSkill>() == null && Scene.panelController.lpad.isShown, "Mo could run", seconds: 1);
        Until(_mo, () => Scene.room.myTRoomPlayer.game!.equipSkills[1] != usual, "Mo had what was marked", seconds: 1);
    }

    [Fact]
    public void NobodyWaitsForTheChoiceOfWhoHasLeft()
    {
        Meet(RoomMode.NEW_ESCAPE);
        At(_pip, () => _pip.Click("Start!"));
        Until(_mo, static () => Find<Popup_SelectSkill>() != null, "Mo was asked");
        At(_mo, static () => Find<Popup_SelectSkill>()!.OnOK());
        Until(_mo, static () => Label == "Somebody is still choosing. One moment!", "Mo knew why it did not begin");
        // Pip leaves without having chosen. The match must then stop waiting for him, although Mo
        // had just been told that somebody was still choosing.
        At(_pip, static () => Scene.room.LeaveRoom(returnToLobby: true, forced: false));
        // The chat joins words with non-breaking spaces, so the search text has to contain them
        // too.
        Until(_mo, static () => Read(Scene.panel_chat).Exists(static row => row.Contains("Pip\u00A0has\u00A0left")), "Mo read who left");
        Until(_mo, static () => Scene.room.isPlaying, "it began soon", seconds: 12);
    }

    [Fact]
    public void GrandmaDoesNotCatchWhoseConnectionIsLost()
    {
        Meet(RoomMode.SQUIDGAME_HARD);
        At(_pip, () => _pip.Click("Start!"));
        Until(_mo, static () => Scene.room.troom.scoreText?.Contains("RUN!") == true, "Mo could run", seconds: 20);
        // The key is never released, so Mo is in the middle of a run when his connection goes.
        // That is what would get him caught at the next look.
        _mo.Host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        _mo.Host.StepSeconds(1);
        _mo.Start(); // the game has ended in the middle of it
        Until(_pip, static () => Reads("Momo is offline"), "Pip read of it", seconds: 2);
        // Waits for a moment at which moving is forbidden, then gives the game three seconds to
        // catch somebody.
        Until(_pip, static () => Scene.room.troom.scoreText!.Contains("FREEZE!"), "Grandma looked");
        _pip.Host.StepSeconds(3);
        Assert.False(At(_pip, static () => Other.tunit.dead));
    }

    /// <summary>Until the next ping his moves had his machine's time. The others took all that came later for old news, for a minute.</summary>
    [Fact]
    public void WhoseClockIsFastIsSeenToRunAlsoAfterALoss()
    {
        // Setting the clock back by minus one minute puts it a minute ahead.
        _pip.Host.Calendar.SetBack(TimeSpan.FromMinutes(-1));
        Meet(RoomMode.TEMPLE);
        _pip.Host.StepSeconds(6); // a connection that has held for a while is opened anew
        // Kept to tell the old unit from the new one. Without the comparison the wait below could
        // end at once, before the connection was even lost.
        var former = At(_pip, static () => Me);
        At(_pip, static () => EdgeClient.Get().Close());
        Until(_pip, () => MyPlayerUnit.Get() is { } unit && unit != former, "Pip was back");
        _pip.Host.StepSeconds(4);
        // Taken from Mo's view, as the question is not whether Pip runs but whether the others see
        // it.
        var place = At(_mo, static () => Other.position);
        _pip.Host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Until(_mo, () => Vector3.Distance(place, Other.position) > 1, "Mo saw Pip run", seconds: 3);
    }

    /// <summary>The same before the first ping of all, if he is in the field by then.</summary>
    [Fact]
    public void WhoseClockIsFastIsSeenToRunAlsoWhenHeHasJustComeOnline()
    {
        _mo.Host.Calendar.SetBack(TimeSpan.FromMinutes(-1));
        SignUp(_pip, "Pip");
        At(_pip, static () => GameManager.Get().CreateRoom("Melons at eight", RoomMode.TEMPLE, "", 1, 0, playMode: true));
        Until(_pip, static () => MyPlayerUnit.Get() != null, "Pip stood in the field");
        At(_mo, _mo.PlayAsGuest);
        var hasPinged = false;
        At(_pip, () => EdgeClient.Get().AddListener(new Listener(e => hasPinged |= e.type == GameEventType.EDGE_PING_UPDATED)));
        // Waiting for one ping leaves nearly a whole interval before the next. Mo has to be in the
        // field within it, or his clock would be corrected before he runs.
        Until(_pip, () => hasPinged, "the next ping was far");
        At(_mo, () => _mo.EnterName("Momo"));
        At(_mo, () => _mo.Tap());
        LetMoIn(At(_pip, static () => Room.Get()!.id));
        _mo.Host.StepSeconds(4);
        var place = At(_pip, static () => Other.position);
        _mo.Host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Until(_pip, () => Vector3.Distance(place, Other.position) > 1, "Pip saw Mo run", seconds: 3);
    }

    /// <summary>Whatever lies over the waiting room would lie over the match.</summary>
    [Fact]
    public void AMatchDoesNotBeginBehindACardThatIsStillOpen()
    {
        Meet(RoomMode.TEMPLE);
        // Two cards are opened, so the start has to clear away more than the topmost one.
        At(_mo, static () =>
        {
            GameManager.Get().ShowPopup<Popup_Inventory>().OnClickToMe();
            GameManager.Get().ShowPopup<Popup_Community>();
        });
        At(_pip, () => _pip.Click("Start!"));
        Until(_mo, static () => Scene.room.state == Room.State.FINAL_READY, "Mo saw the countdown");
        Until(_mo, static () => !DialogKeys.Get().IsModalOpen, "Mo could run", seconds: 1);
    }

    [Fact]
    public void BeforeAStoryEachReadsWhatTheOtherCarries()
    {
        Meet(RoomMode.STORY1);
        var first = At(_pip, static () => WeaponInListOf("Momo"));
        // If there were no picture at first, any later one would pass as a change.
        Assert.NotNull(first);
        At(_mo, static () =>
        {
            // Picks a weapon of another kind than the one in use, as the same kind would leave the
            // picture unchanged. The packet wants the id of the item itself and not its dataID.
            var spare = MyPlayer
                .Get()!
                .bag.First(static item =>
                    item.GetData() is { type: ResourceItem.Type.WEAPON, category: > 0 }
                    && item.dataID != Scene.room.myTRoomPlayer.game!.storyWeaponDataID
                );
            EdgeClient.Get().SendPacket(new UseCashItem { itemID = spare.id });
        });
        Until(_pip, () => WeaponInListOf("Momo") != first, "Pip saw the other weapon", seconds: 1);

        static Engine.Rendering.Sprite? WeaponInListOf(string name) =>
            Scene
                .sidePanels.panelPlayers.scrollContents.GameObject.GetComponentsInChildren<Cell_RoomPlayer>()
                .Single(cell => cell.txtName.Text.EndsWith($" {name}"))
                .imgJob.Sprite;
    }

    [Fact]
    public void WhoSkipsASceneWaitsNoLongerThanItLasts()
    {
        Meet(RoomMode.STORY1);
        // Both need a weapon before the story starts, also if they have never chosen one.
        Assert.True(At(_pip, static () => Scene.room.troom.players.TrueForAll(static player => player.game!.storyWeaponDataID != 0)));
        At(_pip, () => _pip.Click("Start!"));
        Until(_pip, static () => Briefing?.Contains("crumbs") == true, "the last line was there", seconds: 20);
        // Pip's wish to skip is sent as a touch of the object named Arrival. Mo sends nothing, so
        // the waiting text has to vanish by itself within five seconds.
        At(_pip, static () => EdgeClient.Get().SendPacket(new ObjectTouched { name = "Arrival" }));
        Until(_pip, static () => Briefing == "Waiting for the others to skip...", "Pip waited");
        Until(_pip, static () => Briefing != "Waiting for the others to skip...", "Pip could play", seconds: 5);
    }

    [Fact]
    public void AStoryIsNotLostWhileAFriendGetsUp()
    {
        Meet(RoomMode.STORY1);
        At(_pip, () => _pip.Click("Start!"));
        Until(_pip, static () => Reads("Collect the crumbs"), "they could play", seconds: 60);
        var room = At(_pip, static () => Room.Get()!.id);
        // Both are down at once, and yet the match must go on, because a bot can still help.
        PreparedServer.KnockOut(_pip.Servers.Server, room, "Pip");
        PreparedServer.KnockOut(_pip.Servers.Server, room, "Momo");
        // Noted while Mo lies on the ground, to show afterwards that he was not sent back to a
        // starting place.
        var place = At(_mo, static () => Me.position);
        Until(_pip, static () => Reads("is coming to help you up"), "Pip read who came", seconds: 2);
        Until(_mo, static () => Reads("You get up in"), "Mo read how long it takes", seconds: 2);

        Until(_mo, static () => !Me.tunit.dead, "Mo was up again", seconds: 20);
        Assert.True(Vector3.Distance(place, At(_mo, static () => Me.position)) < 0.1f, "He got up where he lay.");
        // Without bots the two depend on their own recovery. Pip goes down five seconds before Mo
        // and is therefore up again first, so Mo must still read a countdown and not a defeat.
        PreparedServer.SendBotsAway(_pip.Servers.Server, room);
        PreparedServer.KnockOut(_pip.Servers.Server, room, "Pip");
        _pip.Host.StepSeconds(5);
        PreparedServer.KnockOut(_pip.Servers.Server, room, "Momo");
        _pip.Host.StepSeconds(1);
        Assert.True(At(_mo, static () => Reads("You get up in")), "Pip gets up before they lose.");

        // Hides the class's method of the same name: it searches just the top panel, and is false
        // while there is none.
        static bool Reads(string words) => Find<Panel_Top>() is { } panel && Read(panel.GameObject).Exists(line => line.Contains(words));
    }

    [Fact]
    public void AFriendReadsWhoHasPaidForTheWholeTeam()
    {
        Meet(RoomMode.STORY1);
        At(_pip, () => _pip.Click("Start!"));
        Until(_pip, static () => Scene.room.isPlaying, "the match began", seconds: 60);
        _pip.Host.StepSeconds(20);
        var room = At(_pip, static () => Room.Get()!.id);
        PreparedServer.KnockOut(_pip.Servers.Server, room, "Pip");
        PreparedServer.KnockOut(_pip.Servers.Server, room, "Momo");
        // The offers appear when the whole team is down. Pip takes one with the key and confirms
        // it, and Mo, who has done nothing, must be up within a second.
        Until(_pip, static () => Scene.panelRecovery.GameObject.ActiveSelf, "Pip had the offers");
        _pip.Host.StepSeconds(1); // a key might still be meant for the fight
        _pip.Host.Press(Key.K);
        At(_pip, () => _pip.Click("Yes"));
        Until(_mo, static () => !Me.tunit.dead, "Mo was up again", seconds: 1);
        Until(_mo, static () => Label == "Pip revived the whole team!", "Mo knew whom to thank", seconds: 1);
    }

    [Fact]
    public void WhoIsRemovedFromAClanHasToLeaveItsHouse()
    {
        SignUp(_pip, "Pip");
        SignUp(_mo, "Momo");
        At(_pip, static () => WorldClient.Get().SendPacket(new CreateClan { name = "Ponders" }, null));
        Until(_pip, static () => MyPlayer.Get()!.@public.clanID != 0, "Pip had a clan");
        var clan = At(_pip, static () => MyPlayer.Get()!.@public.clanID);
        // The clan's id is read at Pip's client and carried over, since Mo has no other way here
        // to name the clan.
        At(_mo, () => WorldClient.Get().SendPacket(new JoinClan { id = clan }, null));
        Until(_mo, static () => MyPlayer.Get()!.@public.clanID != 0, "Mo was in it");
        // The room number is made up of the mode and the quick join constant, so no particular
        // room has to be known.
        At(_mo, static () => GameManager.Get().JoinRoom(RoomMode.CLAN_HOME + Constants.QUICK_JOIN_ROOM_ID));
        Until(_mo, static () => MyPlayerUnit.Get() != null, "Mo stood before its house");
        var mo = At(_mo, static () => MyPlayer.Get()!.id);
        At(_pip, () => WorldClient.Get().SendPacket(new KickClanPlayer { playerID = mo }, null));
        // Both must hold at the same moment: Mo is back in the lobby, and the reason is on show
        // there.
        Until(
            _mo,
            static () => Scenes.IsInLobby && SignInWorld.Alert == "You are no longer a member of the clan.",
            "Mo was sent away, and read why"
        );
    }

    [Fact]
    public void AClanInvitationWaitsForTheEndOfTheMatch()
    {
        Meet(RoomMode.TEMPLE);
        At(_pip, static () => WorldClient.Get().SendPacket(new CreateClan { name = "Ponders", joinType = ClanJoinType.Private }, null));
        Until(_pip, static () => MyPlayer.Get()!.@public.clanID != 0, "Pip had a clan");
        // The invitation goes out while Mo is in the room, and a second passes before he leaves,
        // so it arrives during his stay. The question then has to be there in the lobby.
        At(_pip, static () => WorldClient.Get().SendPacket(new InviteClan { name = "Momo" }, null));
        _pip.Host.StepSeconds(1);
        At(_mo, static () => Scene.room.LeaveRoom(returnToLobby: true, forced: false));
        Until(_mo, static () => Scenes.IsInLobby && SignInWorld.Alert?.Contains("Ponders") == true, "Mo was asked");

        var clan = At(_pip, static () => MyPlayer.Get()!.@public.clanID);
        // The clan is private, so joining without the invitation would not be enough.
        At(_mo, () => WorldClient.Get().SendPacket(new JoinClan { id = clan }, null));
        Until(_mo, static () => MyPlayer.Get()!.@public.clanID != 0, "who is invited needs no other permission");
    }

    [Fact]
    public void WhatFliesOutOfSomethingLiesInOnePlaceForAll()
    {
        const int Sandwich = 3301;
        Meet(RoomMode.TEMPLE);
        var start = At(_pip, static () => Me.position);
        // Both clients are given the same record. The flight is worked out at each of them, so the
        // landing places can agree only if it depends on the record and not on separate chance.
        var record = new TDropItem
        {
            id = 900,
            posX = start.X,
            posY = start.Y + 1.5f,
            posZ = start.Z,
            item = new TItem { dataID = Sandwich, count = 1 },
        };
        var (pips, mos) = (
            At(_pip, () => Scene.CreateDropItem(record, erupt: true)),
            At(_mo, () => Scene.CreateDropItem(record, erupt: true))
        );
        _pip.Host.StepSeconds(3);
        var place = At(_pip, () => pips.Transform.Position);
        // The item must really have flown, at least 0.5 away from the start, or equal places would
        // prove nothing.
        Assert.InRange(Vector3.Distance(start, place), 0.5f, 8);
        Assert.InRange(Vector3.Distance(place, At(_mo, () => mos.Transform.Position)), 0, 0.2f);
    }

    private static T? Find<T>()
        where T : class => Engine.Hosting.Host.Current.Objects.FindFirst<T>();

    private static string Label => Scene.panelCenterLabel.txtNotice.Text;
    private static string? Briefing => GameManager.Get().GetPopup<Popup_Briefing>()?.text.Text;

    private void BuildTogether() => Meet(RoomMode.CUSTOM, playMode: false);

    /// <summary>In a room that Pip opens.</summary>
    private void Meet(int mode, string secret = "", bool playMode = true)
    {
        // Both sign up before the room exists, and Mo joins when Pip already stands in it, which
        // makes Pip the host.
        SignUp(_pip, "Pip");
        SignUp(_mo, "Momo");
        At(_pip, () => GameManager.Get().CreateRoom("Melons at eight", mode, secret, 1, 0, playMode));
        Until(_pip, static () => MyPlayerUnit.Get() != null, "Pip stood in the field");
        var roomID = At(_pip, static () => Room.Get()!.id);
        LetMoIn(roomID, secret);
    }

    private void LetMoIn(long roomID, string secret = "")
    {
        At(_mo, () => GameManager.Get().JoinRoom(roomID, secret));
        Until(_mo, static () => MyPlayerUnit.Get() != null, "Mo stood in the field");
    }

    /// <summary>Both have played, and Pip is back in the room.</summary>
    private void LeaveMoAtTheResult()
    {
        // Mo's result stays open when this returns, while Pip has closed his. The callers go on
        // from there.
        PlayOnOneSide();
        foreach (var player in new[] { _pip, _mo })
            Until(player, static () => Popup_GameResult.Open != null, "the result came");
        At(_pip, static () => Popup_GameResult.Open!.OnOK());
    }

    /// <returns>The room in which Pip is, for Mo to join.</returns>
    private long EndAMatchWithoutMo(int mode)
    {
        SignUp(_pip, "Pip");
        SignUp(_mo, "Momo");
        At(_pip, () => GameManager.Get().CreateRoom("Melons at eight", mode, "", 1, 0, true));
        Until(_pip, static () => MyPlayerUnit.Get() != null, "Pip stood in the field");
        At(_pip, () => _pip.Click("Start!"));
        Until(_pip, static () => Scene.room.isPlaying, "the match began");
        var roomID = At(_pip, static () => Room.Get()!.id);
        // Returns as soon as the time has been ended. The result is not open yet, so callers
        // either wait for it or let Mo in before it comes.
        PreparedServer.EndTime(_pip.Servers.Server, roomID);
        return roomID;
    }

    /// <summary>Runs it at that player's machine.</summary>
    private static T At<T>(SignInWorld player, Func<T> look)
    {
        // The host is left again when the delegate returns or throws. Objects passed out still
        // belong to that player's machine and have to be read inside At once more.
        using var _ = player.Host.Host.Enter();
        return look();
    }

    private static void At(SignInWorld player, Action act)
    {
        using var _ = player.Host.Host.Enter();
        act();
    }

    /// <summary>
    /// Steps and checks in the same host, so a condition may use Scene and Me directly. The limit
    /// of ten seconds is a default; tighter ones are part of what a test claims.
    /// </summary>
    private static void Until(SignInWorld player, Func<bool> condition, string what, float seconds = 10) =>
        At(player, () => player.Host.StepUntil(condition, what, seconds));

    private static List<string> Read(GameObject panel) => panel.GetComponentsInChildren<Text>().ConvertAll(static text => text.Text);

    private static void SignUp(SignInWorld player, string name) => At(player, () =>
        {
            player.SignUp(name);
            player.Tap();
            Engine.Services.Preferences.Set(Ingameguide.Key, 1);
        });

    /// <summary>A team fight that nobody wins, in a room of their own where they cannot choose sides.</summary>
    private void PlayOnOneSide()
    {
        Meet(RoomMode.NO_RULE, "melon");
        // Mo's arrival has to be known at Pip's client before he starts, so that both are in the
        // match.
        Until(_pip, static () => Read(Scene.panel_chat).Exists(static row => row.Contains("Momo\u00A0is\u00A0here")), "Pip read who came");
        At(_pip, () => _pip.Click("Start!"));
        Until(_mo, static () => Scene.room.isPlaying, "the match began");
        // Neither is a zombie, so they are on one side, which the duel that follows has to change.
        Assert.Equal((false, false), At(_mo, static () => (Me.isZombie, Other.isZombie)));
        PreparedServer.EndTime(_pip.Servers.Server, At(_pip, static () => Room.Get()!.id));
    }

    /// <summary>The next one without its bots: Pip is the humans, and Mo the zombies.</summary>
    private void BeginADuel()
    {
        // Both results must be open and must name the draw before either is closed, or the second
        // player's text could no longer be checked.
        foreach (var player in new[] { _pip, _mo })
        {
            Until(player, static () => Popup_GameResult.Open != null, "the result came");
            Until(player, static () => GameManager.Get().GetPopup<Popup_Briefing>()?.text.Text.Contains("A draw") == true, "it said so");
        }
        foreach (var player in new[] { _pip, _mo })
            At(player, static () => Popup_GameResult.Open!.OnOK());
        StartTheNextMatch();
        Until(_mo, static () => Scene.room.state == Room.State.FINAL_READY, "Mo saw the countdown");

        // The bots are sent away during the countdown, after the teams have been filled and before
        // anybody can fight.
        PreparedServer.SendBotsAway(_pip.Servers.Server, At(_pip, static () => Room.Get()!.id));
        Until(_mo, static () => Scene.room.isPlaying, "the match began");
        Assert.Equal(("Momo", true), At(_pip, static () => (Other.tunit.name, Other.isZombie)));
        Until(_mo, static () => Label.StartsWith("You are a zombie!", StringComparison.Ordinal), "Mo was told so", seconds: 1);
    }

    private void PipWalks()
    {
        var start = At(_pip, static () => Me.position);
        _pip.Host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Until(_pip, () => Vector3.Distance(start, Me.position) > 1, "Pip walked");
        _pip.Host.Host.Input.Post(InputEvent.KeyUp(Key.W));
        // The last position and any gliding need time to reach Mo, so the two views are compared
        // after Pip has come to rest.
        _pip.Host.StepSeconds(1.5f);
        Assert.InRange(Vector3.Distance(At(_pip, static () => Me.position), At(_mo, static () => Other.position)), 0, 0.2f);
    }

    private void PipTalks()
    {
        // The first Return opens the field, and the two steps let the typed text arrive before the
        // second one sends it.
        _pip.Host.Press(Key.Return);
        _pip.Host.Host.Input.Post(InputEvent.Typed("Melons"));
        _pip.Host.Step(2);
        _pip.Host.Press(Key.Return);
        Until(_mo, static () => Read(Scene.panel_chat).Exists(static row => row.Contains("Pip:\u00A0Melons")), "Mo read the line");
        // The line also has to stand above Pip's figure, and not just in the chat.
        Assert.Contains("Melons", At(_mo, static () => Read(Other.starter.panelSay.GameObject)));
        _pip.Host.Press(Key.Return); // an empty line closes the field
    }

    private void MoKnocksPipOut()
    {
        // Puts Mo one step from Pip and facing him, so that his blows can land without any
        // walking.
        At(_mo, static () => Me.ClearState(Other.position - Me.direction, Me.direction));
        _mo.Host.StepSeconds(0.5f);
        for (var blows = 0; !At(_pip, static () => Me.tunit.dead); blows++)
        {
            // Bounds the loop, since blows that do too little would otherwise keep it going for
            // ever.
            Assert.True(blows < 40, "Pip is still standing.");
            var before = At(_pip, static () => Me.tunit.hp);
            _mo.Host.Host.Input.Post(InputEvent.KeyDown(Key.F));
            // Waits until the health has really fallen, as a blow takes time to get from Mo to the
            // server and on to Pip.
            Until(_pip, () => Me.tunit.hp < before, "Pip felt the blow", seconds: 3);
            // The key has to go up before the next round, so that each round begins with a new
            // press.
            _mo.Host.Host.Input.Post(InputEvent.KeyUp(Key.F));
            _mo.Host.StepSeconds(0.2f);
            Assert.Equal(At(_pip, static () => Me.tunit.hp), At(_mo, static () => Other.tunit.hp));
            // The warning is demanded after the first blow alone; later blows do not depend on it.
            Assert.True(blows > 0 || At(_pip, static () => Scene.panelZombieBurst.goWarning.ActiveSelf));
        }
        Assert.True(At(_mo, static () => Other.tunit.dead));
        Assert.Contains("Momo", At(_pip, static () => Read(Scene.panel_chat)));
        Until(_mo, static () => !Other.tunit.dead, "Mo saw Pip get up");
    }

    /// <summary>Pip has opened the room.</summary>
    private void StartTheNextMatch()
    {
        // A start is possible once the room is idle and its controls are back, so an earlier click
        // would find nothing to press.
        Until(_pip, static () => Scene.room.isIdle && Scene.panelGameUI.ActiveSelf, "Pip was back in the waiting room");
        At(_pip, () => _pip.Click("Start!"));
    }

    private void BothReadTheResult()
    {
        _pip.Host.Host.Input.Post(InputEvent.KeyDown(Key.L)); // players who do nothing for minutes are thrown out
        _mo.Host.Host.Input.Post(InputEvent.KeyDown(Key.L));
        PreparedServer.EndTime(_pip.Servers.Server, At(_pip, static () => Room.Get()!.id));
        // Steps in coarse frames to get through the closing scene quickly. A thousand frames of
        // 0.25 make 250, after which the match counts as stuck.
        for (var frames = 0; !At(_mo, static () => Popup_GameResult.Open != null); frames++)
        {
            Assert.True(frames < 1000, "The match does not end.");
            _mo.Host.StepFrame(0.25f);
        }
        _mo.Host.Step(5);
        // The same match reads as a victory to Mo and as a defeat to Pip. Both lists must have
        // Momo first, since the comparison respects the order.
        foreach (var (player, header) in new[] { (_mo, "Mode_Zombie_Win"), (_pip, "Mode_Human_Lose") })
            At(player, () =>
            {
                var result = Popup_GameResult.Open!;
                Assert.Equal(2, Scene.room.troom.players.Count);
                Assert.Equal(LocalizerUtility.L(header), result.txtHeader.Text);
                Assert.Equal(
                    ["Lv.1 Momo", "Lv.1 Pip"],
                    Read(result.panelTeamResult).Where(static text => text.StartsWith("Lv.", StringComparison.Ordinal))
                );
            });

        At(_mo, static () => Popup_GameResult.Open!.OnOK());
        Until(_mo, static () => Scene.room.isIdle, "Mo could move while Pip still read", seconds: 1);
        // Closing one result starts a countdown on the one still open, so that a reader cannot
        // hold up the room without end.
        Until(_pip, static () => Popup_GameResult.Open!.txtNext.Text == "Next (15)", "Pip knew how long that can go on", seconds: 1);

        At(_pip, static () => Popup_GameResult.Open!.OnOK());
        StartTheNextMatch();
        // The duel's sides must not last: after a match as zombie and human, both are human again
        // in the next countdown.
        Until(
            _pip,
            static () => Scene.room.state == Room.State.FINAL_READY && !Me.isZombie && !Other.isZombie,
            "they were on one side again"
        );

        At(_mo, static () => Scene.room.LeaveRoom(returnToLobby: true, forced: false));
        // Mo has to vanish from the field as well as from the room's list, which are kept apart. A
        // player without public data counts as not being Mo.
        Until(
            _pip,
            static () =>
                Scene.units.All(static unit => unit.tunit.name != "Momo")
                && Scene.room.troom.players.TrueForAll(static player => player.@public?.name != "Momo"),
            "Pip saw Mo leave"
        );
        Until(_pip, static () => Read(Scene.panel_chat).Exists(static row => row.Contains("Momo\u00A0has\u00A0left")), "Pip read it");
    }
}
