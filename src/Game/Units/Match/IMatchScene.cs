using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

public enum CameraType
{
    FIRST_PERSON,
    THIRD_PERSON,
    FLY_CAMERA,
    HUMAN_ESCAPE,
    HUMAN_DEFEAT,
    CUSTOM,
}

/// <summary>What units ask of the scene that they stand in. There is one for each match; see <see cref="Match"/>.</summary>
public interface IMatchScene
{
    IMatchRoom room { get; }

    /// <summary>Everybody in the field, the player's own unit included.</summary>
    IReadOnlyList<MovableUnit> units { get; }

    ResourceMap? resMap { get; }
    CameraType cameraType { get; }
    bl_LocalOrbitCamera? observeCamera { get; }

    /// <summary>Null while the layout does not have that control.</summary>
    IPad? GetPad(PadKey key);

    /// <summary>A unit has ended: it is nobody's target and gets no more messages.</summary>
    void DestroyUnit(long id);

    /// <summary>The unit that the cameras follow has come, changed or gone.</summary>
    void RefreshCamera();

    /// <summary>A record has brought the buffs of the player's own unit.</summary>
    void HandleMyBuffs() { }

    /// <summary>The player has raised the scope of a weapon, or lowered it.</summary>
    void LookThroughScope(bool looks) { }

    /// <summary>Heard when the player picks something up.</summary>
    string soundPickup => "SFX_UI_Acquire_Default";

    /// <summary>The nearest living monster.</summary>
    /// <param name="basePos">Where to measure from, instead of the middle of the player's unit.</param>
    MovableUnit? GetTargetEnemyUnit(float? attackRange = null, Vector3? basePos = null, List<MovableUnit>? ignoreUnit = null);

    bool HasTargetMonster(float? attackRange) => GetTargetEnemyUnit(attackRange) != null;

    // What flies and lies about, so that a new stage can clear it away
    void AddShotSkill(ShotSkill shot) { }
    void RemoveShotSkill(ShotSkill shot) { }

    /// <summary>Null where there is no map to show it on.</summary>
    /// <param name="sprite">Without one it is a plain dot.</param>
    IMapMarker? AddMarker(MovableUnit unit, Sprite? sprite);

    /// <summary>Lets the player help the unit up by holding still for so long; below zero nobody can.</summary>
    void SetRescueMark(MovableUnit unit, float seconds) { }

    /// <summary>The player's unit has come into a zone of the town, or has left it.</summary>
    /// <param name="showHP">It stands where duels are fought.</param>
    /// <param name="isChangeTeam">No buff keeps it from changing sides.</param>
    void EnteredSetButtonChangeTeamZoneAndTownAutoAttack(bool showHP, bool changeTeamZone, bool isChangeTeam) { }

    /// <summary>Stops a match that can stand still, or lets it go on. The callback runs when the server has agreed.</summary>
    void OnPause(bool value, Action? callback) => callback?.Invoke();

    /// <summary>The player hit somebody.</summary>
    void ShowHitText(MovableUnit unit);

    void ShowOutOfReach(MovableUnit unit) { }

    void ShowShielded(MovableUnit unit) { }

    /// <summary>Somebody hit the player.</summary>
    void PointAt(MovableUnit attacker, float weight) { }

    /// <summary>Writes a line into the chat of the match; without a name it speaks for the game.</summary>
    /// <param name="color">0xAARRGGBB</param>
    void Say(string name, string text, uint color, float duration);

    /// <summary>Outside the ring that the fog has left.</summary>
    bool IsInFog(Vector3 position) => false;

    // Switches on the screen: the unit fights by itself while the player stands still
    bool isAutoAttackOn => false;
    bool isTownAutoAttackOn => false;

    /// <summary>Shows the circle that fills while the player reloads.</summary>
    void ShowReloading(float seconds, Action done);
}

/// <summary>A unit's mark on the small map. It follows the unit by itself.</summary>
public interface IMapMarker
{
    /// <param name="isPrey">It stays at the edge while it is out of sight, since the player is after it.</param>
    void Show(bool visible, Color color, bool isPrey);
    void Remove();
}

/// <summary>The match that runs, if any.</summary>
public static class Match
{
    private static readonly HostLocal<IMatchScene?> Running = new();

    /// <summary>Set by the scene before its first unit comes.</summary>
    public static IMatchScene? Scene
    {
        get => Running.Value.OrNull();
        set => Running.Value = value;
    }
}
