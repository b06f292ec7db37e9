using System.Runtime.InteropServices;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

// Long houses and walls are cut open where the camera would look out of them, or from behind them. One that it looks along stays whole: behind
// it there may be nothing to see.
public sealed partial class NearThingFade
{
    private void Open(BlockModel model, Matrix4x4 body, float depth, bool isAroundEye, bool hasWindow)
    {
        Cut(CollectionsMarshal.AsSpan(PaneOf(model).Whole));
        if (model.GetComponent<RoomWall>() is { } wall)
            Cut(wall.Things);
        else
            Cut(CollectionsMarshal.AsSpan(PaneOf(model).Hung));

        void Cut(ReadOnlySpan<BlockModel> parts)
        {
            foreach (var part in parts)
                if (part.IsAlive)
                {
                    var its = PaneOf(part);
                    (its.CutDepth, its.Body, its.HasWindow) = (depth, body, hasWindow);
                    its.IsAroundEye |= isAroundEye;
                }
        }
    }

    /// <summary>A door or a sign that was put against a house. It goes with the wall behind it, and stays with it.</summary>
    private static bool HangsOn(BlockModel thing, BlockModel house)
    {
        var (its, box) = (RoomWall.BoxOf(thing), RoomWall.BoxOf(house));
        return Math.Min(its.Size.X, its.Size.Z) < DepthOfHung
            && Math.Max(its.Size.X, its.Size.Z) < LeastLength
            && Math.Max(box.Size.X, box.Size.Z) > LeastLength
            && box.Size.Y > LeastHeight
            && box.Contains(its.Center);
    }

    private static bool IsHouse(in Bounds box) => Math.Min(box.Size.X, box.Size.Z) > LeastDepthOfHouse && box.Size.Y > LeastHeight;

    internal static bool HangsOnHouse(BlockModel thing)
    {
        if (thing.Transform.Parent?.GameObject.GetComponentInParent<BlockModel>() is { } whole && IsHouse(RoomWall.BoxOf(whole)))
            return true;
        var box = RoomWall.BoxOf(thing);
        var found = new Collider[16];
        var count = PhysicsWorld.Current.OverlapBox(box.Center, box.Extents + new Vector3(DepthOfHung), Quaternion.Identity, found, All);
        return found
            .AsSpan(0, count)
            .ToArray()
            .Any(other => other.GetComponentInParent<BlockModel>() is { } house && HangsOn(thing, house));
    }

    private static bool IsIn(Matrix4x4 body, Vector3 eye)
    {
        Matrix4x4.Invert(body, out var toBody);
        var nearest = Vector3.Transform(Vector3.Clamp(Vector3.Transform(eye, toBody), -Vector3.One, Vector3.One), body);
        return Vector3.Distance(nearest, eye) < RadiusOfEye;
    }
}
