using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Where one can walk on a map, block by block, and how high the ground is there.</summary>
public sealed class WalkPlan
{
    private const float Blocked = float.MinValue,
        DistanceBesideFlag = 1.5f,
        RadiusOfLight = 3.4f,
        ReachFromLight = 4.6f, // of a weapon, and half the breadth of what it works at
        StepsRoundPost = 2.5f;
    private const int Unreachable = int.MaxValue,
        StartingPlaces = 24,
        RoomAround = 2;

    /// <summary>The middle of the first block of a map of blocks.</summary>
    private static readonly Vector3 Corner = new(0.5f, 0, 0.5f);

    private static readonly (int X, int Z)[] Ways = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    private readonly float[,] _heights;
    private readonly Vector3 _corner;
    private readonly List<Vector3> _free = [];

    /// <summary>The queue of a search.</summary>
    private readonly int[] _open;

    /// <summary>All floors of a map of blocks. The plan has only the lowest.</summary>
    private Cells? _cells;

    /// <summary>For each cell, a bit for each of the ways that one can step from it.</summary>
    private byte[]? _exits;

    /// <param name="corner">The middle of the block at the lowest x and z.</param>
    private WalkPlan(float[,] heights, Vector3 corner, IEnumerable<(int X, int Z)>? starts = null)
    {
        (_heights, _corner) = (heights, corner);
        _open = new int[heights.Length];
        for (var x = 0; x < Width; x++)
        for (var z = 0; z < Depth; z++)
            if (heights[x, z] != Blocked)
                _free.Add(PositionOf((x, z)));
        Starts = starts == null ? KeepTogether() : [.. starts.Select(PositionOf)];
        Bottom = _free.Min(position => position.Y);
    }

    /// <summary>On a map that players have built, some may lie on an upper floor, where nobody but a player finds the way.</summary>
    public IReadOnlyList<Vector3> Starts { get; private set; }

    public IReadOnlyList<Vector3> Free => _free;

    /// <summary>The middle of the goal that somebody has built.</summary>
    public Vector3? Goal { get; private init; }

    /// <summary>Where a lamp shines on the ground.</summary>
    public IReadOnlyList<Vector3> Lamps { get; private init; } = [];

    /// <summary>Where both teams begin, on a map that has flags for them.</summary>
    public (Camp Red, Camp Blue)? Camps { get; private set; }

    /// <summary>
    /// Where those have to go who begin at places that a player has built: to the goal or to the other team's flags, or else into the
    /// middle.
    /// </summary>
    public IReadOnlyList<Vector3> Aims { get; private set; } = [];

    /// <summary>The height of the lowest ground.</summary>
    public float Bottom { get; }

    private int Width => _heights.GetLength(0);
    private int Depth => _heights.GetLength(1);

    /// <summary>
    /// Reads a plan of letters, with north (where z grows) above: a dot is free, S is free and a place to begin at, L is free and lies in
    /// lamplight, and on # something stands. A digit is free ground, so many half blocks high. The plan begins with x and z of its lower
    /// left letter. Maps of blocks need none.
    /// </summary>
    public static WalkPlan? Read(string name)
    {
        var file = $"Maps/{name}.walk";
        if (!Embedded.Has(file))
            return null;
        var lines = Embedded.ReadText(file).Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var corner = lines[0].Split(' ').Select(int.Parse).ToArray();
        var (heights, starts, lamps) = (new float[lines[1].Length, lines.Length - 1], new List<(int, int)>(), new List<Vector3>());
        for (var x = 0; x < lines[1].Length; x++)
        for (var z = 0; z < lines.Length - 1; z++)
        {
            var letter = lines[^(z + 1)][x];
            heights[x, z] = letter switch
            {
                '#' => Blocked,
                >= '1' and <= '9' => (letter - '0') / 2f,
                _ => 0,
            };
            if (letter == 'S')
                starts.Add((x, z));
            else if (letter == 'L')
                lamps.Add(new Vector3(corner[0] + x, 0, corner[1] + z));
        }
        return new WalkPlan(heights, new Vector3(corner[0], 0, corner[1]), starts) { Lamps = lamps };
    }

    /// <summary>
    /// On a map of blocks one walks on the lowest floor that has room for a head, and begins beside its flags if it has some. Where plants or
    /// blocks leave no room at all, one walks on top of them.
    /// </summary>
    /// <param name="covered">Cells that are filled by the model of a tile. They are in the way, and no floor.</param>
    public static WalkPlan Of(TGameMap map, IReadOnlySet<(int X, int Y, int Z)> covered)
    {
        var cells = new Cells(map, covered);
        var heights = new float[map.sizeX, map.sizeZ];
        for (var x = 0; x < map.sizeX; x++)
        for (var z = 0; z < map.sizeZ; z++)
        {
            heights[x, z] = Blocked;
            for (var y = 1; y < map.sizeY - 2 && heights[x, z] == Blocked; y++)
                if (cells.CanStand(x, y, z))
                    heights[x, z] = HeightOf(y);
        }
        if (heights.Cast<float>().All(static height => height == Blocked))
            for (var x = 0; x < map.sizeX; x++)
            for (var z = 0; z < map.sizeZ; z++)
                heights[x, z] = HeightOf(cells.TopOf(x, z));
        var plan = new WalkPlan(heights, Corner) { _cells = cells, Goal = PositionsOf(Cells.Goal) is [var goal, ..] ? goal : null };
        var (red, blue) = (CampOf(CustomTile.RED_SPAWN), CampOf(CustomTile.BLUE_SPAWN));
        if (red != null && blue != null)
            plan.Camps = (red, blue);
        if (red == null && blue == null)
            return plan;
        plan.Starts = [.. new[] { red, blue }.OfType<Camp>().SelectMany(static camp => camp.Starts).Distinct()];
        plan.Aims =
            plan.Goal is { } aim ? [aim]
            : plan.Camps is var (first, second) ? [first.Middle, second.Middle]
            : [Corner + new Vector3(map.sizeX / 2, 0, map.sizeZ / 2)];
        return plan;

        Camp? CampOf(uint tile) =>
            PositionsOf(tile) is { Length: > 0 } flags ? new Camp(flags, [.. flags.SelectMany(StartsAt).Distinct()]) : null;
        Vector3[] PositionsOf(uint tile) =>
            [
                .. map
                    .tiles.Index()
                    .Where(cell => cell.Item.tileID == tile)
                    .Select(cell =>
                        (X: cell.Index % map.sizeX, Y: cell.Index / (map.sizeX * map.sizeZ), Z: cell.Index / map.sizeX % map.sizeZ)
                    )
                    .Select(static cell => Corner + new Vector3(cell.X, HeightOf(cell.Y), cell.Z)),
            ];
        IReadOnlyList<Vector3> StartsAt(Vector3 flag) =>
            plan._free.FindAll(position => Vector3.Distance(flag, position) < DistanceBesideFlag) is { Count: > 0 } beside
                ? beside
                : StartsUpAt(flag);
        // The flag stands on a roof or a bridge. If somebody has dug away the ground below it, one begins as near as possible
        Vector3[] StartsUpAt(Vector3 flag) =>
            Array.FindAll(Array.ConvertAll(Ways, way => flag + new Vector3(way.X, 0, way.Z)), position =>
                cells.CanStand((int)position.X, (int)position.Y, (int)position.Z)
            )
                is { Length: > 0 } up
                ? up
                : [plan._free.MinBy(position => Vector3.DistanceSquared(flag, position))];
    }

    /// <summary>The bottom layer carries nobody: whoever has dug so deep stands on what is below it.</summary>
    private static float HeightOf(int y) => y == 1 ? 0 : y;

    /// <summary>
    /// Whether no way leads from there to where all others walk, as out of a deep hole that somebody has dug. Null where that is not sure.
    /// </summary>
    public bool? IsTrap(Vector3 position) =>
        _cells == null ? false : !_cells.LeadsTo(position, at => IsFree(at.X, at.Z) && _heights[at.X, at.Z] == HeightOf(at.Y));

    /// <summary>The lamp in whose light that place lies.</summary>
    public Vector3? LampAt(Vector3 position)
    {
        foreach (var lamp in Lamps)
            if (Vector3.DistanceSquared(lamp, position) < RadiusOfLight * RadiusOfLight)
                return lamp;
        return null;
    }

    /// <summary>Nobody in the light reaches that place.</summary>
    public bool IsDark(Vector3 position)
    {
        foreach (var lamp in Lamps)
            if (Vector3.Distance(lamp, position) < RadiusOfLight + ReachFromLight)
                return false;
        return true;
    }

    /// <summary>Something stands there from now on.</summary>
    public void Block(Vector3 position)
    {
        var (x, z) = CellOf(position);
        _free.Remove(PositionOf((x, z)));
        _heights[x, z] = Blocked;
        _exits = null;
    }

    public bool IsFree(float x, float z) => CellOf(new Vector3(x, 0, z)) is var (column, row) && IsFree(column, row);

    /// <summary>
    /// Level ground with room around it, for a fight and for the camera; all free ground on a map with fewer such places.
    /// </summary>
    public IReadOnlyList<Vector3> FindClearings(int atLeast, int room = RoomAround)
    {
        var around = Enumerable.Range(-room, 2 * room + 1).ToArray();
        var clearings = _free.FindAll(position => around.All(x => around.All(z => IsLevel(position, position + new Vector3(x, 0, z)))));
        return clearings.Count >= atLeast ? clearings : _free;
    }

    /// <summary>Both places are on free ground of the same height.</summary>
    public bool IsLevel(Vector3 from, Vector3 to) =>
        CellOf(from) is var a && CellOf(to) is var b && IsFree(a.X, a.Z) && IsFree(b.X, b.Z) && _heights[a.X, a.Z] == _heights[b.X, b.Z];

    /// <summary>
    /// Where somebody comes down who is thrown there: on the same height, or on the lowest ground. Nobody stops on the steps between.
    /// </summary>
    public Vector3 FindLanding(Vector3 from, Vector3 to)
    {
        var height = PositionOf(Nearest(from)).Y;
        return _free.Where(free => free.Y == height || free.Y == Bottom).MinBy(free => Vector3.DistanceSquared(free with { Y = to.Y }, to));
    }

    /// <summary>Nothing stands at the second place for who looks there from the first. A hole in the ground is in nobody's view.</summary>
    public bool IsInView(Vector3 from, Vector3 to) => _cells?.HasRoom(to with { Y = from.Y }) ?? IsLevel(from, to);

    /// <summary>One can go there straight ahead, on level ground.</summary>
    public bool IsOpen(Vector3 from, Vector3 to)
    {
        var steps = MathF.Ceiling(2 * Vector3.Distance(from, to));
        for (var step = 1; step <= steps; step++)
            if (!IsLevel(from, Vector3.Lerp(from, to, step / steps)))
                return false;
        return true;
    }

    /// <summary>
    /// Nothing is between the two places that one would have to go round. A post or the corner of a table does not count.
    /// </summary>
    public bool LeadsStraight(Vector3 from, Vector3 to) => To(to).StepsFrom(from) < Vector3.Distance(from, to) + StepsRoundPost;

    /// <summary>How near one can walk to a place, without going round to its other side for that.</summary>
    public Vector3 EndOfWay(Vector3 start, Vector3 aim) =>
        _free.MinBy(free => 2 * Vector3.Distance(free, aim with { Y = free.Y }) + Vector3.Distance(free, start with { Y = free.Y }));

    /// <summary>How many steps it is from everywhere to a place.</summary>
    public Distances To(Vector3 aim) => new Distances(this).LeadTo(aim);

    /// <summary>Counts the steps outwards from a cell.</summary>
    private void Search(int start, Span<int> steps)
    {
        var exits = _exits ??= FindExits();
        Span<int> offsets = stackalloc int[Ways.Length];
        for (var way = 0; way < Ways.Length; way++)
            offsets[way] = IndexOf(Ways[way]);
        steps.Fill(Unreachable);
        steps[start] = 0;
        _open[0] = start;
        for (int next = 0, count = 1; next < count; next++)
        {
            var at = _open[next];
            for (int left = exits[at]; left != 0; left &= left - 1)
            {
                var to = at + offsets[BitOperations.TrailingZeroCount(left)];
                if (steps[to] != Unreachable)
                    continue;
                steps[to] = steps[at] + 1;
                _open[count++] = to;
            }
        }
    }

    private byte[] FindExits()
    {
        var exits = new byte[_heights.Length];
        for (var x = 0; x < Width; x++)
        for (var z = 0; z < Depth; z++)
        for (var way = 0; way < Ways.Length; way++)
            if (CanStep((x, z), Ways[way]))
                exits[IndexOf((x, z))] |= (byte)(1 << way);
        return exits;
    }

    /// <summary>Keeps only the largest connected area, so that everybody can reach everybody. Spawn points are near the middle.</summary>
    private List<Vector3> KeepTogether()
    {
        var middle = _corner + new Vector3(Width, 0, Depth) / 2;
        var (largest, others) = (new List<Vector3>(), new List<Vector3>(_free));
        while (others.Count > largest.Count)
        {
            var way = To(others[0]);
            var part = others.FindAll(way.Reaches);
            if (part.Count > largest.Count)
                largest = part;
            others.RemoveAll(way.Reaches);
        }
        foreach (var (x, z) in _free.Except(largest).Select(CellOf))
            _heights[x, z] = Blocked;
        _exits = null;
        _free.Clear();
        _free.AddRange(largest);
        return [.. _free.OrderBy(position => Vector3.DistanceSquared(position with { Y = 0 }, middle)).Take(StartingPlaces)];
    }

    /// <summary>Nobody cuts a corner or climbs more than a block. The top of a wall is free ground, too, and its corner is one.</summary>
    private bool CanStep((int X, int Z) at, (int X, int Z) way)
    {
        var (to, besideX, besideZ) = ((at.X + way.X, at.Z + way.Z), (at.X + way.X, at.Z), (at.X, at.Z + way.Z));
        return IsStep(at, to) && IsStep(at, besideX) && IsStep(at, besideZ) && IsStep(besideX, to) && IsStep(besideZ, to);
    }

    private bool IsStep((int X, int Z) from, (int X, int Z) to) =>
        IsFree(from.X, from.Z) && IsFree(to.X, to.Z) && Math.Abs(_heights[to.X, to.Z] - _heights[from.X, from.Z]) <= 1;

    private (int X, int Z) Nearest(Vector3 position)
    {
        var cell = CellOf(position);
        if (IsFree(cell.X, cell.Z))
            return cell;
        var nearest = _free[0];
        var least = float.PositiveInfinity;
        foreach (var free in _free)
            if (((free - position) with { Y = 0 }).LengthSquared() is var distance && distance < least)
                (nearest, least) = (free, distance);
        return CellOf(nearest);
    }

    private int IndexOf((int X, int Z) cell) => cell.X * Depth + cell.Z;

    private (int X, int Z) CellOf(Vector3 position) => ((int)MathF.Round(position.X - _corner.X), (int)MathF.Round(position.Z - _corner.Z));

    private Vector3 PositionOf((int X, int Z) cell) => _corner + new Vector3(cell.X, _heights[cell.X, cell.Z], cell.Z);

    private bool IsFree(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth && _heights[x, z] != Blocked;

    /// <summary>The way to one place, from wherever one is.</summary>
    public sealed class Distances(WalkPlan plan)
    {
        private int[] _steps = [];
        private int _aim = -1;

        /// <summary>Forgets the place that it led to before.</summary>
        public Distances LeadTo(Vector3 position)
        {
            var aim = plan.IndexOf(plan.Nearest(position));
            if (aim == _aim)
                return this;
            if (_steps.Length == 0)
                _steps = new int[plan._heights.Length];
            plan.Search(_aim = aim, _steps);
            return this;
        }

        public bool Reaches(Vector3 position) => StepsAt(plan.CellOf(position)) != Unreachable;

        public int StepsFrom(Vector3 position) => StepsAt(plan.Nearest(position));

        /// <summary>The block to go to next; where one stands when that is the place, or when no way leads there.</summary>
        public Vector3 Next(Vector3 from)
        {
            var at = plan.Nearest(from);
            var best = at;
            foreach (var way in Ways)
            {
                var to = (at.X + way.X, at.Z + way.Z);
                if (plan.CanStep(at, way) && StepsAt(to) < StepsAt(best))
                    best = to;
            }
            return plan.PositionOf(best);
        }

        private int StepsAt((int X, int Z) cell) => _steps[plan.IndexOf(cell)];
    }

    /// <summary>The flags of a team, and the places beside them.</summary>
    public sealed record Camp(IReadOnlyList<Vector3> Flags, IReadOnlyList<Vector3> Starts)
    {
        public Vector3 Middle => Flags.Aggregate(Vector3.Add) / Flags.Count;
    }
}
