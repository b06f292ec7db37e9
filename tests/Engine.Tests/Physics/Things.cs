/*
 * Builds colliders and bodies for the physics tests by way of Place, which makes a named object,
 * moves it and only then adds the component. The names given here, box and ball, are what the
 * listeners in TouchTests write down.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Engine.Tests.Physics;

/// <summary>Short ways to put solid things into a test's world.</summary>
internal static class Things
{
    public static BoxCollider Box(Vector3 center, Vector3 size, Vector3 euler = default)
    {
        var box = Place<BoxCollider>("box", center);
        box.Transform.Euler = euler;
        box.Size = size;
        return box;
    }

    /// <summary>Flat ground whose surface lies at height 0.</summary>
    public static BoxCollider Ground() => Box(new Vector3(0, -1, 0), new Vector3(100, 2, 100));

    public static BoxCollider Zone(Vector3 center, Vector3 size)
    {
        var zone = Box(center, size);
        zone.IsTrigger = true;
        return zone;
    }

    /// <summary>
    /// Hands back the body and not the collider, which callers fetch with GetComponent.
    /// </summary>
    public static Rigidbody Ball(Vector3 center, float radius = 0.5f)
    {
        var ball = Place<SphereCollider>("ball", center);
        ball.Radius = radius;
        return ball.GameObject.AddComponent<Rigidbody>();
    }

    public static T Place<T>(string name, Vector3 position)
        where T : Component, new()
    {
        var made = new GameObject(name);
        made.Transform.Position = position;
        return made.AddComponent<T>();
    }

    /// <summary>
    /// Measures the length of the whole difference, not each axis. NaN fails, since no comparison
    /// with it is true.
    /// </summary>
    public static void AssertClose(Vector3 expected, Vector3 actual, float within = 1e-3f) =>
        Assert.True((expected - actual).Length() <= within, $"Expected {expected}, got {actual}.");
}
