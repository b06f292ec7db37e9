namespace Hubbub.Game.Inventory;

/// <summary>The traits of one mode. An item of the bag counts the experience that the player has there, and names the traits that he wears.</summary>
internal sealed record TraitLine(int Mode, ResourceItem Row)
{
    public static IEnumerable<TraitLine> All =>
        (GameData.Get().GetIntArray("TraitModes") ?? [])
            .Zip(GameData.Get().GetIntArray("TraitEXPIDs") ?? [], static (mode, id) => (Mode: mode, Row: ResourceItem.Get(id)))
            .Where(static line => line.Row != null)
            .Select(static line => new TraitLine(line.Mode, line.Row!));

    public IEnumerable<ResourceItem> Traits =>
        ResourceManager.Get().GetItemsByType(ResourceItem.Type.TRAIT).Where(trait => trait.parentID == Row.id);

    public int Experience => Item?.count ?? 0;

    /// <summary>How many can be worn.</summary>
    public int Places => Row.param2;

    public IEnumerable<ResourceItem> Worn =>
        Item is { } item
            ? new[] { item.param1, item.param2, item.param3, item.param4 }.Select(ResourceItem.Get).OfType<ResourceItem>()
            : [];

    private TItem? Item => MyPlayer.Get()?.GetItemByDataID(Row.id, checkUntilAt: false, checkCount: false);

    public static bool IsLearned(ResourceItem trait) => Workbench.CountOf(trait.id) > 0;

    public bool CanLearn(ResourceItem trait) =>
        !IsLearned(trait) && MyPlayer.Get()?.wallet.traitPoint >= trait.traitPrice && Experience >= trait.traitEXPPrice;

    public bool IsWorn(ResourceItem trait) => Worn.Contains(trait);
}
