/*
 * Keeps the living units and drop items of the field in two dictionaries, keyed by the ids the
 * server gives them. HandleField replaces the whole content when a welcome arrives; later packets
 * add, move and remove single entries through the other methods. The player's own unit is one
 * lasting object that is registered again for each field, while others are made from a template
 * and destroyed. Lookups treat an entry whose object is destroyed as missing.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.PlayerGames;

// Who and what is in the field.
public partial class Scene_World
{
    // Things leap out of the unit that drops them
    private const float ShortestLeap = 5,
        LongestLeap = 15,
        LowestLeap = 50,
        HighestLeap = 60,
        LeapSeconds = 0.65f,
        ShoreWidth = 0.5f;

    public Template unitTemplate = null!,
        dropItemTemplate = null!;

    /// <summary>The player's own; hidden until the field comes.</summary>
    public WorldMyPlayerUnit myPlayerUnit = null!;

    private readonly Dictionary<long, WorldMovableUnit> _units = [];
    private readonly Dictionary<long, WorldDropItem> _dropItems = [];

    public WorldMovableUnit? GetUnitByID(long id) => _units.GetValueOrDefault(id).OrNull();

    public WorldMovableUnit? GetUnitByPlayerID(long playerID) => Find(unit => unit.tunit.playerID == playerID);

    public WorldMovableUnit? GetUnitByPlayerName(string name) =>
        Find(unit => unit.tunit.type == UnitType.PLAYER && unit.tunit.name == name);

    public WorldDropItem? GetDropItemByID(long id) => _dropItems.GetValueOrDefault(id).OrNull();

    /// <summary>
    /// A known id is updated in place. A pet carries its owner's playerID, so without the type
    /// check it would take over the player's own unit.
    /// </summary>
    public void JoinUnit(TUnit tunit)
    {
        if (GetUnitByID(tunit.id) is { } known)
            known.HandleTUnit(tunit, fixPosition: true);
        else
            CreateUnit(tunit, mine: tunit.playerID == MyPlayer.Get()?.id && tunit.type != UnitType.PET, fixPosition: true);
    }

    public virtual WorldMovableUnit CreateUnit(TUnit tunit, bool mine, bool fixPosition)
    {
        var unit = GetUnitByID(tunit.id)
            ?? (mine ? myPlayerUnit : unitTemplate.Create(null, active: true).AddComponent<WorldMovableUnit>());
        unit.GameObject.SetActive(true); // it only knows its parts once it was active
        // Runs while tunit still holds the old record. If the player was 7 and returns as 12,
        // entry 7 goes, and a late UnitLeft for 7 finds nothing to destroy.
        if (mine)
            _units.Remove(unit.tunit.id); // it came back under another id, and the old one may still be said to leave
        _units[tunit.id] = unit;
        // A record that throws is only logged: the unit stays registered, and HandleField goes on
        // with the rest.
        try
        {
            unit.HandleTUnit(tunit, fixPosition);
        }
        catch (Exception exception)
        {
            Log.Warning($"The record of unit {tunit.id} could not be applied: {exception.Message}");
        }
        if (mine)
            Refresh();
        return unit;
    }

    public void DestroyUnit(WorldMovableUnit unit)
    {
        _units.Remove(unit.tunit.id);
        unit.Destroy();
    }

    public void DestroyAllUnits(bool withMine)
    {
        // Loops over a copy, as DestroyUnit removes entries from the dictionary meanwhile.
        foreach (var unit in _units.Values.ToArray())
            if (unit.IsAlive && (withMine || unit != myPlayerUnit))
                DestroyUnit(unit);
        // Drops the player's own entry too, even when its object is spared; CreateUnit enters it
        // again.
        _units.Clear();
    }

    /// <param name="erupt">It leaps out of where it came from.</param>
    public WorldDropItem CreateDropItem(TDropItem tdropItem, bool erupt)
    {
        var item = dropItemTemplate.Create<WorldDropItem>(null, active: true);
        item.HandleTDropItem(tdropItem);
        _dropItems[tdropItem.id] = item;
        if (!erupt || Host.Current.Scenes.IsLoading)
            return item;
        var landing = item.Transform.Position;
        landing.X += Between(ShortestLeap, LongestLeap) * (Host.Current.Random.Next(2) == 0 ? 1 : -1);
        // With an extent of 32 the landing stays within 0.5 and 31.5. The Max keeps the upper
        // bound from falling under the lower one on a very narrow field, where Clamp would throw.
        landing.X = Math.Clamp(landing.X, ShoreWidth, Math.Max(ShoreWidth, terrain.Extent.X - ShoreWidth)); // nobody gets beyond the field
        item.Transform.TweenAlong(Route.Jump(landing, Between(LowestLeap, HighestLeap)), LeapSeconds);
        return item;
    }

    private void HandleField(WelcomeField field)
    {
        // Comes first: on failure the old units and items are left alone, and on success the new
        // extent is there for the shores.
        if (!terrain.Load(field))
        {
            GameManager.Get().AlertThen(GameManager.MapFailedText, GoHome);
            return;
        }
        DestroyAllUnits(withMine: false);
        foreach (var item in _dropItems.Values)
            item.OrNull()?.Destroy();
        _dropItems.Clear();
        nearShore.LocalPosition = new Vector3(terrain.Extent.X / 2, 0, 0);
        farShore.LocalPosition = new Vector3(terrain.Extent.X / 2, 0, terrain.Extent.Y);
        panelWorld.SetActive(true);
        // Before the others, so that a second record with the same id finds this unit instead of
        // making another.
        if (field.me != null)
            CreateUnit(field.me, mine: true, fixPosition: true);
        foreach (var unit in field.units)
            CreateUnit(unit, mine: false, fixPosition: true);
        foreach (var item in field.dropItems)
            CreateDropItem(item, erupt: false);
        orbit.target = myPlayerUnit.Transform;
        // Sent last, when units, items and camera target are in place for whoever listens.
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
    }

    private void HandleUnitMove(UnitMove move) => GetUnitByID(move.unitID)?.HandleUnitMove(move);

    private WorldMovableUnit? Find(Func<WorldMovableUnit, bool> isIt) => _units.Values.FirstOrDefault(unit => unit.IsAlive && isIt(unit));
}
