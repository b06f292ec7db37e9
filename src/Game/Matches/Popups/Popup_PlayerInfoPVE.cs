namespace Hubbub.Game.Matches;

/// <summary>How strong the player is right now in PvE: what he owns and wears, and what he has chosen on the way.</summary>
[PopupFolder("InGame")]
public sealed class Popup_PlayerInfoPVE : UIPopup_Base
{
    // What everybody has, in percent
    private const float CriticalChance = 10,
        CriticalDamage = 150;

    private const float SecondsBetweenLooks = 0.5f;

    public OptionUI prefab = null!;

    private readonly MyPlayerPVEItemStat _worn = new();
    private OptionLines? _lines;

    public override void Initialize()
    {
        base.Initialize();
        _worn.Init();
        Run(KeepUp());
    }

    public override void Refresh()
    {
        (_lines ??= new OptionLines(prefab)).Clear();
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        Add(ZimoStatType.ATTACK, $"{Attack(unit):#,##0}");
        Add(ZimoStatType.HP, $"{unit.tunit.maxHP:#,##0}");
        var critical = unit.GetBuffLevel(Tag.PVE_CRITICAL_UP, BuffIDs.PVE_CRITICAL_UP);
        Add(ZimoStatType.CRIT_PROB_PERCENT, CriticalChance + Worn(ZimoStatType.CRIT_PROB_PERCENT) + 5 * critical);
        Add(ZimoStatType.ADD_CRIT_AMOUNT_PERCENT, CriticalDamage + Worn(ZimoStatType.ADD_CRIT_AMOUNT_PERCENT) + 10 * critical);
        Add(ZimoStatType.ADD_MOVE_SPEED_PERCENT, MathF.Round(unit.GetMoveSpeed()));
        Add(ZimoStatType.DEC_ATTACK_COOL_PERCENT, MathF.Round(unit.GetFireSpeed()));
        Add(
            ZimoStatType.EVASION,
            Trait(ItemIDs.PVE_EVASION) + Worn(ZimoStatType.EVASION) + 5 * unit.GetBuffLevel(Tag.PVE_EVASION, BuffIDs.PVE_EVASION)
        );
        Add(ZimoStatType.HP_REGEN, Trait(ItemIDs.PVE_HPREGEN) + 10 * unit.GetBuffLevel(Tag.PVE_HPREGEN_UP, BuffIDs.PVE_HPREGEN_UP));
        Add(
            ZimoStatType.DEC_SKILL_COOL_PERCENT,
            Trait(ItemIDs.PVE_SKILLCOOLDOWN)
                + Worn(ZimoStatType.DEC_SKILL_COOL_PERCENT)
                + 5 * unit.GetBuffLevel(Tag.PVE_SKILLCOOL_TIME, BuffIDs.PVE_SKILLCOOL_TIME)
        );
        Add(
            ZimoStatType.DEC_CHANGE_COOL_PERCENT,
            Trait(ItemIDs.PVE_CHANGEZOMBIE) + 5 * unit.GetBuffLevel(Tag.PVE_CHANGESKILLCOOL_TIME, BuffIDs.PVE_CHANGESKILLCOOL_TIME)
        );
        Add(ZimoStatType.DAMAGE_REDUCTION, Worn(ZimoStatType.DAMAGE_REDUCTION));
    }

    /// <summary>The match goes on, and with it what helps him.</summary>
    private IEnumerator<Wait?> KeepUp()
    {
        while (true)
        {
            Refresh();
            yield return Wait.RealSeconds(SecondsBetweenLooks);
        }
    }

    private static float Trait(int itemID) => MyPlayerPVEItemStat.GetTraitValue(itemID);

    private float Worn(ZimoStatType stat) => _worn.GetStats(stat);

    private int Attack(MyPlayerUnit unit)
    {
        var attack = (int)Trait(ItemIDs.PVE_ATTACKUP) + (int)Worn(ZimoStatType.ATTACK);
        attack += (int)(Worn(ZimoStatType.ADD_ATTACK_PERCENT) * attack * 0.01f);
        attack += (int)(unit.GetBuffLevel(Tag.PVE_ATTACK_UP, BuffIDs.PVE_ATTACK_UP) * 0.1f * attack);
        if (!unit.isZombie)
            return attack;
        var grade = MyPlayer.Get()?.@public.zombieAvatar?.GetData()?.grade ?? 0;
        return (int)(attack * (ResourcePVEPlayerData.Get()?.playerZombieDatas.attacks.values.GetSafe(grade, 1) ?? 1));
    }

    private void Add(ZimoStatType stat, float percent) => Add(stat, $"{percent:0.##}%");

    private void Add(ZimoStatType stat, string value) => _lines!.Add().Show(stat, value);
}
