namespace Hubbub.Game.Units;

/// <summary>
/// The unit of the player at this machine. It does at once what he wants, and tells the others; what comes of it the server decides.
/// </summary>
public sealed partial class MyPlayerUnit : PlayerUnit, EventListener
{
    private static readonly HostLocal<MyPlayerUnit?> Mine = new();

    private PlayerControls _controls = null!;
    private FPSWeaponEquipment _held = null!;

    public override bool isLocalPlayer => true;

    /// <summary>What his equipment adds in PvE.</summary>
    public MyPlayerPVEItemStat myPlayerPVEItemStat { get; } = new();

    /// <summary>The buffs that he chose in this stage.</summary>
    public List<int> pvebuffLsit { get; } = [];

    internal bool isInPVE => scene.room.isPVEMode;

    /// <summary>Where blows and shots begin, and where they go.</summary>
    internal (Vector3 Origin, Vector3 Direction) Aim => (starter.fpsView.Transform.Position, starter.fpsView.Transform.Forward);

    /// <summary>How the player pushes the stick, right and forward.</summary>
    internal Vector2 Push => _controls.Direction;

    /// <summary>He only looks on.</summary>
    internal bool isObserver => scene.room.observing && (scene.room.mode != RoomMode.HIDEANDSEEK || tunit.dead);

    internal float PVEAttackSpeedUp =>
        myPlayerPVEItemStat.GetAttackCoolPercent() * 0.01f + MyPlayerPVEItemStat.GetTraitValue(ItemIDs.PVE_ATTACKSPEED) * 0.01f;

    /// <summary>The unit's id in the field; 0 outside a match.</summary>
    public static long id => Get()?.tunit.id ?? 0;

    /// <summary>None outside a match.</summary>
    public static MyPlayerUnit? Get() => Mine.Value.OrNull();

    protected override void OnCreate()
    {
        Mine.Value = this;
        base.OnCreate();
        (_controls, _held) = (new PlayerControls(scene.GetPad), new FPSWeaponEquipment(this));
        GameManager.Get().AddListener(this);
        if (isInPVE)
            myPlayerPVEItemStat.Init();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GameManager.Get().RemoveListener(this);
    }

    /// <summary>He may fly off as soon as he has fallen over and wants to move.</summary>
    internal bool CanHideAndSeekObserving() =>
        !(tunit.dead && animator is { CurrentState.Name: "Dead", NormalizedTime: < 1 }) && IsMoving();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        UpdateLocalInput();
    }

    protected override void OnLateUpdate()
    {
        SendDueMove();
        _held.DOLateUpdate();
    }
}
