using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

// Who stands in the field, by the order of their arrival.
public sealed partial class Scene_Game
{
    private readonly List<MovableUnit> _units = [];
    private readonly Dictionary<long, MovableUnit> _unitsByID = [];
    private readonly List<ShotSkill> shotSkills = [];

    /// <summary>The units live below it.</summary>
    public Transform unitRoot = null!;

    public IReadOnlyList<MovableUnit> units => _units;

    public MovableUnit? GetUnitByID(long id) => _unitsByID.GetValueOrDefault(id);

    public MovableUnit? GetUnitByPlayerID(long playerID) => _units.Find(unit => unit.tunit.playerID == playerID);

    public MovableUnit CreateUnit(TUnit tunit, bool isMyPlayer)
    {
        GetUnitByID(tunit.id)?.Destroy(); // the server has it anew
        var unit = MovableUnit.Create(tunit, isMyPlayer, unitRoot);
        _unitsByID[tunit.id] = unit;
        _units.Add(unit);
        if (isMyPlayer)
        {
            if (room is { mode: RoomMode.CUSTOM, troom.playMode: false })
                unit.GameObject.AddComponent<Builder>();
            RefreshCamera();
        }
        return unit;
    }

    /// <summary>A unit ends, and takes itself out of the field.</summary>
    public void DestroyUnit(long id)
    {
        if (_unitsByID.Remove(id, out var unit))
            _units.Remove(unit);
    }

    public MovableUnit? GetTargetEnemyUnit(float? attackRange = null, Vector3? basePos = null, List<MovableUnit>? ignoreUnit = null)
    {
        if ((basePos ?? MyPlayerUnit.Get()?.center) is not { } start)
            return null;
        MovableUnit? nearest = null;
        var least = attackRange ?? float.PositiveInfinity;
        foreach (var unit in _units)
        {
            if (!unit.resUnit.ContainsTag(Tag.MONSTER) || unit.tunit.hp < 1 || ignoreUnit?.Contains(unit) == true)
                continue;
            var distance = Vector3.Distance(start, unit.center);
            if (distance > least || distance == least && nearest != null)
                continue;
            nearest = unit;
            least = distance;
        }
        return nearest;
    }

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

    /// <summary>Everybody may move again.</summary>
    public void Release()
    {
        SetMoveEnabled(true);
        observeCamera.isLock = false;
        if (cameraType is CameraType.HUMAN_ESCAPE or CameraType.HUMAN_DEFEAT)
            SetCamera(CameraType.THIRD_PERSON);
        mapRoot?.EndEnding();
    }

    private void SetMoveEnabled(bool value)
    {
        foreach (var unit in _units)
        {
            unit.moveEnabled = value;
            if (!value)
                unit.StopMove();
        }
    }

    private void ClearUnits()
    {
        while (_units.Count > 0)
            _units[^1].Destroy();
    }
}
