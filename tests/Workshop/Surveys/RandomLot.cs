/*
 * Fills the loaded map with random structures, all from within the constructor, so the game scene
 * and its terrain must be there before. The constructor picks kinds and corners, and the builders
 * lay their tiles through Fill and Put, which holds the rules about what may go where. Most
 * builders also note spots, among which MoveMarks then looks for places for the flags and the
 * goal. A cell that is touched twice makes Put wait for the server in between.
 */
using System.Numerics;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// Builds what players build on their maps: hills and pits, water, rooms, towers, bridges and furniture, with flags and the goal in odd
/// places. It keeps to what the builder's hands can do.
/// </summary>
internal sealed class RandomLot
{
    // Rows of the tile table
    private const int Sand = 5,
        Stone = 6,
        Wood = 9,
        Wall = 12,
        FirstPlant = 37,
        LastPlant = 41,
        Water = 42,
        Window = 44,
        FirstDoor = 46,
        FirstModel = 50,
        Goal = 56,
        Sign = 60,
        LastModel = 102;

    /// <summary>
    /// Floor is the level on which things stand, so the ground that pits and pools replace is one
    /// below. Flags is an upper bound that is not reached: one or two are put per side.
    /// </summary>
    private const int Floor = 2,
        Flags = 3;

    private static readonly int[] Marks = [Goal, CustomTile.RED_SPAWN, CustomTile.BLUE_SPAWN];

    /// <summary>
    /// Read once, so the items must be loaded before this class is first used. PutFurniture cannot
    /// pick from an empty list.
    /// </summary>
    private static readonly int[] Furniture =
    [
        .. ResourceManager.Get().items.Values.Where(static item => item.type == ResourceItem.Type.FURNITURE).Select(static item => item.id),
    ];

    /// <summary>
    /// All draws come from here, so their order matters: one more draw anywhere changes whatever is
    /// built after it.
    /// </summary>
    private readonly Random _chance;
    private readonly Action _wait;

    /// <summary>Cells of which the server has not heard yet. They take nothing else until then.</summary>
    private readonly HashSet<Vector3i> _touched = [];
    /// <summary>
    /// The width serves for the depth too; the map is taken to be square.
    /// </summary>
    private readonly int _mode,
        _width;

    /// <summary>Where somebody would put a flag or the goal.</summary>
    private readonly List<Vector3i> _spots = [];

    /// <param name="wait">Waits until the server has answered.</param>
    public RandomLot(int mode, Random chance, Action wait)
    {
        (_mode, _chance, _wait, _width) = (mode, chance, wait, (int)Terrain.Extent.X);
        (string Name, Action<Vector3i> Build)[] kinds =
        [
            ("hill", BuildHill),
            ("pit", BuildPit),
            ("pool", BuildPool),
            ("room", BuildRoom),
            ("tower", BuildTower),
            ("bridge", BuildBridge),
            ("walls", BuildWalls),
            ("meadow", PlantMeadow),
            ("things", PutThings),
            ("furniture", PutFurniture),
        ];
        // On a map 60 wide this gives 1, 60 or 12 structures, the last in half of the cases.
        var count = _chance.Next(4) switch
        {
            0 => 1,
            1 => _width, // there is hardly any room left
            _ => _width / 5,
        };
        var names = new List<string>();
        for (var i = 0; i < count; i++)
        {
            var (name, build) = kinds[_chance.Next(kinds.Length)];
            // Only the corner is kept off the edge. A structure may reach beyond the map, where
            // Put drops its cells.
            build(new Vector3i(_chance.Next(2, _width - 2), Floor, _chance.Next(2, _width - 2)));
            names.Add(name);
        }
        // Comes last, because the spots are known only after building.
        if (_chance.Next(3) > 0)
            MoveMarks();
        Plan = string.Join(", ", names.GroupBy(static name => name).Select(static same => $"{same.Count()} {same.Key}"));
    }

    /// <summary>What was built, by its names.</summary>
    public string Plan { get; }

    private static WorldTerrain Terrain => Scene_Game.Get()!.terrain;

    private void BuildHill(Vector3i at)
    {
        var (radius, slope) = (_chance.Next(3, 8), _chance.Next(1, 3));
        // Stacks shrinking discs. Radius 5 and slope 2 give three layers with radii 5, 3 and 1.
        for (var level = 0; radius - level * slope > 0; level++)
        {
            var around = radius - level * slope;
            for (var x = -around; x <= around; x++)
            for (var z = -around; z <= around; z++)
                if (x * x + z * z <= around * around)
                    Put(Sand, at + new Vector3i(x, level, z));
            // Except for the topmost, these spots lie inside the next layer, and Put decides
            // whether a mark can go there.
            _spots.Add(at + new Vector3i(0, level + 1, 0));
        }
    }

    /// <summary>Digs a small pit, or takes away the ground of half of the map.</summary>
    private void BuildPit(Vector3i at)
    {
        // Usually up to 5 cells a side; one time in eight, up to just under half the width.
        var most = _chance.Next(8) == 0 ? _width / 2 : 6;
        Fill(0, at + new Vector3i(0, -1, 0), _chance.Next(1, most), 1, _chance.Next(1, most));
        _spots.Add(at + new Vector3i(-1, 0, 0));
    }

    private void BuildPool(Vector3i at)
    {
        var (width, depth) = (_chance.Next(2, 8), _chance.Next(2, 8));
        Fill(Water, at + new Vector3i(0, -1, 0), width, 1, depth);
        _spots.Add(at + new Vector3i(width / 2, 0, depth / 2));
    }

    /// <summary>Builds a room with a door and a window, something inside, and mostly a roof.</summary>
    private void BuildRoom(Vector3i at)
    {
        var (width, depth, height) = (_chance.Next(4, 9), _chance.Next(4, 9), _chance.Next(2, 5));
        // The order matters: a solid block first, then the hollow, then the openings. The height
        // is at least 2, so that the doorway and the window fit below the roof.
        Fill(Wall, at, width, height, depth);
        Fill(0, at + new Vector3i(1, 0, 1), width - 2, height, depth - 2);
        Fill(0, at + new Vector3i(width / 2, 0, 0), 1, 2, 1);
        if (_chance.Next(2) == 0)
            Put(FirstDoor + _chance.Next(4), at + new Vector3i(width / 2, 0, 0));
        Fill(0, at + new Vector3i(0, 1, depth / 2), 1, 1, 1);
        Put(Window, at + new Vector3i(0, 1, depth / 2), BlockDirection.X_PLUS);
        if (_chance.Next(4) > 0)
            Fill(Wood, at + new Vector3i(0, height, 0), width, 1, depth);
        PutFurniture(at + new Vector3i(width - 3, 0, depth - 3));
        _spots.Add(at + new Vector3i(width / 2, 0, depth / 2));
        // One above the roof, which lies at the height itself.
        _spots.Add(at + new Vector3i(width / 2, height + 1, depth / 2));
    }

    private void BuildTower(Vector3i at)
    {
        var (width, height) = (_chance.Next(1, 5), _chance.Next(3, 20));
        Fill(Stone, at, width, height, width);
        _spots.Add(at + new Vector3i(width / 2, height, width / 2));
    }

    /// <summary>Builds a bridge with steps at both ends, and mostly without a railing.</summary>
    private void BuildBridge(Vector3i at)
    {
        var (length, height, breadth) = (_chance.Next(3, 14), _chance.Next(2, 5), _chance.Next(1, 4));
        // The steps rise from both ends towards the deck. With length 3 and height 2, the columns
        // at 0 and 6 are one high, those at 1 and 5 two high, and the deck spans 2 to 4 on the
        // upper level, open below.
        for (var step = 0; step < height; step++)
        {
            Fill(Wood, at + new Vector3i(step, 0, 0), 1, step + 1, breadth);
            Fill(Wood, at + new Vector3i(2 * height + length - 1 - step, 0, 0), 1, step + 1, breadth);
        }
        Fill(Wood, at + new Vector3i(height, height - 1, 0), length, 1, breadth);
        _spots.Add(at + new Vector3i(height + length / 2, height, breadth / 2));
    }

    private void BuildWalls(Vector3i at)
    {
        // The walls run along either axis and may cross. A crossing cell already holds the same
        // tile, so Put leaves it.
        for (var i = 0; i < 5; i++)
            if (_chance.Next(2) == 0)
                Fill(Wall, at + new Vector3i(0, 0, i * 2), _chance.Next(2, 10), _chance.Next(1, 4), 1);
            else
                Fill(Wall, at + new Vector3i(i * 2, 0, 0), 1, _chance.Next(1, 4), _chance.Next(2, 10));
    }

    private void PlantMeadow(Vector3i at) => Fill(_chance.Next(FirstPlant, LastPlant + 1), at, _chance.Next(2, 8), 1, _chance.Next(2, 8));

    private void PutThings(Vector3i at)
    {
        // The range of models includes the goal, so one may turn up here where the mode allows it.
        // MoveMarks takes it for an old one.
        for (var i = 0; i < 6; i++)
            Put(
                _chance.Next(6) == 0 ? Sign : _chance.Next(FirstModel, LastModel + 1),
                at + new Vector3i(_chance.Next(10), 0, _chance.Next(10)),
                (BlockDirection)_chance.Next(4)
            );
    }

    /// <summary>
    /// Furniture is an object and not a tile, so it goes to the server directly, past Put and its
    /// record of touched cells.
    /// </summary>
    private void PutFurniture(Vector3i at)
    {
        for (var i = 0; i < 2; i++)
            EdgeClient
                .Get()
                .SendPacket(
                    new BuildObject
                    {
                        @object = new TFIeldObject
                        {
                            dataID = (uint)Furniture[_chance.Next(Furniture.Length)],
                            posX = at.x + _chance.Next(3),
                            posY = at.y,
                            posZ = at.z + _chance.Next(3),
                            scaleX = 1,
                            scaleY = 1,
                            scaleZ = 1,
                        },
                    }
                );
    }

    /// <summary>Puts the flags, or the goal, in other places.</summary>
    private void MoveMarks()
    {
        foreach (var mark in Marks.Where(mark => ResourceTile.Get(mark)!.IsAllowedIn(_mode)))
        {
            // Copied before anything changes, since FindAll reads the terrain only while it is
            // walked.
            var old = FindAll(mark).ToArray();
            var wanted = mark == Goal ? 1 : _chance.Next(1, Flags);
            if (mark == Goal)
                Array.ForEach(old, cell => Put(0, cell));
            // A spot that Put refuses costs nothing; the next one is tried until enough marks
            // stand or the spots run out.
            foreach (var spot in _spots.OrderBy(_ => _chance.Next()))
                if (wanted > 0 && Put(mark, spot))
                    wanted--;
            // The map must not lose its last mark. If no goal could be put, the old one returns.
            // Old flags go only once there are more than before: with two old and one new, three
            // are found and the two old ones are removed; with none new, they stay.
            if (!FindAll(mark).Any())
                Array.ForEach(old, cell => Put(mark, cell));
            else if (mark != Goal && FindAll(mark).Count() > old.Length)
                Array.ForEach(old, cell => Put(0, cell));
        }
    }

    private IEnumerable<Vector3i> FindAll(int tile)
    {
        for (var x = 0; x < _width; x++)
        for (var z = 0; z < _width; z++)
        for (var cell = new Vector3i(x, 0, z); Terrain.Contains(cell); cell += Vector3i.up)
            if (Terrain.GetMapTile(cell)?.tileID == (uint)tile)
                yield return cell;
    }

    /// <summary>
    /// Grows from the lowest corner towards plus. Tile 0 clears, and cells that Put refuses are
    /// left out silently.
    /// </summary>
    private void Fill(int tile, Vector3i at, int width, int height, int depth)
    {
        for (var x = 0; x < width; x++)
        for (var y = 0; y < height; y++)
        for (var z = 0; z < depth; z++)
            Put(tile, at + new Vector3i(x, y, z));
    }

    /// <summary>Plain blocks give way to others; whatever has an object of its own stays.</summary>
    private bool Put(int tile, Vector3i cell, BlockDirection facing = BlockDirection.Z_PLUS)
    {
        if (!Terrain.Contains(cell))
            return false;
        // The wait covers all cells sent so far, so the whole set is emptied and only this cell is
        // noted again. It must come before the tile is read, which the answer may have changed.
        if (!_touched.Add(cell))
        {
            _wait();
            _touched.Clear();
            _touched.Add(cell);
        }
        var present = Terrain.GetMapTile(cell) is { } old ? ResourceTile.Get((int)old.tileID) : null;
        // Taking away comes before the check for objects, so 0 removes those as well. An empty
        // cell counts as done, without a packet.
        if (tile == 0)
        {
            if (present != null)
                Terrain.PutBlock(default(BlockData), cell, sendPacket: true);
            return true;
        }
        var row = ResourceTile.Get(tile)!;
        if (!row.IsAllowedIn(_mode) || present is { HasTemplate: true })
            return false;
        // For an empty cell, or a tile with an object of its own, the terrain decides. A plain
        // block over a plain one is refused only if it is the same: wall replaces sand, but not
        // wall.
        if (present == null || row.HasTemplate ? !Terrain.IsBuildable(cell, row, facing) : row.id == present.id)
            return false;
        Terrain.PutBlock(new BlockData(Terrain.blockSet.GetBlock(tile), facing), cell, sendPacket: true);
        // Tells that the block was sent, without waiting for the server's answer.
        return true;
    }
}
