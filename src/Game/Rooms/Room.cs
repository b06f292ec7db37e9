using Hubbub.Game.Core;
using Hubbub.Game.Network;
using network;

namespace Hubbub.Game.Rooms;

/// <summary>The room that the player has joined.</summary>
public sealed class Room(TRoom troom, TPlayer? me)
{
    /// <summary>As the server last told it.</summary>
    public TRoom troom { get; } = troom;

    /// <summary>The player as the room knows him.</summary>
    public TPlayer myTRoomPlayer { get; } = me ?? new TPlayer();

    public int mode => troom.mode;
    public bool isPVEMode => RoomMode.isPVEMode(mode);

    /// <summary>None outside a room.</summary>
    public static Room? Get() => GameManager.Get().room;

    /// <param name="forced">The server knows already, or will not answer.</param>
    public void LeaveRoom(bool returnToLobby, bool forced)
    {
        if (forced || !EdgeClient.Get().connected) Leave(returnToLobby);
        else EdgeClient.Get().SendPacket(new LeaveRoom(), _ => Leave(returnToLobby), withLoading: true);
    }

    private void Leave(bool returnToLobby)
    {
        if (Get() != this) return; // another one was joined while the server thought about it
        GameManager.Get().DestroyRoom();
        if (returnToLobby) GameManager.Get().scene.OrNull()?.GoScene(Scenes.Lobby);
    }
}
