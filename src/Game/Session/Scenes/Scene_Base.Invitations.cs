namespace Hubbub.Game.Session;

// Somebody wants to play together. Only who has nothing else to do is asked, and only about the newest invitation.
public abstract partial class Scene_Base
{
    private Popup_Alert? _popupInvite;

    /// <summary>The question is whether to join a clan, and the player had none when it came.</summary>
    private bool _offersFirstClan;

    private static bool HasClan => MyPlayer.Get()?.@public.clanID > 0;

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
        AskAboutInvitation(text, Accept, Decline);

        void Accept() => GoToEdge(invitation.serverID, Join);
        void Join() => GameManager.Get().JoinRoom(invitation.roomID, invitation.roomSecret);
        void Decline() => WorldClient.Get().SendPacket(new GotInviteReply { targetID = invitation.senderID, answer = false });
    }

    private void HandleInvitation(GotClanInvite invitation)
    {
        if (!AcceptsInvitations)
            return;
        AskAboutInvitation(
            LocalizerUtility.L("System_InvitedClan", invitation.senderName, invitation.clanName),
            () => WorldClient.Get().SendPacket(new GotClanInviteReply { clanID = invitation.clanID, result = true }),
            decline: null
        );
        _offersFirstClan = !HasClan;
    }

    /// <summary>Who has joined a clan meanwhile has nothing to answer any more.</summary>
    private void DropClanInvitation()
    {
        if (_offersFirstClan && HasClan)
            HideInvitation();
    }

    private void HideInvitation()
    {
        var older = _popupInvite;
        _popupInvite = null;
        older?.Hide();
    }

    /// <param name="decline">Also when the question is closed by the back key, but not when a newer one takes its place.</param>
    private void AskAboutInvitation(string text, Action accept, Action? decline)
    {
        HideInvitation();
        _offersFirstClan = false;
        var isAccepted = false;
        var alert = GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.YES_NO, text, answer => isAccepted = answer == 1);
        alert.btYes.IsDefault = alert.backgroundCancel = false; // it opens by itself, perhaps while the player chats or clicks elsewhere
        _popupInvite = alert;
        alert.AddCallback_Hide(_ =>
        {
            if (_popupInvite != alert)
                return;
            _popupInvite = null; // the pool may use it for another question
            (isAccepted ? accept : decline)?.Invoke();
        });
    }
}
