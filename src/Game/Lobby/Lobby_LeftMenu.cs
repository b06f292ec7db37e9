using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Other people, and what there is to read from them.</summary>
[Rectangle]
public sealed class Lobby_LeftMenu : Component
{
    public Panel objbadge_Mailbox = null!;
    public GameObject objbadge_Chat = null!,
        objbadge_Friends = null!;

    /// <summary>Only there while there is gold for watching something.</summary>
    public GameObject btFreeGold = null!,
        objbadge_AdFreeGolds = null!;

    /// <summary>How many letters there are is known once the mailbox was opened; until then one stands for all.</summary>
    public void Refresh()
    {
        objbadge_Mailbox.ShowCount(MyPlayer.Get() is { } player ? Math.Max(player.mails.Count, player.hasNewMails ? 1 : 0) : 0);
        objbadge_Chat.SetActive(ChatManager.Get().badgeNewMessages);
        objbadge_Friends.SetActive(FriendManager.Get().badgeNewFriends);
        btFreeGold.SetActive(Popup_Ad_FreeGolds.IsActive());
        objbadge_AdFreeGolds.SetActive(Popup_Ad_FreeGolds.HasNew(-1));
    }

    public void OnClickToMails() => LobbyScreens.Spawn<Popup_Mailbox>();

    public void OnClickToNotice() => LobbyScreens.Spawn<Popup_Notice>();

    public void OnClickToEvent() => LobbyScreens.Show<Popup_Events>();

    public void OnClickToAdFreeGolds() => LobbyScreens.Show<Popup_Ad_FreeGolds>();

    public void OnClickToChat() => OpenChats(Popup_GlobalChats.ToggleType.World);

    public void OnClickToFriends() => OpenChats(Popup_GlobalChats.ToggleType.Friend);

    private static void OpenChats(Popup_GlobalChats.ToggleType tab)
    {
        GameManager.Get().PlayClick_Default();
        if (ChatManager.Get().edgeServerChat != null)
            Popup_GlobalChats.Open(tab);
    }
}
