using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The town rooms of the lobby's list, a button for each.</summary>
public sealed class Popup_SelectTown : UIPopup_Base
{
    public Cell_Town prefabButton = null!;

    public Button btCancel = null!,
        btQuickJoin = null!;
    public ModePlate modeImage = null!;

    /// <summary>Says that no town is open.</summary>
    public GameObject objEmpty = null!;

    /// <summary>Is told -1 when the popup is cancelled.</summary>
    [RuntimeState]
    public SelectTownCallback? _callback;

    private readonly List<Cell_Town> _buttons = [];

    public delegate void SelectTownCallback(int index);

    public IReadOnlyList<TRoomStub> TownRooms { get; private set; } = [];

    public override void Initialize()
    {
        base.Initialize();
        prefabButton.SetActive(false);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LOBBY_REFRESH_ROOMS && GameManager.Get().IsOpen(this))
            Initialize(Scene_NewLobby.rooms);
    }

    public void Initialize(IEnumerable<TRoomStub> rooms)
    {
        TownRooms = [.. rooms.Where(static room => room.mode == RoomMode.TOWN)];
        modeImage.Show(RoomMode.TOWN);
        objEmpty.SetActive(TownRooms.Count == 0);
        btQuickJoin.Interactable = TownRooms.Count > 0;
        while (_buttons.Count < TownRooms.Count)
            _buttons.Add(prefabButton.Clone(prefabButton.Transform.Parent, active: true));
        foreach (var (i, button) in _buttons.Index()) // they stay when the rooms change: the player may be clicking one
        {
            button.SetActive(i < TownRooms.Count);
            if (i < TownRooms.Count)
                button.Show(TownRooms[i], i + 1);
        }
    }

    public void QuickJoinTown()
    {
        if (ChooseLiveliest(TownRooms) is { } town)
            RoomDoor.JoinListed(town);
    }

    public void OnCancel()
    {
        PlayClick_Default();
        if (!cancelable)
            return;
        _callback?.Invoke(-1);
        Hide();
    }

    /// <summary>
    /// The fullest town that has a free place and no password: of two with as many players the later one, and the first when there is none.
    /// </summary>
    public static TRoomStub? ChooseLiveliest(IReadOnlyList<TRoomStub> towns)
    {
        TRoomStub? best = null;
        foreach (var town in towns)
            if (!town.hasSecret && town.players < town.maxPlayers && town.players >= (best?.players ?? 0))
                best = town;
        return best ?? towns.FirstOrDefault();
    }
}
