using System.Diagnostics.CodeAnalysis;
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Upgrades of items and characters: by feeding items, by tickets, for gold, and by combining three.</summary>
internal static class LevelUps
{
    private const int CopiesToCombine = 3;
    private const int HighestPromoted = 1;

    private static readonly Refusal NoCopies = new(StatusCode.NOT_ENOUGH_WEAPON_ITEM, "Server_LevelUps_NoCopies");
    private static readonly Refusal NothingChosen = new(StatusCode.FAILED, "Server_LevelUps_NothingChosen");
    private static readonly Refusal NoSlot = new(StatusCode.FAILED, "Server_LevelUps_NoSlot");
    private static readonly Refusal FullyGrown = new(StatusCode.FAILED, "Server_LevelUps_FullyGrown");

    /// <summary>
    /// A better weapon costs copies of itself and sometimes a tool; players who lack them pay story points. The request does not say which,
    /// so the question that players answer before it tells them this rule.
    /// </summary>
    public static Refusal? Improve(Player player, TItem item)
    {
        if (Weapon.Find(item.dataID) is not { } weapon)
            return Upgrades.NotPossible;
        if (item.level >= Item.Find(item.dataID)!.MaxLevel)
            return FullyGrown;
        var points = (long)Tuning.Get("Weapon_Upgrade_Price", item.level - 1);
        var isPaid =
            player.UseAll([(item.dataID, weapon.CopiesAt(item.level)), weapon.ToolAt(item.level)])
            || points > 0 && player.Pay(CurrencyType.STORY_POINT, points);
        if (!isPaid)
            return NoCopies;
        item.level++;
        return null;
    }

    /// <summary>Gives an item the experience of others, for gold.</summary>
    public static Refusal? Feed(Player player, TItem item, List<long> ids)
    {
        var row = Item.Find(item.dataID)!;
        var food = ids.Distinct().Select(player.Find).ToArray();
        if (item.level >= row.MaxLevel)
            return FullyGrown;
        if (food.Length == 0)
            return NothingChosen;
        if (!Array.TrueForAll(food, other => other != item && IsFood(player, row, other)))
            return Upgrades.NotPossible;

        var isCostume = row.Kind == ItemKind.AVATAR;
        var family = isCostume ? "Avatar" : "Accessory";
        var experience = food.Sum(other => Entry($"{family}EXPs_Grade_{Item.Find(other!.dataID)!.Grade}", other.level));
        var goldEach = (long)Tuning.Get(isCostume ? "Avatar_Enhance_Gold_PerExp" : "Equipment_Enhance_Gold_PerExp", 0);
        if (!player.Pay(CurrencyType.GOLD, experience * goldEach))
            return Refusal.NoGold;

        player.Take(food!);
        Grow(item, experience, row.MaxLevel, $"{family}UpgradeEXPs_Grade_{row.Grade}");
        return null;
    }

    /// <summary>
    /// Fills the first empty slot that the item's level has opened; when there is none, all are drawn anew. The first is then another one, so
    /// that no ticket is spent on what was there before.
    /// </summary>
    public static Refusal? DrawOptions(Player player, TItem item)
    {
        var row = Item.Find(item.dataID)!;
        var list = row.Kind == ItemKind.AVATAR ? $"AvatarAddOptionLevel_Grade_{row.Grade}" : "AccessoryAddOptionLevel";
        var places = Enumerable.Range(0, Tuning.Count(list)).Count(place => item.level >= Tuning.Get(list, place));
        var stats = (Item.Find(row.Options)?.Stats ?? []).Where(stat => row.Kind == ItemKind.AVATAR || stat.Level == item.level).ToArray();
        if (places == 0)
            return NoSlot;
        if (stats.Length == 0)
            return Upgrades.NotPossible;
        if (!player.Use(ItemIDs.SCROLL_OPTION, 1))
            return Upgrades.NoTicket;
        if (item.options.Count < places)
        {
            item.options.Add(Draw(stats));
            return null;
        }
        var first = item.options[0];
        item.options.Clear();
        item.options.Add(Draw([.. stats.Where(stat => stat.Value != first.value || stat.Name != $"{(StatKind)first.statID}")]));
        while (item.options.Count < places)
            item.options.Add(Draw(stats));
        return null;
    }

    /// <summary>
    /// What its wearer can do in a match besides throwing. All jobs are equally likely, also the present one: players read that beforehand.
    /// </summary>
    public static Refusal? ChangeJob(Player player, TItem costume)
    {
        if (Item.Find(costume.dataID)?.Kind != ItemKind.AVATAR)
            return Upgrades.NotPossible;
        if (!player.Use(ItemIDs.SCROLL_OPTION, 1))
            return Upgrades.NoTicket;
        costume.avatar_weapon = (uint)Tuning.Get("Avatar_Jobs", ServerRandom.Current.Next(Tuning.Count("Avatar_Jobs")));
        return null;
    }

    /// <summary>One more level while the costume is worn. It is kept as an item of its own.</summary>
    public static Refusal? Practise(Player player, TItem costume)
    {
        var row = Item.Find(costume.dataID)!;
        var character = row.Parent == 0 ? row : Item.Find(row.Parent)!;
        if (Item.Find(character.CharacterLevel) is not { } levels)
            return Upgrades.NotPossible;
        var owned = player.Bag.Find(item => item.dataID == levels.ID);
        var level = owned?.level ?? 1;
        if (level >= levels.MaxLevel)
            return FullyGrown;
        if (!player.Pay(CurrencyType.GOLD, (long)Tuning.Get("Character_LevelUp", level - 1)))
            return Refusal.NoGold;
        owned ??= player.Give(levels.ID, 1);
        owned.level = level + 1;
        player.Changed(owned);
        return null;
    }

    /// <summary>Three grown copies become one thing of the same kind and the next grade.</summary>
    public static Refusal? Promote(Player player, List<long> ids, List<TItem> made)
    {
        var copies = ids.Distinct().Select(player.Find).ToArray();
        if (
            copies.Length != CopiesToCombine
            || copies[0] is not { } first
            || Item.Find(first.dataID) is not { Grade: <= HighestPromoted, MaxLevel: > 0 } row
            || !Array.TrueForAll(copies, copy => IsSpare(player, copy) && copy.dataID == first.dataID && copy.level >= row.MaxLevel)
        )
            return Upgrades.NotPossible;
        var better = Item.Rows.Where(other => other.Kind == row.Kind && other.Grade == row.Grade + 1 && other.IsForSale).ToArray();
        if (better.Length == 0)
            return Upgrades.NotPossible;
        if (!player.Pay(CurrencyType.GOLD, (long)Tuning.Get("PromotionGoldCost", row.Grade)))
            return Refusal.NoGold;
        player.Take(copies!);
        made.AddRange(player.Grant(ServerRandom.Pick(better).ID, 1));
        return null;
    }

    /// <summary>A full bar is a level. What is too much for the last one is lost.</summary>
    private static void Grow(TItem item, int experience, int maxLevel, string needs)
    {
        item.exp += experience;
        while (item.level < maxLevel && Entry(needs, item.level) is > 0 and var needed && item.exp >= needed)
        {
            item.exp -= needed;
            item.level++;
        }
        if (item.level >= maxLevel)
            item.exp = 0;
    }

    private static bool IsFood(Player player, Item eater, TItem? other) =>
        IsSpare(player, other) && Item.Find(other.dataID) is { } row && (eater.IsGear ? row.IsGear : row.Kind == eater.Kind);

    private static bool IsSpare(Player player, [NotNullWhen(true)] TItem? item) =>
        item is { count: > 0, locked: false } && !Wardrobe.IsWorn(player, item);

    /// <summary>Lists begin with the first level; what has none yet counts as that.</summary>
    private static int Entry(string list, int level) => (int)Tuning.Get(list, Math.Max(0, level - 1));

    private static TItemOption Draw(Item.Stat[] stats)
    {
        var left = ServerRandom.Current.NextSingle() * stats.Sum(static stat => stat.Percent);
        var drawn = stats.FirstOrDefault(stat => (left -= stat.Percent) < 0) ?? stats[^1];
        return new TItemOption { statID = (uint)Enum.Parse<StatKind>(drawn.Name), value = drawn.Value };
    }
}
