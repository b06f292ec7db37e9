namespace Hubbub.Game.Matches;

// Who stands in the field, by the order of their arrival.
public sealed partial class Scene_Game
{
    private readonly List<MovableUnit> _units = [];
    private readonly Dictionary<long, MovableUnit> _unitsByID = [];

    /// <summary>The monsters among them, so that the search for a target passes nobody else.</summary>
    private readonly List<MovableUnit> _enemyunits = [];

    private readonly List<ShotSkill> shotSkills = [];

    /// <summary>The units live below it.</summary>
    public Transform unitRoot = null!;

    public IReadOnlyList<MovableUnit> units => _units;

    /// <summary>None until the map stands, and for somebody who only looks on.</summary>
    public MyPlayerUnit? myPlayerUnit => IsAlive ? MyPlayerUnit.Get() : null;

    private static bool isLoadingScene => Host.Current.Scenes.IsLoading;

    public MovableUnit? GetUnitByID(long id) => _unitsByID.GetValueOrDefault(id);

    public MovableUnit? GetUnitByPlayerID(long playerID)
    {
        foreach (var unit in _units)
            if (unit.tunit.playerID == playerID)
                return unit;
        return null;
    }

    public MovableUnit CreateUnit(TUnit tunit, bool isMyPlayer)
    {
        GetUnitByID(tunit.id)?.Destroy(); // left standing, it would take the new one out of the field with its own end
        var unit = MovableUnit.Create(tunit, isMyPlayer);
        unit.Transform.SetParent(unitRoot); // only now: the root is hidden behind the podium, and nothing wakes up below it then
        AddUnit(unit);
        if (!isMyPlayer)
            return unit;
        if (room is { mode: RoomMode.CUSTOM, troom.playMode: false })
            unit.GameObject.AddComponent<Builder>();
        return unit;
    }

    public void AddUnit(MovableUnit unit)
    {
        RemoveUnit(unit.tunit.id);
        _unitsByID[unit.tunit.id] = unit;
        _units.Add(unit);
        if (unit.resUnit.ContainsTag(Tag.MONSTER))
            _enemyunits.Add(unit);
    }

    public void RemoveUnit(long unitID)
    {
        if (!_unitsByID.Remove(unitID, out var unit))
            return;
        _units.Remove(unit);
        _enemyunits.Remove(unit);
    }

    public void ClearUnit()
    {
        _unitsByID.Clear();
        _units.Clear();
        _enemyunits.Clear();
    }

    /// <summary>A unit has ended. Its body may stay a little longer, but it does nothing more.</summary>
    public void DestroyUnit(long id)
    {
        GetUnitByID(id).OrNull()?.Enabled = false;
        RemoveUnit(id);
    }

    public void DestroyMyPlayerUnit() => myPlayerUnit?.Destroy();

    /// <summary>Each shows its record again, after something changed that is not in it.</summary>
    public void RefreshAllUnits()
    {
        foreach (var unit in _units.ToArray())
            unit.HandleTUnit(unit.tunit, fixPosition: false);
    }

    public MovableUnit? GetTargetEnemyUnit(float? attackRange = null, Vector3? basePos = null, List<MovableUnit>? ignoreUnit = null)
    {
        if ((basePos ?? myPlayerUnit?.center) is not { } start)
            return null;
        MovableUnit? nearest = null;
        var least = attackRange ?? float.PositiveInfinity;
        foreach (var unit in _enemyunits)
        {
            if (unit.tunit.hp < 1 || ignoreUnit?.Contains(unit) == true)
                continue;
            var distance = Vector3.Distance(start, unit.center);
            if (distance > least || distance == least && nearest != null)
                continue;
            nearest = unit;
            least = distance;
        }
        return nearest;
    }

    public bool HasTargetMonster(float? attackRange) => GetTargetEnemyUnit(attackRange) != null;

    public void AddShotSkill(ShotSkill shot) => shotSkills.Add(shot);

    public void RemoveShotSkill(ShotSkill shot) => shotSkills.Remove(shot);

    /// <summary>Clears the field, before another stage begins.</summary>
    public void AllDestroyShotSkill()
    {
        var ending = shotSkills.ToArray(); // an end may begin another shot
        shotSkills.Clear();
        foreach (var shot in ending)
            shot.OrNull()?.Destroy();
    }

    public void SetMoveEnabled(bool value)
    {
        foreach (var unit in _units)
            unit.moveEnabled = value;
    }

    private void DestroyAllUnits()
    {
        var ending = _units.ToArray();
        ClearUnit();
        foreach (var unit in ending)
            unit.Destroy();
    }
}
