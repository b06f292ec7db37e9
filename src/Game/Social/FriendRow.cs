using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What all lists of players have in common; see the part of that name.</summary>
internal static class FriendRow
{
    /// <summary>His face, which leads to his profile, his name, and whether he is online.</summary>
    public static void Fill(TPlayer player, GameObject cell)
    {
        cell.Get<Text>("Name")!.Text = player.@public?.name ?? "";
        cell.Get<PlayerFace>("Profile")!.Show(player);
        cell.Get<Button>("Profile")!.SetOnClick(() => Popup_PlayerInfo.Open(player.id));
        cell.Get("Online")!.SetActive(player.@public?.online == true);
    }

    /// <summary>The last line of the chat with him, if there is one.</summary>
    public static void ShowLastLine(TPlayer player, GameObject cell)
    {
        var message = cell.Get<Text>("Message")!;
        message.Text = ChatManager.Get().GetChatByTargetID(player.id)?.lastMessage ?? "";
        message.SetActive(message.Text != "");
    }
}
