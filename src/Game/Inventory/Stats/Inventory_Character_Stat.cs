using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The player's character: who it is, its level, and how good it is in PvE with all that it wears.</summary>
[Rectangle]
public sealed class Inventory_Character_Stat : Component
{
    // What everybody has, in percent
    private const float Speed = 100,
        CriticalChance = 10,
        CriticalDamage = 150;

    public Text txt_character_name = null!;
    public Text txt_character_level = null!;
    public OptionUI prefab = null!;

    private readonly MyPlayerPVEItemStat _worn = new();
    private OptionLines? _lines;

    public void Init()
    {
        _worn.Init();
        ShowCharacter();
        (_lines ??= new OptionLines(prefab)).Clear();
        Add(ZimoStatType.ATTACK, $"{Total(ItemIDs.PVE_ATTACKUP, ZimoStatType.ATTACK, ZimoStatType.ADD_ATTACK_PERCENT):#,##0}");
        Add(ZimoStatType.HP, $"{Total(ItemIDs.PVE_HPUP, ZimoStatType.HP, ZimoStatType.ADD_HP_PERCENT):#,##0}");
        var speed =
            Speed + Trait(ItemIDs.PVE_MOVESPEED) + Worn(ZimoStatType.ADD_MOVE_SPEED_PERCENT) - Worn(ZimoStatType.DEC_MOVE_SPEED_PERCENT);
        Add(ZimoStatType.ADD_MOVE_SPEED_PERCENT, $"{speed:0.##}%");
        Add(ZimoStatType.CRIT_PROB_PERCENT, $"{CriticalChance + Worn(ZimoStatType.CRIT_PROB_PERCENT):0.##}%");
        Add(ZimoStatType.ADD_CRIT_AMOUNT_PERCENT, $"{CriticalDamage + Worn(ZimoStatType.ADD_CRIT_AMOUNT_PERCENT):0.##}%");
        Add(ZimoStatType.EVASION, $"{Trait(ItemIDs.PVE_EVASION) + Worn(ZimoStatType.EVASION):0.##}%");

        AddBonus(ZimoStatType.DEC_ATTACK_COOL_PERCENT, Trait(ItemIDs.PVE_ATTACKSPEED) + _worn.GetAttackCoolPercent());
        AddBonus(ZimoStatType.DEC_SKILL_COOL_PERCENT, Trait(ItemIDs.PVE_SKILLCOOLDOWN) + _worn.GetDECSkillCoolDown());
        AddBonus(ZimoStatType.DAMAGE_REDUCTION, Worn(ZimoStatType.DAMAGE_REDUCTION));
        AddBonus(ZimoStatType.HP_REGEN, Trait(ItemIDs.PVE_HPREGEN));
        AddBonus(ZimoStatType.ENCHANT, Trait(ItemIDs.PVE_ENCHANT));
        AddBonus(ZimoStatType.DEC_CHANGE_COOL_PERCENT, Trait(ItemIDs.PVE_CHANGEZOMBIE));
        AddBonus(ZimoStatType.GOLD_GETLUP, Trait(ItemIDs.PVE_GETGOLD));
    }

    private static float Trait(int itemID) => MyPlayerPVEItemStat.GetTraitValue(itemID);

    private float Worn(ZimoStatType stat) => _worn.GetStats(stat);

    /// <summary>The strength and what is worn, and then the share that comes on top of both.</summary>
    private int Total(int trait, ZimoStatType flat, ZimoStatType percent)
    {
        var sum = (int)Trait(trait) + (int)Worn(flat);
        return sum + (int)(Worn(percent) * sum * 0.01f);
    }

    private void ShowCharacter()
    {
        if (MyPlayer.Get() is not { } player || player.tplayer.clothes?.avatar is not { } avatar || avatar.GetData() is not { } costume)
            return;
        var character = costume.parentID == 0 ? costume : ResourceItem.Get(costume.parentID);
        var level = player.GetItemByDataID(character?.characterLevelOptionListID ?? 0, checkUntilAt: false, checkCount: false)?.level ?? 1;
        txt_character_name.Text = avatar.level > 0 ? $"{costume.name} +{avatar.level}" : costume.name;
        txt_character_level.Text = LocalizerUtility.L("LV", level);
    }

    private void Add(ZimoStatType stat, string value) => _lines!.Add().Show(stat, value);

    /// <summary>Only what the player has learned or wears.</summary>
    private void AddBonus(ZimoStatType stat, float value)
    {
        if (value != 0)
            _lines!.Add().Show(stat, value);
    }
}
