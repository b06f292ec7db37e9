using System.Security.Cryptography;
using network;

namespace Hubbub.LocalServer.Players;

/// <summary>All accounts. Each is kept as its encoded record.</summary>
internal sealed class PlayerStore
{
    public const string Folder = "players/";

    /// <summary>It is there since some account was lost. Whose it was cannot be told, as the account's id stood in it.</summary>
    public const string LostAccounts = "lost-accounts";

    private readonly Saves _saves;
    private readonly Dictionary<string, Player> _byAccount = [];

    public PlayerStore(Saves saves)
    {
        _saves = saves;
        foreach (var name in saves.List(Folder).ToArray())
            if (saves.Read(name, Decode) is { } record)
                _byAccount.Add(record.snsID, new Player(record));
        if (saves.Damage != Damage.None)
            saves.Write(LostAccounts, []);
        HasLostAccounts = saves.Has(LostAccounts);
    }

    /// <summary>Players who come with an unknown account may have lost it through no fault of theirs.</summary>
    public bool HasLostAccounts { get; }

    public IEnumerable<Player> All => _byAccount.Values;

    /// <summary>The bots. They have no account: nobody can sign in as one of them.</summary>
    public List<Player> Bots { get; } = [];

    /// <summary>Those who have chosen a name.</summary>
    public IEnumerable<Player> Everybody => All.Where(static player => player.Name != "").Concat(Bots);

    public Player? Find(string account) => _byAccount.GetValueOrDefault(account);

    public Player? Find(long id) => Everybody.FirstOrDefault(player => player.ID == id);

    public Player? FindByName(string name) =>
        Everybody.FirstOrDefault(player => player.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Nobody is called like a bot: friends would find the wrong one.</summary>
    public bool IsNameFree(string name) => FindByName(name) == null && !BotRoster.Names.Contains(name, StringComparer.OrdinalIgnoreCase);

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
                    @private = new TPlayerPrivate { maxEXP = (int)Tuning.Get("EXPs", 0) },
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

    /// <summary>Gives the player another account id; false when that one is taken.</summary>
    public bool Move(Player player, string account)
    {
        if (!_byAccount.TryAdd(account, player))
            return false;
        _byAccount.Remove(player.Record.snsID);
        player.Record.snsID = account;
        return true;
    }

    public void Delete(Player player)
    {
        _byAccount.Remove(player.Record.snsID);
        _saves.Delete(NameOf(player.ID));
    }

    public void Save()
    {
        foreach (var player in _byAccount.Values)
            _saves.Write(NameOf(player.ID), networkSerializer.Encode(player.Record));
    }

    public static string NameOf(long id) => $"{Folder}{id}.player";

    /// <summary>Random, so that nobody inherits the id, and with it the friends, of a deleted account.</summary>
    private long FreeID()
    {
        while (true)
            if (ServerRandom.Current.Next(BotRoster.FirstAccount, int.MaxValue) is var id && !All.Any(player => player.ID == id))
                return id;
    }

    /// <exception cref="InvalidDataException">It is no player's record.</exception>
    public static LoginResult Decode(byte[] content)
    {
        var record = networkSerializer.Decode<LoginResult>(content);
        if (record is not { snsID.Length: > 0, player: { @public: not null, @private: not null, privateBag: not null } })
            throw new InvalidDataException("It lacks records that every player has.");
        record.player.@public.online = false;
        return record;
    }
}
