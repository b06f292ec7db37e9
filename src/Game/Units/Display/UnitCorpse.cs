namespace Hubbub.Game.Units;

/// <summary>Leaves something of a fallen unit behind for a while when the rest of it has gone.</summary>
public sealed class UnitCorpse : Component
{
    public GameObject corpse = null!;

    /// <summary>Seconds; below zero it stays.</summary>
    public float duration = 5;

    private Vector3 _relativePosition;
    private Quaternion _relativeRotation;

    protected override void OnCreate()
    {
        _relativePosition = corpse.Transform.Position - Transform.Position;
        _relativeRotation = corpse.Transform.Rotation * Quaternion.Inverse(Transform.Rotation);
        corpse.Transform.SetParent(null);
        corpse.SetActive(true);
    }

    protected override void OnDestroy()
    {
        if (!corpse.IsAlive)
            return;
        corpse.Transform.Position = Transform.Position + _relativePosition;
        corpse.Transform.Rotation = _relativeRotation * Transform.Rotation;
        corpse.SetActive(true);
        if (duration >= 0)
            corpse.Destroy(duration);
    }
}
