using System.Globalization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Whom the player met in rooms and might like. They are kept on this machine, the newest last, each as "id^name^address".
public sealed partial class FriendManager
{
    private const char Between = '^';

    /// <summary>Those who were met since the start, by their ids.</summary>
    private readonly Dictionary<long, TPlayer> _met = [];

    public List<TPlayer> recommendedFriends { get; } = [];

    private static string CountKey => $"RecommendFriendsCount_{MyPlayer.Get()?.id}";

    /// <summary>Reads them again. Players who have become known by now go.</summary>
    public void InitRecommendFriends()
    {
        recommendedFriends.Clear();
        var stored = Preferences.GetInt(CountKey);
        foreach (var text in ReadEntries())
            if (Parse(text) is var (id, name, imageURL) && !Knows(id) && !IsRecommendedFriends(id))
                AddRecommendFriends(id, name, imageURL);
        if (recommendedFriends.Count == stored)
            return;
        Write([]);
        SaveRecommendFriends(recommendedFriends);
    }

    public void AddRecommendFriends(long id, string name, string imageURL) =>
        recommendedFriends.Add(
            new TPlayer
            {
                id = id,
                @public = new TPlayerPublic
                {
                    name = name,
                    imageURL = imageURL,
                    avatar = _met.GetValueOrDefault(id)?.@public?.avatar,
                },
            }
        );

    /// <summary>Adds players. The oldest ones make room for them.</summary>
    public void SaveRecommendFriends(IReadOnlyList<TPlayer> players)
    {
        var most = (int)GameData.Get().GetInt("RecommendFriends_MaxCount", 0);
        var stored = ReadEntries().ToArray();
        var added = Math.Min(players.Count, most);
        var kept = stored.Skip(added + stored.Length - most).Where(static text => Parse(text) != null).ToList();
        var keptIDs = kept.Select(static text => Parse(text)!.Value.ID).ToHashSet();
        foreach (var player in players)
            _met[player.id] = player;
        foreach (var player in players.Take(added))
            if (player.id != MyPlayer.Get()?.id && !Knows(player.id) && !keptIDs.Contains(player.id))
                kept.Add($"{player.id}{Between}{player.@public?.name}{Between}{player.@public?.imageURL}");
        Write(kept);
    }

    /// <summary>For a player who leaves a room: the others who were in it.</summary>
    public void SaveRecommendFriendsInRoom()
    {
        if (JoinedRoom.Current?.troom is { } room && room.mode != RoomMode.TOWN && room.players.Count != 1)
            SaveRecommendFriends(room.players.FindAll(static player => player.id != MyPlayer.Get()?.id));
    }

    private bool Knows(long id) => IsFriend(id) || IsFollower(id) || IsFollowing(id);

    private static IEnumerable<string> ReadEntries() =>
        Enumerable.Range(1, Preferences.GetInt(CountKey)).Select(static index => Preferences.GetText(EntryKey(index)));

    /// <summary>Names may hold the sign that stands between the parts.</summary>
    private static (long ID, string Name, string ImageURL)? Parse(string text)
    {
        var (first, last) = (text.IndexOf(Between), text.LastIndexOf(Between));
        return first < last && long.TryParse(text.AsSpan(0, first), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var id)
            ? (id, text[(first + 1)..last], text[(last + 1)..])
            : null;
    }

    private static void Write(IReadOnlyList<string> entries)
    {
        for (var i = 0; i < entries.Count; i++)
            Preferences.Set(EntryKey(i + 1), entries[i]);
        Preferences.Set(CountKey, entries.Count);
        Preferences.Flush();
    }

    private static string EntryKey(int index) => $"RecommendFriend_{index}_{MyPlayer.Get()?.id}";
}
