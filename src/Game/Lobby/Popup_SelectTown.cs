using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The squares on which players stroll about, chat and show their hats.</summary>
public sealed class Popup_SelectTown : UIPopup_Base
{
    /// <summary>Its children "Text" and "Members" name the town and say how many are there.</summary>
    public Button prefabButton = null!;

    public ModePlate modeImage = null!;

    private readonly List<Button> _buttons = [];

    public IReadOnlyList<TRoomStub> TownRooms { get; private set; } = [];

    public void Initialize(IEnumerable<TRoomStub> rooms)
    {
        TownRooms = [.. rooms.Where(static room => room.mode == RoomMode.TOWN)];
        modeImage.Show(RoomMode.TOWN);
        prefabButton.GameObject.SetActive(false);
        while (_buttons.Count < TownRooms.Count)
            _buttons.Add(prefabButton.Clone(prefabButton.Transform.Parent, active: true));
        for (var i = 0; i < _buttons.Count; i++)
        {
            _buttons[i].GameObject.SetActive(i < TownRooms.Count);
            if (i < TownRooms.Count)
                Show(_buttons[i], TownRooms[i], $"{ModeInfo.NameOf(RoomMode.TOWN)} {i + 1}");
        }
    }

    public override void Refresh() => Initialize(Scene_NewLobby.rooms);

    /// <summary>To where most people are, as long as there is room for one more. Without any town the server opens one.</summary>
    public void QuickJoinTown()
    {
        if (ChooseLiveliest(TownRooms) is { } town)
            Join(town);
        else
            GameManager.Get().JoinRoom(RoomMode.TOWN + Constants.QUICK_JOIN_ROOM_ID);
    }

    /// <summary>Of two with as many players the later one; the first one when all are full.</summary>
    public static TRoomStub? ChooseLiveliest(IReadOnlyList<TRoomStub> towns)
    {
        TRoomStub? best = null;
        foreach (var town in towns)
            if (town.players < town.maxPlayers && town.players >= (best?.players ?? 0))
                best = town;
        return best ?? towns.FirstOrDefault();
    }

    private static void Show(Button button, TRoomStub town, string name)
    {
        button.Get<Text>("Text")?.Text = name;
        button.Get<Text>("Members")?.Text = $"{town.players}/{town.maxPlayers}";
        button.Clicked.Set(() => Join(town));
    }

    private static void Join(TRoomStub town)
    {
        GameManager.Get().Play_Sub();
        PlatformManager.Get().LogEvent("join_room", $"mode_{town.mode}", "", 0);
        GameManager.Get().JoinRoom(town, "");
    }
}
