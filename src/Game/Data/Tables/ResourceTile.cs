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

    /// <summary>A tile that no table has.</summary>
    public ResourceTile() { }

    public ResourceTile(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        sprite = new LazyLoad<Sprite>(e.GetChildLocalizedText("Sprite", $"Tiles/{id}.png"));
        prefab = e.GetChildAsset<Template>("Prefab");
        offset = new Vector3(e.GetChildFloat("OffsetX"), e.GetChildFloat("OffsetY"), e.GetChildFloat("OffsetZ"));
        time = e.GetChildFloat("Time");
        limits = e.ReadChildren("Limit", limit => new TileLimit(limit));
        if (e.GetChild("Faces") is not { } faces)
            return;
        cubeType = faces.GetAttributeText("Type", "");
        atlas = faces.GetAttributeInt("Atlas");
        side = ReadFace(faces, "Side");
        slice = ReadFace(faces, "Slice");
        face = ReadFace(faces, "Face");
        forward = ReadFace(faces, "Forward");
        back = ReadFace(faces, "Back");
        right = ReadFace(faces, "Right");
        left = ReadFace(faces, "Left");
        up = ReadFace(faces, "Up");
        down = ReadFace(faces, "Down");
    }

    public static ResourceTile? Get(int id) => ResourceManager.Get().GetTileByID(id);

    public override string GetCategory() => "Tile";

    public Type type { get; init; }

    /// <summary>The object that shows the tile in place of a block.</summary>
    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;

    /// <summary>Loads it. A tile whose template is missing is shown as its block.</summary>
    public bool HasTemplate => prefab.Get() != null;

    public Vector3 offset { get; init; }

    // Its place among the tiles to build with; higher orders come first
    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;
    public bool visible { get; init; } = true;
    public int tab { get; init; }
    public int order { get; init; }

    /// <summary>Seconds that it takes to build.</summary>
    public float time { get; init; }

    /// <summary>The modes that have the tile; none means all.</summary>
    public IReadOnlyList<TileLimit> limits { get; init; } = [];

    // How many cells beyond its own it takes up, seen from its facing
    public int marginLeft { get; init; }
    public int marginRight { get; init; }
    public int marginUp { get; init; }
    public int marginBack { get; init; }
    public int marginFoward { get; init; }

    // The parts of an atlas on its faces
    public string cubeType { get; init; } = "";
    public int atlas { get; init; }
    public Rect side { get; init; }
    public Rect slice { get; init; }
    public Rect face { get; init; }
    public Rect forward { get; init; }
    public Rect back { get; init; }
    public Rect right { get; init; }
    public Rect left { get; init; }
    public Rect up { get; init; }
    public Rect down { get; init; }

    /// <summary>How many a map of that mode must and may have; none where any number will do.</summary>
    public TileLimit? LimitIn(int mode) => limits.FirstOrDefault(limit => limit.mode == mode);

    public bool IsAllowedIn(int mode) => limits.Count == 0 || LimitIn(mode) != null;

    public bool HasMargins => (marginLeft | marginRight | marginUp | marginBack | marginFoward) != 0;

    /// <summary>Reads "x,y,width,height".</summary>
    public static Rect ParseRect(string text)
    {
        var numbers = DataNumbers.Floats(text, 4);
        return new Rect(numbers[0], numbers[1], numbers[2], numbers[3]);
    }

    /// <summary>Unlike elsewhere, letter case counts here, and the last of a name wins.</summary>
    private static Rect ReadFace(TXMLElement faces, string name) =>
        faces.GetChildren(name).Where(child => child.name == name).Select(child => ParseRect(child.text)).LastOrDefault();

    /// <summary>How many of a tile a map of that mode must and may have.</summary>
    public sealed record TileLimit()
    {
        public TileLimit(TXMLElement e)
            : this()
        {
            mode = e.GetAttributeInt("Mode");
            min = e.GetAttributeInt("Min");
            max = e.GetAttributeInt("Max");
        }

        public int mode { get; init; }
        public int min { get; init; }
        public int max { get; init; }
    }
}
