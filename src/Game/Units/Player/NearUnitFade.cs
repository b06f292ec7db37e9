using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a camera: units that come so near that they would fill its picture are not drawn, and neither are their names. Who else stands
/// before the followed unit stays, but that is drawn over him.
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

    /// <summary>From the camera to the line between a unit's feet and its top.</summary>
    public float nearest = 1.9f;

    /// <summary>The same for the unit that the camera follows, which has nothing else to stand for it.</summary>
    public float nearestTarget = 1;

    /// <summary>Nearer than this one sees through the followed unit, which is always in the middle of the picture.</summary>
    public float nearestSolidTarget = 3;

    public float nearTargetAlpha = 0.4f;

    /// <summary>The name of the followed unit hangs before what it faces, so one sees through it.</summary>
    public float targetLabelAlpha = 0.35f;

    /// <summary>Names beside the player's next target must not cover it.</summary>
    public float besideAimedLabelAlpha = 0.3f;

    /// <summary>A friend with a foe so near fights, and has a name and a bar at the edge of the picture.</summary>
    public float distanceOfFight = 5;

    /// <summary>How near to the target's middle, seen from the camera, what others say would cover it. 1 is exactly there.</summary>
    public float coveringWords = 0.97f;

    /// <summary>One also sees through who covers the followed unit from farther away, but still fills the picture.</summary>
    public float coveringAlpha = 0.3f;

    /// <summary>The same for the monster in a fight seen from above, and for who looks for a hider: those must be seen.</summary>
    public float coveringAlphaOfFoe = 0.42f;

    /// <summary>For how long each has been in the way.</summary>
    private readonly Dictionary<MovableUnit, float> _covering = [];

    private float _secondsInCrowd;

    /// <summary>Nobody has seen yet what fades.</summary>
    private bool _isNew;

    /// <summary>Nobody is drawn who stands before the followed unit, and nobody has a line or a shell around it.</summary>
    public bool clearsView;

    /// <summary>The camera leaves room beside it, so it is drawn all the same.</summary>
    public MovableUnit? madeRoomFor;

    protected override void OnEnable() => _isNew = true;

    protected override void OnLateUpdate()
    {
        var scene = Match.Scene;
        var eye = Transform.Position;
        var step = _isNew ? 1 : Time.UnscaledDelta / FadeSeconds;
        _isNew = false;
        var isBehind = scene?.observeCamera is { enableTopView: false };
        var target = scene == null ? null : FindTarget(scene.units);
        var seeks = !clearsView && target is { isThing: false };
        var crowd = 0;
        for (var i = 0; i < scene?.units.Count; i++)
        {
            var unit = scene.units[i];
            if (unit.unitSkin.OrNull() is not { } skin)
                continue;
            var isTarget = isBehind && unit.isCameraTarget;
            var distance = Vector3.Distance(eye, Vector3.Clamp(eye, unit.position, unit.top));
            var least =
                isTarget ? nearestTarget
                : isBehind && (target == null || !unit.IsFoeOf(target)) ? nearest * SizeOf(unit)
                : nearest;
            var isNear =
                distance < least
                || clearsView && target != null && unit != target && unit != madeRoomFor && DepthOf(unit) < DepthOf(target);
            var covers = target != null && unit != target && Covers(unit, target, eye, isBehind);
            var isHunter = target is { isThing: true } && unit.IsFoeOf(target); // a hider wants to see all around, and that one, too
            var alpha = 1f;
            if (isTarget && distance < nearestSolidTarget)
                alpha = nearTargetAlpha;
            else if (
                target != null
                && unit != target
                && unit != madeRoomFor
                && !(seeks && unit.isThing) // it would give the hider away
                && (
                    isBehind
                        ? IsInTheWay(unit, isNear || (covers || isHunter) && distance < ShareOfWay * Vector3.Distance(eye, target.position))
                        : covers
                )
            )
                alpha = isBehind && !isHunter ? coveringAlpha : coveringAlphaOfFoe;
            if (isNear)
                alpha = 0;
            skin.Alpha += Math.Clamp(alpha - skin.Alpha, -step, step);
            skin.Rank =
                unit == target ? RankOfTarget
                : unit == MyPlayerUnit.Get()?.aimedUnit ? RankOfAimed
                : skin.IsFigure ? RankOfOthers
                : 0;
            unit.LetBuffsBeSeen(!clearsView && skin.Alpha == 1); // a shell would cover all that one sees through
            if (isBehind && target != null && unit != target && !unit.tunit.dead)
                crowd +=
                    covers && alpha > 0 && skin.IsFigure ? MinCrowd
                    : Crowds(unit, target) ? 1
                    : 0;
            skin.ShowInCrowd(isTarget && _secondsInCrowd > 0);
            skin.HideLines(clearsView);
            unit.starter.groupLabel.Alpha = isBehind
                ? skin.Alpha * ShareOfLabel(unit, isTarget, covers)
                : Math.Min(1, skin.Alpha / coveringAlphaOfFoe) * ShareFromAbove(unit); // a boss one sees through still has its bar
            if (MyPlayerUnit.Get()?.aimedUnit.OrNull() is { } aimed && aimed != unit && SpeaksBefore(unit, aimed, eye))
                unit.starter.groupSay.Alpha = Math.Min(unit.starter.groupSay.Alpha, besideAimedLabelAlpha);
        }
        _secondsInCrowd = crowd >= MinCrowd ? SecondsOfCrowd : Math.Max(0, _secondsInCrowd - Time.UnscaledDelta);
    }

    /// <summary>One of them could be taken for the other.</summary>
    private static bool Crowds(MovableUnit unit, MovableUnit target) =>
        Vector3.Distance(unit.position, target.position) < DistanceOfCrowd && (unit.IsFoeOf(target) || unit.IsAllyWith(target));

    /// <summary>What is three times as large as a person fills the picture from three times as far.</summary>
    private static float SizeOf(MovableUnit unit) => Math.Max(1, unit.resUnit.height / HeightOfPerson);

    private float DepthOf(MovableUnit unit) => Vector3.Dot(unit.position - Transform.Position, Transform.Forward);

    /// <summary>
    /// With keys and mouse a player's own unit needs no name overhead. In a race nobody does, since it would hang before the next step; but at
    /// the goal the rank stands there.
    /// </summary>
    private float ShareOfLabel(MovableUnit unit, bool isTarget, bool covers)
    {
        if (isTarget && unit.isLocalPlayer && Match.Scene!.room.mode == RoomMode.JUMP)
            return unit.starter.jumpMode_Rank.GameObject.ActiveSelf ? targetLabelAlpha : 0;
        if (isTarget && !unit.isLocalPlayer)
            return 1; // who looks on does not aim, and wants to know whom that is
        if (isTarget)
            return Host.Current.Input.UsesTouch ? targetLabelAlpha : 0;
        if (covers || unit.unitSkin!.Alpha < 1 || Fights(unit))
            return 0; // it would hang on the player's own figure or on the foe before that friend, as if it were theirs
        return MyPlayerUnit.Get()?.aimedUnit.OrNull() is { } aimed && aimed != unit ? besideAimedLabelAlpha : 1;
    }

    private bool Fights(MovableUnit friend)
    {
        var scene = Match.Scene!;
        if (!scene.room.isStoryMode || !friend.IsAllyWith(MyPlayerUnit.Get() ?? friend))
            return false;
        for (var i = 0; i < scene.units.Count; i++)
            if (
                scene.units[i].tunit is { dead: false, teamTag: Constants.TeamTag.ZOMBIE }
                && Vector3.Distance(scene.units[i].position, friend.position) < distanceOfFight
            )
                return true;
        return false;
    }

    /// <summary>
    /// Many fight at once there. With keys and mouse the fallen need no bar among them, nor does the player's own unit, whose health stands
    /// in a corner.
    /// </summary>
    private static float ShareFromAbove(MovableUnit unit) =>
        (unit.tunit.dead || unit.isLocalPlayer) && !Host.Current.Input.UsesTouch ? 0 : 1;

    private bool SpeaksBefore(MovableUnit unit, MovableUnit aimed, Vector3 eye) =>
        unit.starter.panelSay.GameObject.ActiveSelf
        && Vector3.Dot(Vector3.Normalize(unit.position + unit.starter.panelSay.Offset - eye), Vector3.Normalize(aimed.center - eye))
            > coveringWords;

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
    private static bool Covers(MovableUnit unit, MovableUnit other, Vector3 eye, bool isBehind)
    {
        var edge = unit.IsFoeOf(other) ? EdgeOfFoe : EdgeFromBehind;
        return Covers(unit, Vector3.Lerp(other.position, other.top, Middle), eye, isBehind, edge)
            || isBehind && Covers(unit, Vector3.Lerp(other.position, other.top, Legs), eye, isBehind, edge);
    }

    private static bool Covers(MovableUnit unit, Vector3 seen, Vector3 eye, bool isBehind, float edgeFromBehind)
    {
        var sight = seen - eye;
        var way = (unit.position - eye) with { Y = 0 };
        var length = (sight with { Y = 0 }).Length();
        var part = Vector3.Dot(way, sight) / (length * length);
        var off = sight * part - (unit.position - eye);
        var (girth, fall) = (unit.resUnit.width / 2 + (isBehind ? edgeFromBehind : Edge), 0f);
        if (!isBehind)
        {
            fall = -sight.Y * girth / length; // the line comes in through the top, or leaves below the feet of one who jumps
            girth += unit.resUnit.width * Math.Min(BreadthFromAbove, 2 * (1 - part)); // what stands beside the unit stays
        }
        return part is > 0 and < 1
            && off.Y + fall > -Edge
            && off.Y - fall < unit.resUnit.height + (isBehind ? edgeFromBehind : Edge)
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
