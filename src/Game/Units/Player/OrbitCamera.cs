using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>
/// Looks at the player's unit from behind. A drag turns it, walls keep it before them, and who has not touched it for a while finds it
/// turning along with his steps. It can also look down from above, or fly about for those who only watch.
/// </summary>
public sealed class OrbitCamera : Component
{
    private const float Thickness = 0.3f,
        FollowPause = 1,
        DragScale = 0.1f * 0.02f * 2,
        FlightSpeed = 0.2f;
    private const float HighestStep = 3,
        EyeHeight = 1.4f;

    /// <summary>Between these distances units fade: from so near they would be in the way.</summary>
    private const float Gone = 1,
        Whole = 3.4f,
        Faintest = 0.12f;

    /// <summary>What it turns about.</summary>
    public Transform? target;

    public Vector3 targetOffset = new(0, 1, 0);
    public float distance = 30;

    /// <summary>How far to the right of the target it looks past it, so that the target does not cover what lies ahead.</summary>
    public float shoulder;

    /// <summary>Backs up against a wall that is no farther away than this.</summary>
    public float distanceMax = 40;

    public float xSpeed = 20;
    public float ySpeed = 20;
    public float yMinLimit = 50;
    public float yMaxLimit = 50;

    // From above
    public bool enableTopView;
    public Vector3 topViewOffset = new(0, 2, -8);
    public Vector3 topViewAngle;
    public float smoothTime = 0.3f;

    private readonly CastHit[] _hits = new CastHit[16];
    private float _followPause,
        _targetHeight = float.NaN;
    private Vector3 _shake,
        _topSpeed;
    private int _finger = -1;

    /// <summary>Degrees: where it looks along the ground, and how far down.</summary>
    public float heading;

    public float pitch;

    /// <summary>Stands still and does not listen.</summary>
    [RuntimeState]
    public bool isLock { get; set; }

    /// <summary>Turns along with the unit's steps; the player can switch that off.</summary>
    [RuntimeState]
    public bool isFollow { get; set; }

    /// <summary>Flies about where the player likes, until somebody calls it back.</summary>
    [RuntimeState]
    public bool isFrezeMove { get; set; }

    /// <summary>Looks along a direction on the ground.</summary>
    public void SetDirectionView(Vector3 direction)
    {
        (heading, pitch) = (MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, 10);
        Transform.LocalRotation = Rotation.FromEuler(pitch, heading, 0);
    }

    public void ShakeCam(float amount, float duration)
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            for (var passed = 0f; passed <= duration; passed += Time.Delta)
            {
                var (angle, length) = (Random.Shared.NextSingle() * MathF.Tau, MathF.Sqrt(Random.Shared.NextSingle()) * amount);
                _shake = new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * length;
                yield return null;
            }
            _shake = default;
        }
    }

    protected override void OnStart() => isFollow = MyPlayer.Get()?.isFollowCamearMode == true;

    protected override void OnDisable() => LetGo();

    protected override void OnLateUpdate()
    {
        if (isLock)
            return;
        if (enableTopView)
            (pitch, heading) = (topViewAngle.X, topViewAngle.Y);
        else
            Turn(ReadDrag());
        if (!target.IsAlive())
            return;
        if (enableTopView)
            LookFromAbove();
        else if (!Fly())
            LookFromBehind();
        SeeThroughWhoIsNear();
    }

    /// <summary>Pixels, or what the steps of the unit amount to.</summary>
    private Vector2 ReadDrag()
    {
        var touch = _finger >= 0 ? TouchUtility.GetTouch(_finger, check: true) : TouchUtility.GetFreeTouch(check: true);
        if (touch is { IsDown: true } dragging)
        {
            (_finger, _followPause) = (dragging.Finger, FollowPause);
            TouchUtility.HandleTouchBegin(_finger);
            return dragging.Delta;
        }
        LetGo();
        if (!isFollow)
            return default;
        _followPause -= Time.Delta;
        return _followPause > 0 ? default : new Vector2((MyPlayerUnit.Get()?.Push.X ?? 0) * 5, 0);
    }

    private void LetGo()
    {
        if (_finger >= 0)
            TouchUtility.HandleTouchEnd(_finger);
        _finger = -1;
    }

    private void Turn(Vector2 drag)
    {
        var sensitivity = Math.Max(0.1f, GameManager.Get().sensitivity) * DragScale;
        heading = Rotation.Wrap(heading + drag.X * xSpeed * sensitivity);
        pitch = Math.Clamp(pitch - drag.Y * ySpeed * sensitivity, yMinLimit, yMaxLimit);
    }

    private void LookFromBehind()
    {
        // Stairs and jumps come gently.
        var at = target!.Position;
        var isNear = MathF.Abs(at.Y - _targetHeight) < HighestStep;
        _targetHeight = isNear ? float.Lerp(at.Y, _targetHeight, MathF.Exp(-8 * Time.Delta)) : at.Y;
        at.Y = _targetHeight;
        var rotation = Rotation.FromEuler(pitch, heading, 0);
        var wish = at + targetOffset + Vector3.Transform(new Vector3(shoulder * RoomBeside, 0, -distance), rotation);
        (Transform.Position, Transform.Rotation) = (FindRoom(at + Vector3.UnitY * EyeHeight, wish) + _shake, rotation);
    }

    /// <summary>Less on a narrow screen, on which the target would leave the picture.</summary>
    private static float RoomBeside =>
        Host.Current.Display.Size is { Height: > 0 } size ? Math.Min(1, size.Width * 9f / (size.Height * 16)) : 1;

    /// <summary>On the way from the unit to where the camera would like to be, as far as walls let it.</summary>
    private Vector3 FindRoom(Vector3 eyes, Vector3 wish)
    {
        var way = wish - eyes;
        var (length, wall) = (way.Length(), float.PositiveInfinity);
        var count = PhysicsWorld.Current.SweepSphereAll(
            eyes,
            Thickness,
            way / length,
            length * distanceMax / distance,
            _hits,
            GameLayers.Ground
        );
        for (var i = 0; i < count; i++)
            if (_hits[i].Collider.Body == null)
                wall = Math.Min(wall, _hits[i].Distance);
        if (float.IsFinite(wall))
            length = wall;
        return eyes + Vector3.Normalize(way) * length;
    }

    private void SeeThroughWhoIsNear()
    {
        var units = Match.Scene?.units;
        for (var i = 0; i < units?.Count; i++)
        {
            var unit = units[i];
            var away = Vector3.Distance(unit.position + Vector3.UnitY * EyeHeight, Transform.Position);
            unit.unitSkin.OrNull()?.Alpha = Math.Clamp((away - Gone) / (Whole - Gone), Faintest, 1);
        }
    }

    private void LookFromAbove()
    {
        var wish = target!.Position + topViewOffset;
        var at = Transform.Position - _shake;
        Transform.Position = new Vector3(Smooth(at.X, wish.X, ref _topSpeed.X), wish.Y, Smooth(at.Z, wish.Z, ref _topSpeed.Z)) + _shake;
        Transform.Rotation = Rotation.FromEuler(topViewAngle);
    }

    /// <summary>A spring that never swings past its aim.</summary>
    private float Smooth(float from, float to, ref float speed)
    {
        if (smoothTime <= 0 || Time.Delta == 0)
            return smoothTime <= 0 ? to : from;
        var (stiffness, offset) = (2 / smoothTime, from - to);
        var ebb = MathF.Exp(-stiffness * Time.Delta);
        var pull = (speed + stiffness * offset) * Time.Delta;
        speed = (speed - stiffness * pull) * ebb;
        return to + (offset + pull) * ebb;
    }

    /// <summary>In hide and seek those who were found look on from wherever they like.</summary>
    private bool Fly()
    {
        if (MyPlayerUnit.Get() is not { isObserver: true } me || Match.Scene?.room.mode != RoomMode.HIDEANDSEEK)
            return isFrezeMove = false;
        isFrezeMove |= me.CanHideAndSeekObserving();
        if (!isFrezeMove)
            return false;
        var push = me.Push * FlightSpeed;
        Transform.Rotation = Rotation.FromEuler(pitch, heading, 0);
        Transform.Position += Transform.Forward * push.Y + Transform.Right * push.X;
        return true;
    }
}
