using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Houses, and the doors and signs that were put against them: those go with the wall behind them, and stay with it.</summary>
internal static class House
{
    // In blocks
    public const float LeastLength = 4.5f, // what is shorter goes or stays as a whole: a rest of a house would stand there like a board
        LeastHeight = 3; // nobody sees over it

    private const float LeastDepth = 3,
        DepthOfHung = 0.4f;

    public static bool Carries(BlockModel house, BlockModel thing)
    {
        var (its, box) = (RoomWall.BoxOf(thing), RoomWall.BoxOf(house));
        return Math.Min(its.Size.X, its.Size.Z) < DepthOfHung
            && Math.Max(its.Size.X, its.Size.Z) < LeastLength
            && Math.Max(box.Size.X, box.Size.Z) > LeastLength
            && box.Size.Y > LeastHeight
            && box.Contains(its.Center);
    }

    /// <summary>Some house carries it.</summary>
    public static bool HasHung(BlockModel thing)
    {
        if (thing.Transform.Parent?.GameObject.GetComponentInParent<BlockModel>() is { } whole && Is(RoomWall.BoxOf(whole)))
            return true;
        var box = RoomWall.BoxOf(thing);
        var found = new Collider[16];
        var count = PhysicsWorld.Current.OverlapBox(
            box.Center,
            box.Extents + new Vector3(DepthOfHung),
            Quaternion.Identity,
            found,
            FadingThings.All
        );
        return found
            .AsSpan(0, count)
            .ToArray()
            .Any(other => other.GetComponentInParent<BlockModel>() is { } house && Carries(house, thing));
    }

    public static bool Is(in Bounds box) => Math.Min(box.Size.X, box.Size.Z) > LeastDepth && box.Size.Y > LeastHeight;
}
