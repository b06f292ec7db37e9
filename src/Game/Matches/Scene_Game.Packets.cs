using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Matches;

// Every event reaches the room first and at once. What concerns the field waits until its map stands.
public sealed partial class Scene_Game
{
    /// <summary>The held packets are handed on a second time; the room has heard them already.</summary>
    private bool _roomKnows;

    /// <summary>Against the machine: the stage that the server started last.</summary>
    public int currentStage { get; private set; }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (!_roomKnows && Room.Get() is { } joined && joined == _room)
            joined.HandleEvent(e);
        switch (e.type)
        {
            case GameEventType.SOCKET_GOT_PACKET when !gatheringPackets && e.args[0] is Packet packet:
                HandlePacket(packet);
                break;
            case GameEventType.SOCKET_GOT_RAW_PACKET when !gatheringPackets && e.args[0] is Message message:
                HandleUnitMessage(message);
                break;
            case GameEventType.MY_UNIT_UPDATED
            or GameEventType.MY_ROOM_PLAYER_UPDATED
            or GameEventType.MY_ROOM_UPDATED
            or GameEventType.CAMERA_TARGET_UNIT_UPDATED:
                if (e is { type: GameEventType.CAMERA_TARGET_UNIT_UPDATED, args: [_, true, ..] })
                    FaceAhead(); // the server has put it somewhere else
                Refresh();
                RefreshMapFog();
                break;
            case GameEventType.MY_ROOM_PLAYER_USE_ITEM:
                RefreshController();
                break;
            case GameEventType.KEY_SETTINGS_CHANGED:
                SetKeySettings();
                break;
        }
    }

    private void HandlePacket(Packet packet)
    {
        var message = packet.Open();
        switch (message)
        {
            // The field
            case WelcomeField { field: not null } welcome:
                HandleMapWelcomeField(welcome);
                break;
            case FieldUpdated { field: { } field }:
                room.tfield = field;
                RefreshMapFog();
                break;
            case FieldVariableUpdated variable:
                SetFieldVar(variable.id, variable.value, send: false);
                break;
            case ObjectUpdated { @object: { } changed }:
                GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_UPDATED, changed);
                break;
            case ObjectTouchBlocked:
                GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_TOUCH_BLOCKED);
                break;

            case DropItemAdded { dropItem: { } drop } added when GetDropItemByID(drop.id) == null:
                CreateDropItem(drop, added.erupt);
                break;
            case DropItemRemoved removed:
                DestroyDropItem(removed.dropItemID);
                break;
            case BuildObject { @object: { } built }:
                MyBuilder.singleton?.CreateObject(built);
                break;

            // Who is in it
            case UnitJoined { unit: { } unit } when GetUnitByID(unit.id) == null && ResourceUnit.Get(unit.dataID) != null:
                CreateUnit(unit, isMyPlayer: false);
                break;
            case UnitLeft left:
                GetUnitByID(left.unitID)?.Destroy();
                break;
            case UnitComponentMessage call:
                GetUnitByID(call.unitID)?.HandleComponentMessage(call);
                break;
            case UnitKnockbacked3D push when MyPlayerUnit.Get() is { } me && me.tunit.id == push.unitID:
                me.starter.motor.knockbacked3D = push;
                break;

            case ShowSelectSkill skills:
                GameManager.Get().ShowPopup<Popup_SelectSkill>().Initialize(skills);
                break;

            // In PvE
            case StartStage start:
                currentStage = start.stage;
                panelStages.ShowStage(start.stage);
                AllDestroyShotSkill();
                break;
            case ClearStage clear when room.isPVEMode:
                panelStages.HandleCleared(clear);
                if (clear is { buff_1: not NoBuff, buff_2: not NoBuff, buff_3: not NoBuff })
                    OfferBuffs(clear);
                break;

            // A jump course
            case DisplayJumpModeRank.Result ranks:
                HandleRanks(ranks);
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
                panelTop.txtTimer.SetActive(timer.isOn);
                break;
            case SendCenterLabel label:
                panelCenterLabel.Show(label.text, Utility.ColorFrom(label.color));
                break;
            case { } unitMessage:
                HandleUnitMessage(unitMessage);
                break;
        }
    }

    private static void Direct(SendDirectingLabel label)
    {
        var popup = GameManager.Get().GetPopupNew<Popup_DirectingLabel>() ?? GameManager.Get().SpawnPopup_Normal<Popup_DirectingLabel>();
        popup?.Show(label.text, Utility.ColorFrom(label.color), label.fontsize, label.directings);
    }

    private void Fade(FadeInOut fade)
    {
        fader.KillTweens();
        fader.TweenColor(new Color(fade.red, fade.green, fade.blue, fade.alpha), fade.duration);
    }

    private void HandleUnitMessage(Message message)
    {
        switch (message)
        {
            case UnitUpdated { unit: { } unit } update:
                GetUnitByID(unit.id)?.HandleTUnit(unit, update.fixPosition);
                break;
            case UnitAttacked attack:
                GetUnitByID(attack.targetID)?.HandleAttacked(attack);
                break;
            case UnitShotSkill shot:
                GetUnitByID(shot.unitID)?.UseSkill(shot);
                break;
        }
    }

    private void HandleUnitMove(UnitMove move) => GetUnitByID(move.unitID)?.HandleUnitMove(move);
}
