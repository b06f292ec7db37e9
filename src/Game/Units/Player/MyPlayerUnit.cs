namespace Hubbub.Game.Units;

/// <summary>
/// The unit of the player at this machine. It does at once what the player wants, and tells the others; what comes of it the server
/// decides.
/// </summary>
public sealed partial class MyPlayerUnit : PlayerUnit, EventListener
{
    private static readonly HostLocal<MyPlayerUnit?> _singleton = new();

    private PlayerControls _controls = null!;

    public float moveVelocitySpeed = 0.2f;

    public override bool isLocalPlayer => true;

    /// <summary>What the equipment adds in PvE.</summary>
    public MyPlayerPVEItemStat myPlayerPVEItemStat { get; } = new();

    /// <summary>The buffs that the player chose in this match.</summary>
    public List<int> pvebuffLsit { get; } = [];

    internal bool isInPVE => scene.room.isPVEMode;

    /// <summary>How far a free camera flies in a frame at the reference rate, right and forward.</summary>
    public Vector2 moveVelocity => _controls.Direction * moveVelocitySpeed;

    /// <summary>The unit's id in the field; 0 outside a match.</summary>
    public static long id => Get()?.tunit.id ?? 0;

    /// <summary>None outside a match.</summary>
    public static MyPlayerUnit? Get() => _singleton.Value.OrNull();

    protected override void OnCreate()
    {
        _singleton.Value = this;
        base.OnCreate();
        _controls = new PlayerControls(scene.GetPad);
        GameManager.Get().AddListener(this);
        if (isInPVE)
            myPlayerPVEItemStat.Init();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Mark(null);
        pvebuffLsit.Clear();
        GameManager.Get().RemoveListener(this);
    }

    /// <summary>The player only looks on.</summary>
    public bool isObserver() => scene.room.observing && (!isInHideAndSeek || tunit.dead);

    /// <summary>The player may fly off as soon as the unit has fallen over and a key for walking is pressed.</summary>
    public bool CanHideAndSeekObserving() =>
        !(tunit.dead && animator is { NormalizedTime: < 1 } && animator.GetBool(Constants.keyDead)) && IsMoving();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        UpdateLocalInput();
    }

    protected override void OnLateUpdate()
    {
        SendDueMove();
        RefreshAim();
        fpsItem?.DOLateUpdate();
    }
}
