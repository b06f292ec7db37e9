/*
 * Checks the server's rules for connections, rooms, bots and prices, with a TestWorld of its own
 * in each test that needs a server. A player signs in on the World connection and then enters the
 * Edge connection, over which the room messages go. Ask sends a message and gives back the answer,
 * while pushed messages gather in player.Packets, where some tests count them. Bots and pings act
 * as the host is stepped, so the number of seconds is part of each test. The price tests at the
 * end need no connection.
 */
using System.Runtime.CompilerServices;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer;
using network;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class ServerBasicsTests
{
    /// <summary>Texts are looked up when their class is first used, which a rare refusal may be late.</summary>
    [Fact]
    public void EveryTextThatTheServerNamesExists()
    {
        // Running a class's static constructor now brings its text lookups forward, so a missing
        // text throws here and not in a rare refusal.
        foreach (var type in typeof(Server).Assembly.GetTypes())
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
    }

    [Fact]
    public void AMessageWithoutAHandlerFailsTheTest()
    {
        using var world = new TestWorld();
        var player = world.Join();
        player.SignIn();
        // An Alert goes from the server to the player, so no handler expects one. The server's
        // failure must come out of Ask, or a test with a forgotten handler would just wait for an
        // answer.
        var failure = Assert.ThrowsAny<Exception>(() => player.Ask<Alert>(player.World, new Alert { text = "the wrong way" }));
        Assert.Contains("Nobody answers", failure.Message);
    }

    /// <summary>A line can go dead without a word; what is left of a player there must not stay for ever.</summary>
    [Fact]
    public void AClientThatAnswersNoPingIsLetGo()
    {
        using var world = new TestWorld();
        var player = world.Join();
        player.SignIn();
        // A bare peer that connects beside the player and never replies. It must survive 12
        // seconds and be gone after 22, while the player, whose client does reply, stays
        // connected.
        var mute = new Peer();
        world.Network.Connect("server", TestWorld.WorldPort, mute);
        player.Host.StepSeconds(12);
        Assert.False(mute.IsClosed);
        player.Host.StepSeconds(10);
        Assert.True(mute.IsClosed && player.World.connected);
    }

    /// <summary>
    /// The messages that the test below sends over the edge with a callback, though none of them
    /// may carry a request id.
    /// </summary>
    public static TheoryData<Message> OneWayMessages =>
        [new JoinRoom(), new CreateRoom(), new GetRooms(), new LoginEdge(), new WriteChat(), new LockCashItem()];

    [Theory, MemberData(nameof(OneWayMessages))]
    public void ARequestIdWhereNoneBelongsFailsTheTest(Message message)
    {
        using var world = new TestWorld();
        var player = world.Join();
        player.Edge.Connect("server", TestWorld.EdgePort);
        world.StepUntil(() => player.Edge.connected, "the edge server was there");
        player.Edge.SendPacket(message, _ => { });
        // The complaint arises when the server reads the packet, so the exception comes out of the
        // step and not out of SendPacket.
        Assert.Contains("request id", Assert.ThrowsAny<Exception>(() => player.Host.StepSeconds(1)).Message);
    }

    [Fact]
    public void TheSignInIsAnsweredByPushesAndRoomsKnowOnlyWhatTheEdgeLoginRead()
    {
        using var world = new TestWorld();
        var player = world.Join();
        var account = player.SignIn();
        // The sign-in's answer is found among the pushed packets, exactly once and with its data.
        Assert.NotNull(player.Packets.Single(packet => packet.type == Packet.Type.LoginResult).data);
        player.EnterEdge(account);
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        // The sign-up came after EnterEdge, so the edge still has the empty name that it read
        // then. Only the next LoginEdge brings "Otter" into new rooms.
        Assert.Equal("", NameInANewRoom());

        player.Edge.SendPacket(new LoginEdge { snsID = account.snsID }, _ => { });
        Assert.Equal("Otter", NameInANewRoom());
        // An id of 0 marks a packet that answers no request, and this holds for everything in the
        // list.
        Assert.All(player.Packets, packet => Assert.Equal(0ul, packet.id));

        // Creates another room on each call and reads the player's own entry in the answer, since
        // the name is taken over when a room is entered.
        string NameInANewRoom() =>
            player
                .Ask<JoinRoom.Result>(player.Edge, new CreateRoom { name = "Melons", mode = RoomMode.ZOMBIE_INFECTION })
                .me!.@public!.name;
    }

    /// <summary>The form takes a while, and whoever it is about need not wait for it.</summary>
    [Fact]
    public void WhoHasLeftTheRoomCanBeReported()
    {
        using var world = new TestWorld();
        var (otter, heron) = (world.Join(), world.Join());
        otter.SignIn();
        var id = heron.SignIn().player!.id;
        heron.Ask<Signup.Result>(heron.World, new Signup { name = "Heron" });
        // Heron has not been in any room with Otter: the id of an existing account is enough. The
        // next id belongs to nobody and gives a negative status.
        Assert.True(Report(id) >= 0);
        Assert.True(Report(id + 1) < 0, "there is nobody with that id");

        int Report(long id) => otter.Ask<ReportPlayer.Result>(otter.World, new ReportPlayer { id = id, text = "Rude" }).status;
    }

    [Fact]
    public void TheSameSeedGivesTheSameRun()
    {
        // Two worlds are built one after the other and must agree on the account's id and on name,
        // mode and players of each room, in the same order. Chance that does not come from the
        // seed, such as the real time or an unordered listing, would show up here.
        Assert.Equal(Run(), Run());

        static string Run()
        {
            using var world = new TestWorld(botRooms: 9);
            var player = world.Join();
            var account = player.SignIn();
            player.EnterEdge(account);
            var rooms = player.Ask<GetRooms.Result>(player.Edge, new GetRooms()).rooms;
            Assert.NotEmpty(rooms);
            return account.player!.id + string.Concat(rooms.Select(room => $"{room.name} {room.mode} {room.players}"));
        }
    }

    [Fact]
    public void BotsNameTheirRoomsInTheReadersLanguageAndLeaveSpaceInTheTowns()
    {
        using var world = new TestWorld(botRooms: 9);
        var player = world.Join();
        var account = player.SignIn();
        player.EnterEdge(account);
        // The player has changed the language in the options since.
        player.Ask<LoginEdge.Result>(player.Edge, new LoginEdge { snsID = account.snsID, language = "Korean" });
        // The rooms existed before the language changed, so their names must be made for whoever
        // asks, not stored when the room is created.
        var rooms = player.Ask<GetRooms.Result>(player.Edge, new GetRooms()).rooms;
        Assert.All(rooms, room => Assert.Matches(@"\p{IsHangulSyllables}", room.name));

        var towns = rooms.FindAll(room => room.mode == RoomMode.TOWN);
        // At least one bot is there, and at most half the places are taken, rounded down: 3 of 7.
        Assert.All(towns, town => Assert.InRange(town.players, 1, town.maxPlayers / 2));
        // The name inside the room must be the one that the list showed, in the same language.
        Assert.Equal(towns[0].name, player.Ask<JoinRoom.Result>(player.Edge, new JoinRoom { id = towns[0].id }).room!.name);
    }

    [Fact]
    public void TheTownsStayOpenAfterAVisitAndNobodyOwnsThem()
    {
        using var world = new TestWorld(botRooms: 1);
        var player = world.Join();
        player.EnterEdge(player.SignIn());
        var towns = ListTowns();
        // Visits each town and then the first one again, which shows that a town can still be
        // entered after the player has left it.
        foreach (var town in (long[])[.. towns, towns[0]])
        {
            player.Ask<JoinRoom.Result>(player.Edge, new JoinRoom { id = town });
            player.Host.StepSeconds(60); // bots come and go
            player.Ask<LeaveRoomResult>(player.Edge, new LeaveRoom());
        }
        player.Host.StepSeconds(1);
        Assert.Equal(3, towns.Count);
        // The ids are compared, not just the count, so a town that was closed and replaced by a
        // new one would be noticed.
        Assert.Equal(towns, ListTowns());
        // A masterPlayerID of 0 stands for no owner. It must hold in each update that the player
        // received, also while being the only human there.
        Assert.All(player.Packets.FindAll(static packet => packet.type == Packet.Type.RoomUpdated), packet =>
            Assert.Equal(0, packet.Get<RoomUpdated>()!.room!.masterPlayerID)
        );

        List<long> ListTowns() =>
            player
                .Ask<GetRooms.Result>(player.Edge, new GetRooms())
                .rooms.FindAll(static room => room.mode == RoomMode.TOWN)
                .ConvertAll(static room => room.id);
    }

    [Fact]
    public void AnInvitedBotBringsNoStrangersIntoALockedRoom()
    {
        using var world = new TestWorld(botRooms: 1, hasSocialBots: true);
        var player = world.Join();
        player.EnterEdge(player.SignIn());
        var create = new CreateRoom
        {
            name = "Pond",
            secret = "coo",
            mode = RoomMode.ZOMBIE_INFECTION,
        };
        var id = player.Ask<JoinRoom.Result>(player.Edge, create).room!.id;
        // With social bots switched on, the new account has friends from the start, and the first
        // of them is such a bot.
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];
        player.Ask<InviteFriend.Result>(player.World, new InviteFriend { playerID = friend.id });

        player.Host.StepSeconds(90);
        // The player and the invited friend make two. Ninety seconds would be enough for strangers
        // to fill an open room.
        Assert.Equal(2, player.Ask<GetRooms.Result>(player.Edge, new GetRooms()).rooms.Single(room => room.id == id).players);
    }

    /// <summary>The host would wait for a friend whom the room does not let in.</summary>
    [Fact]
    public void TheHostReadsThatAFriendsLevelIsTooLow()
    {
        using var world = new TestWorld(botRooms: 1, hasSocialBots: true);
        var player = world.Join();
        player.EnterEdge(player.SignIn());
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];
        // A limit equal to the friend's level lets the friend in, and one above it does not. Each
        // turn creates a new room, because the limit is set on creation.
        foreach (var (above, expected) in (ReadOnlySpan<(int, int)>)[(0, StatusCode.SUCCESS), (1, StatusCode.LOW_LEVEL)])
        {
            var create = new CreateRoom
            {
                name = "Pond",
                mode = RoomMode.ZOMBIE_INFECTION,
                levelLimit = friend.@public!.level + above,
            };
            player.Ask<JoinRoom.Result>(player.Edge, create);
            Assert.Equal(expected, player.Ask<InviteFriend.Result>(player.World, new InviteFriend { playerID = friend.id }).status);
        }
    }

    /// <summary>Strangers fill a room within seconds, and the friend would find no place there.</summary>
    [Fact]
    public void AStrangerGivesWayToAnInvitedFriendAndNobodyIsInvitedToAPlaceForOne()
    {
        using var world = new TestWorld(botRooms: 1, hasSocialBots: true);
        var player = world.Join();
        player.EnterEdge(player.SignIn());
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];
        var invitation = new InviteFriend { playerID = friend.id };

        var id = player.Ask<JoinRoom.Result>(player.Edge, new CreateRoom { name = "Pond", mode = RoomMode.STORY1 }).room!.id;
        // Three others and the player fill the four places, although the list shows only three as
        // taken.
        player.Host.StepUntil(() => CountOthers() == 3, "the room was full", 90);
        var listed = player.Ask<GetRooms.Result>(player.Edge, new GetRooms()).rooms.Single(room => room.id == id);
        Assert.Equal((3, 4), (listed.players, listed.maxPlayers)); // others read that there is a place
        player.Ask<InviteFriend.Result>(player.World, invitation);
        player.Host.StepUntil(
            () => player.Packets.Exists(packet => packet.Opened is PlayerJoined { player: { } guest } && guest.id == friend.id),
            "the friend had come"
        );
        // Still three others, now including the friend, so a stranger must have left to make the
        // place.
        Assert.Equal(3, CountOthers());

        player.Ask<JoinRoom.Result>(player.Edge, new CreateRoom { name = "Lesson", mode = RoomMode.TUTORIAL });
        // A tutorial holds only its host, so even a friend who was let in before is refused as
        // ROOM_FULL.
        Assert.Equal(StatusCode.ROOM_FULL, player.Ask<InviteFriend.Result>(player.World, invitation).status);

        // Joins minus departures over all packets so far. This is right only while the player
        // stays in the first room, so it is not used after the second one is created.
        int CountOthers() =>
            player.Packets.Count(static packet => packet.Opened is PlayerJoined)
            - player.Packets.Count(static packet => packet.Opened is PlayerLeft);
    }

    /// <summary>
    /// A price in souls above zero wins, whatever the gold price is. With souls at 0, gold above
    /// zero counts, and with neither the item is free: 0 souls. Two negative prices mean that it
    /// cannot be bought, and Of gives null.
    /// </summary>
    [Theory]
    [InlineData(300, 50, CurrencyType.RED_SOUL, 50), InlineData(0, 50, CurrencyType.RED_SOUL, 50)]
    [InlineData(300, 0, CurrencyType.GOLD, 300), InlineData(-1, 0, CurrencyType.RED_SOUL, 0), InlineData(-1, -1, null, null)]
    public void APurchaseCostsWhatItsDialogNames(int gold, int souls, CurrencyType? currency, int? amount)
    {
        var price = ItemPrice.Of(gold, souls);
        Assert.Equal((currency, amount), (price?.Currency, price?.Amount));
    }

    /// <summary>Shelves name gold first and the purchase dialog souls, so such a row would show two prices.</summary>
    [Fact]
    public void NoRowHasBothPrices()
    {
        using var game = new GameWorld();
        ResourceManager.Get().Reload();
        // ItemPrice.Of would pass over the gold price of such a row. A price of zero or below does
        // not count as one here.
        Assert.DoesNotContain(ResourceManager.Get().items.Values, row => row is { price: > 0, cashPrice: > 0 });
    }
}
