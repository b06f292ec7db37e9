using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera: units that come so near that they would fill its picture are not drawn, and neither are their names
/// (<see cref="NameFade"/>). Who else stands before the followed unit stays, but that is drawn over him.
/// </summary>
public sealed class NearUnitFade : Component
{
    private const float FadeSeconds = 0.15f,
        SecondsToMind = 0.1f, // who only runs past stays as it is
        SecondsToStay = 0.4f, // and who has been in the way does not blink
        Edge = 0.1f,
        EdgeFromBehind = 0.4f, // heads and hats are broader than the body, and higher
        EdgeOfFoe = 0.1f, // but one wants to see who bites from the side
        DistanceOfCrowd = 3,
        SecondsOfCrowd = 2;

    /// <summary>From above, a monster looks broader to each side than the body that others bump into: by this share of its width.</summary>
    private const float BreadthFromAbove = 0.15f;

    /// <summary>Who is so much nearer to the camera than the followed unit fills the picture, and can hardly reach that.</summary>
    private const float ShareOfWay = 0.65f;

    private const int MinCrowd = 2; // or one who is in the way
    private const int RankOfOthers = 1,
        RankOfAimed = 2,
        RankOfTarget = Material.HighestRank;
    private const float HeightOfPerson = 1.8f;

    // Shares of a figure's height
    private const float Middle = 0.5f,
        Legs = 0.15f;

    /// <summary>Nearer than this one sees through the followed unit, which is always in the middle of the picture.</summary>
    private const float NearestSolidTarget = 3,
        AlphaOfNearTarget = 0.4f;

    /// <summary>For the monster in a fight seen from above, and for who looks for a hider: those must be seen.</summary>
    public const float CoveringAlphaOfFoe = 0.42f;

    /// <summary>From the camera to the line between a unit's feet and its top.</summary>
    public float nearest = 1.9f;

    /// <summary>The same for the unit that the camera follows, which has nothing else to stand for it.</summary>
    public float nearestTarget = 1;

    /// <summary>One also sees through who covers the followed unit from farther away, but still fills the picture.</summary>
    public float coveringAlpha = 0.3f;

    /// <summary>Nobody is drawn who stands before the followed unit, and nobody has a line or a shell around it.</summary>
    public bool clearsView;

    /// <summary>The camera leaves room beside it, so it is drawn all the same.</summary>
    public MovableUnit? madeRoomFor;

    /// <summary>For how long each has been in the way.</summary>
    private readonly Dictionary<MovableUnit, float> _covering = [];

    private float _secondsInCrowd;

    /// <summary>It was just switched on: units look as they should at once, without a fade.</summary>
    private bool _isNew;

    /// <summary>The camera looks from behind a unit, and not from above.</summary>
    private bool _isBehind;

    /// <summary>The followed unit.</summary>
    private MovableUnit? _target;

    protected override void OnEnable() => _isNew = true;

    protected override void OnLateUpdate()
    {
        if (Match.Scene is not { } scene)
            return;
        var step = _isNew ? 1 : Time.UnscaledDelta / FadeSeconds;
        _isNew = false;
        _isBehind = scene.observeCamera is { enableTopView: false };
        _target = FindTarget(scene.units);
        foreach (var unit in _covering.Keys)
            if (!unit.IsAlive)
                _covering.Remove(unit); // in a town people come and go for hours
        var crowd = 0;
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i];
            if (unit.unitSkin.OrNull() is not { } skin)
                continue;
            var covers = _target != null && unit != _target && Covers(unit, _target);
            var alpha = AlphaOf(unit, covers);
            skin.Alpha += Math.Clamp(alpha - skin.Alpha, -step, step);
            skin.Rank =
                unit == _target ? RankOfTarget
                : unit == MyPlayerUnit.Get()?.aimedUnit ? RankOfAimed
                : skin.IsFigure ? RankOfOthers
                : 0;
            unit.LetBuffsBeSeen(!clearsView && skin.Alpha == 1); // a shell would cover all that one sees through
            if (_isBehind && _target != null && unit != _target && !unit.tunit.dead)
                crowd +=
                    covers && alpha > 0 && skin.IsFigure ? MinCrowd
                    : Crowds(unit, _target) ? 1
                    : 0;
            skin.ShowInCrowd(_isBehind && unit.isCameraTarget && _secondsInCrowd > 0);
            skin.HideLines(clearsView);
            NameFade.Apply(unit, _isBehind, covers, Transform.Position);
        }
        _secondsInCrowd = crowd >= MinCrowd ? SecondsOfCrowd : Math.Max(0, _secondsInCrowd - Time.UnscaledDelta);
    }

    private float AlphaOf(MovableUnit unit, bool covers)
    {
        var eye = Transform.Position;
        var distance = Vector3.Distance(eye, Vector3.Clamp(eye, unit.position, unit.top));
        if (_isBehind && unit.isCameraTarget)
            return distance < nearestTarget ? 0
                : distance < NearestSolidTarget ? AlphaOfNearTarget
                : 1;
        var isNear = distance < nearest * (_isBehind && (_target == null || !unit.IsFoeOf(_target)) ? SizeOf(unit) : 1);
        if (_target == null || unit == _target || unit == madeRoomFor)
            return isNear ? 0 : 1;
        isNear |= clearsView && DepthOf(unit) < DepthOf(_target);
        if (!clearsView && !_target.isThing && unit.isThing) // to see through it would give the hider away
            return isNear ? 0 : 1;
        var isHunter = _target.isThing && unit.IsFoeOf(_target); // a hider wants to see all around, and that one, too
        var fills = (covers || isHunter) && distance < ShareOfWay * Vector3.Distance(eye, _target.position);
        var isInTheWay = _isBehind ? IsInTheWay(unit, isNear || fills) : covers;
        return isNear ? 0
            : !isInTheWay ? 1
            : _isBehind && !isHunter ? coveringAlpha
            : CoveringAlphaOfFoe;
    }

    /// <summary>One of them could be taken for the other.</summary>
    private static bool Crowds(MovableUnit unit, MovableUnit target) =>
        Vector3.Distance(unit.position, target.position) < DistanceOfCrowd && (unit.IsFoeOf(target) || unit.IsAllyWith(target));

    /// <summary>What is three times as large as a person fills the picture from three times as far.</summary>
    private static float SizeOf(MovableUnit unit) => Math.Max(1, unit.resUnit.height / HeightOfPerson);

    private float DepthOf(MovableUnit unit) => Vector3.Dot(unit.position - Transform.Position, Transform.Forward);

    private bool IsInTheWay(MovableUnit unit, bool covers)
    {
        var seconds = Math.Max(0, _covering.GetValueOrDefault(unit) + (covers ? Time.UnscaledDelta : -Time.UnscaledDelta));
        _covering[unit] = covers && seconds >= SecondsToMind ? SecondsToStay : seconds;
        return seconds >= SecondsToMind;
    }

    private static MovableUnit? FindTarget(IReadOnlyList<MovableUnit> units)
    {
        for (var i = 0; i < units.Count; i++)
            if (units[i].isCameraTarget)
                return units[i];
        return null;
    }

    /// <summary>It stands in the line from the eye to the middle of the other one, or from behind to the legs.</summary>
    private bool Covers(MovableUnit unit, MovableUnit other)
    {
        var edge = unit.IsFoeOf(other) ? EdgeOfFoe : EdgeFromBehind;
        return Covers(unit, Vector3.Lerp(other.position, other.top, Middle), edge)
            || _isBehind && Covers(unit, Vector3.Lerp(other.position, other.top, Legs), edge);
    }

    private bool Covers(MovableUnit unit, Vector3 seen, float edgeFromBehind)
    {
        var eye = Transform.Position;
        var sight = seen - eye;
        var way = (unit.position - eye) with { Y = 0 };
        var length = (sight with { Y = 0 }).Length();
        var part = Vector3.Dot(way, sight) / (length * length);
        var off = sight * part - (unit.position - eye);
        var (girth, fall) = (unit.resUnit.width / 2 + (_isBehind ? edgeFromBehind : Edge), 0f);
        if (!_isBehind)
        {
            fall = -sight.Y * girth / length; // the line comes in through the top, or leaves below the feet of one who jumps
            girth += unit.resUnit.width * Math.Min(BreadthFromAbove, 2 * (1 - part)); // what stands beside the unit stays
        }
        return part is > 0 and < 1
            && off.Y + fall > -Edge
            && off.Y - fall < unit.resUnit.height + (_isBehind ? edgeFromBehind : Edge)
            && (off with { Y = 0 }).Length() < girth;
    }

    protected override void OnDisable()
    {
        _covering.Clear();
        foreach (var unit in Match.Scene?.units ?? [])
        {
            unit.unitSkin.OrNull()?.Alpha = 1;
            unit.unitSkin.OrNull()?.Rank = 0;
            unit.unitSkin.OrNull()?.ShowInCrowd(false);
            unit.unitSkin.OrNull()?.HideLines(false);
            unit.LetBuffsBeSeen(true);
            unit.starter.groupLabel.Alpha = 1;
        }
    }
}
