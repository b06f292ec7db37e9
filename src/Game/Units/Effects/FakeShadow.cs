using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Keeps the shadow beside it on the ground while their object flies. Over a deep gap there is none.</summary>
public sealed class FakeShadow : Component
{
    private const float Lift = 0.02f,
        Deepest = 5;

    private BlobShadow _shadow = null!;

    protected override void OnCreate() => _shadow = GetComponent<BlobShadow>()!;

    protected override void OnLateUpdate()
    {
        var start = Transform.Position + Vector3.UnitY * Lift;
        _shadow.Height = PhysicsWorld.Current.Raycast(start, -Vector3.UnitY, Deepest, out var ground, GameLayers.Ground)
            ? Transform.Position.Y - ground.Point.Y
            : Deepest;
    }
}
