/*
 * Translates a unit's state into animator parameters. Creation binds the animator to the "World"
 * state machine, which UpdateSkin, PlayJump and PlayAttack then drive.
 */
using Hubbub.Engine.Animation;

namespace Hubbub.Game.PlayerGames;

/// <summary>Moves the model of a unit as the unit moves.</summary>
public sealed class WorldUnitSkin : Component
{
    private const int Fist = 9;

    public Animator animator { get; private set; } = null!;

    protected override void OnCreate()
    {
        animator = GameObject.GetOrAddComponent<Animator>();
        animator.Machine = Host.Current.Animators.Find<StateMachine>("World");
    }

    public void UpdateSkin(WorldMovableUnit unit)
    {
        // A stride of 0.00001 or shorter counts as standing still, so tiny remainders do not start
        // the walk.
        var speed = unit.stride.Length();
        var attacks = unit.HasState(UnitState.ATTACKING);
        animator.Set("Walk_Static", speed > 1e-5f);
        animator.Set("Speed_f", speed);
        animator.Set("WeaponType_int", attacks ? Fist : 0);
        animator.Set("Shoot_b", attacks);
    }

    public void PlayJump() => animator.SetTrigger("Jump_t");

    public void PlayAttack()
    {
        animator.Set("Shoot_b", true);
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            // Shoot_b stays true across this yield; UpdateSkin writes the same flag and can
            // overwrite it earlier.
            yield return null;
            animator.Set("Shoot_b", false);
        }
    }
}
