using Hubbub.Engine.Physics.Geometry;
using Jitter2;
using Jitter2.Dynamics;

namespace Hubbub.Engine.Physics;

/// <summary>
/// The solver's view of a collider that no force moves: ground, a platform, a character. What moves from step to step carries that
/// speed into its contacts, so that a platform takes things along and a runner kicks a ball.
/// </summary>
internal sealed class Obstacle
{
    /// <summary>Units a second; a body that moves faster was put elsewhere and hits nothing on the way.</summary>
    private const float FastestMove = 60;

    private readonly Collider _collider;
    private Vector3 _position;
    private Quaternion _rotation;

    public Obstacle(Collider collider, World world)
    {
        _collider = collider;
        Body = world.CreateRigidBody();
        Body.MotionType = MotionType.Static;
        (_position, _rotation) = (collider.Transform.Position, collider.Transform.Rotation);
        Body.Position = _position.ToJitter();
    }

    public RigidBody Body { get; }

    /// <summary>Takes the speed from the way since the last step.</summary>
    public void Follow(float seconds)
    {
        var (position, rotation) = (_collider.Transform.Position, _collider.Transform.Rotation);
        var velocity = (position - _position) / seconds;
        var turn = rotation * Quaternion.Inverse(_rotation);
        var spin = new Vector3(turn.X, turn.Y, turn.Z) * (MathF.CopySign(2, turn.W) / seconds); // exact enough for a sixtieth of a second
        (_position, _rotation) = (position, rotation);

        var moves = velocity != default || spin.LengthSquared() > 1e-8f;
        if (moves && velocity.Length() < FastestMove)
        {
            Body.MotionType = MotionType.Kinematic;
            Body.Velocity = velocity.ToJitter();
            Body.AngularVelocity = spin.ToJitter();
            // Written past the property, which would forget the contacts of whatever rides along.
            Body.Data.Position = position.ToJitter();
        }
        else if (Body.MotionType != MotionType.Static || moves)
        {
            Body.MotionType = MotionType.Static;
            Body.Position = position.ToJitter();
        }
    }
}
