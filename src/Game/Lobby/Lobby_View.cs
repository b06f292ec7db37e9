using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Lobby;

/// <summary>A place from which the lobby's camera looks at the avatar, with the lens for it.</summary>
public sealed class Lobby_View : Component
{
    /// <summary>See <see cref="Camera.FieldOfView"/>.</summary>
    public float FieldOfView { get; set; } = 30;

    /// <summary>See <see cref="Camera.Shift"/>.</summary>
    public Vector2 Shift { get; set; }
}
