namespace Hubbub.Shared;

/// <summary>The parts in which a content server offers the game's content.</summary>
public static class ContentBundles
{
    /// <summary>Every server has these, however little there is in them. Assets are looked up in this order.</summary>
    public static readonly IReadOnlyList<string> Usual =
    [
        "Commons",
        "Units",
        "Acc",
        "Animation",
        "BG_art",
        "Character",
        "Currency",
        "Furnitures",
        "ModeIcon",
        "Shop",
        "Tiles",
        "Sounds",
    ];
}
