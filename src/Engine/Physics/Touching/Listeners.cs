namespace Hubbub.Engine.Physics;

/// <summary>
/// Hears who enters and leaves a trigger zone. Both sides are told: the components beside each collider and those beside the body that
/// carries it. Switched-off components hear it, too, so that counts stay right.
/// </summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other) { }

    /// <summary>Called in every physics step after the first one.</summary>
    void OnTriggerStay(Collider other) { }

    /// <summary>Also called when the other collider was switched off or destroyed; it may be gone by now.</summary>
    void OnTriggerExit(Collider other) { }
}

/// <summary>Hears what a moving body bumps into; told like <see cref="ITriggerListener"/>.</summary>
public interface ICollisionListener
{
    void OnCollisionEnter(in Collision collision) { }
    void OnCollisionStay(in Collision collision) { }
    void OnCollisionExit(Collider other) { }
}

/// <summary>Two surfaces that touch, seen from one of them.</summary>
/// <param name="Normal">Leads from the other collider to this one.</param>
/// <param name="Velocity">How fast the other came, seen from this one.</param>
public readonly record struct Collision(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Velocity)
{
    internal Collision FromTheOtherSide => new(Other, Own, Point, -Normal, -Velocity);
}
