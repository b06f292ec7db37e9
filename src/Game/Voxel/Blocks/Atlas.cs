using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

/// <summary>What the faces of an atlas are made of.</summary>
public enum Surface
{
    Solid,
    Plants,
    Glass,
    Water,
}

/// <summary>A picture with the faces of many blocks, cut into equal tiles, and how it is drawn.</summary>
[TemplateData(IsShared = true)]
public sealed class Atlas
{
    /// <summary>
    /// Below whatever else one sees through, though the middle of a chunk may be nearer, and before faded models, which hide what follows.
    /// </summary>
    private const int WaterOrder = -2;

    private AtlasPicture? _painted;

    /// <summary>The text it is painted from; without one all faces are white.</summary>
    public string picture { get; set; } = "";

    public Surface surface { get; set; }

    public int width { get; set; } = 1;
    public int height { get; set; } = 1;

    /// <summary>The picture has transparent parts, so its blocks let light through.</summary>
    public bool alpha => surface != Surface.Solid;

    public Material material => field ??= CreateMaterial();

    /// <summary>None without a picture.</summary>
    public ImageTexture? texture => field ??= _painted == null ? null : ImageTexture.FromPixels(_painted.Width, _painted.Pixels);

    public float GetTileSizeX() => 1f / width;

    public float GetTileSizeY() => 1f / height;

    /// <summary>Reads the picture, which knows how many tiles there are.</summary>
    /// <exception cref="FormatException">It cannot be painted.</exception>
    internal void Load()
    {
        if (picture == "")
            return;
        _painted = AtlasPicture.Read(Host.Current.Content.ReadText(picture) ?? throw new FormatException($"There is no {picture}."));
        (width, height) = (_painted.Columns, _painted.Rows);
    }

    private Material CreateMaterial()
    {
        var made = new Material("Terrain" + surface)
        {
            Blend = surface switch
            {
                Surface.Solid => BlendMode.Opaque,
                Surface.Plants => BlendMode.Cutout,
                _ => BlendMode.Alpha,
            },
            Order = surface == Surface.Water ? WaterOrder : 0,
        };
        if (surface == Surface.Plants)
            made.Set("_FacesUp", 1);
        if (texture != null)
            made.Set("_MainTex", texture);
        return made;
    }
}
