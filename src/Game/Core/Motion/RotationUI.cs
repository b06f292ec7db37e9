using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Core;

/// <summary>Turns an arrow over and back: something opened or closed.</summary>
public sealed class RotationUI : Component
{
    private const float Seconds = 0.15f;

    /// <summary>What turns; this object unless another is named.</summary>
    public Transform? target;

    public Rotation_Type type;

    private Vector3? _originangle;
    private bool _isTurned;

    public enum Rotation_Type
    {
        Rotation_90,
        Rotation_180,
        Rotation_270,
    }

    public void RotationTarget()
    {
        var turned = target ?? Transform;
        _originangle ??= turned.LocalEuler;
        _isTurned = !_isTurned;
        turned.KillTweens();
        turned.TweenLocalRotation(_originangle.Value - new Vector3(0, 0, _isTurned ? 90 * ((int)type + 1) : 0), Seconds).Unscaled();
    }
}
