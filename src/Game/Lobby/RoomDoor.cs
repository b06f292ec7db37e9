namespace Hubbub.Game.Lobby;

/// <summary>The way from a list of rooms into one of them.</summary>
internal static class RoomDoor
{
    private const int LongestSecret = 255;

    /// <summary>Joins a room; where it has a password or takes a ticket, the player is asked for it.</summary>
    public static void Knock(TRoomStub room)
    {
        if (!room.hasSecret && room.mode == RoomMode.SQUIDGAME_HARD)
            ShowTicket(room);
        else if (!room.hasSecret)
            Enter(room, "");
        else
        {
            var question = GameManager.Get().ShowPopup<Popup_Input>();
            question.Initialize(
                LocalizerUtility.L("Popup_RoomList_Secret"),
                "",
                secret =>
                {
                    if (secret != "")
                        Enter(room, secret);
                    return true;
                },
                LongestSecret,
                setFocus: true
            );
            question.SetDesc(room.name);
        }
    }

    private static void ShowTicket(TRoomStub room)
    {
        var tickets = MyPlayer.Get()?.GetItemByDataID(ItemIDs.SQUID_GAME_HARD_TICKET, checkUntilAt: true, checkCount: true)?.count ?? 0;
        if (tickets == 0)
        {
            var refusal = $"{LocalizerUtility.L("Mode_15_Ticket_Extended")}\n{LocalizerUtility.L("Mode_15_Ticket_Extended_Dec")}";
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, refusal);
            return;
        }
        var question = $"{LocalizerUtility.L("Mode_15_Ticket_Desc")}\n{LocalizerUtility.L("Mode_15_Ticket_Count", tickets)}";
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer == 1)
                    Enter(room, "");
            });
    }

    private static void Enter(TRoomStub room, string secret)
    {
        PlatformManager.Get().LogEvent("join_room", $"mode_{room.mode}", "", 0);
        GameManager.Get().JoinRoom(room, secret);
    }
}
