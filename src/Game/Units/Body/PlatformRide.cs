namespace Hubbub.Game.Units;

/// <summary>Remembers where somebody stands on whatever moves below him.</summary>
internal sealed class PlatformRide
{
    private Transform? _platform;
    private Vector3 _place,
        _placeOnIt;
    private float _heading;

    public void Remember(Transform? platform, Transform rider)
    {
        _platform = platform;
        if (platform == null)
            return;
        _place = rider.Position;
        _placeOnIt = platform.InverseTransformPoint(_place);
        _heading = platform.Euler.Y;
    }

    /// <summary>By how far, and by how many degrees, it has moved since.</summary>
    public (Vector3 Way, float Turn) Moved =>
        _platform.IsAlive() ? (_platform.TransformPoint(_placeOnIt) - _place, Rotation.Difference(_heading, _platform.Euler.Y)) : default;

    public void End() => _platform = null;
}
