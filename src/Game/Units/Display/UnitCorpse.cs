namespace Hubbub.Game.Units;

/// <summary>Leaves something of a fallen unit behind for a while when the rest of it has gone.</summary>
public sealed class UnitCorpse : Component
{
    public GameObject corpse = null!;

    /// <summary>Seconds; below zero it stays.</summary>
    public float duration = 5;

    protected override void OnStart() => corpse.Transform.SetParent(null);

    protected override void OnDestroy()
    {
        if (duration >= 0)
            corpse.OrNull()?.Destroy(duration);
    }
}
