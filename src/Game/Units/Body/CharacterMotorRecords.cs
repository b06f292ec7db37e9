using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>What the last move of a <see cref="CharacterMotor"/> came to.</summary>
public sealed class CharacterMotorMovement
{
    public TouchedSides collisionFlags;

    /// <summary>As measured, and never turned or raised by a collision.</summary>
    public Vector3 velocity;

    public Vector3 hitPoint;
    public Vector3 lastHitPoint = new(float.PositiveInfinity, 0, 0);
}

public sealed class CharacterMotorJumping
{
    public bool enabled = true;
    public float baseHeight = 1.6f;

    /// <summary>What holding the button adds.</summary>
    public float extraHeight = 1.6f;

    /// <summary>How far a jump leans from straight up to the ground's normal, up to 1.</summary>
    public float perpAmount = 2;

    /// <summary>The same on ground that is too steep to stand on.</summary>
    public float steepPerpAmount = 1.5f;

    public bool jumping { get; internal set; }
    public bool holdingJumpButton { get; internal set; }
    public double lastStartTime { get; internal set; } = double.NegativeInfinity;
    public double lastButtonDownTime { get; internal set; } = double.NegativeInfinity;
    public Vector3 jumpDir { get; internal set; } = Vector3.UnitY;
}

/// <summary>What becomes of a rider's motion at the edge of a platform.</summary>
public enum MovementTransferOnJump
{
    /// <summary>Over an edge the rider has its own speed only.</summary>
    None,

    // Over an edge the rider has the platform's speed only, which counts as none: platforms move their riders by carrying them.
    InitTransfer,
    PermaTransfer,

    /// <summary>It carries the rider in the air, too.</summary>
    PermaLocked,
}

/// <summary>Remembers where a unit stands on whatever moves below it.</summary>
public sealed class CharacterMotorMovingPlatform
{
    public bool enabled = true;
    public MovementTransferOnJump movementTransfer = MovementTransferOnJump.PermaTransfer;

    private Vector3 activeLocalPoint;
    private Vector3 activeGlobalPoint;
    private Quaternion activeLocalRotation = Quaternion.Identity;
    private Quaternion activeGlobalRotation = Quaternion.Identity;

    /// <summary>Touched in this frame's move.</summary>
    public Transform? hitPlatform { get; internal set; }

    public Transform? activePlatform { get; internal set; }

    internal bool DropsMomentum =>
        enabled && movementTransfer is MovementTransferOnJump.InitTransfer or MovementTransferOnJump.PermaTransfer;

    /// <summary>How far the platform has taken the remembered point since.</summary>
    internal Vector3 Way => activePlatform!.TransformPoint(activeLocalPoint) - activeGlobalPoint;

    /// <summary>By how many degrees it has turned since.</summary>
    internal float Turn => Rotation.ToEuler(activePlatform!.Rotation * activeLocalRotation * Quaternion.Inverse(activeGlobalRotation)).Y;

    internal void Remember(Vector3 point, Quaternion rotation)
    {
        activeGlobalPoint = point;
        activeLocalPoint = activePlatform!.InverseTransformPoint(point);
        activeGlobalRotation = rotation;
        activeLocalRotation = Quaternion.Inverse(activePlatform.Rotation) * rotation;
    }
}

public sealed class CharacterMotorSliding
{
    public bool enabled = true;
    public float slidingSpeed = 15;

    // How much say the player has across the slope, and along it
    public float sidewaysControl = 1;
    public float speedControl = 0.4f;
}
