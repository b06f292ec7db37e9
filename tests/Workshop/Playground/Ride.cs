/*
 * Remember notes the rider's place in the world and on the platform; the next Carry moves the
 * rider by how far that spot has travelled since. Each Carry needs a fresh Remember, or the same
 * shift is applied again.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop.Playground;

/// <summary>Keeps a character where it stands on whatever moves below it.</summary>
internal sealed class Ride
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

    public void Carry(CharacterController rider)
    {
        if (!_platform.IsAlive())
            return;
        // On a turning platform the spot moves along an arc, so this covers turns as well as
        // glides.
        var moved = _platform.TransformPoint(_placeOnIt) - _place;
        if (moved.LengthSquared() > 1e-10f)
            rider.Move(moved);
        var turned = Rotation.Difference(_heading, _platform.Euler.Y);
        if (turned != 0)
            rider.Transform.Turn(new Vector3(0, turned, 0));
    }
}
