namespace Hubbub.Game.Units;

/// <summary>A weapon's hit, as whatever was hit gets to know it.</summary>
/// <param name="Normal">Of the surface, out of it.</param>
/// <param name="IsAttack">False for a hand that only reaches out: to touch, not to hurt.</param>
public readonly record struct DamagePackage(
    Vector3 Position,
    Vector3 Direction,
    Vector3 Normal,
    int Damage,
    MovableUnit? Unit,
    UnitWeapon? Weapon,
    bool IsAttack
);

/// <summary>Something that weapons can hit. It sits beside the collider that they find.</summary>
public interface IHitMark
{
    void OnHit(in DamagePackage pack);
}
