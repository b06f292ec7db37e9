namespace Hubbub.Game.Units;

/// <summary>Keeps somebody where he stands on whatever moves below him.</summary>
internal sealed class PlatformRide
{
    private Transform? _platform;
    private Vector3 _place, _placeOnIt;
    private float _heading;

    public void Remember(Transform? platform, Transform rider)
    {
        _platform = platform;
        if (platform == null) return;
        _place = rider.Position;
        _placeOnIt = platform.InverseTransformPoint(_place);
        _heading = platform.Euler.Y;
    }

    /// <param name="move">Takes the rider along, as far as there is room.</param>
    public void Carry(Transform rider, Action<Vector3> move)
    {
        if (!_platform.IsAlive()) return;
        var moved = _platform.TransformPoint(_placeOnIt) - _place;
        if (moved.LengthSquared() > 1e-10f) move(moved);
        var turned = Rotation.Difference(_heading, _platform.Euler.Y);
        if (turned != 0) rider.Turn(new Vector3(0, turned, 0));
    }

    public void End() => _platform = null;
}
