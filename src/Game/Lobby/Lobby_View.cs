using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Lobby;

/// <summary>A place from which the lobby's camera looks at the avatar, with the lens for it.</summary>
public sealed class Lobby_View : Component
{
    /// <summary>See <see cref="Camera.FieldOfView"/>.</summary>
    public float FieldOfView { get; set; } = 30;

    /// <summary>See <see cref="Camera.Shift"/>.</summary>
    public Vector2 Shift { get; set; }

    internal Pose ToPose() => new(Transform.Position, Transform.Rotation, FieldOfView, Shift);

    internal readonly record struct Pose(Vector3 Position, Quaternion Rotation, float FieldOfView, Vector2 Shift)
    {
        public static Pose Lerp(in Pose from, in Pose to, float way) => way >= 1 ? to : new Pose(
            Vector3.Lerp(from.Position, to.Position, way), Quaternion.Slerp(from.Rotation, to.Rotation, way),
            float.Lerp(from.FieldOfView, to.FieldOfView, way), Vector2.Lerp(from.Shift, to.Shift, way));
    }
}
