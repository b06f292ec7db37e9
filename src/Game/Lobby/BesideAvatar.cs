using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>On a screen whose panels stand beside the avatar: the camera makes room for them, and the menus are away.</summary>
[Rectangle]
public sealed class BesideAvatar : Component
{
    protected override void OnEnable() => MakeRoom(true);

    protected override void OnDisable() => MakeRoom(false);

    private static void MakeRoom(bool on)
    {
        Scene_NewLobby.instance?.Cameras_Manager.MakeRoom(on);
        Scene_Lobby.instance?.Cover(on ? 1 : -1);
    }
}
