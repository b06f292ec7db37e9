namespace Hubbub.Engine.Physics;

/// <summary>The bodies and colliders of a host.</summary>
public sealed class PhysicsWorld
{
    internal void Step(float seconds) { }
}
