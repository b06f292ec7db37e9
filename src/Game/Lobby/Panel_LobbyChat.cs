using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Lobby;

/// <summary>What was said last, by somebody in the chat of the server or through a megaphone.</summary>
[Rectangle]
public sealed class Panel_LobbyChat : EventBehaviour
{
    public Text text = null!;

    protected override bool listenWorldEvents => true;
    protected override bool listenChatEvents => true;

    /// <param name="name">None for the system.</param>
    public void AddChat(string? name, string line)
    {
        var said = RichText.Escape(line.ReplaceLineEndings(" "));
        if (!string.IsNullOrEmpty(name)) said = $"{RichText.Paint(RichText.Escape(name), Host.Current.Templates.Theme.Colors["sun"])}  {said}";
        text.Text = said;
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type, e.args[0])
        {
            case (GameEventType.EDGE_SERVER_CHAT_MESSAGE_RECEIVED, TChatMessage message):
                AddChat(message.senderID == 0 ? null : message.senderName, message.text ?? "");
                break;
            case (GameEventType.SOCKET_GOT_PACKET, Packet { type: Packet.Type.SayMegaphone } packet):
                AddChat(null, packet.Get<SayMegaphone>()?.text ?? "");
                break;
        }
    }
}
