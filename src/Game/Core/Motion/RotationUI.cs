namespace Hubbub.Game.Core;

/// <summary>Turns an arrow over and back: something opened or closed.</summary>
public sealed class RotationUI : Component
{
    /// <summary>Angles that went through a quaternion do not come back exactly.</summary>
    private const float Tolerance = 1e-4f;

    /// <summary>What turns; this object unless another is named.</summary>
    public Transform? target;

    public Rotation_Type type;

    private Quaternion? originangle;

    public enum Rotation_Type
    {
        Rotation_90,
        Rotation_180,
        Rotation_270,
    }

    private Transform Turned => target ?? Transform;

    /// <summary>Turns the target if it stands as it began, and back otherwise.</summary>
    public void RotationTarget()
    {
        var origin = originangle ??= Turned.Rotation; // a screen may call before the first frame
        var isAtOrigin = MathF.Abs(Quaternion.Dot(Turned.Rotation, origin)) > 1 - Tolerance;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2 * ((int)type + 1));
        Turned.Rotation = isAtOrigin ? Transform.Rotation * turn : origin;
    }

    protected override void OnStart() => originangle ??= Turned.Rotation;
}
