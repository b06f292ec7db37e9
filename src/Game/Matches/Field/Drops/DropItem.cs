using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Something that lies in the field for whoever comes first. The server owns it: it says what is there and who got it.</summary>
public sealed class DropItem : Component, IDropItem, IPickup, ITriggerListener
{
    private const float TurnSpeed = 70,
        ModelSize = 0.75f;
    private const BodyConstraints Upright = BodyConstraints.FreezeRotation;

    public Rigidbody rigidbody = null!;
    public Text txtName = null!;

    /// <summary>What is shown: the item's model, or its picture lying flat.</summary>
    private GameObject? go;

    private ItemData? _pickup;

    public TDropItem tdropItem { get; private set; } = new();
    public ResourceItem? resItem { get; private set; }

    [RuntimeState]
    public bool dropLocked { get; set; }

    /// <summary>It falls and rolls; otherwise it hovers where the server put it.</summary>
    [RuntimeState]
    public bool moveEnabled
    {
        get => rigidbody.UseGravity;
        set
        {
            rigidbody.Constraints = value ? Upright : BodyConstraints.FreezeAll;
            rigidbody.UseGravity = value;
            rigidbody.Velocity = default;
            Transform.LocalRotation = Quaternion.Identity;
            Transform.Position = Place;
        }
    }

    private Vector3 Place => new(tdropItem.posX, tdropItem.posY, tdropItem.posZ);

    public static DropItem Create(TDropItem tdropItem, Transform? parent)
    {
        var drop = Template.Create<DropItem>("Prefabs/Field/DropItem", parent);
        drop.HandleTDropItem(tdropItem);
        return drop;
    }

    public void HandleTDropItem(TDropItem tdropItem)
    {
        (this.tdropItem, resItem) = (tdropItem, ResourceItem.Get(tdropItem.item?.dataID ?? 0));
        Transform.Position = Place;
        txtName.Text =
            resItem == null ? ""
            : tdropItem.item!.count > 1 ? $"{resItem.name} x {tdropItem.item.count}"
            : resItem.name;
        go?.Destroy();
        go =
            resItem == null ? null
            : resItem.dropPrefab.Get() is { } model ? ShowModel(model)
            : ShowPicture(resItem);
        _pickup = go?.GetOrAddComponent<ItemData>();
        _pickup?.HandleTDropItem(this);
    }

    public void Pickup(CharacterSystem character) => _pickup?.Pickup(character);

    public void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    /// <summary>Whoever has just made room in his bag gets it after all.</summary>
    public void OnTriggerStay(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() is { isLocalPlayer: true, tunit.dead: false } unit)
            Pickup(unit.starter.charSystem);
    }

    protected override void OnUpdate() => go?.Transform.Turn(new Vector3(0, TurnSpeed * Time.Delta, 0));

    private GameObject ShowModel(Template template)
    {
        var model = template.Create(Transform);
        model.Transform.LocalPosition = new Vector3(0, 0.2f, 0);
        model.Transform.LocalScale = new Vector3(ModelSize);
        return model;
    }

    private GameObject? ShowPicture(ResourceItem item)
    {
        if (item.sprite.Get() is not { } sprite)
            return null;
        var picture = new GameObject("Sprite");
        picture.Transform.SetParent(Transform, keepWorldPlacement: false);
        picture.Transform.LocalEuler = new Vector3(90, 0, 0);
        picture.Transform.LocalScale = item.dropScale;
        picture.AddComponent<SpriteRenderer>().Sprite = sprite;
        return picture;
    }
}
