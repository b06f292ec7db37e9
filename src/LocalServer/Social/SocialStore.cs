using System.Text.Json;
using System.Text.Json.Serialization;
using network;

namespace Hubbub.LocalServer.Social;

/// <summary>What players have to do with each other: whom they know, what they write, and their clans. It is kept as one record.</summary>
internal sealed class SocialStore
{
    public const string Name = "society.json";

    /// <summary>By the player's id.</summary>
    public Dictionary<long, Circle> Circles { get; init; } = [];

    public List<Chat> Chats { get; init; } = [];
    public List<Clan> Clans { get; init; } = [];

    /// <summary>Room bots that are kept because a player befriended them.</summary>
    [JsonPropertyName("Neighbours")]
    public List<BefriendedBot> BefriendedBots { get; init; } = [];

    public long LastID { get; set; }

    public Circle CircleOf(long playerID) => Circles.TryGetValue(playerID, out var circle) ? circle : Circles[playerID] = new Circle();

    public bool AreFriends(long one, long other) => CircleOf(one).Asked.Contains(other) && CircleOf(other).Asked.Contains(one);

    public Clan? ClanOf(long playerID) => Clans.Find(clan => clan.Find(playerID) != null);

    /// <summary>For chats, clans and entries of guestbooks.</summary>
    public long NextID() => ++LastID;

    /// <summary>A chat by what makes it the one; it begins when somebody first asks for it.</summary>
    public Chat Open(TChat.Type type, long owner, long other = 0)
    {
        var (first, second) = (Math.Min(owner, other), Math.Max(owner, other));
        if (type != TChat.Type.Direct)
            (first, second) = (owner, 0);
        var chat = Chats.Find(chat => chat.Type == type && chat.Owner == first && chat.Other == second);
        if (chat == null)
            Chats.Add(
                chat = new Chat
                {
                    ID = NextID(),
                    Type = type,
                    Owner = first,
                    Other = second,
                }
            );
        return chat;
    }

    /// <summary>The player has gone, and reads nothing of what is written from now on.</summary>
    public void LeaveChats(long playerID)
    {
        foreach (var chat in Chats)
            chat.Present.Remove(playerID);
    }

    /// <summary>For a deleted account. Its lines in public chats stay.</summary>
    public void Forget(long playerID)
    {
        Circles.Remove(playerID);
        foreach (var circle in Circles.Values)
        {
            circle.Asked.Remove(playerID);
            circle.Unread.Remove(playerID);
            circle.Guestbook.RemoveAll(entry => entry.Writer == playerID);
        }
        foreach (var clan in Clans)
        {
            clan.Requests.Remove(playerID);
            clan.Invited.Remove(playerID);
        }
        Chats.RemoveAll(chat => chat.Type == TChat.Type.Direct && (chat.Owner == playerID || chat.Other == playerID));
    }

    public static SocialStore Load(Saves saves, double now)
    {
        var format = new JsonSerializerOptions { Converters = { new Moment.Converter(now) } };
        return saves.Read(Name, content => JsonSerializer.Deserialize<SocialStore>(content, format)) ?? new SocialStore();
    }

    public void Save(Saves saves) => saves.Write(Name, JsonSerializer.SerializeToUtf8Bytes(this));
}

/// <param name="Costume">A row of the item table.</param>
internal sealed record BefriendedBot(long ID, string Name, int Costume, int Level);

/// <summary>One player's side of it.</summary>
internal sealed class Circle
{
    /// <summary>Whom this player asked to be friends. Two who asked each other are.</summary>
    public HashSet<long> Asked { get; init; } = [];

    /// <summary>The social bots have introduced themselves.</summary>
    public bool KnowsTown { get; set; }

    /// <summary>Whose request or consent this player has not seen yet.</summary>
    public HashSet<long> Unread { get; init; } = [];

    /// <summary>The newest first.</summary>
    public List<Entry> Guestbook { get; init; } = [];

    internal sealed class Entry
    {
        public long ID { get; init; }
        public long Writer { get; set; }
        public string Text { get; set; } = "";
        public Moment At { get; init; }
        public string? Reply { get; set; }
    }
}
