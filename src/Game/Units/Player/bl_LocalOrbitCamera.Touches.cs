namespace Hubbub.Game.Units;

// What turns it: a finger of its own, or, a while after that was lifted, the thumb on the move pad.
public sealed partial class bl_LocalOrbitCamera
{
    private const float PixelsPerStep = 10;
    private const float SpeedScale = 0.02f;
    private const float TurnWithPad = 0.5f;
    private const int NoFinger = -1;

    public float xSpeed = 20;
    public float ySpeed = 20;

    /// <summary>Seconds from the last drag until it follows the pad.</summary>
    public float followDellayTime = 1;

    private float velocityX;
    private float velocityY;
    private bool isFollowCor;
    private bool isFollowStart = true;
    private Routine? _followDelay;
    private int _touchID = NoFinger;

    /// <summary>Turns along with the unit's steps; the player can switch that off.</summary>
    public bool isFollow { get; private set; }

    public void SetFollowMode(bool isMode)
    {
        isFollow = isFollowCor = isFollowStart = isMode;
        if (!isMode)
            _followDelay?.Stop();
    }

    /// <summary>Stops following; the wait for it begins anew.</summary>
    public void InitFollowMode()
    {
        isFollowCor = isFollowStart = false;
        _followDelay?.Stop();
    }

    /// <summary>Lets go of its finger.</summary>
    public void Reset()
    {
        if (_touchID != NoFinger)
            TouchUtility.HandleTouchEnd(_touchID);
        _touchID = NoFinger;
    }

    private void ReadTouches()
    {
        var step = default(Vector2);
        var touch = _touchID != NoFinger ? TouchUtility.GetTouch(_touchID, check: true) : TouchUtility.GetFreeTouch(check: true);
        if (touch is { IsDown: true } dragging)
        {
            if (isFollowStart)
                InitFollowMode();
            _touchID = dragging.Finger;
            TouchUtility.HandleTouchBegin(_touchID);
            step = dragging.Delta / PixelsPerStep;
        }
        else
        {
            Reset();
            if (isFollow && Engine.Input.Inputs.Touches.Count > 0)
                step.X = Follow();
        }
        velocityX = step.X * xSpeed * SpeedScale;
        velocityY = step.Y * ySpeed * SpeedScale;
    }

    private float Follow()
    {
        if (!isFollowCor)
        {
            isFollowCor = true;
            _followDelay = this.Run(StartFollowing, followDellayTime);
        }
        return isFollowStart ? (Match.Scene?.GetPad(PadKey.Move)?.sizeDirection.X ?? 0) * TurnWithPad : 0;
    }

    private void StartFollowing() => isFollowStart = true;
}
