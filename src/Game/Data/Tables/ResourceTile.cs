using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

/// <summary>A tile that maps are built of: a block with faces, or an object of its own.</summary>
public sealed class ResourceTile : ResourceBase
{
    public enum Type
    {
        NORMAL,
        LADDER,
    }

    public static ResourceTile? Get(int id) => ResourceManager.Get().GetTileByID(id);

    public override string GetCategory() => "Tile";

    public Type type { get; init; }

    /// <summary>The object that shows the tile in place of a block.</summary>
    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;

    public bool HasTemplate => prefab.HasName;
    public Vector3 offset { get; init; }

    // Its place among the tiles to build with; higher orders come first
    public LazyLoad<Sprite> sprite
    {
        get => field.HasName ? field : Icon;
        init;
    } = LazyLoad<Sprite>.None;
    public bool visible { get; init; } = true;
    public int tab { get; init; }
    public int order { get; init; }

    /// <summary>Seconds that it takes to build.</summary>
    public float time { get; init; }

    /// <summary>The modes that have the tile; none means all.</summary>
    [Element("Limit")]
    public IReadOnlyList<TileLimit> limits { get; init; } = [];

    // How many cells beyond its own it takes up, seen from its facing
    public int marginLeft { get; init; }
    public int marginRight { get; init; }
    public int marginUp { get; init; }
    public int marginBack { get; init; }
    public int marginFoward { get; init; }

    // The parts of an atlas on its faces
    [Element("Faces/Type")]
    public string cubeType { get; init; } = "";

    [Element("Faces/Atlas")]
    public int atlas { get; init; }

    [Element("Faces/Side")]
    public Rect side { get; init; }

    [Element("Faces/Slice")]
    public Rect slice { get; init; }

    [Element("Faces/Face")]
    public Rect face { get; init; }

    [Element("Faces/Forward")]
    public Rect forward { get; init; }

    [Element("Faces/Back")]
    public Rect back { get; init; }

    [Element("Faces/Right")]
    public Rect right { get; init; }

    [Element("Faces/Left")]
    public Rect left { get; init; }

    [Element("Faces/Up")]
    public Rect up { get; init; }

    [Element("Faces/Down")]
    public Rect down { get; init; }

    /// <summary>How many a map of that mode must and may have; none where any number will do.</summary>
    public TileLimit? LimitIn(int mode) => limits.FirstOrDefault(limit => limit.mode == mode);

    public bool IsAllowedIn(int mode) => limits.Count == 0 || LimitIn(mode) != null;

    public bool HasMargins => (marginLeft | marginRight | marginUp | marginBack | marginFoward) != 0;

    private LazyLoad<Sprite> Icon =>
        field ??= HasTemplate ? new LazyLoad<Sprite>(prefab.Name) : new LazyLoad<Sprite>($"Tiles/{id}", _ => TilePicture.Draw(this));

    /// <summary>How many of a tile a map of that mode must and may have.</summary>
    public sealed record TileLimit
    {
        public int mode { get; init; }
        public int min { get; init; }
        public int max { get; init; }
    }
}
