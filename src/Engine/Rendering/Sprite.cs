namespace Hubbub.Engine.Rendering;

/// <summary>A part of a picture, and how it is laid out.</summary>
/// <param name="Area">In pixels of the texture, measured from its lower left corner.</param>
public sealed record Sprite(Texture Texture, Rect Area)
{
    public Sprite(Texture texture)
        : this(texture, new Rect(0, 0, texture.Width, texture.Height)) { }

    /// <summary>The point that sits on the object's position, as a share of the area.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>Edges that keep their size when the interface stretches the sprite: left, bottom, right, top in pixels.</summary>
    public Vector4 Border { get; init; }

    /// <summary>In units of the world.</summary>
    public Vector2 Size => Area.Size / PixelsPerUnit;

    /// <summary>The area as shares of the texture.</summary>
    internal Rect Uv => new(Area.X / Texture.Width, Area.Y / Texture.Height, Area.Width / Texture.Width, Area.Height / Texture.Height);

    /// <summary>Its middle, as large as it can be with those proportions.</summary>
    public Sprite Cut(float width, float height)
    {
        var scale = Math.Min(Area.Width / width, Area.Height / height);
        var size = new Vector2(width, height) * scale;
        var corner = (Area.Size - size) / 2;
        return this with { Area = new Rect(Area.X + corner.X, Area.Y + corner.Y, size.X, size.Y) };
    }

    /// <summary>A part of a texture given from its upper left corner, as picture editors count.</summary>
    public static Sprite FromTop(Texture texture, float x, float y, float width, float height) =>
        new(texture, new Rect(x, texture.Height - y - height, width, height));
}
