/*
 * Builds the world-space box from Center, Size and the transform each time Shape is read; a new
 * Size only reports the change to the world and the carrying body.
 */
using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

public sealed class BoxCollider : ConvexCollider
{
    /// <summary>A box without any thickness would have no sides to push against.</summary>
    private const float Thinnest = 1e-3f;

    public Vector3 Size
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    } = Vector3.One;

    private protected override Convex Shape
    {
        get
        {
            var half = Vector3.Abs(Size) / 2;
            var place = Transform.ToWorldMatrix;
            return Convex.Box(
                Vector3.Transform(Center, place),
                Axis(Vector3.UnitX, half.X),
                Axis(Vector3.UnitY, half.Y),
                Axis(Vector3.UnitZ, half.Z)
            );

            Vector3 Axis(Vector3 unit, float length)
            {
                var axis = Vector3.TransformNormal(unit * length, place);
                // A size or scale of 0 leaves a half axis without direction, so anything shorter
                // than 0.001 becomes that length along the object's rotation.
                return axis.LengthSquared() < Thinnest * Thinnest ? Vector3.Transform(unit * Thinnest, Transform.Rotation) : axis;
            }
        }
    }
}
