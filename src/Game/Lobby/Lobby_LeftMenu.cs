using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Social;

namespace Hubbub.Game.Lobby;

/// <summary>Other people, and what there is to read from them.</summary>
[Rectangle]
public sealed class Lobby_LeftMenu : Component
{
    public Panel objbadge_Mailbox = null!;
    public GameObject objbadge_Chat = null!, objbadge_Friends = null!;

    /// <summary>How many letters there are is known once the mailbox was opened; until then one stands for all.</summary>
    public void Refresh()
    {
        objbadge_Mailbox.ShowCount(MyPlayer.Get() is { } player ? Math.Max(player.mails.Count, player.hasNewMails ? 1 : 0) : 0);
        objbadge_Chat.SetActive(ChatManager.Get().badgeNewMessages);
        objbadge_Friends.SetActive(FriendManager.Get().badgeNewFriends);
    }

    public void OnClickToMails() => LobbyScreens.Open("Popup_Mailbox");
    public void OnClickToEvent() => LobbyScreens.Open("Popup_Events");

    public void OnClickToChat() => OpenChats(Popup_GlobalChats.ToggleType.World);
    public void OnClickToFriends() => OpenChats(Popup_GlobalChats.ToggleType.Friend);

    private static void OpenChats(Popup_GlobalChats.ToggleType tab)
    {
        GameManager.Get().PlayClick_Default();
        Popup_GlobalChats.Open(tab);
    }
}
