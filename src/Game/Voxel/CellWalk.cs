namespace Hubbub.Game.Voxel;

/// <summary>
/// The cells a ray passes through, in order, where cell (x, y, z) reaches from (x, y, z) to one further on each axis.
/// The last one is the first that lies beyond the distance. Made for <c>foreach</c>; it allocates nothing.
/// </summary>
public struct CellWalk
{
    /// <summary>Ends a walk whose distance is infinite.</summary>
    private const float Longest = 10_000;

    /// <summary>A direction shorter than this along an axis never leaves its cell on that axis.</summary>
    private const float Shortest = 0.0001f;

    private readonly Axis _x,
        _y,
        _z;
    private readonly double _reach;
    private double _nextX,
        _nextY,
        _nextZ,
        _travelled;
    private Vector3i _cell;
    private bool _started;

    public CellWalk(Vector3 origin, Vector3 direction, float maxDistance)
    {
        _cell = new Vector3i((int)MathF.Floor(origin.X), (int)MathF.Floor(origin.Y), (int)MathF.Floor(origin.Z));
        _x = new Axis(origin.X, direction.X, out _nextX);
        _y = new Axis(origin.Y, direction.Y, out _nextY);
        _z = new Axis(origin.Z, direction.Z, out _nextZ);
        _reach = MathF.Min(maxDistance, Longest) / direction.Length();
    }

    /// <summary>Cells are named as by cutting off a place's fraction: the last one below zero counts as the first above.</summary>
    public bool Truncates { get; init; }

    public readonly Vector3i Current => Truncates ? new Vector3i(TowardsZero(_cell.x), TowardsZero(_cell.y), TowardsZero(_cell.z)) : _cell;

    public readonly CellWalk GetEnumerator() => this;

    public bool MoveNext()
    {
        if (!_started)
            return _started = true;
        if (!(_travelled <= _reach))
            return false; // also when the ray holds something that is no number

        if (_nextX < _nextY && _nextX < _nextZ)
        {
            _travelled = _nextX;
            _nextX += _x.Width;
            _cell = _cell with { x = _cell.x + _x.Step };
        }
        else if (_nextY < _nextZ)
        {
            _travelled = _nextY;
            _nextY += _y.Width;
            _cell = _cell with { y = _cell.y + _y.Step };
        }
        else
        {
            _travelled = _nextZ;
            _nextZ += _z.Width;
            _cell = _cell with { z = _cell.z + _z.Step };
        }
        return _travelled < double.PositiveInfinity;
    }

    private static int TowardsZero(int floor) => floor < 0 ? floor + 1 : floor;

    private readonly struct Axis
    {
        public readonly int Step;

        /// <summary>How far the ray goes to cross one cell.</summary>
        public readonly double Width;

        public Axis(float origin, float direction, out double firstSide)
        {
            Step = !float.IsFinite(direction) || MathF.Abs(direction) < Shortest ? 0 : MathF.Sign(direction);
            Width = Step == 0 ? double.PositiveInfinity : 1 / Math.Abs((double)direction);
            var behind = origin - Math.Floor((double)origin);
            firstSide = Step == 0 ? double.PositiveInfinity : (Step > 0 ? 1 - behind : behind) * Width;
        }
    }
}
