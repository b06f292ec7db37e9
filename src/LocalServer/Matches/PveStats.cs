/*
 * Adds up a player's stats once, in the constructor, from the room record and the bag; afterwards
 * they are only read, through the indexer, Attack and Health. Item rows go through Add by name,
 * worn options by number, and both end in _sums. PveBonuses keeps one instance for each fighter,
 * so a later change of gear does not show in it.
 */
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What a player brings into PvE, as the stat sheet adds it up: character, gear, options and the traits of the roulette.</summary>
internal sealed class PveStats
{
    /// <summary>The enchantment adds its value to each of these.</summary>
    private static readonly StatKind[] Enchanted =
    [
        StatKind.ADD_ATTACK_PERCENT,
        StatKind.ADD_HP_PERCENT,
        StatKind.ADD_MOVE_SPEED_PERCENT,
        StatKind.DEC_ATTACK_COOL_PERCENT,
        StatKind.DAMAGE_REDUCTION,
        StatKind.EVASION,
        StatKind.ADD_CRIT_AMOUNT_PERCENT,
        StatKind.CRIT_PROB_PERCENT,
        StatKind.DEC_SKILL_COOL_PERCENT,
        StatKind.ADD_SKILL_DAMAGE_PERCENT,
    ];

    private readonly Dictionary<StatKind, float> _sums = [];

    public PveStats(TPlayer player, IReadOnlyList<TItem> bag)
    {
        var clothes = player.clothes;
        AddCharacter(player.@public?.avatar?.dataID ?? ItemIDs.AVATAR_1, bag);
        if (clothes?.stone_avatar is { } stone)
            AddGear(stone, stone.stone_statDataId);
        if (clothes?.armor is { } armor)
            AddGear(armor, Item.Find(armor.dataID)?.BaseStats ?? 0);
        foreach (var worn in (TItem?[])[clothes?.hat, clothes?.face, clothes?.back, clothes?.trail, clothes?.avatar])
        foreach (var option in worn?.options ?? [])
            Add((StatKind)option.statID, option.value);
        // The list has one row for each level: a trait of level 3 takes the third row alone, and a
        // level beyond the end adds nothing.
        foreach (var trait in bag.Where(static item => item is { dataID: >= ItemIDs.PVE_ATTACKUP and <= ItemIDs.PVE_GETGOLD, level: > 0 }))
            Add(StatsOf(trait.dataID).Skip(trait.level - 1).Take(1));
        // Must come last, when ENCHANT is complete. With a sum of 5, each stat in the list gains
        // 5.
        foreach (var stat in Enchanted)
            Add(stat, this[StatKind.ENCHANT]);
    }

    public float this[StatKind stat] => _sums.GetValueOrDefault(stat);

    public float Attack => this[StatKind.ATTACK] * (1 + this[StatKind.ADD_ATTACK_PERCENT] / 100);
    /// <summary>
    /// Base and bonus are cut off separately: 155.8 HP with 10 percent give 155 + 15 = 170.
    /// </summary>
    public int Health => (int)this[StatKind.HP] + (int)(this[StatKind.ADD_HP_PERCENT] * (int)this[StatKind.HP] * 0.01);

    private static IReadOnlyList<Item.Stat> StatsOf(int row) => Item.Find(row)?.Stats ?? [];

    /// <summary>A character grows with its own level item, and gains a little from those of the others.</summary>
    private void AddCharacter(int costumeID, IReadOnlyList<TItem> bag)
    {
        var costume = Item.Find(costumeID);
        // A costume counts as its parent character. Without base stats, the first avatar stands
        // in.
        var character = costume is { Parent: > 0 } ? Item.Find(costume.Parent) : costume;
        if (character is not { BaseStats: > 0 })
            character = Item.Find(ItemIDs.AVATAR_1)!;
        var level = Math.Max(1, bag.FirstOrDefault(item => item.dataID == character.CharacterLevel)?.level ?? 1);
        Add(StatsOf(character.BaseStats).Where(stat => stat.Level == level));
        // Unlike the base stats, these rows pile up: an item of level 5 gives all rows up to 5.
        // Rows marked IsOwn count only for the character being played.
        foreach (var item in bag)
            if (item.dataID is >= ItemIDs.CHARACTER_LEVEL_OPTION_DOROTHY and <= ItemIDs.CHARACTER_LEVEL_OPTION_CHARLOTTE)
                Add(
                    StatsOf(item.dataID).Where(stat => item.level >= stat.Level && (!stat.IsOwn || item.dataID == character.CharacterLevel))
                );
    }

    private void AddGear(TItem gear, int statList)
    {
        Add(StatsOf(statList).Where(static stat => stat is { Level: 0, Grade: 0 }));
        // Gear that the item table does not know has no grade, so no row matches here.
        Add(StatsOf(statList).Where(stat => stat.Level == gear.level && stat.Grade == Item.Find(gear.dataID)?.Grade));
    }

    private void Add(IEnumerable<Item.Stat> stats)
    {
        // Rows whose name is no StatKind are skipped silently.
        foreach (var stat in stats)
            if (Enum.TryParse<StatKind>(stat.Name, out var kind))
                Add(kind, stat.Value);
    }

    private void Add(StatKind stat, float value) => _sums[stat] = this[stat] + value;
}
