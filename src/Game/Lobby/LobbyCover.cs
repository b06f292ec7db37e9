using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>On a popup that wants the square behind it and nothing else: the menus of the lobby are away while it is open.</summary>
[Rectangle]
public sealed class LobbyCover : Component
{
    protected override void OnEnable() => Scene_NewLobby.instance?.Main_Manager.Cover(1);

    protected override void OnDisable() => Scene_NewLobby.instance?.Main_Manager.Cover(-1);
}
