using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a column of light, or what lies in one: it would fill the picture of a camera that passes it, so it fades on the way there.
/// </summary>
public sealed class NearBeamFade : Component
{
    /// <summary>From the camera, along the ground: where it is gone, and where it begins to fade.</summary>
    private const float Nearest = 2.5f,
        Farthest = 8;

    private BlockModel _model = null!;

    protected override void OnCreate() => _model = GetComponent<BlockModel>()!;

    protected override void OnLateUpdate()
    {
        if (Camera.Main is not { } camera)
            return;
        var way = (camera.Transform.Position - Transform.Position) with { Y = 0 };
        var alpha = Math.Clamp((way.Length() - Nearest) / (Farthest - Nearest), 0, 1);
        _model.Enabled = alpha > 0;
        _model.OwnMaterial.Blend = alpha < 1 ? BlendMode.Alpha : BlendMode.Opaque;
        _model.OwnMaterial.Set("_Alpha", alpha);
    }
}
