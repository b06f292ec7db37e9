using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>Blows away whatever stands near and is not behind a wall, as soon as it is there.</summary>
public sealed class Explosion : Component
{
    private const int MostHits = 64;
    private const float Lift = 3;

    public float Force = 100;
    public float Radius = 30;

    /// <summary>In the middle of it; less towards its edge.</summary>
    public int Damage = 100;

    /// <summary>Things with such a tag protect those behind them.</summary>
    public List<string> BlockerTag = ["Scene"];

    /// <summary>Whose doing it is. Without him it only frightens.</summary>
    [RuntimeState]
    public MovableUnit? owner { get; set; }

    [RuntimeState]
    public UnitWeapon? weapon { get; set; }

    private bool _isOver;

    protected override void OnEnable() => _isOver = false;

    protected override void OnUpdate()
    {
        if (_isOver)
            return;
        _isOver = true;
        var found = new Collider[MostHits];
        var count = PhysicsWorld.Current.OverlapSphere(Transform.Position, Radius, found, triggers: Triggers.Include);
        foreach (var collider in found.AsSpan(0, count))
            if (IsExposed(collider))
                Hit(collider);
    }

    private bool IsExposed(Collider collider)
    {
        var (start, way) = (Transform.Position, collider.Transform.Position - Transform.Position);
        if (way.LengthSquared() < 1e-6f)
            return true;
        var hits = new CastHit[MostHits];
        var count = PhysicsWorld.Current.RaycastAll(start, Vector3.Normalize(way), way.Length(), hits);
        foreach (var hit in hits.AsSpan(0, count))
            if (hit.Collider.GameObject != collider.GameObject && BlockerTag.Contains(hit.Collider.GameObject.Tag))
                return false;
        return true;
    }

    private void Hit(Collider collider)
    {
        var way = collider.Transform.Position - Transform.Position;
        collider.Body?.AddExplosion(Force, Transform.Position, Radius, Lift);
        var damage = (int)(Math.Max(0, 1 - way.Length() / Radius) * Damage);
        var direction = way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) * Force : default;
        collider
            .GetComponent<IHitMark>()
            ?.OnHit(
                new DamagePackage(collider.Transform.Position, direction, collider.Transform.Forward, damage, owner, weapon, IsAttack: true)
            );
    }
}
