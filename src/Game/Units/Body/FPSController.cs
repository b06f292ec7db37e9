namespace Hubbub.Game.Units;

/// <summary>Steers the player's unit: where it looks, and the stick's way as the unit sees it.</summary>
public sealed class FPSController : UnitComponent
{
    private const float Sensitivity = 15,
        LowestPitch = -60,
        HighestPitch = 60;

    private float _yaw;

    /// <summary>How far up it looks, in degrees.</summary>
    public float pitch { get; private set; }

    /// <summary>The last push of the stick, right and forward.</summary>
    [RuntimeState]
    public Vector3 inputDirection { get; private set; }

    /// <summary>How far the last shot has thrown up its aim, in degrees. That wears off.</summary>
    [RuntimeState]
    public float kickPower { get; set; }

    /// <summary>By how much to turn in this frame.</summary>
    [RuntimeState]
    public Vector2 mouseDirection { get; set; }

    /// <summary>Runs as the stick says. Half a push is a quarter of the speed, for careful steps.</summary>
    /// <param name="flies">Goes where it looks, up and down, too.</param>
    public void Move(Vector3 direction, bool flies)
    {
        inputDirection = direction;
        var push = Math.Min(direction.Length(), 1);
        if (push > 1e-5f)
            direction = Vector3.Normalize(direction) * (push * push);
        unit.starter.charSystem.MoveTo(Vector3.Transform(direction, flies ? unit.starter.fpsView.Transform.Rotation : Transform.Rotation));
    }

    public void Jump(bool value) => unit.starter.motor.inputJump = value;

    /// <summary>On a ladder; see <see cref="CharacterMotor.Climb"/>.</summary>
    public void Climb(float direction) => unit.starter.motor.Climb(unit.resUnit.climbSpeed * direction);

    /// <summary>Looks that way, in degrees: to the right, and up. Whoever is being pushed about cannot.</summary>
    public void Reset(float yaw, float pitch)
    {
        (_yaw, this.pitch) = (Rotation.Wrap(yaw), Math.Clamp(pitch, LowestPitch, HighestPitch));
        if (unit.starter.motor.knockbacked3D != null)
            return;
        Transform.LocalRotation = Rotation.FromEuler(0, _yaw, 0);
        unit.starter.fpsView.Transform.LocalRotation = Rotation.FromEuler(-this.pitch - kickPower, 0, 0);
    }

    /// <summary>Looks along a direction.</summary>
    public void Face(Vector3 direction)
    {
        if (direction != default)
            Reset(MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, 0);
    }

    protected override void OnLateUpdate()
    {
        if (isLocalPlayer)
            Reset(_yaw + mouseDirection.X * Sensitivity, pitch + mouseDirection.Y * Sensitivity);
    }
}
