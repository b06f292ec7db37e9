using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Network;
using Hubbub.Game.Rooms;
using network;

namespace Hubbub.Game.Lobby;

/// <summary>Every room of the server. It follows the lobby, which asks for the list every few seconds.</summary>
public sealed class Popup_RoomList : UIPopup_Base, IStandIn
{
    public UITableView table = null!;

    /// <summary>Leaves only rooms with a password.</summary>
    public Switch toggleOnlySecrets = null!;

    /// <summary>Into the fullest one that has not begun.</summary>
    public Button btQuickJoin = null!;

    public Text txtLatency = null!;

    private IReadOnlyList<TRoomStub> _rooms = [];

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
        table.ScrollsToTop();
    }

    public override void Refresh() => Show(Scene_NewLobby.rooms);

    public void OnQuickJoin()
    {
        GameManager.Get().Play_Sub();
        RoomDoor.Knock(Waiting.MaxBy(static room => room.players)!);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LOBBY_REFRESH_ROOMS && GameObject.ActiveInHierarchy) Refresh();
    }

    public void FillWithStandIns()
    {
        LobbySamples.Prepare();
        Show(LobbySamples.Rooms);
    }

    /// <summary>Rooms that a player may simply enter. With a password only when that is what he looks for.</summary>
    private IEnumerable<TRoomStub> Waiting => _rooms.Where(room =>
        room.mode != RoomMode.TOWN && room.state == Room.State.IDLE && room.players < room.maxPlayers
        && room.hasSecret == toggleOnlySecrets.IsOn && room.levelLimit <= (MyPlayer.Get()?.@public.level ?? 1));

    private void Show(IReadOnlyList<TRoomStub> rooms)
    {
        _rooms = toggleOnlySecrets.IsOn ? [.. rooms.Where(static room => room.hasSecret)] : rooms;
        table.Initialize(_rooms.Count, (row, cell) => cell.GetComponent<Cell_RoomList>()!.Initialize(_rooms[row]));
        btQuickJoin.Label = LocalizerUtility.L("Popup_Channels_QuickJoin_F", Waiting.Count());
        btQuickJoin.Interactable = Waiting.Any();
        txtLatency.Text = EdgeClient.Get().latency is > 0 and var latency ? $"{latency} ms" : "";
    }
}
