using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// All that can be played. A card opens the popup of its mode, and this one hides until that is closed. The bar below leads straight back
/// into the mode that was picked last.
/// </summary>
[PopupFolder("GameMode")]
public sealed class Popup_SelectMode : UIPopup_Base
{
    public Popup_SelectMode_Cell mainModePrefab = null!;

    /// <summary>Their places are those of <see cref="ModeKind"/>.</summary>
    public UITabBar tabBar = null!;

    public Text txtMode = null!,
        txtDesc = null!;
    public Button btHelp = null!;
    public GamesCard gamesCard = null!;

    private readonly List<Popup_SelectMode_Cell> _cells = [];
    private UIPopup_Base? currentShowPopup;
    private int _chosen;

    public override void Initialize()
    {
        base.Initialize();
        if (_cells.Count == 0)
            BuildCells();
        tabBar.selected = (int)ModeKind.All;
        Choose(Preferences.GetInt(Lobby_ModeTile.LastModeKey));
        Refresh();
    }

    public override void Release()
    {
        base.Release();
        CurrentPopupHide();
    }

    /// <summary>The lobby's rooms are others now.</summary>
    public override void Refresh()
    {
        if (currentShowPopup != null)
            currentShowPopup.Refresh();
        else
            CountRooms(Scene_NewLobby.rooms);
    }

    /// <summary>Shows the cards of the chosen kind.</summary>
    public void OnTab()
    {
        var kind = (ModeKind)tabBar.selected;
        foreach (var cell in _cells)
            cell.GameObject.SetActive(kind == ModeKind.All || ModeInfo.KindOf(cell.Mode) == kind);
        gamesCard.IsWanted = kind is ModeKind.All or ModeKind.ByPlayers;
    }

    /// <summary>Opens the popup of a mode.</summary>
    public void OnSubmit(int mode)
    {
        if (currentShowPopup != null)
            return;
        GameManager.Get().PlayClick_Default();
        var popup = OpenPopupOf(mode);
        Choose(mode);
        switch (popup)
        {
            case Popup_GameMode sheet:
                sheet.Initialize(mode);
                break;
            case Popup_PVEMode stages:
                stages.Initialize(ModesOf("PVEModes"), ModesOf("PVEHardModes"));
                break;
            case Popup_StoryMode stories:
                stories.Initialize(ModesOf("StoryModes"), ModesOf("DevModes"));
                break;
            case Popup_SelectTown towns:
                towns.Initialize(Scene_NewLobby.rooms);
                break;
        }
        currentShowPopup = popup;
        popup.AddCallback_Hide(HideChildPopup);
        CheckActive();
    }

    /// <summary>Into any room of the mode that the bar shows. Where there is more to choose, its popup opens.</summary>
    public void OnPlay()
    {
        if (_chosen is RoomMode.CUSTOM or RoomMode.TOWN || RoomMode.isStoryMode(_chosen) || RoomMode.isPVEMode(_chosen))
            OnSubmit(_chosen);
        else
        {
            GameManager.Get().Play_Sub();
            GameManager.Get().JoinRoom(_chosen + Constants.QUICK_JOIN_ROOM_ID);
        }
    }

    public void OnClickToRoomList()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_RoomList>();
    }

    public void OnClickToHelp() => OnHelp(_chosen);

    public void OnHelp(int mode)
    {
        GameManager.Get().Play_Sub();
        if (HelpPagesOf(mode) is { } pages)
            GameManager.Get().ShowPopup<Popup_Help>().Initialize(pages, null);
    }

    /// <summary>The card that leads to the stages in PvE; the tour of the lobby points at it.</summary>
    public GameObject? GetPvEModeCell() => _cells.Find(cell => RoomMode.isPVEMode(cell.Mode))?.GameObject;

    private void CountRooms(IReadOnlyList<TRoomStub> rooms)
    {
        foreach (var cell in _cells)
            cell.RefreshRoomCount(rooms);
    }

    private void BuildCells()
    {
        mainModePrefab.GameObject.SetActive(false);
        foreach (var mode in ModesOf("MainModes"))
        {
            var cell = mainModePrefab.Clone(mainModePrefab.Transform.Parent, active: true);
            cell.Initialize(OnSubmit, mode);
            _cells.Add(cell);
        }
    }

    private static int[] ModesOf(string list) => GameData.Get().GetIntArray(list) ?? [];

    /// <summary>What the pages of help are called; none for a mode without any.</summary>
    private static string? HelpPagesOf(int mode) =>
        mode switch
        {
            RoomMode.ZOMBIE_INFECTION => "Infection",
            RoomMode.ESCAPE => "Escape",
            RoomMode.ESCAPE_EASY => "EscapeEasy",
            RoomMode.TEMPLE => "Temple",
            RoomMode.NEW_ESCAPE => "NewEscape",
            RoomMode.SQUIDGAME => "SquidGame",
            RoomMode.SQUIDGAME_HARD => "SquidGame_Battle",
            _ => null,
        };

    private static UIPopup_Base OpenPopupOf(int mode) =>
        mode switch
        {
            RoomMode.CUSTOM => GameManager.Get().SpawnPopup_Normal<Popup_CustomMode>(),
            RoomMode.TOWN => GameManager.Get().SpawnPopup_Normal<Popup_SelectTown>(),
            _ when RoomMode.isStoryMode(mode) => GameManager.Get().SpawnPopup_Normal<Popup_StoryMode>(),
            _ when RoomMode.isPVEMode(mode) => GameManager.Get().SpawnPopup_Normal<Popup_PVEMode>(),
            _ => GameManager.Get().SpawnPopup_Normal<Popup_GameMode>(),
        };

    private static bool AreStagesOfOneKind(int one, int other) =>
        (RoomMode.isStoryMode(one) && RoomMode.isStoryMode(other)) || (RoomMode.isPVEMode(one) && RoomMode.isPVEMode(other));

    /// <summary>Later stages have no card of their own; their first one stands for them.</summary>
    private void Choose(int mode)
    {
        if (_cells.Count == 0)
            return;
        _chosen = (_cells.Find(cell => cell.Mode == mode) ?? _cells.Find(cell => AreStagesOfOneKind(cell.Mode, mode)) ?? _cells[0]).Mode;
        foreach (var cell in _cells)
            cell.IsChosen = cell.Mode == _chosen;
        txtMode.Text = ModeInfo.NameOf(_chosen);
        txtDesc.Text = ModeInfo.DescOf(_chosen);
        btHelp.GameObject.SetActive(HelpPagesOf(_chosen) != null);
    }

    private void CurrentPopupHide()
    {
        if (currentShowPopup == null)
            return;
        GameManager.Get().Play_Back();
        currentShowPopup.Hide();
    }

    private void HideChildPopup(GameObject hidden)
    {
        if (currentShowPopup?.GameObject == hidden)
            currentShowPopup = null;
        CheckActive();
    }

    private void CheckActive() => GameObject.SetActive(currentShowPopup == null);
}
