namespace Hubbub.Game.Units;

// Whom it may fight.
public abstract partial class MovableUnit
{
    /// <summary>The nearest living foe, counted from the middle of both.</summary>
    /// <param name="from">Another point to count from.</param>
    /// <param name="except">Those who had their turn already.</param>
    public MovableUnit? FindEnemy(float range = float.PositiveInfinity, Vector3? from = null, IReadOnlyList<MovableUnit>? except = null)
    {
        var start = from ?? center;
        var (nearest, least) = ((MovableUnit?)null, range * range);
        var units = scene.units;
        for (var i = 0; i < units.Count; i++)
        {
            var unit = units[i];
            if (unit.tunit.hp < 1 || unit.tunit.dead || IsAllyWith(unit) || except?.Contains(unit) == true)
                continue;
            var distance = Vector3.DistanceSquared(start, unit.center);
            if (distance > least || distance == least && nearest != null)
                continue;
            (nearest, least) = (unit, distance);
        }
        return nearest;
    }
}
