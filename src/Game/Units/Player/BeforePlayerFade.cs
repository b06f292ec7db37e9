using System.Numerics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside models that hang as high as heads, where a player stands for a while: one sees through them while they cover the player's figure.
/// </summary>
public sealed class BeforePlayerFade : Component
{
    private const float Least = 0.25f;

    /// <summary>Blocks from the line between the camera and the player's middle: where it fades no more, and where it begins to.</summary>
    private const float Nearest = 0.8f,
        Farthest = 1.4f;

    private List<BlockModel> _models = [];

    protected override void OnStart() => _models = GameObject.GetComponentsInChildren<BlockModel>();

    protected override void OnLateUpdate()
    {
        if (Camera.Main is not { } camera || MyPlayerUnit.Get() is not { } unit)
            return;
        var (eye, place) = (camera.Transform.Position, Transform.Position);
        var sight = unit.center - eye;
        var part = Vector3.Dot(place - eye, sight) / sight.LengthSquared();
        var off = part < 1 ? Vector3.Distance(place, eye + sight * part) : Farthest;
        var alpha = Math.Clamp((off - Nearest) / (Farthest - Nearest), Least, 1);
        foreach (var model in _models)
            model.Fade(alpha);
    }
}
