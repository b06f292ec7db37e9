using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>Hits and pushes everything near that no blocker shields, once, as soon as it appears.</summary>
public sealed class Explosion : DamageBase
{
    private const int MaxColliders = 512;
    private const int MaxExamined = 10;

    /// <summary>It comes from so far below, and so throws things up.</summary>
    private const float DepthOfBlast = 3;

    /// <summary>How far the ray goes on beyond a thing's middle, which may lie on its surface.</summary>
    private const float Overshoot = 0.2f;

    /// <summary>Seconds until it is removed.</summary>
    public float Duration = 3;

    public float Force = 100;
    public float Radius = 30;

    /// <summary>At its centre; it falls to 0 at the edge.</summary>
    public int Damage = 100;

    /// <summary>Objects with one of these tags shield what lies behind them.</summary>
    public List<string> BlockerTag = ["Scene"];

    private bool _hasExploded;
    private float _age;

    public bool tagDestroyerCheck(GameObject obj) => BlockerTag.Contains(obj.Tag);

    protected override void OnEnable()
    {
        _hasExploded = false;
        _age = 0;
    }

    // Not in the start step: a pooled one starts only once, and its place is set after it is enabled.
    protected override void OnUpdate()
    {
        if (!_hasExploded)
            Explode();
        _age += Time.Delta;
        if (_age >= Duration)
            GameObjectManager.Instance.Dismiss(GameObject);
    }

    private void Explode()
    {
        _hasExploded = true;
        var found = new Collider[MaxColliders];
        var count = PhysicsWorld.Current.OverlapSphere(Transform.Position, Radius, found, triggers: Triggers.Include);
        foreach (var collider in found.AsSpan(0, count))
            if (IsExposed(collider))
                Hit(collider);
    }

    private bool IsExposed(Collider collider)
    {
        var way = collider.Transform.Position - Transform.Position;
        if (way.LengthSquared() < 1e-10f)
            return true;
        var buffer = FPSRayActive.raycastResults;
        var length = way.Length() + Overshoot;
        var count = PhysicsWorld.Current.RaycastAll(Transform.Position, Vector3.Normalize(way), length, buffer, triggers: Triggers.Include);
        var hits = buffer.AsSpan(0, count);
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));

        var examined = 0;
        foreach (var hit in hits)
        {
            var met = hit.Collider.GameObject;
            if (met == GameObject)
                continue;
            if (met == collider.GameObject)
                return true;
            if (tagDestroyerCheck(met))
                return false;
            if (++examined == MaxExamined)
                break;
        }
        return true;
    }

    private void Hit(Collider collider)
    {
        var way = collider.Transform.Position - Transform.Position;
        collider.GetComponent<Rigidbody>()?.AddExplosion(Force, Transform.Position, Radius, DepthOfBlast);
        var share = Radius > 0 ? Math.Max(0, 1 - way.Length() / Radius) : 0;
        var pack = new DamagePackage
        {
            Position = collider.Transform.Position,
            Direction = way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) * Force : default,
            Normal = collider.Transform.Forward,
            Damage = (int)(share * Damage),
            unit = owner.OrNull(),
            weapon = weapon,
            isAttack = true,
        };
        collider.GetComponent<IHitMark>()?.OnHit(pack);
    }
}
