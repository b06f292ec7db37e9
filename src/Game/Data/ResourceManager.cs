using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>The data tables: every unit, item, map and so on, by its id and in the order of the files.</summary>
public sealed class ResourceManager
{
    private static readonly HostLocal<ResourceManager> Singleton = new(() => new ResourceManager());

    private ResourceManager() { }

    public static ResourceManager singleton => Singleton.Value;

    /// <summary>All tables were read.</summary>
    public bool loaded { get; private set; }

    public IReadOnlyDictionary<int, ResourceUnit> units { get; private set; } = new Dictionary<int, ResourceUnit>();
    public IReadOnlyDictionary<int, ResourceItem> items { get; private set; } = new Dictionary<int, ResourceItem>();
    public IReadOnlyDictionary<int, ResourceTile> tiles { get; private set; } = new Dictionary<int, ResourceTile>();
    public IReadOnlyDictionary<int, ResourceMap> maps { get; private set; } = new Dictionary<int, ResourceMap>();
    public IReadOnlyDictionary<int, ResourceMapObject> mapObjects { get; private set; } = new Dictionary<int, ResourceMapObject>();
    public IReadOnlyDictionary<int, ResourceBuff> buffs { get; private set; } = new Dictionary<int, ResourceBuff>();
    public IReadOnlyDictionary<int, ResourceSkill> skills { get; private set; } = new Dictionary<int, ResourceSkill>();
    public IReadOnlyDictionary<int, ResourceAchievement> achievements { get; private set; } = new Dictionary<int, ResourceAchievement>();
    public IReadOnlyDictionary<int, ResourceSound> sounds { get; private set; } = new Dictionary<int, ResourceSound>();
    private IReadOnlyDictionary<int, ResourcePVEPlayerData> pvePlayerDatas { get; set; } = new Dictionary<int, ResourcePVEPlayerData>();

    public static ResourceManager Get() => singleton;

    /// <summary>Reads all tables and the tuning values again. When one of them is missing or no XML, the old ones stay.</summary>
    /// <exception cref="InvalidDataException">The content lacks a table, or one cannot be read.</exception>
    public void Reload()
    {
        var errors = new ContentErrors();
        var gameData = GameData.Read(errors);
        var fresh = (
            units: TableFile.Read<ResourceUnit>("Units", errors),
            items: TableFile.Read<ResourceItem>("Items", errors),
            tiles: TableFile.Read<ResourceTile>("Tiles", errors),
            maps: TableFile.Read<ResourceMap>("Maps", errors),
            mapObjects: TableFile.Read<ResourceMapObject>("MapObjects", errors),
            buffs: TableFile.Read<ResourceBuff>("Buffs", errors),
            skills: TableFile.Read<ResourceSkill>("Skills", errors),
            pvePlayerDatas: TableFile.Read<ResourcePVEPlayerData>("PVEPlayerData", errors),
            sounds: TableFile.ReadOptional<ResourceSound>("Sounds", errors),
            achievements: TableFile.ReadOptional<ResourceAchievement>("Achievements", errors)
        );
        foreach (var error in errors.All)
            Log.Error(error.ToString());

        GameData.singleton = gameData;
        (units, items, tiles, maps, mapObjects, buffs, skills, pvePlayerDatas, sounds, achievements) = fresh;
        foreach (var sound in sounds.Values)
            Host.Current.Audio.Library.Add(sound.name, sound.ToSound());
        loaded = true;
        Log.Info(
            $"Loaded {items.Count} items, {units.Count} units, {skills.Count} skills, {buffs.Count} buffs, {tiles.Count} tiles, {maps.Count} maps"
        );
    }

    public ResourceUnit? GetUnitByID(int id) => units.GetValueOrDefault(id);

    public ResourceItem? GetItemByID(int id) => items.GetValueOrDefault(id);

    public ResourceTile? GetTileByID(int id) => tiles.GetValueOrDefault(id);

    public ResourceMap? GetMapByID(int id) => maps.GetValueOrDefault(id);

    public ResourceMapObject? GetMapObjectByID(int id) => mapObjects.GetValueOrDefault(id);

    public ResourceBuff? GetBuffByID(int id) => buffs.GetValueOrDefault(id);

    public ResourceSkill? GetSkillByID(int id) => skills.GetValueOrDefault(id);

    public ResourcePVEPlayerData? GetPVEPlayerDataByID(int id) => pvePlayerDatas.GetValueOrDefault(id);

    /// <summary>None for a negative id, which records use for "no achievement".</summary>
    public ResourceAchievement? GetAchievementByID(int id) => id < 0 ? null : achievements.GetValueOrDefault(id);

    /// <summary>The first item that turns its wearer into that unit.</summary>
    public ResourceItem? GetItemByUnitID(int id) => items.Values.FirstOrDefault(item => item.unitID == id);

    public List<ResourceItem> GetItemsByType(ResourceItem.Type type) => [.. items.Values.Where(item => item.type == type)];
}
