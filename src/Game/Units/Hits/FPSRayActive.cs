using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>Finds what a unit's weapon hits, nearest first, and tells it.</summary>
internal sealed class FPSRayActive(MovableUnit unit)
{
    private const int MostHits = 128;

    private readonly CastHit[] _rayHits = new CastHit[MostHits];
    private readonly Collider[] _found = new Collider[MostHits];
    private readonly float[] _distances = new float[MostHits];

    /// <summary>
    /// A shot. It goes through everything that is no mark, and through as many marks as it can.
    /// </summary>
    public bool ShootRay(Vector3 origin, Vector3 direction, float length, int mostMarks, int damage, UnitWeapon weapon)
    {
        var count = PhysicsWorld.Current.RaycastAll(origin, direction, length, _rayHits, GameLayers.Weapons, Triggers.Include);
        for (var i = 0; i < count; i++)
            _distances[i] = _rayHits[i].Distance;
        Array.Sort(_distances, _rayHits, 0, count);

        var marks = 0;
        for (var i = 0; i < count && marks < mostMarks; i++)
        {
            var hit = _rayHits[i];
            if (IsOwn(hit.Collider) || hit.Collider.GetComponent<IHitMark>() is not { } mark)
                continue;
            mark.OnHit(new DamagePackage(hit.Point, direction, hit.Normal, damage, unit, weapon, IsAttack: true));
            marks++;
        }
        return marks > 0;
    }

    /// <summary>
    /// A blow with something in the hand. It reaches every thing and every monster before the unit, but only one player.
    /// </summary>
    /// <param name="distance">How far ahead the middle of the blow is, and <paramref name="size"/> how far around that it reaches.</param>
    /// <param name="dot">How straight ahead units have to be: 1 exactly, 0 anywhere in front.</param>
    public SwingOutcome Overlap(
        Vector3 origin,
        Vector3 direction,
        float distance,
        float size,
        float dot,
        int damage,
        UnitWeapon weapon,
        bool isAttack
    )
    {
        var count = PhysicsWorld.Current.OverlapSphere(
            origin + direction * distance,
            size,
            _found,
            GameLayers.Weapons | 1 << Layers.Default,
            Triggers.Include
        );
        for (var i = 0; i < count; i++)
            _distances[i] = Vector3.DistanceSquared(origin, _found[i].ClosestPoint(origin));
        Array.Sort(_distances, _found, 0, count);

        var outcome = default(SwingOutcome);
        for (var i = 0; i < count && !outcome.HitsPlayer; i++)
        {
            var collider = _found[i];
            var target = collider.GetComponentInParent<MovableUnit>();
            if (IsOwn(collider) || target != null && !IsAhead(origin, direction, target.position, dot))
                continue;
            // Bare hands touch others, but hurt nobody.
            var pack = new DamagePackage(
                collider.Transform.Position,
                direction,
                -direction,
                damage,
                unit,
                weapon,
                isAttack && (target == null || weapon.resItem.id != ItemIDs.HAND)
            );
            if (!Tell(collider, pack))
                continue;
            if (target == null)
                outcome.HitsThing = true;
            else
                outcome.HitsPlayer = target.type == UnitType.PLAYER && !target.tunit.dead && !IsSpared(target, weapon);
        }
        Array.Clear(_found, 0, count);
        return outcome;
    }

    /// <summary>A friend in the way saves no foe.</summary>
    private bool IsSpared(MovableUnit target, UnitWeapon weapon) => unit.IsAllyWith(target) && !weapon.resItem.attackSameTeam;

    private static bool IsAhead(Vector3 origin, Vector3 direction, Vector3 target, float dot) =>
        Vector3.Dot(NetworkState.Heading(direction.X, direction.Z), NetworkState.Heading(target.X - origin.X, target.Z - origin.Z)) >= dot;

    private static bool Tell(Collider collider, in DamagePackage pack)
    {
        var isMark = false;
        foreach (var component in collider.GameObject.Components)
        {
            if (component is not IHitMark mark)
                continue;
            isMark = true;
            mark.OnHit(pack);
        }
        return isMark;
    }

    private bool IsOwn(Collider collider) => collider.GetComponentInParent<MovableUnit>() == unit;
}

internal record struct SwingOutcome(bool HitsThing, bool HitsPlayer);
