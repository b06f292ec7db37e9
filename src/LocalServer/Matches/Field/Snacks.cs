using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What lies about is good for something: it heals at once, or helps for a while.</summary>
internal sealed class Snacks(Match match, Buffs buffs)
{
    private const int Sandwich = 3301,
        Boots = 3302,
        EggHat = 3303,
        Heals = 40;
    private const int IsFast = 1,
        IsSafe = 9;
    private const float Seconds = 5;

    /// <summary>Uses it up; false when it would be wasted.</summary>
    public bool Use(Fighter fighter, int dataID)
    {
        var unit = fighter.Unit;
        switch (dataID)
        {
            case Sandwich when unit.hp < unit.maxHP:
                match.Heal(fighter, Heals);
                return true;
            case Sandwich when !match.Rules.IsGame && !buffs.Has(fighter, IsFast): // nobody is ever hurt there
            case Boots when !buffs.Has(fighter, IsFast):
                buffs.Give(fighter, IsFast, Seconds);
                break;
            case EggHat when !buffs.Has(fighter, IsSafe):
                Protect(fighter, Seconds);
                break;
            default:
                return false;
        }
        match.Update(fighter);
        return true;
    }

    public void Protect(Fighter fighter, float seconds) => buffs.Give(fighter, IsSafe, seconds);

    /// <summary>Nothing hurts him now.</summary>
    public bool Protects(Fighter fighter) => buffs.Has(fighter, IsSafe);
}
