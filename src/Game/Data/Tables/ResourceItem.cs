namespace Hubbub.Game.Data;

/// <summary>Everything that can be owned, bought, won or shown in a shop. An owned one is a <c>TItem</c>, which names its row.</summary>
public sealed partial class ResourceItem : ResourceBase
{
    public enum Type
    {
        AVATAR,
        ZOMBIE_AVATAR,
        STONE_AVATAR,
        NAME_COLOR,
        NAMETAG,
        TRAIT,
        TITLE,
        AVATAR_EMOTION,
        BADGE_WEAPON,
        BADGE_HAT,
        BADGE_BACK,
        WEAPON,
        ARMOR,
        HAT,
        FACE,
        BACK,
        TRAIL,
        CRAFT_SLOT,
        CRAFT_SHOP_SLOT,
        RECIPE,
        OPTION_LIST,
        BASESTAT_LIST,
        CHARACTER_LEVEL_OPTION,
        FURNITURE,
        GACHA,
        SET,
        ITEM,
        MATERIAL,
        CUSTOM_TILE,
        TILE,
        EMBLEM,
        FRAME,
        POINT,
        COIN,
        RUBY,
        CURRENCY,
        STAMINA,
        RED_SOUL,
        CLAN_ITEM,
        CLAN_SHOP_ITEM,
        NEWS_BANNER,
        UNKNOWN,
    }

    public enum TraitCategory
    {
        ATTACK,
        SURVIVAL,
        ADAPTIVE,
        TRACE,
        UNKNOWN,
    }

    public static ResourceItem? Get(int id) => ResourceManager.Get().GetItemByID(id);

    public static ResourceItem? GetByUnitID(int id) => ResourceManager.Get().GetItemByUnitID(id);

    public override string GetCategory() => "Item";

    public Type type { get; init; } = Type.UNKNOWN;

    /// <summary>A kind within the type.</summary>
    public int category { get; init; }

    public int tierID { get; init; }

    [RefersTo("Items")]
    public int parentID { get; init; }
    public int grade { get; init; }

    public string helpDesc { get; init; } = "";

    /// <summary>Has a number instead of a time that it lasts.</summary>
    public bool countable { get; init; }

    public int maxCount { get; init; } = -1;
    public bool usable { get; init; }
    public DateTime? untilAt { get; init; }

    /// <summary>The unit that a costume turns its wearer into.</summary>
    [RefersTo("Units")]
    public int unitID { get; init; } = -1;

    public ResourceUnit? unit => ResourceUnit.Get(unitID);

    [RefersTo("Skills")]
    public int skillID { get; init; }
    public TraitCategory traitCategory { get; init; } = TraitCategory.UNKNOWN;

    [RefersTo("Tiles")]
    public int tileID { get; init; }
    public int actionID { get; init; }
    public int faceID { get; init; }
    public int animationID { get; init; } = 1;
    public string function { get; init; } = "";

    // What it holds, or what is made with it
    public IReadOnlyList<AddItem> addItems { get; init; } = [];

    public IReadOnlyList<AddItemGroup> addItemGroups { get; init; } = [];

    public IReadOnlyList<AddItem> materialItems { get; init; } = [];

    public IReadOnlyList<AddItem> addDecomposeItems { get; init; } = [];
    public bool decomposable { get; init; }

    // Numbers whose meaning depends on the type
    public int param1 { get; init; }
    public int param2 { get; init; }
    public int param3 { get; init; }
    public int paramID { get; init; }
    public float paramFloat { get; init; }
    public float paramFloat2 { get; init; }
    public string paramString { get; init; } = "";
    public Vector3 paramOffset { get; init; }
    public float time { get; init; }

    /// <summary>Whether somebody in that costume can do this emotion. One without a parent is for all costumes that have none.</summary>
    public bool IsEmotionFor(ResourceItem? costume) => costume != null && (parentID == costume.id || parentID == costume.parentID);

    public static bool IsInventoryItem(Type type) =>
        type is >= Type.AVATAR and <= Type.NAMETAG or Type.AVATAR_EMOTION or >= Type.ARMOR and <= Type.TRAIL;

    public static bool IsDecoration(Type type) => type is Type.NAME_COLOR or Type.NAMETAG or Type.AVATAR_EMOTION or Type.TRAIL;

    public static bool IsGear(Type type) => type is Type.STONE_AVATAR or Type.ARMOR;

    public static bool IsAccessory(Type type, bool includeTrail) =>
        type is Type.HAT or Type.FACE or Type.BACK || includeTrail && type == Type.TRAIL;

    public static bool IsBadge(Type type) => type is Type.BADGE_WEAPON or Type.BADGE_HAT or Type.BADGE_BACK;
}
