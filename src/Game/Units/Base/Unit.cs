namespace Hubbub.Game.Units;

/// <summary>Whatever stands in a field and has a record on the server.</summary>
public abstract class Unit : Component
{
    /// <summary>The record as the server last sent it. What a newer one leaves out stays as it was.</summary>
    [RuntimeState]
    public TUnit tunit
    {
        get;
        protected set
        {
            value.KeepPartsOf(field);
            field = value;
        }
    } = new();

    /// <summary>The row of its kind; an empty one until the first record.</summary>
    [RuntimeState]
    public ResourceUnit resUnit { get; protected set; } = new();

    /// <summary>Off while a level loads and after a match: the unit stands still and is in nobody's way.</summary>
    [RuntimeState]
    public bool moveEnabled { get; set; } = true;

    public int type => tunit.type;

    /// <summary>Allies share a team. A unit without one is its only ally.</summary>
    public bool IsAllyWith(Unit? target) => target != null && tunit.IsAllyOf(target.tunit);

    /// <param name="fixPosition">Puts the unit where the record says; otherwise its moves decide.</param>
    public virtual void HandleTUnit(TUnit tunit, bool fixPosition) => this.tunit = tunit;

    /// <summary>The message is used again afterwards: keep its numbers, not it.</summary>
    public virtual void HandleUnitMove(UnitMove move) { }

    public virtual void HandleComponentMessage(UnitComponentMessage message) { }
}
