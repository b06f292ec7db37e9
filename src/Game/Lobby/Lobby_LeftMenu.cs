using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;

namespace Hubbub.Game.Lobby;

/// <summary>Other people, and what there is to read from them.</summary>
[Rectangle]
public sealed class Lobby_LeftMenu : Component
{
    public Panel objbadge_Mailbox = null!;

    /// <summary>How many letters there are is known once the mailbox was opened; until then one stands for all.</summary>
    public void Refresh() =>
        objbadge_Mailbox.ShowCount(MyPlayer.Get() is { } player ? Math.Max(player.mails.Count, player.hasNewMails ? 1 : 0) : 0);

    public void OnClickToMails() => LobbyScreens.Open("Popup_Mailbox");
    public void OnClickToChat() => LobbyScreens.Open("Popup_GlobalChats");
    public void OnClickToEvent() => LobbyScreens.Open("Popup_Events");
}
