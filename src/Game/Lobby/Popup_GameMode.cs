/*
 * Presents one mode with its description, explanation steps and rewards, and offers to create a
 * room or join one quickly. Initialize sets everything up for a mode and ends in Refresh, which
 * alone runs again when the player's data changes. The explanation is therefore built once per
 * Initialize, while rewards and tickets stay current.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One mode: how it goes, what there is to win, and the two ways in.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_GameMode : UIPopup_Base
{
    public Text textTtile = null!,
        textDesc = null!;

    /// <summary>How many tickets the player has, where entry costs one.</summary>
    public Text txtTickets = null!;

    public ModePlate modeImage = null!;

    /// <summary>A step of the explanation, and the arrow to the next one.</summary>
    public Cell_ModeStep Cell_help = null!;

    public GameObject Cell_next = null!;

    public RectTransform reward = null!;

    /// <summary>With their heading.</summary>
    public GameObject objRewards = null!;

    public Button btCreateRoom = null!,
        btQuickJoin = null!;

    /// <summary>
    /// Holds the copied steps and arrows together, so that RemoveHelpCell can destroy both.
    /// </summary>
    private readonly List<GameObject> cellList = [];
    private readonly List<ItemUI> items = [];

    /// <summary>
    /// It is -1 until Initialize, and ModeKey then falls back to the easy escape mode.
    /// </summary>
    [RuntimeState]
    public int Mode { get; private set; } = -1;

    /// <summary>The game data list of the mode's maps.</summary>
    public string ModeKey => $"Mode_{(Mode < 1 ? RoomMode.ESCAPE_EASY : Mode)}_Maps";

    public void Initialize(int mode)
    {
        Mode = mode;
        textTtile.Text = ModeInfo.NameOf(mode);
        textDesc.Text = ModeInfo.DescOf(mode);
        modeImage.Show(mode);
        btCreateRoom.SetActive(mode != RoomMode.TUTORIAL); // nobody else plays there
        btQuickJoin.Label = LocalizerUtility.L(mode == RoomMode.TUTORIAL ? "Popup_GameMode_Start" : "Popup_GameMode_QuickJoin");
        // Clears the steps of an earlier mode first, else a second Initialize would add to them.
        RemoveHelpCell();
        AddHelpCells((int)GameData.Get().GetInt($"Mode_{mode}_help", 0));
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED && GameManager.Get().IsOpen(this))
            Refresh();
    }

    public override void Refresh()
    {
        // The map is null when the tables name none for the mode.
        RefreshReward(ModeInfo.MapOf(Mode));
        txtTickets.SetActive(Mode == RoomMode.SQUIDGAME_HARD);
        txtTickets.Text = LocalizerUtility.L("Popup_GameMode_Tickets", RoomDoor.Tickets);
    }

    public void RefreshReward(ResourceMap? resMap)
    {
        RewardIcons.Replace(items, reward, resMap);
        // Must follow Replace, since the heading depends on the icons now in the list.
        objRewards.SetActive(items.Count > 0);
    }

    public void RemoveHelpCell()
    {
        foreach (var cell in cellList)
            cell.Destroy();
        cellList.Clear();
    }

    public void OnClickToRoom_Create()
    {
        Play_Sub();
        RoomDoor.OpenCreation(Mode);
    }

    public void OnClickToRoom_QuickJoin()
    {
        Play_Sub();
        // The sum is no existing room's number: it carries the mode within the quick join range.
        GameManager.Get().JoinRoom(Mode + Constants.QUICK_JOIN_ROOM_ID);
    }

    private void AddHelpCells(int count)
    {
        // Both templates stay hidden; only their copies are seen.
        Cell_help.SetActive(false);
        Cell_next.SetActive(false);
        for (var n = 1; n <= count; n++)
        {
            var step = Cell_help.Clone(Cell_help.Transform.Parent, active: true);
            step.Show(Mode, n);
            cellList.Add(step.GameObject);
            // Arrows stand only between steps. A count of 3 gives three steps and two arrows, a
            // count of 1 no arrow, and 0 nothing at all.
            if (n < count)
                cellList.Add(Utility.Clone(Cell_next));
        }
    }
}
