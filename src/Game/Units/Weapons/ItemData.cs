namespace Hubbub.Game.Units;

/// <summary>Sits on the model of a dropped item and asks the server for it.</summary>
public class ItemData : Component, IPickup
{
    /// <summary>A refused item is asked for again and again; its sound is not.</summary>
    private const double SoundPause = 3;

    /// <summary>Instead of the scene's usual sound.</summary>
    public string SoundPickup = "";

    private double _quietUntil;

    public IDropItem? dropItem { get; private set; }
    public ResourceItem? resItem { get; private set; }

    public void HandleTDropItem(IDropItem dropItem)
    {
        this.dropItem = dropItem;
        resItem = dropItem.tdropItem.item?.GetData();
    }

    public virtual void Pickup(CharacterSystem character)
    {
        if (dropItem.OrNull() is not { dropLocked: false } drop)
            return;
        character.tempBool = true;
        if (Time.Now >= _quietUntil)
            GameManager.Get().PlayFX(SoundPickup != "" ? SoundPickup : Match.Scene?.soundPickup, Transform);
        _quietUntil = Time.Now + SoundPause;

        drop.dropLocked = true;
        EdgeClient.Get().SendPacket(new GetDropItem { dropItemID = drop.tdropItem.id }, _ => drop.dropLocked = false);
    }
}
