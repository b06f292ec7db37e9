using System.Numerics;
using System.Reflection;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Where one can walk on a map: a plan of letters, block by block, with north (where z grows) above. A dot is free, S is free and a place to
/// begin at; on everything else something stands.
/// </summary>
public sealed class WalkPlan
{
    private const int Unreachable = int.MaxValue;

    private static readonly (int X, int Z)[] Ways = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    private readonly string[] _rows;
    private readonly int _left, _bottom;
    private readonly List<Vector3> _starts = [], _free = [];

    private WalkPlan(string text)
    {
        var lines = text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        (_left, _bottom) = lines[0].Split(' ') is [var x, var z] ? (int.Parse(x), int.Parse(z)) : throw new FormatException("A plan begins with the block of its lower left letter.");
        _rows = lines[1..];
        for (var row = 0; row < _rows.Length; row++)
            for (var column = 0; column < _rows[row].Length; column++)
            {
                if (_rows[row][column] == '#') continue;
                var place = new Vector3(_left + column, 0, _bottom + _rows.Length - 1 - row);
                _free.Add(place);
                if (_rows[row][column] == 'S') _starts.Add(place);
            }
    }

    public IReadOnlyList<Vector3> Starts => _starts;
    public IReadOnlyList<Vector3> Free => _free;

    /// <summary>None for a map that nobody has drawn a plan of.</summary>
    public static WalkPlan? Of(int mapID)
    {
        const int infection = 1, town = 8, clanHome = 10;
        return mapID is infection or town or clanHome ? Read("town") : null;
    }

    public static WalkPlan Read(string name)
    {
        using var reader = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream($"Plans/{name}.txt")!);
        return new WalkPlan(reader.ReadToEnd());
    }

    public bool IsFree(float x, float z) => IsFree((int)MathF.Round(x), (int)MathF.Round(z));

    /// <summary>How many steps it is from everywhere to a place.</summary>
    public Distances To(Vector3 aim)
    {
        var steps = new int[_rows.Length * _rows[0].Length];
        Array.Fill(steps, Unreachable);
        var open = new Queue<(int X, int Z)>();
        var start = Nearest(aim);
        steps[Index(start.X, start.Z)] = 0;
        open.Enqueue(start);
        while (open.TryDequeue(out var at))
            foreach (var way in Ways)
            {
                var next = (X: at.X + way.X, Z: at.Z + way.Z);
                if (!CanStep(at, way) || steps[Index(next.X, next.Z)] != Unreachable) continue;
                steps[Index(next.X, next.Z)] = steps[Index(at.X, at.Z)] + 1;
                open.Enqueue(next);
            }
        return new Distances(this, steps);
    }

    /// <summary>Nobody cuts a corner.</summary>
    private bool CanStep((int X, int Z) at, (int X, int Z) way) =>
        IsFree(at.X + way.X, at.Z + way.Z) && IsFree(at.X + way.X, at.Z) && IsFree(at.X, at.Z + way.Z);

    private (int X, int Z) Nearest(Vector3 place)
    {
        if (IsFree(place.X, place.Z)) return ((int)MathF.Round(place.X), (int)MathF.Round(place.Z));
        var nearest = _free.MinBy(free => Vector3.DistanceSquared(free, place with { Y = 0 }));
        return ((int)nearest.X, (int)nearest.Z);
    }

    private bool IsFree(int x, int z)
    {
        var (column, row) = (x - _left, _rows.Length - 1 - (z - _bottom));
        return (uint)row < (uint)_rows.Length && (uint)column < (uint)_rows[row].Length && _rows[row][column] != '#';
    }

    private int Index(int x, int z) => (z - _bottom) * _rows[0].Length + x - _left;

    /// <summary>The way to one place, from wherever one is.</summary>
    public sealed class Distances(WalkPlan plan, int[] steps)
    {
        /// <summary>The block to go to next; where one stands when that is the place, or when no way leads there.</summary>
        public Vector3 Next(Vector3 from)
        {
            var at = plan.Nearest(from);
            var (best, least) = (at, steps[plan.Index(at.X, at.Z)]);
            foreach (var way in Ways)
            {
                if (!plan.CanStep(at, way)) continue;
                var next = (X: at.X + way.X, Z: at.Z + way.Z);
                if (steps[plan.Index(next.X, next.Z)] is var count && count < least) (best, least) = (next, count);
            }
            return new Vector3(best.X, 0, best.Z);
        }
    }
}
