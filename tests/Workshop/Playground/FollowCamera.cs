/*
 * Places the camera behind a pivot above the target on each late update. Turn first applies the
 * wheel and one drag to distance, heading and pitch; then the pivot's height is smoothed, and Room
 * shortens the way back where something blocks it. The shortened length is not stored, so the
 * camera returns to the chosen distance once the way is free.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop.Playground;

/// <summary>Looks over somebody's shoulder. A drag turns it, the wheel brings it nearer, and walls keep it in front of them.</summary>
public sealed class FollowCamera : Component
{
    private const float Thickness = 0.3f;
    private const float DegreesAcrossScreen = 200;

    private static readonly Vector2 Pitches = new(-10, 70),
        Distances = new(3, 14);

    public Transform target = null!;

    /// <summary>What it looks at, above the target's feet.</summary>
    public float height = 1.6f;

    public float distance = 7;
    public float heading;
    public float pitch = 9;

    private readonly CastHit[] _hits = new CastHit[16];
    private float _targetHeight = float.NaN;

    protected override void OnLateUpdate()
    {
        if (!target.IsAlive())
            return;
        Turn();
        // Stairs and jumps come gently.
        var at = target.Position;
        // NaN marks the first frame, which starts at the target's height instead of gliding there.
        // Later, at 60 frames a second, exp(-8/60) keeps about 88% of the remaining gap each
        // frame.
        _targetHeight = float.IsNaN(_targetHeight) ? at.Y : float.Lerp(at.Y, _targetHeight, MathF.Exp(-8 * Time.Delta));
        var pivot = at with { Y = _targetHeight + height };
        var rotation = Rotation.FromEuler(pitch, heading, 0);
        var back = Vector3.Transform(-Vector3.UnitZ, rotation);
        (Transform.Position, Transform.Rotation) = (pivot + back * Room(pivot, back), rotation);
    }

    private void Turn()
    {
        distance = Math.Clamp(distance - Inputs.Wheel.Y, Distances.X, Distances.Y);
        foreach (var touch in Inputs.Touches)
        {
            if (Host.Current.Interface.IsPointerOver(touch.Finger))
                continue;
            // Both axes are divided by the height, so they turn equally fast: 540 of 1080 pixels
            // make 100 degrees. Max avoids a division by zero.
            var turned = touch.Delta * (DegreesAcrossScreen / Math.Max(1, Host.Current.Display.Size.Height));
            heading = Rotation.Wrap(heading + turned.X);
            pitch = Math.Clamp(pitch - turned.Y, Pitches.X, Pitches.Y);
            return;
        }
    }

    private float Room(Vector3 pivot, Vector3 back)
    {
        var room = distance;
        var count = PhysicsWorld.Current.SweepSphereAll(pivot, Thickness, back, distance, _hits);
        foreach (var hit in _hits.AsSpan(0, count))
            if (hit.Collider.Body == null && hit.Collider is not CharacterController)
                room = MathF.Min(room, hit.Distance);
        return room;
    }
}
