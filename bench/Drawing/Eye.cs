using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;

namespace Hubbub.Bench;

/// <summary>A camera of the bench's own, which sees what the scene's camera would see from there.</summary>
internal sealed class Eye
{
    private const float Pitch = 12;

    /// <summary>About where the camera hangs behind a player who looks along +z.</summary>
    private static readonly Vector3 Behind = new(0, 3.5f, -6);

    public Eye()
    {
        var own = Camera.Main!;
        var eye = new GameObject("eye").AddComponent<Camera>();
        eye.Order = own.Order + 1;
        eye.FieldOfView = own.FieldOfView;
        eye.Far = own.Far;
        eye.Sees = own.Sees;
        Transform = eye.Transform;
    }

    public Transform Transform { get; }

    /// <summary>Looks at that place as its player would.</summary>
    public void Put(Vector3 place, float heading)
    {
        Transform.Position = place + Vector3.Transform(Behind, Rotation.FromEuler(0, heading, 0));
        Transform.Euler = new Vector3(Pitch, heading, 0);
    }
}
