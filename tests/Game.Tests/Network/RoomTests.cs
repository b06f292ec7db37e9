/*
 * Checks who gets into which room, what the room list shows and when rooms and places in them
 * vanish. Enter signs a new client in at the world server and then at the edge server, and returns
 * it as a Visitor; Create, Join and List then send one request each over the edge connection and
 * wait for its answer. A player is in one room at a time, so joining another also leaves the
 * first. ReadMaps loads the client's own game data, against which the last tests compare the
 * server's choice of maps.
 */
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Network;

/// <summary>The rooms of the local server, packet by packet.</summary>
public sealed class RoomTests
{
    private const int Infection = RoomMode.ZOMBIE_INFECTION,
        Story = RoomMode.STORY1;

    [Fact]
    public void OnlyWhoFitsInComesIn()
    {
        using var world = new TestWorld();
        // ToArray matters: the query is lazy, and each further pass over it would sign in six more
        // players.
        var players = Enumerable.Range(0, 6).Select(_ => Enter(world)).ToArray();
        var secret = Create(
            players[0],
            new CreateRoom
            {
                name = " Pigeons ",
                mode = Story,
                secret = " coo ",
            }
        );
        // Name and secret are trimmed, and a level limit that was not given becomes 1.
        Assert.Equal(("Pigeons", "coo", players[0].ID, 1), (secret.name, secret.secret, secret.masterPlayerID, secret.levelLimit));
        var strict = Create(
            players[1],
            new CreateRoom
            {
                name = "Old hands",
                mode = Story,
                levelLimit = 5,
            }
        );

        Assert.Equal(StatusCode.WRONG_PASSWORD, Join(players[2], secret.id).status);
        // Case counts in a secret, while spaces around it do not, as the "coo " below shows.
        Assert.Equal(StatusCode.WRONG_PASSWORD, Join(players[2], secret.id, "Coo").status);
        Assert.Equal(StatusCode.LOW_LEVEL, Join(players[2], strict.id).status);
        // Players 2, 3 and 4 join the creator, which makes four, the most that the room holds. The
        // next one is refused even with the right secret.
        for (var i = 2; i < 5; i++)
            Assert.Equal(0, Join(players[i], secret.id, "coo ").status);
        var full = Join(players[5], secret.id, "coo");
        Assert.Equal((StatusCode.ROOM_FULL, null), (full.status, full.room));
        Assert.NotEqual("", full.message);

        var stubs = List(players[5]);
        Assert.Equal(
            [(secret.id, true, 4, 4), (strict.id, false, 1, 4)],
            stubs.Select(room => (room.id, room.hasSecret, room.players, room.maxPlayers))
        );

        // The creator was alone in there, so the room goes with them.
        players[1].Leave();
        Assert.Equal(StatusCode.NOT_EXIST_ROOM, Join(players[5], strict.id).status);
    }

    [Fact]
    public void BotsAreAsExperiencedAsTheRoomAsks()
    {
        using var world = new TestWorld();
        var player = Enter(world);
        Create(
            player,
            new CreateRoom
            {
                name = "Old hands",
                mode = Infection,
                levelLimit = 30,
            }
        );
        player.Client.Edge.SendPacket(new StartGame());
        // Waits for a first bot, since Assert.All below would also pass on an empty list.
        player.Client.Await<PlayerJoined>();
        var joined = player.Client.Packets.Where(static packet => packet.type == Packet.Type.PlayerJoined);
        Assert.All(joined, static packet => Assert.InRange(packet.Get<PlayerJoined>()!.player!.@public!.level, 30, 99));
    }

    [Fact]
    public void AnyRoomIsTheFullestOpenOneOrANewOne()
    {
        using var world = new TestWorld();
        var players = Enumerable.Range(0, 5).Select(_ => Enter(world)).ToArray();
        var lonely = Create(players[0], new CreateRoom { name = "Lonely", mode = Infection });
        var lively = Create(players[1], new CreateRoom { name = "Lively", mode = Infection });
        Join(players[2], lively.id);

        // A mode plus QUICK_JOIN_ROOM_ID asks for any room of that mode. Lively has two players
        // and Lonely one, so Lively is chosen.
        Assert.Equal(lively.id, Join(players[3], Infection + Constants.QUICK_JOIN_ROOM_ID).room!.id);
        // No room of this mode is open, so one is made, with the player who asked as its master.
        var own = Join(players[4], RoomMode.JUMP + Constants.QUICK_JOIN_ROOM_ID).room!;
        Assert.Equal((RoomMode.JUMP, players[4].ID), (own.mode, own.masterPlayerID));
        Assert.True(Join(players[4], Constants.CLAN_ROOM_ID).status < 0);

        // Lonely had only this player, so it must disappear from the list once they are elsewhere.
        Join(players[0], lively.id); // and is no longer in the other one
        Assert.DoesNotContain(List(players[0]), room => room.id == lonely.id);
    }

    [Fact]
    public void EverybodyReadsOfASampleMapInTheirOwnLanguage()
    {
        using var world = new TestWorld();
        var (host, guest) = (Enter(world), Enter(world, "Korean"));
        // Asked by the Korean guest, so map holds the Korean texts, with which the room made by
        // the English host is compared.
        var map = guest.Client.Ask<GetCustomMaps.Result>(guest.Client.World, new GetCustomMaps()).bests[0];
        var room = Create(
            host,
            new CreateRoom
            {
                name = "Tea",
                mode = RoomMode.CUSTOM,
                customMapID = map.id,
                playMode = true,
            }
        );
        var listed = Assert.Single(List(guest));
        Assert.Equal((map.name, map.desc), (listed.customMapName, listed.customMapDesc));
        Assert.Equal(map.name, Join(guest, room.id).room!.customMapName);
        // The host's answer describes the same map in English. Equal names would mean that one
        // language is sent to both.
        Assert.NotEqual(map.name, room.customMapName);
    }

    [Fact]
    public void APlaceWaitsForWhoLostTheConnection()
    {
        using var world = new TestWorld();
        var (host, guest) = (Enter(world), Enter(world));
        var room = Create(host, new CreateRoom { name = "Patience", mode = Infection });
        Join(guest, room.id);

        host.Client.Edge.Close();
        // After 20 seconds the place is still kept, after the 70 further down it is not; the limit
        // lies somewhere between.
        host.Client.Host.StepSeconds(20);
        host.Client.EnterEdge(host.SignedIn);
        // The answer to Create is a JoinRoom.Result as well. Without this, Await could find that
        // old one instead of the answer to JoinLastRoom.
        host.Client.Packets.Clear();
        using (host.Client.Host.Host.Enter())
            host.Client.Edge.SendPacket(new JoinLastRoom());
        Assert.Equal(room.id, host.Client.Await<JoinRoom.Result>().room!.id);

        host.Client.Edge.Close();
        host.Client.Host.StepSeconds(70);
        Assert.Equal(host.ID, guest.Client.Await<PlayerLeft>().playerID);
        // The guest is the only one left and becomes master, which the EditRoom below confirms: it
        // is accepted, and the new name is in the list.
        Assert.Equal(guest.ID, guest.Client.Await<RoomUpdated>().room!.masterPlayerID);
        Assert.Equal(0, guest.Client.Ask<EditRoom.Result>(guest.Client.Edge, new EditRoom { name = "Mine now" }).status);
        Assert.Equal("Mine now", Assert.Single(List(guest)).name);
    }

    [Fact]
    public void ThereIsAlwaysSomebodyToPlayWith()
    {
        using var world = new TestWorld(botRooms: 9);
        var player = Enter(world);
        // Collects the ids over half an hour. At most 12 rooms exist at a time, so more than 20
        // ids prove that old ones close and new ones open.
        var seen = new HashSet<long>();
        for (var minute = 0; minute < 30; minute++)
        {
            // The list is read before time is stepped, so the rooms have to be there from the
            // first moment.
            var rooms = List(player);
            Assert.InRange(rooms.Count, 10, 12);
            Assert.All(rooms, room => Assert.InRange(room.players, 1, room.maxPlayers));
            Assert.Equal(3, rooms.Count(room => room.mode == RoomMode.TOWN));
            Assert.Distinct(rooms.Select(room => room.name)); // each is called after its host
            seen.UnionWith(rooms.Select(room => room.id));
            player.Client.Host.StepSeconds(60);
        }
        Assert.True(seen.Count > 20, $"Only {seen.Count} rooms in half an hour.");
    }

    [Fact]
    public void ATownHasAsManyPeopleAsTheListSays()
    {
        using var world = new TestWorld(botRooms: 1);
        var player = Enter(world);
        // The list is fetched once, before any town is joined, so town.players is the number
        // without the visitor.
        foreach (var town in List(player).Where(static room => room.mode == RoomMode.TOWN))
        {
            Join(player, town.id);
            // With 5 people listed, 5 to 7 may be there afterwards: the visitor adds one, and the
            // bots may change it by one either way.
            Assert.InRange(List(player).Single(room => room.id == town.id).players, town.players, town.players + 2); // bots come and go
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("bun")]
    public void NoStrangersAreInALockedTown(string secret)
    {
        using var world = new TestWorld();
        var host = Enter(world);
        var town = Create(
            host,
            new CreateRoom
            {
                name = "Melons",
                mode = RoomMode.TOWN,
                secret = secret,
            }
        );
        // Behind a secret the host is alone. An empty secret locks nothing, so there have to be
        // others besides the host.
        Assert.Equal(secret != "", List(host).Single(room => room.id == town.id).players == 1);
    }

    /// <summary>With company a pause would stop only the own screen.</summary>
    [Fact]
    public void AStageIsPlayedAlone()
    {
        using var world = new TestWorld();
        var first = Join(Enter(world), RoomMode.PVE_01_1 + Constants.QUICK_JOIN_ROOM_ID).room!;
        var second = Enter(world);
        // Even one player fills a stage: neither its id nor the quick join below may lead a second
        // player into it.
        Assert.Equal(StatusCode.ROOM_FULL, Join(second, first.id).status);
        Assert.NotEqual(first.id, Join(second, RoomMode.PVE_01_1 + Constants.QUICK_JOIN_ROOM_ID).room!.id);
    }

    /// <summary>The lists of modes and their maps belong to the client, the rooms to the server: they have to agree.</summary>
    [Fact]
    public void EveryModeThatPlayersCanPickHasRooms()
    {
        var maps = ReadMaps();
        using var world = new TestWorld();
        // Each mode's room must be on one of the maps that the client lists for that mode.
        foreach (var (mode, known) in maps) // one player's stamina would not last
            Assert.Contains(Create(Enter(world), new CreateRoom { name = "Test", mode = mode }).mapID, known);
    }

    [Fact]
    public void ARoomIsOnTheMapThatItsCreatorWasTold()
    {
        var maps = ReadMaps()[RoomMode.ZOMBIE_INFECTION];
        using var world = new TestWorld();
        // As many rooms as the mode has maps, so a server that went through the maps in turn would
        // be noticed. The query is lazy: the rooms are made while Assert.All walks through it.
        var created = Enumerable
            .Range(0, maps.Length)
            .Select(_ => Create(Enter(world), new CreateRoom { name = "Test", mode = RoomMode.ZOMBIE_INFECTION }).mapID);
        Assert.All(created, map => Assert.Equal(maps[0], map));
    }

    /// <summary>The maps of each mode that a player can choose, as the client knows them.</summary>
    private static Dictionary<int, int[]> ReadMaps()
    {
        using var game = new GameWorld();
        ResourceManager.Get().Reload();
        string[] lists = ["MainModes", "PVEModes", "PVEHardModes", "StoryModes"];
        // Distinct is needed because ToDictionary throws if a mode stands in two lists. CUSTOM is
        // left out, as its rooms name a customMapID instead. The dictionary is complete before the
        // game world is disposed on return.
        return lists
            .SelectMany(list => GameData.Get().GetIntArray(list)!)
            .Distinct()
            .Where(mode => mode != RoomMode.CUSTOM)
            .ToDictionary(mode => mode, mode => GameData.Get().GetIntArray($"Mode_{mode}_Maps")!);
    }

    /// <summary>
    /// The order is fixed: the edge server wants the LoginResult that the world server gave. The
    /// player stays a guest who has chosen no name, which is enough for rooms.
    /// </summary>
    private static Visitor Enter(TestWorld world, string language = "English")
    {
        var client = world.Join();
        var signedIn = client.SignIn(language: language);
        client.EnterEdge(signedIn);
        return new Visitor(client, signedIn);
    }

    /// <summary>
    /// Creating also puts the player into the room and is answered like a join. A refusal would
    /// give null here, so use this only where the room must come about.
    /// </summary>
    private static TRoom Create(Visitor player, CreateRoom request) =>
        player.Client.Ask<JoinRoom.Result>(player.Client.Edge, request).room!;

    /// <summary>
    /// The id is a room's own or a mode plus QUICK_JOIN_ROOM_ID. The whole answer is returned,
    /// because on a refusal the status counts and there may be no room.
    /// </summary>
    private static JoinRoom.Result Join(Visitor player, long id, string secret = "") =>
        player.Client.Ask<JoinRoom.Result>(player.Client.Edge, new JoinRoom { id = id, secret = secret });

    private static List<TRoomStub> List(Visitor player) => player.Client.Ask<GetRooms.Result>(player.Client.Edge, new GetRooms()).rooms;

    private sealed record Visitor(TestPlayer Client, LoginResult SignedIn)
    {
        public long ID => SignedIn.player!.id;

        /// <summary>
        /// Waits for the answer, so the server has handled the leaving before the test goes on.
        /// </summary>
        public void Leave() => Client.Ask<LeaveRoomResult>(Client.Edge, new LeaveRoom());
    }
}
