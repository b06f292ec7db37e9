namespace Hubbub.Engine.Rendering.Models;

/// <summary>How much light is left on the ground around the feet of the models that stand on it.</summary>
internal sealed class ContactShade
{
    private const float Reach = 0.9f,
        Strength = 0.22f;

    /// <summary>A box whose underside is higher above the ground does not touch it.</summary>
    private const float Gap = 0.2f;

    private readonly List<Footprint> _footprints = [];

    public ContactShade(Ground ground)
    {
        if (!Matrix4x4.Invert(ground.Transform.ToWorldMatrix, out var toGround))
            return;
        foreach (var model in ground.GameObject.GetComponentsInChildren<BlockModel>())
            Add(new ModelGroup { Boxes = model.Boxes, Groups = model.Groups }, model.Transform.ToWorldMatrix * toGround);
    }

    public bool Reaches(Vector2 tile)
    {
        foreach (var footprint in _footprints)
            if (footprint.DistanceTo(tile) < Reach + 0.75f)
                return true;
        return false;
    }

    public float LightAt(Vector2 place)
    {
        var light = 1f;
        foreach (var footprint in _footprints)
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
            _footprints.Add(new Footprint(Flat(underside), Flat(right), Flat(ahead), new Vector2(box.Size.X, box.Size.Z) / 2));
        }
        foreach (var inner in group.Groups)
            Add(inner, place);

        static Vector2 Flat(Vector3 vector) => new(vector.X, vector.Z);
    }

    /// <summary>A rectangle that lies on the ground, perhaps turned and scaled.</summary>
    private readonly record struct Footprint(Vector2 Middle, Vector2 Right, Vector2 Ahead, Vector2 Half)
    {
        public float DistanceTo(Vector2 place)
        {
            var scale = Math.Max(Right.Length(), 1e-6f);
            var from = place - Middle;
            var local = new Vector2(Vector2.Dot(from, Right), Vector2.Dot(from, Ahead)) / scale;
            return Vector2.Max(Vector2.Abs(local) - Half * scale, Vector2.Zero).Length();
        }
    }
}
