using System.Numerics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a model that is low and closes a room towards the camera: a player who steps back to it sees through it. It would hide the
/// player's feet, and half of the circle that warns of what comes down there.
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
        var place = _model.Transform.InverseTransformPoint(unit.Transform.Position);
        var way = Vector3.Distance(place, Vector3.Clamp(place, _model.Bounds.Min, _model.Bounds.Max));
        var alpha = Math.Clamp((way - Nearest) / (Farthest - Nearest), Least, 1);
        _model.OwnMaterial.Blend = alpha < 1 ? BlendMode.Alpha : BlendMode.Opaque;
        _model.OwnMaterial.Set(Alpha, alpha);
    }
}
