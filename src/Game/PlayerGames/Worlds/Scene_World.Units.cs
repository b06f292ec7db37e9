using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.PlayerGames;

// Who and what is in the field.
public sealed partial class Scene_World
{
    // Things leap out of whoever drops them
    private const float ShortestLeap = 0.5f,
        LongestLeap = 1.5f,
        LeapHeight = 1.5f,
        LeapSeconds = 0.65f;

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

    public void JoinUnit(TUnit tunit)
    {
        if (GetUnitByID(tunit.id) is { } known)
            known.HandleTUnit(tunit, fixPosition: true);
        else
            CreateUnit(tunit, mine: tunit.playerID == MyPlayer.Get()?.id && tunit.type != UnitType.PET, fixPosition: true);
    }

    public WorldMovableUnit CreateUnit(TUnit tunit, bool mine, bool fixPosition)
    {
        var unit = GetUnitByID(tunit.id)
            ?? (mine ? myPlayerUnit : unitTemplate.Create(null, active: true).AddComponent<WorldMovableUnit>());
        unit.GameObject.SetActive(true); // it only knows its parts once it was active
        _units[tunit.id] = unit;
        unit.HandleTUnit(tunit, fixPosition);
        return unit;
    }

    public void DestroyUnit(WorldMovableUnit unit)
    {
        _units.Remove(unit.tunit.id);
        if (unit == myPlayerUnit)
            unit.SetActive(false);
        else
            unit.Leave();
    }

    public void DestroyAllUnits(bool withMine)
    {
        foreach (var unit in _units.Values.ToArray())
            if (unit.IsAlive && (withMine || unit != myPlayerUnit))
                DestroyUnit(unit);
        _units.Clear();
    }

    /// <param name="erupt">It leaps out of where it came from.</param>
    public WorldDropItem CreateDropItem(TDropItem tdropItem, bool erupt)
    {
        var item = dropItemTemplate.Create<WorldDropItem>(null, active: true);
        item.HandleTDropItem(tdropItem);
        _dropItems[tdropItem.id] = item;
        if (!erupt)
            return item;
        var way = float.Lerp(ShortestLeap, LongestLeap, Random.Shared.NextSingle()) * (Random.Shared.Next(2) == 0 ? 1 : -1);
        item.Transform.TweenAlong(Route.Jump(item.Transform.Position + new Vector3(way, 0, 0), LeapHeight), LeapSeconds);
        return item;
    }

    private void HandleField(WelcomeField field)
    {
        DestroyAllUnits(withMine: false);
        foreach (var item in _dropItems.Values)
            item.OrNull()?.Leave();
        _dropItems.Clear();
        terrain.Load(field);
        panelWorld.SetActive(true);
        if (field.me != null)
            CreateUnit(field.me, mine: true, fixPosition: true);
        foreach (var unit in field.units)
            CreateUnit(unit, mine: false, fixPosition: true);
        foreach (var item in field.dropItems)
            CreateDropItem(item, erupt: false);
        orbit.target = myPlayerUnit.Transform;
        if (ResourceUnit.Get(myPlayerUnit.tunit.dataID) is { } row)
            (orbit.targetOffset, orbit.distance, orbit.distanceMax) = (row.cameraOffset, row.cameraDistance, row.cameraDistance);
        GameManager.Get().DispatchEvent(GameEventType.MAP_LOADED);
    }

    private void HandleUnitMove(UnitMove move)
    {
        if (GetUnitByID(move.unitID) is { } unit && unit != myPlayerUnit)
            unit.HandleUnitMove(move);
    }

    private WorldMovableUnit? Find(Func<WorldMovableUnit, bool> isIt) => _units.Values.FirstOrDefault(unit => unit.IsAlive && isIt(unit));
}
