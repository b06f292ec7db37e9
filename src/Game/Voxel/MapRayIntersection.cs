namespace Hubbub.Game.Voxel;

/// <summary>Finds what a ray meets first. Rays live in the map's space, where cells are centred on whole numbers.</summary>
public static class MapRayIntersection
{
    public const float NoHit = float.MaxValue;

    /// <summary>The point where the ray meets the nearest block; water lets it through.</summary>
    public static Vector3? Intersection(Map map, in Ray ray, float distance)
    {
        foreach (var cell in new CellWalk(ray.Origin + new Vector3(0.5f), ray.Direction, distance))
        {
            if ((map.GetTraits(cell) & (CellTraits.Occupied | CellTraits.Fluid)) != CellTraits.Occupied)
                continue;
            var hit = BlockRayIntersection(cell, ray);
            if (hit < distance)
                return ray.Origin + ray.Direction * hit;
        }
        return null;
    }

    /// <summary>
    /// How far along the ray the box of a cell begins, or ends when the ray starts inside it; <see cref="NoHit"/> when it passes.
    /// </summary>
    public static float BlockRayIntersection(Vector3 center, in Ray ray)
    {
        var (enter, leave) = (float.MinValue, float.MaxValue);
        for (var axis = 0; axis < 3; axis++)
        {
            var (origin, direction) = (ray.Origin[axis] - center[axis], ray.Direction[axis]);
            if (MathF.Abs(direction) <= float.Epsilon)
            {
                if (MathF.Abs(origin) > 0.5f)
                    return NoHit;
                continue; // it runs along the box, perhaps on its very side, where the division below has no answer
            }
            var (near, far) = ((-0.5f - origin) / direction, (0.5f - origin) / direction);
            if (near > far)
                (near, far) = (far, near);
            enter = MathF.Max(enter, near);
            leave = MathF.Min(leave, far);
            if (enter > leave || leave < 0)
                return NoHit;
        }
        return enter > 0 ? enter : leave;
    }
}
