using System.Collections.Concurrent;
using network;

namespace Hubbub.LocalServer;

/// <summary>
/// World and edge server in one, for the clients of one machine. All of its state changes inside <see cref="Step"/>; only
/// the links bring their bytes on other threads. What it answers stands in the handlers, a file each.
/// </summary>
public sealed class Server : IDisposable
{
    private const double PingInterval = 3,
        RefillInterval = 1,
        PostInterval = 1,
        FriendNewsInterval = 1,
        SaveInterval = 1; // for changes that no client hears of

    /// <summary>So many packets of one client are handled in a step. The others have their turn before the next.</summary>
    private const int MaxAtOnce = 100;

    private readonly ConcurrentQueue<Session> _newcomers = new();
    private readonly List<Session> _sessions = [];
    private readonly AutoResetEvent _work = new(false);
    private readonly Router _router = new();
    private readonly Lock _gate = new();
    private readonly SteadyClock _clock;
    private readonly Random _random;
    private readonly RoomBots _roomBots;
    private readonly FriendNews _friendNews;
    private double _nextPing,
        _nextFriendNews,
        _nextPost,
        _nextRefill,
        _nextSave,
        _endsToldUntil;
    private int _today;

    /// <exception cref="FolderInUseException">Another server has the data folder.</exception>
    public Server(ServerOptions? options = null)
    {
        Options = options ?? new ServerOptions();
        _clock = new SteadyClock(Options.TimeProvider);
        Saves = OpenSaves();
        SaveAlerts = new SaveAlerts(Saves);
        ServerRandom.Current = _random = new Random(Options.Seed);
        Log($"The seed of this run is {Options.Seed}.");
        Games = [.. GameSource.ReadAll().Select(source => new Game(source, Options.ProjectKey))];
        SignIn.AddTo(_router);
        Inventory.AddTo(_router);
        Selling.AddTo(_router);
        Shop.AddTo(_router);
        SoulExchange.AddTo(_router);
        Achievements.AddTo(_router);
        EventRewards.AddTo(_router);
        TimedAvatars.AddTo(_router);
        Referrals.AddTo(_router);
        Rankings.AddTo(_router);
        Upgrades.AddTo(_router);
        Crafting.AddTo(_router);
        CraftShop.AddTo(_router);
        Traits.AddTo(_router);
        Friends.AddTo(_router);
        Chats.AddTo(_router);
        Profiles.AddTo(_router);
        Clans.AddTo(_router);
        News.AddTo(_router);
        Settings.AddTo(_router);
        Progress.AddTo(_router);
        Joining.AddTo(_router);
        Playing.AddTo(_router);
        Reviving.AddTo(_router);
        Fields.AddTo(_router);
        Building.AddTo(_router);
        MapMaking.AddTo(_router);
        PlayerGames.AddTo(_router);
        Saves.Open(); // they are read while all of the above begins
        SeenTime = new SeenTime(Saves, Now);
        Deadlines = new Deadlines(Saves, SeenTime);
        Players = new PlayerStore(Saves);
        Hall = new RoomHall(new BotRoster(Players.Bots));
        SocialStore = SocialStore.Load(Saves, Now);
        Plots = new PlotStore(Saves);
        Post = new MailStore(Saves, SeenTime);
        DailyProgress = new DailyProgressHistory(Saves, Post);
        Reports = new ReportBook(Options.DataFolder, Log);
        Maps = new CustomMapStore(Saves, Plots);
        if (Saves.AreOld)
            SaveUpgrade.Run(this);
        SocialBots = new SocialBots(this);
        if (Options.HasSocialBots)
            SocialBots.MoveIn();
        _roomBots = new RoomBots(Hall);
        _friendNews = new FriendNews(this);
    }

    internal ServerOptions Options { get; }
    internal Saves Saves { get; }
    internal SaveAlerts SaveAlerts { get; }
    internal SeenTime SeenTime { get; }
    internal Deadlines Deadlines { get; }
    internal PlayerStore Players { get; }

    /// <summary>The blocks of player-made maps.</summary>
    internal PlotStore Plots { get; }

    /// <summary>The catalogue of player-made maps.</summary>
    internal CustomMapStore Maps { get; }

    internal MailStore Post { get; }
    internal DailyProgressHistory DailyProgress { get; }
    internal ReportBook Reports { get; }
    internal RoomHall Hall { get; }
    internal SocialStore SocialStore { get; }
    internal SocialBots SocialBots { get; }
    internal SoulPools SoulPools { get; } = new();

    /// <summary>What somebody has paid for, so that all lobbies show it, and how long they go on with it.</summary>
    internal (SayMegaphone Line, double Until)? Shout { get; set; }

    /// <summary>The player-made games; each has a port of its own.</summary>
    public IReadOnlyList<Game> Games { get; }

    /// <summary>Where clients find the pictures of maps and clans; none without a web service.</summary>
    public string? WebAddress { get; set; }

    /// <summary>Seconds since 1970, UTC: the clock that all clients follow.</summary>
    internal double Now => (_clock.Read() - DateTimeOffset.UnixEpoch).TotalSeconds;

    internal DateTime UtcNow => _clock.Read().UtcDateTime;

    /// <summary>Takes in a client that is connecting. Safe to call from any thread.</summary>
    public ILinkUser Welcome(ServerKind kind) => Welcome(new Session(this, kind, _work));

    /// <summary>The same for the port of a player-made game.</summary>
    public ILinkUser Welcome(Game game) => Welcome(new Session(this, ServerKind.World, _work, game));

    /// <summary>Handles all that has arrived, in the order of the clients, and what is due.</summary>
    public void Step()
    {
        lock (_gate)
            try
            {
                StepLocked();
            }
            finally
            {
                if (Saves.IsAwaited || IsDue(ref _nextSave, SaveInterval))
                    Save();
                Commit(); // also after a fault: nobody would get an answer any more
                foreach (var session in _sessions)
                    session.Release(Saves.Kept);
            }
    }

    /// <summary>Waits until a client sends something, at most so long.</summary>
    public void WaitForWork(TimeSpan longest) => _work.WaitOne(longest);

    public void Dispose()
    {
        Save();
        Commit();
        Saves.Dispose(); // before the clients notice: one of them may take over
        foreach (var session in _sessions)
        {
            session.Close();
            session.Release(long.MaxValue);
        }
    }

    /// <summary>
    /// Needed on each day that a player is here, and at each sign-in: the date may be another one since the server was last started.
    /// </summary>
    internal void BeginDay(Player player)
    {
        DailyProgress.Turn(player, UtcNow);
        Deadlines.Mend(player, Now);
        Achievements.Renew(player, UtcNow);
        if (Hall.FindOf(player) == null) // a match goes on after a lost connection as if nothing had happened
            Achievements.CloseSeasonTasks(player);
        Wardrobe.GiveBack(player, Now);
    }

    internal void Log(string line) => Options.Log?.Invoke(line);

    /// <summary>Reports a mistake in the server's own code, as opposed to one of a client or of the machine.</summary>
    internal void Fault(string line) => (Options.Fault ?? Options.Log)?.Invoke(line);

    /// <param name="kind">The folder of the web service that holds such pictures.</param>
    internal string PictureOf(string kind, long id) => WebAddress == null ? "" : $"{WebAddress}{kind}/{id}.jpg";

    /// <summary>Lets another thread read the server's state, between two steps.</summary>
    internal T Inspect<T>(Func<T> read)
    {
        lock (_gate)
            return read();
    }

    private void StepLocked()
    {
        ServerRandom.Current = _random;
        SeenTime.Pass(Now);
        if (Calendar.DayOf(UtcNow) != _today)
            BeginDay();
        while (_newcomers.TryDequeue(out var session))
            _sessions.Add(session);

        for (var i = 0; i < _sessions.Count; i++)
        {
            var session = _sessions[i];
            var hasEnded = session.HasEnded; // looked up first: what came before the end still counts
            for (var left = Math.Min(session.Waiting, MaxAtOnce); left > 0 && session.TryTake(out var packet); left--)
                _router.Handle(session, packet);
            if (session.Waiting > 0)
                _work.Set();
            else if (hasEnded)
                Leave(session);
        }
        _sessions.RemoveAll(static session => session.HasLeft);
        Hall.Step(Now);
        foreach (var game in Games)
            game.Step(Now);
        _roomBots.Step(Now, Options.BotRooms);
        SocialBots.Step(Now);

        if (IsDue(ref _nextPing, PingInterval))
            foreach (var session in _sessions)
                Ping(session);
        if (IsDue(ref _nextPost, PostInterval))
            Post.Step(Players.All, Now);
        if (IsDue(ref _nextFriendNews, FriendNewsInterval))
            _friendNews.Step();
        if (IsDue(ref _nextRefill, RefillInterval))
            StepAccounts();
    }

    /// <summary>
    /// A line can go dead without a word. Pings are counted, not seconds: a machine that has slept does not blame its clients for that.
    /// </summary>
    private void Ping(Session session)
    {
        const int maxUnanswered = 5,
            maxInAStage = 2;
        var stageStops = session.Kind == ServerKind.Edge && session.IsSignedIn && Hall.FindOf(session.Player)?.WouldWait == true;
        if (session.UnansweredPings++ >= (stageStops ? maxInAStage : maxUnanswered))
            session.GiveUp();
        else
            session.SendAhead(new Ping { time = Now, latency = session.Latency });
    }

    private void StepAccounts()
    {
        var until = Now - RefillInterval; // a client whose clock lags must see it as ended, too
        foreach (var player in Players.All.Where(static player => player.World != null))
        {
            EntryFee.Refill(player, Now);
            Wardrobe.GiveBack(player, Now);
            CraftShop.Come(player, Now);
            player.TellEnded(_endsToldUntil, until);
        }
        _endsToldUntil = until;
    }

    private void BeginDay()
    {
        _today = Calendar.DayOf(UtcNow);
        Rankings.CloseWeeks(this, UtcNow);
        foreach (var clan in SocialStore.Clans)
            Deadlines.Mend(clan, Now);
        foreach (var player in Players.All.Where(static player => player.World != null))
            BeginDay(player);
    }

    /// <summary>Writes whatever is not as it was written last. Nobody has to say what has changed, so nothing can be forgotten.</summary>
    private void Save()
    {
        foreach (var player in Players.All.Where(static player => player.World != null))
            Deadlines.Note(player, Now);
        foreach (var clan in SocialStore.Clans)
            Deadlines.Note(clan, Now);
        Players.Save();
        SocialStore.Save(Saves);
        Deadlines.Save();
        Plots.Save();
        Plots.CloseOthers(Hall.Rooms);
        Post.Save();
        DailyProgress.Save();
        Maps.Save();
        SeenTime.Save();
    }

    private void Commit()
    {
        Saves.Commit(Now);
        SaveAlerts.TellAll(_sessions);
    }

    private Saves OpenSaves()
    {
        var log = Options.Warning ?? Log;
        var store = Options.Store ?? (Options.DataFolder == null ? null : new Database(Options.DataFolder, log, Options.TimeProvider));
        return new Saves(store, log, Options.SavesAside ? () => _work.Set() : null);
    }

    private Session Welcome(Session session)
    {
        _newcomers.Enqueue(session);
        return session;
    }

    private void Leave(Session session)
    {
        session.HasLeft = true;
        if (!session.IsSignedIn)
            return;
        session.Player.Leave(session);
        if (session.Player.World == null)
            SocialStore.LeaveChats(session.Player.ID);
    }

    private bool IsDue(ref double next, double interval)
    {
        if (Now < next)
            return false;
        next = Now + interval;
        return true;
    }
}
