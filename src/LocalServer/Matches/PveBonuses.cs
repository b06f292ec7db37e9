using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What makes players strong in PvE: the strengths that they own, and what they choose after each stage. Speed and shots are up
/// to their clients; this is the rest.
/// </summary>
internal sealed class PveBonuses(Match match)
{
    private const int Offers = 3;

    private const int AttackShare = 10,
        CriticalChance = 5,
        HealthShare = 10,
        HealingShare = 1,
        EvasionChance = 5;

    private static readonly Lazy<int[]> All = new(static () =>
        [.. Table.Read("PVEPlayerData").Descendants("Buff").Select(static buff => buff.Number("ID"))]
    );

    private readonly Dictionary<Fighter, int[]> _offers = [];
    private readonly HashSet<Fighter> _hasAskedForOthers = [];
    private float _untilHealing;

    public void Begin()
    {
        _offers.Clear();
        _hasAskedForOthers.Clear();
        foreach (var fighter in match.People)
        {
            fighter.Unit.hp = fighter.Unit.maxHP += (int)Owned(fighter, ItemIDs.PVE_HPUP);
            match.Update(fighter);
        }
    }

    /// <summary>Three to choose from.</summary>
    public int[] Offer(Fighter fighter)
    {
        var ids = All.Value.ToArray();
        ServerRandom.Current.Shuffle(ids);
        return _offers[fighter] = ids[..Offers];
    }

    /// <summary>Another three, once; none without an offer.</summary>
    public int[]? OfferOthers(Fighter fighter) => _offers.ContainsKey(fighter) && _hasAskedForOthers.Add(fighter) ? Offer(fighter) : null;

    /// <summary>One of those that he was offered. What he has already gets better.</summary>
    public void Take(Fighter fighter, int buff)
    {
        if (!_offers.TryGetValue(fighter, out var offered) || !offered.Contains(buff))
            return;
        _offers.Remove(fighter);
        var buffs = (fighter.Unit.buffs ??= new TUnitBuffs()).buffs;
        if (buffs.Find(taken => taken.dataID == buff) is { } known)
            known.level++;
        else
            buffs.Add(new TBuff { dataID = buff });
        if (buff == BuffIDs.PVE_MAXHP_UP)
            fighter.Unit.hp = fighter.Unit.maxHP += fighter.Unit.maxHP * HealthShare / 100;
        match.Update(fighter);
    }

    /// <summary>What a blow does that would do so much.</summary>
    public int Sharpen(Fighter fighter, int damage)
    {
        var sharp =
            (damage + Owned(fighter, ItemIDs.PVE_ATTACKUP) + Armoury.GainOf(fighter.Unit.clothes?.weapon))
            * (1 + Level(fighter, BuffIDs.PVE_ATTACK_UP) * AttackShare / 100f);
        return (int)(Happens(Level(fighter, BuffIDs.PVE_CRITICAL_UP) * CriticalChance) ? 2 * sharp : sharp);
    }

    /// <summary>How many shots one of his attacks can land on the same foe.</summary>
    public static int ShotsOf(Fighter fighter) =>
        (1 + Level(fighter, BuffIDs.PVE_DOUBLESHOT) + 2 * Level(fighter, BuffIDs.PVE_OBLIQUESHOT))
        * (1 + Level(fighter, BuffIDs.PVE_MULTISHOT));

    public bool Dodges(Fighter fighter) =>
        Happens(Owned(fighter, ItemIDs.PVE_EVASION) + Level(fighter, BuffIDs.PVE_EVASION) * EvasionChance);

    public int Enrich(Fighter fighter, int gold) => (int)(gold * (1 + Owned(fighter, ItemIDs.PVE_GETGOLD) / 100));

    /// <summary>Once a second.</summary>
    public void Heal(float seconds)
    {
        _untilHealing -= seconds;
        if (_untilHealing > 0)
            return;
        _untilHealing = 1;
        foreach (var fighter in match.People.Where(static fighter => !fighter.Unit.dead && fighter.Unit.hp < fighter.Unit.maxHP))
        {
            var health =
                (int)Owned(fighter, ItemIDs.PVE_HPREGEN) + Level(fighter, BuffIDs.PVE_HPREGEN_UP) * fighter.Unit.maxHP * HealingShare / 100;
            if (health == 0)
                continue;
            fighter.Unit.hp = Math.Min(fighter.Unit.maxHP, fighter.Unit.hp + health);
            match.Update(fighter);
        }
    }

    private static bool Happens(float percent) => ServerRandom.Current.NextSingle() * 100 < percent;

    private static float Owned(Fighter fighter, int strength) =>
        fighter.Owner?.Bag.Find(item => item.dataID == strength) is { level: > 0 and var level }
            ? Item.Find(strength)!.Stats[level - 1].Value
            : 0;

    private static int Level(Fighter fighter, int buff) =>
        fighter.Unit.buffs?.buffs.Find(taken => taken.dataID == buff) is { } taken ? taken.level + 1 : 0;
}
