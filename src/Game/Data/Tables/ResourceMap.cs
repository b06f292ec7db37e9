using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>A place to play.</summary>
public sealed class ResourceMap : ResourceBase
{
    private const string ThemeFolder = "Units/Maps/",
        RandomTheme = ThemeFolder + "Map_pre_Random.png";

    public static ResourceMap? Get(int id) => ResourceManager.Get().GetMapByID(id);

    public override string GetCategory() => "Map";

    [Localized]
    public string shortDesc { get; init; } = "";

    /// <summary>Names the map's scene and its content bundle.</summary>
    public string fileName { get; init; } = "";

    /// <summary>The picture that stands for the map.</summary>
    public string themeName { get; init; } = "";

    [RefersTo("Sounds")]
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

    [Element("PreLoad")]
    public IReadOnlyList<string> preloads { get; init; } = [];

    [Element("Reward")]
    public IReadOnlyList<Reward> rewards { get; init; } = [];

    /// <summary>Items that the map shows as its rewards.</summary>
    [RefersTo("Items")]
    public IReadOnlyList<int> rewardInfo { get; init; } = [];

    /// <summary>What players call the map; a negative id is one that chance picks.</summary>
    public static string GetName(int id) => id < 0 ? LocalizerUtility.L("RandomMap") : Get(id)?.name ?? $"id={id}";

    public static Sprite? GetTheme(int id) => id < 0 ? Utility.LoadResource<Sprite>(RandomTheme) : Get(id)?.theme;

    /// <summary>What a stage gives: experience, gold, and some of these items.</summary>
    public sealed record Reward
    {
        public int id { get; init; }

        [Localized]
        public string name { get; init; } = "";
        public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;
        public int exp { get; init; }
        public int gold { get; init; }
        public int count { get; init; } = 1;

        [Element("Item")]
        public IReadOnlyList<RewardItem> items { get; init; } = [];
        public double probSum => items.Sum(item => item.prob);
    }

    public sealed record RewardItem
    {
        [RefersTo("Items")]
        public int id { get; init; }
        public int count { get; init; }
        public double prob { get; init; } = 1;
    }
}
