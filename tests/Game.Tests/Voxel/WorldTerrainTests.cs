/*
 * Runs a WorldTerrain against a virtual network in which the test plays the edge server. The
 * constructor loads the tile data, connects the client, builds the scene and lays a field of 4 by
 * 3 by 5 cells with stone at (1, 0, 2) and glass on top of it. Tests change cells through Put,
 * which shows the block at once and sends a request, and then reply through Answer. Messages
 * travel while the host is stepped, so a check on their effect has to come after some steps.
 */
using System.IO.Compression;
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Data;
using Hubbub.Game.Tests.Network;
using network;
using static Hubbub.Game.Tests.Voxel.BlockWorld;

namespace Hubbub.Game.Tests.Voxel;

/// <summary>A field in a game whose edge server is the test.</summary>
public sealed class WorldTerrainTests : IDisposable
{
    private readonly DataWorld _data = new DataWorld().Table("Tiles", TileRows).Write("Bench.xml", "<BlockModel><box/></BlockModel>");
    private readonly VirtualNetwork _network = new();
    private readonly Peer _server = new();
    /// <summary>
    /// Collects the game's events, so that a test can look up what the terrain announced.
    /// </summary>
    private readonly List<GameEvent> _events = [];
    private readonly WorldTerrain _terrain;

    public WorldTerrainTests()
    {
        _data.Load();
        // Ties the network to the host's steps: without this no connection, request or answer
        // would get through.
        Host.Stepping += _network.Step;
        _network.Listen(1, () => _server);
        Client.Connector = _network;
        EdgeClient.Get().Connect("edge", 1);
        GameManager.Get().AddListener(new Listener(e => _events.Add(new GameEvent(e))));
        new GameObject("scene").AddComponent<Pump>();

        var blocks = new GameObject("blocks");
        // The set receives its atlases while its object is switched off, so they are in place by
        // the time it becomes active.
        blocks.SetActive(false);
        blocks.AddComponent<BlockSet>().atlases = [new Atlas(), new Atlas { surface = Surface.Glass }];
        blocks.SetActive(true);
        _terrain = new GameObject("terrain").AddComponent<WorldTerrain>();
        (_terrain.map, _terrain.blockSet) = (new GameObject("map").AddComponent<Map>(), blocks.GetComponent<BlockSet>()!);
        // The terrain hears the client's events through this listener, so it has to be there
        // before a test lets the server send anything.
        EdgeClient.Get().AddListener(new Listener(_terrain.HandleEvent));
        Host.StepUntil(() => EdgeClient.Get().connected, "the edge server is there");
        Assert.True(_terrain.Load(Welcome(4, 3, 5, (new(1, 0, 2), Stone), (new(1, 1, 2), Glass))));
    }

    private TestHost Host => _data.Host;

    public void Dispose() => _data.Dispose();

    [Fact]
    public void AMapStandsWithItsCountsAndItsLight()
    {
        Assert.Equal((Stone, Glass), (BlockAt(1, 0, 2), BlockAt(1, 1, 2)));
        Assert.Equal(0, BlockAt(1, 2, 2));
        Assert.Equal((1, 1), (_terrain.tileCnt[Stone], _terrain.tileCnt[Glass]));
        Assert.Equal(15, _terrain.map.sunLightmap.GetLight(new Vector3i(1, 2, 2)));

        _terrain.Load(Welcome(1, 1, 1));
        // A new map replaces the old one whole: the cell now lies outside the field and the counts
        // start again from nothing.
        Assert.Equal((0, 0), (BlockAt(1, 0, 2), _terrain.tileCnt.Count));

        // A welcome with no map data, or with empty data, counts as a success and leaves no tile
        // at the origin.
        Assert.True(_terrain.Load(new WelcomeField()));
        Assert.True(_terrain.Load(new WelcomeField { mapData = [] }));
        Assert.Null(_terrain.GetMapTile(Vector3i.zero));
    }

    [Fact]
    public void ATileWhoseTemplateIsMissingStandsAsItsBlock()
    {
        _terrain.Load(Welcome(4, 3, 5, (new(1, 1, 2), LostBench), (new(2, 1, 2), Bench)));
        // The bench is shown by an object and leaves its cell without a block; the one whose
        // template can't be found falls back to its block.
        Assert.Equal((LostBench, 0), (BlockAt(1, 1, 2), BlockAt(2, 1, 2)));
    }

    /// <summary>
    /// Sizes have to be checked side by side and not by their product: -2 * 1 * -2 is 4, which
    /// matches the four tiles sent, and (1 &lt;&lt; 30) * 4 wraps round to 0 in 32 bits. The bomb
    /// unpacks to 41 MiB from very little. The last case lacks the four bytes of the checksum that
    /// closes a zlib stream, so its tiles are complete and it must be refused all the same.
    /// </summary>
    public static TheoryData<string, byte[]> BadMaps =>
        new()
        {
            { "no zlib stream", [1, 2, 3] },
            { "no map", Zip([255, 255]) },
            { "negative", Welcome(-2, 1, -2).mapData! },
            { "too long for a side", Zip(networkSerializer.Encode(new TGameMap { sizeX = 1 << 30, sizeZ = 4 })) },
            { "a bomb", Zip([.. Enumerable.Repeat((byte)0x28, 41 << 20)]) },
            { "cut short", Welcome(4, 3, 5).mapData![..^4] },
        };

    [Theory]
    [MemberData(nameof(BadMaps))]
    public void AMapThatCannotBeLaidLeavesTheOldOneStanding(string what, byte[] mapData)
    {
        // The refusal has to come before anything of the old field is touched, its counts
        // included.
        Assert.False(_terrain.Load(new WelcomeField { mapData = mapData }), what);
        Assert.Equal((Stone, 1), (BlockAt(1, 0, 2), _terrain.tileCnt[Stone]));
        Assert.Single(Host.Lines, line => line.StartsWith("warning: A map was refused"));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(300)]
    public void CellsBeyondTheListOfTilesAreEmptyForGood(int side)
    {
        var map = new TGameMap
        {
            sizeX = side,
            sizeY = side,
            sizeZ = 2,
        };
        // Tiles run along x, then z, then y. With a side of 4 there are 10 of them: 8 fill the
        // bottom layer, and the last two land on (0, 1, 0) and (1, 1, 0). So (2, 1, 0) is the
        // first cell without an entry.
        for (var i = 0; i < 2 * side + 2; i++)
            map.tiles.Add(new TGameMapTile { tileID = Stone });
        Assert.True(_terrain.Load(new WelcomeField { mapData = Zip(networkSerializer.Encode(map)) }));
        // The put must be dropped before a request goes out, because the cell has no tile that
        // could be changed.
        Put(Glass, new Vector3i(2, 1, 0));
        Host.StepSeconds(0.2f);
        Assert.Equal((Stone, 0), (BlockAt(1, 1, 0), BlockAt(2, 1, 0)));
        Assert.Null(_terrain.GetMapTile(new Vector3i(2, 1, 0)));
        Assert.Empty(_server.Received);
        Assert.NotNull(_terrain.DrawFromAbove());
    }

    /// <summary>
    /// The ray runs along x at z 2.2, past the centre of a block at (2, 1, 2). Water is met at the
    /// full side of the cell, 1.5, and Pricks a sixteenth further in. Grass is met 0.2 before the
    /// centre, which is where a plane standing diagonally through the cell lies at that z.
    /// </summary>
    [Theory]
    [InlineData(Water, 1.5f)]
    [InlineData(Pricks, 1.5625f)]
    [InlineData(Grass, 1.8f)]
    public void WhateverIsDrawnIsInTheWay(int block, float metAt)
    {
        _terrain.Load(Welcome(4, 3, 5, (new(2, 1, 2), block)));
        Host.Step(2);
        Assert.True(PhysicsWorld.Current.Raycast(new Vector3(0.5f, 1, 2.2f), Vector3.UnitX, 20, out var hit));
        Assert.Equal(metAt, hit.Point.X, 0.001f);
    }

    [Fact]
    public void StrangeTilesAreLaidAsWellAsTheyCanBe()
    {
        // Drops what the set-up logged, so that the count at the end covers this map alone.
        Host.Lines.Clear();
        var map = new TGameMap
        {
            sizeX = 2,
            sizeY = 1,
            sizeZ = 1,
            tiles =
            {
                new() { tileID = uint.MaxValue },
                new() { tileID = Stone, direction = 9 },
            },
        };
        Assert.True(_terrain.Load(new WelcomeField { mapData = Zip(networkSerializer.Encode(map)) }));
        // An unknown tile turns into an empty cell, while an impossible direction falls back to
        // Z_PLUS and the block stays; both leave a warning.
        Assert.Equal((0, Stone), (BlockAt(0, 0, 0), BlockAt(1, 0, 0)));
        Assert.Equal(BlockDirection.Z_PLUS, _terrain.GetMapBlock(new Vector3i(1, 0, 0)).direction);
        Assert.Equal(2, Host.Lines.Count(line => line.StartsWith("warning")));
    }

    [Fact]
    public void ARefusedTileGivesTheOldOneBackWithAllItCarries()
    {
        var sign = new TGameMapTile
        {
            tileID = Stone,
            direction = 2,
            noticeText = "Keep off the grass",
        };
        // A put with sendPacket false changes the field without a request, so the cell stays open
        // for the next put.
        _terrain.PutBlock(sign, new Vector3i(0, 0, 0), sendPacket: false);
        Put(Glass, new Vector3i(0, 0, 0));
        Put(Lamp, new Vector3i(0, 0, 0)); // the first answer is still to come
        Assert.Equal(Glass, BlockAt(0, 0, 0));

        Answer(new PutMapTile.Result { status = -1 });
        // The very same object has to come back, not a tile rebuilt from its number, or the notice
        // text would be lost.
        Assert.Same(sign, _terrain.GetMapTile(Vector3i.zero));
        Assert.Equal((Stone, BlockDirection.Z_MINUS), (BlockAt(0, 0, 0), _terrain.GetMapBlock(Vector3i.zero).direction));
        // The counts follow the way back too: two stones, from the set-up and the sign, and the
        // one glass of the set-up.
        Assert.Equal((2, 1), (_terrain.tileCnt[Stone], _terrain.tileCnt[Glass]));
    }

    [Fact]
    public void TheServerHasTheLastWord()
    {
        Put(Glass, Vector3i.zero);
        Answer(
            new PutMapTile.Result
            {
                tile = new TGameMapTile { tileID = Glass, state = 4 },
            }
        );
        // The server's tile takes the place of the player's own even if the number is the same,
        // because it carries state that the client didn't know.
        Assert.Equal(4, (int)_terrain.GetMapTile(Vector3i.zero)!.state);
        // The event has to hand out the object that now lies in the map, so that listeners don't
        // keep the one it replaced.
        Assert.Same(_terrain.GetMapTile(Vector3i.zero), _events.FindLast(e => e.type == GameEventType.WORLD_TILE_SELECTED)!.args[0]);

        Put(Glass, Vector3i.zero);
        // The answer may name another tile than the one asked for, and then the server's stands.
        Answer(new PutMapTile.Result { tile = new TGameMapTile { tileID = Lamp } });
        Assert.Equal(Lamp, BlockAt(0, 0, 0));

        Put(0, Vector3i.zero);
        Answer(null); // lost on its way: the change stays, and the cell is free again
        Put(Stone, Vector3i.zero);
        Assert.Equal(Stone, BlockAt(0, 0, 0));
    }

    [Theory]
    [InlineData(StatusCode.SUCCESS, Glass)]
    [InlineData(StatusCode.FAILED, Lamp)]
    [InlineData(null, Lamp)]
    public void WhatAnotherBuiltMeanwhileStandsUnlessTheOwnTileIsConfirmed(int? status, int standing)
    {
        Put(Glass, Vector3i.zero);
        // The update reaches the origin while the player's request is still open. It can't show at
        // once, but it becomes what the cell falls back to: a refusal or a lost answer uncovers
        // the lamp, and a confirmation keeps the glass.
        _server.Send(new UpdateMapTile { tile = new TGameMapTile { tileID = Lamp } });
        Answer(status is { } number ? new PutMapTile.Result { status = number } : null);
        Assert.Equal(standing, BlockAt(0, 0, 0));
    }

    [Fact]
    public void ALateAnswerDoesNotReachTheNextMap()
    {
        Put(Glass, new Vector3i(3, 2, 4));
        _terrain.Load(Welcome(4, 3, 5));
        // The new map starts without open requests, so this cell accepts a put although the one
        // from the old map was never answered.
        Put(Stone, new Vector3i(3, 2, 4));
        // Goes to the oldest request, the glass of the old map. Were its refusal carried out, the
        // stone would be replaced.
        Answer(new PutMapTile.Result { status = -1 });
        Assert.Equal(Stone, BlockAt(3, 2, 4));
    }

    [Fact]
    public void NothingIsPutOutsideTheField()
    {
        Put(Stone, new Vector3i(4, 0, 0));
        Put(Stone, new Vector3i(0, -1, 0));
        // Gives a request the time to arrive, so that the empty list below means something.
        Host.StepSeconds(0.2f);
        Assert.Empty(_server.Received);
        Assert.Equal(0, BlockAt(4, 0, 0));
    }

    [Fact]
    public void ARayAimsAtTilesAndAtTheFreeCellsBeforeThem()
    {
        var row = ResourceTile.Get(Stone)!;
        var ray = new Ray(new Vector3(1.5f, 0.5f, 0.5f), Vector3.UnitZ);
        Assert.Equal(new Vector3i(1, 0, 2), _terrain.GetNearestTileCoord(ray, 25));
        // The aim above leaves the tile that it met in this field, so it is read before the next
        // one.
        Assert.Equal(Stone, (int)_terrain.lastIntersectTile!.tileID);
        // The tile is centred on z 2, so its near side is at 1.5; the free cell before it is the
        // one at z 1.
        Assert.Equal(new Vector3(1, 0, 1.5f), _terrain.Intersection(ray with { Origin = Vector3.UnitX }, 25));
        Assert.Equal(new Vector3i(1, 0, 1), _terrain.GetNearestEmptyTileCoord(ray, 25, row, BlockDirection.Z_PLUS));

        var intoTheOpen = ray with { Direction = Vector3.UnitX };
        Assert.Null(_terrain.GetNearestTileCoord(intoTheOpen, 25));
        Assert.Null(_terrain.GetNearestEmptyTileCoord(intoTheOpen, 25, row, BlockDirection.Z_PLUS));
    }

    [Fact]
    public void WhatOthersBuildAppears()
    {
        _server.Send(
            new UpdateMapTile
            {
                posX = 2,
                posY = 1,
                posZ = 3,
                tile = new TGameMapTile { tileID = Lamp },
            }
        );
        Host.StepUntil(() => BlockAt(2, 1, 3) == Lamp, "the lamp stands");

        Put(Glass, new Vector3i(2, 1, 3)); // until the server has answered, the cell is the player's
        // Without a tile this update would empty the cell, but it meets an open request.
        _server.Send(
            new UpdateMapTile
            {
                posX = 2,
                posY = 1,
                posZ = 3,
            }
        );
        Host.StepSeconds(0.2f);
        Assert.Equal(Glass, BlockAt(2, 1, 3));
    }

    [Fact]
    public void APartOfAnObjectKeepsTheLayerThatItHas()
    {
        GameLayers.Define();
        // Overwrites the template before the bench is first put. The first model names no layer
        // and gets Platforms, the second must keep its own.
        _data.Write("Bench.xml", "<Object><BlockModel><box/></BlockModel><BlockModel layer=\"Thin\"><box/></BlockModel></Object>");
        var at = new Vector3i(2, 0, 3);
        _terrain.PutBlock(new TGameMapTile { tileID = Bench }, at, sendPacket: false);
        var parts = _terrain.GetMapTileObject(at)!.GetComponentsInChildren<BlockModel>();
        Assert.Equal([GameLayers.Platforms, GameLayers.Thin], parts.Select(static part => part.GameObject.Layer));
    }

    [Fact]
    public void AnObjectStandsForATileAsLongAsThatIsThere()
    {
        var at = new Vector3i(2, 0, 3);
        _terrain.PutBlock(new TGameMapTile { tileID = Stone }, at, sendPacket: false); // the bench takes its place
        _terrain.PutBlock(new TGameMapTile { tileID = Bench, direction = (int)BlockDirection.X_PLUS }, at, sendPacket: false);
        var bench = _terrain.GetMapTileObject(at)!;
        Assert.Equal(((Vector3)at, 90), (bench.Transform.LocalPosition, MathF.Round(bench.Transform.LocalEuler.Y)));
        Assert.Equal(at, bench.GetComponent<TerrainTileObject>()!.pos);
        // A cell is shown either by a block or by an object: the bench took the stone's place in
        // the map.
        Assert.True(_terrain.GetMapBlock(at).IsEmpty());
        Host.Step();
        // The mask lets the ray meet nothing but the Looks layer, so the hit shows that the bench
        // has a shape there.
        Assert.True(PhysicsWorld.Current.Raycast(at + 9 * Vector3.UnitY, -Vector3.UnitY, 9, out _, 1 << GameLayers.Looks));

        _terrain.PutBlock(new BlockData(_terrain.blockSet.GetBlock(Stone)), at, sendPacket: false);
        Assert.True(!bench.IsAlive && _terrain.GetMapTileObject(at) == null);
    }

    /// <summary>
    /// The angle is set, not added: from 10 degrees the door goes to 90 when it opens and to 0 when
    /// it closes, while a tile that is no door keeps its 10.
    /// </summary>
    [Theory]
    [InlineData(Bench, 0, 1, 90)]
    [InlineData(Bench, 1, 0, 0)]
    [InlineData(Stone, 0, 0, 10)]
    public void OnlyADoorSwingsWhenTouched(int row, int before, int after, float turn)
    {
        var tile = new TGameMapTile { tileID = (uint)row, state = before };
        var shown = new GameObject("door");
        shown.Transform.LocalEuler = new Vector3(0, 10, 0);
        Builder.HandleTouchedTile(tile, shown);
        Assert.Equal((after, turn), (tile.state, MathF.Round(shown.Transform.LocalEuler.Y)));
    }

    [Fact]
    public void OneWalksOnTheBlocksAndNotOffTheField()
    {
        Host.Step(2);
        Assert.Equal(1.5f, Hit(new Vector3(1, 9, 2), -Vector3.UnitY).Y); // on the glass that stands on the stone
        Assert.Equal(0, Hit(new Vector3(2.5f, 9, 2.5f), -Vector3.UnitY).Y); // the floor below the field
        // The way out of the field is barred at its edges: the size along x is 4, and along z it
        // begins at 0.
        Assert.Equal(4, Hit(new Vector3(2.5f, 1, 2.5f), Vector3.UnitX).X);
        Assert.Equal(0, Hit(new Vector3(2.5f, 1, 0.5f), -Vector3.UnitZ).Z);

        _terrain.PutBlock(default(BlockData), new Vector3i(1, 1, 2), sendPacket: false);
        Host.Step();
        // With the glass gone the ray passes into the stone's cell and stops at the floor, y 0,
        // instead of on the stone's top at 0.5.
        Assert.Equal(new Vector3(1, 0, 2), Hit(new Vector3(1, 9, 2), -Vector3.UnitY)); // the bottom layer carries nobody

        // Gives the zero vector when the ray meets nothing.
        static Vector3 Hit(Vector3 from, Vector3 way) => PhysicsWorld.Current.Raycast(from, way, 20, out var hit) ? hit.Point : default;
    }

    /// <summary>
    /// The tile stands on two cells side by side, two high, and also claims the two rows before it.
    /// The limits are those of this whole area, turned with the direction: Z_PLUS covers x 0 to 1
    /// and z 0 to 2, X_PLUS covers x 0 to 2 and z -1 to 0.
    /// </summary>
    [Theory]
    [InlineData(BlockDirection.Z_PLUS, 0, 1, 0, 2)]
    [InlineData(BlockDirection.X_PLUS, 0, 2, -1, 0)]
    [InlineData(BlockDirection.Z_MINUS, -1, 0, -2, 0)]
    [InlineData(BlockDirection.X_MINUS, -2, 0, 0, 1)]
    public void AWideTileTakesUpItsNeighbours(BlockDirection direction, int minX, int maxX, int minZ, int maxZ)
    {
        var at = new Vector3i(5, 1, 5);
        _terrain.Load(Welcome(10, 4, 10));
        _terrain.PutBlock(new TGameMapTile { tileID = WideBench, direction = (int)direction }, at, sendPacket: false);
        // Around (5, 1, 5) this box stays inside the field of 10 by 4 by 10, so a cell that can't
        // be built on is refused because of the tile and not because of an edge.
        for (var x = -3; x <= 3; x++)
        for (var y = -1; y <= 2; y++)
        for (var z = -3; z <= 3; z++)
        {
            var covered = x >= minX && x <= maxX && y is 0 or 1 && z >= minZ && z <= maxZ;
            // Of the covered cells the tile fills the row in line with its own. Under Z_PLUS the
            // offset (0, 0, 1) is thus not overlapped, yet nothing may be built there.
            var stands =
                covered
                && direction switch
                {
                    BlockDirection.Z_PLUS => z <= 0,
                    BlockDirection.X_PLUS => x <= 0,
                    BlockDirection.Z_MINUS => z >= 0,
                    _ => x >= 0,
                };
            Assert.Equal(stands, WorldTerrain.IsOverlapped(at, ResourceTile.Get(WideBench)!, direction, at + new Vector3i(x, y, z)));
            Assert.Equal(!covered, _terrain.IsBuildable(at + new Vector3i(x, y, z), ResourceTile.Get(Stone)!, BlockDirection.Z_PLUS));
        }
        // Taking away the one cell that holds the tile has to free the whole area.
        _terrain.PutBlock(tMapTile: null, at, sendPacket: false);
        Assert.True(_terrain.IsBuildable(at, ResourceTile.Get(WideBench)!, direction));
    }

    private void Put(int block, Vector3i at) => _terrain.PutBlock(new BlockData(_terrain.blockSet.GetBlock(block)), at, sendPacket: true);

    /// <summary>Answers the first open request as the server; none keeps silent until the client gives up.</summary>
    private void Answer(PutMapTile.Result? result)
    {
        Host.StepUntil(() => _server.Received.Count > 0, "the request is there");
        // Requests are answered in the order of their arrival, and the id ties the result to its
        // own request.
        var request = _server.Received[0];
        _server.Received.RemoveAt(0);
        if (result != null)
            _server.Send(result, request.id);
        // 15.1 seconds outlast the client's wait for an answer; otherwise 0.2 are enough for the
        // result to arrive and be worked in.
        Host.StepSeconds(result == null ? 15.1f : 0.2f);
    }

    private int BlockAt(int x, int y, int z) => _terrain.GetMapBlock(new Vector3i(x, y, z)).block?.blockId ?? 0;

    private static WelcomeField Welcome(int sizeX, int sizeY, int sizeZ, params (Vector3i At, int Tile)[] tiles)
    {
        var map = new TGameMap
        {
            sizeX = sizeX,
            sizeY = sizeY,
            sizeZ = sizeZ,
        };
        for (var i = 0; i < sizeX * sizeY * sizeZ; i++)
            map.tiles.Add(new TGameMapTile());
        // The index counts x first, then z, then y: in a field of 4 by 3 by 5, (1, 1, 2) is tile 1
        // + 4 * (2 + 5 * 1) = 29.
        foreach (var (at, tile) in tiles)
            map.tiles[at.x + sizeX * (at.z + sizeZ * at.y)].tileID = (uint)tile;
        return new WelcomeField { mapData = Zip(networkSerializer.Encode(map)) };
    }

    private static byte[] Zip(byte[] data)
    {
        using var zipped = new MemoryStream();
        // The inner block closes the zlib stream before the bytes are taken, since its last data
        // and its checksum are written on closing. ToArray works on the closed memory stream as
        // well.
        using (var zlib = new ZLibStream(zipped, CompressionLevel.Fastest))
            zlib.Write(data);
        return zipped.ToArray();
    }
}
