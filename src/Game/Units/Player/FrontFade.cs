using System.Numerics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a low model that closes a room towards the camera, or above several that stand there: all of them are gone for a player near the
/// nearest. Even as glass they would darken the floor, and cover the circles that warn of what comes down there.
/// </summary>
public sealed class FrontFade : Component
{
    /// <summary>Blocks between it and the player: where it is gone, and where it begins to fade.</summary>
    private const float Nearest = 6,
        Farthest = 7; // beside a boss the camera goes back, and would see them from there

    private List<BlockModel> _models = [];

    protected override void OnStart() => _models = GameObject.GetComponentsInChildren<BlockModel>();

    protected override void OnLateUpdate()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        var way = float.PositiveInfinity;
        foreach (var model in _models)
            way = MathF.Min(way, WayTo(model, unit.Transform.Position.Z));
        var alpha = Math.Clamp((way - Nearest) / (Farthest - Nearest), 0, 1);
        foreach (var model in _models)
        {
            model.Enabled = alpha > 0;
            model.Fade(alpha);
        }
    }

    /// <summary>Only how far back the player is counts, or what stands on a wall would stay when the wall goes.</summary>
    private static float WayTo(BlockModel model, float z)
    {
        var (box, place) = (model.Bounds, model.Transform);
        return MathF.Abs(z - place.TransformPoint(box.Center).Z) - box.Extents.Z * place.LossyScale.Z;
    }
}
