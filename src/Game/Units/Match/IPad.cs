namespace Hubbub.Game.Units;

/// <summary>The controls of a match: one pad to run with, and buttons.</summary>
public enum PadKey
{
    Move,
    Jump,
    Shot,
    Grenade,
    Reload,
    Aim,
    Build,
    BuildRange,
    Zombie,
    Skill,
    Skill2,
}

/// <summary>A control on the screen, as the finger on it left it in this frame.</summary>
public interface IPad
{
    /// <summary>A hidden control does nothing, and neither does its key.</summary>
    bool isShown => true;

    bool touched { get; }

    /// <summary>True in the one frame in which it was let go.</summary>
    bool isTouchUp { get; }

    /// <summary>Where the knob of a pad points, right and up, with a length of up to 1.</summary>
    Vector2 sizeDirection { get; }
}
