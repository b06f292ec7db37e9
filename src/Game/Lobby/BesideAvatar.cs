using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>On a screen whose panels stand beside the avatar: the camera makes room for them, and the menus are away.</summary>
[Rectangle]
public sealed class BesideAvatar : Component
{
    protected override void OnEnable() => Scene_NewLobby.instance?.Cameras_Manager.OnInventory(true);

    protected override void OnDisable() => Scene_NewLobby.instance?.Cameras_Manager.OnInventory(false);
}
