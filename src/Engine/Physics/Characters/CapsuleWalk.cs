using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>
/// One move of an upright capsule: up, then along, then down. It never comes nearer to anything than a hair inside its own skin,
/// so the surfaces it rests on are never in the way of its next move.
/// </summary>
internal sealed partial class CapsuleWalk
{
    /// <summary>The outer layer of the capsule in which surfaces count as touched.</summary>
    private const float Skin = 0.01f;

    /// <summary>Touches steeper than this carry nobody: the capsule slips off the edge or down the wall.</summary>
    private const float SteepestHold = 0.25f;

    /// <summary>Going up, it slips round everything that is not a real ceiling.</summary>
    private const float FlattestCeiling = 0.7f;

    private const int Turns = 5;

    /// <summary>Who slips round things also loses less speed along a wall: by up to this factor.</summary>
    private const float MaxGlide = 1.5f;

    /// <summary>Blocks per second at which it slips round something, and the grid on which it looks for the way past.</summary>
    private const float SlipSpeed = 4,
        SlipGrid = 0.2f;

    private CharacterController _owner = null!;
    private List<Solid> _near = null!;
    private Convex _core;
    private float _walkable,
        _stepOffset,
        _speed;

    /// <summary>Other characters hold nobody meanwhile, or a crowd on one spot would never part.</summary>
    private bool _givesWay;

    /// <summary>The side to which it slipped in the last move; none if it did not.</summary>
    private Vector3 _side;

    public TouchedSides Touched { get; private set; }

    private float Foot => _core.Center.Y - _core.X.Y - _core.Radius - Skin;

    /// <summary>Returns how far it came.</summary>
    public Vector3 Go(CharacterController owner, in Convex capsule, Vector3 offset)
    {
        _owner = owner;
        _core = capsule.WithRadius(MathF.Max(capsule.Radius - Skin, Skin));
        _walkable = MathF.Cos(owner.SlopeLimit * MathF.PI / 180);
        _stepOffset = MathF.Max(0, owner.StepOffset);
        _speed = Time.Delta > 0 ? Directions.Flat(offset).Length() / Time.Delta : 0;
        _firstHit = _hits.Count;
        Touched = TouchedSides.None;
        _near = PhysicsWorld.Current.Borrow();
        var reach = offset.Length() + _stepOffset + 5 * Skin;
        Look(reach);

        _givesWay = true;
        GetFree(reach);
        _givesWay = false;
        if (offset.Y > 0)
            GoUpright(offset.Y, FlattestCeiling);
        if (Directions.Flat(offset) is var way && way != default)
        {
            var start = _core.Center;
            GoAlong(way, maySteps: offset.Y <= 0);
            var isHeld = offset.Y < 0 && owner.SlipWidth > 0 && Vector3.Dot(_core.Center - start, way) < way.LengthSquared() / 2;
            _side = isHeld ? SlipRound(Directions.Unit(way)) : default;
        }
        if (offset.Y < 0)
        {
            GoUpright(offset.Y, SteepestHold);
            NoteTouches(-Vector3.UnitY);
        }
        else if (offset == default)
            NoteTouches(default);

        PhysicsWorld.Current.Return(_near);
        return _core.Center - capsule.Center;
    }

    private void Look(float reach)
    {
        _near.Clear();
        var filter = new ObstacleFilter(_owner, PhysicsWorld.Current.Collisions);
        PhysicsWorld.Current.Find(new Reach(_core.Bounds.Grown(reach)), ref filter, _near);
    }

    /// <summary>
    /// Gives way to whatever moved into it, a rising platform, a door or another player, and settles on its skin again. It walks there, or
    /// something large would press it through a wall. Where there is too little room for that it stays: pushed from side to side it would
    /// tremble. It only gets as thin as that place, and so it can walk out again.
    /// </summary>
    private void GetFree(float reach)
    {
        var start = _core;
        var first = FindTightest();
        var tightest = first;
        for (var i = 0; i < Turns && tightest.Gap < Skin * 0.9f; i++)
        {
            var push = Skin - tightest.Gap;
            Look(reach + push);
            GoUpright(tightest.Normal.Y * push, FlattestCeiling);
            GoAlong(Directions.Flat(tightest.Normal) * push, maySteps: true);
            tightest = FindTightest();
        }
        if (tightest.Gap >= Skin * 0.9f || tightest.Gap >= first.Gap + Skin)
            return;
        _core = start;
        var excess = MathF.Min(Skin - first.Gap, _core.Radius - Skin);
        if (excess > 2 * Skin)
            _core = Convex.Capsule(_core.Center, _core.X + Vector3.UnitY * excess, _core.Radius - excess);
    }

    private Proximity FindTightest()
    {
        var tightest = new Proximity(Skin, default, default);
        var whole = _core.Bounds.Grown(Skin);
        foreach (var solid in _near)
        {
            if (!solid.Bounds.Overlaps(whole) || solid.Collider.Body?.Solver != null)
                continue; // bodies give way to us
            var proximity = Proximity.Of(_core, solid.Shape);
            if (proximity.Gap < tightest.Gap)
                tightest = proximity;
        }
        return tightest;
    }

    /// <summary>Straight up or down, slipping past what it only grazes.</summary>
    private void GoUpright(float height, float steepest)
    {
        var direction = new Vector3(0, MathF.Sign(height), 0);
        var rest = MathF.Abs(height);
        for (var i = 0; i < Turns; i++)
        {
            var isFree = !IsBlocked(direction, rest, out var distance, out var touch);
            _core = _core.MovedBy(direction * distance);
            if (isFree)
                return;
            if (height > 0)
                Note(touch, direction);
            if (MathF.Abs(touch.Proximity.Normal.Y) > steepest)
                return;

            var along = direction - touch.Proximity.Normal * Vector3.Dot(direction, touch.Proximity.Normal);
            rest = (rest - distance) * along.Length();
            direction = Directions.Unit(along);
        }
    }

    private void GoAlong(Vector3 way, bool maySteps)
    {
        var rest = way;
        Vector3 slope = Vector3.UnitY,
            wall = default;
        for (var i = 0; i < Turns; i++)
        {
            // Uphill it keeps its speed over ground.
            var motion = rest + Vector3.UnitY * MathF.Max(0, -Vector3.Dot(rest, slope) / slope.Y);
            var length = motion.Length();
            if (length < 1e-6f)
                return;
            var direction = motion / length;
            var isFree = !IsBlocked(direction, length, out var distance, out var touch);
            _core = _core.MovedBy(direction * distance);
            if (isFree)
                return;

            rest *= 1 - distance / length;
            Note(touch, direction);
            var normal = touch.Proximity.Normal;
            if (normal.Y >= _walkable)
            {
                slope = normal;
                continue;
            }
            if (maySteps && StepsUp(ref rest))
                continue;

            var side = Directions.Unit(Directions.Flat(normal));
            var left = rest.Length();
            rest -= side * MathF.Min(0, Vector3.Dot(rest, side));
            if (_owner.SlipWidth > 0)
                rest *= Math.Clamp(left / MathF.Max(rest.Length(), 1e-6f), 1, MaxGlide);
            if (Vector3.Dot(rest, wall) < -1e-6f || Vector3.Dot(rest, way) <= 0)
                return; // a corner
            wall = side;
        }
    }

    /// <summary>
    /// Nobody should hang on a post or a crate: it goes a little to one side if the way is free there, but not over an edge. It keeps to
    /// that side, or it would go to and fro where both are as far.
    /// </summary>
    /// <returns>The side; none if there is no way past.</returns>
    private Vector3 SlipRound(Vector3 ahead)
    {
        Look(_owner.SlipWidth + 2 * _core.Radius);
        var side = Vector3.Cross(Vector3.UnitY, ahead);
        if (Vector3.Dot(side, _side) < 0)
            side = -side;
        var aside = FindWayPast(side, ahead);
        if ((_side == default || float.IsInfinity(aside)) && FindWayPast(-side, ahead) is var other && other < aside)
            (side, aside) = (-side, other);
        if (float.IsInfinity(aside))
            return default;
        _core = _core.MovedBy(side * MathF.Min(aside, SlipSpeed * Time.Delta));
        return side;
    }

    /// <summary>How far it has to go to that side; infinite if it cannot get past there.</summary>
    private float FindWayPast(Vector3 side, Vector3 ahead)
    {
        var start = _core;
        IsBlocked(side, _owner.SlipWidth, out var room, out _);
        for (var aside = SlipGrid; aside <= room; aside += SlipGrid)
        {
            _core = start.MovedBy(side * aside);
            var isPast = !IsBlocked(ahead, 2 * _core.Radius, out _, out _) && IsBlocked(-Vector3.UnitY, aside, out _, out _);
            _core = start;
            if (isPast)
                return aside;
        }
        return float.PositiveInfinity;
    }

    /// <summary>Tries to stand on what is in the way: lifts the capsule, moves it on and sets it down again.</summary>
    private bool StepsUp(ref Vector3 rest)
    {
        var start = _core;
        var foot = Foot;
        var ahead = Directions.Unit(rest);
        var length = rest.Length();

        IsBlocked(Vector3.UnitY, _stepOffset, out var lift, out _);
        _core = _core.MovedBy(Vector3.UnitY * lift);
        // From a standstill the first move is tiny; the step has to carry the capsule all the same.
        // A long move takes one step at a time, or it would come down too high up a stair.
        IsBlocked(ahead, Math.Clamp(length, _core.Radius * 0.1f, _core.Radius), out var distance, out _);
        _core = _core.MovedBy(ahead * distance);
        if (
            distance > 0
            && IsBlocked(-Vector3.UnitY, lift, out var drop, out var ground)
            && lift - drop > 1e-4f
            && ground.Proximity.Point.Y - foot <= _stepOffset + 1e-3f
            && ground.Solid.Collider.Body?.Solver == null
            && ground.Solid.Shape.FaceAt(ground.Proximity.Point, ground.Proximity.Normal, -Vector3.UnitY).Y >= _walkable
        )
        {
            _core = _core.MovedBy(-Vector3.UnitY * drop);
            rest = ahead * MathF.Max(0, length - distance);
            return true;
        }
        _core = start;
        return false;
    }

    /// <summary>Looks how far the capsule can go before the first obstacle is a skin away.</summary>
    private bool IsBlocked(Vector3 direction, float length, out float distance, out Touch touch)
    {
        touch = default;
        var reach = length + 4 * Skin; // the core comes later than the skin around it
        var first = float.PositiveInfinity;
        var way = _core.Bounds.Union(_core.MovedBy(direction * reach).Bounds);
        foreach (var solid in _near)
            if (
                solid.Bounds.Overlaps(way)
                && !(_givesWay && solid.Collider is CharacterController)
                && Proximity.Sweep(_core, direction * reach, solid.Shape, out var fraction, out var proximity)
                && fraction < first
                && Closing(proximity) > 1e-3f
            ) // else it leads along it or away from it
                (first, touch) = (fraction, new Touch(solid, proximity));

        var free = float.IsInfinity(first) ? length : first * reach - Skin / Closing(touch.Proximity);
        distance = Math.Clamp(free, 0, length);
        return free < length;

        float Closing(in Proximity proximity) => -Vector3.Dot(direction, proximity.Normal);
    }

    private readonly record struct Touch(Solid Solid, Proximity Proximity);

    /// <summary>Everything solid but the character itself and what it carries.</summary>
    private readonly struct ObstacleFilter(CharacterController owner, CollisionMatrix collisions) : IColliderFilter
    {
        public bool Accepts(Collider collider) =>
            !collider.IsTrigger && collisions.Collide(owner, collider) && !IsCarried(collider.Transform);

        private bool IsCarried(Transform? at)
        {
            while (at != null && at != owner.Transform)
                at = at.Parent;
            return at != null;
        }
    }
}
