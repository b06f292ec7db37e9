namespace Hubbub.Game.Units;

/// <summary>
/// A component that weapons can hit. It sits on the collider's own object. Rays and explosions call the first mark there, swings call all.
/// </summary>
public interface IHitMark
{
    void OnHit(in DamagePackage pack);
}

/// <summary>A mark that a swing reaches even outside its cone.</summary>
public interface IAllRoundHitMark : IHitMark;

/// <summary>A mark for one reader: of several side by side a swing reaches the nearest.</summary>
public interface IReadHitMark : IHitMark;

/// <summary>Receives the interaction ray of the local player.</summary>
public interface IPickup
{
    /// <summary>Sets <see cref="CharacterSystem.tempBool"/> when it was taken.</summary>
    void Pickup(CharacterSystem character);
}

/// <summary>An item that lies in the field.</summary>
public interface IDropItem
{
    TDropItem tdropItem { get; }
    ResourceItem? resItem { get; }
    Transform Transform { get; }

    /// <summary>The server has been asked for it and has not answered yet.</summary>
    bool dropLocked { get; set; }
}

/// <summary>Hears from the <see cref="DamageManager"/> beside it that their object is about to be destroyed.</summary>
public interface IDeathListener
{
    void OnThisThingDead();
}
