using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>One sees faintly through what hides a near foe whom the unit itself could see, also ahead of the unit.</summary>
internal sealed class FoeCover(Transform camera, FadingThings things)
{
    private const float Alpha = 0.18f;

    // In blocks
    private const float DistanceOfFight = 6,
        DepthOfLeaf = 0.3f,
        WidthOfLeaf = 2;

    private readonly Collider[] _found = new Collider[128];
    private readonly CastHit[] _between = new CastHit[16];

    public void Hide(MovableUnit unit)
    {
        if (FindNearestFoe(unit) is { } foe)
            SeeThroughTo(foe, unit);
    }

    /// <summary>None among things that may be players: they would be given away.</summary>
    private static MovableUnit? FindNearestFoe(MovableUnit unit)
    {
        var (found, nearest) = ((MovableUnit?)null, DistanceOfFight);
        if (Match.Scene is { room.mode: not RoomMode.HIDEANDSEEK } scene)
            for (var i = 0; i < scene.units.Count; i++)
                if (
                    Vector3.Distance(scene.units[i].position, unit.position) is var distance
                    && distance < nearest
                    && scene.units[i].IsFoeOf(unit)
                )
                    (found, nearest) = (scene.units[i], distance);
        return found;
    }

    private bool IsInSight(MovableUnit foe, MovableUnit unit)
    {
        var way = foe.center - unit.center;
        var count = PhysicsWorld.Current.RaycastAll(unit.center, way, way.Length(), _between, GameLayers.Solid);
        foreach (var hit in _between.AsSpan(0, count))
            if (!IsLeaf(hit.Collider))
                return false;
        return true;
    }

    /// <summary>Such as half of an open door: the foe behind it is only a step away.</summary>
    private static bool IsLeaf(Collider thing) =>
        thing.GetComponentInParent<BlockModel>() is { } model
        && model.Bounds.Size * model.Transform.LossyScale is var size
        && Math.Min(size.X, size.Z) < DepthOfLeaf
        && Math.Max(size.X, size.Z) < WidthOfLeaf;

    /// <summary>Crowns always, since one walks under them, and all else if nothing stands between the two.</summary>
    private void SeeThroughTo(MovableUnit foe, MovableUnit unit)
    {
        var (eye, isInSight) = (camera.Position, IsInSight(foe, unit));
        var end = foe.center - Vector3.Normalize(foe.center - eye) * FadingThings.HalfWidthOfSight;
        var layers = isInSight ? FadingThings.All : FadingThings.SeenThrough;
        var count = PhysicsWorld.Current.OverlapCapsule(eye, end, FadingThings.HalfWidthOfSight / 2, _found, layers);
        foreach (var thing in _found.AsSpan(0, count))
            if (
                thing.GetComponentInParent<BlockModel>() is { } model
                && FadingThing.WholeOf(model) != things.Floor
                && (isInSight || ModelFoot.Of(model).IsBelowCanopy)
            )
            {
                var fading = things.Of(model);
                var least = Math.Max(Alpha, fading.LeastAbove(unit.position.Y));
                foreach (var part in fading.Whole)
                    Fade(part, least);
                if (model.GetComponent<RoomWall>() is { } wall)
                    foreach (var part in wall.Things)
                        Fade(part, least);
            }

        void Fade(BlockModel part, float alpha)
        {
            if (part.IsAlive)
                things.Of(part).Wish = Math.Min(things.Of(part).Wish, alpha);
        }
    }
}
