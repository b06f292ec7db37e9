namespace Hubbub.Game.Matches;

/// <summary>Who stands in the field, by the order of their arrival, and what flies through it.</summary>
public sealed class FieldUnits : Component
{
    private readonly List<MovableUnit> _units = [];
    private readonly Dictionary<long, MovableUnit> _unitsByID = [];

    /// <summary>The monsters among them, so that the search for a target passes nobody else.</summary>
    private readonly List<MovableUnit> _enemyunits = [];

    private readonly List<ShotSkill> shotSkills = [];

    public IReadOnlyList<MovableUnit> All => _units;

    public MovableUnit? Get(long id) => _unitsByID.GetValueOrDefault(id);

    public MovableUnit? OfPlayer(long playerID)
    {
        foreach (var unit in _units)
            if (unit.tunit.playerID == playerID)
                return unit;
        return null;
    }

    public MovableUnit Create(TUnit tunit, bool isMyPlayer)
    {
        Get(tunit.id)?.Destroy(); // left standing, it would take the new one out of the field with its own end
        var unit = MovableUnit.Create(tunit, isMyPlayer);
        unit.Transform.SetParent(Transform); // only now: the field is hidden behind the podium, and nothing wakes up below it then
        Add(unit);
        GameManager.Get().DispatchEvent(GameEventType.UNIT_UPDATED, unit); // nobody could find it when it got its record
        return unit;
    }

    public void Add(MovableUnit unit)
    {
        Remove(unit.tunit.id);
        _unitsByID[unit.tunit.id] = unit;
        _units.Add(unit);
        if (unit.resUnit.ContainsTag(Tag.MONSTER))
            _enemyunits.Add(unit);
    }

    public void Remove(long id)
    {
        if (!_unitsByID.Remove(id, out var unit))
            return;
        _units.Remove(unit);
        _enemyunits.Remove(unit);
    }

    /// <summary>Forgets all, but leaves them standing.</summary>
    public void Clear()
    {
        _unitsByID.Clear();
        _units.Clear();
        _enemyunits.Clear();
    }

    /// <summary>Before another field comes.</summary>
    public void EndAll()
    {
        var ending = _units.ToArray();
        Clear();
        foreach (var unit in ending)
            unit.Destroy();
    }

    public void SetMoveEnabled(bool value)
    {
        foreach (var unit in _units)
            unit.moveEnabled = value;
    }

    /// <summary>The nearest living monster.</summary>
    public MovableUnit? NearestEnemy(Vector3 start, float? attackRange, List<MovableUnit>? ignoreUnit)
    {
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

    public void Add(ShotSkill shot) => shotSkills.Add(shot);

    public void Remove(ShotSkill shot) => shotSkills.Remove(shot);

    /// <summary>Clears the air, before another stage begins.</summary>
    public void EndShots()
    {
        var ending = shotSkills.ToArray(); // an end may begin another shot
        shotSkills.Clear();
        foreach (var shot in ending)
            shot.OrNull()?.Destroy();
    }
}
