using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>Sits on the model of a weapon that shoots: how its shots stray, how it kicks, and what is seen of them.</summary>
public sealed class ItemWeaponEquipment : Component
{
    /// <summary>Fly at once.</summary>
    public int BulletNum = 1;

    /// <summary>How far a shot may stray to each side, in thousandths of its way.</summary>
    public float Spread = 20;

    /// <summary>How many it goes through.</summary>
    public int MaxPenetrate = 1;

    /// <summary>How far a shot throws up the barrel, in degrees.</summary>
    public float KickPower;

    public Transform? MuzzlePoint;
    public Template? MuzzleFX;

    /// <summary>What flies, to be seen only.</summary>
    public Template? ProjectileFX;

    /// <summary>One of its shots, somewhere near that direction.</summary>
    public Vector3 Stray(Vector3 direction) => Vector3.Normalize(direction + new Vector3(Stray(), Stray(), Stray()));

    /// <summary>Shows a shot.</summary>
    public void Action(Vector3 direction)
    {
        var muzzle = (MuzzlePoint ?? Transform).Position;
        if (MuzzleFX != null)
            GameEffectManager.AddEffect(MuzzleFX, muzzle);
        if (ProjectileFX != null)
            GameEffectManager.AddEffect(ProjectileFX, muzzle).Transform.Rotation = Rotation.LookAt(direction);
    }

    private float Stray() => (Random.Shared.NextSingle() * 2 - 1) * Spread / 1000;
}
