using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// The behaviour of a first-person model. The local unit drives it in every view, so it also works while its object is inactive.
/// </summary>
public class FPSItemEquipment : Component
{
    /// <summary>Where the model holds an item that has no model of its own.</summary>
    public Transform? PlacePoint;

    /// <summary>An attack holds the owner's feet still for the item's time.</summary>
    public bool CheckDisableMove = true;

    private readonly List<Visual> _renderers = [];

    /// <summary>The trigger is held.</summary>
    public bool OnFire1 { get; private set; }

    public bool OnFire2 { get; private set; }
    public MovableUnit? owner { get; private set; }

    /// <summary>The weapon that it acts with.</summary>
    public UnitWeapon? unitWeapon { get; private set; }

    /// <summary>The weapon that the unit has equipped.</summary>
    public UnitWeapon? realUnitWeapon { get; private set; }

    public bool isLocalPlayer => owner.OrNull() is { isLocalPlayer: true };

    public virtual void Initialize(MovableUnit? owner, UnitWeapon unitWeapon, UnitWeapon realUnitWeapon)
    {
        this.owner = owner;
        this.unitWeapon = unitWeapon;
        this.realUnitWeapon = realUnitWeapon;
    }

    public virtual void Trigger() => OnFire1 = true;

    public virtual void Trigger2() => OnFire2 = true;

    public virtual void OnTriggerRelease() => OnFire1 = false;

    public virtual void OnTrigger2Release() => OnFire2 = false;

    public virtual void Reload() { }

    public virtual void ReloadComplete() { }

    public virtual void OnAction() { }

    public virtual void EnableMove() { }

    public virtual void OnPause(bool value) { }

    public virtual void DOLateUpdate() { }

    public virtual void Init()
    {
        _renderers.Clear();
        GameObject.CollectComponents(_renderers, includeInactive: true);
    }

    public void Hide(bool visible)
    {
        foreach (var renderer in _renderers)
            renderer.Enabled = visible;
    }
}
