using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Something that lies in the field for the first player who comes. The server owns it: it says what is there and who got it.
/// </summary>
public sealed class DropItem : Component, IDropItem, IPickup, ITriggerListener
{
    /// <summary>Whoever stands on something that the server refuses, or looks at it, would ask for it as often as it answers.</summary>
    private const double SecondsBetweenRequests = 0.5;

    public Rigidbody rigidbody = null!;
    public Text txtName = null!;

    /// <summary>Stays level while the body rolls: models stand on their underside, and upside down they would be in the ground.</summary>
    public Transform level = null!;

    /// <summary>Where the model stands on that.</summary>
    public Transform stand = null!;

    /// <summary>What is shown: the item's model, or its picture lying flat.</summary>
    private GameObject? go;

    private ItemData? _pickup;
    private double _askAgainAt;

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
            rigidbody.Constraints = value ? BodyConstraints.None : BodyConstraints.FreezeAll;
            rigidbody.UseGravity = value;
            rigidbody.Velocity = default;
            rigidbody.AngularVelocity = default;
            Transform.LocalRotation = level.LocalRotation = Quaternion.Identity;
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
        this.tdropItem = tdropItem;
        resItem = ResourceItem.Get(tdropItem.item?.dataID ?? 0);
        Transform.Position = Place;
        txtName.Text = resItem == null ? "" : NameOf(resItem);
        go?.Destroy();
        go = resItem == null ? null : resItem.dropPrefab.Get()?.Create(stand, active: true) ?? ShowPicture(resItem);
        _pickup = go?.GetOrAddComponent<ItemData>();
        _pickup?.HandleTDropItem(this);
    }

    /// <summary>The whole drop goes, not just this component.</summary>
    public new void Destroy() => GameObject.Destroy();

    public void Pickup(CharacterSystem character)
    {
        if (Time.Now < _askAgainAt)
            return;
        _askAgainAt = Time.Now + SecondsBetweenRequests;
        _pickup?.Pickup(character);
    }

    public void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    /// <summary>A player who has just made room in the bag gets it after all.</summary>
    public void OnTriggerStay(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() is { isLocalPlayer: true, tunit.dead: false } unit)
            Pickup(unit.starter.charSystem);
    }

    protected override void OnLateUpdate()
    {
        if (!rigidbody.IsAsleep)
            level.Rotation = Quaternion.Identity;
    }

    private string NameOf(ResourceItem item) => tdropItem.item!.count > 1 ? $"{item.name} × {tdropItem.item.count}" : item.name;

    private GameObject? ShowPicture(ResourceItem item)
    {
        if (item.sprite.Get() is not { } sprite)
            return null;
        var picture = new GameObject("Sprite");
        picture.Transform.SetParent(Transform, keepWorldPlacement: false);
        picture.Transform.LocalEuler = new Vector3(90, 0, 0);
        picture.Transform.LocalScale = item.dropScale;
        picture.AddComponent<SpriteRenderer>().Sprite = sprite;
        rigidbody.Constraints |= BodyConstraints.FreezeRotation;
        return picture;
    }
}
