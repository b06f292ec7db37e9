using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>Keeps its object, a shadow, on the ground below its parent. Over a deep gap it is parked out of sight.</summary>
public sealed class FakeShadow : Component
{
    private const float AboveFeet = 0.02f;
    private const float DeepestGround = 5;

    private static readonly Vector3 Parking = new(0, 1000, 0);

    public Vector3 offset;

    /// <summary>A bit for each layer that counts as ground.</summary>
    public int layerMask = GameLayers.Solid;

    /// <summary>It lies flat on slopes, too.</summary>
    public bool enableRotate;

    protected override void OnLateUpdate()
    {
        if (Transform.Parent is not { } caster)
            return;
        if (
            !PhysicsWorld.Current.Raycast(
                caster.Position + Vector3.UnitY * AboveFeet,
                -Vector3.UnitY,
                DeepestGround,
                out var ground,
                layerMask
            )
        )
        {
            Transform.Position = Parking;
            return;
        }
        Transform.Position = ground.Point + offset;
        if (enableRotate)
            Transform.Rotation = Rotation.LookAt(Vector3.Cross(Vector3.UnitX, ground.Normal), ground.Normal);
    }
}
