using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>
/// Stands between the steering and the looks of a unit: it gives the motor its speed, starts animations, mirrors the player's attacks to
/// the other clients and runs the weapons' hit tests.
/// </summary>
public class CharacterSystem : DamageManager
{
    /// <summary>The share of a full run that the unit's legs are good for.</summary>
    public float MoveSpeed = 0.7f;

    /// <summary>The same during a <see cref="Sprint"/>.</summary>
    public float MoveSpeedMax = 5;

    public bool Sprint;

    /// <summary>The held weapon brings its own.</summary>
    public List<string> DamageSound = [];

    public FPSRayActive? rayActive { get; private set; }
    public CharacterController? controller { get; private set; }
    public CharacterMotor? Motor { get; private set; }

    /// <summary>The last one that was sent.</summary>
    public int AttackType { get; private set; }

    [RuntimeState]
    public float spdMovAtkMult { get; set; } = 1;

    /// <summary>Set by whatever the interaction ray has picked up.</summary>
    [RuntimeState]
    public bool tempBool { get; set; }

    /// <summary>Runs that way; a length of 1 is as fast as it can.</summary>
    public void MoveTo(Vector3 direction)
    {
        Move(direction * (Sprint ? MoveSpeedMax : MoveSpeed) * spdMovAtkMult);
        MoveAnimation();
    }

    public void Move(Vector3 vector) => Motor?.inputMoveDirection = vector;

    public void MoveAnimation() => PlayMoveAnimation(Motor == null ? 0 : (Motor.OjectVelocity with { Y = 0 }).LengthSquared());

    /// <summary>Attacks, here and on the other clients.</summary>
    public void SendAttackAnimation(int attackType)
    {
        AttackType = attackType;
        PlayAttackAnimation(true, attackType);
        RPC(nameof(attackAnimation), RPCMode.Others, attackType);
    }

    public void attackAnimation(int attackType) => PlayAttackAnimation(true, attackType);

    public void CancelAnimation(bool value) => PlayCancelAnimation(value);

    /// <inheritdoc cref="FPSRayActive.ShootRay"/>
    public void DoDamage(Vector3 origin, ReadOnlySpan<Vector3> dirs, int damage, float size, int hitmax, string team, UnitWeapon? weapon)
    {
        if (rayActive?.ShootRay(origin, dirs, damage, size, hitmax, team, weapon) == true)
            PlayDamageSound();
    }

    /// <inheritdoc cref="FPSRayActive.Overlap"/>
    public bool DoOverlapDamage(
        Vector3 origin,
        Vector3 dir,
        int damage,
        float size,
        float distance,
        float dot,
        string team,
        UnitWeapon? weapon,
        bool isAttack = true,
        bool isHitCheck = false
    )
    {
        var hits = rayActive?.Overlap(origin, dir, damage, size, distance, dot, team, weapon, isAttack, isHitCheck) == true;
        if (hits && isAttack)
            PlayDamageSound();
        return hits;
    }

    /// <inheritdoc cref="FPSRayActive.ActiveRay"/>
    public bool Interactive(Vector3 origin, Vector3 direction) => rayActive?.ActiveRay(origin, direction) == true;

    public void PlayDamageSound() => DamageSound.PlayOne(Transform);

    public virtual void PlayAttackAnimation(bool attacking, int attackType) { }

    public virtual void SetAttackSpeed(float speed) { }

    /// <returns>Whether that changed anything.</returns>
    public virtual bool PlayCancelAnimation(bool value) => false;

    public virtual void PlayDamageAnimation() { }

    /// <param name="magnitude">The horizontal speed, squared.</param>
    public virtual void PlayMoveAnimation(float magnitude) { }

    public virtual void PlayJumpAnimation() { }

    public virtual void PlayRespawnAnimation() { }

    protected internal override void HandleCall(string funcName, object?[] args)
    {
        if (funcName == nameof(attackAnimation) && args is [int attackType])
            attackAnimation(attackType);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SetupAwake();
    }

    private void SetupAwake()
    {
        controller = GetComponent<CharacterController>();
        rayActive = GetComponent<FPSRayActive>();
        Motor = GetComponent<CharacterMotor>();
        spdMovAtkMult = 1;
    }
}
