using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// One account: what is kept of it, and its connections while it plays. Changes go through here, so that the client hears of each.
/// </summary>
internal sealed class Player(LoginResult record)
{
    /// <summary>Items that stand for money, with the number that the wallet knows it by.</summary>
    private static readonly Dictionary<int, CurrencyType> Currencies = new()
    {
        [ItemIDs.COIN] = CurrencyType.GOLD,
        [ItemIDs.RUBY] = CurrencyType.RED_SOUL,
        [ItemIDs.RED_SOUL] = CurrencyType.RED_SOUL,
        [ItemIDs.STORY_POINT] = CurrencyType.STORY_POINT,
        [ItemIDs.SUMMON_DECORATION] = CurrencyType.SUMMON_DECORATION,
        [ItemIDs.SUMMON_GEAR] = CurrencyType.SUMMON_GEAR,
        [ItemIDs.SUMMON_CHARACTER] = CurrencyType.SUMMON_CHARACTER,
    };

    /// <summary>The answer to a sign-in holds all that a player owns; it is also what is kept between runs.</summary>
    public LoginResult Record => record;

    public TPlayer Data => record.player!;
    public TPlayerPublic Public => Data.@public!;
    public List<TItem> Bag => Data.privateBag!.items;
    public long ID => Data.id;
    public string Name => Public.name;

    /// <summary>What everybody may know of a player. The bag and the money stay at home.</summary>
    public TPlayer Card =>
        new()
        {
            id = ID,
            @public = Public,
            clan = Data.clan,
            clothes = Data.clothes,
            details = Data.details,
        };

    /// <summary>What rooms know of the player: the card as it was at the last edge login. They miss most later changes until the next.</summary>
    public TPlayer AtEdge
    {
        get => field ?? throw new InvalidOperationException($"{Name} has not signed in on the edge server.");
        private set;
    }

    /// <summary>The bag at that same moment, from which matches take traits and stats.</summary>
    public IReadOnlyList<TItem> BagAtEdge { get; private set; } = [];

    public Session? World { get; private set; }
    public Session? Edge { get; private set; }

    /// <summary>Where the client shows this account's bag. In a player-made game it has another one, until it signs in here again.</summary>
    private Session? Home => World?.Game == null ? World : null;

    /// <summary>The newest one that the player has not been asked about.</summary>
    public GotClanInvite? ClanInvitation { get; set; }

    /// <inheritdoc cref="ClanInvitation"/>
    public GotInvite? RoomInvitation { get; set; }

    /// <summary>Who has asked the player into a room and may hear that nothing comes of it.</summary>
    public HashSet<long> Inviters { get; } = [];

    /// <summary>In which the server writes to this player: "Korean", "Japanese", "English".</summary>
    public string Language { get; set; } = "";

    /// <summary>
    /// The mode that comes after the one just won. Who plays on from the result gets there; in the lobby players choose for themselves.
    /// </summary>
    public int NextStage { get; set; }

    /// <summary>Takes over a connection. An older one of the same kind is told that somebody else signed in, and closed.</summary>
    public void Join(Session session)
    {
        const int signedInElsewhere = 1;
        var older = session.Kind == ServerKind.World ? World : Edge;
        if (older != null && older != session)
        {
            older.Send(new Disconnected { reason = signedInElsewhere });
            older.Close();
        }
        if (session.IsSignedIn)
            session.Player.Leave(session);
        session.Player = this;
        if (session.Kind == ServerKind.World)
            World = session;
        else
            Edge = session;
        Public.online = World != null;
    }

    public void ShowToEdge()
    {
        AtEdge = networkSerializer.Decode<TPlayer>(networkSerializer.Encode(Card));
        BagAtEdge = networkSerializer.Decode<TPlayerPrivateBag>(networkSerializer.Encode(Data.privateBag!)).items;
    }

    /// <summary>After a change for which no client signs in there again.</summary>
    public void ShowToEdgeAgain()
    {
        if (Edge != null)
            ShowToEdge();
    }

    public void Leave(Session session)
    {
        if (World == session)
            World = null;
        if (Edge == session)
            Edge = null;
        Public.online = World != null;
    }

    public long Balance(CurrencyType currency) =>
        currency switch
        {
            CurrencyType.GOLD => Data.@private!.gameMoney,
            CurrencyType.TRAIT_POINT => Data.@private!.traitMoney,
            _ => record.currencies.Find(entry => entry.type == (int)currency)?.amount ?? 0,
        };

    /// <summary>How often a price was taken since the server runs, in money or in things.</summary>
    public int Payments { get; private set; }

    /// <summary>Changes a balance; false, and no change, when there is not enough.</summary>
    public bool Pay(CurrencyType currency, long amount)
    {
        var left = checked(Balance(currency) - amount);
        if (left < 0)
            return false;
        if (amount > 0)
            Payments++;
        if (currency is CurrencyType.GOLD or CurrencyType.TRAIT_POINT)
        {
            if (currency == CurrencyType.GOLD)
                Data.@private!.gameMoney = left;
            else
                Data.@private!.traitMoney = (int)left;
            Changed();
            return true;
        }
        var entry = record.currencies.Find(entry => entry.type == (int)currency);
        if (entry == null)
            record.currencies.Add(entry = new TCurrency { type = (int)currency });
        entry.amount = left;
        World?.Send(new CurrencyNotify { currency = entry });
        if (currency == CurrencyType.RED_SOUL && amount > 0)
            PremiumService.Count(this, amount);
        return true;
    }

    public void Earn(CurrencyType currency, long amount) => Pay(currency, -amount);

    /// <summary>An entry of the bag by its own number.</summary>
    public TItem? Find(long itemID) => Bag.Find(item => item.id == itemID);

    /// <summary>The same if there is anything left of it. A weapon stays when all its spare copies are used up.</summary>
    public TItem? FindOwned(long itemID) => Find(itemID) is { } item && (item.count > 0 || Weapon.Find(item.dataID) != null) ? item : null;

    /// <summary>It is not only lent.</summary>
    public bool HasForGood(int dataID) => Bag.Exists(item => item.dataID == dataID && item is { count: > 0, untilAt: 0 });

    /// <summary>Gives things or money, whatever that row of the item table stands for, and says what came of it.</summary>
    public List<TItem> Grant(int dataID, int count)
    {
        var id = 0L;
        if (dataID == ItemIDs.TRAIT_MONEY) // a price in trait points, but a reward in experience
            Learn(count);
        else if (Currencies.TryGetValue(dataID, out var currency))
            Earn(currency, count);
        else if (Item.Find(dataID)?.IsSingle == true)
            return [.. Enumerable.Range(0, count).Select(_ => Give(dataID, 1))];
        else
            id = Give(dataID, count).id;

        // What was added, not the stack that it went onto.
        return
        [
            new TItem
            {
                id = id,
                dataID = dataID,
                count = count,
            },
        ];
    }

    /// <summary>Gains experience. A full bar is a new level, which brings a trait point and asks for more than the last.</summary>
    public void Learn(int experience)
    {
        var account = Data.@private!;
        account.exp += experience;
        while (account.maxEXP > 0 && account.exp >= account.maxEXP)
        {
            account.exp -= account.maxEXP;
            Public.level++;
            if (Tuning.Get("EXPs", Public.level - 1) is >= 1 and var needed) // beyond the table every level takes as much as the last
                account.maxEXP = (int)needed;
            account.traitMoney++;
            ShowToEdgeAgain(); // who plays on from the result signs in nowhere before the next room
        }
        Changed();
    }

    /// <summary>
    /// Puts items into the bag: onto those of the same kind, or as a new entry. What has a level of its own is always a new one.
    /// </summary>
    public TItem Give(int dataID, int count)
    {
        var isSingle = Item.Find(dataID)?.IsSingle == true;
        var canExpire = dataID != ItemIDs.STAMINA; // its untilAt is the time of the next point
        var item = (isSingle ? null : Bag.Find(item => item.dataID == dataID && (item.untilAt == 0 || !canExpire))) ?? Add(dataID);
        item.count = checked(item.count + count);
        Changed(item);
        return item;
    }

    /// <summary>What was lent since the server runs, by its number in the bag.</summary>
    public HashSet<long> Lent { get; } = [];

    /// <summary>
    /// Lends an item until then. What is lent already stays longer. One that has gone makes room for it, since clients look at the first of a
    /// kind.
    /// </summary>
    public TItem Lend(int dataID, uint seconds, double now)
    {
        var isSingle = Item.Find(dataID)?.IsSingle == true;
        var item = Bag.Find(item => item.dataID == dataID && item.count > 0 && item.untilAt > now);
        if (item == null)
        {
            var gone = isSingle ? Bag.FindIndex(item => item.dataID == dataID && item.untilAt > 0) : -1;
            item = gone < 0 ? Add(dataID) : Bag[gone] = Create(Bag[gone].id, dataID);
            item.untilAt = (uint)now;
        }
        item.untilAt += seconds;
        item.count = 1;
        item.locked = isSingle; // or it could be sold, or used up for another
        Lent.Add(item.id);
        Changed(item);
        return item;
    }

    /// <summary>How much more the player's things with that tag bring, as a share.</summary>
    public float BonusOf(string tag, double now) =>
        Bag.Where(item => item.count > 0 && item.IsAliveAt(now))
            .Select(static item => Item.Find(item.dataID))
            .Where(row => row?.IsTagged(tag) == true)
            .Sum(static row => row!.Bonus);

    /// <summary>An entry of the bag that only counts something. There is one of each.</summary>
    public TItem Counter(int dataID) => Bag.Find(item => item.dataID == dataID) ?? Add(dataID);

    /// <summary>Uses so many of a kind; false, and no change, when there are fewer.</summary>
    public bool Use(int dataID, int count)
    {
        if (Bag.Find(item => item.dataID == dataID && item.count >= count) is not { } item)
            return false;
        Payments++;
        item.count -= count;
        Changed(item);
        return true;
    }

    /// <summary>Uses so many of each kind; false, and no change, when anything is missing.</summary>
    public bool UseAll(IEnumerable<(int DataID, int Count)> things)
    {
        var needed = things.Where(static thing => thing.Count > 0).ToArray();
        if (!Array.TrueForAll(needed, thing => Bag.Exists(item => item.dataID == thing.DataID && item.count >= thing.Count)))
            return false;
        foreach (var (dataID, count) in needed)
            Use(dataID, count);
        return true;
    }

    /// <summary>Uses an entry of the bag up. It stays there, empty, so that its number is never given again.</summary>
    public void Take(TItem item)
    {
        item.count = 0;
        Changed(item);
    }

    /// <summary>Uses several up, and tells of all at once: a client draws its screens anew for each message.</summary>
    public void Take(IEnumerable<TItem> items)
    {
        foreach (var item in items)
            item.count = 0;
        Changed();
    }

    /// <summary>An item of the bag has new values.</summary>
    public void Changed(TItem item) => Home?.Send(new CashItemUpdated { titem = item });

    /// <summary>
    /// Sends again what ended in that time, such as a craft or a rent, so that open screens and the lobby's dots follow.
    /// </summary>
    public void TellEnded(double since, double until)
    {
        foreach (var item in Bag)
            if (item.untilAt > since && item.untilAt <= until)
                Changed(item);
    }

    /// <summary>More than the bag has changed, such as what the player wears.</summary>
    public void Changed() => Home?.Send(new PlayerUpdated { player = Data });

    /// <summary>Puts one more thing into the bag, with an entry of its own. Nobody is told.</summary>
    public TItem Add(int dataID)
    {
        var item = Create(Bag.Count == 0 ? 1 : Bag.Max(item => item.id) + 1, dataID);
        Bag.Add(item);
        return item;
    }

    private static TItem Create(long id, int dataID)
    {
        var row = Item.Find(dataID);
        return new TItem
        {
            id = id,
            dataID = dataID,
            level = row?.InitLevel ?? 0,
            stone_statDataId = row?.Kind == ItemKind.STONE_AVATAR ? row.BaseStats : 0,
        };
    }
}
