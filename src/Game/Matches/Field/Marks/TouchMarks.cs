namespace Hubbub.Game.Matches;

/// <summary>Tells the server that the player has touched it.</summary>
public sealed class TouchObjectHitMark : Component, IHitMark
{
    public string key = "";

    /// <summary>It is gone after that.</summary>
    public bool touchAndRemove;

    public void OnHit(in DamagePackage pack)
    {
        if (pack.unit is not { isLocalPlayer: true } unit)
            return;
        unit.disableAttackAnimation = false;
        EdgeClient.Get().SendPacket(new ObjectTouched { name = key });
        if (touchAndRemove)
            GameObject.Destroy();
    }
}

/// <summary>Tells the server also where it stands, for things that hide in many places.</summary>
public sealed class TouchObjectHideHitMark : Component, IHitMark
{
    public string key = "";

    public void OnHit(in DamagePackage pack)
    {
        if (pack.unit is not { isLocalPlayer: true })
            return;
        var place = Transform.Position;
        EdgeClient
            .Get()
            .SendPacket(
                new ObjectTouched
                {
                    name = key,
                    posX = place.X,
                    posY = place.Y,
                    posZ = place.Z,
                }
            );
    }
}

/// <summary>A player who reaches for it touches the unit that it belongs to.</summary>
public sealed class TouchUnitHitMark : Component, IHitMark
{
    public void OnHit(in DamagePackage pack)
    {
        if (pack.unit == null || GetComponentInParent<MovableUnit>() is not { } owner)
            return;
        pack.unit.disableAttackAnimation = false;
        owner.HandleTouched(pack.unit);
    }
}
