using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>How much light is left on the ground around the feet of the models that stand on it.</summary>
internal sealed class ContactShade
{
    private const float Reach = 0.9f,
        Strength = 0.22f;

    /// <summary>A box whose underside is higher above the ground does not touch it.</summary>
    private const float Gap = 0.2f;

    /// <summary>From the middle of a tile to beyond its corners.</summary>
    private const float TileReach = 0.75f;

    private readonly Dictionary<int, List<Footprint>> _byTile = [];
    private readonly Vector2 _start;
    private readonly int _columns;
    private readonly int _rows;

    public ContactShade(Ground ground, int columns, int rows)
    {
        _start = ground.Start;
        _columns = columns;
        _rows = rows;
        if (!Matrix4x4.Invert(ground.Transform.ToWorldMatrix, out var toGround))
            return;
        foreach (var model in ground.GameObject.GetComponentsInChildren<BlockModel>())
            Add(new ModelGroup { Boxes = model.Boxes, Groups = model.Groups }, model.Transform.ToWorldMatrix * toGround);
    }

    /// <summary>What may darken a tile, counted from the plan's lower left one.</summary>
    public ReadOnlySpan<Footprint> Near(int x, int z) => CollectionsMarshal.AsSpan(_byTile.GetValueOrDefault(z * _columns + x));

    public static float LightAt(Vector2 place, ReadOnlySpan<Footprint> near)
    {
        var light = 1f;
        foreach (ref readonly var footprint in near)
        {
            var nearness = 1 - footprint.DistanceTo(place) / Reach;
            if (nearness > 0)
                light = Math.Min(light, 1 - Strength * nearness * nearness);
        }
        return light;
    }

    private void Add(ModelGroup group, in Matrix4x4 outer)
    {
        var place = group.ToMatrix() * outer;
        foreach (var box in group.Boxes)
        {
            var underside = Vector3.Transform(box.At, place);
            if (underside.Y is < -Gap or > Gap)
                continue;
            var (right, ahead) = (Vector3.TransformNormal(Vector3.UnitX, place), Vector3.TransformNormal(Vector3.UnitZ, place));
            Add(new Footprint(Flat(underside), Flat(right), Flat(ahead), new Vector2(box.Size.X, box.Size.Z) / 2));
        }
        foreach (var inner in group.Groups)
            Add(inner, place);

        static Vector2 Flat(Vector3 vector) => new(vector.X, vector.Z);
    }

    private void Add(Footprint footprint)
    {
        var around = footprint.Extent + new Vector2((Reach + TileReach) * MathF.Sqrt(2));
        var from = Vector2.Max(footprint.Middle - around - _start, Vector2.Zero);
        var to = Vector2.Min(footprint.Middle + around - _start, new Vector2(_columns - 1, _rows - 1));
        for (var z = (int)from.Y; z <= to.Y; z++)
        for (var x = (int)from.X; x <= to.X; x++)
            if (footprint.DistanceTo(_start + new Vector2(x, z)) < Reach + TileReach)
                (CollectionsMarshal.GetValueRefOrAddDefault(_byTile, z * _columns + x, out _) ??= []).Add(footprint);
    }

    /// <summary>A rectangle that lies on the ground, perhaps turned and scaled.</summary>
    public readonly record struct Footprint(Vector2 Middle, Vector2 Right, Vector2 Ahead, Vector2 Half)
    {
        /// <summary>Half the size of a square around it, however it is turned.</summary>
        public Vector2 Extent => new(Half.Length() * Math.Max(Right.Length(), Ahead.Length()));

        public float DistanceTo(Vector2 place)
        {
            var scale = Math.Max(Right.Length(), 1e-6f);
            var from = place - Middle;
            var local = new Vector2(Vector2.Dot(from, Right), Vector2.Dot(from, Ahead)) / scale;
            return Vector2.Max(Vector2.Abs(local) - Half * scale, Vector2.Zero).Length();
        }
    }
}
