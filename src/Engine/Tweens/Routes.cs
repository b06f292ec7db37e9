namespace Hubbub.Engine.Tweens;

/// <summary>A way through space from wherever the traveller stands.</summary>
public abstract class Route
{
    /// <summary>The place after the share <paramref name="t"/> of the way.</summary>
    public abstract Vector3 At(Vector3 start, float t);

    /// <summary>Passes through every point in a smooth line.</summary>
    public static Route Through(params Vector3[] points) => new CatmullRom(points);

    /// <summary>Hops to <paramref name="target"/>, each time <paramref name="height"/> above the straight line.</summary>
    public static Route Jump(Vector3 target, float height, int hops = 1) => new Hops(target, height, hops);

    private sealed class CatmullRom(Vector3[] points) : Route
    {
        public override Vector3 At(Vector3 start, float t)
        {
            if (points.Length == 0)
                return start;
            var section = Math.Clamp((int)MathF.Floor(t * points.Length), 0, points.Length - 1);
            var (a, b, c, d) = (Point(section - 1), Point(section), Point(section + 1), Point(section + 2));
            t = t * points.Length - section;
            return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));

            Vector3 Point(int place) => place <= 0 ? start : points[Math.Min(place, points.Length) - 1];
        }
    }

    private sealed class Hops(Vector3 target, float height, int count) : Route
    {
        public override Vector3 At(Vector3 start, float t)
        {
            var hop = t * count % 1;
            return start + (target - start) * t + Vector3.UnitY * (4 * height * hop * (1 - hop));
        }
    }
}

/// <summary>Leads a transform along a route, in the world or in its parent's space.</summary>
internal sealed class RouteTween : TweenState
{
    private Transform _traveller = null!;
    private Route _route = null!;
    private bool _local;
    private Vector3 _start;

    public void Set(Transform traveller, Route route, bool local) => (_traveller, _route, _local) = (traveller, route, local);

    protected override void Begin() => _start = _local ? _traveller.LocalPosition : _traveller.Position;

    protected override void Apply(float share)
    {
        var place = Relative ? _start + _route.At(Vector3.Zero, share) : _route.At(_start, share);
        if (_local)
            _traveller.LocalPosition = place;
        else
            _traveller.Position = place;
    }
}
