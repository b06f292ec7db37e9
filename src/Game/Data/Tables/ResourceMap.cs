using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>A place to play.</summary>
public sealed class ResourceMap : ResourceBase
{
    private const string ThemeFolder = "Units/Maps/",
        RandomTheme = ThemeFolder + "Map_pre_Random.png";

    public ResourceMap(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        shortDesc = Localizer.Get().ReplaceStringIOS(ReadText(e, "ShortDesc"));
        preloads = e.ReadChildren("PreLoad", asset => asset.text);
        rewards = e.ReadChildren("Reward", reward => new Reward(this, reward));
        rewardInfo = e.ReadChildren("RewardInfo", item => DataNumbers.Int(item.text));
    }

    public static ResourceMap? Get(int id) => ResourceManager.Get().GetMapByID(id);

    public override string GetCategory() => "Map";

    public string shortDesc { get; init; } = "";

    /// <summary>Names the map's scene and its content bundle.</summary>
    public string fileName { get; init; } = "";

    /// <summary>The picture that stands for the map.</summary>
    public string themeName { get; init; } = "";

    [RefersTo("Sounds", MayLoop = true)]
    public string bgm { get; init; } = "";

    internal Sprite? theme => Utility.LoadResource<Sprite>(ThemeFolder + themeName);

    // How far players see; -1 leaves it to the mode
    public float humanFogStart { get; init; } = -1;
    public float humanFogEnd { get; init; } = -1;
    public float zombieFogStart { get; init; } = -1;
    public float zombieFogEnd { get; init; } = -1;
    public float clippingPlanesFar { get; init; } = 4000;

    /// <summary>The screen turns red when a zombie is near.</summary>
    public bool showRedLight { get; init; } = true;

    public float unitAwareDistance { get; init; } = 15;

    // What a player needs before it
    [RefersTo("Tiles")]
    public int requiredTileID { get; init; } = -1;
    public int requiredClearEpisode { get; init; }

    public IReadOnlyList<string> preloads { get; init; } = [];

    public IReadOnlyList<Reward> rewards { get; init; } = [];

    /// <summary>Items that the map shows as its rewards.</summary>
    [RefersTo("Items")]
    public IReadOnlyList<int> rewardInfo { get; init; } = [];

    /// <summary>What players call the map; a negative id is one that chance picks.</summary>
    public static string GetName(int id) => id < 0 ? LocalizerUtility.L("RandomMap") : Get(id)?.name ?? $"id={id}";

    public static Sprite? GetTheme(int id) => id < 0 ? Utility.LoadResource<Sprite>(RandomTheme) : Get(id)?.theme;

    /// <summary>What a stage gives: experience, gold, and some of these items.</summary>
    public sealed class Reward
    {
        public Reward(ResourceMap map, TXMLElement e)
        {
            id = e.GetAttributeInt("ID");
            name = e.GetChildLocalizedText("Name", "", $"Map_{map.id}_Reward", id);
            sprite = new LazyLoad<Sprite>(e.GetChildLocalizedText("Sprite"));
            count = e.GetAttributeInt("Count", 1);
            exp = e.GetChildInt("EXP");
            gold = e.GetChildInt("Gold");
            items = e.ReadChildren("Item", item => new RewardItem(item));
        }

        public int id { get; }
        public string name { get; }
        public LazyLoad<Sprite> sprite { get; }
        public int exp { get; }
        public int gold { get; }
        public int count { get; }
        public IReadOnlyList<RewardItem> items { get; }
        public double probSum => items.Sum(item => item.prob);
    }

    public sealed class RewardItem(TXMLElement e)
    {
        [RefersTo("Items")]
        public int id { get; } = e.GetAttributeInt("ID");
        public int count { get; } = e.GetAttributeInt("Count");
        public double prob { get; } = e.GetAttributeDouble("Prob", 1);
    }
}
