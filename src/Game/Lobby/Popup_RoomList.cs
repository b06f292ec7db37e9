using Hubbub.Engine.Templates;
using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Lobby;

/// <summary>Every room of the server. It follows the lobby, which asks for the list every few seconds.</summary>
public sealed class Popup_RoomList : UIPopup_Base, IStandIn
{
    public UITableView table = null!;

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
        table.ScrollsToTop();
    }

    public override void Refresh() => Show(Scene_NewLobby.rooms);

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LOBBY_REFRESH_ROOMS && GameObject.ActiveInHierarchy) Refresh();
    }

    public void FillWithStandIns()
    {
        LobbySamples.Prepare();
        Show(LobbySamples.Rooms);
    }

    private void Show(IReadOnlyList<TRoomStub> rooms) =>
        table.Initialize(rooms.Count, (row, cell) => cell.GetComponent<Cell_RoomList>()!.Initialize(rooms[row]));
}
