using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>
/// Beside a map's camera for the end: it comes round from behind the player's unit to its face, and confetti falls on a winner. If there is
/// a better view beside that, the unit turns towards it. A room that is seen from above is open in front, and a corner behind, so the camera
/// stays on that side.
/// </summary>
public sealed class EndCamera : Component
{
    private const float TurnSeconds = 1.4f;

    /// <summary>Afterwards it goes on slowly, so that the picture does not freeze before the result comes.</summary>
    private const float DegreesPerSecond = 4;

    private const float DegreesDown = 9,
        DegreesDownBelowFriends = 0, // who cheer up there
        DegreesDownToFallen = 42; // a figure on the ground shows its face only from above

    // In blocks
    private const float Distance = 5.2f,
        CameraRadius = 0.3f,
        ChestHeight = 1.3f,
        KneeHeight = 0.4f,
        HeightOfPerson = 1.8f,
        ConfettiHeight = 3.6f,
        EnoughRoom = 4, // a lamp behind that is no reason to look at the player from the side
        WidthOfView = 0.8f, // so far beside the player nothing should stand before the picture
        DistanceToSideWall = 3.5f,
        DistanceOfFall = 1,
        HeightOfFriends = 2;

    /// <summary>Towards a wall beside the player, so that one does not see past its end.</summary>
    private const float DegreesToSideWall = 35;

    /// <summary>A boss belongs into the picture, whether it lies there or has won, but beside the player.</summary>
    private const float WidthOfBoss = 2,
        HeightOfGiant = 4, // whose head no picture of the player has room for
        DistanceOfGiant = 20;

    // That many degrees are as bad as one block less room
    private const float DegreesOfDetour = 60,
        DegreesOfMisplacement = 10;

    /// <summary>Degrees from the middle of a picture to its side, and to that of the player.</summary>
    private const float HalfOfView = 37,
        HalfOfPlayer = 9;

    private const float SecondsToLook = 4;

    /// <summary>Steps on the way round at which something may be in the way.</summary>
    private const int StepsToCheck = 6;

    /// <summary>Degrees from the lower to the upper edge. For a large hat it may be more.</summary>
    private const float FieldOfView = 46,
        FieldOfViewUpright = 62;

    // Of the picture's height
    private const float FreeBelow = 0.05f,
        FreeAbove = 0.03f,
        LowestCeiling = 0.5f; // wherever a server writes

    /// <summary>A thing that somebody hides as has at least that part of the room to itself.</summary>
    private const float MinOfRoom = 0.5f;

    /// <summary>By which the picture follows what it shows, within a second.</summary>
    private const float PaceOfFraming = 8;

    public ParticleSystem confetti = null!;

    /// <summary>Degrees from the face, and whether it comes round the long way. The first is the best, as long as nothing is in the way.</summary>
    private static readonly (float Aside, bool IsLongWay)[] Ways =
    [
        .. from step in Enumerable.Range(0, 17)
        from isLongWay in new[] { false, true }
        select (15f * (step % 2 == 0 ? step / 2 : -(step + 1) / 2), isLongWay),
    ];

    /// <summary>How a picture without walls close by compares with one full of them, in blocks of room.</summary>
    private const float WorthOfOutlook = 3;

    /// <summary>The same for the player's legs behind what is never made glass, such as blocks.</summary>
    private const float WorthOfLegs = 3;

    /// <summary>The lines of sight by which that is judged, in degrees from the middle, and how far behind the player something is close.</summary>
    private static readonly float[] Outlook = [-30, -20, -10, 10, 20, 30];
    private const float DistanceBehind = 2.5f;

    /// <summary>With less on the best of these ways, the unit looks at a wall.</summary>
    private const float MinClearness = 3;

    /// <summary>Degrees from where the camera would like to stand in a room that is seen from above.</summary>
    private static readonly float[] Detours = [.. Enumerable.Range(-10, 21).Select(static step => 15f * step)];

    private Transform? _target;

    /// <summary>Of the camera. Degrees, as all of them.</summary>
    private float _start,
        _turn;

    /// <summary>Of the unit.</summary>
    private float _heading,
        _unitTurn;
    private float _passed;
    private bool _isBelowFriends;
    private MovableUnit? _giant;

    /// <summary>Where the last word begins, as a share of the picture's height. When it fades, nothing moves.</summary>
    private float _ceiling = 1;

    /// <summary>The unit's lowest and its highest point, as rises of the lines of sight.</summary>
    private float _low,
        _high;

    /// <summary>Of the unit, to that of a person: who hides as a melon wants a closer look.</summary>
    private float _size = 1;

    /// <summary>Where the unit was when the way was chosen, and in the last frame.</summary>
    private Vector3 _chosenAt,
        _lastPlace;

    protected override void OnEnable()
    {
        if (Scene_Game.Get() is not { observeCamera: { } follower } scene)
            return;
        _target = follower.target;
        confetti.SetActive(scene.room.myTRoomPlayer is { } me && Popup_GameResult.HasWon(me));
        ChooseWay(follower.Transform.Euler.Y);
        _ceiling = 1;
        Look(pace: 1);
    }

    protected override void OnDisable() => ShowSigns(true);

    /// <summary>Circles, pointers and what can be taken, with the beams over it, belong to the match.</summary>
    private static void ShowSigns(bool shown)
    {
        if (Scene_Game.Get() is not { IsAlive: true } scene)
            return;
        scene.fieldDrops.Show(shown);
        foreach (var unit in scene.units)
            if (unit.unitSkin.OrNull() is { IsFigure: false } skin && (unit.resUnit.height == 0 || HasBeam(skin)))
                skin.SetActive(shown);

        static bool HasBeam(UnitSkin thing) => thing.GetComponentInChildren<NearBeamFade>(includeInactive: true) != null;
    }

    /// <param name="start">Where the camera looks now.</param>
    private void ChooseWay(float start)
    {
        (_start, _passed, _turn, _unitTurn, _isBelowFriends, _giant) = (start, 0, 0, 0, false, null);
        if (!_target.IsAlive())
            return;
        _heading = _target.Euler.Y;
        _chosenAt = Feet;
        _size = Math.Clamp((MyPlayerUnit.Get()?.resUnit.height ?? HeightOfPerson) / HeightOfPerson, 0.75f, 1);
        var scene = Scene_Game.Get()!;
        if (scene.observeCamera.enableTopView)
        {
            var boss = scene.units.FirstOrDefault(static unit => unit.resUnit.width > WidthOfBoss);
            var wish = boss != null ? 0 : DegreesToSideWall * ((HasWallAt(1) ? 1 : 0) - (HasWallAt(-1) ? 1 : 0));
            _turn = Detours
                .Select(detour => wish + detour)
                .MaxBy(turn =>
                    RoomAt(turn)
                    - MathF.Abs(turn - wish) / DegreesOfDetour
                    - (boss == null ? 0 : (DegreesOutside(boss, turn) + DegreesBefore(boss, turn)) / DegreesOfMisplacement)
                );
            GameObject.GetComponent<NearUnitFade>()?.madeRoomFor = boss != null && DegreesBefore(boss, _turn) < HalfOfPlayer ? boss : null;
            FaceCamera();
        }
        else
        {
            _giant = scene.units.FirstOrDefault(unit =>
                unit.resUnit.height > HeightOfGiant && Vector3.Distance(unit.position, _chosenAt) < DistanceOfGiant
            );
            _turn = TurnOf(Ways.MaxBy(way => ClearnessOf(TurnOf(way)) + BeautyOf(TurnOf(way)) - MathF.Abs(way.Aside) / DegreesOfDetour));
            FaceCamera();
            if (ClearnessOf(_turn) < MinClearness)
            {
                // At once: the way there is as narrow
                _start += Detours.MaxBy(turn => ClearnessAt(turn) + BeautyOf(turn) - MathF.Abs(turn) / DegreesOfDetour);
                _turn = 0;
                _isBelowFriends = scene.units.Any(unit =>
                    unit.IsAllyWith(MyPlayerUnit.Get()!) && unit.position.Y > _chosenAt.Y + HeightOfFriends
                );
                FaceCamera();
            }
        }
    }

    protected override void OnLateUpdate()
    {
        _passed += Time.Delta;
        if (_target.IsAlive())
        {
            var hasLanded = Feet == _lastPlace && Vector3.Distance(_lastPlace, _chosenAt) > DistanceOfFall;
            _lastPlace = Feet;
            if (hasLanded) // somebody has pushed it off at the last moment
                ChooseWay(Transform.Euler.Y);
        }
        Look(Math.Min(1, Time.Delta * PaceOfFraming));
    }

    private void Look(float pace)
    {
        ShowSigns(false);
        if (!_target.IsAlive())
            return;
        var part = Math.Min(1, _passed / TurnSeconds);
        var turned = part * part * (3 - 2 * part);
        if (_unitTurn != 0 && MyPlayerUnit.Get() is { tunit.dead: false } me)
            me.starter.FPSmotor.Reset(_heading + _unitTurn * turned, 0);
        var way = _turn * turned + DegreesPerSecond * _passed;
        Transform.Rotation = FacingAfter(way);
        Transform.Position = PlaceAfter(way, RoomAfter(way, GameLayers.Ground));
        confetti.Transform.Position = Feet + Vector3.UnitY * ConfettiHeight;
        Frame(GetComponent<Camera>()!, pace);
    }

    /// <summary>Puts the whole unit into the middle of what the last word leaves of the picture.</summary>
    /// <param name="pace">The part of the way there that the picture moves now.</param>
    private void Frame(Camera view, float pace)
    {
        var area = view.PixelArea;
        var (low, high) = FindEnds();
        if (area.Height == 0 || low >= high)
            return; // minimised, or not to be seen
        if (GameManager.Get().GetPopup<Popup_DirectingLabel>()?.contentsRT is { } word)
            _ceiling += (Math.Clamp(word.ToScreen(new Vector2(0, word.Rect.Y)).Y / area.Height, LowestCeiling, 1) - _ceiling) * pace;
        if (_passed > TurnSeconds)
            (low, high) = (Math.Min(low, _low), Math.Max(high, _high)); // it leaps for joy, and the picture stands still
        _low += (low - _low) * pace;
        _high += (high - _high) * pace;
        var usual = float.DegreesToRadians(area.Width < area.Height ? FieldOfViewUpright : FieldOfView);
        var free = _ceiling - FreeAbove - FreeBelow;
        var fullest = (_high - _low) / free;
        var height = Math.Clamp(2 * MathF.Tan(usual / 2), fullest, fullest / MinOfRoom);
        view.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(height / 2));
        view.Shift = new Vector2(0, FreeBelow + free / 2 - 0.5f - (_high + _low) / 2 / height);
    }

    private (float Low, float High) FindEnds()
    {
        var (low, high) = (float.PositiveInfinity, float.NegativeInfinity);
        foreach (var model in Figure?.GameObject.GetComponentsInChildren<BlockModel>() ?? [])
            for (var corner = 0; corner < 8; corner++)
            {
                var (least, most) = (model.Bounds.Min, model.Bounds.Max);
                var at = new Vector3(
                    (corner & 1) == 0 ? least.X : most.X,
                    (corner & 2) == 0 ? least.Y : most.Y,
                    (corner & 4) == 0 ? least.Z : most.Z
                );
                var seen = Transform.InverseTransformPoint(model.Transform.TransformPoint(at));
                var rise = seen.Y / Math.Max(seen.Z, CameraRadius);
                (low, high) = (Math.Min(low, rise), Math.Max(high, rise));
            }
        return (low, high);
    }

    private void FaceCamera() => _unitTurn = Rotation.Difference(_heading, _start + _turn + 180);

    private UnitSkin? Figure => _target!.GetComponent<MovableUnit>()?.unitSkin.OrNull();

    /// <summary>Those of the figure, which may still come down from where its unit was stopped.</summary>
    private Vector3 Feet => (Figure?.Transform ?? _target!).Position;

    private Vector3 Chest => Feet + Vector3.UnitY * ChestHeight * _size;

    private float FullDistance => Distance * _size;

    private float TurnOf((float Aside, bool IsLongWay) way)
    {
        var turn = Rotation.Difference(_start, _target!.Euler.Y + 180 + way.Aside);
        return way.IsLongWay ? turn - MathF.CopySign(360, turn) : turn;
    }

    /// <summary>
    /// How much room there is on the way, and whether both sides of the player can be seen at its end. Beside a wall it would come so near
    /// that the picture shows the inside of the figure, and what it would pass through cannot be made glass fast enough.
    /// </summary>
    private float ClearnessOf(float turn) =>
        Math.Min(EnoughRoom, Enumerable.Range(1, StepsToCheck).Min(step => RoomAfter(turn * step / StepsToCheck, GameLayers.Solid)))
        - CoverAt(turn);

    /// <summary>The same without the way.</summary>
    private float ClearnessAt(float turn) => Math.Min(EnoughRoom, RoomAt(turn, GameLayers.Solid)) - CoverAt(turn);

    private float CoverAt(float turn) =>
        (IsCovered(turn, WidthOfView / 2, ChestHeight, WidthOfView) ? 1 : 0)
        + (IsCovered(turn, -WidthOfView / 2, ChestHeight, WidthOfView) ? 1 : 0)
        + (IsCovered(turn, 0, KneeHeight) ? 1 : 0)
        + (HidesLegs(turn) || HidesLegs(turn + DegreesPerSecond * SecondsToLook) ? WorthOfLegs : 0);

    private bool HidesLegs(float turn) => IsCovered(turn, 0, KneeHeight, layers: GameLayers.Ground);

    /// <summary>How much the picture shows of the world rather than of one wall or of a giant without a head, in blocks of room.</summary>
    private float BeautyOf(float turn)
    {
        var (eye, facing) = (PlaceAfter(turn, RoomAt(turn)), FacingAfter(turn));
        var open = Outlook.Count(aside =>
        {
            var way = Vector3.Transform(Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, aside, 0)), facing);
            var length = (FullDistance + DistanceBehind) / MathF.Cos(float.DegreesToRadians(aside));
            return !PhysicsWorld.Current.Raycast(eye, way, length, out _, GameLayers.Solid);
        });
        return WorthOfOutlook * open / Outlook.Length - (_giant == null ? 0 : DegreesInside(_giant, turn) / DegreesOfMisplacement);
    }

    /// <summary>At the end of the way and a little beyond. Things in a room are made glass.</summary>
    private float RoomAt(float turn, int layers = GameLayers.Ground) =>
        Math.Min(RoomAfter(turn, layers), RoomAfter(turn + DegreesPerSecond * SecondsToLook, layers));

    /// <summary>How much of the boss that picture cuts off.</summary>
    private float DegreesOutside(MovableUnit boss, float turn)
    {
        var (aside, half) = SightOf(boss, turn);
        return Math.Max(0, aside + half - HalfOfView);
    }

    /// <summary>How much of it that picture shows.</summary>
    private float DegreesInside(MovableUnit giant, float turn)
    {
        var (aside, half) = SightOf(giant, turn);
        return Math.Max(0, HalfOfView + half - aside);
    }

    /// <summary>How much of it is one with the player, or hides the player.</summary>
    private float DegreesBefore(MovableUnit boss, float turn)
    {
        var (aside, half) = SightOf(boss, turn);
        return Math.Max(0, half + HalfOfPlayer - aside);
    }

    /// <summary>Degrees from the middle of the picture to that of the boss, and from there to its side.</summary>
    private (float Aside, float Half) SightOf(MovableUnit boss, float turn)
    {
        var way = (boss.position - PlaceAfter(turn, RoomAt(turn))) with { Y = 0 };
        var aside = Rotation.Difference(_start + turn, float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)));
        return (MathF.Abs(aside), float.RadiansToDegrees(MathF.Atan2(boss.resUnit.height / 2, way.Length())));
    }

    /// <summary>Whether anything stands between the camera and the place so far to the player's right in the picture, and so high.</summary>
    /// <param name="width">Of the view to it: a post would slip between two lines.</param>
    private bool IsCovered(float turn, float right, float height, float width = 0, int layers = GameLayers.Solid | 1 << GameLayers.Looks)
    {
        var facing = FacingAfter(turn);
        var start = PlaceAfter(turn, FullDistance);
        var way = Feet + (Vector3.UnitY * height + Vector3.Transform(Vector3.UnitX, facing) * right) * _size - start;
        return PhysicsWorld.Current.SweepSphere(start, width / 2, way, way.Length() - width / 2, out _, layers);
    }

    /// <param name="side">1 to the right in the picture, -1 to the left.</param>
    private bool HasWallAt(float side)
    {
        var way = Vector3.Transform(Vector3.UnitX * side, Rotation.FromEuler(0, _start, 0));
        return PhysicsWorld.Current.Raycast(Chest, way, DistanceToSideWall, out _, GameLayers.Solid);
    }

    private Vector3 PlaceAfter(float way, float distance) => Chest - Vector3.Transform(Vector3.UnitZ, FacingAfter(way)) * distance;

    private Quaternion FacingAfter(float way)
    {
        var down =
            MyPlayerUnit.Get()?.tunit.dead == true ? DegreesDownToFallen
            : _isBelowFriends ? DegreesDownBelowFriends
            : DegreesDown;
        return Rotation.FromEuler(down, _start + way, 0);
    }

    /// <summary>How far it can stay away there.</summary>
    private float RoomAfter(float way, int layers)
    {
        var back = Vector3.Transform(-Vector3.UnitZ, FacingAfter(way));
        return PhysicsWorld.Current.SweepSphere(Chest, CameraRadius, back, FullDistance, out var wall, layers)
            ? wall.Distance
            : FullDistance;
    }
}
