namespace Hubbub.Game.Inventory;

/// <summary>A main tab of the bag, and the shelves onto which it sorts its items.</summary>
/// <param name="Name">Begins the names of its shelves in the tuning values.</param>
public sealed record BagSection(string Name, params BagShelf[] Shelves)
{
    public static readonly BagSection Costumes =
            new(
                "Costume",
                Character(Tag.DOROTHY, "Pip"),
                Character(Tag.ELIOT, "Bao"),
                Character(Tag.ELLE, "Mina"),
                Character(Tag.RALPH, "Otto"),
                Character(Tag.CHARLOTTE, "Juno")
            ),
        Pursuers =
            new(
                "Pursuer",
                Character(Tag.GRUB, "Grub"),
                Character(Tag.MOSS, "Moss"),
                Character(Tag.MAID_MARI, "Mari"),
                Character(Tag.RESEARCHER_JEROME, "Jerome"),
                Character(Tag.SUBJECT_X, "SubjectX")
            ),
        Gear =
            new(
                "Accessory",
                Kind(ResourceItem.Type.STONE_AVATAR, "stone"),
                Kind(ResourceItem.Type.ARMOR, "shirt"),
                Kind(ResourceItem.Type.HAT, "hat"),
                Kind(ResourceItem.Type.FACE, "mask"),
                Kind(ResourceItem.Type.BACK, "wing")
            ),
        Decorations =
            new(
                "Item",
                Kind(ResourceItem.Type.TRAIL, "dash"),
                Kind(ResourceItem.Type.AVATAR_EMOTION, "smile"),
                Kind(ResourceItem.Type.NAMETAG, "tag"),
                Kind(ResourceItem.Type.NAME_COLOR, "dye"),
                new BagShelf("Icons/gift", static row =>
                    row.type is ResourceItem.Type.ITEM or ResourceItem.Type.MATERIAL or ResourceItem.Type.SET
                    && !row.ContainsTag(Tag.DEFAULT)
                )
            );

    /// <summary>In the order of the tabs.</summary>
    public static IReadOnlyList<BagSection> All => [Costumes, Pursuers, Gear, Decorations];

    /// <summary>What the player can see in his bag: not what is used up, has run out, or only counts something.</summary>
    public static IEnumerable<TItem> Visible
    {
        get
        {
            var now = WorldClient.Get().serverTime;
            return MyPlayer.Get()?.bag.Where(item => item.count > 0 && item.IsAliveAt(now) && item.GetData() is { visible: true }) ?? [];
        }
    }

    public string GetLabel(int shelf) =>
        GameData.Get().GetDict("Inventory_Tab_StringKey")?.GetValueOrDefault($"{Name}_{shelf}") is { } key ? LocalizerUtility.L(key) : "";

    /// <summary>Where that item lies; -1 when it belongs to another section.</summary>
    public int ShelfOf(TItem? item) => item?.GetData() is { } row ? Array.FindIndex(Shelves, shelf => shelf.Holds(row)) : -1;

    private static BagShelf Character(Tag character, string name) =>
        new($"Models/Cast/{name}#head", row =>
            row.type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR && row.ContainsTag(character)
        );

    private static BagShelf Kind(ResourceItem.Type kind, string icon) => new("Icons/" + icon, row => row.type == kind);
}

/// <param name="Picture">The icon or the face on its tab.</param>
public sealed record BagShelf(string Picture, Predicate<ResourceItem> Holds);
