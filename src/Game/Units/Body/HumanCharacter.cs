using Hubbub.Engine.Animation;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// What a unit's body does, in the language of its animator, and how its player's wishes reach the motor. Other clients call it by the name
/// of this class.
/// </summary>
public sealed class HumanCharacter : UnitComponent
{
    // What the legs do
    private const int Stands = 0,
        Runs = 1,
        Works = 2,
        Charges = 3,
        Dashes = 4;

    /// <summary>The capsule takes a step at once; the figure needs a moment.</summary>
    private const float StepSpeed = 16,
        HighestStep = 0.6f;

    /// <summary>Seconds; whoever was off the ground for less only took a step.</summary>
    private const float ShortestJump = 0.2f;

    private const float DeepestShadow = 10,
        LookShare = 0.5f;

    private const string AttackCall = "attackAnimation";

    private static readonly int LowerState = StateMachine.Hash(Constants.keyLowerState),
        ShootType = StateMachine.Hash(Constants.keyShootType),
        Shoot = StateMachine.Hash(Constants.keyShoot),
        Cancel = StateMachine.Hash(Constants.keyCancel),
        Grounded = StateMachine.Hash(Constants.keyGrounded);

    private double _nextIdleSound;
    private BlobShadow? _shadow;
    private Transform? _head;
    private float _height = float.NaN,
        _secondsInAir;

    /// <summary>The share of a full run that the unit's legs are good for.</summary>
    [RuntimeState]
    public float MoveSpeed { get; set; } = 0.7f;

    /// <summary>As far as can be seen: other units do not say it.</summary>
    public bool IsGrounded { get; private set; }

    public bool IsMoving => unit.animator?.GetFloat(LowerState) > 0;

    /// <summary>Runs that way; a length of 1 is as fast as it can.</summary>
    public void MoveTo(Vector3 direction) => unit.starter.motor.inputMoveDirection = direction * MoveSpeed;

    public void MoveAnimation()
    {
        var velocity = unit.starter.motor.OjectVelocity;
        var moves = velocity.X * velocity.X + velocity.Z * velocity.Z > 1e-4f && !unit.HasState(UnitState.KNOCKBACK);
        unit.animator?.Set(
            LowerState,
            unit.isDashing ? Dashes
                : unit.HasState(UnitState.FAKE_RUNNING) ? Runs
                : unit.HasState(UnitState.ACTIVATING) ? Works
                : unit.HasState(UnitState.CHARGING) ? Charges
                : moves ? Runs
                : Stands
        );
    }

    /// <summary>Attacks, here and on the other clients.</summary>
    public void SendAttackAnimation(int attackType)
    {
        PlayAttackAnimation(attackType);
        RPC(AttackCall, RPCMode.Others, new TArgument { type = ArgumentType.Integer, intval = attackType });
    }

    public void PlayAttackAnimation(int attackType)
    {
        if (unit.animator is not { } animator)
            return;
        animator.Set(ShootType, attackType);
        animator.Set(Shoot, true);
    }

    public void CancelAnimation(bool value) => unit.animator?.Set(Cancel, value);

    public void SetAttackSpeed(float speed) => unit.animator?.Set(Constants.keyAttackSpeed, speed);

    public void PlayJumpAnimation()
    {
        unit.animator?.Set(Constants.keyJump, true);
        GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Dust", Transform.Position);
    }

    public void PlayRespawnAnimation() => unit.animator?.Set(Constants.keyRespawn, true);

    public void PlayDamageAnimation()
    {
        if (!unit.tunit.dead)
            unit.animator?.Set(Constants.keyHurt, true);
    }

    public void PlayDamageSound() => PlayOne(unit.resUnit.damageSounds, "melee_hit");

    public void HandleSkinChanged()
    {
        _shadow = unit.unitSkin?.GetComponentInChildren<BlobShadow>();
        _head = unit.unitSkin?.GameObject.Find("head")?.Transform;
        if (isLocalPlayer && _head != null)
            unit.animator!.Posed = LookAlong;
    }

    protected internal override void HandleCall(string funcName, IReadOnlyList<TArgument> args)
    {
        if (funcName != AttackCall || args is not [{ type: ArgumentType.Integer, intval: var attackType }])
            return;
        PlayAttackAnimation(attackType);
        unit.unitSkin.OrNull()?.GetComponentInChildren<ItemWeaponEquipment>()?.Action(Transform.Forward);
    }

    protected override void OnUpdate()
    {
        if (Time.Now < _nextIdleSound || unit.tunit.dead || unit.resUnit.idleSounds.Count == 0)
            return;
        _nextIdleSound = Time.Now + unit.resUnit.idleSoundTime;
        PlayOne(unit.resUnit.idleSounds, "");
    }

    protected override void OnLateUpdate()
    {
        if (unit.unitSkin.OrNull() is not { } skin)
            return;
        var feet = Transform.Position;
        var depth = PhysicsWorld.Current.Raycast(
            feet + Vector3.UnitY * 0.5f,
            -Vector3.UnitY,
            DeepestShadow,
            out var ground,
            GameLayers.Ground
        )
            ? feet.Y - ground.Point.Y
            : DeepestShadow;
        var stands = isLocalPlayer ? unit.starter.motor.grounded : depth < 0.2f;
        if (stands && _secondsInAir > ShortestJump)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Dust", feet);
        (IsGrounded, _secondsInAir) = (stands, stands ? 0 : _secondsInAir + Time.Delta);
        _height =
            stands && MathF.Abs(feet.Y - _height) < HighestStep ? float.Lerp(feet.Y, _height, MathF.Exp(-StepSpeed * Time.Delta)) : feet.Y;
        skin.Transform.Position = feet with { Y = _height };
        unit.animator!.Set(Grounded, stands);
        if (_shadow != null)
            _shadow.Height = MathF.Max(0, depth + _height - feet.Y);
    }

    /// <summary>The player's own unit looks up and down with him.</summary>
    private void LookAlong()
    {
        if (!unit.tunit.dead)
            _head?.Turn(new Vector3(unit.starter.FPSmotor.pitch * -LookShare, 0, 0));
    }

    private void PlayOne(IReadOnlyList<string> sounds, string otherwise) =>
        GameManager.Get().PlayFX(sounds.Count > 0 ? sounds[Random.Shared.Next(sounds.Count)] : otherwise, Transform);
}
