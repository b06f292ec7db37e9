/*
 * Checks the bots that act as friends, strangers, clan members and talkers on the local server.
 * Some tests run the whole client in a SocialWorld or SignInWorld and look at its windows and
 * managers; the others use a TestWorld, whose players talk to the server in plain packets through
 * Ask. Bots take their time to answer, so tests step through seconds or wait for a condition, in
 * places with a limit of their own. Tests about saving pass a folder that outlives the server,
 * restart it and sign in again with the same snsID to reach the same account.
 */
using System.Text;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.LocalServer;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Saving;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>Players without friends here are not alone.</summary>
public sealed class SocialBotTests
{
    [Fact]
    public void ANewcomerFindsFriendsWhoAnswer()
    {
        using var world = new SocialWorld(hasSocialBots: true);
        var host = world.World.Host;
        FriendManager.Get().GetFriends();
        // Nobody was befriended: a newcomer starts with two bots as friends, and other tests here
        // rely on there being a first one.
        host.StepUntil(() => FriendManager.Get().friends.Count == 2, "two friends were there");
        Assert.NotEmpty(ChatManager.Get().edgeServerChat!.messages);
        Assert.True(Popup_PlayerInfo.HasNew());

        var bao = FriendManager.Get().friends.Single(friend => friend.@public!.name == "Bao");
        Popup_GlobalChats.OpenChatWith(bao.id);
        var window = world.Find<Popup_GlobalChats>();
        // The line goes to the chat that is open, so it may only be written once Bao's name is on
        // the window.
        host.StepUntil(() => window.txtChatName.Text == "Bao", "their chat was open");
        window.OnEndEdit("Is there bread?");
        // The player's own line is in the same chat, so the answer is recognised by its sender.
        host.StepUntil(
            () => ChatManager.Get().GetChat(ChatManager.Get().selectedChatID)!.messages.Values.Any(line => line.senderID == bao.id),
            "Bao answered"
        );

        // Grub becomes a follower without being asked, some time after the start, and that has to
        // raise the badge for new friends.
        host.StepUntil(() => FriendManager.Get().followers.Count == 1, "Grub had thought about it", 30);
        Assert.True(FriendManager.Get().badgeNewFriends);

        // Clearing one friend's mark leaves Grub's, here and on the server
        var grub = FriendManager.Get().followers[0].id;
        long[] left = [];
        var isReloaded = false;
        // The callback copies the marks before it asks for the lists again, because the reload
        // replaces them. So the first comparison below shows what the client did by itself, and
        // the second what the server remembers.
        FriendManager
            .Get()
            .ClearUnreadFriends(
                bao.id,
                () =>
                {
                    left = [.. FriendManager.Get().unreadIDs];
                    FriendManager.Get().GetFriends(() => isReloaded = true);
                },
                null
            );
        host.StepUntil(() => isReloaded, "the lists had come again");
        Assert.Equal([grub], left);
        Assert.Equal([grub], FriendManager.Get().unreadIDs);
    }

    [Fact]
    public void TheProfileOfABotShowsAZombieToo()
    {
        using var world = new SocialWorld(hasSocialBots: true);
        FriendManager.Get().GetFriends();
        world.World.Host.StepUntil(() => FriendManager.Get().friends.Count > 0, "a friend was there");
        var heron = world.Join("Heron", out _);
        var best = heron.Ask<GetRankings.Result>(heron.World, new GetRankings { type = RankingIDs.ALL_LEVEL }).rankings[0];
        // Two ways to meet somebody: one from the list of friends, and the one who leads the
        // ranking by level.
        foreach (var id in (long[])[FriendManager.Get().friends[0].id, best.id])
        {
            Popup_PlayerInfo.OpenAlone(id);
            world.Click("Zombie look");
            // A skin on the stage shows that the figure for the zombie look could be built from
            // the data of that profile.
            Assert.NotNull(world.Find<UnitStage>().Skin);
        }
    }

    [Fact]
    public void WhoStandsOnARankingBoardCanBeFoundAndBefriended()
    {
        using var world = new SocialWorld(hasSocialBots: true);
        List<TPlayer> found = [];
        // Only a part of the name, and in small letters, yet it must lead to exactly one player.
        FriendManager.Get().SearchPlayers("sir so", players => found = players, null);
        world.World.Host.StepUntil(() => found.Count > 0, "somebody was found");
        var sock = Assert.Single(found);
        Assert.Equal(("Sir Sock", true), (sock.@public!.name, sock.@public.online));
        FriendManager.Get().AddFriend(sock.id);
        // AddFriend is just a request. The friendship starts when the bot accepts, hence the
        // longer limit.
        world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(sock.id), "they were friends", 30);
    }

    /// <summary>
    /// Capitals are ignored, and hiragana and katakana count as the same: "じゅの" finds "ジュノ", and
    /// "モチ" finds "もち".
    /// </summary>
    [Theory]
    [InlineData("JUNO", "Juno")]
    [InlineData("じゅの", "ジュノ")]
    [InlineData("モチ", "もち")]
    public void ASearchMindsNoCapitalsAndNoKana(string keyword, string name)
    {
        using var world = new TestWorld(hasSocialBots: true);
        var player = SignUp(world, out _);
        var found = player.Ask<SearchPlayer.Result>(player.World, new SearchPlayer { keyword = keyword });
        Assert.Contains(found.players, each => each.@public!.name == name);
    }

    [Fact]
    public void NobodyAnswersARequestThatWasTakenBack()
    {
        using var world = new TestWorld(hasSocialBots: true);
        var player = SignUp(world, out _);
        var stranger = player.Ask<SearchPlayer.Result>(player.World, new SearchPlayer { keyword = "sir so" }).players[0].id;
        player.Ask<AddFriend.Result>(player.World, new AddFriend { playerID = stranger });
        player.Ask<RemoveFriend.Result>(player.World, new RemoveFriend { playerID = stranger });
        // Eight seconds are enough for an answer, as RequestsAreAnsweredAfterARestart shows with
        // the same wait. Here none may come, since the request was withdrawn first.
        player.Host.StepSeconds(8);
        Assert.Empty(player.Ask<GetFriends.Result>(player.World, new GetFriends()).followers);
    }

    [Fact]
    public void NobodyTalksAMegaphonesLineAwayAtOnce()
    {
        using var world = new TestWorld(hasSocialBots: true);
        var player = SignUp(world, out _);
        // Lines are counted from the packets that reach this player, so the chat has to be joined
        // before anybody talks.
        player.Ask<JoinChat.Result>(player.World, new JoinChat { edgeServerID = 1 });
        world.StepUntil(() => CountLines() == 1, "somebody had said something", 80);
        // Moves the megaphone away from the bot's line. The silence that follows must then count
        // from the megaphone: 20 + 55 = 75 seconds after the first line there is still no second
        // one.
        player.Host.StepSeconds(20);
        player.Ask<BuyMegaphone.Result>(player.World, new BuyMegaphone { text = "FISH!" });
        player.Host.StepSeconds(55);
        Assert.Equal(1, CountLines());
        world.StepUntil(() => CountLines() == 2, "they went on talking");

        // Counts the chat lines received since the start, not the new ones. The megaphone's text
        // is no such packet, otherwise the count would already be 2 after it.
        int CountLines() => player.Packets.Count(static packet => packet.type == Packet.TypeOf(new WriteChat()));
    }

    [Fact]
    public void RequestsAreAnsweredAfterARestart()
    {
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = SignUp(world, out var signedIn);
        var stranger = player.Ask<SearchPlayer.Result>(player.World, new SearchPlayer { keyword = "sir so" }).players[0].id;
        player.Ask<AddFriend.Result>(player.World, new AddFriend { playerID = stranger });
        var owls = player.Ask<SearchClans.Result>(player.World, new SearchClans { keyword = "Owls" }).clans[0].id;
        player.Ask<JoinClan.Result>(player.World, new JoinClan { id = owls });

        // Both requests are still unanswered here, as no seconds were stepped since they were
        // made. The new server must find them in the save and answer them itself.
        world.RestartServer();
        player.SignIn(signedIn.snsID);
        // Time for the bots to accept the friendship and the application to the clan.
        player.Host.StepSeconds(8);
        Assert.Contains(player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends, friend => friend.id == stranger);
        Assert.Equal(owls, player.Ask<GetClan.Result>(player.World, new GetClan()).clan?.id);
    }

    [Fact]
    public void WhoWasInvitedToANewClanDoesNotApplyToo()
    {
        using var world = new SocialWorld(hasSocialBots: true);
        world.Click("Clan");
        world.Click("Create a clan");
        var form = world.Find<Popup_CreateClan>();
        form.inputName.Text = "Ponders";
        // With this on, whoever wants to join has to apply and shows up in joinRequests instead of
        // becoming a member at once.
        form.toggleRequest.IsOn = true;
        world.Click("Create");
        world.Click("Members");
        // Sent right after the clan was made, so that the invitation comes before any bot applies.
        WorldClient.Get().SendPacket(new InviteClan { name = "Grub" });
        world.World.Host.StepSeconds(30);
        var window = world.Find<Popup_Clan>(); // open all the time
        Assert.Equal(["Otter", "Grub"], window.tclan!.players.Select(static member => member.@public!.name));
        // Someone else did apply within the 30 seconds, so bots do look at the clan. Grub, already
        // a member, must not be among them.
        Assert.Equal(["ジュノ"], window.joinRequests.Select(static applicant => applicant.@public!.name));
    }

    [Fact]
    public void WhomOneMetInARoomIsTheSameAfterARestart()
    {
        using var folder = new Testing.TestContent();
        TPlayer met;
        // The first world has a room with bots and is closed at the end of the block, so the
        // second one can open the same folder.
        using (var world = new TestWorld(folder.Folder, botRooms: 1, hasSocialBots: true))
        {
            var player = SignUp(world, out _);
            var room = player.Ask<GetRooms.Result>(player.Edge, new GetRooms()).rooms[0];
            met = player.Ask<JoinRoom.Result>(player.Edge, new JoinRoom { id = room.id }).room!.players[0];
        }
        // No rooms this time. The bot from the room must be known by its ID alone, from the save
        // or in some other lasting way, to be written to, befriended and looked at.
        using (var world = new TestWorld(folder.Folder, hasSocialBots: true))
        {
            var player = SignUp(world, out _);
            var note = new TGuestbook
            {
                player = new TPlayer { id = met.id },
                text = "Good game!",
            };
            Assert.Equal(0, player.Ask<PostGuestbook.Result>(player.World, new PostGuestbook { guestbook = note }).status);
            Assert.Equal(0, player.Ask<AddFriend.Result>(player.World, new AddFriend { playerID = met.id }).status);
            var seen = player.Ask<GetPlayerInfo.Result>(player.World, new GetPlayerInfo { playerID = met.id, visit = true }).player!;
            // Name and hat must match what was seen in the room, so it is the same figure and not
            // just the same ID.
            Assert.Equal((met.@public!.name, met.clothes!.hat!.dataID), (seen.@public!.name, seen.clothes!.hat?.dataID));
        }
    }

    [Fact]
    public void AFriendLeadsIntoARoomAlthoughItIsABot()
    {
        using var world = new TestWorld(botRooms: 8, hasSocialBots: true);
        var player = SignUp(world, out _);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0].id;
        // The client may ask either connection to follow a friend, so both servers have to accept
        // it.
        foreach (var server in (Client[])[player.World, player.Edge])
            Assert.Equal(0, player.Ask<FollowFriend.Result>(server, new FollowFriend { playerID = friend }).status);
        // The test did not ask to join. The result arrives by itself, and the friend must be among
        // the players of that room.
        Assert.Contains(player.Await<JoinRoom.Result>().room!.players, guest => guest.id == friend);
    }

    [Fact]
    public void WhatBotsHaveWrittenIsReadInThePlayersLanguage()
    {
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = world.Join();
        // The language is given when signing in, which SignUp does not do, so its steps are
        // repeated here with Korean.
        var signedIn = player.SignIn(language: "Korean");
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.EnterEdge(signedIn);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];

        var chat = player.Ask<JoinChat.Result>(player.World, new JoinChat { edgeServerID = 1 });
        var profile = player.Ask<GetPlayerInfo.Result>(player.World, new GetPlayerInfo { playerID = friend.id, visit = true });
        var clans = player.Ask<SearchClans.Result>(player.World, new SearchClans());
        // The keyword is Korean as well, so the search has to look at the translated texts and not
        // only show them.
        var maps = player.Ask<GetCustomMaps.Result>(player.World, new GetCustomMaps { type = 1, keyword = "고양이" });

        // Needed because Assert.All accepts an empty list and would then prove nothing about the
        // chat.
        Assert.NotEmpty(chat.messages);
        string[] read = [profile.player!.details!.introduction, clans.clans[0].desc, Assert.Single(maps.searchResults).desc];
        // Asks for at least one Hangul syllable in each text, not for Hangul alone, so names and
        // punctuation may stay as they are.
        Assert.All(chat.messages.Select(line => line.text).Concat(read), text => Assert.Matches("[가-힣]", text));
    }

    [Fact]
    public void NoBotSaysTheSameThingTwiceInARow()
    {
        using var world = new TestWorld(hasSocialBots: true);
        var player = SignUp(world, out _);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0].id;
        var chat = player.Ask<JoinChat.Result>(player.World, new JoinChat { targetID = friend }).chat!.id;
        // The same question eight times is most likely to draw the same answer. Six seconds leave
        // room for one answer each, which the count of eight below confirms.
        for (var i = 0; i < 8; i++)
        {
            player.Ask<WriteChat.Result>(player.World, new WriteChat { chatID = chat, text = "Soup?" });
            player.Host.StepSeconds(6);
        }
        var lines = player.Ask<JoinChat.Result>(player.World, new JoinChat { targetID = friend }).messages;
        string[] answers = [.. lines.Where(line => line.senderID == friend).Select(static line => line.text!)];
        Assert.Equal(8, answers.Length);
        // Pairs each answer with the next one, seven pairs out of eight answers. An answer may
        // come back later, just not directly after itself.
        Assert.All(answers.Zip(answers.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void WhatTheServerWroteEarlierFollowsTheLanguage()
    {
        using var world = new TestWorld(hasSocialBots: true);
        var player = SignUp(world, out var signedIn);
        var clan = player.Ask<SearchClans.Result>(player.World, new SearchClans { keyword = "Tofu" }).clans[0].id;
        player.Ask<JoinClan.Result>(player.World, new JoinClan { id = clan });
        // Joining the clan brings a mail, and it has to be there before the texts are read.
        player.Await<GotNewMails>();
        var rival = world.Join();
        rival.SignIn();
        rival.Ask<Signup.Result>(rival.World, new Signup { name = "Heron" });
        // Lets the server write about another player, so one of the texts carries Heron's name.
        rival.Ask<EventRecommendPlayer.Result>(rival.World, new EventRecommendPlayer { name = "Otter" });
        player.Host.StepSeconds(8);
        Assert.All(Read(), static text => Assert.DoesNotMatch("[가-힣]", text));

        // The same account signs in again with another language. Nothing new is asked for, so
        // texts written before must now come out in Korean.
        player.SignIn(signedIn.snsID, "Korean");
        var texts = Read();
        Assert.All(texts, static text => Assert.Matches("[가-힣]", text));
        // The names of players inside the texts must survive the translation.
        Assert.Contains(texts, static text => text.Contains("Otter"));
        Assert.Contains(texts, static text => text.Contains("Heron"));

        // Gathers what the server has written in three places: the mails, the player's own
        // guestbook and the chat of the clan.
        List<string> Read() =>
            [
                .. player.Ask<GetNotices.Result>(player.World, new GetNotices()).mails.Select(static letter => letter.text),
                .. player
                    .Ask<GetGuestbook.Result>(player.World, new GetGuestbook { playerID = signedIn.player!.id })
                    .guestbooks.Select(static entry => entry.text),
                .. player.Ask<JoinChat.Result>(player.World, new JoinChat { clanID = clan }).messages.Select(static line => line.text!),
            ];
    }

    [Fact]
    public void TheChatInTheLobbyFollowsTheLanguageAtOnce()
    {
        using var world = new SignInWorld(withLobby: true, hasSocialBots: true);
        world.SignUp("Otter");
        world.Tap();
        world.Host.StepUntil(() => Said().Any(), "a bot said something", 80);
        // No hiragana before the change, otherwise the wait below would be over without any
        // translation.
        Assert.DoesNotMatch("[ぁ-ん]", Said().Last());
        GameManager.Get().SetLanguage("Japanese");
        // No new sign-in takes place, and the lines already shown have to change too, not only
        // those to come.
        world.Host.StepUntil(() => Said().All(static line => Regex.IsMatch(line, "[ぁ-ん]")), "it was said in Japanese", 5);

        // A spoken line has its speaker in front, as in "name: text". The colon with a space sorts
        // out the other texts in the panel.
        static IEnumerable<string> Said() =>
            Panel_LobbyChat
                .instance!.scrollRect.GameObject.GetComponentsInChildren<Text>()
                .Select(static line => line.Text)
                .Where(static line => line.Contains(": "));
    }

    [Fact]
    public void WhatPlayersHaveWithEachOtherIsKept()
    {
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = SignUp(world, out var signedIn);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];
        var chat = player.Ask<JoinChat.Result>(player.World, new JoinChat { targetID = friend.id }).chat!;
        player.Ask<WriteChat.Result>(player.World, new WriteChat { chatID = chat.id, text = "See you tomorrow" });
        player.Ask<CreateClan.Result>(player.World, new CreateClan { name = "Ponders" });

        world.RestartServer();
        player.SignIn(signedIn.snsID);
        // The two are the friends a newcomer gets, so the restart must neither lose them nor add
        // them a second time.
        Assert.Equal(2, player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends.Count);
        // No time passes between the line and the restart, so the last message is still the
        // player's and not a bot's answer.
        Assert.Equal("See you tomorrow", player.Ask<ListChat.Result>(player.World, new ListChat()).chats.Single().lastMessage);
        Assert.Equal("Ponders", player.Ask<GetClan.Result>(player.World, new GetClan()).clan!.name);
    }

    [Fact]
    public void AnAnswerInAGuestbookIsKept()
    {
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = SignUp(world, out var signedIn);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0].id;
        var note = new TGuestbook
        {
            player = new TPlayer { id = friend },
            text = "Good bread!",
        };
        player.Ask<PostGuestbook.Result>(player.World, new PostGuestbook { guestbook = note });
        // The bot has to answer before the restart, as this is about an answer that was saved.
        player.Host.StepSeconds(9);
        world.RestartServer();
        player.SignIn(signedIn.snsID);
        var book = player.Ask<GetGuestbook.Result>(player.World, new GetGuestbook { playerID = friend });
        Assert.NotNull(book.guestbooks[0].reply);
    }

    /// <summary>
    /// Turns a present save into an earlier one and lets the restarted server convert it. In the
    /// second case the save also has a chat and a clan under the present IDs, so the two must be
    /// brought together.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASaveWithTheBotsFormerIdsKeepsFriendsChatsAndClans(bool wasPlayedOnSince)
    {
        // The ID Bao must have once the save is converted, and the first of the five numbers that
        // are swapped below.
        const long bao = 99_000;
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = world.Join();
        var signedIn = player.SignIn();
        var me = player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" }).player!.id;
        player.EnterEdge(signedIn);
        Write("Before");

        // The change is handed to the restart, so that the server that comes up reads the altered
        // save.
        world.RestartServer(() =>
            EditSocialStore(json =>
            {
                // Puts the former IDs back: 99000 becomes -9, and the others the negative of their
                // last digit plus one, so 99001 turns into -2 and 99004 into -5. The word
                // boundaries keep longer numbers untouched.
                var society = JsonNode.Parse(
                    Regex.Replace(json, @"\b9900([0-4])\b", id => id.Value == "99000" ? "-9" : $"-{id.Value[^1] - '0' + 1}")
                )!;
                // Added after the replacement, so these entries keep 99000. Bao then occurs under
                // both numbers: in the chat with "Before" as -9, in the chat with "Since" as
                // 99000.
                if (wasPlayedOnSince)
                {
                    society["Clans"]!
                        .AsArray()
                        .Add(JsonNode.Parse($$"""{"ID":900,"Name":"Ponders","Members":[{"ID":{{me}},"Role":1000},{"ID":{{bao}}}]}"""));
                    society["Chats"]!
                        .AsArray()
                        .Add(
                            JsonNode.Parse(
                                $$"""{"ID":901,"Owner":{{bao}},"Other":{{me}},"Lines":[{"ID":1,"SenderID":{{me}},"Sender":"Otter","Text":"Since"}]}"""
                            )
                        );
                }
                return society.ToJsonString();
            })
        );
        player.SignIn(signedIn.snsID);

        // Both friends must come back under their present IDs, in the same order.
        Assert.Equal([bao, bao + 1], player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends.Select(friend => friend.id));
        var lines = player.Ask<JoinChat.Result>(player.World, new JoinChat { targetID = bao }).messages;
        // Two saved chats with the same bot have to become one, with the earlier line first.
        Assert.Equal(wasPlayedOnSince ? ["Before", "Since"] : ["Before"], lines.Select(line => line.text));
        // The writer of an entry in a guestbook has to be converted too.
        Assert.Equal(bao, player.Ask<GetGuestbook.Result>(player.World, new GetGuestbook { playerID = me }).guestbooks.Single().player!.id);
        var clans = player.Ask<SearchClans.Result>(player.World, new SearchClans()).clans;
        // Bao leads the Tofu Club and was put into the Ponders as well. The membership in the Tofu
        // Club wins, with its two players.
        Assert.Equal(("Tofu Club", "Bao", 2), (clans[0].name, clans[0].masterPlayerName, clans[0].players));
        // So the Ponders are left with their founder alone. Every other clan, too, must have one
        // player and a master with a name.
        Assert.All(clans.Skip(1), clan => Assert.Equal((1, true), (clan.players, clan.masterPlayerName != "")));

        void Write(string text)
        {
            var chat = player.Ask<JoinChat.Result>(player.World, new JoinChat { targetID = bao }).chat!;
            player.Ask<WriteChat.Result>(player.World, new WriteChat { chatID = chat.id, text = text });
        }

        void EditSocialStore(Func<string, string> edit)
        {
            // The database is closed before the version is set, since both work on the same
            // folder. Assert.Fail is given as its way to report, so a problem with the file ends
            // the test.
            using (var database = new Database(folder.Folder, Assert.Fail))
            {
                var society = Encoding.UTF8.GetString(database.Read().Records["society.json"]);
                database.Write(new Dictionary<string, byte[]?> { ["society.json"] = Encoding.UTF8.GetBytes(edit(society)) });
            }
            // Marks the save as one of version 2, so that the server treats it as earlier and
            // converts it.
            FormerSavesTests.SetVersion(folder.Folder, 2);
        }
    }

    /// <summary>
    /// Brings a new player as far as most tests here need: signed in, named Otter and connected to
    /// the edge server, which takes the result of the sign-in. That result is handed out because a
    /// sign-in after a restart needs its snsID.
    /// </summary>
    private static TestPlayer SignUp(TestWorld world, out LoginResult signedIn)
    {
        var player = world.Join();
        signedIn = player.SignIn();
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.EnterEdge(signedIn);
        return player;
    }
}
