/*
 * Routes events to the room, the field and the interface. HandleEvent passes each one to the base,
 * to the room while the player is in it, to HandleMapEvent, and last to its own switch. There the
 * two socket cases run only while gatheringPackets is false: HandlePacket sorts opened packets and
 * leaves what no case claims to HandleUnitMessage, which raw messages reach directly. A welcome to
 * a field starts the gathering, and ReplayHeldPackets ends the wait once the map stands or has
 * failed.
 */
using System.Globalization;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Matches;

// Every event reaches the room first and at once. What concerns the field waits until its map stands.
public sealed partial class Scene_Game
{
    /// <summary>The held packets are handed on a second time; the room has heard them already.</summary>
    private bool _isReplaying;

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        // The base has had the event by now, but everything further down reads the room, so
        // without one it ends here.
        if (_room == null)
            return;
        // This call does not look at gatheringPackets, so the room hears a packet even while it is
        // held for the field. The flag tells it when the same packet comes by again.
        if (isInRoom)
            room.HandleEvent(e, _isReplaying);
        // Comes before the switch, so the fog has its new state before Refresh runs for the same
        // event.
        HandleMapEvent(e);
        switch (e.type)
        {
            // While packets are gathered the guard fails and no other case fits, so nothing is
            // done with the packet here. The terrain gets the event after HandlePacket, and under
            // the same guard.
            case GameEventType.SOCKET_GOT_PACKET when !gatheringPackets && e.args[0] is Packet packet:
                HandlePacket(packet);
                terrain.HandleEvent(e);
                break;
            case GameEventType.SOCKET_GOT_RAW_PACKET when !gatheringPackets && e.args[0] is Message message:
                HandleUnitMessage(message);
                break;
            case GameEventType.MY_UNIT_UPDATED
            or GameEventType.MY_ROOM_PLAYER_UPDATED
            or GameEventType.MY_ROOM_UPDATED
            or GameEventType.CAMERA_TARGET_UNIT_UPDATED
            or GameEventType.MAP_LOADED:
                Refresh();
                break;
            case GameEventType.MY_ROOM_PLAYER_USE_ITEM:
                // A used item renews only the controls and the health panel, not all that Refresh
                // covers.
                RefreshController();
                break;
            case GameEventType.KEY_SETTINGS_CHANGED:
                panelController.SetKeySettings();
                break;
            case GameEventType.LANGUAGE_CHANGED:
                LoginEdge(withLoading: false); // no other message tells the server
                Refresh();
                break;
            case GameEventType.SCREEN_ORIENTATION_CHANGED:
                panelController.SetKeySettings();
                break;
        }
    }

    /// <summary>What keeps the field's record, variables and fog up to date, also while a map loads.</summary>
    public void HandleMapEvent(GameEvent e)
    {
        // The list patterns also check the arguments: an event with none, or with a first one of
        // another type, matches nothing and is dropped without an exception.
        switch (e)
        {
            case { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.FieldUpdated } packet, ..] }:
                // If the payload cannot be had, the old record stays, so tfield is not set to null
                // by a bad packet.
                room.tfield = packet.Get<FieldUpdated>()?.field ?? room.tfield;
                map.fog.Refresh(room, resMap, forced: false);
                break;
            case { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.FieldVariableUpdated } packet, ..] }:
                // The value came from the server, so send is false and it is not sent back there.
                if (packet.Get<FieldVariableUpdated>() is { } variable)
                    SetFieldVar(variable.id, variable.value, send: false);
                break;
            case { type: GameEventType.MY_UNIT_UPDATED or GameEventType.MY_ROOM_UPDATED or GameEventType.MAP_LOADED }:
                // Only a newly loaded map forces the fog; updates of the unit or the room leave it
                // to the fog whether to change.
                map.fog.Refresh(room, resMap, forced: e.type == GameEventType.MAP_LOADED);
                break;
            case { type: GameEventType.MAP_OBJECT_ACTIVATING, args: [float seconds, ..] }:
                // The key is optional: arguments of just 2.5f give null, while 2.5f and "door"
                // give "door". A second argument that is no string also counts as null.
                ShowActivating(seconds, e.args is [_, string key, ..] ? key : null);
                break;
        }
    }

    public void HandleUnitUpdated(UnitUpdated l)
    {
        // The update may carry no unit, or one that is not in this field; both are passed over
        // quietly.
        if (l.unit != null)
            GetUnitByID(l.unit.id)?.HandleTUnit(l.unit, l.fixPosition);
    }

    public void HandleUnitShotSkill(UnitShotSkill l) => GetUnitByID(l.unitID)?.UseSkill(l);

    public void HandleUnitAttacked(UnitAttacked l) => GetUnitByID(l.targetID)?.HandleAttacked(l);

    private void ReplayHeldPackets()
    {
        // Must be set before the packets are processed and cleared after, as HandleEvent hands it
        // to the room with each event. Left on, it would make the room take new packets for old
        // ones.
        _isReplaying = true;
        ProcessGatheredPackets();
        _isReplaying = false;
    }

    private void HandlePacket(Packet packet)
    {
        // This check and the next read only the type, and so must stand before Opened, which
        // decodes the payload.
        if (packet.type == Packet.Type.LoginResult) // the world is back after a loss; the result may come without a payload field
        {
            HideLoading();
            SetFader(Color.Clear);
            return;
        }
        if (packet.type == Packet.Type.RoomUpdated) // too large to decode for nothing: the room has read it
            return;
        switch (packet.Opened)
        {
            // The field
            case WelcomeField { field: not null } welcome when isInRoom: // else it is that of the next room, whose map did not come
                // From here on packets are gathered, so those that follow this one wait for
                // OpenMap or FailMap.
                HandleMapWelcomeField(welcome);
                SetFader(room.isPVEMode ? Color.Black : Color.Clear); // the server lifts it when the stage is ready
                break;
            case ObjectUpdated { @object: { } changed }:
                GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_UPDATED, changed);
                break;
            case ObjectTouchBlocked:
                GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_TOUCH_BLOCKED);
                break;

            // A drop already known by its id is not made twice. When a guard like this fails, the
            // message goes on to the last case, where HandleUnitMessage ignores it.
            case DropItemAdded { dropItem: { } drop } added when GetDropItemByID(drop.id) == null:
                CreateDropItem(drop, added.erupt);
                break;
            case DropItemRemoved removed:
                fieldDrops.End(removed.dropItemID);
                break;

            // Who is in it
            case UnitJoined { unit: { } unit } when GetUnitByID(unit.id) == null && ResourceUnit.Get(unit.dataID) != null:
                var joined = CreateUnit(unit, isMyPlayer: false);
                // A unit that joins while a scene is still loading is created at once but may not
                // move yet.
                if (Host.Current.Scenes.IsLoading)
                    joined.moveEnabled = false;
                break;
            case UnitLeft left:
                GetUnitByID(left.unitID)?.Destroy();
                break;
            case UnitComponentMessage call:
                GetUnitByID(call.unitID)?.HandleComponentMessage(call);
                break;
            // A push is taken only for the player's own unit; one meant for another unit has no
            // effect here.
            case UnitKnockbacked3D push when myPlayerUnit is { } me && me.tunit.id == push.unitID:
                me.starter.motor.knockbacked3D = push;
                break;

            case ShowSelectSkill skills:
                HideEvery<Popup_SelectSkill>(); // only the newest offer counts
                GameManager.Get().ShowPopup<Popup_SelectSkill>().Initialize(skills);
                break;

            // In PvE
            case StartStage start when myPlayerUnit != null:
                if (room.isPVEMode)
                    objPVEUI.ShowStage(start.stage);
                // Stands outside the check for PvE, so shots left over are cleared at the start of
                // a stage in other modes too.
                AllDestroyShotSkill();
                break;
            case ClearStage clear when myPlayerUnit != null:
                Run(CoPVEClearStage(clear));
                break;

            // A jump course
            case DisplayJumpModeRank.Result ranks:
                panelRace.ShowRanks(ranks, this);
                break;
            case GetJumpModeCurrentSavePoint.Result savePoint:
                GameManager.Get().DispatchEvent(GameEventType.ROOM_JUMP_CURRENT_SAVEPOINT_GET, savePoint.key);
                break;

            // To read
            case Say say:
                HandleSay(say);
                break;
            case SendDirectingLabel label:
                Direct(label);
                break;
            case FadeInOut fade:
                Fade(fade);
                break;
            case ActiveTimerUI timer:
                panelTimer.txtTimer.SetActive(timer.isOn);
                break;
            case SendCenterLabel label:
                panelCenterLabel.Show(label.text, Utility.ColorFrom(label.color));
                break;
            // Has to stay last, since it matches any message that is not null and would hide the
            // cases after it.
            case { } unitMessage:
                HandleUnitMessage(unitMessage);
                break;
        }
    }

    private static void Direct(SendDirectingLabel label)
    {
        // An existing popup is used again before a new one is spawned. Either way there may be
        // none, and then the label is dropped.
        var popup = GameManager.Get().GetPopupNew<Popup_DirectingLabel>() ?? GameManager.Get().SpawnPopup_Normal<Popup_DirectingLabel>();
        popup?.Show(label.text, Utility.ColorFrom(label.color), label.fontsize, label.directings);
    }

    private void SetFader(Color color)
    {
        // A fade still running would go on writing its own colour over the one set here, so it is
        // ended first.
        fader.KillTweens();
        fader.Color = color;
    }

    private void Fade(FadeInOut fade)
    {
        // Only one fade may run at a time. The new one starts from whatever colour the last had
        // reached.
        fader.KillTweens();
        // Who comes back to a stage finds it paused, and must see it all the same.
        fader.TweenColor(new Color(fade.red, fade.green, fade.blue, fade.alpha), fade.duration).Unscaled();
    }

    private void HandleSay(Say say)
    {
        var unit = GetUnitByID(say.unitID);
        // "/e 3" plays emotion 3 on the unit and writes nothing. "/e x" is swallowed as well, as
        // it has the form but no number. "/e" alone has no second part and is shown as ordinary
        // text.
        if (say.text.Split(' ') is ["/e", var number, ..])
        {
            if (int.TryParse(number, CultureInfo.InvariantCulture, out var emotion))
                unit?.PlayEmotion(emotion);
            return;
        }
        // Has to come before the feed, the words over the unit and the chat, as all three would
        // show the text.
        if (room.IsBlockedChat(say.playerID))
            return;
        panelFeed.Show(say, units);
        // The speaker may have no unit in this field; the feed and the chat get the words all the
        // same.
        unit?.Say(say.text);
        ChatManager.Get().ReceiveFakeRoomMessage(say);
    }

    private void HandleUnitMessage(Message message)
    {
        // Shared by raw messages and opened packets, so a unit update is treated alike whichever
        // way it came. Other types are ignored.
        switch (message)
        {
            case UnitUpdated update:
                HandleUnitUpdated(update);
                break;
            case UnitAttacked attack:
                HandleUnitAttacked(attack);
                break;
            case UnitShotSkill shot:
                HandleUnitShotSkill(shot);
                break;
        }
    }

    private void HandleUnitMove(UnitMove move) => GetUnitByID(move.unitID)?.HandleUnitMove(move);
}
