/*
 * Rolls whether a target escapes a hit, and gives the buffs that a hit sets off.
 */
namespace Hubbub.LocalServer.Matches;

// What equipped traits make of a hit.
internal sealed partial class Match
{
    /// <summary>
    /// A bonus of 0.2 dodges about one hit in five; without a bonus nothing is drawn.
    /// </summary>
    private static bool Dodges(Fighter target) =>
        target.BonusOf(TraitEffect.TRAIT_PROB_INVINCIBLE) is > 0 and var chance && ServerRandom.Current.NextSingle() < chance;

    private void GiveTraitBuffs(Fighter attacker, Fighter target)
    {
        if (target.Unit.hp == 0)
            return;
        // The attacker's traits, too, put their buffs on the target.
        foreach (
            var trait in target
                .TraitsWith(TraitEffect.TRAIT_ADD_BUFF_WHEN_HIT)
                .Concat(attacker.TraitsWith(TraitEffect.TRAIT_ADD_BUFF_WHEN_HIT_OTHER))
        )
            Things.Buffs.Give(target, trait.BuffID, trait.Value);
    }
}
