namespace Hubbub.Game.Session;

// Somebody wants to play together. Only who has nothing else to do is asked, and only about the newest invitation.
public abstract partial class Scene_Base
{
    private Popup_Alert? _popupInvite;

    private static bool AcceptsInvitations => Scenes.IsInLobby || Room.Get()?.mode == RoomMode.TOWN;

    private void HandleInvitation(GotInvite invitation)
    {
        if (!AcceptsInvitations)
        {
            Decline();
            return;
        }
        var text = LocalizerUtility.L("System_Invited", invitation.senderName);
        if (invitation.roomMode != 0)
            text += " : " + LocalizerUtility.L($"Mode_{invitation.roomMode}");
        var alert = AskAboutInvitation(text, answer =>
        {
            if (answer == 0)
                Decline();
            else if (invitation.serverID == GameManager.Get().loginEdgeResult?.serverID)
                Join();
            else
                ConnectEdge(invitation.serverID, Join); // the host plays on another server
        });
        alert.backgroundCancel = false; // a stray touch would send a refusal

        void Join() => GameManager.Get().JoinRoom(invitation.roomID, invitation.roomSecret);
        void Decline() => WorldClient.Get().SendPacket(new GotInviteReply { targetID = invitation.senderID, answer = false });
    }

    private void HandleInvitation(GotClanInvite invitation)
    {
        if (!AcceptsInvitations)
            return;
        AskAboutInvitation(LocalizerUtility.L("System_InvitedClan", invitation.senderName, invitation.clanName), answer =>
        {
            if (answer == 1)
                WorldClient.Get().SendPacket(new GotClanInviteReply { clanID = invitation.clanID, result = true });
        });
    }

    private Popup_Alert AskAboutInvitation(string text, Action<int> answered)
    {
        _popupInvite?.Hide();
        _popupInvite = GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.YES_NO, text, answered);
        _popupInvite.AddCallback_Hide(_ => _popupInvite = null); // the pool may use it for another question
        return _popupInvite;
    }
}
