using Hubbub.Game.Account;
using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Lobby;

/// <summary>The way from a list of rooms into one of them.</summary>
internal static class RoomDoor
{
    private const int LongestSecret = 255;

    /// <summary>Joins a room; where it has a password, the player is asked for it.</summary>
    public static void Knock(TRoomStub room)
    {
        if (!room.hasSecret) Enter(room, "");
        else if (GameManager.Get().ShowPopup<Popup_Input>() is { } question)
        {
            question.Initialize(LocalizerUtility.L("Popup_RoomList_Secret"), "", secret =>
            {
                if (secret != "") Enter(room, secret);
                return true;
            }, LongestSecret, setFocus: true);
            question.SetDesc(room.name);
        }
    }

    private static void Enter(TRoomStub room, string secret)
    {
        PlatformManager.Get().LogEvent("join_room", $"mode_{room.mode}", "", 0);
        GameManager.Get().JoinRoom(room, secret);
    }
}
