namespace Hubbub.Game.Lobby;

/// <summary>The ways from the lobby's screens into a room.</summary>
internal static class RoomDoor
{
    /// <summary>How often the player can enter a room that costs a ticket.</summary>
    public static int Tickets =>
        MyPlayer.Get()?.GetItemCountByDataID(ItemIDs.SQUID_GAME_HARD_TICKET, checkUntilAt: true, checkCount: true) ?? 0;

    /// <summary>Joins a listed room; where it has a password, the player is asked for it.</summary>
    public static void JoinListed(TRoomStub room)
    {
        if (!room.hasSecret)
        {
            Enter(room, "");
            return;
        }
        Prompts.AskForSecret(room.name, secret => Enter(room, secret));
    }

    /// <summary>The same, but an open room that costs a ticket is confirmed first.</summary>
    public static void KnockWithTicket(TRoomStub room)
    {
        if (!room.hasSecret && room.mode == RoomMode.SQUIDGAME_HARD)
            ShowTicket(room);
        else
            JoinListed(room);
    }

    /// <summary>Opens the dialog for a new room of a mode, titled with the mode's map.</summary>
    public static void OpenCreation(int mode)
    {
        var dialog = GameManager.Get().SpawnPopup_Normal<Popup_CreateRoom>();
        dialog.Initialize(mode, 0);
        dialog.txtTitle.Text = ModeInfo.MapOf(mode)?.name ?? ModeInfo.NameOf(mode);
    }

    private static void ShowTicket(TRoomStub room)
    {
        if (Tickets == 0)
        {
            var refusal = $"{LocalizerUtility.L("Mode_15_Ticket_Extended")}\n{LocalizerUtility.L("Mode_15_Ticket_Extended_Dec")}";
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, refusal);
            return;
        }
        var question = $"{LocalizerUtility.L("Mode_15_Ticket_Desc")}\n{LocalizerUtility.L("Mode_15_Ticket_Count", Tickets)}";
        Prompts.Confirm(question, () => Enter(room, ""));
    }

    private static void Enter(TRoomStub room, string secret)
    {
        PlatformManager.Get().LogEvent("join_room", $"mode_{room.mode}", "", 0);
        GameManager.Get().JoinRoom(room, secret);
    }
}
