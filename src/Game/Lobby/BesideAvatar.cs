using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>On a screen whose panels stand beside the avatar: the camera makes room for them, and the menus are away.</summary>
[Rectangle]
public sealed class BesideAvatar : Component
{
    /// <summary>Whose menus are away. The lobby may be another one when the screen closes.</summary>
    private Scene_Lobby? _rooms;

    protected override void OnEnable()
    {
        Scene_NewLobby.instance?.Cameras_Manager.MakeRoom(true);
        _rooms = Scene_Lobby.instance;
        _rooms?.Cover(1);
    }

    protected override void OnDisable()
    {
        Scene_NewLobby.instance?.Cameras_Manager.MakeRoom(false);
        _rooms.OrNull()?.Cover(-1);
    }
}
