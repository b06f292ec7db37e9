using Hubbub.Engine.Input;

namespace Hubbub.Game.Units;

/// <summary>
/// Flies about freely, for those who build: W, A, S, D and the arrows lead where it looks, Q and E along its own up, R and F along the
/// world's. The right mouse button looks around, the wheel goes nearer, and shift hurries. With control held the keys are commands, such as
/// "save".
/// </summary>
public sealed class FlyCamera : Component
{
    /// <summary>Degrees for a pixel at a sensitivity of 1.</summary>
    private const float PixelTurn = 0.002f;

    private const float SteepestLook = 90;

    // Blocks a second
    public float movementSpeed = 10;
    public float fastMovementSpeed = 100;

    public float freeLookSensitivity = 90;

    // Blocks for a notch of the wheel
    public float zoomSensitivity = 10;
    public float fastZoomSensitivity = 50;

    // Degrees: along the ground, and up
    public float rotationX = 80;
    public float rotationY = -80;

    public bool looking { get; private set; }

    private static bool IsFast => Inputs.IsHeld(Key.LeftShift) || Inputs.IsHeld(Key.RightShift);

    private static bool IsCommand => Inputs.IsHeld(Key.LeftControl) || Inputs.IsHeld(Key.RightControl);

    /// <summary>The pointer is held meanwhile, so that the edge of the window ends no turn.</summary>
    public void StartLooking() => Host.Current.Input.WantsPointer = looking = true;

    public void StopLooking() => Host.Current.Input.WantsPointer = looking = false;

    protected override void OnDisable() => StopLooking();

    protected override void OnUpdate()
    {
        Look();
        Transform.Position +=
            (IsCommand ? default : Way) * ((IsFast ? fastMovementSpeed : movementSpeed) * Time.Delta)
            + Transform.Forward * (Inputs.Wheel.Y * (IsFast ? fastZoomSensitivity : zoomSensitivity));
    }

    private Vector3 Way =>
        Transform.Right * Inputs.Axis(Key.A, Key.Left, Key.D, Key.Right)
        + Transform.Forward * Inputs.Axis(Key.S, Key.Down, Key.W, Key.Up)
        + Transform.Up * Inputs.Axis(Key.E, Key.E, Key.Q, Key.Q)
        + Vector3.UnitY * Inputs.Axis(Key.F, Key.PageDown, Key.R, Key.PageUp);

    private void Look()
    {
        var input = Host.Current.Input;
        if (input.IsPressed(MouseButton.Right))
            StartLooking();
        if (input.IsReleased(MouseButton.Right))
            StopLooking();
        if (looking)
        {
            rotationX += input.MouseDelta.X * freeLookSensitivity * PixelTurn;
            rotationY = Math.Clamp(rotationY + input.MouseDelta.Y * freeLookSensitivity * PixelTurn, -SteepestLook, SteepestLook);
        }
        Transform.LocalRotation = Rotation.FromEuler(-rotationY, rotationX, 0);
    }
}
