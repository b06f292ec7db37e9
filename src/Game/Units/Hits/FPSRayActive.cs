using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>The physics tests of a unit: what its shots and swings hit, and what it reaches for.</summary>
public sealed class FPSRayActive : UnitComponent
{
    /// <summary>In blocks. Somebody so near is in one's way.</summary>
    public const float DistanceOfArm = 2.6f;

    private const int MaxHits = 128;
    private const float DistanceToPickUp = 5,
        MinDepthForSeeker = 1.3f,
        DistanceUnderfoot = 0.5f,
        DepthPerBlockAside = 0.7f,
        BehindAllOthers = 1000; // more than a swing reaches, so that it puts a hit at the end of the line
    private const int SwingLayers = GameLayers.Weapons | 1 << Layers.Default;

    private static readonly HostLocal<CastHit[]> RayBuffer = new(() => new CastHit[MaxHits]);
    private static readonly HostLocal<Collider[]> ColliderBuffer = new(() => new Collider[MaxHits]);
    private static readonly Comparison<CastHit> comparer = static (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>Shared by all units and map triggers: a method that fills one is done with it before it returns.</summary>
    public static CastHit[] raycastResults => RayBuffer.Value;

    /// <inheritdoc cref="raycastResults"/>
    public static Collider[] colliderResults => ColliderBuffer.Value;

    /// <summary>What was hit last would keep its match in memory.</summary>
    public static void ForgetHits()
    {
        Array.Clear(raycastResults);
        Array.Clear(colliderResults);
    }

    /// <summary>How many hiders the last checked swing found.</summary>
    [RuntimeState]
    public int hideAndSeek_hitCount { get; private set; }

    /// <summary>A shot: one ray for each direction. What has no mark does not stop a ray. True when any mark was hit.</summary>
    /// <param name="size">The length of the rays.</param>
    /// <param name="hitmax">How many marks one ray reaches, nearest first.</param>
    public bool ShootRay(Vector3 origin, ReadOnlySpan<Vector3> dirs, int damage, float size, int hitmax, string team, UnitWeapon? weapon)
    {
        var result = false;
        foreach (var direction in dirs)
        {
            var castHits = Cast(origin, direction, size, GameLayers.Weapons);
            castHits.Sort(comparer);
            var delivered = 0;
            foreach (var hit in castHits)
            {
                if (delivered >= hitmax)
                    break;
                if (UnitOf(hit.Collider) == unit || hit.Collider.GetComponent<IHitMark>() is not { } mark)
                    continue;
                mark.OnHit(Pack(hit.Point, direction, hit.Normal, damage, team, weapon));
                delivered++;
                result = true;
            }
        }
        return result;
    }

    /// <summary>
    /// A swing. It reaches every object and monster in a sphere ahead, but ends at the first player. True when it hit a mark of something
    /// that is no unit.
    /// </summary>
    /// <param name="size">The radius of the sphere, whose centre lies <paramref name="distance"/> ahead.</param>
    /// <param name="dot">How straight ahead a unit has to stand: 1 exactly, 0 anywhere in front.</param>
    /// <param name="isHitCheck">Keeps the number of hiders hit in <see cref="hideAndSeek_hitCount"/>.</param>
    public bool Overlap(
        Vector3 origin,
        Vector3 dir,
        int damage,
        float size,
        float distance,
        float dot,
        string team,
        UnitWeapon? weapon,
        bool isAttack = true,
        bool isHitCheck = false
    )
    {
        var count = 0;
        var (result, isBitten, hasRead) = (false, false, false);
        foreach (var hit in Sweep(origin, dir, size, distance))
        {
            var collider = hit.Collider;
            var target = UnitOf(collider);
            var isToRead = collider.GetComponent<IReadHitMark>() != null;
            if (!Reaches(collider, target, origin, dir, dot) || isBitten && IsWork(collider, target) || hasRead && isToRead)
                continue;

            var isBody = target != null && collider.GameObject.Layer == GameLayers.Players;
            var pack = Pack(collider.Transform.Position, dir, hit.Normal, damage, team, weapon);
            TellAll(collider, pack with { isAttack = isAttack && !(isBody && weapon?.titem?.dataID == ItemIDs.HAND) });
            result |= !isBody;
            hasRead |= isToRead;
            isBitten |= target != null && IsInTheWay(target);
            if (target != null && EndsSwing(target, isBody))
            {
                count++;
                break;
            }
        }
        if (isHitCheck)
            hideAndSeek_hitCount = count;
        return result;
    }

    /// <summary>Whom the player wants to hit. Only in hide and seek a thing may be somebody.</summary>
    public bool IsFoe(MovableUnit target) => target.IsFoeOf(unit);

    /// <summary>The foe whom a swing would hit first.</summary>
    /// <inheritdoc cref="Overlap"/>
    public MovableUnit? FindTarget(Vector3 origin, Vector3 dir, float size, float distance, float dot)
    {
        foreach (var hit in Sweep(origin, dir, size, distance))
            if (
                UnitOf(hit.Collider) is { } target
                && hit.Collider.GameObject.Layer == GameLayers.Players
                && IsFoe(target)
                && Reaches(hit.Collider, target, origin, dir, dot)
            )
                return target;
        return null;
    }

    /// <summary>The foe that a shot would hit. A friend in the way stops it.</summary>
    public MovableUnit? FindTarget(Vector3 origin, Vector3 direction, float size)
    {
        var hits = Cast(origin, direction, size, GameLayers.Weapons);
        hits.Sort(comparer);
        foreach (var hit in hits)
            if (UnitOf(hit.Collider) is var target && target != unit && hit.Collider.GetComponent<IHitMark>() != null)
                return target != null && IsFoe(target) ? target : null;
        return null;
    }

    /// <summary>Picks up what lies ahead. True only when something that is no drop was taken.</summary>
    public bool ActiveRay(Vector3 origin, Vector3 direction)
    {
        var character = unit.starter.charSystem;
        character.tempBool = false;
        foreach (var hit in Cast(origin, direction, DistanceToPickUp, GameLayers.Pickups))
        {
            var drop = hit.Collider.GetComponent<IDropItem>();
            if (drop is { dropLocked: true })
                continue;
            if (drop != null)
            {
                unit.activateItem = drop;
                unit.activateTime += Time.Delta;
            }
            hit.Collider.GetComponent<IPickup>()?.Pickup(character);
            if (drop != null || character.tempBool)
                return drop == null;
        }
        return false;
    }

    private static Span<CastHit> Cast(Vector3 origin, Vector3 direction, float length, int layers)
    {
        if (direction.LengthSquared() < 1e-10f)
            return [];
        var count = PhysicsWorld.Current.RaycastAll(origin, Vector3.Normalize(direction), length, raycastResults, layers, Triggers.Include);
        return raycastResults.AsSpan(0, count);
    }

    /// <summary>
    /// What overlaps the sphere of a swing, the nearest to the attacker first. A foe at arm's length comes even before the things there, or
    /// one would work at them while being bitten, and of two such foes the one ahead. The fallen come after all that, who may need a hand, and
    /// friends last, or one of them would end it. A seeker stands among things, and means the one ahead rather than a nearer one at the side.
    /// </summary>
    private Span<CastHit> Sweep(Vector3 origin, Vector3 dir, float size, float distance)
    {
        var count = PhysicsWorld.Current.OverlapSphere(origin + dir * distance, size, colliderResults, SwingLayers, Triggers.Include);
        var hits = raycastResults.AsSpan(0, count);
        var isSeeker = Match.Scene?.room.mode == RoomMode.HIDEANDSEEK;
        for (var i = 0; i < count; i++)
        {
            var point = colliderResults[i].ClosestPoint(origin);
            var turn = UnitOf(colliderResults[i]) switch
            {
                { tunit.dead: true } => 1,
                { } target when target.IsAllyWith(unit) => 2,
                { } target when IsInTheWay(target) => -1,
                _ => 0,
            };
            var start = turn < 0 ? origin + dir / 2 : origin; // from there, whoever stands at the side is farther
            var depth = isSeeker ? DepthForSeeker(colliderResults[i].Transform.Position - origin, dir) : Vector3.Distance(start, point);
            hits[i] = new CastHit(colliderResults[i], point, -dir, depth + turn * BehindAllOthers);
        }
        hits.Sort(comparer);
        return hits;
    }

    /// <summary>
    /// Along the ground. Nothing is nearer than an arm's length, what is off the line ahead is farther, and nobody means what is underfoot while
    /// there is something ahead.
    /// </summary>
    private static float DepthForSeeker(Vector3 way, Vector3 dir)
    {
        if ((way with { Y = 0 }).Length() < DistanceUnderfoot)
            return BehindAllOthers;
        var ahead = NetworkState.Heading(dir.X, dir.Z);
        return Math.Max((way with { Y = 0 }).Length(), MinDepthForSeeker)
            + DepthPerBlockAside * Math.Abs(way.X * ahead.Z - way.Z * ahead.X);
    }

    /// <summary>In hide and seek nobody may be told from the things.</summary>
    private bool IsInTheWay(MovableUnit target) =>
        target.type is UnitType.PLAYER or UnitType.ENEMY
        && Match.Scene?.room.mode != RoomMode.HIDEANDSEEK
        && !target.isInvincible
        && IsFoe(target)
        && Vector3.Distance(target.position, unit.position) < DistanceOfArm;

    /// <summary>Something or somebody fallen to see to, rather than to fight.</summary>
    private static bool IsWork(Collider collider, MovableUnit? target) =>
        target is null or { tunit.dead: true } || collider.GetComponent<IAllRoundHitMark>() != null;

    private static MovableUnit? UnitOf(Collider collider) => collider.GetComponentInParent<MovableUnit>();

    private bool Reaches(Collider collider, MovableUnit? target, Vector3 origin, Vector3 dir, float dot) =>
        target != unit && IsInCone(collider, target, origin, dir, dot) && collider.GetComponent<IHitMark>() != null;

    private static bool IsInCone(Collider collider, MovableUnit? target, Vector3 origin, Vector3 dir, float dot)
    {
        if (collider.GameObject.Layer != GameLayers.Players || collider.GetComponent<IAllRoundHitMark>() != null)
            return true;
        var way = (target?.position ?? collider.Transform.Position) - origin;
        return Vector3.Dot(NetworkState.Heading(dir.X, dir.Z), NetworkState.Heading(way.X, way.Z)) >= dot;
    }

    private static bool EndsSwing(MovableUnit target, bool isBody) =>
        Match.Scene?.room.mode == RoomMode.HIDEANDSEEK
            ? target.tunit is { teamTag: Constants.TeamTag.HUMAN, dead: false }
            : isBody && target.type == UnitType.PLAYER;

    private static void TellAll(Collider collider, in DamagePackage pack)
    {
        var components = collider.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IHitMark mark)
                mark.OnHit(pack);
    }

    private DamagePackage Pack(Vector3 position, Vector3 direction, Vector3 normal, int damage, string team, UnitWeapon? weapon) =>
        new()
        {
            Position = position,
            Direction = direction,
            Normal = normal,
            Damage = damage,
            unit = unit,
            Team = team,
            weapon = weapon,
            isAttack = true,
        };
}
