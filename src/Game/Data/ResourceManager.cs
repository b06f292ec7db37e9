/*
 * Keeps the game's data tables in one private set and answers lookups from it. Loading builds a
 * second set completely, with the rows of each table made by its record's constructor, and puts it
 * in place only once everything has been read. Lookups made meanwhile, even from those
 * constructors, still see the previous set, which is empty at the first load. Sound rows go one
 * step further: the audio library calls back on first use and gets them by name, so replacing the
 * tables must also take the registered sounds out of the library.
 */
namespace Hubbub.Game.Data;

/// <summary>The data tables: every unit, item, map and so on, by its id and in the order of the files.</summary>
public sealed partial class ResourceManager
{
    private static readonly HostLocal<ResourceManager> Singleton = new(() => new ResourceManager());

    /// <summary>
    /// Replaced as a whole, never emptied in place. A dictionary taken from the properties below
    /// before a reload therefore goes on showing the old rows.
    /// </summary>
    private Tables _tables = new();

    /// <summary>
    /// Needs a current host with its audio library by the time the singleton is first asked for.
    /// </summary>
    private ResourceManager() => Host.Current.Audio.Library.FirstUse = LoadAudioItem;

    public static ResourceManager singleton => Singleton.Value;

    /// <summary>All tables were read.</summary>
    public bool loaded { get; private set; }

    public IReadOnlyDictionary<int, ResourceUnit> units => _tables.Units;
    public IReadOnlyDictionary<int, ResourceItem> items => _tables.Items;
    public IReadOnlyDictionary<int, ResourceTile> tiles => _tables.Tiles;
    public IReadOnlyDictionary<int, ResourceMap> maps => _tables.Maps;
    public IReadOnlyDictionary<int, ResourceMapObject> mapObjects => _tables.MapObjects;
    public IReadOnlyDictionary<int, ResourceBuff> buffs => _tables.Buffs;
    public IReadOnlyDictionary<int, ResourceSkill> skills => _tables.Skills;
    public IReadOnlyDictionary<int, ResourceAchievement> achievements => _tables.Achievements;
    public IReadOnlyDictionary<int, ResourcePVEPlayerData> pvePlayerDatas => _tables.PVEPlayerDatas;
    public IReadOnlyDictionary<long, ResourceSound> sounds => _tables.Sounds;
    public IReadOnlyDictionary<string, ResourceSound> soundsByName => _tables.SoundsByName;

    public static ResourceManager Get() => singleton;

    /// <summary>Reads all tables and the tuning values again. After a failure the old ones stay.</summary>
    /// <exception cref="InvalidDataException">The content lacks a table, or one cannot be read.</exception>
    public void Reload() => Load("Maps");

    /// <summary>For developers: the same with the maps that are being tried out.</summary>
    public void Reload_Test() => Load("Maps_test");

    public void Clear()
    {
        // Without this, a sound played before a reload would still count as registered, and its
        // new row would never reach the audio library.
        ForgetRegisteredSounds();
        _tables = new Tables();
    }

    /// <summary>
    /// An unknown id gives null, as in the lookups below.
    /// </summary>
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

    /// <summary>
    /// Goes through all items and builds a new list on each call, in table order.
    /// </summary>
    public List<ResourceItem> GetItemsByType(ResourceItem.Type type) => [.. items.Values.Where(item => item.type == type)];

    /// <summary>
    /// Whatever can fail on bad content comes before Clear, so an exception leaves the old tables
    /// in use. The map file may be called "Maps_test", but its rows stand below a root "Maps",
    /// which is why the root is passed separately.
    /// </summary>
    private void Load(string mapFile)
    {
        var fresh = new Tables
        {
            Units = Counted("units", TableFile.Read("Units", e => new ResourceUnit(e))),
            Items = Counted("items", TableFile.Read("Items", e => new ResourceItem(e))),
            Tiles = Counted("tiles", TableFile.Read("Tiles", e => new ResourceTile(e))),
            Maps = Counted("maps", TableFile.Read(mapFile, e => new ResourceMap(e), root: "Maps")),
            MapObjects = Counted("mapObjects", TableFile.Read("MapObjects", e => new ResourceMapObject(e))),
            Buffs = Counted("buffs", TableFile.Read("Buffs", e => new ResourceBuff(e))),
            Skills = Counted("skills", TableFile.Read("Skills", e => new ResourceSkill(e))),
            PVEPlayerDatas = Counted("PVEPlayerDatas", TableFile.Read("PVEPlayerData", e => new ResourcePVEPlayerData(e))),
        };
        ReadSounds(fresh);
        ReadAchievements(fresh);
        // The last step that reads content. If it throws, the assignment does not happen, and the
        // old tuning values stay along with the old tables.
        GameData.singleton = GameData.Read();
        // Must precede the next line, because it puts an empty set in place and would throw the
        // fresh one away.
        Clear();
        _tables = fresh;
        loaded = true;
    }

    private static void ReadSounds(Tables tables)
    {
        // Unlike the tables above, this one may be missing, which leaves both dictionaries empty.
        // A file that is there but cannot be read still fails the whole load.
        if (TableFile.Load("Sounds") is not { } file)
            return;
        TableFile.ForEachRow("Sounds", "Sounds", file, e =>
        {
            var sound = new ResourceSound(e);
            tables.Sounds[sound.id] = sound;
            // The later row wins for the id and for the name separately. Ids 5 and 6 sharing one
            // name give two entries in Sounds but one here, so the two logged counts can differ.
            tables.SoundsByName[sound.name] = sound;
        });
        Debug.Log($"Loaded {tables.Sounds.Count}, {tables.SoundsByName.Count} Sounds.");
    }

    /// <summary>The game can do without them.</summary>
    private static void ReadAchievements(Tables tables)
    {
        try
        {
            // Assigned only after the last row was read, so one bad row leaves the table empty
            // rather than half filled.
            tables.Achievements = Counted("achievements", TableFile.Read("Achievements", e => new ResourceAchievement(e)));
        }
        catch (InvalidDataException exception)
        {
            Log.Warning(exception.Message);
        }
    }

    /// <summary>
    /// Hands the same rows back, so that a table can be logged within the initializer that stores
    /// it.
    /// </summary>
    private static OrderedDictionary<int, T> Counted<T>(string what, OrderedDictionary<int, T> rows)
    {
        Debug.Log($"Loaded {rows.Count} {what}.");
        return rows;
    }

    private sealed class Tables
    {
        public OrderedDictionary<int, ResourceUnit> Units { get; init; } = [];
        public OrderedDictionary<int, ResourceItem> Items { get; init; } = [];
        public OrderedDictionary<int, ResourceTile> Tiles { get; init; } = [];
        public OrderedDictionary<int, ResourceMap> Maps { get; init; } = [];
        public OrderedDictionary<int, ResourceMapObject> MapObjects { get; init; } = [];
        public OrderedDictionary<int, ResourceBuff> Buffs { get; init; } = [];
        public OrderedDictionary<int, ResourceSkill> Skills { get; init; } = [];
        public OrderedDictionary<int, ResourcePVEPlayerData> PVEPlayerDatas { get; init; } = [];
        public OrderedDictionary<int, ResourceAchievement> Achievements { get; set; } = [];
        public OrderedDictionary<long, ResourceSound> Sounds { get; } = [];
        /// <summary>
        /// Names must match in exact letter case.
        /// </summary>
        public OrderedDictionary<string, ResourceSound> SoundsByName { get; } = [];
    }
}
