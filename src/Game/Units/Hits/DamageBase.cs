namespace Hubbub.Game.Units;

/// <summary>Something that hurts on behalf of a unit and its weapon.</summary>
public abstract class DamageBase : Unit
{
    /// <summary>Without one, hits are heard and seen but not reported.</summary>
    [RuntimeState]
    public MovableUnit? owner { get; set; }

    [RuntimeState]
    public UnitWeapon? weapon { get; set; }
}
