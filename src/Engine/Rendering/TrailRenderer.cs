using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>Draws a ribbon along the way that its object took in the last moments.</summary>
public sealed class TrailRenderer : Visual
{
    private readonly List<(Vector3 Place, float Age)> _points = []; // the newest last

    public TrailRenderer() => CastsShadow = false;

    /// <summary>Seconds until a place on the way is forgotten.</summary>
    public float Lifetime { get; set; } = 0.5f;

    /// <summary>At the object; it narrows towards the end.</summary>
    public float Width { get; set; } = 0.2f;

    public Color Color { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White.WithAlpha(0);
    public bool Glows { get; set; }

    /// <summary>Units to move before the next bend.</summary>
    public float Step { get; set; } = 0.1f;

    /// <summary>Off lets the ribbon fade where it is.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>Forgets the way, for an object that was put somewhere else.</summary>
    public void Clear()
    {
        _points.Clear();
        Touch();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Clear();
    }

    protected internal override void OnLateUpdate()
    {
        var position = Transform.Position;
        var hasMoved = IsEmitting && (_points.Count == 0 || Vector3.DistanceSquared(_points[^1].Place, position) >= Step * Step);
        if (_points.Count == 0 && !hasMoved)
            return;

        for (var i = 0; i < _points.Count; i++)
            _points[i] = _points[i] with { Age = _points[i].Age + Time.Delta };
        var expired = 0;
        while (expired < _points.Count && _points[expired].Age >= Lifetime)
            expired++;
        // A resting object keeps its last place, so that nothing has to be drawn until it moves.
        if (IsEmitting && !hasMoved && expired == _points.Count)
            expired--;
        if (_points.Count > 1 || expired > 0)
            Touch();
        _points.RemoveRange(0, expired);
        if (hasMoved)
            _points.Add((position, 0));
    }

    private protected override Ball Measure()
    {
        var (min, max) = (World.Translation, World.Translation);
        foreach (var (place, _) in _points)
            (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
        return new Ball((min + max) / 2, Vector3.Distance(min, max) / 2 + Width);
    }

    internal override void Collect(DrawList list)
    {
        if (_points.Count < 2)
            return;
        var first = list.Quads.Count;
        for (var i = 1; i < _points.Count; i++)
        {
            var (from, to) = (_points[i - 1], _points[i]);
            list.Quads.Add(
                from.Place - Side(i - 1),
                from.Place + Side(i - 1),
                to.Place + Side(i),
                to.Place - Side(i),
                new Rect(0, 0, 1, 1),
                ColorAt(from.Age),
                ColorAt(to.Age)
            );
        }
        list.AddQuads(first, Host.Current.Renderer.FlatMaterials.For(null, Glows), Reach.Center);

        Vector3 Side(int place)
        {
            var along = _points[Math.Min(place + 1, _points.Count - 1)].Place - _points[Math.Max(place - 1, 0)].Place;
            var side = Vector3.Cross(along, list.Eye - _points[place].Place);
            var length = side.Length();
            return length < 1e-6f ? Vector3.Zero : side / length * Width / 2 * (1 - _points[place].Age / Lifetime);
        }
    }

    private Vector4 ColorAt(float age) => Color.Lerp(Color, EndColor, Math.Clamp(age / Lifetime, 0, 1)).ToVector4();
}
