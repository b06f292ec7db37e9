/*
 * Runs custom maps against a test server and checks who may build, play, publish and delete them,
 * and what outlasts a restart. Each test gets its own folder, its own world and a maker who has
 * already signed in as MAKER and entered the edge. Questions about maps go over a player's World
 * connection, while rooms and blocks go over Edge. Opens and QuickJoins ask for a room and tell
 * whether the player was let in, Put changes a block in the room where the maker is building, and
 * MapOf reads the blocks that a player was last sent. After Restart the maker is only signed in,
 * so a test that opens rooms afterwards must call EnterEdge first.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class CustomMapStoreTests : IDisposable
{
    private readonly TestContent _data = new();
    private readonly TestWorld _world;
    private readonly TestPlayer _maker;

    public CustomMapStoreTests()
    {
        _world = new TestWorld(_data.Folder);
        _maker = _world.Join();
        // EnterEdge takes what the sign-in returned, so the maker has to sign in first.
        _maker.EnterEdge(_maker.SignIn("MAKER"));
    }

    public void Dispose()
    {
        // The world works in the folder of _data, so it has to end before that folder's owner is
        // disposed.
        _world.Dispose();
        _data.Dispose();
    }

    [Fact]
    public void OnlyItsMakerBuildsAMapAndOthersPlayItOnceItIsPublished()
    {
        var id = Create();
        var other = _world.Join();
        other.EnterEdge(other.SignIn());
        Assert.Equal((true, true), (Opens(_maker, id, playMode: false), Opens(_maker, id, playMode: true)));
        // Until it is published, a stranger can neither build on the map, nor play it in a room of
        // their own, nor reach it by a quick join.
        Assert.Equal((false, false, false), (Opens(other, id, playMode: false), Opens(other, id, playMode: true), QuickJoins(other, id)));

        _maker.Ask<PublishCustomMap.Result>(_maker.World, new PublishCustomMap { id = id });
        // Publishing opens the map for playing only: the first value stays false.
        Assert.Equal((false, true, true), (Opens(other, id, playMode: false), Opens(other, id, playMode: true), QuickJoins(other, id)));
    }

    [Fact]
    public void AMapWithoutItsGoalIsNeitherPublishedNorPlayed()
    {
        const int Size = 16;
        var map = new CreateCustomMap
        {
            name = "No Way Out",
            mode = RoomMode.ESCAPE_EASY,
            size = Size,
        };
        var id = _maker.Ask<CreateCustomMap.Result>(_maker.World, map).mapID;
        // The maker has to be in a building room before Put, which changes the room that the maker
        // is in.
        Assert.True(Opens(_maker, id, playMode: false));
        // With a Size of 16 this is the block at (8, 2, 4), and tile 0 clears it. The map was
        // complete until then, so the refusals below come from this one change.
        Put(Size / 2, 2, Size / 4, tile: 0);
        Assert.True(_maker.Ask<PublishCustomMap.Result>(_maker.World, new PublishCustomMap { id = id }).status < 0);
        Assert.DoesNotContain(List().latests, listed => listed.id == id);
        Assert.Equal((false, false), (Opens(_maker, id, playMode: true), QuickJoins(_maker, id)));
        // Building is still allowed, or the maker could not put the goal back.
        Assert.True(Opens(_maker, id, playMode: false));
    }

    [Fact]
    public void EverySampleCanBePlayedButNotRebuilt()
    {
        var lists = List();
        var samples = lists.bests.Concat(lists.latests).ToList();
        // Assert.All passes on an empty list, so this line keeps the test from succeeding without
        // any sample.
        Assert.NotEmpty(samples);
        // The two lists were joined, so this also shows that no map stands in both.
        Assert.Distinct(samples.Select(map => map.id));
        Assert.All(samples, map => Assert.Equal((true, false), (QuickJoins(_maker, map.id), Opens(_maker, map.id, playMode: false))));
    }

    [Fact]
    public void ARoomThatAQuickJoinOpensIsCalledLikeItsMap()
    {
        var map = List().bests[0];
        // The id is made of a mode and the quick-join number instead of an existing room's id, and
        // customMapID says which map is wanted.
        var request = new JoinRoom { id = RoomMode.CUSTOM + Constants.QUICK_JOIN_ROOM_ID, customMapID = map.id };
        Assert.Equal(map.name, _maker.Ask<JoinRoom.Result>(_maker.Edge, request).room?.name);
    }

    [Fact]
    public void HowOftenAMapWasPlayedOutlastsARestart()
    {
        var map = List().bests[0];
        Assert.True(QuickJoins(_maker, map.id));
        Restart(() => { });
        // The old count comes from the list fetched before the round. The comparison relies on the
        // same map still being first in bests.
        Assert.Equal(map.playCount + 1, List().bests[0].playCount);
    }

    [Fact]
    public void AMakerAlsoLikesAMapThatNobodyElseSees()
    {
        var id = Create();
        // Two likes tell the possible outcomes apart: counting each packet would give 2, and
        // taking the like back at the second would give 0.
        using (_maker.Host.Host.Enter())
            for (var i = 0; i < 2; i++)
                _maker.World.SendPacket(new LikeCustomMap { mapID = id });
        Assert.Equal(1, List().mines.Single().likeCount);
    }

    [Fact]
    public void TheIdOfADeletedMapIsNotGivenOutAgain()
    {
        var first = Delete(Create());
        // This map is made after the first was deleted, and the third only after a restart, so an
        // id may be reused neither at once nor by a server that has just read its saves.
        var second = Delete(Create());
        Restart(() => { });
        Assert.Distinct([first, second, Create()]);
    }

    [Fact]
    public void TheIdOfALostMapIsNotGivenOutAgain()
    {
        var id = Create();
        // With the copies gone and the database overwritten by plain text, the next server has
        // nothing to restore the map from. The id must differ from the lost one all the same.
        Restart(() =>
        {
            Directory.Delete(Path.Combine(_data.Folder, "Copies"), recursive: true);
            File.WriteAllText(Path.Combine(_data.Folder, "world.db"), "scribble");
        });
        Assert.Contains("start anew", _maker.Await<Alert>().text);
        Assert.Empty(List().mines);
        Assert.NotEqual(id, Create());
    }

    [Fact]
    public void EachBlockIsThereAfterTheNextRestart()
    {
        var id = Create();
        (int X, int Y, int Z)[] places = [(1, 3, 2), (5, 3, 9), (1, 7, 2), (1, 3, 2)];
        // The blocks get tiles 1, 2, 3 and 4, with a restart after each. The fourth place is the
        // first one again, so (1, 3, 2) goes from 1 to 4 and shows that a replaced block is kept
        // too.
        foreach (var (i, (x, y, z)) in places.Index())
        {
            Assert.True(Opens(_maker, id, playMode: false));
            Put(x, y, z, tile: 1 + (uint)i);
            Restart(() => { });
            // Restart only signs the maker in, and the next Opens needs the edge.
            _maker.EnterEdge(_maker.SignIn("MAKER"));
        }
        Assert.True(Opens(_maker, id, playMode: false));
        var map = MapOf(_maker);
        // The repeated fourth place is left out, which leaves 4, 2 and 3 in the order of the first
        // three places.
        Assert.Equal<uint>([4, 2, 3], places[..3].Select(place => map.tiles[map.IndexOf(place.X, place.Y, place.Z)].tileID));
    }

    [Fact]
    public void NoThingTakesThePlaceOfAnother()
    {
        Assert.True(Opens(_maker, Create(), playMode: false));
        using (_maker.Host.Host.Enter())
            foreach (var id in (uint[])[uint.MaxValue, 0, 0])
                _maker.Edge.SendPacket(new BuildObject { @object = new TFIeldObject { id = id } });
        _world.StepUntil(() => Built().Length == 3, "all stood there");
        Assert.Distinct(Built());

        // Reads the ids from the packets that come back to the maker, since those sent with the
        // requests need not be the ones in use.
        uint[] Built() =>
            [.. from packet in _maker.Packets where packet.type == Packet.Type.BuildObject select packet.Get<BuildObject>()!.@object!.id];
    }

    [Fact]
    public void ANoticeOnANewBlockIsNoLongerThanAnyOther()
    {
        Assert.True(Opens(_maker, Create(), playMode: false));
        // Tries both sides of the limit: a notice of exactly Limits.MapNotice characters is
        // accepted, and one character more is refused.
        foreach (var (length, isPut) in ((int, bool)[])[(Limits.MapNotice, true), (Limits.MapNotice + 1, false)])
        {
            var put = new PutMapTile
            {
                posX = 1,
                posY = 3,
                posZ = 2,
                tile = new TGameMapTile { tileID = 4, noticeText = new string('o', length) },
            };
            Assert.Equal(isPut, _maker.Ask<PutMapTile.Result>(_maker.Edge, put).status == 0);
        }
    }

    /// <summary>The largest takes 16 MB.</summary>
    [Fact]
    public void AMapLeavesTheMemoryWithItsLastBuilder()
    {
        var id = Create();
        Assert.True(Opens(_maker, id, playMode: false));
        Put(1, 3, 2, tile: 4);
        // Only tells whether the blocks are still in memory. An ordinary reference held here would
        // itself keep them from being collected.
        var blocks = PreparedServer.BlocksOf(_world.Server, id);
        _maker.Ask<LeaveRoomResult>(_maker.Edge, new LeaveRoom());
        // The server gets two seconds to let go of the map, because the collection below can only
        // free what nothing refers to any more.
        _maker.Host.StepSeconds(2);
        GC.Collect();
        Assert.False(blocks.IsAlive);

        Assert.True(Opens(_maker, id, playMode: false));
        var map = MapOf(_maker);
        // The block was put before the map left the memory, so finding it again shows that it was
        // saved first.
        Assert.Equal(4u, map.tiles[map.IndexOf(1, 3, 2)].tileID);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the maker's own lot
    public void GuestsBuildOnlyWhileTheMakerIsThere(bool hasMap)
    {
        // With the id 0 the room is opened on the maker's own lot, and the same rule must hold
        // there.
        var build = RoomOn(hasMap ? Create() : 0, playMode: false);
        var roomID = _maker.Ask<JoinRoom.Result>(_maker.Edge, build).room!.id;
        var friend = _world.Join();
        friend.EnterEdge(friend.SignIn());
        friend.Ask<Signup.Result>(friend.World, new Signup { name = "Otter" });
        Assert.True(IsLetIn(friend, new JoinRoom { id = roomID }));
        _maker.Ask<LeaveRoomResult>(_maker.Edge, new LeaveRoom());
        Assert.Equal("The map’s maker has left, so building is over for now.", friend.Await<Alert>().text);
        // The same request was granted above, so only the maker's absence can have changed the
        // answer.
        Assert.False(IsLetIn(friend, new JoinRoom { id = roomID }));
    }

    [Fact]
    public void ARoundIsPlayedOnTheBlocksThatItBeganWith()
    {
        var id = Create();
        _maker.Ask<PublishCustomMap.Result>(_maker.World, new PublishCustomMap { id = id });
        var (first, second) = (_world.Join(), _world.Join());
        foreach (var player in (TestPlayer[])[first, second])
            player.EnterEdge(player.SignIn());
        // The first player's room has to be open before the maker changes the block, or the room
        // would begin with the new one.
        Assert.True(QuickJoins(first, id));
        Assert.True(Opens(_maker, id, playMode: false));
        Put(1, 3, 2, tile: 4);

        Assert.True(QuickJoins(second, id));
        _world.StepUntil(() => BlockSeenBy(first) != null && BlockSeenBy(second) != null, "both saw the field");
        // The second player joined after the change and still gets the old blocks, because the
        // room hands out those of its current round.
        Assert.Equal((0u, 0u), (BlockSeenBy(first), BlockSeenBy(second)));

        using (first.Host.Host.Enter())
            first.Edge.SendPacket(new StartGame());
        _world.StepUntil(() => (BlockSeenBy(first), BlockSeenBy(second)) == (4u, 4u), "the next round had it");

        // Gives null until a WelcomeField has come, which MapOf cannot do without. The pattern
        // with var matches any value and only gives the map a name.
        static uint? BlockSeenBy(TestPlayer player) =>
            player.Packets.Exists(static packet => packet.type == Packet.Type.WelcomeField) && MapOf(player) is var map
                ? map.tiles[map.IndexOf(1, 3, 2)].tileID
                : null;
    }

    [Fact]
    public void NoRoundBeginsOnBlocksWithoutAStart()
    {
        var id = Create();
        _maker.Ask<PublishCustomMap.Result>(_maker.World, new PublishCustomMap { id = id });
        var guest = _world.Join();
        guest.EnterEdge(guest.SignIn());
        Assert.True(QuickJoins(guest, id));
        Assert.True(Opens(_maker, id, playMode: false));
        // Clears the start while the guest's room is already open. The room must then begin its
        // round on the blocks that it had before.
        Put(8, 2, 4, tile: 0);

        using (guest.Host.Host.Enter())
            guest.Edge.SendPacket(new StartGame());
        _world.StepUntil(() => StateSeenBy(guest) == RoomState.PLAYING, "the round had begun");
        var map = MapOf(guest);
        Assert.NotEqual(0u, map.tiles[map.IndexOf(8, 2, 4)].tileID);

        // Gives null until the first RoomUpdated has come, so StepUntil simply goes on waiting.
        static int? StateSeenBy(TestPlayer player) =>
            player.Packets.FindLast(static packet => packet.type == Packet.Type.RoomUpdated)?.Get<RoomUpdated>()?.room?.state;
    }

    [Theory]
    [InlineData(15, 12)]
    [InlineData(1, 5)]
    public void PlayersFaceTheGoalThatTheirMapHas(int x, int z)
    {
        var map = new CreateCustomMap
        {
            name = "Sock Run",
            mode = RoomMode.ESCAPE_EASY,
            size = 16,
        };
        var id = _maker.Ask<CreateCustomMap.Result>(_maker.World, map).mapID;
        Assert.True(Opens(_maker, id, playMode: false));
        // The goal moves from (8, 2, 4) to (x, 2, z), so a player who still faces the old place
        // fails the check below.
        Put(8, 2, 4, tile: 0);
        Put(x, 2, z, tile: 56);
        for (var round = 0; round < 20; round++) // chance chooses on which side of the flag they begin
        {
            Assert.True(Opens(_maker, id, playMode: true));
            var me = FieldOf(_maker).me!;
            // Points from the player to the middle of the goal's block, hence the 0.5. Height is
            // left out, as only the turn to the side matters.
            var way = Vector3.Normalize(new(x + 0.5f - me.posX, 0, z + 0.5f - me.posZ));
            // The dot product of two directions of length 1 is the cosine of the angle between
            // them: 0.7 allows about 45 degrees to either side, and 1.01 leaves room for rounding.
            Assert.InRange(Vector3.Dot(way, new(me.dirX, 0, me.dirZ)), 0.7f, 1.01f); // past the flag
        }
    }

    /// <summary>
    /// Works only while the maker is in a building room, and fails the test if the server refuses.
    /// Tile 0 clears the block.
    /// </summary>
    private void Put(int x, int y, int z, uint tile)
    {
        var put = new PutMapTile
        {
            posX = x,
            posY = y,
            posZ = z,
            tile = new TGameMapTile { tileID = tile },
        };
        Assert.Equal(0, _maker.Ask<PutMapTile.Result>(_maker.Edge, put).status);
    }

    /// <summary>As the player last got it.</summary>
    private static WelcomeField FieldOf(TestPlayer player) =>
        player.Packets.FindLast(static packet => packet.type == Packet.Type.WelcomeField)!.Get<WelcomeField>()!;

    /// <summary>
    /// The blocks travel as a serialized map compressed with zlib. They are as old as the last
    /// WelcomeField, so a test that wants to see later changes must enter a room again.
    /// </summary>
    private static TGameMap MapOf(TestPlayer player) => networkSerializer.Decode<TGameMap>(Zlib.Decompress(FieldOf(player).mapData!));

    private void Restart(Action meanwhile)
    {
        _world.RestartServer(meanwhile);
        _maker.SignIn("MAKER");
    }

    private GetCustomMaps.Result List() => _maker.Ask<GetCustomMaps.Result>(_maker.World, new GetCustomMaps());

    private long Create() => _maker.Ask<CreateCustomMap.Result>(_maker.World, new CreateCustomMap { name = "Sock Hill", size = 16 }).mapID;

    /// <summary>
    /// Deleting is a form of publishing, with delete set. The id is handed back so that a test can
    /// compare it with later ones.
    /// </summary>
    private long Delete(long id)
    {
        Assert.Equal(0, _maker.Ask<PublishCustomMap.Result>(_maker.World, new PublishCustomMap { id = id, delete = true }).status);
        return id;
    }

    /// <summary>
    /// With playMode false the room is for building, with true for playing.
    /// </summary>
    private static CreateRoom RoomOn(long id, bool playMode) =>
        new()
        {
            name = "Room",
            mode = RoomMode.CUSTOM,
            customMapID = id,
            playMode = playMode,
        };

    private static bool Opens(TestPlayer player, long id, bool playMode) => IsLetIn(player, RoomOn(id, playMode));

    private static bool QuickJoins(TestPlayer player, long id) =>
        IsLetIn(player, new JoinRoom { id = RoomMode.CUSTOM + Constants.QUICK_JOIN_ROOM_ID, customMapID = id });

    /// <summary>
    /// A created room and a joined one are both answered with JoinRoom.Result, in which any status
    /// but 0 is a refusal.
    /// </summary>
    private static bool IsLetIn(TestPlayer player, Message request) => player.Ask<JoinRoom.Result>(player.Edge, request).status == 0;
}
