namespace Hubbub.Game.Session;

// What the servers may say at any time, wherever the player is.
public abstract partial class Scene_Base
{
    private const int SignedInElsewhere = 1;

    public override void HandleEvent(GameEvent e)
    {
        if (Hold(e))
            return;
        if (e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, ..] })
            HandlePacket(packet);
        else
            HandleConnection(e.type);
    }

    private void HandlePacket(Packet packet)
    {
        var game = GameManager.Get();
        switch (packet.Open())
        {
            // The way in
            case LoginResult:
                HandleWorldLogin(LoginResult.From(packet) ?? new LoginResult { status = StatusCode.FAILED });
                break;
            case LoginEdge.Result result:
                HandleEdgeLogin(result);
                break;
            case Disconnected { reason: SignedInElsewhere }:
                StartAgain(LocalizerUtility.L("AlertDisconnected_OtherLogin"));
                break;
            case Disconnected:
                WorldClient.Get().Close();
                break;

            // Rooms
            case JoinRoom.Result result:
                game.HandleJoinRoomResult(result);
                break;
            case JoinLastRoom.Result { status: < 0 } when isMatch:
                GoScene(Scenes.Home);
                break;
            case PlayerLeft left when left.playerID == game.myPlayer?.id:
                Room.Get()?.LeaveRoom(returnToLobby: true, forced: true);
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
                game.SpawnPopup_Alert(Popup_Alert.Type.OK, alert.text);
                break;
            case SendSystemCenterLabel label:
                game.ShowPopup<Popup_CenterLabel>().Initialize(label.text, Utility.ColorFrom(label.color));
                break;
            case ShowBriefing says:
                OpenBriefing<Popup_Briefing>()?.Initialize(says.sprite ?? "", says.text ?? "", says.duration);
                break;
            case ShowCountBriefing says:
                OpenBriefing<Popup_Briefing>()?.Initialize(says.sprite ?? "", says.text ?? "", says.duration, says.value ?? "");
                break;
            case ShowFullBriefing says:
                OpenBriefing<Popup_FullBriefing>()?.Initialize(says.sprite ?? "", says.text ?? "", says.duration, says.fullsprite ?? "");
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

    /// <summary>The one that is open, since only one can speak at a time.</summary>
    private static T OpenBriefing<T>()
        where T : BriefingPopup => GameManager.Get().GetPopup<T>() ?? GameManager.Get().SpawnPopup_Normal<T>();
}
