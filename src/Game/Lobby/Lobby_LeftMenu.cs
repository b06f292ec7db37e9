/*
 * Sets badges and the free gold button from the static checks of the popups they lead to, and
 * opens those popups on a click. It listens to no events itself: Lobby_Main_Manager calls the
 * refresh, both with the whole lobby and when badges change.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>Other people, and what there is to read from them.</summary>
[Rectangle]
public sealed class Lobby_LeftMenu : Component
{
    /// <summary>What the chat's badge stands for.</summary>
    public bool newMessages = true,
        newFriends = true;

    public GameObject objbadge_Chat = null!,
        objbadge_Event = null!,
        objbadge_Notice = null!,
        objbadge_Mailbox = null!,
        objbadge_AdFreeGolds = null!;

    /// <summary>Only there while there is gold for watching something.</summary>
    public GameObject btFreeGold = null!;

    public void Refresh()
    {
        // The two flags choose what is passed on to the chat check, so a layout can narrow what
        // lights this badge without touching the code.
        objbadge_Chat.SetActive(Badge.HasNew(newMessages, newFriends));
        objbadge_Event.SetActive(Popup_Events.HasNew(-1));
        btFreeGold.SetActive(Popup_Ad_FreeGolds.IsActive());
        objbadge_AdFreeGolds.SetActive(Popup_Ad_FreeGolds.HasNew(-1));
        objbadge_Mailbox.SetActive(Popup_Mailbox.HasNew(-1));
        objbadge_Notice.SetActive(Popup_Notice.HasNew());
    }

    public void OnClickToMails() => LobbyScreens.Spawn<Popup_Mailbox>();

    public void OnClickToNotice() => LobbyScreens.SpawnOnce<Popup_Notice>();

    public void OnClickToEvent() => LobbyScreens.Show<Popup_Events>();

    public void OnClickToAdFreeGolds() => LobbyScreens.Show<Popup_Ad_FreeGolds>();

    public void OnClickToChat()
    {
        // Checked before the click sound, so a refusal here neither plays it nor opens the chat.
        if (!Popup_GlobalChats.CanOpen())
            return;
        GameManager.Get().PlayClick_Default();
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.World);
    }
}
