namespace Hubbub.Game.Matches;

// What the player has learned for this mode.
public sealed partial class Room
{
    private readonly TraitLine? _traits;

    /// <summary>The trait with that mark, if he wears one that helps what he is now: a person or a zombie.</summary>
    public ResourceItem? GetTraitByTag(Tag tag) =>
        _traits?.Worn.FirstOrDefault(trait =>
            trait.ContainsTag(tag) && trait.ContainsTag(MyPlayerUnit.Get() is { isZombie: true } ? Tag.ZOMBIE : Tag.HUMAN)
        );
}
