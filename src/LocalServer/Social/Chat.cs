using System.Text.Json.Serialization;
using network;

namespace Hubbub.LocalServer.Social;

/// <summary>Lines that some players write and read: two friends, a clan, or everybody on the edge server.</summary>
internal sealed class Chat
{
    private const int MaxLines = 100;

    public long ID { get; init; }
    public TChat.Type Type { get; init; }

    /// <summary>The lower id of two players, a clan or an edge server.</summary>
    public long Owner { get; set; }

    public long Other { get; init; }
    public List<Line> Lines { get; init; } = [];

    /// <summary>How far each player has read.</summary>
    public Dictionary<long, long> Read { get; init; } = [];

    /// <summary>The last line when a player closed it. It is off that player's list until another one comes.</summary>
    public Dictionary<long, long> Closed { get; init; } = [];

    /// <summary>Players who have it open read what comes at once.</summary>
    [JsonIgnore]
    public HashSet<long> Present { get; } = [];

    [JsonIgnore]
    public long LastID => Lines.Count == 0 ? 0 : Lines[^1].ID;

    /// <summary>Somebody wrote to this player, who has not read it yet. Public chats never count as unread.</summary>
    public bool HasNews(long playerID) =>
        Type == TChat.Type.Direct && (Owner == playerID || Other == playerID) && Read.GetValueOrDefault(playerID) < LastID;

    public void Enter(long playerID)
    {
        Present.Add(playerID);
        Read[playerID] = LastID;
    }

    public void Close(long playerID)
    {
        Present.Remove(playerID);
        Read[playerID] = Closed[playerID] = LastID;
    }

    public bool IsListedFor(long playerID) => Type != TChat.Type.Edge && LastID > Closed.GetValueOrDefault(playerID);

    public Line Add(long senderID, string sender, Text text, double now)
    {
        var line = new Line(LastID + 1, senderID, sender, text.In("English"), now, text.IsText ? text : null);
        Lines.Add(line);
        if (Lines.Count > MaxLines)
            Lines.RemoveAt(0);
        foreach (var reader in Present.Append(senderID))
            Read[reader] = line.ID;
        return line;
    }

    /// <param name="Words">Of a bot.</param>
    internal sealed record Line(long ID, long SenderID, string Sender, string Text, Moment At, Text? Words = null)
    {
        public TChatMessage ToMessage(Player reader) =>
            new()
            {
                id = ID,
                senderID = SenderID,
                senderName = Sender,
                text = Words?.In(reader.Language) ?? Text,
                createdAt = At,
            };
    }
}
