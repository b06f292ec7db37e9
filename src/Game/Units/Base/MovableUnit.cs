using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>
/// Somebody or something in the field of a match: players, zombies, kitchen things, crates. The server says what it is and how it fares;
/// here it is shown. What others do comes in moves, what the player's own unit does begins in <see cref="MyPlayerUnit"/>.
/// </summary>
public abstract partial class MovableUnit : Unit
{
    private const float ShortestRest = 5;
    private const float LongestRest = 10;

    private static readonly int Stay = StateMachine.Hash("Stay");

    private readonly List<UnitComponent> _components = [];
    private float _stayTimer;
    private float _stayTimerDelta;
    private bool _isKnown;

    public virtual bool isLocalPlayer => false;

    /// <summary>The parts that every unit has, whatever it looks like.</summary>
    public UnitStarter starter { get; private set; } = null!;

    /// <summary>The model of its kind; none for a kind that has none, and before the first record.</summary>
    [RuntimeState]
    public UnitSkin? unitSkin { get; private set; }

    public Animator? animator => unitSkin.OrNull()?.animator;

    public bool isZombie => resUnit.ContainsTag(Tag.ZOMBIE);

    /// <summary>Frozen in hide and seek.</summary>
    [RuntimeState]
    public bool isFreeze { get; set; }

    /// <summary>No attack is shown in this frame.</summary>
    [RuntimeState]
    public bool disableAttackAnimation { get; set; }

    /// <summary>The drop that it is busy with, and for how many seconds.</summary>
    [RuntimeState]
    public IDropItem? activateItem { get; set; }

    [RuntimeState]
    public float activateTime { get; set; }

    public Vector3 position
    {
        get => Transform.Position;
        set => Transform.Position = value;
    }

    public Vector3 direction => Transform.Forward;
    public Vector3 center => position + Vector3.UnitY * (resUnit.height / 2);
    public Vector3 top => position + Vector3.UnitY * resUnit.height;

    /// <summary>The player looks at the match from here.</summary>
    public bool isCameraTarget => scene.room is { observing: true, observeUnit: { } watched } ? watched == this : isLocalPlayer;

    public IMatchScene scene { get; private set; } = null!;

    protected static double now => EdgeClient.Get().ServerTimeAndPause;

    protected bool isMyAlly => MyPlayerUnit.Get()?.IsAllyWith(this) == true;

    protected bool isInHideAndSeek => scene.room.mode == RoomMode.HIDEANDSEEK;

    /// <summary>In hide and seek: a player, and nobody must notice.</summary>
    public bool isThing => isInHideAndSeek && scene.room.isStarted && tunit is { teamTag: Constants.TeamTag.HUMAN, dead: false };

    /// <summary>A blow of the other one would hurt it. Things are spared, except where players hide among them.</summary>
    public bool IsFoeOf(MovableUnit other) => !tunit.dead && !IsAllyWith(other) && (type != UnitType.EVENT || isInHideAndSeek && !other.isThing);

    /// <summary>Makes the unit of a record. The player's own comes first: the others are friends or foes to it.</summary>
    public static MovableUnit Create(TUnit tunit, bool isMyPlayer, Transform? parent = null)
    {
        var body = Template.Create("Prefabs/Units/UnitStarter", parent, active: false);
        MovableUnit unit = isMyPlayer ? body.AddComponent<MyPlayerUnit>() : body.AddComponent<PlayerUnit>();
        body.Name = $"{tunit.name} {tunit.id}";
        body.SetActive(true);
        unit.Initialize(tunit);
        unit.HandleTUnit(tunit, fixPosition: true);
        return unit;
    }

    /// <summary>Before the first record. Only the player's own unit walks by its own strength.</summary>
    public virtual void Initialize(TUnit tunit) => starter.motor.Enabled = starter.FPSmotor.Enabled = isLocalPlayer;

    /// <summary>Takes the unit out of the field at once; its body stays for as long as its end takes to show.</summary>
    public override void Destroy()
    {
        if (GetComponentInChildren<IDestroyDelay>()?.DestoryTime() is > 0 and var seconds)
            GameObject.Destroy(seconds);
        else
            GameObject.Destroy();
        scene.DestroyUnit(tunit.id);
    }

    public override void HandleComponentMessage(UnitComponentMessage message)
    {
        var args = message.args.Select(Deserialize).ToArray();
        foreach (var component in _components)
            if (component.GetType().Name == message.componentName)
                component.HandleCall(message.funcName, args);
    }

    /// <summary>None for a kind of value that calls do not carry.</summary>
    public static object? Deserialize(TArgument argument) =>
        argument.type switch
        {
            ArgumentType.Integer => argument.intval,
            ArgumentType.Float => argument.floatval,
            ArgumentType.String => argument.stringval,
            ArgumentType.Vector3 => new Vector3(argument.vector3_x, argument.vector3_y, argument.vector3_z),
            ArgumentType.Quaternion => new Quaternion(
                argument.quaternion_x,
                argument.quaternion_y,
                argument.quaternion_z,
                argument.quaternion_w
            ),
            _ => null,
        };

    public virtual void HandleEvent(GameEvent e)
    {
        foreach (var component in _components)
            component.HandleEvent(e);
    }

    protected override void OnCreate()
    {
        scene = Match.Scene ?? throw new InvalidOperationException("Units live in a match, and there is none.");
        starter = GetComponent<UnitStarter>()!;
        starter.unit = this;
        CreateHand();
        starter.charController.Enabled = false; // it is in nobody's way before it stands where it belongs
        GameObject.CollectComponents(_components);
        _stayTimer = float.Lerp(ShortestRest, LongestRest, Host.Current.Random.NextSingle());
    }

    protected override void OnDestroy()
    {
        _minimapItem?.Remove();
        loopAudio.Stop();
        if (isLocalPlayer && scene.IsAlive())
            scene.RefreshCamera();
    }

    protected override void OnUpdate()
    {
        disableAttackAnimation = false;
        if (HasState(UnitState.SHOOTING))
            ShootWeapon();
        UpdateMove();
        if (unitSkin.OrNull()?.trailTarget is { hideInAir: true } trail)
            trail.SetEmission(starter.motor.grounded, force: false);
        Rest();
        UpdateHPBar();
    }

    /// <summary>Who has been standing for a while looks around.</summary>
    private void Rest()
    {
        _stayTimerDelta = starter.motor.OjectVelocity.LengthSquared() > float.Epsilon ? 0 : _stayTimerDelta + Time.Delta;
        if (_stayTimerDelta < _stayTimer)
            return;
        _stayTimerDelta = 0;
        animator?.Set(Stay, true);
    }
}

/// <summary>Any unit but the player's own.</summary>
public class PlayerUnit : MovableUnit;

/// <summary>Something on a unit that has an end of its own to show.</summary>
public interface IDestroyDelay
{
    /// <summary>Plays its end, and says how many seconds the unit has to wait for it.</summary>
    float DestoryTime();
}
