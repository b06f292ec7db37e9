/*
 * Opens popups about players, clans and chat, where needed by the same route a player takes: first
 * the popup around it, then the click or call that leads on.
 */
namespace Hubbub.Workshop;

internal sealed class SocialOpeners : Openers
{
    public SocialOpeners()
    {
        Via<Popup_BuyMegaphone>(_ => Popup_GlobalChats.Open().OnClickToMegaphone());
        With<Popup_ChangeName>(popup =>
        {
            popup.SetOpen(Popup_ChangeName.OpenType.UserNickName);
            popup.Refresh();
        });
        With<Popup_ClanInfo>(popup => popup.Initialize(Me.@public.clanID));
        Via<Popup_ClanPlayerMenu>(preview =>
        {
            preview.Show<Popup_Clan>();
            // The clan popup gets half a second to run before the menu comes up over it. First
            // throws if the player is the clan's only member.
            preview.Test.StepSeconds(0.5f);
            Popup_ClanPlayerMenu.Show(Me.tclan!.players.First(member => member.id != Me.id), null, null, null);
        });
        Via<Popup_ClanSetting>(preview =>
        {
            var clan = preview.Show<Popup_Clan>();
            preview.Test.StepSeconds(0.5f);
            // Scene_Clan_Home is looked up among the popup's children, so it has to exist by now.
            clan.GameObject.GetComponentInChildren<Scene_Clan_Home>()!.OnClickToOpenOption();
        });
        In<Popup_Community>(RoomMode.TOWN);
        Via<Popup_FriendMenu>(_ => Popup_FriendMenu.Show(Friend, null, null, btChatEnabled: true, null));
        Via<Popup_GlobalChats>(_ => Popup_GlobalChats.Open());
        In<Popup_Invate>(RoomMode.TOWN);
        Via<Popup_PlayerInfo>(_ => Popup_PlayerInfo.Open(Me.id));
    }
}
