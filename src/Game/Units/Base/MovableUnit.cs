using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>
/// Somebody or something in the field of a match: players, zombies, kitchen things, crates. The server says what it is and how it fares;
/// here it is shown. What others do comes in moves, what the player's own unit does begins in <see cref="MyPlayerUnit"/>.
/// </summary>
public abstract partial class MovableUnit : Unit
{
    private const float ShortestRest = 5,
        LongestRest = 10;

    private static readonly int Stay = StateMachine.Hash("Stay");

    private readonly List<UnitComponent> _components = [];
    private float _restSeconds,
        _rested;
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
    public bool isFreeze { get; private set; }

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

    protected IMatchScene scene { get; private set; } = null!;

    protected static double now => EdgeClient.Get().ServerTimeAndPause;

    protected bool isMyAlly => MyPlayerUnit.Get()?.IsAllyWith(this) == true;

    /// <summary>Makes the unit of a record. The player's own comes first: the others are friends or foes to it.</summary>
    public static MovableUnit Create(TUnit tunit, bool isMyPlayer, Transform? parent = null)
    {
        var body = Template.Create("Prefabs/Units/UnitStarter", parent, active: false);
        MovableUnit unit = isMyPlayer ? body.AddComponent<MyPlayerUnit>() : body.AddComponent<PlayerUnit>();
        body.Name = $"{tunit.name} {tunit.id}";
        body.SetActive(true);
        unit.HandleTUnit(tunit, fixPosition: true);
        return unit;
    }

    /// <summary>Takes the unit out of the field.</summary>
    public override void Destroy()
    {
        GameObject.Destroy();
        scene.DestroyUnit(tunit.id);
    }

    public override void HandleComponentMessage(UnitComponentMessage message)
    {
        foreach (var component in _components)
            if (component.GetType().Name == message.componentName)
                component.HandleCall(message.funcName, message.args);
    }

    protected override void OnCreate()
    {
        scene = Match.Scene ?? throw new InvalidOperationException("Units live in a match, and there is none.");
        starter = GetComponent<UnitStarter>()!;
        starter.motor.Enabled = starter.FPSmotor.Enabled = isLocalPlayer;
        GameObject.CollectComponents(_components);
        _restSeconds = float.Lerp(ShortestRest, LongestRest, Random.Shared.NextSingle());
    }

    protected override void OnDestroy()
    {
        _marker?.Remove();
        _loopAudio.Stop();
        if (isLocalPlayer && scene.IsAlive())
            scene.RefreshCamera();
    }

    protected override void OnUpdate()
    {
        UpdateMove();
        Rest();
        UpdateHPBar();
    }

    /// <summary>Who has been standing for a while looks around.</summary>
    private void Rest()
    {
        _rested = starter.motor.OjectVelocity.LengthSquared() > float.Epsilon ? 0 : _rested + Time.Delta;
        if (_rested < _restSeconds)
            return;
        _rested = 0;
        animator?.Set(Stay, true);
    }
}

/// <summary>Any unit but the player's own.</summary>
public class PlayerUnit : MovableUnit;
