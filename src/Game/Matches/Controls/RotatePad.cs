using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>Two buttons beside a hider who keeps still. They turn the hider for as long as they are held.</summary>
[Rectangle]
public sealed class RotatePad : Component
{
    /// <summary>Beside the middle of the thing that hides the player.</summary>
    private const float HeightOnUnit = 1.2f;

    public RectTransform pad = null!;

    /// <summary>Degrees a second.</summary>
    public float rotSpeed = 50;

    private Transform? target;
    private Camera? viewCam;
    private Direction currDirection;
    private Direction prevDirection;

    [Flags]
    public enum Direction
    {
        None = 0,
        Left = 1,
        Right = 2,
    }

    public void OnUpdateLeft() => Hold(currDirection | Direction.Left);

    public void OnUpdateRight() => Hold(currDirection | Direction.Right);

    public void OnPauseLeft() => Hold(currDirection & ~Direction.Left);

    public void OnPauseRight() => Hold(currDirection & ~Direction.Right);

    public void SetTartget(Transform target, Camera? viewCam)
    {
        currDirection = prevDirection = Direction.None;
        this.target = target;
        this.viewCam = viewCam;
        Place();
    }

    protected override void OnUpdate()
    {
        // Of two, the one that was pressed last counts.
        var direction = currDirection == (Direction.Left | Direction.Right) ? currDirection & ~prevDirection : currDirection;
        if (direction != Direction.None && target.IsAlive())
            target.Rotation *= Rotation.FromEuler(0, (direction == Direction.Left ? rotSpeed : -rotSpeed) * Time.Delta, 0);
        Place();
    }

    private void Hold(Direction direction)
    {
        prevDirection = currDirection;
        currDirection = direction;
    }

    private void Place()
    {
        if (!target.IsAlive() || !viewCam.IsAlive())
            return;
        var point = viewCam.WorldToScreen(target.Position + HeightOnUnit * Vector3.UnitY);
        var isInView = point.Z >= 0 && viewCam.PixelArea.Contains(new Vector2(point.X, point.Y));
        pad.SetActive(isInView);
        if (isInView)
            pad.Position = point with { Z = 0 };
    }
}
