using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What was said last, by somebody in the chat of the server or through a megaphone. One can look back a little.</summary>
[Rectangle]
public sealed class Panel_LobbyChat : EventBehaviour
{
    private const int MostLines = 10;

    public static readonly Color UserChatColor = Color.White,
        SystemMessageColor = Color.FromArgb(0xFFDDE055);

    public ScrollView scrollRect = null!;

    /// <summary>Stays hidden; each line is a copy of it.</summary>
    public Text prefabLine = null!;

    private readonly Queue<Text> _lines = [];

    protected override bool listenWorldEvents => true;
    protected override bool listenChatEvents => true;

    /// <param name="name">None for the system.</param>
    public void AddChat(string? name, string text, Color color)
    {
        // The oldest line says the newest
        var line = _lines.Count < MostLines ? prefabLine.Clone(prefabLine.Transform.Parent, active: true) : _lines.Dequeue();
        _lines.Enqueue(line);
        line.Transform.SetAsLastSibling();
        var said = RichText.Escape(text.ReplaceLineEndings(" "));
        if (!string.IsNullOrEmpty(name))
            said = $"{RichText.Paint(RichText.Escape(name), Host.Current.Templates.Theme.Colors["sun"])}  {said}";
        (line.Text, line.Color) = (said, color);
        scrollRect.GameObject.Rectangle!.LayoutNow();
        scrollRect.ScrollToBottom();
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type, e.args[0])
        {
            case (GameEventType.EDGE_SERVER_CHAT_MESSAGE_RECEIVED, ChatManager.ChatMessage { senderID: 0 } notice):
                AddChat(null, notice.text, SystemMessageColor);
                break;
            case (GameEventType.EDGE_SERVER_CHAT_MESSAGE_RECEIVED, ChatManager.ChatMessage message):
                AddChat(message.senderName, message.text, UserChatColor);
                break;
            case (GameEventType.SOCKET_GOT_PACKET, Packet { type: Packet.Type.SayMegaphone } packet)
                when packet.Get<SayMegaphone>() is { } shout:
                AddChat(null, shout.text, Utility.ColorFrom(shout.color));
                break;
        }
    }

    protected override void OnCreate()
    {
        prefabLine.SetActive(false);
        AddChat(null, LocalizerUtility.L("System_JoinedLobby"), SystemMessageColor);
    }
}
