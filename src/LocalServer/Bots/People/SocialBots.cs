using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// The bots, who are always in: they chat, answer, make friends and run two clans, so that nobody is alone here. What players
/// do reaches them through the Hear methods; whatever comes of it takes them a moment.
/// </summary>
internal sealed class SocialBots(Server server)
{
    private const double SecondsUntilQuiet = 600;
    private const long WeekSeconds = 7 * Calendar.SecondsOfDay;
    private const int ClanSoup = 69001;
    private const int ClanSandwich = 69003;

    private readonly List<(double At, Action Act)> _plans = [];
    private double _nextRemark;

    private List<Player> People => server.Players.Bots;

    public void MoveIn()
    {
        People.AddRange(BotLines.People);
        People.AddRange(server.SocialStore.BefriendedBots.Select(BotLines.ToPerson));
        if (server.SocialStore.Clans.Count == 0)
        {
            OpenClan("Tofu Club", BotLines.TofuClub, ClanJoinType.Immediate, People[0], People[3]);
            OpenClan("Night Owls", BotLines.NightOwls, ClanJoinType.ByRequest, People[1]);
        }
        foreach (var bot in People)
        {
            Clans.ShowMembership(server, bot);
            if (bot.Data.clan!.role == ClanRole.MASTER)
                FillShop(server.SocialStore.ClanOf(bot.ID)!);
        }
        RecallRequests();
    }

    public void Step(double now)
    {
        foreach (var (at, act) in _plans.ToArray())
            if (at <= now)
            {
                _plans.Remove((at, act));
                act();
            }
        if (People.Count == 0 || now < _nextRemark)
            return;
        _nextRemark = now + ServerRandom.Current.Next(25, 70);
        var square = server.SocialStore.Open(TChat.Type.Edge, SignIn.EdgeServer);
        if (square.Present.Count > 0)
            Remark(square);
    }

    /// <summary>A newcomer finds two friends and a line in the guestbook, and a third one thinks about it.</summary>
    public void Welcome(Player player)
    {
        var circle = server.SocialStore.CircleOf(player.ID);
        if (People.Count == 0 || circle.KnowsTown)
            return;
        circle.KnowsTown = true;
        foreach (var friend in People.Take(2))
        {
            circle.Asked.Add(friend.ID);
            server.SocialStore.CircleOf(friend.ID).Asked.Add(player.ID);
        }
        Profiles.Sign(server, player, People[0], BotLines.Welcome.English);
        Later(15, 25, () => Befriend(People[2], player));
    }

    /// <summary>A room bot becomes a lasting one, since a player wants it as a friend or writes to it.</summary>
    public Player? Settle(long guestID)
    {
        if (People.Count == 0 || BotRoster.Find(guestID) is not { @public: { } guest })
            return null;
        var neighbour = new BefriendedBot(guestID, guest.name, guest.avatar!.dataID, guest.level);
        server.SocialStore.BefriendedBots.Add(neighbour);
        People.Add(BotLines.ToPerson(neighbour));
        return People[^1];
    }

    /// <summary>A player who comes to the square finds a talk that is going on.</summary>
    public void HearNewcomer(Chat square)
    {
        var since = server.Now - square.Lines.LastOrDefault()?.At;
        if (People.Count == 0 || since >= 0 && since < SecondsUntilQuiet) // less than nothing is from a day with a wrong date
            return;
        for (var minutes = 5; minutes > 0; minutes--)
            Remark(square, server.Now - minutes * 60);
    }

    public void HearAsking(Player asked, Player player)
    {
        if (!People.Contains(asked))
            return;
        Later(3, 7, () =>
        {
            if (server.SocialStore.CircleOf(player.ID).Asked.Contains(asked.ID)) // perhaps the player has thought better of it
                Befriend(asked, player);
        });
    }

    public void HearLine(Chat chat, Player writer)
    {
        var listeners = chat.Type switch
        {
            TChat.Type.Direct => People.FindAll(bot => bot.ID == chat.Owner || bot.ID == chat.Other),
            TChat.Type.Clan => People.FindAll(bot => server.SocialStore.ClanOf(bot.ID)?.ID == chat.Owner),
            _ => People,
        };
        if (listeners.Count == 0 || chat.Type != TChat.Type.Direct && ServerRandom.Current.Next(3) == 0)
            return;
        var line = chat.Lines[^1].Text;
        Later(2, 5, () => Chats.Say(server, chat, ServerRandom.Pick(listeners), BotLines.Answer(line, chat.Lines)));
    }

    /// <summary>The lobby shows one line at a time, and nobody talks a paid one away at once.</summary>
    public void HearShout(float seconds) => _nextRemark = Math.Max(_nextRemark, server.Now + seconds);

    public void HearSigning(Player owner, Player writer)
    {
        if (!People.Contains(owner) || server.SocialStore.CircleOf(owner.ID).Guestbook.FirstOrDefault() is not { } entry)
            return;
        Later(4, 8, () => entry.Reply = BotLines.Thanks.English);
    }

    public void HearInvitation(Player guest, Room room)
    {
        if (!People.Contains(guest))
            return;
        Later(2, 4, () =>
        {
            if (!room.HasPlace || room.Record.players.Exists(player => player.id == guest.ID))
                return;
            foreach (var other in server.Hall.Rooms)
                other.Leave(guest.ID);
            room.MakePlace();
            Enter(room, guest);
        });
    }

    /// <summary>
    /// Nobody sees where a bot is until a friend wants to join it there. By then it has gone to some game that is open to that friend.
    /// </summary>
    /// <returns>None for somebody else, or when there is no such room.</returns>
    public Room? GoOut(long botID, Player friend)
    {
        var rooms = server.Hall.Rooms.Where(room => room is { HasVisitors: false, Town: null } && Joining.IsOpenTo(room, friend)).ToArray();
        if (People.Find(bot => bot.ID == botID) is not { } bot || rooms.Length == 0)
            return null;
        var chosen = ServerRandom.Pick(rooms);
        Enter(chosen, bot);
        return chosen;
    }

    /// <summary>A clan was founded. Bots who have none yet are curious about it.</summary>
    public void HearFoundation(Clan clan)
    {
        foreach (var bot in People)
            if (server.SocialStore.ClanOf(bot.ID) == null && clan.JoinType != ClanJoinType.Private)
                Later(8, 25, () =>
                {
                    if (clan.JoinType == ClanJoinType.ByRequest && CanJoin(clan, bot))
                        Clans.Apply(server, clan, bot);
                    else if (clan.JoinType == ClanJoinType.Immediate)
                        Join(clan, bot);
                });
    }

    public void HearJoining(Clan clan, Player player)
    {
        if (People.Find(bot => clan.Find(bot.ID)?.Role == ClanRole.MASTER) is not { } head)
            return;
        Later(3, 6, () =>
        {
            if (clan.Requests.Contains(player.ID))
                Clans.Belong(server, player, clan);
            if (clan.Find(player.ID) == null)
                return;
            var chat = server.SocialStore.Open(TChat.Type.Clan, clan.ID);
            Chats.Say(server, chat, head, BotLines.Greet(player, chat.Lines));
        });
    }

    public void HearClanInvitation(Player guest, Clan clan)
    {
        if (People.Contains(guest))
            Later(3, 6, () => Join(clan, guest));
    }

    private static void Enter(Room room, Player bot) =>
        room.Enter(
            new TPlayer
            {
                id = bot.ID,
                @public = bot.Public,
                clothes = bot.Data.clothes,
                game = new TPlayerGame(),
            }
        );

    private void Join(Clan clan, Player bot)
    {
        if (CanJoin(clan, bot))
            Clans.Belong(server, bot, clan);
    }

    /// <summary>A bot can still join: the clan may have been disbanded since it was asked, and the bot have joined another.</summary>
    private bool CanJoin(Clan clan, Player bot) =>
        server.SocialStore.Clans.Contains(clan) && !clan.IsFull && server.SocialStore.ClanOf(bot.ID) == null;

    /// <summary>Lets the bots hear again of whoever still waits for an answer: what they planned ended with the server.</summary>
    private void RecallRequests()
    {
        foreach (var player in server.Players.All)
        {
            foreach (var clan in server.SocialStore.Clans.FindAll(clan => clan.Requests.Contains(player.ID)))
                HearJoining(clan, player);
            foreach (var bot in People.FindAll(bot => server.SocialStore.CircleOf(player.ID).Asked.Contains(bot.ID)))
                if (!server.SocialStore.AreFriends(player.ID, bot.ID))
                    HearAsking(bot, player);
        }
    }

    private void Befriend(Player bot, Player player)
    {
        if (!server.SocialStore.CircleOf(bot.ID).Asked.Add(player.ID))
            return;
        server.SocialStore.CircleOf(player.ID).Unread.Add(bot.ID);
        player.World?.Send(new DataChanged { friend = true });
    }

    private void OpenClan(string name, Text desc, int joinType, params Player[] members)
    {
        var clan = new Clan
        {
            ID = server.SocialStore.NextID(),
            Name = name,
            Desc = desc.English,
            JoinType = joinType,
            Experience = 900 * members.Length,
            Money = 300,
        };
        server.SocialStore.Clans.Add(clan);
        foreach (var member in members)
            clan.Enter(member.ID, member == members[0] ? ClanRole.MASTER : ClanRole.NORMAL, server.Now);
    }

    /// <summary>Keeps the shop of a bots' clan stocked.</summary>
    public void FillShop(Clan clan)
    {
        foreach (var item in (int[])[ClanSoup, ClanSandwich])
            clan.Shop[item] = (long)server.Now + WeekSeconds;
    }

    /// <param name="at">When it was said, in seconds since 1970; 0 for now.</param>
    private void Remark(Chat square, double at = 0)
    {
        var (speaker, line) = BotLines.Remark(People, square.Lines);
        if (at == 0)
            Chats.Say(server, square, speaker, line);
        else
            square.Add(speaker.ID, speaker.Name, line, at);
    }

    private void Later(int soonest, int latest, Action act) => _plans.Add((server.Now + ServerRandom.Current.Next(soonest, latest), act));
}
