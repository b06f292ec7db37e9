using Hubbub.LocalServer;
using Hubbub.LocalServer.Bots;
using Hubbub.LocalServer.Handlers;
using Hubbub.LocalServer.Players;
using Hubbub.Shared;

namespace Hubbub.Workshop;

/// <summary>Names of players, clans, rooms and maps that are as long and as wide as the server lets them be.</summary>
internal static class LongNames
{
    /// <summary>How long the name of a room, or of a player's map, can be.</summary>
    private const int LongestTitle = 30;

    private static readonly Dictionary<string, string> Letters = new()
    {
        ["English"] = "WWWWW ",
        ["Korean"] = "용감한수달친구들모임에서 ",
        ["Japanese"] = "ＮＥＫＯＴＡＭＡ",
    };

    public static void GiveTo(Server server, Player player, string language)
    {
        player.Public.name = Make(Letters[language], SignIn.LongestName, 0);
        for (var i = 0; i < BotRoster.Names.Length; i++)
            BotRoster.Permanent[i].@public!.name = BotRoster.Names[i] = Make(SignIn.LongestName, i);
        foreach (var (i, bot) in server.Players.Bots.Index())
            bot.Public.name = BotRoster.Names[i];

        foreach (var (i, clan) in server.SocialStore.Clans.Index())
            clan.Name = Make(Limits.ClanName, i);
        foreach (var (i, member) in server.Players.Everybody.Index())
        {
            Clans.ShowMembership(server, member);
            server.Post.Send(player, member.Name, "", 0, 0, server.Now);
            var map = server.Maps.Add(member, server.Now);
            (map.name, map.mode, map.likeCount) = (Make(LongestTitle, i), RoomMode.NO_RULE, i * 100);
            server.Maps.Publish(map);
        }

        server.Maps.Find(1)!.name = Make(LongestTitle, 0); // one of those that come with the server

        server.Step(); // opens the rooms
        foreach (var (i, room) in server.Hall.Rooms.Index())
            Rename(room, i);
    }

    public static void Rename(Hubbub.LocalServer.Rooms.Room room, int i = 0) =>
        (room.Host, room.Record.name) = (null, Make(LongestTitle, i));

    /// <param name="i">Makes it another name than the rest.</param>
    private static string Make(int length, int i) => Make(Letters.Values.ElementAt(i % Letters.Count), length, i);

    private static string Make(string letters, int length, int i) =>
        string.Concat(Enumerable.Repeat(letters, length))[..(length - 2)] + $"{(char)('０' + i / 10)}{(char)('０' + i % 10)}";
}
