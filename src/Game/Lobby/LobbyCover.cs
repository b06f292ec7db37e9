using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>On a popup that wants the square behind it and nothing else: the menus of the lobby are away while it is open.</summary>
[Rectangle]
public sealed class LobbyCover : Component
{
    /// <summary>Those that it has sent away. The lobby may be another one when it closes.</summary>
    private Lobby_Main_Manager? _menus;

    protected override void OnEnable()
    {
        _menus = Scene_NewLobby.instance?.Main_Manager;
        _menus?.Cover(1);
    }

    protected override void OnDisable() => _menus.OrNull()?.Cover(-1);
}
