using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Skills that make others slow, dizzy or jammy, or help their user.</summary>
internal sealed class BuffSkills(Match match)
{
    private const int HealthPerTea = 30,
        DamagePerHit = 4;

    /// <summary>How long what was thrown or put down can still meet somebody.</summary>
    private const double SecondsInTheField = 30;

    private readonly Dictionary<(Fighter, int), double> _usedAt = [];

    private Buffs Buffs => match.Things.Buffs;

    /// <summary>The fighter is dizzy, and cannot attack.</summary>
    public bool IsDizzy(Fighter fighter) => Buffs.Has(fighter, BuffRows.Dizzy);

    /// <summary>A player has used a skill. What was thrown or put down is reported when it meets a target.</summary>
    public void Use(Fighter fighter, int skill)
    {
        _usedAt[(fighter, skill)] = match.Now;
        if (BuffSkill.Find(skill) is not { IsOwn: true } buffSkill || fighter.Unit.dead)
            return;
        foreach (var buff in buffSkill.Buffs)
            if (buffSkill.IsToggle && Buffs.Has(fighter, buff))
                Buffs.End(fighter, buff);
            else
                Give(fighter, buff);
        match.Update(fighter);
    }

    /// <summary>A buff skill has hit: it adds its buffs and does no damage.</summary>
    /// <returns>False for a skill that hurts as blows do.</returns>
    public bool Hit(Fighter attacker, Fighter target, UnitAttacked hit)
    {
        if (BuffSkill.Find(hit.dataSkillID) is not { } buffSkill)
            return false;
        if (!_usedAt.TryGetValue((attacker, hit.dataSkillID), out var usedAt) || match.Now - usedAt > SecondsInTheField)
            return true;
        if (!attacker.BuffSkillLimit.TryHit(target, match.Now, Rules.StrikePause, repeats: 1))
            return true;
        foreach (var buff in buffSkill.Buffs)
            Give(target, buff);
        target.Unit.hp = Math.Max(1, target.Unit.hp - DamagePerHit);
        match.Tell(
            new UnitAttacked
            {
                attackerID = attacker.Unit.id,
                targetID = target.Unit.id,
                dataSkillID = hit.dataSkillID,
                damage = DamagePerHit,
                hp = target.Unit.hp,
                showHit = hit.showHit,
            }
        );
        match.Update(target);
        return true;
    }

    /// <summary>A client noticed that a buff of its player takes effect: springs under the soles, at a jump.</summary>
    public void Trigger(Fighter fighter, int buff)
    {
        if (buff == BuffRows.Springs && Buffs.Has(fighter, buff))
            match.Things.Springs.Raise(fighter);
    }

    private void Give(Fighter fighter, int buff)
    {
        if (buff == BuffRows.Tea)
            match.Combat.Heal(fighter, HealthPerTea);
        Buffs.Give(fighter, buff);
    }
}
