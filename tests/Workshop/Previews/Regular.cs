using Hubbub.LocalServer;
using Hubbub.LocalServer.Handlers;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Social;
using Hubbub.LocalServer.Tables;

namespace Hubbub.Workshop;

/// <summary>
/// The player of the previews, who has been coming for a while: rich, well dressed, with friends, a clan, mail and a map.
/// </summary>
internal static class Regular
{
    private const int Level = 27;

    /// <summary>Rows of the item table, with their levels.</summary>
    // csharpier-ignore
    private static readonly (int ID, int Level)[] Worn = [(51001, 5), (53001, 3), (52005, 0), (3104, 1), (3202, 5), (54003, 0), (32001, 2)];

    // csharpier-ignore
    private static readonly (int ID, int Level)[] Spare =
    [
        (51006, 2), (51002, 4), (51003, 0), (51008, 0), (51010, 1), (51011, 0), (51005, 0), (51012, 2), (51013, 0), (51014, 0),
        (51015, 5), (51015, 5), (51015, 5), (51015, 5),
        (53003, 0), (101, 0), (106, 0), (107, 0), (2002, 0), (4002, 0), (6004, 0), (4702, 0), (4821, 0), (33000, 0),
        (32000, 0), (32003, 1), (32012, 5), (32013, 0), (65001, 0), (65003, 0),
    ];

    // csharpier-ignore
    private static readonly (int ID, int Count)[] Stocks =
    [
        (61001, 24), (61002, 41), (61003, 7), (61004, 3), (82000, 420), (ItemIDs.CLAN_POINT, 90), (ItemIDs.CHRISTMAS_COIN, 15),
    ];

    public static Player Create(Server server, string account)
    {
        var player = server.Players.Create(account);
        player.Record.didSignup = true;
        player.Public.name = "Pip";
        player.Earn(CurrencyType.GOLD, 120_000);
        player.Earn(CurrencyType.RED_SOUL, 25_000);
        player.Earn(CurrencyType.STORY_POINT, 100);
        player.Data.game!.modeState1 = 1; // the first kitchen
        Equip(player);
        Achievements.Renew(player, server.UtcNow);
        foreach (var action in Enum.GetValues<AchievementAction>())
            Achievements.Count(player, action, 3);
        FoundClan(server, player);
        MeetPeople(server, player);

        var map = server.Maps.Add(player, server.Now);
        map.name = "Grandma's Attic";
        map.mode = RoomMode.NO_RULE;
        map.desc = "Mind the third step. It is not there.";
        return player;
    }

    /// <summary>Gives a level and what belongs to it.</summary>
    public static void Equip(Player player)
    {
        while (player.Public.level < Level)
            player.Learn(300);
        foreach (var (id, level) in Worn.Concat(Spare))
        {
            var item = player.Give(id, 1);
            item.level = Math.Max(item.level, level);
            if (Worn.Contains((id, level)))
                Wardrobe.PutOn(player, item);
        }
        foreach (var (id, count) in Stocks)
            player.Give(id, count);
    }

    /// <summary>
    /// The player leads it; one member has come over from another clan, and of those who have none yet, one is still asking to be let in.
    /// </summary>
    private static void FoundClan(Server server, Player player)
    {
        var clan = new Clan
        {
            ID = server.SocialStore.NextID(),
            Name = "Melon Patrol",
            Desc = "Round outside, sweet inside. Everybody is welcome.",
            Notice = "Meeting at four. There is cake.",
            JoinType = ClanJoinType.ByRequest,
            Experience = 2450,
            Money = 1350,
        };
        server.SocialStore.Clans.Add(clan);
        Clans.Belong(server, player, clan, ClanRole.MASTER);
        var free = server.Players.Bots.FindAll(bot => server.SocialStore.ClanOf(bot.ID) == null);
        clan.Requests.Add(free[0].ID);
        foreach (var bot in free[1..].Append(server.Players.Bots[3]))
            Clans.Belong(server, bot, clan);
    }

    /// <summary>Three friends, one who asks to be, one who has not answered; and what they wrote.</summary>
    private static void MeetPeople(Server server, Player player)
    {
        var people = server.Players.Bots;
        server.SocialStore.CircleOf(player.ID).KnowsTown = true;
        foreach (var other in people.Take(3).Append(people[4]))
            server.SocialStore.CircleOf(player.ID).Asked.Add(other.ID);
        foreach (var other in people.Take(4))
            server.SocialStore.CircleOf(other.ID).Asked.Add(player.ID);

        Profiles.Sign(server, player, people[0], "You forgot your umbrella in my bakery. It is a baguette now.");
        Profiles.Sign(server, player, people[1], "멜론 조심해! 굴러온다!!");
        server.Post.Send(player, people[1].Name, "I made too many rice balls. This one flies very well.", 3102, 1, server.Now - 200);
        server.Post.Send(player, "", "Thank you for playing.", -1, 500, server.Now - 4000);
        server.Post.Send(player, people[0].Name, "Fresh bread at eight.", 0, 0, server.Now - 90_000);
    }
}
