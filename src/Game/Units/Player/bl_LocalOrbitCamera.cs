using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Voxel;

namespace Hubbub.Game.Units;

/// <summary>
/// Looks at the player's unit from behind. A drag turns it, walls keep it before them, and after a while without a drag it turns along with
/// the unit's steps. It can also look down from above, or fly about for those who only watch.
/// </summary>
public sealed partial class bl_LocalOrbitCamera : Component
{
    /// <summary>In blocks. No corner of the picture may lie in a wall beside the camera.</summary>
    private const float CameraRadius = 0.3f;

    /// <summary>Of a view that is only told its direction.</summary>
    private const float DegreesDownAhead = 10;

    /// <summary>From above, the unit stays so near the middle of the picture: 1 is its edge.</summary>
    private const float MaxAside = 0.45f;

    /// <summary>In blocks. From the middle of a room to where the controls would begin to cover the unit.</summary>
    private const float FarthestToFront = 4;

    /// <summary>In blocks, over the ground: about the eyes of a unit.</summary>
    private const float LowestFlight = 1.4f;

    /// <summary>Above the unit. From higher up one would see, and fly, over the edges of the map.</summary>
    private const float HighestFlight = 8;

    /// <summary>Between a flight and things. From nearer, one of them would fill the picture.</summary>
    private const float FlightRadius = 1;

    /// <summary>The edges of the map stop units, but not the view from behind one.</summary>
    private const int Edges = 1 << GameLayers.PlatformsForSkill;

    /// <summary>In blocks. Less is only how numbers are rounded.</summary>
    private const float SmallestBump = 0.001f;

    /// <summary>What it turns about.</summary>
    public Transform? target;

    public Vector3 targetOffset = new(0, 1, 0);
    public float distance = 30;
    public float distanceMin = 1;

    /// <summary>Also how far back it looks for walls.</summary>
    public float distanceMax = 40;

    /// <summary>A map may want it higher and farther back than units have it.</summary>
    public float rise,
        retreat;

    // Degrees down
    public float yMinLimit = 50;
    public float yMaxLimit = 50;

    /// <summary>How far it stays away from a wall.</summary>
    public float raycastOffset = 0.2f;

    // From above
    public bool enableTopView;
    public float smoothTime = 0.3f;
    public float distanceXToTarget;
    public float distanceZToTarget = -8;
    public float minY = 2;
    public Vector3 angleStart;

    /// <summary>
    /// The nearer the unit comes to a side of the room, the more the view from above looks back into it: by this share of the unit's way from
    /// the middle.
    /// </summary>
    public float lookBack;

    private readonly CastHit[] _hits = new CastHit[32];
    private Vector2 _currentVelocity;
    private (float Above, float Behind)? _usual;
    private Vector3 shakePos;

    public Camera? camera { get; private set; }

    /// <summary>Degrees: where it looks along the ground.</summary>
    public float rotationYAxis { get; private set; }

    /// <summary>Degrees: how far down it looks.</summary>
    public float rotationXAxis { get; private set; }

    /// <summary>Stands still and does not listen.</summary>
    [RuntimeState]
    public bool isLock { get; set; }

    /// <summary>Flies about where the player likes, until somebody calls it back.</summary>
    [RuntimeState]
    public bool IsFrezeMove { get; set; }

    public static float ClampAngle(float angle, float min, float max)
    {
        if (angle < -360)
            angle += 360;
        if (angle > 360)
            angle -= 360;
        return Math.Clamp(angle, min, max);
    }

    public void SetLock(bool isLock) => this.isLock = isLock;

    /// <summary>Looks along a direction on the ground.</summary>
    public void SetDirectionView(Vector3 dir) =>
        SetView(float.RadiansToDegrees(MathF.Atan2(dir.X, dir.Z)), MathF.Max(DegreesDownAhead, yMinLimit));

    /// <summary>Looks that way, in degrees: to the right, and down.</summary>
    public void SetView(float yaw, float pitch)
    {
        rotationYAxis = yaw;
        rotationXAxis = pitch;
        Transform.Rotation = Rotation.FromEuler(pitch, yaw, 0);
    }

    /// <summary>Goes on from the way that its transform looks now.</summary>
    public void TakeRotation()
    {
        velocityX = velocityY = 0;
        rotationYAxis = Transform.LocalEuler.Y;
        rotationXAxis = Rotation.Difference(0, Transform.LocalEuler.X); // 350 is a little up, not far down
        isLock = false;
    }

    public void ShakeCam(float amount, float duration)
    {
        if (!Host.Current.Interface.LessMotion)
            Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            try
            {
                for (var passed = 0f; passed <= duration; passed += Time.Delta)
                {
                    var angle = Host.Current.Random.NextSingle() * MathF.Tau;
                    shakePos = new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * (MathF.Sqrt(Host.Current.Random.NextSingle()) * amount);
                    yield return null;
                }
            }
            finally
            {
                shakePos = default;
            }
        }
    }

    /// <summary>Above the target at once: a match that waits for its player has no time in which it would come there.</summary>
    public void SkipWay()
    {
        if (enableTopView && target.IsAlive())
            (Transform.Position, _currentVelocity) = (PlaceAbove, default);
    }

    private Vector3 PlaceAbove => target!.Position + new Vector3(distanceXToTarget, minY, distanceZToTarget);

    /// <summary>Beside the unit there would be the top of a wall otherwise, and half of the picture would show what is behind it.</summary>
    private void LookBackIntoRoom()
    {
        if (lookBack == 0 || camera == null)
            return;
        var (above, behind) = _usual ??= (minY, distanceZToTarget);
        var area = camera.PixelArea;
        var breadth = -behind * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)) * area.Width / area.Height;
        distanceXToTarget = Math.Clamp(-lookBack * target!.Position.X, -MaxAside * breadth, MaxAside * breadth);
        distanceZToTarget = behind + lookBack * Math.Clamp(-target.Position.Z, 0, FarthestToFront) - RetreatFromAbove;
        minY = above + RiseFromAbove;
        KeepGiantsInPicture(camera);
    }

    /// <summary>One step of following the target from above.</summary>
    public void SetEnableTopView()
    {
        var wish = PlaceAbove;
        if (smoothTime > 0)
        {
            // A speed for each axis: with one for both, a step to the side would also rock the camera back and forth.
            // An upright picture is narrow, and whoever runs aside would soon be beyond its edge.
            var breadth = camera is { HalfExtent: var half } ? Math.Min(1, half.X / half.Y) : 1; // also while the window is minimised
            wish.X = SmoothDamp(Transform.Position.X, wish.X, smoothTime * breadth * breadth, ref _currentVelocity.X);
            wish.Z = SmoothDamp(Transform.Position.Z, wish.Z, smoothTime, ref _currentVelocity.Y);
        }
        Transform.Position = wish + shakePos;
        Transform.Rotation = Rotation.FromEuler(angleStart);
    }

    protected override void OnEnable() => TakeRotation();

    protected override void OnStart()
    {
        camera = GetComponent<Camera>();
        GetComponent<Rigidbody>()?.Constraints |= BodyConstraints.FreezeRotation;
        isFollow = MyPlayer.Get()?.isFollowCamearMode == true;
        isLock = false;
    }

    protected override void OnDisable() => Reset();

    protected override void OnLateUpdate() => FollowTarget();

    /// <summary>The step of one frame.</summary>
    public void FollowTarget()
    {
        if (isLock)
            return;
        ReadTouches();
        if (!target.IsAlive())
            return;
        if (enableTopView)
        {
            MakeRoomForGiants();
            LookBackIntoRoom();
            SetEnableTopView();
            return;
        }
        var sensitivity = 2 * Math.Max(0.1f, GameManager.Get().sensitivity);
        SetView(rotationYAxis + velocityX * sensitivity, ClampAngle(rotationXAxis - velocityY * sensitivity, yMinLimit, yMaxLimit));
        MakeRoomForGiants();
        StayAboveFalls();
        if (!Fly())
            Transform.Position = FindPlace(target.Position + targetOffset + (Rise + HeightAboveFall) * Vector3.UnitY) + shakePos;
    }

    /// <summary>Behind the pivot, or before the first wall on the way there.</summary>
    private Vector3 FindPlace(Vector3 pivot)
    {
        distance = Math.Clamp(distance, Math.Min(distanceMin, distanceMax), distanceMax);
        var wish = pivot - Transform.Forward * (distance + Retreat);
        var place = Sweep(pivot, -Transform.Forward, distanceMax + Retreat, out var isCovered) ?? wish;
        if (!isCovered)
            return place;

        // The pivot is above the head, and so may be in a lintel or a tree's crown, which would hide the unit. Its chest is always free.
        var chest = Vector3.Lerp(target!.Position, pivot, 0.5f);
        return Sweep(chest, Throwing.Normalised(place - chest), Vector3.Distance(chest, place), out _) ?? place;
    }

    /// <summary>The place before the first wall along a line; none without a wall.</summary>
    /// <param name="isCovered">The line begins in something, which has no side to stay on.</param>
    private Vector3? Sweep(Vector3 start, Vector3 way, float length, out bool isCovered)
    {
        isCovered = false;
        Vector3? place = null;
        var nearest = float.PositiveInfinity;
        var count = PhysicsWorld.Current.SweepSphereAll(start, CameraRadius, way, length, _hits, GameLayers.Ground);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            if (hit.Collider.GetComponent<ChunkRenderer>() != null || hit.Collider.GetComponent<IHitMark>() != null)
                continue; // built walls and what one hits open, or there would be nothing of the unit but its hat, or not even that
            isCovered |= hit.Distance <= 0;
            if (hit.Distance <= 0 || hit.Distance >= nearest)
                continue;
            nearest = hit.Distance;
            place = hit.Point + hit.Normal * raycastOffset;
        }
        return place;
    }

    /// <summary>A spring that never swings past its aim.</summary>
    private static float SmoothDamp(float from, float to, float seconds, ref float speed)
    {
        var stiffness = 2 / seconds;
        var offset = from - to;
        var ebb = MathF.Exp(-stiffness * Time.Delta);
        var pull = (speed + stiffness * offset) * Time.Delta;
        speed = (speed - stiffness * pull) * ebb;
        return to + (offset + pull) * ebb;
    }

    /// <summary>In hide and seek those who only watch look on from wherever they like.</summary>
    private bool Fly()
    {
        if (Match.Scene?.room is not { mode: RoomMode.HIDEANDSEEK, observing: true } || MyPlayerUnit.Get() is not { } me)
            return false;
        if (!IsFrezeMove && me.CanHideAndSeekObserving())
        {
            IsFrezeMove = true;
            ReturnToMap();
            GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED); // a way back is offered
        }
        if (IsFrezeMove)
        {
            var way = me.moveVelocity * (Time.Delta * CharacterMotor.ReferenceRate);
            FlyOn(Transform.Forward * way.Y + Transform.Right * way.X);
        }
        return IsFrezeMove;
    }

    /// <summary>A flight that began beyond an edge could not come back.</summary>
    private void ReturnToMap()
    {
        var way = Transform.Position - target!.Position;
        if (PhysicsWorld.Current.Raycast(target.Position, way, way.Length(), out var edge, Edges))
            Transform.Position = edge.Point + edge.Normal * FlightRadius;
    }

    /// <summary>Walls stop it, and the ground before it: it looks down, so it would soon fly where nothing is to be seen.</summary>
    private void FlyOn(Vector3 step)
    {
        var place = Transform.Position;
        step = SlideAlongWalls(place, step);
        if (Vector3.Distance(step, SlideAlongWalls(place, step)) > SmallestBump)
            return; // a corner
        if (PhysicsWorld.Current.Raycast(place, -Vector3.UnitY, LowestFlight - step.Y, out var ground, GameLayers.Ground))
            step.Y = Math.Max(step.Y, Math.Min(0, LowestFlight - ground.Distance));
        if (target.IsAlive())
            step.Y = Math.Min(step.Y, Math.Max(0, target.Position.Y + HighestFlight - place.Y));
        Transform.Position = place + step;
    }

    private Vector3 SlideAlongWalls(Vector3 place, Vector3 step)
    {
        var count = PhysicsWorld.Current.SweepSphereAll(place, FlightRadius, step, step.Length(), _hits, GameLayers.Solid | Edges);
        foreach (var hit in _hits.AsSpan(0, count))
            step -= hit.Normal * Math.Min(0, Vector3.Dot(step, hit.Normal));
        return step;
    }
}
