using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Every room of the server. It follows the lobby, which asks for the list every few seconds.</summary>
[Rectangle]
public sealed class Panel_RoomList : EventBehaviour
{
    public UITableView table = null!;

    /// <summary>Leaves only rooms with a password.</summary>
    public Switch toggleOnlySecrets = null!;

    /// <summary>Into the fullest one that has not begun.</summary>
    public Button btQuickJoin = null!;

    public Text txtLatency = null!;

    private IReadOnlyList<TRoomStub> _rooms = [];

    /// <summary>Rooms that a player may simply enter. With a password only when that is what he looks for.</summary>
    private IEnumerable<TRoomStub> Waiting =>
        _rooms.Where(room =>
            room.mode != RoomMode.TOWN
            && room.state == Room.State.IDLE
            && room.players < room.maxPlayers
            && room.hasSecret == toggleOnlySecrets.IsOn
            && room.levelLimit <= (MyPlayer.Get()?.@public.level ?? 1)
        );

    public override void Refresh()
    {
        _rooms = toggleOnlySecrets.IsOn ? Scene_NewLobby.rooms.FindAll(static room => room.hasSecret) : Scene_NewLobby.rooms;
        table.Initialize(_rooms.Count, (row, cell) => cell.GetComponent<Cell_RoomList>()!.Initialize(_rooms[row]));
        btQuickJoin.Label = LocalizerUtility.L("Popup_Channels_QuickJoin_F", Waiting.Count());
        btQuickJoin.Interactable = Waiting.Any();
        txtLatency.Text = EdgeClient.Get().latency is > 0 and var latency ? $"{latency} ms" : "";
    }

    public void OnQuickJoin()
    {
        GameManager.Get().Play_Sub();
        RoomDoor.KnockWithTicket(Waiting.MaxBy(static room => room.players)!);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LOBBY_REFRESH_ROOMS && GameObject.ActiveInHierarchy)
            Refresh();
    }
}
