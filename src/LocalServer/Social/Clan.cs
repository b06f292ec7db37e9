using System.Text.Json.Serialization;
using network;

namespace Hubbub.LocalServer.Social;

/// <summary>Players who belong together, with a cash box and a shop of their own.</summary>
internal sealed class Clan
{
    private const int MaxMembers = 20,
        MaxGifts = 50;

    public long ID { get; init; }
    public string Name { get; set; } = "";
    public string Desc { get; set; } = "";
    public string Notice { get; set; } = "";

    /// <summary>Of its founder, by its English name.</summary>
    public string Language { get; init; } = "";

    public int JoinType { get; set; }
    public int Experience { get; set; }
    public int Money { get; set; }
    public List<Membership> Members { get; init; } = [];

    /// <summary>Its own room, while somebody is in it.</summary>
    [JsonIgnore]
    public Room? Home { get; set; }

    /// <summary>Who asked to be let in.</summary>
    public List<long> Requests { get; init; } = [];

    /// <summary>Whom its heads have asked to come.</summary>
    public HashSet<long> Invited { get; init; } = [];

    /// <summary>What it has in its shop, and until when.</summary>
    public Dictionary<int, long> Shop { get; init; } = [];

    /// <summary>The newest first.</summary>
    public List<Gift> Gifts { get; init; } = [];

    [JsonIgnore]
    public bool IsFull => Members.Count >= MaxMembers;

    public Membership? Find(long playerID) => Members.Find(member => member.ID == playerID);

    public void Enter(long playerID, int role, double now)
    {
        Requests.Remove(playerID);
        Members.Add(
            new Membership
            {
                ID = playerID,
                Role = role,
                JoinedAt = now,
            }
        );
    }

    /// <summary>The highest member succeeds a master who is gone.</summary>
    /// <returns>The new master; none when the clan has its master, or no members.</returns>
    public Membership? AppointHeir()
    {
        if (Members.MaxBy(static member => member.Role) is not { Role: < ClanRole.MASTER } heir)
            return null;
        heir.Role = ClanRole.MASTER;
        return heir;
    }

    public void Add(Gift gift)
    {
        Gifts.Insert(0, gift);
        if (Gifts.Count > MaxGifts)
            Gifts.RemoveAt(MaxGifts);
    }

    /// <param name="rank">Its place among all clans.</param>
    /// <param name="players">Its members as others see them, in their order.</param>
    public TClan ToRecord(int rank, IReadOnlyList<TPlayer> players, Player reader)
    {
        var record = new TClan
        {
            id = ID,
            name = Name,
            desc = BotLines.Translate(Desc, reader),
            notice = Notice,
            rank = rank,
            level = Level,
            exp = Experience,
            maxPlayers = MaxMembers,
            joinType = JoinType,
            master = MasterName(players),
            clanMoney = Money,
        };
        record.players.AddRange(players);
        return record;
    }

    public TClanStub ToStub(int rank, IReadOnlyList<TPlayer> players, Player reader) =>
        new()
        {
            id = ID,
            rank = rank,
            name = Name,
            level = Level,
            players = Members.Count,
            maxPlayers = MaxMembers,
            desc = BotLines.Translate(Desc, reader),
            joinType = JoinType,
            masterPlayerName = MasterName(players),
        };

    public ClanDonateHistory ToHistory()
    {
        var history = new ClanDonateHistory { clanMoney = Money };
        foreach (var gift in Gifts)
        {
            history.playerNames.Add(gift.Giver);
            history.gameMoney.Add(gift.Gold);
            history.cashMoney.Add(gift.Souls);
            history.createdAt.Add((uint)gift.At);
        }
        return history;
    }

    [JsonIgnore]
    public int Level
    {
        get
        {
            var (level, left) = (1, Experience);
            while (Tuning.Get("ClanEXPs", level - 1) is > 0 and var need && left >= need)
                (level, left) = (level + 1, left - (int)need);
            return level;
        }
    }

    private static string MasterName(IReadOnlyList<TPlayer> players) =>
        players.FirstOrDefault(player => player.clan?.role == ClanRole.MASTER)?.@public?.name ?? "";

    internal sealed class Membership
    {
        public long ID { get; set; }
        public int Role { get; set; }
        public Moment JoinedAt { get; init; }
        public int Donated { get; set; }
        public int Contribution { get; set; }

        public TPlayerClan ToRecord() =>
            new()
            {
                role = Role,
                joinedAt = (uint)JoinedAt,
                score = Contribution,
                donate = Donated,
                contribution = Contribution,
            };
    }

    internal sealed record Gift(string Giver, int Gold, int Souls, Moment At);
}
