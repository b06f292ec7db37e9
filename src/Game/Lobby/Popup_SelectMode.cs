using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>A card for each playable mode. A card opens the popup of its mode, and this one hides until that is closed.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_SelectMode : UIPopup_Base
{
    public Popup_SelectMode_Cell mainModePrefab = null!;

    private readonly List<Popup_SelectMode_Cell> _cells = [];
    private UIPopup_Base? currentShowPopup;
    private bool isInit;

    private static int[] MainModes => ModesOf("MainModes");

    /// <summary>Draws the cards' pictures, one in each frame, before anybody opens it.</summary>
    public static IEnumerator<Wait?> DrawPictures()
    {
        foreach (var mode in MainModes)
        {
            ModeInfo.PictureOf(mode)?.Texture.Complete();
            yield return null;
        }
    }

    public override void Initialize()
    {
        base.Initialize();
        if (!isInit)
            BuildCells();
        Refresh();
        GameObject.Rectangle!.LayoutNow();
    }

    public override void Release()
    {
        base.Release();
        CurrentPopupHide();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LOBBY_REFRESH_ROOMS && GameManager.Get().IsOpen(this))
            Refresh();
    }

    public override void Refresh()
    {
        foreach (var cell in _cells)
            cell.RefreshRoomCount();
        currentShowPopup?.Refresh();
    }

    /// <summary>Opens the popup of a mode.</summary>
    public void OnSubmit(int mode)
    {
        if (currentShowPopup != null)
            return;
        PlayClick_Default();
        currentShowPopup = OpenPopupOf(mode);
        currentShowPopup.AddCallback_Hide(HideChildPopup);
        CheckActive();
    }

    /// <summary>Opens the lesson, if there is one.</summary>
    public void OfferFirstSteps()
    {
        if (_cells.Exists(static cell => cell.Mode == RoomMode.TUTORIAL))
            OnSubmit(RoomMode.TUTORIAL);
    }

    public void OnHelp(int mode)
    {
        Play_Sub();
        if (HelpPagesOf(mode) is { } pages)
            ShowPopup<Popup_Help>().Initialize(pages, null);
    }

    /// <summary>The card that leads to the PvE stages; the lobby tutorial points at it.</summary>
    public GameObject? GetPvEModeCell() => _cells.Find(static cell => RoomMode.isPVEMode(cell.Mode))?.GameObject;

    private void BuildCells()
    {
        isInit = true;
        mainModePrefab.GameObject.SetActive(false);
        foreach (var mode in MainModes)
        {
            var cell = mainModePrefab.Clone(mainModePrefab.Transform.Parent, active: true);
            cell.Initialize(OnSubmit, mode);
            cell.btHelp.SetActive(HelpPagesOf(mode) != null);
            cell.btHelp.Clicked.Set(() => OnHelp(mode));
            _cells.Add(cell);
        }
    }

    private static int[] ModesOf(string list) => GameData.Get().GetIntArray(list) ?? [];

    /// <summary>The key of a mode's help pages; none for a mode without any.</summary>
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

    private static UIPopup_Base OpenPopupOf(int mode)
    {
        var game = GameManager.Get();
        if (mode == RoomMode.CUSTOM)
            return game.SpawnPopup_Normal<Popup_CustomMode>();
        if (RoomMode.isStoryMode(mode))
        {
            var episodes = game.SpawnPopup_Normal<Popup_StoryMode>();
            episodes.Initialize(ModesOf("StoryModes"), ModesOf("DevStoryModes"), ModesOf("DevModes"));
            return episodes;
        }
        if (RoomMode.isPVEMode(mode))
        {
            var stages = game.SpawnPopup_Normal<Popup_PVEMode>();
            stages.Initialize(ModesOf("PVEModes"), ModesOf("PVEHardModes"));
            return stages;
        }
        var sheet = game.SpawnPopup_Normal<Popup_GameMode>();
        sheet.Initialize(mode);
        return sheet;
    }

    private void CurrentPopupHide()
    {
        if (currentShowPopup == null)
            return;
        Play_Back();
        currentShowPopup.Hide();
    }

    private void HideChildPopup(GameObject obj)
    {
        if (currentShowPopup?.GameObject == obj)
            currentShowPopup = null;
        CheckActive();
    }

    // A picker that was closed together with its mode popup stays in the pool.
    private void CheckActive() => GameObject.SetActive(currentShowPopup == null && GameManager.Get().IsOpen(this));
}
