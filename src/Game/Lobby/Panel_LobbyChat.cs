using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What was said last, by somebody in the chat of the server or through a megaphone. One can look back a little.</summary>
[Rectangle]
public sealed class Panel_LobbyChat : EventBehaviour
{
    private const int MaxLines = 10;

    public static readonly Color UserChatColor = Color.White,
        SystemMessageColor = Color.FromArgb(0xFFDDE055);

    private static readonly HostLocal<Panel_LobbyChat?> Instance = new();

    public ScrollView scrollRect = null!;

    /// <summary>Stays hidden; each line is a copy of it.</summary>
    public Text prefabLine = null!;

    private readonly List<Text> _usedCells = [],
        _freeCells = [];

    /// <summary>Which line of the server's chat stands there.</summary>
    private readonly Dictionary<Text, long> _messageIDs = [];

    /// <summary>The lobby, which hears both servers, hands it what comes through a megaphone.</summary>
    public static Panel_LobbyChat? instance => Instance.Value.OrNull();

    protected override bool listenChatEvents => true;

    public void AddChat(string text, Color color)
    {
        while (_usedCells.Count >= MaxLines)
            ReturnCell(_usedCells[0]);
        var line = PopCell();
        line.Transform.SetAsLastSibling();
        line.Text = text.ReplaceLineEndings(" ");
        line.Color = color;
        scrollRect.GameObject.Rectangle!.LayoutNow();
        scrollRect.ScrollToBottom();
        GetComponent<Button>()!.Hint = line.IsCut ? line.Text : ""; // else nobody could read all that a megaphone says
    }

    public Text PopCell()
    {
        var line = _freeCells.Count > 0 ? _freeCells[0] : prefabLine.Clone(prefabLine.Transform.Parent, active: true);
        _freeCells.Remove(line);
        _usedCells.Add(line);
        line.SetActive(true);
        return line;
    }

    public void ReturnCell(Text line)
    {
        line.SetActive(false);
        _usedCells.Remove(line);
        _freeCells.Add(line);
        _messageIDs.Remove(line);
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type, e.args[0])
        {
            case (GameEventType.EDGE_SERVER_CHAT_MESSAGE_RECEIVED, ChatManager.ChatMessage { senderID: 0 } notice):
                AddChat(notice.text, SystemMessageColor);
                break;
            case (GameEventType.EDGE_SERVER_CHAT_MESSAGE_RECEIVED, ChatManager.ChatMessage message):
                AddChat(Describe(message), UserChatColor);
                _messageIDs[_usedCells[^1]] = message.id;
                break;
            case (GameEventType.CHAT_UPDATED, _):
                Translate();
                break;
            case (GameEventType.SOCKET_GOT_PACKET, Packet { type: Packet.Type.SayMegaphone } packet)
                when packet.Get<SayMegaphone>() is { } shout:
                AddChat(shout.text, shout.color == 0 ? UserChatColor : Utility.ColorFrom(shout.color));
                break;
        }
    }

    protected override void OnCreate()
    {
        Instance.Value = this;
        prefabLine.SetActive(false);
        AddChat(prefabLine.Text, SystemMessageColor);
    }

    /// <summary>After a change of the language the server's chat is read anew.</summary>
    private void Translate()
    {
        foreach (var (line, id) in _messageIDs)
            if (ChatManager.Get().edgeServerChat?.messages.GetValueOrDefault(id) is { } message)
                line.Text = Describe(message).ReplaceLineEndings(" ");
    }

    private static string Describe(ChatManager.ChatMessage message) => $"{message.senderName}: {message.text}";
}
