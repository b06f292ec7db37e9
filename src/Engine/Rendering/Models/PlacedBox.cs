namespace Hubbub.Engine.Rendering.Models;

/// <summary>A box of a model after all that its groups do to it.</summary>
/// <param name="Color">As an amount of light.</param>
/// <param name="Half">From its middle to its corner, with sharp edges.</param>
/// <param name="Radius">Of its edges.</param>
/// <param name="Place">Leads from its middle into the model.</param>
internal readonly record struct PlacedBox(Vector4 Color, Vector3 Half, float Radius, int Dye, bool Glow, Matrix4x4 Place)
{
    public static PlacedBox[] ListOf(ModelGroup model)
    {
        var boxes = new List<PlacedBox>();
        Add(boxes, model, Matrix4x4.Identity);
        return [.. boxes];
    }

    /// <summary>
    /// A corner of the box with sharp edges. They go through the middle of round ones, or their shadow would lie on those.
    /// </summary>
    /// <param name="signs">Of its three coordinates.</param>
    public Vector3 CornerAt(Vector3 signs) => Vector3.Transform(signs * (Half - new Vector3(Radius * (1 - MathF.Sqrt(0.5f)))), Place);

    /// <summary>The space that it takes up in the model.</summary>
    public Bounds Bounds
    {
        get
        {
            var flat = Half - new Vector3(Radius);
            var extents =
                Vector3.Abs(Vector3.TransformNormal(Vector3.UnitX, Place)) * flat.X
                + Vector3.Abs(Vector3.TransformNormal(Vector3.UnitY, Place)) * flat.Y
                + Vector3.Abs(Vector3.TransformNormal(Vector3.UnitZ, Place)) * flat.Z;
            return Bounds.FromCenter(Place.Translation, extents).Grown(Radius * Scale);
        }
    }

    /// <summary>How large a unit of the box is in its model.</summary>
    public float Scale => Vector3.TransformNormal(Vector3.UnitX, Place).Length();

    private static void Add(List<PlacedBox> boxes, ModelGroup group, in Matrix4x4 outer)
    {
        var place = group.ToMatrix() * outer;
        foreach (var box in group.Boxes)
        {
            var smallest = Math.Min(box.Size.X, Math.Min(box.Size.Y, box.Size.Z));
            var radius = Math.Clamp(box.Round ?? Math.Min(0.03f, smallest / 5), 0, smallest / 2);
            var middle = box.At + Vector3.UnitY * box.Size.Y / 2;
            boxes.Add(
                new PlacedBox(box.Color.ToLinear(), box.Size / 2, radius, box.Dye, box.Glow, Matrix4x4.CreateTranslation(middle) * place)
            );
        }
        foreach (var inner in group.Groups)
            Add(boxes, inner, place);
    }
}
