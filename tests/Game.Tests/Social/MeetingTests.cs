/*
 * Plays through friends meeting in rooms: following, inviting, declining, and what the lists and
 * chats show afterwards. Most tests run a whole game client for the player Otter, while friends
 * are plain connections that send packets: World carries friendship, invitations and settings,
 * Edge carries rooms. Ask sends a packet and hands back the answer, Await takes one that comes by
 * itself, and the host has to be stepped before the client shows what arrived. The managers, the
 * room and the popups are reached through static getters, so a test holds its world in a using
 * declaration and reads their state only while that world lives.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>How friends come into one room, and what stays of it.</summary>
public sealed class MeetingTests
{
    /// <summary>
    /// Goes through one evening in order: a follow that fails, a follow with a password, an
    /// invitation, its refusal, and an invitation to somebody offline. Each stage builds on the
    /// state the last one left, so the steps cannot be swapped.
    /// </summary>
    [Fact]
    public void OneFollowsAFriendAndInvitesAnother()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        var newt = world.Befriend("Newt", out var guest);

        // Heron has no room yet, so this follow must end in the alert. It has to come before the
        // room is created, since afterwards the same call would find one.
        FriendManager.Get().FollowFriend(FriendManager.Get().FindKnown(id)!);
        world.ReadAlert("Your friend is not in a room right now.");
        // Creating a room is answered with JoinRoom.Result, because the creator is inside at once.
        // From here on Heron can be followed.
        heron.Ask<JoinRoom.Result>(
            heron.Edge,
            new CreateRoom
            {
                name = "Pond",
                secret = "coo",
                mode = RoomMode.TOWN,
            }
        );
        // The same follow, now through the friend menu. The room has a secret, so the client asks
        // for it and enters only after OK.
        Popup_FriendMenu.Show(FriendManager.Get().FindKnown(id)!, null, null, btChatEnabled: true, null)!.OnFollowFriend();
        var question = world.Find<Popup_Input>();
        Assert.Equal("Pond's Secret", question.txtTitle.Text);
        Assert.Equal("Password", question.input.Placeholder);
        question.input.Text = "coo";
        world.Click("OK");
        world.World.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);

        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        world.World.Host.StepSeconds(1);
        var list = world.Find<Popup_GlobalChats>();
        // Two friends are listed, but Heron shares the room, so just Newt's button may be active.
        // Single fails both when no button is active and when both are.
        Assert.Single(list.GameObject.GetComponentsInChildren<Cell_Friend>(), friend => friend.btInvite.IsActive()); // not Heron
        list.OnClose();

        GameManager.Get().ShowPopup<Popup_Invate>();
        world.World.Host.StepSeconds(1);
        var invitations = world.Find<Popup_Invate>();
        // The row is found by the name it displays: the text's parent carries the Cell_Invite. The
        // search stays inside the popup, so the name on another window does not disturb Single.
        var row = invitations.GameObject.GetComponentsInChildren<Text>().Single(text => text.Text == "Newt").Transform.Parent!;
        world.Click(row.GetComponent<Cell_Invite>()!.btInvite);
        var invitation = newt.Await<GotInvite>();
        // The invitation carries the room's secret along, so the guest need not be asked for it.
        Assert.Equal((Room.Get()!.id, "coo", "Otter"), (invitation.roomID, invitation.roomSecret, invitation.senderName));
        invitations.Hide(null);

        heron.Edge.SendPacket(new Say { text = "Quack!" });
        world.World.Host.StepUntil(() => ChatManager.Get().fakeRoomChat!.lastMessage == "Quack!", "the room's chat had it");
        // Two refusals answer one invitation. The first gives the alert read next; the second must
        // give none.
        for (var i = 0; i < 2; i++) // he was asked once
            newt.World.SendPacket(new GotInviteReply { targetID = world.Otter });
        world.ReadAlert("Newt cannot join right now.");
        // Gives the second refusal time to arrive. Without this wait the null check could pass
        // merely because it came too early.
        world.World.Host.StepSeconds(1);
        Assert.Null(Session.SignInWorld.Alert);

        // The connection is closed before the invitation, and the second of stepping lets the news
        // of it get through.
        newt.World.Close();
        world.World.Host.StepSeconds(1);
        FriendManager.Get().InviteFriend(FriendManager.Get().FindKnown(guest)!, null, null);
        world.ReadAlert("This player is offline.");
    }

    /// <summary>
    /// Uses two plain connections and no game client, so the answers of the servers are checked
    /// directly. The friend moves to the server of a player-made game, where there is no room to
    /// follow him into, yet an invitation still reaches him.
    /// </summary>
    [Fact]
    public void WhoFollowsAFriendIntoAPlayerGameReadsWhereHeIs()
    {
        using var world = new TestWorld();
        var (me, friend) = (world.Join(), world.Join());
        me.EnterEdge(me.SignIn());
        var account = friend.SignIn().snsID;
        var myID = me.Ask<Signup.Result>(me.World, new Signup { name = "Otter" }).player!.id;
        var hisID = friend.Ask<Signup.Result>(friend.World, new Signup { name = "Heron" }).player!.id;
        // Each adds the other, so the friendship stands from both sides before anyone follows or
        // invites.
        me.Ask<AddFriend.Result>(me.World, new AddFriend { playerID = hisID });
        friend.Ask<AddFriend.Result>(friend.World, new AddFriend { playerID = myID });
        // The friend's World connection now leads to the first game server instead. He logs in
        // there with the account kept from his sign-in, which is how he is recognised as the same
        // player.
        friend.World.Connect("server", world.Server.Games[0].Port);
        world.StepUntil(() => friend.World.connected, "the game's server was there");
        friend.Ask<LoginResult>(friend.World, new Login { snsID = account });
        var answer = me.Ask<FollowFriend.Result>(me.World, new FollowFriend { playerID = hisID });
        Assert.StartsWith("Your friend is in one of the Player Games.", answer.message);

        // The inviter needs a room of her own first. On the game server the invitation comes as a
        // briefing text, not as the GotInvite packet that a friend in the main game receives.
        me.Ask<JoinRoom.Result>(me.Edge, new CreateRoom { name = "Pond", mode = RoomMode.TOWN });
        me.Ask<InviteFriend.Result>(me.World, new InviteFriend { playerID = hisID });
        Assert.Equal("Otter invites you to play", friend.Await<ShowBriefing>().text);
    }

    [Fact]
    public void TheOpenListFollowsAFriendsNameComingAndGoing()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        var list = world.Find<Popup_GlobalChats>();
        // Clears the mark of the new friend first. Only then does the false badge at the end show
        // that neither the new name nor the going offline counted as a new friend.
        FriendManager.Get().ClearUnreadFriends(id, null, null);
        world.Read(list, "Heron");
        heron.Ask<BuyChangeName.Result>(heron.World, new BuyChangeName { name = "Stork" });
        world.Read(list, "Stork");
        heron.World.Close();
        world.World.Host.StepUntil(() => FriendManager.Get().FindKnown(id)!.@public!.online == false, "the list had him offline");
        Assert.False(FriendManager.Get().badgeNewFriends); // it is no new friend
    }

    /// <summary>
    /// Keeps one friend menu open while Heron comes in, then tries both ways, following and
    /// inviting. Both must end in the same alert and leave the room untouched.
    /// </summary>
    [Fact]
    public void NobodyInvitesOrFollowsAFriendWhoHasCome()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        GameManager.Get().CreateRoom("Pond", RoomMode.TOWN, "coo", 0, 0, playMode: true);
        world.World.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        var room = Room.Get()!;
        var menu = Popup_FriendMenu.Show(FriendManager.Get().FindKnown(id)!, null, null, btChatEnabled: true, null)!;
        // The button must be active while Heron is outside, or the wait for it to vanish would
        // prove nothing.
        Assert.True(menu.btInviteFriend.IsActive());
        heron.Ask<JoinRoom.Result>(heron.Edge, new JoinRoom { id = room.id, secret = "coo" });
        world.World.Host.StepUntil(() => !menu.btInviteFriend.IsActive(), "there was nobody to invite");
        menu.OnFollowFriend();
        world.ReadAlert("Your friend is in this room, too.");
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend, Popup_GlobalChats.InviteType.INVITE_FRIEND);
        // In this mode of the list a click on the name is an attempt to invite.
        world.Click("Heron");
        world.ReadAlert("Your friend is in this room, too.");
        // Same compares the reference, so leaving and entering the same room again would fail
        // here, too.
        Assert.Same(room, Room.Get());
    }

    [Fact]
    public void WhoFollowsAFriendPaysOnceTheMatchBegins()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        heron.Ask<JoinRoom.Result>(heron.Edge, new CreateRoom { name = "Garden", mode = RoomMode.SQUIDGAME_HARD });
        FriendManager.Get().FollowFriend(FriendManager.Get().FindKnown(id)!);
        world.World.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        // The ticket is still there after entering. It goes from 1 to 0 only when Heron, who
        // created the room, starts the match.
        Assert.Equal(1, MyPlayer.Get()!.CountItems(ItemIDs.SQUID_GAME_HARD_TICKET));
        heron.Edge.SendPacket(new StartGame());
        world.World.Host.StepUntil(() => MyPlayer.Get()!.CountItems(ItemIDs.SQUID_GAME_HARD_TICKET) == 0, "the match had begun", 20);
    }

    [Fact]
    public void AFriendWhoPlaysAloneOrWantsToIsNotFollowed()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        heron.Ask<JoinRoom.Result>(heron.Edge, new CreateRoom { name = "First Steps", mode = RoomMode.TUTORIAL });
        FriendManager.Get().FollowFriend(FriendManager.Get().FindKnown(id)!);
        world.ReadAlert("Your friend is in a game for one player.");
        // Heron stays in the tutorial, so two reasons now speak against following, and the alert
        // shows that the setting is named first. The packet is sent without awaiting an answer,
        // hence the half second before the next try.
        heron.World.SendPacket(new SetPlayerSettings { allowFollows = 0 });
        world.World.Host.StepSeconds(0.5f);
        FriendManager.Get().FollowFriend(FriendManager.Get().FindKnown(id)!);
        world.ReadAlert("Your friend lets nobody join. “Allow friend requests” is off.");
    }

    /// <summary>The game makes up the password of a building site, so there is nobody to ask for it.</summary>
    [Fact]
    public void ABuilderIsJoinedByInvitationOnly()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        // The mode together with playMode = false makes this a building site. It has a secret like
        // the town in the other tests, but following ends in an alert instead of a password
        // question.
        heron.Ask<JoinRoom.Result>(
            heron.Edge,
            new CreateRoom
            {
                name = "Nest",
                secret = "4711",
                mode = RoomMode.CUSTOM,
                playMode = false,
            }
        );
        FriendManager.Get().FollowFriend(FriendManager.Get().FindKnown(id)!);
        world.ReadAlert("Your friend is building a map. Ask for an invitation.");
    }

    [Fact]
    public void AnInvitationIsDeclinedAndThenLeadsPastThePassword()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out var id);
        heron.Ask<JoinRoom.Result>(
            heron.Edge,
            new CreateRoom
            {
                name = "Pond",
                secret = "coo",
                mode = RoomMode.TOWN,
            }
        );

        heron.Ask<InviteFriend.Result>(heron.World, new InviteFriend { playerID = world.Otter });
        world.Click("No");
        // The refusal travels back to Heron as an alert naming Otter, and the player stays outside
        // any room. A declined invitation does not stand in the way of the next one.
        Assert.Contains("Otter", heron.Await<Alert>().text);
        Assert.Null(Room.Get());

        heron.Ask<InviteFriend.Result>(heron.World, new InviteFriend { playerID = world.Otter });
        world.Click("Yes");
        // No password is typed between Yes and the arrival, although the room has one.
        world.World.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        Assert.Equal("Pond", Room.Get()!.troom.name);
        Assert.NotNull(Room.Get()!.GetTPlayerByID(id));
    }

    /// <summary>A kitchen has no chat on the screen, but there, too, the player reads of it at once.</summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.PVE_01_1)]
    public void AnInvitationWaitsForTheEndOfAMatch(int mode)
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out _);
        heron.Ask<JoinRoom.Result>(heron.Edge, new CreateRoom { name = "Pond", mode = RoomMode.TOWN });
        world.World.EnterRoom(RoomMode.TOWN);
        // Heron leaves this invitation unanswered until the match below is running, when Otter is
        // already in another room.
        FriendManager.Get().InviteFriend(FriendManager.Get().friends[0], null, null); // who takes her time
        heron.Await<GotInvite>();
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        // The lobby must be reached before the next room is created, so that the wait for the
        // player's unit below cannot be met by the old room.
        world.World.Host.StepUntil(() => Scenes.IsInLobby, "the player was in the lobby");
        GameManager.Get().CreateRoom("Nest", mode, "coo", 0, 0, playMode: true);
        world.World.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);

        heron.Ask<InviteFriend.Result>(heron.World, new InviteFriend { playerID = world.Otter });
        Assert.Equal("Otter is in another room and will see your invitation afterwards.", heron.Await<Alert>().text);
        world.World.Host.StepUntil(() => IsTold("Heron invites you to play"), "the player read of it");
        // Depending on the mode the room may still be idle here, and then somebody has to start
        // the match.
        if (Room.Get()!.isIdle)
            world.Click("Start!");
        world.World.Host.StepUntil(static () => Room.Get()!.isPlaying, "the match had begun", 30);
        // The late answer to the first invitation. It must still be told during the match, but as
        // passing text and not as an alert.
        heron.World.SendPacket(new GotInviteReply { targetID = world.Otter });
        world.World.Host.StepUntil(() => IsTold("Heron cannot join right now"), "the player read that Heron does not come");
        Assert.Null(GameManager.Get().GetPopup<Popup_Alert>()); // it would hold the keys
        PreparedServer.EndTime(world.World.Servers.Server, Room.Get()!.troom.id);
        world.World.Host.StepUntil(static () => Popup_GameResult.Open != null, "the match was over", 30);
        // Searches inside the briefing box only, so the same words elsewhere on the screen do not
        // count.
        world.World.Host.StepUntil(
            () =>
                world.World.Host.Host.Objects.FindFirst<Popup_Briefing>() is { } box && IsTold("Heron invites you to play", box.GameObject),
            "the player read of it beside the result, too"
        );
        // Leaving brings the waiting invitation up as a question. Room.Get() can be null on the
        // way to the other room, which the wait below allows for.
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        world.Click("Yes");
        world.World.Host.StepUntil(() => Room.Get()?.troom.name == "Pond", "the player had followed", 20);

        bool IsTold(string news, GameObject? place = null) =>
            (place?.GetComponentsInChildren<Text>() ?? world.World.Host.Host.Objects.FindAll<Text>()).Exists(text =>
                text.Text.Replace('\u00A0', ' ').Contains(news)
            );
    }

    /// <summary>The edge server hears of them only when a window or the shop closes, and here the match takes its place.</summary>
    [Fact]
    public void WhoAcceptsWhileDressingComesInTheNewClothes()
    {
        const int hat = 51004;
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out _);
        heron.Ask<JoinRoom.Result>(heron.Edge, new CreateRoom { name = "Pond", mode = RoomMode.TOWN });
        Assert.True(MyPlayer.Get()!.SendUseCashItemByDataID(hat, null, withLoading: false));
        // Lets the hat be put on before the invitation arrives. No window is closed in between, so
        // joining itself has to bring the new clothes to the edge server.
        world.World.Host.StepSeconds(1);

        heron.Ask<InviteFriend.Result>(heron.World, new InviteFriend { playerID = world.Otter });
        world.Click("Yes");
        world.World.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        Assert.Equal(hat, MyPlayerUnit.Get()!.tunit.clothes?.hat?.dataID);
    }

    [Fact]
    public void TheInvitationListFollowsTheFriends()
    {
        using var world = new SocialWorld();
        var heron = world.Befriend("Heron", out _);
        // Lets earlier traffic settle before recording begins, so the single GetFriends counted
        // below is the one that opening the popup caused.
        world.World.Host.StepSeconds(1);
        var sent = world.RecordSent();
        var popup = GameManager.Get().ShowPopup<Popup_Invate>();
        world.World.Host.StepSeconds(1);
        Assert.Single(sent, packet => packet.type == Packet.Type.GetFriends);

        var chat = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = world.Otter }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chat.id, text = "Where are you?" });
        // The popup stays open from here on: a new chat message, and then the loss of the friend,
        // must show in it without reopening.
        world.Read(popup, "Where are you?");

        heron.Ask<RemoveFriend.Result>(heron.World, new RemoveFriend { playerID = world.Otter });
        world.World.Host.StepUntil(() => FriendManager.Get().friends.Count == 0, "the friend was lost");
        Assert.Equal((0, true), (popup.panel_Invate_Friend.totalRows, popup.txtEmpty.GameObject.ActiveSelf));
        // The second toggle switches the popup to selectMode 1, where the notice for an empty list
        // must stay visible as well.
        world.Click(popup.GameObject.GetComponentsInChildren<Toggle>()[1]);
        Assert.Equal((1, true), (popup.selectMode, popup.txtEmpty.GameObject.ActiveSelf));
    }

    [Fact]
    public void WhomOneMetIsRecommendedAndStaysAsAFriend()
    {
        using var world = new SocialWorld(hasSocialBots: true);
        FriendManager.Get().GetFriends();
        world.Click("Clan");
        world.Find<Scene_Clan_NotJoined>();
        world.Click("Tofu Club");
        world.Click("Join");
        world.Click("Clan House");
        // Three players are Otter and the two members who came to visit.
        world.World.Host.StepUntil(() => Room.Get()?.troom.players.Count == 3, "two members had looked in", 30);
        Assert.Equal(RoomMode.CLAN_HOME, Room.Get()!.mode);
        Assert.All(Room.Get()!.troom.players, player => Assert.NotNull(TextureManager.FindOwn(player.@public!.imageURL))); // all that is kept

        // This player is added to the client's copy of the room only. The odd name and the avatar
        // must come back unchanged in the recommendations, which are built after the room has been
        // left.
        Room.Get()!
            .troom.players.Add(
                new TPlayer
                {
                    id = 5000,
                    @public = new TPlayerPublic
                    {
                        name = "A^B",
                        imageURL = "x",
                        avatar = new TItem { dataID = 107 },
                    },
                }
            );
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        world.World.Host.StepUntil(() => Room.Get() == null, "the player had left");
        FriendManager.Get().InitRecommendFriends();
        Assert.Contains(FriendManager.Get().recommendedFriends, player =>
            (player.id, player.@public!.name, player.@public.avatar?.dataID) == (5000, "A^B", 107)
        );
        Assert.DoesNotContain(FriendManager.Get().recommendedFriends, player => player.@public!.name == "Bao"); // a friend already
    }
}
