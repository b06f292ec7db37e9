using System.Numerics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a low model that closes a room towards the camera, and beside all that stands on it: a player who steps back to it sees through
/// it. It would hide the player's feet, and half of the circle that warns of what comes down there.
/// </summary>
public sealed class FrontFade : Component
{
    private const string Alpha = "_Alpha";
    private const float Least = 0.25f;

    /// <summary>Blocks between it and the player: where it fades no more, and where it begins to.</summary>
    private const float Nearest = 1,
        Farthest = 3;

    private BlockModel _model = null!;

    protected override void OnCreate() => _model = GetComponent<BlockModel>()!;

    protected override void OnLateUpdate()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        var (box, place) = (_model.Bounds, _model.Transform);
        // Only how far back the player is counts, or what stands on a wall would stay when the wall goes
        var way = MathF.Abs(unit.Transform.Position.Z - place.TransformPoint(box.Center).Z) - box.Extents.Z * place.LossyScale.Z;
        var alpha = Math.Clamp((way - Nearest) / (Farthest - Nearest), Least, 1);
        _model.OwnMaterial.Blend = alpha < 1 ? BlendMode.Alpha : BlendMode.Opaque;
        _model.OwnMaterial.Set(Alpha, alpha);
    }
}
