/*
 * Translates calls about moving, attacking, jumping, respawning and pain into integers, floats and
 * triggers of the unit's animator. Most of these calls do nothing while the animator is missing or
 * inactive; only the attack speed is set regardless. Apart from them, the update loop plays idle
 * sounds on a timer and turns too fast a fall into damage.
 */
using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

/// <summary>What a unit's body does, in the parameters of its animator. Other clients call it by the name of this class.</summary>
public sealed class HumanCharacter : CharacterSystem
{
    // The values of "LowerState"
    private const int Stands = 0;
    private const int Runs = 1;
    private const int Activates = 2;
    private const int Charges = 3;
    private const int Dashes = 4;

    /// <summary>A squared speed below this is the capsule's rounding, not a step.</summary>
    private const float SlowestRun = 1e-4f;

    /// <summary>Just past the motor's own limit of 20, which rounding may cross.</summary>
    private const float PainfulFall = -20.01f;

    private const int FallDamage = 10000;

    private static readonly int LowerState = StateMachine.Hash(Constants.keyLowerState);
    private static readonly int ShootType = StateMachine.Hash(Constants.keyShootType);
    private static readonly int Cancel = StateMachine.Hash(Constants.keyCancel);

    /// <summary>
    /// The time after which the next idle sound may play.
    /// </summary>
    private double soundTime;

    /// <summary>None while the model is hidden.</summary>
    private Animator? ActiveAnimator => unit.animator is { IsActiveAndEnabled: true } animator ? animator : null;

    public override void PlayMoveAnimation(float magnitude)
    {
        if (ActiveAnimator != null)
            unit.unitSkin?.SetAnimatorInteger(LowerState, GetLowerState(magnitude), forced: false);
    }

    /// <summary>
    /// The type is set even when no attack starts; only the trigger depends on that.
    /// </summary>
    public override void PlayAttackAnimation(bool attacking, int attackType)
    {
        if (ActiveAnimator is not { } animator)
            return;
        if (attacking)
            animator.SetTrigger(Constants.keyShoot);
        unit.unitSkin?.SetAnimatorInteger(ShootType, attackType, forced: false);
    }

    public override void SetAttackSpeed(float speed) => unit.animator?.Set(Constants.keyAttackSpeed, speed);

    /// <summary>
    /// True only if the parameter changed: asking for true while it is already nonzero returns
    /// false and sets nothing.
    /// </summary>
    public override bool PlayCancelAnimation(bool value)
    {
        if (ActiveAnimator is not { } animator || animator.GetFloat(Cancel) != 0 == value)
            return false;
        animator.Set(Cancel, value);
        return true;
    }

    public override void PlayJumpAnimation()
    {
        if (ActiveAnimator is not { } animator)
            return;
        animator.SetTrigger(Constants.keyJump);
        GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Dust", Transform.Position);
    }

    public override void PlayRespawnAnimation() => ActiveAnimator?.SetTrigger(Constants.keyRespawn);

    public override void PlayDamageAnimation()
    {
        if (!unit.tunit.dead)
            ActiveAnimator?.SetTrigger(Constants.keyHurt);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Due at once, so the first sound does not wait for a full interval.
        soundTime = Time.Now;
    }

    protected override void OnUpdate()
    {
        if (!unit.tunit.dead && Time.Now > soundTime && unit.resUnit.idleSounds.Count > 0)
        {
            unit.resUnit.idleSounds.PlayOne(Transform);
            soundTime = Time.Now + unit.resUnit.idleSoundTime;
        }
        // Looks at the speed, not at a landing, so it strikes in mid-air: -20 does no harm, -20.5
        // does.
        if (controller is { Enabled: true, Velocity.Y: < PainfulFall })
            ApplyDamage(FallDamage, controller.Velocity, 0, "", null);
    }

    /// <summary>
    /// The first match wins, so the order is the priority. A fake runner at magnitude 0 still gets
    /// 1, and one who activates something while moving gets 2.
    /// </summary>
    private int GetLowerState(float magnitude)
    {
        if (unit.HasState(UnitState.FAKE_RUNNING))
            return Runs;
        if (unit.HasState(UnitState.ACTIVATING))
            return Activates;
        if (unit.HasState(UnitState.CHARGING))
            return Charges;
        // Knockback moves the body without steps of its own, so it counts as standing at any
        // speed, even in a dash.
        if (magnitude <= SlowestRun || unit.HasState(UnitState.KNOCKBACK))
            return Stands;
        return unit.isDashing ? Dashes : Runs;
    }
}
