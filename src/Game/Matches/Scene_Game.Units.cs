namespace Hubbub.Game.Matches;

// Who and what is in the field.
public sealed partial class Scene_Game
{
    /// <summary>The units live below it.</summary>
    public Transform unitRoot = null!;

    public FieldUnits fieldUnits = null!;
    public FieldDrops fieldDrops = null!;

    public IReadOnlyList<MovableUnit> units => fieldUnits.All;

    /// <summary>None until the map stands, and for somebody who only looks on.</summary>
    public MyPlayerUnit? myPlayerUnit => IsAlive ? MyPlayerUnit.Get() : null;

    public MovableUnit? GetUnitByID(long id) => fieldUnits.Get(id);

    public MovableUnit? GetUnitByPlayerID(long playerID) => fieldUnits.OfPlayer(playerID);

    public MovableUnit CreateUnit(TUnit tunit, bool isMyPlayer)
    {
        var unit = fieldUnits.Create(tunit, isMyPlayer);
        if (isMyPlayer && room is { mode: RoomMode.CUSTOM, troom.playMode: false })
            unit.GameObject.AddComponent<Builder>();
        return unit;
    }

    /// <summary>A unit has ended. Its body may stay a little longer, but it does nothing more.</summary>
    public void DestroyUnit(long id)
    {
        GetUnitByID(id).OrNull()?.Enabled = false;
        fieldUnits.Remove(id);
    }

    public void SetMoveEnabled(bool value) => fieldUnits.SetMoveEnabled(value);

    public MovableUnit? GetTargetEnemyUnit(float? attackRange = null, Vector3? basePos = null, List<MovableUnit>? ignoreUnit = null) =>
        (basePos ?? myPlayerUnit?.center) is { } start ? fieldUnits.NearestEnemy(start, attackRange, ignoreUnit) : null;

    public void AddShotSkill(ShotSkill shot) => fieldUnits.Add(shot);

    public void RemoveShotSkill(ShotSkill shot) => fieldUnits.Remove(shot);

    public void AllDestroyShotSkill() => fieldUnits.EndShots();

    public DropItem? GetDropItemByID(long id) => fieldDrops.Get(id);

    public DropItem CreateDropItem(TDropItem tdropItem, bool erupt) => fieldDrops.Create(tdropItem, erupt);
}
