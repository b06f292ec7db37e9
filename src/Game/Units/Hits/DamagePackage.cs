namespace Hubbub.Game.Units;

/// <summary>One hit of a weapon, as the marks on the hit collider receive it. A value, so that hits allocate nothing.</summary>
public readonly record struct DamagePackage()
{
    /// <summary>The hit point of a ray; for swings and explosions the position of the hit object.</summary>
    public Vector3 Position { get; init; }

    /// <summary>Of the attack. Not normalised.</summary>
    public Vector3 Direction { get; init; }

    public Vector3 Normal { get; init; }

    /// <summary>The weapon's, before the multiplier of a body part.</summary>
    public int Damage { get; init; }

    /// <summary>The attacker; an explosion may have none.</summary>
    public MovableUnit? unit { get; init; }

    public string Team { get; init; } = "";
    public UnitWeapon? weapon { get; init; }

    /// <summary>False for a hand that only reaches out: a mark may react, but takes no damage.</summary>
    public bool isAttack { get; init; }
}
