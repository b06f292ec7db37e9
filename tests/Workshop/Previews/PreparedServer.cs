using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Bots;
using Hubbub.LocalServer.Matches;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Rooms;
using Hubbub.LocalServer.Tables;
using Hubbub.LocalServer.Web;
using Hubbub.Testing;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>The real server on a virtual network and in virtual time, with a player on it who has something for every screen.</summary>
public sealed class PreparedServer : IDisposable
{
    public const string Account = "GUEST_PREVIEW";
    public const string FriendAccount = "GUEST_FRIEND";
    public const int WorldPort = 20001;
    public const string Address = "server:20001";

    private readonly VirtualCalendar _calendar = new();
    private readonly KeptRecords _records = new();
    private LogoServer? _web;
    private bool _hasLongNames;

    /// <param name="onFault">Hears of what goes wrong in the server.</param>
    public PreparedServer(int seed, Action<string> onFault)
    {
        Network = new VirtualNetwork(seed);
        Start(
            new ServerOptions
            {
                Store = _records,
                TimeProvider = _calendar,
                Seed = seed,
                Fault = onFault,
            }
        );
        Player = Regular.Create(Server, Account);
    }

    public VirtualNetwork Network { get; }

    /// <summary>The server still answers, but nothing comes due: bots and matches stand still.</summary>
    public bool IsClockStopped { get; set; }

    internal Server Server { get; private set; }
    internal Player Player { get; private set; }

    /// <summary>How often the player has paid.</summary>
    public int Payments => Player.Payments;

    /// <summary>The middle of each block of the match that one can stand on.</summary>
    public IReadOnlyList<Vector3> FreePlaces => Server.Hall.FindOf(Player)!.Match!.Plan.Free;

    /// <summary>The modes that rooms can have.</summary>
    public static IEnumerable<int> Modes => Enumerable.Range(1, RoomMode.TUTORIAL).Where(static id => Mode.Find(id) != null);

    public static int PlacesIn(int mode) => Mode.Find(mode)!.MaxPlayers;

    public static IReadOnlyList<int> MapsOf(int mode) => Mode.Find(mode)!.Maps;

    public static IReadOnlyList<int> Hats => [.. Item.Rows.Where(static row => row.Kind == ItemKind.HAT).Select(static row => row.ID)];

    /// <summary>The maps of a mode on which players can hide in leaves.</summary>
    public static IEnumerable<int> LeafyMapsOf(int mode) =>
        MapsOf(mode).Where(static map => Ground.Of(map).Things.Reactions.Values.Any(static reaction => reaction.Hides));

    /// <summary>Leaves a room of any server to its real players.</summary>
    public static void SendBotsAway(Server server, long roomID)
    {
        var room = server.Hall.Find(roomID)!;
        foreach (var bot in room.Record.players.FindAll(static player => BotRoster.IsBot(player.id)))
            room.Leave(bot.id);
    }

    /// <summary>The blocks of a map on which nobody has built yet, as the text of a map has them.</summary>
    public static void LayBlocks(Server server, long map, string blocks) =>
        server.Plots.Open(map, () => Ground.ReadBlocks(blocks)).Change();

    /// <summary>For any thread: whether the id opens an account there.</summary>
    public static bool Knows(Server server, string account) => server.Inspect(() => server.Players.Find(account) != null);

    /// <summary>The blocks of an open map, to see whether they stay in memory.</summary>
    public static WeakReference BlocksOf(Server server, long map) => new(server.Plots.Find(map));

    /// <summary>Lets the time of a room's match run out.</summary>
    public static void EndTime(Server server, long roomID)
    {
        var match = server.Hall.Find(roomID)!.Match!;
        match.Hasten(double.MaxValue);
        match.Step(match.Now);
    }

    /// <summary>Gives both sides so many points.</summary>
    public static void AddPoints(Server server, long roomID, int points)
    {
        var teams = server.Hall.Find(roomID)!.Match!.Teams;
        for (var i = 0; i < points; i++)
        {
            teams.AddPoint(Rules.Humans);
            teams.AddPoint(Rules.Zombies);
        }
    }

    /// <summary>Knocks a player out, as the last blow does.</summary>
    public static void KnockOut(Server server, long roomID, string name)
    {
        var match = server.Hall.Find(roomID)!.Match!;
        var player = match.People.Single(person => person.Name == name);
        match.Combat.Hurt(player, player.Unit.hp);
        match.Rules.HandleHit(player, player);
    }

    /// <summary>All bots are out of a match for good, like those who have got away.</summary>
    public static void TakeBotsOut(Server server, long roomID)
    {
        var match = server.Hall.Find(roomID)!.Match!;
        foreach (var bot in match.People.Where(static person => !person.IsPlayer))
            match.Combat.KnockOut(bot, double.PositiveInfinity);
    }

    /// <summary>Zombies bite somebody until nothing is left, whatever that is.</summary>
    public static void BiteDown(Server server, long roomID, long playerID)
    {
        var match = server.Hall.Find(roomID)!.Match!;
        var victim = match.People.Single(person => person.RoomRecord.id == playerID);
        match.Combat.Hurt(victim, victim.Unit.hp);
        match.Rules.HandleHit(match.Living(Rules.Zombies).First(static zombie => !zombie.IsPlayer), victim);
    }

    /// <summary>Equips a trait, whatever it costs. It counts from the next match on.</summary>
    public static void Equip(Server server, string account, int trait)
    {
        var player = server.Players.Find(account)!;
        player.Counter(Trait.Find(trait)!.LineID).param1 = trait;
        player.ShowToEdge();
    }

    /// <summary>Puts all bots of a match in one place, or those of one team.</summary>
    public static void PutBots(Server server, long roomID, Vector3 place, uint? team = null)
    {
        foreach (var bot in server.Hall.Find(roomID)!.Match!.People.Where(static person => !person.IsPlayer))
            if (team == null || bot.Unit.teamTag == team)
                bot.PutAt(place, default);
    }

    /// <summary>One of the bots beats whatever monsters there are.</summary>
    public static void LetBotWin(Server server, long roomID)
    {
        var match = server.Hall.Find(roomID)!.Match!;
        var bot = match.People.First(static person => !person.IsPlayer);
        foreach (var monster in match.Fighters.Where(static fighter => !fighter.IsPerson).ToArray())
        {
            match.Combat.Hurt(monster, monster.Unit.hp);
            match.Rules.HandleHit(bot, monster);
        }
    }

    /// <summary>Somebody who has chosen a name and done nothing else yet.</summary>
    public void AddFriend()
    {
        var friend = Server.Players.Create(FriendAccount);
        friend.Record.didSignup = true;
        friend.Public.name = "Theo";
    }

    /// <summary>
    /// Ends it and starts it anew, with what it has saved. Its first save must change nothing: that would be what it has not read.
    /// </summary>
    public void Restart()
    {
        Network.Break();
        Server.Step(); // everybody leaves
        StockClanShops();
        _web?.Dispose();
        _web = null;
        Server.Dispose();
        var saved = _records.Read().Records;
        Start(Server.Options);
        Player = Server.Players.Find(Account)!;
        Server.Step();
        foreach (var (name, content) in _records.Read().Records)
            if (!content.AsSpan().SequenceEqual(saved.GetValueOrDefault(name)))
                throw new InvalidDataException($"{name} is not read as it was written.");
    }

    /// <summary>Fills the shops of the bots' clans, as each start of the server does.</summary>
    public void StockClanShops()
    {
        foreach (var clan in Server.SocialStore.Clans)
            if (clan.Members.Exists(member => member.Role == ClanRole.MASTER && BotRoster.IsBot(member.ID)))
                Server.SocialBots.FillShop(clan);
    }

    public void Step(float seconds)
    {
        if (!IsClockStopped)
            _calendar.Advance(seconds);
        Network.Step(seconds);
        var (payments, before) = (Player.Payments, _records.Find(PlayerStore.NameOf(Player.ID)));
        Server.Step();
        if (Player.Payments > payments && before != null && Server.Hall.FindOf(Player) == null && !Receipt.HasGained(before, Player.Record))
            Server.Fault("A price was taken for nothing.");
    }

    /// <summary>Sends the player something that was not asked for.</summary>
    public void Push(Message message, ServerKind kind = ServerKind.Edge) =>
        (kind == ServerKind.World ? Player.World : Player.Edge)?.Send(message);

    /// <summary>Opens a room on that row of the map table, with a kind kept for the player, and gives its number.</summary>
    public long OpenRoom(int mode, int map)
    {
        var room = Server.Hall.Open(Mode.Find(mode)! with { Maps = [map] }, Player.Name);
        room.Host = Player.Name;
        if (_hasLongNames)
            LongNames.Rename(room);
        Server.Hall.Enter(room, Player);
        return room.Record.id;
    }

    /// <summary>Starts the match: the player is the master of the room, and nothing begins without that player.</summary>
    public void StartMatch() => Server.Hall.FindOf(Player)?.Match?.Start(Player);

    /// <summary>Gives everybody a long name, before the player arrives. Room bots keep theirs for as long as the process runs.</summary>
    public void LengthenNames(string language)
    {
        LongNames.GiveTo(Server, Player, language);
        _hasLongNames = true;
    }

    /// <summary>The next match brings the player to a new level.</summary>
    public void FillExperience() => Player.Learn(Player.Data.@private!.maxEXP - Player.Data.@private.exp - 1);

    /// <summary>Puts a thing into the player's bag.</summary>
    public void GiveItem(int dataID) => Player.Give(dataID, 1);

    /// <summary>Puts a new thing on the player, in place of what was worn there.</summary>
    public void PutOn(int dataID) => Wardrobe.PutOn(Player, Player.Give(dataID, 1));

    /// <summary>Gives the player a buff, as if the player had chosen it, or been hit by it.</summary>
    public void GiveBuff(int buff) =>
        Change((match, fighter) => match.Things.Buffs.Give(fighter, buff, Buff.Find(buff).Seconds is > 0 and var seconds ? seconds : 3600));

    /// <summary>Puts a few of a thing into the player's bag of the match.</summary>
    public void GiveGameItem(int dataID) =>
        Change(
            (match, fighter) =>
            {
                Pockets.Put(fighter, new TItem { dataID = dataID, count = 3 });
                match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
            }
        );

    /// <summary>Puts a skill on the player's second button.</summary>
    public void GiveSkill(int dataID) =>
        Change(
            (match, fighter) =>
            {
                fighter.Game.equipSkills.RemoveRange(1, fighter.Game.equipSkills.Count - 1);
                fighter.Game.equipSkills.Add(dataID);
                match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
            }
        );

    public void GiveWeapon(int dataID) =>
        Change(
            (match, fighter) =>
            {
                fighter.Take(
                    new TItem
                    {
                        id = 1,
                        dataID = dataID,
                        level = 1,
                    }
                );
                match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord }); // with what it shoots
            }
        );

    /// <summary>
    /// Fills the gauge with which the player turns into a zombie. The client does not hear of that before the next wave. False where
    /// players never turn.
    /// </summary>
    public bool FillZombieGauge()
    {
        if (Server.Hall.FindOf(Player)?.Match?.Rules is not KitchenWars kitchen)
            return false;
        kitchen.Power.Gauge = MyPlayerUnit.MAX_ZOMBIE_GAUGE;
        return true;
    }

    /// <summary>Knocks the player out, until the match lets the unit rise.</summary>
    public void KnockOut() =>
        Change(
            static (match, fighter) =>
            {
                match.Combat.KnockOut(fighter);
                if (match.Rules.Settings.SellsRevivals)
                    match.Combat.OfferRevival(fighter);
            }
        );

    /// <summary>Puts the player on the other side. In hide and seek the player has been found, and seeks the others.</summary>
    public void ChangeSides() =>
        Change(
            static (match, fighter) =>
            {
                if (match.Rules is HideAndSeek)
                    match.Rules.HandleRisen(fighter);
                else
                    fighter.Unit.teamTag ^= Rules.Humans | Rules.Zombies;
            }
        );

    /// <summary>The player looks on, or plays again.</summary>
    public void Observe(bool observes) =>
        Change(
            (match, fighter) =>
            {
                fighter.Game.observing = observes;
                match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
            }
        );

    public void TellScore() => Change(static (match, _) => match.TellScore());

    [MemberNotNull(nameof(Server))]
    private void Start(ServerOptions options)
    {
        Server = new Server(options);
        Network.Listen(WorldPort, () => Server.Welcome(ServerKind.World));
        Network.Listen(options.EdgePort, () => Server.Welcome(ServerKind.Edge));
        Network.Listen(options.GamePort, () => Server.Welcome(ServerKind.Game));
        foreach (var (i, game) in Server.Games.Index())
        {
            game.Port = options.GamePort + 1 + i;
            Network.Listen(game.Port, () => Server.Welcome(game));
        }
    }

    private void Change(Action<Match, Fighter> change)
    {
        if (Server.Hall.FindOf(Player)?.Match is not { } match || match.Find(Player) is not { } fighter)
            return;
        change(match, fighter);
        match.Update(fighter);
    }

    /// <summary>Moves the date alone. Clients hear of it with the next ping.</summary>
    public void SkipTo(DateTime date) => _calendar.SetBack(_calendar.GetUtcNow().UtcDateTime - date);

    /// <summary>The address of the web service. It answers in real time, so it is only started for screens that need it.</summary>
    public string StartWeb(string folder) => Server.WebAddress = (_web ??= new LogoServer(folder, Server)).Address;

    public void Dispose()
    {
        _web?.Dispose();
        Server.Dispose();
    }
}
