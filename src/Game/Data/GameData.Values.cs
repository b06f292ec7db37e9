using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

// What screens and rules ask for.
public sealed partial class GameData
{
    public float GetAimDelayTime() => _aimDelayTime;

    // PvE
    public int PVE_BaseAttackSpeed => First("PVE_BaseAttackSpeed", 0);
    public int PVE_BaseMoveSpeed => First("PVE_BaseMoveSpeed", 0);
    public float PVE_AttackCooldownLimit_Human => GetFloatArray("PVE_AttackCooldownLimit_Human")?.GetSafe(0) ?? -1;
    public float PVE_AttackCooldownLimit_Zombie => GetFloatArray("PVE_AttackCooldownLimit_Zombie")?.GetSafe(0) ?? -1;

    public float GetPVE_BaseAttackSpeed() => Math.Max(0, PVE_BaseAttackSpeed / 100f);

    public float GetPVE_BaseMoveSpeed() => Math.Max(0, PVE_BaseMoveSpeed / 1000f);

    /// <summary>The stamina that a match costs.</summary>
    public int GetPVE_Use_StaminaQuantity() => First("PVE_Use_StaminaQuantity", 5);

    // Levels start at 1
    public int GetEXP(int level) => GetIntArray("EXPs").GetSafe(level - 1, 0);

    /// <summary>What it takes to rise from that level. Beyond the table that is as much as at its end.</summary>
    public int GetEXPToRise(int level) => GetEXP(Math.Min(level, GetIntArray("EXPs")?.Length ?? 0));

    public int GetClanEXP(int level) => GetIntArray("ClanEXPs").GetSafe(level - 1, 0);

    /// <summary>What all levels below that one need together.</summary>
    public long GetBaseEXP(int level) => SumBelow("EXPs", level);

    public long GetBaseClanEXP(int level) => SumBelow("ClanEXPs", level);

    // Red souls
    public int GetRedSoulVIPAdditionalBonus(int premiumLevel) => GetIntArray("RedSoul_VIP_Additional_Reward").GetSafe(premiumLevel, 0);

    /// <summary>How much is left of the way to the next premium level; all of it at the last one.</summary>
    public float GetRedSoulVIPNextRemainPercent(int level, float percent)
    {
        var criteria = GetIntArray("RedSoul_VIP_Criteria") ?? [];
        if ((uint)level >= (uint)criteria.Length)
            return 0;
        return level == criteria.Length - 1 ? percent : percent - criteria[level + 1] / 100f;
    }

    public int GetSoulExchangeRedSoulMinAmount() => First("Soul_Exchange_RedSoul_MinAmount", 4000);

    public decimal GetSoulExchangeSuperSoulMinAmount() => First("Soul_Exchange_SuperSoul_MinAmount", 1);

    // Improving and selling
    /// <summary>The item levels at which options open; none for items without options.</summary>
    public int[]? GetItemOpenAddOptionLevelByGrade(ResourceItem? row) =>
        row?.type switch
        {
            ResourceItem.Type.AVATAR => GetIntArray($"AvatarAddOptionLevel_Grade_{row.grade}"),
            ResourceItem.Type.HAT or ResourceItem.Type.FACE or ResourceItem.Type.BACK => GetIntArray("AccessoryAddOptionLevel"),
            _ => null,
        };

    /// <summary>Gold for each point of an item's experience.</summary>
    public int GetItemEnhanceCost(ResourceItem? row) =>
        row?.type switch
        {
            ResourceItem.Type.AVATAR => First("Avatar_Enhance_Gold_PerExp", 0),
            ResourceItem.Type.STONE_AVATAR or >= ResourceItem.Type.ARMOR and <= ResourceItem.Type.BACK => First(
                "Equipment_Enhance_Gold_PerExp",
                0
            ),
            _ => 0,
        };

    public int GetWeaponUpgradePrice(int weaponLevel) => GetIntArray("Weapon_Upgrade_Price").GetSafe(weaponLevel - 1, 0);

    /// <summary>-1 for what cannot be sold.</summary>
    public int GetItemSellingPrice(ResourceItem.Type type, int grade, int level)
    {
        var prices = GetIntArray(
            type switch
            {
                ResourceItem.Type.AVATAR => "Avatar_Selling_Price",
                ResourceItem.Type.ZOMBIE_AVATAR => "Zombie_Avatar_Selling_Price",
                ResourceItem.Type.STONE_AVATAR or >= ResourceItem.Type.ARMOR and <= ResourceItem.Type.BACK => "Gear_Selling_Price",
                _ => "",
            }
        );
        var share = GetFloatArray("Item_Selling_Price_Multiply").GetSafe(level, 0);
        return prices == null || share <= 0 ? -1 : (int)(prices.GetSafe(grade, 0) * share);
    }

    public int GetSellItemMaxCount() => GetIntArray("Sell_Item_Min_Max_Count").GetSafe(1, 50);

    /// <summary>The level of the weapons that a story lends.</summary>
    public int GetStoyMode_WeaponLevel(int modeNumber)
    {
        var pairs = GetIntArray("StoryMode_WeaponLevel") ?? [];
        for (var i = 0; i + 1 < pairs.Length; i += 2)
            if (pairs[i] == modeNumber)
                return pairs[i + 1] == 0 ? 1 : pairs[i + 1];
        return 1;
    }

    // Sizes of the keys on the screen, by the player's choice
    public IReadOnlyList<float> LKeyScale => GetFloatArray("LKey_Scale") ?? [];
    public IReadOnlyList<float> RKeyScale => GetFloatArray("RKey_Scale") ?? [];

    public float GetLKeyScale(int index) => LKeyScale.GetSafe(index, 1);

    public float GetRKeyScale(int index) => RKeyScale.GetSafe(index, 1);

    public Sprite? GetSprite_Path(string path) => Utility.LoadResource<Sprite>(path);

    /// <summary>The fallback is for a list that is missing; an empty one gives 0.</summary>
    private int First(string key, int fallback) => GetIntArray(key)?.GetSafe(0) ?? fallback;

    private long SumBelow(string key, int level) => (GetIntArray(key) ?? []).Take(level - 1).Sum(exp => (long)exp);
}
