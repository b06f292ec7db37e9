namespace Hubbub.Game.Units;

// On a jump course it stays up while a unit falls. The edge that the unit has left would be a wall behind it otherwise, and throw the camera
// below the next platform.
public sealed partial class bl_LocalOrbitCamera
{
    /// <summary>Blocks a second, after a jump down to a lower platform.</summary>
    private const float SpeedOfDescent = 8;

    /// <summary>From there the server carries the unit back up, so no platform is so much lower than the last.</summary>
    private const float DeepestFall = 8;

    /// <summary>Of the ground that the unit stands on, or has left.</summary>
    private float _groundHeight;

    /// <summary>How far the unit has fallen below what the camera looks at.</summary>
    public float HeightAboveFall => Math.Max(0, _groundHeight - target!.Position.Y);

    private void StayAboveFalls()
    {
        var height = target!.Position.Y;
        if (Match.Scene?.room.mode != RoomMode.JUMP)
            _groundHeight = height;
        else if (target.GetComponent<MovableUnit>() is not { starter.motor.grounded: false })
            _groundHeight = Math.Clamp(_groundHeight - SpeedOfDescent * Time.Delta, height, height + DeepestFall);
    }
}
