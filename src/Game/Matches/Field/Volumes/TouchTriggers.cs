using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

/// <summary>Something happens to players who walk into it.</summary>
public abstract class PlayerTrigger : Component, ITriggerListener
{
    /// <summary>The unit that it belongs to, if any. Somebody may stand in it before it has started.</summary>
    protected MovableUnit? owner => field ??= GetComponentInParent<MovableUnit>();

    public void OnTriggerEnter(Collider other)
    {
        if (other.GameObject.Layer == GameLayers.Players && other.GetComponentInParent<MovableUnit>() is { } unit && unit != owner)
            OnPlayerEnter(unit);
    }

    protected abstract void OnPlayerEnter(MovableUnit unit);
}

/// <summary>Tells the server. Each client that sees it speaks up, for others, too.</summary>
public sealed class TouchObjectTrigger : PlayerTrigger
{
    public string key = "";

    protected override void OnPlayerEnter(MovableUnit unit) => EdgeClient.Get().SendPacket(new ObjectTouched { name = key });
}

/// <summary>A player who walks into it touches its unit.</summary>
public sealed class TouchUnitTrigger : PlayerTrigger
{
    protected override void OnPlayerEnter(MovableUnit unit) => owner?.HandleTouched(unit);
}
