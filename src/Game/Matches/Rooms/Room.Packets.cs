/*
 * Applies what the server sends to the room's own data and announces the changes as events.
 * HandleEvent lets the mode manager go first, then refreshes the observing state when the own
 * player's record has changed, or passes a packet to HandlePacket, which sorts it by type. Room
 * and player packets replace troom and myTRoomPlayer, wholly or in part, and then refresh the
 * units that show them. There may be no scene at the time, so it is reached through null checks.
 */
namespace Hubbub.Game.Matches;

// What the server says about the room. The scene hands it on at once, and what came during the load of a map again when that stands.
public sealed partial class Room
{
    /// <summary>What a <see cref="FireRoomEvent"/> tells.</summary>
    public static class Event
    {
        public const int KILLED = 0,
            WEAPON_CHARGING = 1,
            RESPAWNED = 2,
            CLEAR_WEAPON_1 = 3,
            CLEAR_WEAPON_2 = 4,
            GET_BONUS_BOMB = 5,
            PLAY_FX = 6,
            VIBRATE = 7;
    }

    /// <param name="isRepeat">The room has heard this packet already, and neither walks through its states again nor sets its clock back.</param>
    public void HandleEvent(GameEvent e, bool isRepeat = false)
    {
        if (_isDestroyed)
            return;
        // The mode manager hears a packet before the room applies it, so it still reads the old
        // troom and state; a repeat reaches it unmarked.
        modeManager.HandleEvent(e);
        if (e.type == GameEventType.MY_ROOM_PLAYER_UPDATED)
            RefreshObserving();
        else if (e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, ..] })
            HandlePacket(packet, isRepeat);
    }

    private void HandlePacket(Packet packet, bool isRepeat)
    {
        // A packet whose body is missing fails its guard and is dropped in silence, as is a type
        // not listed here.
        switch (packet.type)
        {
            case Packet.Type.RoomUpdated when packet.Get<RoomUpdated>()?.room is { } room:
                HandleRoom(room, isRepeat);
                break;
            case Packet.Type.RoomPlayerUpdated when packet.Get<RoomPlayerUpdated>()?.player is { } player:
                HandlePlayer(player);
                break;
            case Packet.Type.TimerUpdated when !isRepeat && packet.Get<TimerUpdated>() is { } update:
                timer = update.timer;
                break;
            case Packet.Type.PlayerJoined when packet.Get<PlayerJoined>()?.player is { } player:
                // A second join with a known id keeps the record already in the list.
                if (!troom.players.Exists(each => each.id == player.id))
                    troom.players.Add(player);
                Scene_Game.Get()?.GetUnitByPlayerID(player.id)?.RefreshOrigin(); // the unit may come first
                GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED);
                break;
            case Packet.Type.PlayerLeft when packet.Get<PlayerLeft>()?.playerID is { } left:
                troom.players.RemoveAll(player => player.id == left);
                GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED);
                break;
            case Packet.Type.ModeAchievementUpdated when packet.Get<ModeAchievementUpdated>()?.achievement is { } achievement:
                HandleAchievement(achievement);
                break;
            case Packet.Type.FireRoomEvent when packet.Get<FireRoomEvent>()?.type == Event.VIBRATE:
                GameManager.Get().scene.OrNull()?.Vibrate();
                break;
            case Packet.Type.ChangeObject when packet.Get<ChangeObject>() is { } offer:
                Popup_Slot.Handle(offer);
                break;
            case Packet.Type.SetCamera when packet.Get<SetCamera>() is { } order:
                HandleSetCamera(order);
                break;
            case Packet.Type.SetPVEBlock when packet.Get<SetPVEBlock>() is { } shown:
                HandleBlock(shown.block);
                break;
            case Packet.Type.SetPVERandomBlock when packet.Get<SetPVERandomBlock>() is { } shown:
                HandleBlock(shown.block);
                break;
        }
    }

    /// <summary>Its players stand in many lists at once.</summary>
    private static TRoom Cut(TRoom room)
    {
        // Shortens the packet's own list in place, from the end: with three rows too many, the
        // last three go.
        if (room.players.Count > Utility.MaxRows)
            room.players.RemoveRange(Utility.MaxRows, room.players.Count - Utility.MaxRows);
        return room;
    }

    private void HandleRoom(TRoom room, bool isRepeat)
    {
        troom = Cut(room);
        // After the cut the own player may not be in the list; then the former record stays.
        if (room.players.Find(player => player.id == myTRoomPlayer.id) is { } me)
            myTRoomPlayer = me;
        foreach (var unit in Scene_Game.Get()?.units ?? [])
            unit.RefreshOrigin(); // somebody may have joined a clan meanwhile
        // Comes after troom is replaced, because entering a state reads from it, such as
        // winnerTeam for the ending.
        if (!isRepeat)
            HandleStateChanged(room.state);
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED);
    }

    private void HandlePlayer(TPlayer player)
    {
        var place = troom.players.FindIndex(each => each.id == player.id);
        if (place >= 0)
            troom.players[place] = player;
        if (player.id == myTRoomPlayer.id)
        {
            // Compared before the assignment below, which replaces the old team. A record without
            // its game part counts as no change.
            if (player.game is { team: var team } && team != myTRoomPlayer.game!.team)
                Scene_Game.HideEvery<Popup_SelectSkill>(); // the skills were for the other side
            myTRoomPlayer = player;
            // The setter has filled a missing game part from the old record, so game is not null
            // here.
            if (player.game!.endGameState == ZimoGameEndType.ESCAPE)
                Scene_Game.Get()?.InitEndScene(CameraType.HUMAN_ESCAPE);
        }
        Scene_Game.Get()?.GetUnitByPlayerID(player.id)?.RefreshOrigin();
        RefreshObserving();
    }

    private void HandleAchievement(TAchievement achievement)
    {
        var known = myTRoomPlayer.game!.achievements;
        var place = known.FindIndex(each => each.id == achievement.id);
        if (place >= 0)
            known[place] = achievement;
        else
            known.Add(achievement);
        // The list was changed in place, so the setter of myTRoomPlayer, which would send this
        // event, has not run.
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_UPDATED);
    }
}
