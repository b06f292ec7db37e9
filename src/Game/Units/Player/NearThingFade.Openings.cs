using System.Runtime.InteropServices;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

// Long houses and walls are cut open where the camera would look out of them, or from behind them. One that it looks along stays whole: behind
// it there may be nothing to see.
public sealed partial class NearThingFade
{
    private void Open(BlockModel model, Matrix4x4 body, float depth, bool isAroundEye)
    {
        Cut(CollectionsMarshal.AsSpan(PaneOf(model).Whole));
        if (model.GetComponent<RoomWall>() is { } wall)
            Cut(wall.Things);

        void Cut(ReadOnlySpan<BlockModel> parts)
        {
            foreach (var part in parts)
                if (part.IsAlive)
                {
                    var its = PaneOf(part);
                    (its.CutDepth, its.Body) = (depth, body);
                    its.IsAroundEye |= isAroundEye;
                }
        }
    }

    private static bool IsIn(Matrix4x4 body, Vector3 eye)
    {
        Matrix4x4.Invert(body, out var toBody);
        var nearest = Vector3.Transform(Vector3.Clamp(Vector3.Transform(eye, toBody), -Vector3.One, Vector3.One), body);
        return Vector3.Distance(nearest, eye) < RadiusOfEye;
    }
}
