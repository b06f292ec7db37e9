using System.Security.Cryptography;
using network;

namespace Hubbub.LocalServer.Players;

/// <summary>All accounts. Each is a file with its encoded record, which is replaced as a whole.</summary>
internal sealed class PlayerStore
{
    private const string Folder = "players";
    private const string Ending = ".player";

    private readonly SaveFolder _saves;
    private readonly Dictionary<string, Player> _byAccount = [];

    public PlayerStore(SaveFolder saves)
    {
        _saves = saves;

        // A save that was set aside and put back comes first: it wins over the account that was opened in its place.
        var setAside = saves.ListSetAside(Folder, Ending).ToHashSet();
        foreach (var name in saves.List(Folder, Ending).OrderByDescending(setAside.Contains))
            if (saves.Read(name, Decode) is { } record && !_byAccount.TryAdd(record.snsID, new Player(record)))
                saves.Retire(name);
        foreach (var player in All)
            player.UnstackTrails();
        HasLostAccounts = saves.ListSetAside(Folder, Ending).Except(saves.List(Folder, Ending)).Any();
    }

    /// <summary>Some save is damaged beyond repair. Whose it was cannot be told, as the account's id stood in it.</summary>
    public bool HasLostAccounts { get; }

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

    /// <summary>Gives the player another account id; false when that one is taken.</summary>
    public bool Move(Player player, string account)
    {
        if (!_byAccount.TryAdd(account, player))
            return false;
        _byAccount.Remove(player.Record.snsID);
        player.Record.snsID = account;
        player.IsChanged = true;
        return true;
    }

    public void Delete(Player player)
    {
        _byAccount.Remove(player.Record.snsID);
        _saves.Delete(SaveOf(player));
    }

    public void Save()
    {
        foreach (var player in All.Where(static player => player.IsChanged))
            player.IsChanged = !_saves.Write(SaveOf(player), () => networkSerializer.Encode(player.Record));
    }

    /// <summary>Whether a save is the player's own or a shared one.</summary>
    public static bool Concerns(string save, Player player) => save == SaveOf(player) || !save.EndsWith(Ending, StringComparison.Ordinal);

    private static string SaveOf(Player player) => $"{Folder}/{player.ID}{Ending}";

    /// <summary>Random, so that nobody inherits the id, and with it the friends, of a deleted account.</summary>
    private long FreeID()
    {
        while (true)
            if (ServerRandom.Current.Next(BotRoster.FirstAccount, int.MaxValue) is var id && !All.Any(player => player.ID == id))
                return id;
    }

    private static LoginResult Decode(byte[] content)
    {
        var record = networkSerializer.Decode<LoginResult>(content);
        if (record is not { snsID.Length: > 0, player: { @public: not null, @private: not null, privateBag: not null } })
            throw new InvalidDataException("It lacks records that every player has.");
        record.player.@public.online = false;
        return record;
    }
}
