/*
 * Shows an attack on the unit at once and reports the local player's own; an ally's counts only
 * with attackSameTeam.
 */
namespace Hubbub.Game.Units;

// Being in the way of weapons.
public abstract partial class MovableUnit : IHitMark
{
    void IHitMark.OnHit(in DamagePackage pack)
    {
        if (!pack.IsAttack || pack.Unit?.IsAllyWith(this) == true && pack.Weapon?.resItem.attackSameTeam != true)
            return;
        starter.charSystem.PlayDamageSound();
        ShowHit();
        HandleAttackedLocal(pack.Unit);
    }
}
