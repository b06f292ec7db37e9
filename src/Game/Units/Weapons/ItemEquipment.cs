namespace Hubbub.Game.Units;

/// <summary>The behaviour of a held model as it is seen from outside.</summary>
public class ItemEquipment : Component
{
    public EquipType itemType;

    /// <summary>Where the model holds an item that has no model of its own.</summary>
    public Transform? PlacePoint;

    public MovableUnit? owner { get; private set; }

    /// <summary>The weapon that it acts with.</summary>
    public UnitWeapon? unitWeapon { get; private set; }

    /// <summary>The weapon that the unit has equipped.</summary>
    public UnitWeapon? realUnitWeapon { get; private set; }

    public virtual void Initialize(MovableUnit? owner, UnitWeapon weapon, UnitWeapon realUnitWeapon)
    {
        this.owner = owner;
        unitWeapon = weapon;
        this.realUnitWeapon = realUnitWeapon;
    }

    /// <summary>Called in each frame in which its unit is shooting.</summary>
    public virtual void Action() { }
}

/// <summary>A held model that has sounds of its own.</summary>
public abstract class SoundingItemEquipment : ItemEquipment
{
    public string SoundFire = "";

    /// <summary>Heard when its owner hits something, or is hit.</summary>
    public List<string> DamageSound = [];

    protected CharacterSystem? character { get; private set; }

    protected override void OnStart()
    {
        character = GetComponentInParent<CharacterSystem>();
        character?.DamageSound = DamageSound;
    }
}

/// <summary>A held thing that is switched by its use, like a torch.</summary>
public sealed class ItemToggleEquipment : SoundingItemEquipment
{
    public GameObject? ItemToggle;
    public bool IsActive;

    public override void Action()
    {
        GameManager.Get().PlayFX(SoundFire, Transform);
        ItemToggle?.SetActive(IsActive);
    }
}
