using System.Security.Cryptography;
using network;

namespace Hubbub.LocalServer.Players;

/// <summary>All accounts. Each is a file with its encoded record, which is replaced as a whole.</summary>
internal sealed class PlayerStore
{
    private const string Ending = ".player";

    private readonly string? _folder;
    private readonly Action<string> _log;
    private readonly Dictionary<string, Player> _byAccount = [];

    public PlayerStore(string? dataFolder, Action<string> log)
    {
        _log = log;
        if (dataFolder == null)
            return;
        _folder = Path.Combine(dataFolder, "players");
        if (!Directory.Exists(_folder))
            return;
        foreach (var file in Directory.EnumerateFiles(_folder, "*" + Ending))
            Load(file);
    }

    public IEnumerable<Player> All => _byAccount.Values;

    /// <summary>The bots. They have no account: nobody can sign in as one of them.</summary>
    public List<Player> Bots { get; } = [];

    /// <summary>Whoever has chosen a name.</summary>
    public IEnumerable<Player> Everybody => All.Where(static player => player.Name != "").Concat(Bots);

    public Player? Find(string account) => _byAccount.GetValueOrDefault(account);

    public Player? Find(long id) => Everybody.FirstOrDefault(player => player.ID == id);

    public Player? FindByName(string name) =>
        Everybody.FirstOrDefault(player => player.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public bool IsNameFree(string name) => FindByName(name) == null;

    /// <summary>Opens an account. Without an id it gets one that nobody can guess, since the id alone signs a guest in.</summary>
    public Player Create(string account)
    {
        if (account == "")
            account = "GUEST_" + Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        var player = new Player(
            new LoginResult
            {
                snsID = account,
                player = new TPlayer
                {
                    id = FreeID(),
                    @public = new TPlayerPublic { level = 1, allowFollows = true },
                    @private = new TPlayerPrivate { maxEXP = 100 },
                    game = new TPlayerGame(),
                    clan = new TPlayerClan(),
                    clothes = new TUnitClothes(),
                    details = new TPlayerDetails(),
                    privateBag = new TPlayerPrivateBag(),
                },
            }
        );
        StarterKit.GiveTo(player);
        _byAccount.Add(account, player);
        return player;
    }

    /// <summary>Has another account open the player's; false when that one is taken.</summary>
    public bool Move(Player player, string account)
    {
        if (!_byAccount.TryAdd(account, player))
            return false;
        _byAccount.Remove(player.Record.snsID);
        player.Record.snsID = account;
        player.IsChanged = true;
        return true;
    }

    /// <summary>Nothing is left of him but what others remember.</summary>
    public void Delete(Player player)
    {
        _byAccount.Remove(player.Record.snsID);
        if (_folder == null)
            return;
        try
        {
            File.Delete(Path.Combine(_folder, player.ID + Ending));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _log($"{player.Name} could not be deleted and will be back: {exception.Message}");
        }
    }

    public void Save()
    {
        if (_folder == null)
            return;
        foreach (var player in All)
        {
            if (!player.IsChanged)
                continue;
            try
            {
                SafeFile.Write(Path.Combine(_folder, player.ID + Ending), networkSerializer.Encode(player.Record));
                player.IsChanged = false;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                _log($"{player.Name} could not be saved; the next time tries again: {exception.Message}");
            }
        }
    }

    /// <summary>By lot, so that nobody gets the number, and with it the friends, of one who has left.</summary>
    private long FreeID()
    {
        while (true)
            if (ServerRandom.Current.Next(100_000, int.MaxValue) is var id && !All.Any(player => player.ID == id))
                return id;
    }

    private void Load(string file)
    {
        try
        {
            var record = networkSerializer.Decode<LoginResult>(File.ReadAllBytes(file));
            if (record is not { snsID.Length: > 0, player: { @public: not null, @private: not null, privateBag: not null } })
                throw new InvalidDataException("It lacks parts that every player has.");
            record.player.@public.online = false;
            _byAccount[record.snsID] = new Player(record);
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            _log($"{file} holds no player and stays out: {exception.Message}");
        }
    }
}
