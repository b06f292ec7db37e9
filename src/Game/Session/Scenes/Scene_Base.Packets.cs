/*
 * Sorts each event that reaches the scene into a connection change, a world login or a server
 * message, and carries out the message. HandleEvent lets the scene's own popup hook listen, then
 * offers the event to Hold, and only what is not held goes on. A held packet comes through
 * HandleEvent a second time when ProcessGatheredPackets replays it. Room messages end in the
 * current Room, in LeaveForGood or in HandleJoin, which share _isRoomElsewhere with the sign-in
 * code.
 */
namespace Hubbub.Game.Session;

// What the servers may say at any time, wherever the player is.
public abstract partial class Scene_Base
{
    private const int SignedInElsewhere = 1;

    public override void HandleEvent(GameEvent e)
    {
        HandleEvent_Popup(e);
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            DropClanInvitation();
        // Connection events pass even while packets are gathered, since Hold takes packets only. A
        // replayed packet that would still interrupt is held again here.
        if (Hold(e))
            return;
        // Events that are neither packets nor connection changes also land in HandleConnection,
        // where they match no case.
        if (e is not { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, ..] })
            HandleConnection(e.type);
        else if (packet.type == Packet.Type.LoginResult)
            HandleWorldLogin(packet); // it may come compressed, without a payload field
        else if (packet.type != Packet.Type.RoomUpdated) // large, frequent and only the room's business
            HandleMessage(packet.Opened);
    }

    /// <summary>Hears every event first, also while packets are held.</summary>
    protected virtual void HandleEvent_Popup(GameEvent e) { }

    /// <summary>
    /// A null message or one without a case is ignored. Order matters for Disconnected: the case
    /// with a reason must stand before the general one.
    /// </summary>
    private void HandleMessage(Message? message)
    {
        var game = GameManager.Get();
        switch (message)
        {
            // The way in
            case LoginEdge.Result result:
                HandleEdgeLogin(result);
                break;
            case Disconnected { reason: SignedInElsewhere }:
                TellOfOtherLogin();
                break;
            case Disconnected:
                WorldClient.Get().Close();
                break;

            // Rooms
            case JoinRoom.Result result:
                HandleJoin(result);
                break;
            // Answers the JoinLastRoom that HandleEdgeLogin sends after a match has signed in
            // again. A status of -1 raises the alert, while 0 matches no case and the player
            // stays.
            case JoinLastRoom.Result { status: < 0 } when isMatch && !IsOnTheWayOut:
                game.AlertThen(LocalizerUtility.L("AlertRoomGone"), LeaveForGood);
                break;
            case PlayerLeft left when left.playerID == game.myPlayer?.id:
                Room.Get()?.LeaveRoom(returnToLobby: true, forced: true);
                break;
            case ShowUnitDead offer:
                Room.HandleUnitDead(offer);
                break;
            case GotInvite invitation:
                HandleInvitation(invitation);
                break;
            case GotClanInvite invitation:
                HandleInvitation(invitation);
                break;

            // The player
            case PlayerUpdated { player: { } player } when game.myPlayer != null:
                game.myPlayer.tplayer = player;
                break;
            case CurrencyNotify { currency: { } currency }:
                game.myPlayer?.wallet.UpdateCurrency(currency);
                break;
            case ShowGotItems got:
                Popup_GotItems.Open(got.addItems, got.playGreat);
                break;
            case SuperSoulNotify soul:
                game.myPlayer?.wallet.UpdateSuperSoul(soul.amountHigh, soul.amountLow);
                break;

            // To see and hear
            case Alert alert:
                game.ShowAlert(alert.text);
                break;
            case SendSystemCenterLabel label:
                game.ShowPopup<Popup_CenterLabel>().Initialize(label.text, Utility.ColorFrom(label.color));
                break;
            case ShowBriefing says:
                ShowBriefing(says.sprite ?? "", says.text ?? "", says.duration);
                break;
            case ShowCountBriefing says:
                ShowCountBriefing(says.sprite ?? "", says.text ?? "", says.duration, says.value ?? "");
                break;
            case ShowFullBriefing says:
                ShowFullBriefing(says.sprite ?? "", says.text ?? "", says.duration, says.fullsprite ?? "");
                break;
            case PlaySound sound:
                game.PlayFX(sound.soundID);
                break;
            case PlayBGMSound sound:
                game.StopMusic(fadeOut: 0);
                game.PlayMusic(sound.soundID);
                break;
        }
    }

    /// <summary>
    /// HandleLoss calls this too, when the notice is still held as the connection drops. EndSession
    /// closes both connections, so nothing reconnects and signs the other device out.
    /// </summary>
    private void TellOfOtherLogin() => EndSession(LocalizerUtility.L("AlertDisconnected_OtherLogin"));

    /// <summary>The player has left the match, and still reads why.</summary>
    private static bool IsOnTheWayOut => Room.Get() == null && GameManager.Get().GetPopup<Popup_Alert>() != null;

    /// <summary>
    /// Runs when an alert closes, so room and scene are looked up then and not when the alert was
    /// opened.
    /// </summary>
    private static void LeaveForGood()
    {
        if (Room.Get() is { } room)
            room.LeaveRoom(returnToLobby: true, forced: true);
        else
            GameManager.Get().scene.OrNull()?.GoScene(Scenes.Lobby);
    }

    /// <summary>
    /// A success status without a room counts as a failure and is reported as room 0.
    /// </summary>
    private void HandleJoin(JoinRoom.Result result)
    {
        var game = GameManager.Get();
        game.EndJoin();
        if (!StatusCode.IsSuccess(result.status) || result.room == null)
            HandleJoinRoomResult(result.room?.id ?? 0, result.status, result.message);
        else if (game.myPlayer != null) // who was signed out meanwhile has no business there, nor in the lobby behind it
        {
            // Cleared only on success: after a failure HandleJoinRoomResult still needs it to lead
            // the player out of the old room. Left set, a later failed join would throw the player
            // out of this one.
            _isRoomElsewhere = false;
            game.HandleJoinedRoom(result);
        }
    }
}
