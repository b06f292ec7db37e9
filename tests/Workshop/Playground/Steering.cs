using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;

namespace Hubbub.Workshop.Playground;

/// <summary>Lets the keyboard drive a runner: W, A, S, D or the arrows as the camera sees them, and the space bar.</summary>
public sealed class Steering : Component
{
    protected override void OnUpdate()
    {
        if (GetComponent<Runner>() is not { } runner)
            return;
        var push = new Vector3(Axis(Key.A, Key.D) + Axis(Key.Left, Key.Right), 0, Axis(Key.S, Key.W) + Axis(Key.Down, Key.Up));
        var heading = Camera.Main?.Transform.Euler.Y ?? 0;
        runner.Direction = push == default ? default : Vector3.Transform(Vector3.Normalize(push), Rotation.FromEuler(0, heading, 0));
        if (Inputs.IsPressed(Key.Space))
            runner.Jump();
    }

    private static float Axis(Key back, Key forth) => (Inputs.IsHeld(forth) ? 1 : 0) - (Inputs.IsHeld(back) ? 1 : 0);
}
