namespace Hubbub.Engine.Rendering.Models;

/// <summary>What a letter of a <see cref="Ground"/>'s plan stands for.</summary>
[TemplateData]
public sealed class GroundTile
{
    public char Letter { get; set; }
    public Color Color { get; set; } = Color.White;

    /// <summary>A second colour that takes turns with the first.</summary>
    public Color? Other { get; set; }

    /// <summary>The two colours lie wild instead of in a chequered pattern.</summary>
    public bool Wild { get; set; }

    public float Height { get; set; }

    /// <summary>How steps on it sound, in the game's words.</summary>
    public string Surface { get; set; } = "";

    public Color ColorAt(int x, int z) => Other is { } other && (Wild ? Scatter(x, z) : x + z & 1) != 0 ? other : Color;

    /// <summary>0 or 1, without a pattern that the eye would find.</summary>
    private static int Scatter(int x, int z)
    {
        var mixed = (uint)(x * 73856093 ^ z * 19349663) * 2654435761;
        return (int)(mixed >> 16 & 1);
    }
}
