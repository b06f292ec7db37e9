using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What lies about is good for something: it heals at once, or helps for a while.</summary>
internal sealed class Snacks(Match match, Buffs buffs)
{
    private const int HealthPerSandwich = 40;
    private const float SecondsOfHelp = 5;

    /// <summary>Uses a snack up; false when it would be wasted.</summary>
    public bool Use(Fighter fighter, int dataID)
    {
        var unit = fighter.Unit;
        switch (dataID)
        {
            case SnackRows.Sandwich when unit.hp < unit.maxHP:
                match.Combat.Heal(fighter, HealthPerSandwich);
                return true;
            case SnackRows.Sandwich when !match.Rules.Settings.IsGame && !buffs.Has(fighter, BuffRows.Fast): // nobody is ever hurt there
            case SnackRows.Boots when !buffs.Has(fighter, BuffRows.Fast):
                buffs.Give(fighter, BuffRows.Fast, SecondsOfHelp);
                break;
            case SnackRows.EggHat when !buffs.Has(fighter, BuffRows.Safe):
                buffs.MakeInvulnerable(fighter, SecondsOfHelp);
                break;
            default:
                return false;
        }
        match.Update(fighter);
        return true;
    }
}
