namespace Hubbub.Game.Session;

// What the manager holds.
public sealed partial class ChatManager
{
    /// <summary>One chat, with the lines that the client has.</summary>
    public sealed class Chat
    {
        /// <summary>Where many write, old lines go.</summary>
        private const int MaxLines = 100;

        /// <summary>Friends write less, and nobody wants to lose it; but not for ever.</summary>
        private const int MaxPrivateLines = 5000;

        private readonly SortedList<long, ChatMessage> _messages = [];

        public Chat(TChat data)
        {
            id = data.id;
            type = data.type;
            Refresh(data);
        }

        public long id { get; }
        public TChat.Type type { get; }
        public TChat data { get; private set; } = null!;

        /// <summary>In the language that the player reads now; a friend's is the one that the friend has now.</summary>
        public string name =>
            type switch
            {
                TChat.Type.Direct => FriendManager.Get().FindKnown(GetTargetID())?.@public?.name ?? GetTargetName(),
                TChat.Type.Clan => LocalizerUtility.L("Popup_GlobalChats_Clan"),
                TChat.Type.Edge => LocalizerUtility.L("Popup_GlobalChats_Edge"),
                TChat.Type.Room => LocalizerUtility.L("Popup_GlobalChats_Room"),
                _ => data.name,
            };

        public string lastMessage { get; private set; } = "";

        /// <summary>It and the last line that was read only grow: an older answer may come later.</summary>
        public long lastMessageID { get; private set; }

        public long readID { get; private set; }

        /// <summary>When something last happened, in seconds since 1970.</summary>
        public long updatedAt { get; private set; }

        /// <summary>By their ids, in the order in which they were written.</summary>
        public IReadOnlyDictionary<long, ChatMessage> messages => _messages;

        /// <summary>Something in it has not been read, be it a line that the client has yet to ask for.</summary>
        public bool is_new => lastMessageID != readID;

        private bool IsOwnSide => data.senderID == MyPlayer.Get()?.id;

        /// <summary>The other one of two; 0 where there are many.</summary>
        public long GetTargetID() => IsOwnSide ? data.targetID : data.senderID;

        public string GetTargetName() => IsOwnSide ? data.targetName : data.senderName;

        public void Refresh(TChat data)
        {
            this.data = data;
            lastMessage = data.lastMessage ?? "";
            updatedAt = data.updatedAt;
            lastMessageID = Math.Max(lastMessageID, data.lastMessageID);
            MarkAsRead(data.readID);
        }

        public void MarkAsRead(long messageID) => readID = Math.Max(readID, messageID);

        public void UpdateMessages(IEnumerable<TChatMessage> lines)
        {
            _messages.Clear();
            foreach (var line in lines)
            {
                _messages[line.id] = new ChatMessage(line);
                lastMessageID = Math.Max(lastMessageID, line.id);
            }
        }

        public ChatMessage AddMessage(TChatMessage line)
        {
            var added = _messages[line.id] = new ChatMessage(line);
            lastMessage = added.text;
            updatedAt = added.createdAt;
            lastMessageID = Math.Max(lastMessageID, added.id);
            var most = type is TChat.Type.Clan or TChat.Type.Edge or TChat.Type.Room ? MaxLines : MaxPrivateLines;
            while (_messages.Count > most)
                _messages.RemoveAt(0);
            return added;
        }
    }

    /// <param name="senderID">0 for a notice of the system.</param>
    /// <param name="createdAt">In seconds since 1970.</param>
    public sealed record ChatMessage(long id, long senderID, string senderName, string text, long createdAt)
    {
        public ChatMessage(TChatMessage line)
            : this(line.id, line.senderID, line.senderName ?? "", line.text ?? "", line.createdAt) { }
    }
}
