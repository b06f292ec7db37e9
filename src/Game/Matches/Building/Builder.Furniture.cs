using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

// A piece of furniture in hand. It stands around the builder's own eyes, so the camera looks at it from outside.
public sealed partial class Builder
{
    /// <summary>How far behind the piece the camera is, in blocks. The broadest one is whole in the picture then.</summary>
    private const float DistanceToFurniture = 8;

    /// <summary>Degrees. From above one sees where on the ground it would stand.</summary>
    private const float PitchToFurniture = -30;

    private const float CameraRadius = 0.3f;
    private const int Blocks = 1 << GameLayers.Platforms;

    /// <summary>Takes a piece in hand, and shows the player where it would stand.</summary>
    public void SelectFurniture(ResourceItem item)
    {
        MyBuilder.singleton?.SetEnabled(true);
        MyBuilder.singleton?.SetPreview(item);
        LookDown(PitchToFurniture);
    }

    protected override void OnLateUpdate()
    {
        var view = Unit.starter.fpsCamera.Transform;
        Unit.starter.itemFPSItemView.SetActive(!MyBuilder.IsPlacing); // the hands stay where the eyes were
        if (MyBuilder.IsPlacing)
            view.Position = FindOutlook(view.Forward);
        else
            view.LocalPosition = default;
    }

    /// <summary>Behind the piece, or before the first block on the way there.</summary>
    private Vector3 FindOutlook(Vector3 forward)
    {
        var way = Transform.Forward - forward * DistanceToFurniture;
        var length = way.Length();
        if (PhysicsWorld.Current.SweepSphere(Unit.center, CameraRadius, way / length, length, out var hit, Blocks))
            way *= hit.Distance / length;
        return Unit.center + way;
    }
}
