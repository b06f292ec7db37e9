using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

/// <summary>Hovers above its place, and follows a player whom it has seen anywhere.</summary>
public sealed class ActiveUnitFlyTrigger : ActiveUnitTrigger
{
    /// <summary>It looks this far above the feet, or the floor itself would be in the way.</summary>
    private const float Clearance = 0.05f;

    public float offsetY = 1.5f;

    protected override void OnUpdate()
    {
        if (target is { tunit.dead: true })
            target = null;
        var step = moveSpeed * Time.Delta;
        if (target is { } prey)
        {
            ShowState(Hunts);
            Hover(0, step);
            Transform.Position = Towards(Transform.Position, prey.top, step);
            TurnTo(prey.top - Transform.Position, Time.Delta);
        }
        else
        {
            ShowState(Waits);
            Hover(offsetY, step);
            Look();
        }
    }

    protected override bool CanSee(MovableUnit unit)
    {
        var way = unit.position - Transform.Position;
        var eye = Transform.Position + Clearance * Vector3.UnitY;
        return way.LengthSquared() < 1e-6f
            || !PhysicsWorld.Current.Raycast(eye, Vector3.Normalize(way), way.Length(), out _, GameLayers.Solid);
    }

    private void Hover(float height, float step)
    {
        if (animator?.Transform is { } body)
            body.LocalPosition = Towards(body.LocalPosition, new Vector3(0, height, 0), step);
    }
}
