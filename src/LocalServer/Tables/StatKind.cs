namespace Hubbub.LocalServer.Tables;

/// <summary>The stats that item options raise, by the names in the tables and the numbers on the wire.</summary>
internal enum StatKind
{
    ATTACK = 0,
    HP = 6,
    CRIT_PROB_PERCENT = 12,
    DEC_ATTACK_COOL_PERCENT,
    DEC_SKILL_COOL_PERCENT,
    ADD_MOVE_SPEED_PERCENT,
    STONE_BIGGER_PERCENT = 17,
    ATTACK_DISTANCE_PERCENT,
    ADD_SKILL_DAMAGE_PERCENT = 26,
    ADD_ATTACK_PERCENT,
    ADD_HP_PERCENT,
    ADD_CRIT_AMOUNT_PERCENT,
    HP_REGEN,
    EVASION,
    ENCHANT,
    DEC_CHANGE_COOL_PERCENT,
    GOLD_GETLUP,
    DAMAGE_REDUCTION = 37,
}
