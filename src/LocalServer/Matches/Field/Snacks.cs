using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What lies about is good for something: it heals at once, or helps for a while.</summary>
internal sealed class Snacks(Match match)
{
    private const int Sandwich = 3301, Boots = 3302, EggHat = 3303, Heals = 40;
    private const int IsFast = 1, IsSafe = 9;

    private readonly List<Help> _helps = [];

    /// <summary>Uses it up; false when it would be wasted.</summary>
    public bool Use(Fighter fighter, int dataID)
    {
        var unit = fighter.Unit;
        switch (dataID)
        {
            case Sandwich when unit.hp < unit.maxHP: unit.hp = Math.Min(unit.maxHP, unit.hp + Heals); break;
            case Boots when !Has(fighter, IsFast): Give(fighter, IsFast, seconds: 5, speed: 1.35f); break;
            case EggHat when !Has(fighter, IsSafe): Give(fighter, IsSafe, seconds: 5, speed: 1); break;
            default: return false;
        }
        match.Update(fighter);
        return true;
    }

    /// <summary>Nothing hurts him now.</summary>
    public bool Protects(Fighter fighter) => Has(fighter, IsSafe);

    public void Step()
    {
        for (var i = _helps.Count - 1; i >= 0; i--)
            if (match.Now >= _helps[i].Until)
                End(_helps[i]);
    }

    private bool Has(Fighter fighter, int buff) => _helps.Exists(help => help.Fighter == fighter && help.Buff == buff);

    private void Give(Fighter fighter, int buff, float seconds, float speed)
    {
        var help = new Help(fighter, buff, match.Now + seconds, fighter.Unit.dataID, speed);
        _helps.Add(help);
        (fighter.Unit.buffs ??= new TUnitBuffs()).buffs.Add(new TBuff { dataID = buff, untilAt = (uint)help.Until });
        fighter.Unit.moveSpeed = (int)(fighter.Unit.moveSpeed * speed);
    }

    private void End(Help help)
    {
        var unit = help.Fighter.Unit;
        _helps.Remove(help);
        unit.buffs!.buffs.RemoveAll(buff => buff.dataID == help.Buff);
        if (unit.dataID == help.Costume) unit.moveSpeed = (int)Math.Round(unit.moveSpeed / help.Speed); // another one has a speed of his own
        match.Update(help.Fighter);
    }

    private sealed record Help(Fighter Fighter, int Buff, double Until, int Costume, float Speed);
}
