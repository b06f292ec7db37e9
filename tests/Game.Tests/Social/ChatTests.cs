/*
 * Plays chat and friendship between Otter, whose full client is under test, and others such as
 * Heron, who are connections to the same server without any window. The others send with Ask and
 * look at what reached them through Packets and Await. Otter's side lives in shared managers for
 * chats, friends and the player, and the windows follow their events. News reaches that client
 * while its host steps, so a test steps until a condition holds before it asserts. Where the
 * server would not give a certain answer, a test builds the result by hand and passes it to
 * ChatManager.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>Two players who get to know each other, on the real server.</summary>
public sealed class ChatTests : IDisposable
{
    private readonly SocialWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EverybodyOnTheServerReadsTheWorldChat()
    {
        // Heron has to join the chat of edge server 1 to learn its id, which WriteChat needs.
        var heron = _world.Join("Heron", out _);
        var town = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { edgeServerID = 1 }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = town.id, text = "Is <b>anybody</b> here?" });

        var strip = _world.Find<Panel_LobbyChat>();
        _world.World.Host.StepUntil(
            () => strip.GameObject.GetComponentsInChildren<Text>().Exists(line => line.Text.Contains("Heron")),
            "the strip showed it"
        );
        _world.Click(strip);
        var window = _world.Find<Popup_GlobalChats>();
        // The tags must appear as they were typed: the line is text, not markup.
        _world.Read(window, "Is <b>anybody</b> here?");

        // Heron's own line may lie among these packets, too. Without the clearing, Await could
        // find that one instead of Otter's.
        heron.Packets.Clear();
        // The spaces at both ends go, and the seven letters of the rude word become seven stars.
        window.OnEndEdit("  I am, you bastard! ");
        Assert.Equal("I am, you *******!", heron.Await<WriteChat>().message!.text);
        _world.Read(window, "I am, you *******!");

        // This follows the last line without a pause, so the alert for writing too fast comes up.
        window.OnEndEdit("Hello?");
        _world.ReadAlert(LocalizerUtility.L("-83"));
    }

    [Fact]
    public void AFriendWhoComesBackBringsTheOldLinesAlong()
    {
        const string Line = "The pond is frozen.";
        var heron = _world.Befriend("Heron", out var id);
        var chat = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chat.id, text = Line });
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Read(window, Line);

        // One side is enough to end a friendship. The client hears of it from the server and
        // closes the private chat.
        heron.Ask<RemoveFriend.Result>(heron.World, new RemoveFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => !FriendManager.Get().IsFriend(id), "they had parted");
        window.SetToggleIsOnOnevalue(Popup_GlobalChats.ToggleType.Friend);
        _world.World.Host.StepUntil(() => ChatManager.Get().GetChatByTargetID(id) == null, "the chat was closed");

        // Friendship takes a request from both sides, so Heron and Otter each add the other. The
        // window must then show the old line again, although nobody writes a new one.
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        FriendManager.Get().AddFriend(id);
        _world.Read(window, Line);
    }

    [Fact]
    public void AMegaphoneReachesEverybodyInItsColour()
    {
        var heron = _world.Join("Heron", out _);
        _world.Click(_world.Find<Panel_LobbyChat>());
        var window = _world.Find<Popup_GlobalChats>();
        // The text is typed in the chat first. The megaphone's window takes it over, and the
        // chat's field is emptied once it is paid for.
        window.inputChat.Text = "FISH!";
        _world.Click(window.btMegaphone);
        var megaphone = _world.Find<Popup_BuyMegaphone>();
        _world.Click(megaphone.prefabColor.Transform.Parent!.Children[3].GameObject.GetComponent<Button>()!);
        // Choosing a colour must leave the cursor in the field, so that the player can go on
        // typing.
        Assert.True(megaphone.input.IsEditing);
        _world.Click("Pay and send");
        var shout = heron.Await<SayMegaphone>();
        Assert.Equal(("Otter: FISH!", 0xFFFFC53A), (shout.text, shout.color));
        _world.Read(_world.Find<Popup_Toast>(), LocalizerUtility.L("Popup_BuyMegaphone_Sent"));
        Assert.Equal((2500, ""), (MyPlayer.Get()!.wallet.gold, window.inputChat.Text));

        // With the old packets gone, the shout awaited below is a second delivery of the same one,
        // not the first found again.
        heron.Packets.Clear();
        window.inputChat.Text = "Who has some?"; // costs nothing, so it does not take the other's place
        window.OnSend();
        Assert.Equal("Otter: FISH!", heron.Await<SayMegaphone>().text);
    }

    /// <summary>The world's chat keeps a hundred lines, so each new one also takes the oldest away.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(100)]
    public void WhatAPlayerReadsStaysInPlaceWhileOthersWrite(int lines)
    {
        var window = Popup_GlobalChats.Open();
        _world.World.Host.StepSeconds(1);
        var chat = ChatManager.Get().edgeServerChat!;
        chat.UpdateMessages(Enumerable.Range(1, lines).Select(static id => Line(id)));
        Write(lines + 1);
        // Away from the bottom, the list must not follow new lines but keep what is being read
        // where it is.
        window.tableMessages.ScrollsTo(0, 30);
        _world.World.Host.Step();
        var read = PlaceOf("Line 30");
        Write(lines + 2);
        Write(lines + 3);
        Assert.Equal(read, PlaceOf("Line 30"), 0.1f);

        // At the bottom the opposite holds: the list follows. PlaceOf is called for its check
        // alone, which fails if the new line has no row on show.
        window.tableMessages.ScrollsToBottom();
        Write(lines + 4);
        PlaceOf($"Line {lines + 4}");

        // The focus is tested by text, not by row: while the menu of a line is open another line
        // comes in, and Escape must lead back to the same line.
        var focus = _world.World.Host.Host.Interface.Focus;
        _world.World.Host.Press(Key.Up);
        var chosen = TextOf(focus.Reached);
        _world.World.Host.Press(Key.Return);
        _world.Find<Popup_FriendMenu>();
        Write(lines + 5);
        _world.World.Host.Press(Key.Escape);
        _world.World.Host.StepSeconds(0.5f);
        Assert.Equal(chosen, TextOf(focus.Reached));

        static string TextOf(IFocusable? row) => ((Component)row!).GetComponent<Cell_ChatLine>()!.txtText.Text;

        static TChatMessage Line(int id) =>
            new()
            {
                id = id,
                senderID = 1,
                text = $"Line {id}",
            };

        // AddMessage changes the data, and the event tells the window to draw it. The step then
        // gives the list a frame to lay itself out.
        void Write(int id)
        {
            chat.AddMessage(Line(id));
            ChatManager.Get().DispatchEvent(GameEventType.CHAT_MESSAGES_UPDATED);
            _world.World.Host.Step();
        }

        // Fails unless exactly one row shows the text. The height is taken on the screen, so it
        // includes the scrolling.
        float PlaceOf(string text)
        {
            var line = Assert.Single(window.tableMessages.GameObject.GetComponentsInChildren<Text>(), line => line.Text == text);
            return line.GameObject.Rectangle!.ToScreen(default).Y;
        }
    }

    /// <summary>
    /// Three lines are entered at once. The blank one is not sent and starts no pause, or "Hi"
    /// would be refused. "there" comes too soon after "Hi": it raises the alert, stays in the field
    /// and is not sent later by itself, for which the two seconds leave time.
    /// </summary>
    [Fact]
    public void ALineWithinThePauseIsRefusedAndStaysInTheField()
    {
        var window = Popup_GlobalChats.Open();
        var host = _world.World.Host;
        host.StepSeconds(0.5f);
        // Recorded from here on, so that what the window sends while it opens is not counted.
        var sent = _world.RecordSent();
        foreach (var line in (string[])["   ", "Hi", "there"])
        {
            window.inputChat.Text = line;
            host.Press(Key.Return);
        }
        _world.ReadAlert(LocalizerUtility.L("-83"));
        host.StepSeconds(2);
        Assert.True(window.inputChat.IsEditing);
        Assert.Equal("Hi", Assert.Single(sent, packet => packet.type == Packet.Type.WriteChat).Get<WriteChat>()!.text);
        Assert.Equal("there", window.inputChat.Text);
    }

    /// <summary>
    /// Return on an empty field sends nothing and must not end the editing either, or the next keys
    /// would go nowhere.
    /// </summary>
    [Fact]
    public void OneReturnTooManyLosesNothingThatIsWrittenNext()
    {
        var (host, window) = (_world.World.Host, Popup_GlobalChats.Open());
        host.StepSeconds(0.5f);
        host.Press(Key.Return);
        Assert.True(window.inputChat.IsEditing);
    }

    /// <summary>
    /// The name is worked out whenever it is read. One and the same chat therefore changes from
    /// English to Korean with the language.
    /// </summary>
    [Fact]
    public void ARoomsChatIsNamedInTheLanguageOfNow()
    {
        var chat = new ChatManager.Chat(new TChat { type = TChat.Type.Room });
        Assert.Equal("Room", chat.name);
        GameManager.Get().SetLanguage("Korean");
        Assert.Equal("방", chat.name);
    }

    [Fact]
    public void TheBadgeGoesWithTheClanWhoseLinesWereNotRead()
    {
        var heron = _world.Join("Heron", out _);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        // CreateClan is not asked for the id here, so Heron fetches the clan to learn it for
        // Otter's request.
        var clan = heron.Ask<GetClan.Result>(heron.World, new GetClan()).clan!.id;
        WorldClient.Get().SendPacket(new JoinClan { id = clan });
        // The client learns of its clan from the server. The chat's lines count for Otter from
        // then on, so Heron writes after this.
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanID == clan, "Otter was in the clan");
        var chat = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { clanID = clan }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chat.id, text = "Swim?" });
        _world.World.Host.StepUntil(() => ChatManager.Get().badgeNewMessages, "the chat called");
        // Being thrown out removes the clan's chat, and its unread line must go with it. Otherwise
        // the badge would stay lit for a chat that can no longer be opened.
        heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => !ChatManager.Get().badgeNewMessages, "nobody called any more");
    }

    [Fact]
    public void AListOfChatsLeavesTheWorldsChatItsLines()
    {
        var chat = ChatManager.Get().edgeServerChat!;
        chat.AddMessage(new TChatMessage { id = 1, text = "Hello!" });
        // Passing the chat its own data stands for a list from the server that names it again.
        // Such a record holds no lines, so those already known have to be kept.
        ChatManager.Get().GetOrUpdateChat(chat.data);
        Assert.Contains(1, ChatManager.Get().edgeServerChat!.messages);
    }

    /// <summary>
    /// Closing takes a chat from the client and off the server's list, and a new line from the
    /// friend brings it back. An id that the server does not know is answered with false, and
    /// closing 987_654 leaves the friend's chat alone.
    /// </summary>
    [Fact]
    public void AClosedChatIsOffTheListUntilSomebodyWritesAgain()
    {
        var heron = _world.Befriend("Heron", out var id);
        var chatID = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).chat!.id;
        var chats = ChatManager.Get();
        Write();
        Assert.True(IsListed());
        Assert.False(Close(987_654));
        Assert.True(Close(chatID));
        Assert.Null(chats.GetChat(chatID));
        Assert.False(IsListed());
        Write();
        Assert.True(IsListed());

        void Write() => heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chatID, text = "Swim?" });

        bool Close(long which)
        {
            // Null means that no answer has come yet, which keeps a refusal apart from silence.
            bool? isClosed = null;
            chats.CloseChat(which, answer => isClosed = answer);
            _world.World.Host.StepUntil(() => isClosed != null, "the server had answered");
            return isClosed == true;
        }

        // Asks the server afresh. Since a closed chat has left the client's own list, it can be
        // found here again if the server still lists it.
        bool IsListed()
        {
            var hasCome = false;
            chats.RequestChatList(() => hasCome = true, null);
            _world.World.Host.StepUntil(() => hasCome, "the list had come");
            return chats.GetChatByTargetID(id) != null;
        }
    }

    [Fact]
    public void WhatNobodyLooksAtStaysUnreadAndALateAnswerChangesNothing()
    {
        var heron = _world.Befriend("Heron", out var id);
        var chatID = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).chat!.id;
        Popup_GlobalChats.OpenChatWith(id);
        var window = _world.Find<Popup_GlobalChats>();
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        Assert.Equal(Popup_GlobalChats.ToggleType.Friend, window.GetIsOnToggleType());

        // A line counts as read when its chat is on show. The first round looks at the list of
        // friends and the second at the world chat. In both, Heron's line must light the tab, the
        // total badge and Heron's row, until a click on the row opens the chat.
        foreach (var page in new[] { Popup_GlobalChats.ToggleType.Friend, Popup_GlobalChats.ToggleType.World })
        {
            _world.Click(window.toggles[(int)page]);
            heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chatID, text = "Swim?" });
            _world.World.Host.StepUntil(() => window.newFriendBadge.ActiveSelf, "the friends' tab called");
            Assert.True(ChatManager.Get().badgeNewMessages);
            _world.Click(window.toggles[(int)Popup_GlobalChats.ToggleType.Friend]);
            Assert.True(Assert.Single(window.tableFriendList.GameObject.GetComponentsInChildren<Cell_Friend>()).objNew.ActiveSelf);
            _world.Click("Heron");
            _world.World.Host.StepUntil(() => !ChatManager.Get().badgeNewMessages, "it was read");
        }

        // The event asks for the private chat, and the player turns to the world chat before the
        // answer can come. When it arrives within the next second, it must not pull the window
        // back.
        ChatManager.Get().DispatchEvent(GameEventType.JOIN_CHAT, id);
        window.SetToggleIsOnOnevalue(Popup_GlobalChats.ToggleType.World);
        _world.World.Host.StepSeconds(1);
        Assert.Equal(("World", Popup_GlobalChats.ToggleType.World), (window.txtChatName.Text, window.GetIsOnToggleType()));
    }

    [Fact]
    public void AnOpenChatFollowsTheFriendsName()
    {
        var heron = _world.Befriend("Heron", out var id);
        Popup_GlobalChats.OpenChatWith(id);
        var window = _world.Find<Popup_GlobalChats>();
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        // Heron pays for a new name on the server. Otter's open window has to take it over without
        // being reopened.
        heron.Ask<BuyChangeName.Result>(heron.World, new BuyChangeName { name = "Stork" });
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Stork", "the chat had the new name");
    }

    /// <summary>The server remembers what was read for the next sign-in. What comes into an open chat is, until the player has gone.</summary>
    [Fact]
    public void WhatComesToAPlayerWhoHasGoneIsUnread()
    {
        var heron = _world.Befriend("Heron", out var id);
        Popup_PlayerInfo.Open(id);
        _world.Click(_world.Find<Popup_PlayerInfo>().btMessageFriend);
        var window = _world.Find<Popup_GlobalChats>();
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        _world.World.Host.StepSeconds(1);
        window.OnEndEdit("Hello?");
        _world.Read(window.tableMessages, "Hello?");
        Write();
        // Heron's line came into the open chat, so the client has told the server that it was
        // read.
        Assert.Equal(0, CountUnread());

        // The chat is still open on the screen, but nobody receives the two lines written now. The
        // server must not count them as read.
        WorldClient.Get().CloseSilently();
        Write();
        Write();
        WorldClient.Get().Close();
        // Signs the same player in again, which may take longer than other waits and so gets a
        // limit of its own.
        GameManager.Get().scene!.GoScene(Scenes.Login, forced: true);
        _world.World.Host.StepUntil(() => WorldClient.Get().signedIn, "Otter was back", 20);
        Assert.Equal(2, CountUnread());
        // The badge comes from the server's list here, as the client saw neither of the two lines
        // arrive.
        ChatManager.Get().RequestChatList(null, null);
        _world.World.Host.StepSeconds(1);
        Assert.True(ChatManager.Get().badgeNewMessages);

        void Write()
        {
            var chat = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).chat!;
            heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chat.id, text = "Swim?" });
        }

        // Works out the unread lines as the last message's id less the last one read: 0 while the
        // chat is open, 2 after the lost connection. The answer reaches the callback in a later
        // frame, so the host steps until the private chat was in it.
        long CountUnread()
        {
            TChat? chat = null;
            WorldClient.Get().Ask<ListChat.Result>(new ListChat(), list => chat = list.chats.Find(chat => chat.type == TChat.Type.Direct));
            _world.World.Host.StepUntil(() => chat != null, "the list had come");
            return chat!.lastMessageID - chat.readID;
        }
    }

    [Fact]
    public void APlayersOwnLineIsNoNewsWhenItComesBackToAClosedWindow()
    {
        _world.Befriend("Heron", out _);
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click("Heron");
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        window.OnEndEdit("Bye!");
        // No frame passes between sending and closing, so the player's own line comes back when
        // the window has gone. It becomes the chat's last message but must not light the badge.
        window.OnClose();
        _world.World.Host.StepUntil(() => ChatManager.Get().chats[^1].lastMessage == "Bye!", "the line was back");
        Assert.False(ChatManager.Get().badgeNewMessages);
    }

    [Fact]
    public void EscapeLeadsBackToTheFriendWhoHasMovedToTheTopMeanwhile()
    {
        foreach (var name in (string[])["Heron", "Newt", "Toad"])
            _world.Befriend(name, out _);
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.World.Host.StepSeconds(1);
        var focus = _world.World.Host.Host.Interface.Focus;
        // From the first row, one step down reaches the second. That friend is not at the top yet,
        // so the line written below really moves a row.
        focus.Set(window.tableFriendList.cells[0].GetComponent<Button>()!);
        _world.World.Host.Press(Key.Down);
        var friend = NameOnRow();
        _world.World.Host.Press(Key.Return);
        _world.World.Host.StepUntil(() => window.txtChatName.Text == friend, "their chat was open");
        window.OnEndEdit("Swim?");
        _world.World.Host.StepSeconds(1);
        _world.World.Host.Press(Key.Escape);
        _world.World.Host.StepSeconds(0.5f);
        // The chat written in last stands first. The focus has to follow the friend to row 0 and
        // not stay on row 1, where somebody else is now.
        Assert.Equal(friend, window.tableFriendList.cells[0].GetComponent<Cell_Friend>()!.txtName.Text);
        Assert.Equal(friend, NameOnRow());

        string NameOnRow() => ((Component)focus.Reached!).GetComponent<Cell_Friend>()!.txtName.Text;
    }

    [Fact]
    public void AFriendsFirstAnswerIsMarkedOnTheFriendsTab()
    {
        var heron = _world.Befriend("Heron", out _);
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click("Heron");
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        // The private chat was opened before but has no line yet. Leaving it for the world chat
        // means that Heron's first line must be marked.
        _world.Click(window.toggles[(int)Popup_GlobalChats.ToggleType.World]);
        Assert.False(window.newFriendBadge.ActiveSelf);
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = ChatManager.Get().chats[^1].id, text = "Swim?" });
        _world.World.Host.StepUntil(() => window.newFriendBadge.ActiveSelf, "the friends' tab called");
    }

    /// <summary>The menu offers the chat with clan members, too, and a server may allow it.</summary>
    [Fact]
    public void AChatWithSomebodyWhoIsNoFriendStaysOpen()
    {
        var window = Popup_GlobalChats.Open();
        _world.World.Host.StepSeconds(1);
        // The server answers a player who is no friend with targetStatus -3, as
        // FriendsAreAskedAcceptedAndLost shows. This answer is therefore made by hand, for a
        // player whom the friend list does not have.
        var joined = new JoinChat.Result
        {
            chat = new TChat
            {
                id = 900,
                type = TChat.Type.Direct,
                senderID = _world.Otter,
                targetID = 901,
                targetName = "Newt",
            },
        };
        ChatManager.Get().HandleJoinChatResult(Packet.For(joined), window.SelectChat);
        // The event makes the window look again at whether its chat may stay. Not finding Newt
        // among the friends must not close it.
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        Assert.Equal("Newt", window.txtChatName.Text);
    }

    /// <summary>A server need not say whose chat it is, nor how far it was read.</summary>
    [Theory]
    [InlineData(TChat.Type.Direct)]
    [InlineData(TChat.Type.Clan)]
    public void AChatThatTellsLittleOfItselfStaysOpenAndIsRead(TChat.Type type)
    {
        // Set on the client alone, so that the row with the clan chat has a clan to belong to.
        MyPlayer.Get()!.@public.clanID = 5;
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        // No partner is named and the read id stays 0 against a last message of 7, so the chat
        // would count as new. Selecting it has to mark it as read all the same.
        var chat = new TChat
        {
            id = 900,
            type = type,
            lastMessageID = 7,
        };
        ChatManager.Get().HandleJoinChatResult(Packet.For(new JoinChat.Result { chat = chat }), window.SelectChat);
        // Either event makes the window check its chat, one for the clan and the other for
        // friends. The chat must outlive both and stay selected.
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        GameManager.Get().DispatchEvent(GameEventType.FRIEND_LIST_CHANGED);
        Assert.Equal(900, ChatManager.Get().selectedChatID);
        Assert.False(ChatManager.Get().GetChat(900)!.is_new);
    }

    [Fact]
    public void WhoLeavesTheClanLosesItsChatAlsoWhenThatDoesNotSayWhoseItIs()
    {
        MyPlayer.Get()!.@public.clanID = 5;
        var window = Popup_GlobalChats.Open();
        window.SelectChat(ChatManager.Get().GetOrUpdateChat(new TChat { id = 900, type = TChat.Type.Clan }));
        Assert.NotNull(ChatManager.Get().GetClanChat());
        // The new record has no clan. Setting it must remove the clan's chat at once, without word
        // from the server, and the window falls back to the world chat.
        MyPlayer.Get()!.tplayer = new TPlayer { @public = new TPlayerPublic() };
        Assert.Null(ChatManager.Get().GetChat(900));
        Assert.Equal(Popup_GlobalChats.ToggleType.World, window.GetIsOnToggleType());
    }

    /// <summary>What was written for the clan went out to everybody.</summary>
    [Fact]
    public void TheTabOfARefusedClanChatDoesNotLightUpOverTheWorlds()
    {
        MyPlayer.Get()!.@public.clanID = 5; // which the server does not know
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Clan);
        _world.Find<Popup_Alert>();
        // The title and the lit tab are compared together: if they differed, the player would
        // write to others than the tab says.
        Assert.Equal(("World", Popup_GlobalChats.ToggleType.World), (window.txtChatName.Text, window.GetIsOnToggleType()));
    }

    [Fact]
    public void AChatWithAClanMemberStaysOpenWhateverBecomesOfFriends()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        var clan = heron.Ask<SearchClans.Result>(heron.World, new SearchClans { keyword = "Ponders" }).clans[0].id;
        WorldClient.Get().SendPacket(new JoinClan { id = clan });
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanID == clan, "Otter was in the clan");
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        // The client must know Heron as a clan member before the chat opens, because it is this
        // relation and not friendship that is under test.
        _world.World.Host.StepUntil(() => FriendManager.Get().IsClanMember(id), "the lists were there");
        var joined = new JoinChat.Result
        {
            chat = new TChat
            {
                id = 900,
                type = TChat.Type.Direct,
                senderID = _world.Otter,
                targetID = id,
                targetName = "Heron",
            },
        };
        ChatManager.Get().HandleJoinChatResult(Packet.For(joined), window.SelectChat);
        // A half-written line shows whether the window left the chat, even for a moment: changing
        // chats empties the field.
        window.inputChat.Text = "Shall we";
        GameManager.Get().DispatchEvent(GameEventType.FRIEND_LIST_CHANGED);
        Assert.Equal(("Heron", "Shall we"), (window.txtChatName.Text, window.inputChat.Text));
    }

    [Fact]
    public void ANewAccountHasFriendsAndChatsOfItsOwn()
    {
        _world.Befriend("Heron", out var id);
        // Signing out has to clear the managers, which outlive the account. Otherwise Newt would
        // find Otter's friend in the list.
        GameManager.Get().scene!.SignOut();
        _world.World.SignUp("Newt");
        _world.World.Tap();
        _world.World.Host.StepUntil(() => ChatManager.Get().edgeServerChat != null, "the server's chat was joined");
        Assert.False(FriendManager.Get().IsFriend(id));
        var window = Popup_GlobalChats.Open();
        // The line coming back proves that the chat on show is the one joined by the new account.
        window.OnEndEdit("Anybody?");
        _world.Read(window.tableMessages, "Anybody?");
    }

    /// <summary>A server may know nobody in the chat who is not on its edge server.</summary>
    [Fact]
    public void TheSamePlayerIsBackInTheWorldChatAfterTheWholeSignIn()
    {
        GameManager.Get().scene!.RestartSignIn();
        var sent = _world.RecordSent();
        _world.World.PlayAsGuest();
        _world.World.Tap();
        _world.World.Host.StepUntil(() => ChatManager.Get().edgeServerChat != null, "the server's chat was joined");
        // Take(2) looks at the first two packets of these kinds alone. The login to the edge
        // server has to go out before the chat is joined.
        Assert.Equal(
            [Packet.Type.LoginEdge, Packet.Type.JoinChat],
            sent.Select(static packet => packet.type).Where(static type => type is Packet.Type.LoginEdge or Packet.Type.JoinChat).Take(2)
        );
    }

    [Fact]
    public void APlayerWhoAsksForTheChatTooSoonIsTold()
    {
        // Without the edge server's chat the window has nothing to show, so a click on the strip
        // is answered with a toast.
        ChatManager.Get().RequestLeaveEdgeServerChat();
        _world.Click(_world.Find<Panel_LobbyChat>());
        _world.Read(_world.Find<Popup_Toast>(), LocalizerUtility.L("Popup_GlobalChats_None"));
    }

    /// <summary>After a lost connection the edge server may answer first, when nobody can join a chat yet.</summary>
    [Fact]
    public void TheWorldChatIsJoinedAlsoWhenTheWorldServerAnswersLast()
    {
        ChatManager.Get().RequestLeaveEdgeServerChat();
        // Makes sure that the old chat is gone, since the wait below would otherwise end at once
        // and prove nothing.
        Assert.Null(ChatManager.Get().edgeServerChat);
        ChatManager.Get().HandleSignedIn(isSameAccount: true, hasNewMessages: false);
        _world.World.Host.StepUntil(() => ChatManager.Get().edgeServerChat != null, "the server's chat was joined");
    }

    [Fact]
    public void OnlyLinksWithAnAddressAreOfferedAndAMissingBrowserIsTold()
    {
        // The tables give no address at first, so nothing is offered. One added string is enough
        // to change that, and the window then has exactly one link.
        Assert.False(Popup_Community.IsOffered);
        Localizer.Get().AddString("DiscordURL", "https://example.org/chat");
        Assert.True(Popup_Community.IsOffered);
        ((Engine.Services.HeadlessDesktop)_world.World.Host.Host.Desktop).HasBrowser = false;
        var popup = GameManager.Get().ShowPopup<Popup_Community>();
        _world.World.Host.StepSeconds(0.5f);
        _world.Click(Assert.Single(popup.GameObject.GetComponentsInChildren<Linkurl>()));
        // With no browser to open it, the alert spells the address out, so that the player can
        // still reach it.
        _world.ReadAlert("No browser could be opened. The address is:\nhttps://example.org/chat");
    }

    [Theory]
    [InlineData(TChat.Type.Clan, 100, 2)]
    [InlineData(TChat.Type.Direct, 101, 1)]
    public void OnlyCrowdedChatsDropTheirOldestLines(TChat.Type type, int kept, long oldest)
    {
        var chat = ChatManager.Get().GetOrUpdateChat(new TChat { id = 900, type = type });
        for (var id = 1; id <= 101; id++)
            chat.AddMessage(new TChatMessage { id = id });
        // Everything is read before the older record arrives. That one says 7 and 5, and taking it
        // over would turn the last message back from 101 and could make the chat look new.
        chat.MarkAsRead(101);
        ChatManager
            .Get()
            .GetOrUpdateChat(
                new TChat
                {
                    id = 900,
                    type = type,
                    lastMessageID = 7,
                    readID = 5,
                }
            ); // a late, older record
        Assert.Equal((kept, oldest, 101, false), (chat.messages.Count, chat.messages.Keys.First(), chat.lastMessageID, chat.is_new));
    }

    [Fact]
    public void TheChatRidesAboveAnOnScreenKeyboard()
    {
        var window = Popup_GlobalChats.Open();
        // A height of 500 lifts the panel, and 20 is too little for a keyboard. As the low one
        // comes second, it also checks that a lifted panel sinks again.
        foreach (var (height, isLifted) in ((int, bool)[])[(500, true), (20, false)])
        {
            window.OnKeyboardHeightChanged(height);
            _world.World.Host.StepSeconds(1);
            Assert.Equal(isLifted, window.panelChat.Rectangle!.AnchoredPosition.Y > 0);
        }
    }

    [Theory]
    [InlineData("Find friends")]
    [InlineData("Requests")]
    [InlineData("Manage")]
    public void EscapeLeadsFromAPageOfTheFriendsBackToTheirList(string page)
    {
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click(page);
        Assert.False(window.panelFriendList.ActiveSelf);
        // The first Escape leaves the page and keeps the window open. The second one, from the
        // list itself, closes it.
        _world.World.Host.Press(Key.Escape);
        Assert.Equal((true, true), (window.panelFriendList.ActiveSelf, GameManager.Get().IsOpen(window)));
        _world.World.Host.Press(Key.Escape);
        Assert.False(GameManager.Get().IsOpen(window));
    }

    [Fact]
    public void APlayerIsFoundAskedAndWrittenToInPrivate()
    {
        var heron = _world.Join("Heron", out var id);
        // Newt is the witness: a member of the world chat who must not receive any of the private
        // lines.
        var newt = _world.Join("Newt", out _);
        newt.Ask<JoinChat.Result>(newt.World, new JoinChat { edgeServerID = 1 });
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click("Find friends");
        // A part of the name is enough, and neither the spaces around it nor its case matter.
        Search(" her ");
        Assert.True(window.inputSearch.IsEditing); // for another name
        _world.Click("Add friend");
        _world.ReadAlert("Friend request sent.");
        Assert.Equal(" her ", window.inputSearch.Text); // the results are still there
        Assert.Equal(_world.Otter, Assert.Single(heron.Ask<GetFriends.Result>(heron.World, new GetFriends()).followers).id);

        Search("HERON");
        // Otter's request is already on its way to Heron, so the same search must not offer to
        // send another.
        Assert.False(window.tableFriendAdd.GameObject.GetComponentsInChildren<Button>().Exists(button => button.Label == "Add friend"));
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(id), "they were friends");
        // The results were found before the two became friends, and their text has to follow the
        // change without a new search.
        _world.Read(window.tableFriendAdd, "You are friends now!");
        // A friend need not be found again, so the search now comes up empty.
        Search("Heron");
        Assert.True(window.NoResult.ActiveSelf);

        window.SetToggleIsOnOnevalue(Popup_GlobalChats.ToggleType.World);
        // Left unsent in the world chat. It must not wait in the field of the private one, where
        // it would reach the wrong reader.
        window.inputChat.Text = "Meant for everybody";
        _world.Click(window.toggles[(int)Popup_GlobalChats.ToggleType.Friend]);
        _world.Click("Heron");
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        Assert.Equal("", window.inputChat.Text);
        window.inputChat.Text = "Swim?";
        _world.World.Host.Press(Key.Return);
        var line = heron.Await<WriteChat>();
        Assert.Equal((_world.Otter, "Swim?"), (line.message!.senderID, line.message.text));
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = line.chatID, text = "Coming!" });
        _world.Read(window.tableMessages, "Coming!");
        Assert.False(ChatManager.Get().badgeNewMessages);
        window.RowClicked(0, 1);
        Assert.False(_world.World.Host.Host.Objects.FindFirst<Popup_FriendMenu>()!.btChat.GameObject.ActiveSelf); // it is open
        Popup_FriendMenu.Hide();
        Assert.DoesNotContain(newt.Packets, packet => packet.type == Packet.Type.WriteChat);

        // A line that comes after the window was closed is news
        window.OnClose();
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = line.chatID, text = "Where are you?" });
        _world.World.Host.StepUntil(() => ChatManager.Get().badgeNewMessages, "something was new");

        // The half seconds let the window settle before typing and the answer come in afterwards.
        // The field is focused each time, as Return has to reach it.
        void Search(string name)
        {
            _world.World.Host.StepSeconds(0.5f);
            window.inputSearch.Focus();
            window.inputSearch.Text = name;
            _world.World.Host.Press(Key.Return);
            _world.World.Host.StepSeconds(0.5f);
        }
    }

    [Fact]
    public void TwoWhoAskEachOtherAtOnceAreFriends()
    {
        var heron = _world.Join("Heron", out var id);
        var newt = _world.Join("Newt", out _);
        newt.Ask<AddFriend.Result>(newt.World, new AddFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(static () => FriendManager.Get().followers.Count == 1, "Newt had asked");
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click("Find friends");
        // Both Heron and Newt have an "e" in their names. Newt's row points to the open request,
        // so the one button to add a friend is Heron's.
        window.SubmitSearch("e");
        _world.Read(window.tableFriendAdd, "Wants to be your friend. Answer under “Requests”.");

        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        // The client has to know of Heron's request before the click. The row was drawn earlier,
        // so its button sends an ordinary request, which the server completes to a friendship.
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFollower(id), "Heron had asked, too");
        _world.Click("Add friend");
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(id), "they were friends");
    }

    [Fact]
    public void AnAnswerToAnEarlierSearchComesTooLate()
    {
        _world.Join("Heron", out _);
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click("Find friends");
        window.SubmitSearch("Heron");
        // No frame lies between the search and the clearing, so the answer comes after the field
        // was emptied and must not fill the list.
        window.ClearSearch();
        _world.World.Host.StepSeconds(1);
        Assert.Empty(window.tableFriendAdd.GameObject.GetComponentsInChildren<Cell_Player>());
    }

    /// <summary>Meanwhile the player may be in a match.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void ASearchWithoutAnAnswerIsToldInItsWindowOnly(bool staysOpen)
    {
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        _world.Click("Find friends");
        // With this delay no answer comes in the 15.5 seconds below, which are long enough for the
        // client to give up.
        _world.World.Network.Delay = 8;
        window.SubmitSearch("Heron");
        if (!staysOpen)
            window.Hide();
        _world.World.Host.StepSeconds(15.5f);
        Assert.Equal(staysOpen, SignInWorld.Alert != null);
    }

    [Fact]
    public void ARequestThatWasAnsweredIsNoNewsAnyMore()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        // Waits for both the badge and the request. The badge alone would not tell that Heron's id
        // is known by the time it is accepted.
        _world.World.Host.StepUntil(
            () => FriendManager.Get() is { badgeNewFriends: true } friends && friends.IsFollower(id),
            "somebody asked"
        );
        FriendManager.Get().AddFriend(id);
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(id), "they were friends");
        // Accepting is enough to clear the mark, although the list of requests was not opened.
        Assert.False(FriendManager.Get().badgeNewFriends);
    }

    [Fact]
    public void AFriendIsNotNewAnyMoreOnceTheyChat()
    {
        var heron = _world.Join("Heron", out var id);
        // Otter asks first, so it is Heron's answer that makes them friends. This gives Otter an
        // unread friend, whose id stays marked until the chat with him opens.
        FriendManager.Get().AddFriend(id);
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => FriendManager.Get().unreadIDs.Contains(id), "there was a new friend");
        Popup_GlobalChats.OpenChatWith(id);
        _world.World.Host.StepUntil(() => FriendManager.Get() is { badgeNewFriends: false, unreadIDs.Count: 0 }, "the mark had gone");
    }

    [Fact]
    public void TheFriendMenuOffersWhatFitsTheRelation()
    {
        _world.Befriend("Heron", out var friend);
        var newt = _world.Join("Newt", out var asking);
        newt.Ask<AddFriend.Result>(newt.World, new AddFriend { playerID = _world.Otter });
        _world.Join("Toad", out var asked);
        FriendManager.Get().AddFriend(asked);
        // The menu goes by what the client knows of a player, so Toad has to be listed as asked
        // before the menus are shown.
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFollowing(asked), "Toad was asked");

        (long ID, string Offers)[] cases =
        [
            (friend, "Profile, Chat, Join game, Remove friend"),
            (asking, "Profile, Accept, Decline"),
            (asked, "Profile, Cancel request"),
            (987_654, "Profile, Add friend"),
        ];
        // The whole list of buttons is compared, in order, so one button too many fails as well.
        // The last id belongs to nobody known and stands for a stranger.
        foreach (var (id, offers) in cases)
        {
            var menu = Popup_FriendMenu.Show(new TPlayer { id = id }, null, null, btChatEnabled: true, null)!;
            Assert.Equal(offers, string.Join(", ", menu.GameObject.GetComponentsInChildren<Button>().Select(button => button.Label)));
        }
        // There is no menu for the player's own entry.
        Assert.Null(Popup_FriendMenu.Show(new TPlayer { id = _world.Otter }, null, null, btChatEnabled: true, null));
        // Each menu shown replaces the one before. The step lets the old ones go, after which a
        // single one may be left.
        _world.World.Host.Step();
        Assert.Single(_world.World.Host.Host.Objects.FindAll<Popup_FriendMenu>());
    }

    [Fact]
    public void FriendsAreAskedAcceptedAndLost()
    {
        var heron = _world.Join("Heron", out var id);
        // Before the friendship the server refuses a private chat with -3. The same request
        // succeeds further down, once Otter has accepted.
        Assert.Equal(-3, heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).targetStatus);
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => FriendManager.Get().badgeNewFriends, "the lobby showed that somebody asked");

        _world.Click(_world.Find<Panel_LobbyChat>());
        _world.Click("Friends");
        var window = _world.Find<Popup_GlobalChats>();
        _world.Click("Requests");
        _world.Read(window, "Heron");
        // Looking at the requests clears the mark, even before Otter accepts.
        _world.World.Host.StepUntil(() => !FriendManager.Get().badgeNewFriends, "the mark had gone");
        _world.Click("Accept");
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(id), "they were friends");

        var chat = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chat.id, text = "Swim?" });
        _world.World.Host.StepUntil(() => ChatManager.Get().badgeNewMessages, "something was new");
        // The window is on the page of requests, so the tab leads back to the list where Heron now
        // stands.
        _world.Click("Friends");
        _world.Click("Heron");
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        _world.Read(window.tableMessages, "Swim?");
        Assert.False(ChatManager.Get().badgeNewMessages);
        _world.World.Host.Press(Key.Escape);
        Assert.True(window.panelFriendList.ActiveSelf); // from where it was opened
        _world.Click("Heron");
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open again");

        heron.Ask<RemoveFriend.Result>(heron.World, new RemoveFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "World", "the lost friend's chat was closed");
        Assert.False(window.inputChat.IsEditing); // else the rest of a line would reach everybody
        Assert.False(FriendManager.Get().IsFriend(id));
    }

    [Fact]
    public void NewsInTheOpenListOfRequestsIsReadAtOnce()
    {
        var heron = _world.Join("Heron", out _);
        var window = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend);
        window.OnClickToFriendRequestList();
        // The opening asks for the list itself. Recording begins after that, so that the one
        // packet expected below is the reply to Heron's request.
        _world.World.Host.StepSeconds(1);
        var sent = _world.RecordSent();
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        _world.Read(window, "Heron");
        // Because the list is on show, the client asks for it again with clearUnread set, and the
        // request counts as read on the server, too.
        Assert.True(Assert.Single(sent).Get<GetFriends>()!.clearUnread);
        Assert.False(FriendManager.Get().badgeNewFriends);
    }

    [Fact]
    public void AChatWithAStrangerBeginsWithAFriendRequestThatIsConfirmed()
    {
        var heron = _world.Join("Heron", out var id);
        // Asking for a chat with a stranger brings up a question first. The request goes out after
        // "Yes", which Heron's list of followers confirms.
        Popup_GlobalChats.OpenChatWith(id);
        _world.Click("Yes");
        _world.ReadAlert("Friend request sent.");
        Assert.Contains(heron.Ask<GetFriends.Result>(heron.World, new GetFriends()).followers, player => player.id == _world.Otter);

        // The second try sends no further request but tells that the first is still open.
        Popup_GlobalChats.OpenChatWith(id);
        _world.ReadAlert("Private chat is for friends only.\nYour friend request is still waiting for an answer.");
    }

    [Fact]
    public void AChatWithAPlayerWhoHasAskedOffersToAccept()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFollower(id), "the request was known");
        Popup_GlobalChats.OpenChatWith(id);
        // Heron has asked already, so the same "Yes" accepts the request and makes them friends at
        // once.
        _world.Click("Yes");
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(id), "they were friends");
        _world.Read(_world.Find<Popup_Toast>(), "You are friends now!");
    }

    [Fact]
    public void ThePlayerHearsWhenNobodyAnswersAboutAFriend()
    {
        _world.Befriend("Heron", out var id);
        // Kept from before the delay, as RemoveFriend takes the player's record and not the id.
        var friend = FriendManager.Get().friends[0];
        _world.World.Network.Delay = 8;
        foreach (
            var ask in (Action[])
                [
                    () => Popup_GlobalChats.OpenChatWith(id),
                    () => FriendManager.Get().AddFriend(id),
                    () =>
                    {
                        // Removing a friend asks for confirmation, and nothing is sent until "Yes"
                        // is clicked.
                        FriendManager.Get().RemoveFriend(friend, null, null);
                        _world.Click("Yes");
                    },
                ]
        )
        {
            ask();
            _world.World.Host.StepSeconds(15.5f);
            Assert.StartsWith("The server does not answer.", SignInWorld.Alert);
            // Closes the alert, so that the next round cannot pass on the old one.
            _world.Click("OK");
        }
    }

    [Fact]
    public void ARequestIsDeclinedOnceHoweverOftenThePlayerClicks()
    {
        var heron = _world.Join("Heron", out var id);
        // Two rounds, because whatever holds back the second click must end with the request: when
        // Heron asks again, declining has to work again.
        for (var i = 0; i < 2; i++)
        {
            heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
            _world.World.Host.StepUntil(() => FriendManager.Get().followerIDs.Contains(id), "Heron had asked");
            var sent = _world.RecordSent();
            var asker = FriendManager.Get().followers[0];
            // Both calls come in the same frame, before the server can answer, like a double
            // click. A single packet may go out.
            FriendManager.Get().RemoveFriend(asker, null, null);
            FriendManager.Get().RemoveFriend(asker, null, null);
            _world.World.Host.StepUntil(() => !FriendManager.Get().followerIDs.Contains(id), "the request had gone");
            Assert.Single(sent, packet => packet.type == Packet.Type.RemoveFriend);
        }
    }
}
