namespace Hubbub.Game.Data;

/// <summary>What players bring into the modes in PvE. The table has one row.</summary>
public sealed class ResourcePVEPlayerData : ResourceBase
{
    public static ResourcePVEPlayerData? Get() => ResourceManager.Get().GetPVEPlayerDataByID(0);

    public override string GetCategory() => "PVEPlayerData";

    [Element("PlayerZombieData")]
    public PlayerZombieData playerZombieDatas { get; init; } = new();

    [Element("PlayerTraitGold")]
    public PlayerTraitGold playerTraitGolds { get; init; } = new();

    [Element("PlayerBuffList/Buff"), RefersTo("Buffs")]
    public IReadOnlyList<int> playerBuffLists { get; init; } = [];

    [Element("PlayerTraitList")]
    public IReadOnlyList<PlayerTraitList> playerTraitLists { get; init; } = [];

    [Element("PlayerActiveBuff/BuffInfo")]
    public IReadOnlyList<PlayerActiveBuff> playerActiveBuffs { get; init; } = [];

    /// <summary>What each of the costumes' grades multiplies while its wearer is a zombie.</summary>
    public sealed record PlayerZombieData
    {
        [Element("Attack")]
        public PlayerZombieInfo attacks { get; init; } = new();

        [Element("AttackSpeed")]
        public PlayerZombieInfo attackSpeeds { get; init; } = new();

        [Element("HpUp")]
        public PlayerZombieInfo hpUps { get; init; } = new();

        [Element("MoveSpeed")]
        public PlayerZombieInfo moveSpeeds { get; init; } = new();
    }

    public sealed record PlayerZombieInfo
    {
        [Element("Value")]
        public IReadOnlyList<float> values { get; init; } = [];
    }

    /// <summary>What the next trait costs, by the number that the player has.</summary>
    public sealed record PlayerTraitGold
    {
        [Element("Gold")]
        public IReadOnlyList<int> gold { get; init; } = [];
    }

    /// <summary>Traits of which the roulette gives one.</summary>
    public sealed record PlayerTraitList
    {
        [Element("Trait"), RefersTo("Items")]
        public IReadOnlyList<int> datas { get; init; } = [];
    }

    public sealed record PlayerActiveBuff
    {
        [RefersTo("Buffs")]
        public int id { get; init; }
        public double prob { get; init; }
    }
}
