/*
 * Keeps the flags of what a unit is doing and plays what it does once. AddState and RemoveState
 * change the flags, keep the animator's shoot parameter in step, and then call HandleStateChanged
 * with NONE, which matches no case here but lets overrides react to the new state. The commands
 * handled here play an animation, an effect or a sound and leave the flags alone.
 */
using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

// What it is doing, and what it does once.
public abstract partial class MovableUnit
{
    private static readonly int Shoot = StateMachine.Hash(Constants.keyShoot);

    [RuntimeState]
    public UnitState state { get; private set; }

    public bool HasState(UnitState flags) => (state & flags) != 0;

    public void AddState(UnitState flags)
    {
        // Skips only if all the flags are set already: state 1 with flags 3 goes on and becomes 3.
        if ((state & flags) == flags)
            return;
        if ((flags & UnitState.ATTACKING) != 0)
            animator?.Set(Shoot, true);
        state |= flags;
        HandleStateChanged(Command.NONE);
    }

    public void RemoveState(UnitState flags)
    {
        // Here one common bit is enough to go on: state 1 without flags 3 becomes 0.
        if (!HasState(flags))
            return;
        if ((flags & UnitState.ATTACKING) != 0)
            animator?.Set(Shoot, false);
        state &= ~flags;
        HandleStateChanged(Command.NONE);
    }

    /// <summary>Its state is another one, or it does something once.</summary>
    /// <param name="args">May be used again afterwards.</param>
    public virtual void HandleStateChanged(Command command, IReadOnlyList<long>? args = null)
    {
        switch (command)
        {
            case Command.JUMP:
                starter.charSystem.PlayJumpAnimation();
                break;
            case Command.ATTACK:
                if (scene.room.isPVEMode && _weapons[0] is { resItem.overlapDamage: true } weapon)
                    weapon.PlaySound();
                // Exactly one argument picks the animation; none or several give 1.
                starter.charSystem.PlayAttackAnimation(true, args is [var type] ? (int)type : 1);
                break;
            case Command.ZOMBIE_FIND_HUMAN:
                GameManager.Get().PlayFX("zombie_find_you", Transform);
                break;
            case Command.RESPAWN:
                starter.charSystem.PlayRespawnAnimation();
                break;
        }
    }

    /// <summary>It has left the ground by its own strength.</summary>
    public virtual void HandleJumped() => HandleStateChanged(Command.JUMP);
}
