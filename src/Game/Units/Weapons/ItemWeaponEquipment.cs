using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>A gun as it is seen from outside: it fires at its own pace for as long as its unit is shooting.</summary>
public sealed class ItemWeaponEquipment : SoundingItemEquipment
{
    private const float EffectSeconds = 2;

    public Template? MuzzleFX;

    /// <summary>Seconds from one shot to the next.</summary>
    public float FireRate = 0.09f;

    /// <summary>The attack animation of each shot; none when negative.</summary>
    public int UsingType = -1;

    public int MaxPenetrate = 2;

    /// <summary>From the owner's feet to the start of the ray.</summary>
    public Vector3 DamageOffset = Vector3.UnitY;

    private double _timeTemp = double.NegativeInfinity;

    public override void Action()
    {
        if (!IsActiveAndEnabled || Time.Now - _timeTemp < FireRate)
            return;
        _timeTemp = Time.Now;
        GameManager.Get().PlayFX(SoundFire, Transform);
        PooledEffect.Show(MuzzleFX, Transform.Position, Transform.Rotation, EffectSeconds, Transform);
        if (UsingType >= 0)
            character?.attackAnimation(UsingType);
        if (owner != null && unitWeapon?.resItem is { attack: >= 1 } row)
            character?.DoDamage(owner.position + DamageOffset, [owner.direction], row.attack, row.distance, MaxPenetrate, "", unitWeapon);
    }
}
