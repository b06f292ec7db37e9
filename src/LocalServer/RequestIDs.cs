using network;

namespace Hubbub.LocalServer;

/// <summary>Which messages of a client may carry a request id.</summary>
public static class RequestIDs
{
    /// <summary>These go without one: whatever answers them is a push.</summary>
    public static bool IsOneWay(Packet.Type type) =>
        IsFieldReport(type)
        || type
            is Packet.Type.Login
                or Packet.Type.Signup
                or Packet.Type.TrackScene
                or Packet.Type.UpdatePushToken
                or Packet.Type.SetPlayerSettings
                or Packet.Type.SyncUseItemCount
                or Packet.Type.LockCashItem
                or Packet.Type.SwapPrivateItem
                or Packet.Type.WriteChat
                or Packet.Type.LeaveChat
                or Packet.Type.IncreaseAchievement
                or Packet.Type.GotInviteReply
                or Packet.Type.GotClanInviteReply
                or Packet.Type.LikeCustomMap
                or Packet.Type.GetRooms
                or Packet.Type.CreateRoom
                or Packet.Type.JoinRoom
                or Packet.Type.JoinLastRoom
                or Packet.Type.StartGame
                or Packet.Type.ChangeTeam
                or Packet.Type.TownChangeTeam
                or Packet.Type.RoomPlayerReady
                or Packet.Type.EndGame
                or Packet.Type.UnitMove;

    /// <summary>What a client reports from a field, without waiting for an answer.</summary>
    private static bool IsFieldReport(Packet.Type type) =>
        type
            is Packet.Type.FieldReady
                or Packet.Type.FieldVariableUpdated
                or Packet.Type.Say
                or Packet.Type.UnitComponentMessage
                or Packet.Type.UnitShotSkill
                or Packet.Type.UnitAttacked
                or Packet.Type.SwitchWeapon
                or Packet.Type.SelectUnitDeadReply
                or Packet.Type.SelectSkill
                or Packet.Type.BuffTriggered
                or Packet.Type.SetAddBuff
                or Packet.Type.ObjectTouched
                or Packet.Type.ObjectTouchStarted
                or Packet.Type.BuildObject
                or Packet.Type.FireGameEvent
                or Packet.Type.FireRoomEvent
                or Packet.Type.PutMapTileNoticeText
                or Packet.Type.MapTileTouched
                or Packet.Type.DisplayJumpModeRank
                or Packet.Type.GetJumpModeCurrentSavePoint;

    /// <summary>Only a repeated edge login runs under the loading indicator, and so has an id.</summary>
    internal static bool IsMisplaced(Packet packet, Session session) =>
        packet.id != 0 && (IsOneWay(packet.type) || packet.type == Packet.Type.LoginEdge && !session.IsSignedIn);
}
