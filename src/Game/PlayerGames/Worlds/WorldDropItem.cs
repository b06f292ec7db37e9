using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Something that lies on the ground. At first it cannot be picked up, or the unit that drops it would take it back at once.
/// </summary>
public sealed class WorldDropItem : Component
{
    private const float SecondsUntilPickup = 1;

    public Collider collider = null!;
    public SpriteRenderer picture = null!;

    [RuntimeState]
    public TDropItem tdropItem { get; private set; } = new();

    protected override void OnCreate() => collider.Enabled = false;

    public void HandleTDropItem(TDropItem tdropItem)
    {
        this.tdropItem = tdropItem;
        Transform.Position = new Vector3(tdropItem.posX, tdropItem.posY, tdropItem.posZ);
        picture.Sprite = tdropItem.item?.GetSprite();
        this.Run(() => collider.Enabled = true, SecondsUntilPickup);
    }

    /// <summary>Asks the server for it.</summary>
    public void Acquire() => EdgeClient.Get().SendPacket(new GetDropItem { dropItemID = tdropItem.id });

    /// <summary>Somebody has taken it: nobody else touches it while it goes.</summary>
    public void PlayGetDropItem(Transform target)
    {
        collider.Enabled = false;
        Destroy();
    }

    public override void Destroy() => GameObject.Destroy();
}
