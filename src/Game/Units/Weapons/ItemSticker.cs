using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>The attach points for items on a unit.</summary>
public enum EquipType
{
    None = -1,
    Weapon1,
    Weapon2,
    Head,
    Hair,
    Hat,
    Top,
    Pants,
    Gloves,
    Necklace,
    Ring1,
    Ring2,

    /// <summary>The hands as the player sees them out of the unit's eyes.</summary>
    FPSItemView,

    Count,
}

/// <summary>An attach point that shows the model of a held item and binds that model's behaviour.</summary>
public sealed class ItemSticker : Component
{
    private const float SubstituteScale = 0.1f;

    private static readonly Vector3 SpritePosition = new(0, 0, -0.0108f);

    public EquipType equipType;
    public bool Primary;
    public int ItemIndex;

    /// <summary>Degrees, added to each of the sticker's own angles.</summary>
    public Vector3 RotationOffset;

    private GameObject? _targetObject;

    [RuntimeState]
    public MovableUnit? owner { get; set; }

    [RuntimeState]
    public UnitWeapon? weapon { get; private set; }

    [RuntimeState]
    public ItemEquipment? equipment { get; private set; }

    [RuntimeState]
    public FPSItemEquipment? fpsEquipment { get; private set; }

    public void Initialize(MovableUnit owner) => this.owner = owner;

    /// <summary>An item without a model for this slot is shown as the bare hand that holds a small copy of its dropped look.</summary>
    public void Equip(UnitWeapon? weapon)
    {
        if (weapon == this.weapon)
            return;
        Unequip();
        if (weapon?.resItem is not { } row)
            return;
        this.weapon = weapon;

        var own = ModelOf(row);
        if ((own ?? ModelOf(owner?.weaponHand.resItem)) is not { } template)
            return;
        _targetObject = template.Create(Transform);
        _targetObject.SetLayerRecursively(GameObject.Layer);
        _targetObject.Transform.Position = Transform.Position;
        _targetObject.Transform.Rotation =
            RotationOffset == default ? Transform.Rotation : Rotation.FromEuler(Transform.Euler + RotationOffset);

        var placePoint = Bind(_targetObject, weapon, isOwnModel: own != null);
        if (own == null && placePoint != null)
            PlaceSubstitute(row, placePoint);
    }

    public void Unequip()
    {
        _targetObject.OrNull()?.Destroy();
        _targetObject = null;
        weapon = null;
        equipment = null;
        fpsEquipment = null;
    }

    private Template? ModelOf(ResourceItem? row) => (equipType == EquipType.FPSItemView ? row?.fpsPrefab : row?.equipPrefab)?.Get();

    /// <returns>Where the model takes a substitute.</returns>
    private Transform? Bind(GameObject model, UnitWeapon held, bool isOwnModel)
    {
        if (equipType != EquipType.FPSItemView)
        {
            equipment = model.GetComponent<ItemEquipment>();
            equipment?.Initialize(owner, isOwnModel ? held : owner!.weaponHand, held);
            return equipment?.PlacePoint;
        }
        fpsEquipment = model.GetComponent<FPSItemEquipment>();
        fpsEquipment?.Initialize(owner, held, held);
        fpsEquipment?.Init();
        return fpsEquipment?.PlacePoint;
    }

    private static void PlaceSubstitute(ResourceItem row, Transform placePoint)
    {
        if (row.dropPrefab.Get()?.Create(placePoint) is { } dropped)
        {
            dropped.Transform.LocalPosition = Vector3.Zero;
            dropped.Transform.LocalRotation = Quaternion.Identity;
            placePoint.LocalScale = new Vector3(SubstituteScale);
        }
        else if (row.sprite.Get() is { } sprite)
        {
            var picture = new GameObject("Sprite");
            picture.Transform.SetParent(placePoint, keepWorldPlacement: false);
            picture.Transform.LocalPosition = SpritePosition;
            picture.AddComponent<SpriteRenderer>().Sprite = sprite;
        }
    }
}
