/*
 * Holds what a PvE player starts from, as a tree of small objects built in one go from a single
 * XML row. Get fetches the row with ID 0, and the property initializers hand each section of the
 * row to the nested type that parses it. Section guards the single sections, so a row that lacks
 * one fails with an exception while loading instead of leaving a null behind.
 */
namespace Hubbub.Game.Data;

/// <summary>What players bring into the PvE modes. The table has one row.</summary>
public sealed class ResourcePVEPlayerData(TXMLElement e) : ResourceBase(e.GetAttributeInt("ID"), e)
{
    /// <summary>
    /// The row is found only under ID 0. The result can be null, so callers have to check it.
    /// </summary>
    public static ResourcePVEPlayerData? Get() => ResourceManager.Get().GetPVEPlayerDataByID(0);

    public override string GetCategory() => "PVEPlayerData";

    /// <summary>
    /// Initializers run in the order written and before the base constructor, so a row that lacks
    /// several sections reports the first one missing in this order.
    /// </summary>
    public PlayerZombieData playerZombieDatas { get; } = new(Section(e, "PlayerZombieData"));
    public PlayerTraitGold playerTraitGolds { get; } = new(Section(e, "PlayerTraitGold"));
    public PlayerBuffList playerBuffLists { get; } = new(Section(e, "PlayerBuffList"));
    /// <summary>
    /// Each PlayerTraitList element becomes a list of its own. These don't pass through Section, so
    /// its exception does not cover them.
    /// </summary>
    public IReadOnlyList<PlayerTraitList> playerTraitLists { get; } = e.ReadChildren("PlayerTraitList", list => new PlayerTraitList(list));
    public PlayerActiveBuffList playerActiveBuffs { get; } = new(Section(e, "PlayerActiveBuff"));

    /// <summary>
    /// Static because property initializers cannot call instance methods; the nested types can use
    /// it too, though it is private.
    /// </summary>
    private static TXMLElement Section(TXMLElement e, string name) => e.GetChild(name) ?? throw new FormatException($"{name} is missing");

    /// <summary>What each of the costumes' grades multiplies while its wearer is a zombie.</summary>
    public sealed class PlayerZombieData(TXMLElement e)
    {
        public PlayerZombieInfo attacks { get; } = new(Section(e, "Attack"));
        public PlayerZombieInfo attackSpeeds { get; } = new(Section(e, "AttackSpeed"));
        public PlayerZombieInfo hpUps { get; } = new(Section(e, "HpUp"));
        public PlayerZombieInfo moveSpeeds { get; } = new(Section(e, "MoveSpeed"));
    }

    public sealed class PlayerZombieInfo(TXMLElement e)
    {
        public IReadOnlyList<float> values { get; } = e.ReadChildren("Value", value => DataNumbers.Float(value.text));
    }

    /// <summary>What the next trait costs, by the number that the player has.</summary>
    public sealed class PlayerTraitGold(TXMLElement e)
    {
        public IReadOnlyList<int> gold { get; } = e.ReadChildren("Gold", price => DataNumbers.Int(price.text));
    }

    /// <summary>Buffs that may be offered after a stage.</summary>
    public sealed class PlayerBuffList(TXMLElement e)
    {
        [RefersTo("Buffs")]
        public IReadOnlyList<int> datas { get; } = e.ReadChildren("Buff", buff => buff.GetAttributeInt("ID"));
    }

    /// <summary>Traits of which the roulette gives one.</summary>
    public sealed class PlayerTraitList(TXMLElement e)
    {
        [RefersTo("Items")]
        public IReadOnlyList<int> datas { get; } = e.ReadChildren("Trait", trait => trait.GetAttributeInt("ID"));
    }

    /// <summary>The chances of buffs, by their ids.</summary>
    public sealed class PlayerActiveBuffList
    {
        public PlayerActiveBuffList(TXMLElement e)
        {
            var buffs = new Dictionary<int, PlayerActiveBuff>();
            foreach (var info in e.GetChildren("BuffInfo"))
            {
                var id = info.GetAttributeInt("ID");
                // TryAdd returns false and keeps the first entry when the ID is taken, so two
                // BuffInfo elements with ID 7 stop the load instead of one silently replacing the
                // other.
                if (!buffs.TryAdd(id, new PlayerActiveBuff(info)))
                    throw new FormatException($"BuffInfo {id} is there twice");
            }
            datas = buffs;
        }

        [RefersTo("Buffs")]
        public IReadOnlyDictionary<int, PlayerActiveBuff> datas { get; }
    }

    public sealed class PlayerActiveBuff(TXMLElement e)
    {
        public double prob { get; } = e.GetAttributeDouble("Prob");
    }
}
