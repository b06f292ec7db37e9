using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Steers the player's unit: where it looks, the stick's way as the unit sees it, zoom and recoil. Angles are in degrees.
/// </summary>
public sealed class FPSController : UnitComponent
{
    private const float FullTurn = 360;

    // The shares of the way that are left after a frame at the reference rate
    private const float KickLeft = 0.95f;
    private const float ZoomLeft = 0.5f;

    /// <summary>Takes the pitch, so that the body stays upright.</summary>
    public Transform? FPSViewPart;

    public Camera? FPSCamera;
    public float sensitivityX = 15;
    public float sensitivityY = 15;
    public float minimumX = -FullTurn;
    public float maximumX = FullTurn;
    public float minimumY = -60;
    public float maximumY = 60;
    public float fovNormal = 40;

    private CharacterSystem? character;
    private CharacterMotor motor = null!;
    private float sensitivityXMult = 1;
    private float sensitivityYMult = 1;
    private float rotationXtemp;
    private float rotationYtemp;
    private float fovTarget;
    private double _kickedAt;

    // The yaw and the pitch that the look input last came to
    public float rotationX { get; private set; }
    public float rotationY { get; private set; }

    /// <summary>The last push of the stick, right and forward.</summary>
    public Vector3 inputDirection { get; private set; }

    /// <summary>By how much to turn in this frame.</summary>
    [RuntimeState]
    public Vector2 mouseDirection { get; set; }

    /// <summary>How far the last shot has thrown the aim to the right and up. That wears off, also while the orbit view steers.</summary>
    [RuntimeState]
    public Vector2 kickPower
    {
        get => field * MathF.Pow(KickLeft, (float)(Time.Now - _kickedAt) * CharacterMotor.ReferenceRate);
        set
        {
            field = value;
            _kickedAt = Time.Now;
        }
    }

    /// <summary>The player looks through a scope.</summary>
    [RuntimeState]
    public bool zooming
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Match.Scene?.LookThroughScope(value);
        }
    }

    public static float ClampAngle(float angle, float min, float max)
    {
        if (angle < -FullTurn)
            angle += FullTurn;
        if (angle > FullTurn)
            angle -= FullTurn;
        return Math.Clamp(angle, min, max);
    }

    /// <summary>Runs as the stick says. Half a push is a quarter of the speed, for careful steps.</summary>
    public void Move(Vector3 direction)
    {
        if (character == null)
            return;
        inputDirection = direction;
        var push = Math.Min(direction.Length(), 1);
        if (push > 1e-5f)
            direction = Vector3.Normalize(direction) * (push * push);

        var view = FPSViewPart ?? Transform;
        if (Match.Scene?.cameraType == CameraType.FLY_CAMERA)
            character.MoveTo(Vector3.Transform(direction, view.Rotation));
        else
            character.MoveTo(Vector3.Transform(direction, Rotation.FromEuler(0, view.Euler.Y, 0)) with { Y = 0 });
    }

    public void Jump(bool value) => motor.inputJump = value;

    /// <summary>On a ladder; see <see cref="CharacterMotor.Climb"/>.</summary>
    public void Climb(float direction) => motor.Climb(unit.resUnit.climbSpeed * direction);

    /// <summary>Zooms to that field of view, or back out.</summary>
    public void Zoom(float fov)
    {
        fovTarget = fov;
        zooming = !zooming;
    }

    public void Kick(Vector2 power) => kickPower = power;

    public void Stun(float value) => kickPower = kickPower with { Y = value };

    /// <summary>A burst of speed that wears off.</summary>
    public void Boost(float mult) => motor.boostMults = mult;

    public void HideGun(bool show) => FPSCamera?.Enabled = show;

    public void Aim(Vector2 delta) => mouseDirection = delta;

    /// <summary>
    /// Looks that way: <paramref name="x"/> to the right, <paramref name="y"/> up. A unit that is being pushed does not turn.
    /// </summary>
    public void Reset(float x, float y)
    {
        rotationXtemp = x;
        rotationYtemp = y;
        if (motor.knockbacked3D != null)
            return;
        var yaw = Rotation.FromEuler(0, kickPower.X + x, 0);
        var pitch = Rotation.FromEuler(-(kickPower.Y + y), 0, 0);
        FPSViewPart?.LocalRotation = pitch;
        Transform.LocalRotation = FPSViewPart != null ? yaw : yaw * pitch;
    }

    /// <summary>Looks level along a direction; along +z for none.</summary>
    public void Face(Vector3 direction) => Reset(float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z)), 0);

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        if (tunit.dead)
            zooming = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        character = GetComponent<CharacterSystem>();
        motor = GetComponent<CharacterMotor>()!;
        GetComponent<Rigidbody>()?.Constraints |= BodyConstraints.FreezeRotation;
        fovTarget = fovNormal;
    }

    protected override void OnLateUpdate()
    {
        if (!isLocalPlayer)
            return;
        UpdateZoom();
        motor.boostMults += (1 - motor.boostMults) * Time.Delta;

        rotationXtemp = (rotationXtemp + mouseDirection.X * sensitivityX * sensitivityXMult) % FullTurn;
        rotationYtemp += mouseDirection.Y * sensitivityY * sensitivityYMult;
        mouseDirection = default; // nobody may steer in the next frame, and the unit would turn on and on
        rotationX = ClampAngle(rotationXtemp, minimumX, maximumX);
        rotationY = ClampAngle(rotationYtemp, minimumY, maximumY);
        Reset(rotationX, rotationY);
    }

    private void UpdateZoom()
    {
        if (!zooming)
            fovTarget = fovNormal;
        sensitivityXMult = sensitivityYMult = zooming ? fovTarget / fovNormal : 1;
        if (FPSCamera != null)
            FPSCamera.FieldOfView = float.Lerp(
                fovTarget,
                FPSCamera.FieldOfView,
                MathF.Pow(ZoomLeft, Time.Delta * CharacterMotor.ReferenceRate)
            );
    }
}
