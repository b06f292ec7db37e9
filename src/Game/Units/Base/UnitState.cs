namespace Hubbub.Game.Units;

/// <summary>What a unit is doing. Every move carries it to the others.</summary>
[Flags]
public enum UnitState
{
    NONE = 0,
    RUNNING = 1,
    CLIMBING = 2,

    /// <summary>The trigger is held: the unit fires in each frame.</summary>
    SHOOTING = 4,

    MOVING_Y = 8,

    /// <summary>Works at something on the map.</summary>
    ACTIVATING = 16,

    KNOCKBACK = 32,
    AIM_GRENADE = 64,
    ATTACKING = 128,

    /// <summary>Runs on the spot: a buff says so.</summary>
    FAKE_RUNNING = 256,

    CHARGING = 512,
}

/// <summary>Something that a unit does once. It travels with the next move; there is no 4.</summary>
public enum Command
{
    NONE = 0,
    SHOOT_WEAPON = 1,
    JUMP = 2,
    ATTACK = 3,
    ZOMBIE_FIND_HUMAN = 5,
    IN_FOG = 6,
    RESPAWN = 7,
}
