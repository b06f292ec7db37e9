using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Shows a flat picture in the world, upright for a viewer who looks along the object's forward axis, and seen from both sides.
/// </summary>
public sealed class SpriteRenderer : Visual
{
    public SpriteRenderer() => CastsShadow = false;

    public Sprite? Sprite
    {
        get;
        set => Set(ref field, value);
    }

    public Color Color
    {
        get;
        set => Set(ref field, value);
    } = Color.White;

    public bool FlipX
    {
        get;
        set => Set(ref field, value);
    }

    public bool FlipY
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Always turns its face to the camera.</summary>
    public bool FacesCamera
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Higher ones are drawn over lower ones, wherever they stand.</summary>
    public int Order
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>None takes a plain one with the sprite's texture.</summary>
    public Material? Material
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>A copy of the plain material of sprites with that texture.</summary>
    public static Material MaterialFor(Texture texture) => Host.Current.Renderer.FlatMaterials.For(texture).Copy();

    private protected override Ball Measure()
    {
        if (Sprite == null)
            return default;
        var reach = Sprite.Size * Vector2.Max(Sprite.Pivot, Vector2.One - Sprite.Pivot);
        return new Ball(World.Translation, Vector3.TransformNormal(new Vector3(reach, 0), World).Length()); // whatever its depth is scaled by
    }

    internal override void Collect(DrawList list)
    {
        var color = Color with { A = Color.A * list.ShareOf(this) };
        if (Sprite == null || color.A <= 0 || !Sprite.Texture.Request())
            return;
        var uv = Sprite.Uv;
        if (FlipX)
            uv = uv with { X = uv.X + uv.Width, Width = -uv.Width };
        if (FlipY)
            uv = uv with { Y = uv.Y + uv.Height, Height = -uv.Height };

        var (right, up) = (Vector3.TransformNormal(Vector3.UnitX, World), Vector3.TransformNormal(Vector3.UnitY, World));
        if (FacesCamera)
            (right, up) = (list.Right * right.Length(), list.Up * up.Length());
        (right, up) = (right * Sprite.Size.X, up * Sprite.Size.Y);
        var corner = World.Translation - right * Sprite.Pivot.X - up * Sprite.Pivot.Y;

        var first = list.Quads.Count;
        list.Quads.Add(corner, corner + up, corner + up + right, corner + right, uv, color);
        list.AddQuads(first, Material ?? Host.Current.Renderer.FlatMaterials.For(Sprite.Texture), Reach.Center, Order);
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        Touch();
    }
}
