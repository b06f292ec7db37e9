/*
 * Drives the fly camera with posted input events and checks its movement, its turning and its hold
 * on the pointer.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Core;

namespace Hubbub.Game.Tests.Units;

public sealed class FlyCameraTests : IDisposable
{
    private readonly GameWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ItGoesWhereItLooks()
    {
        // rotationX is the heading: at 90 the camera looks along +X, so a second of W takes it
        // about 10 units that way.
        var camera = new GameObject("camera").AddComponent<FlyCamera>();
        (camera.rotationX, camera.rotationY) = (90, 0); // to the east
        var input = _world.Host.Host.Input;
        input.Post(InputEvent.KeyDown(Key.W));
        _world.Host.StepSeconds(1);
        Assert.True(Vector3.Distance(new Vector3(10, 0, 0), camera.Transform.Position) < 0.3f);

        var there = camera.Transform.Position;
        // W is still held down here, so only the control key can be what stops the camera.
        input.Post(InputEvent.KeyDown(Key.LeftControl)); // a command
        _world.Host.StepSeconds(1);
        Assert.Equal(there, camera.Transform.Position);
        input.Post(InputEvent.KeyUp(Key.LeftControl));

        input.Post(InputEvent.KeyUp(Key.W));
        // Places the pointer before the button goes down, so that only the 500 pixels of the drag
        // turn the camera, from 90 to about 180 degrees.
        input.Post(InputEvent.MouseMove(new Vector2(300, 300)));
        _world.Host.Step();
        input.Post(InputEvent.MouseDown(new Vector2(300, 300), MouseButton.Right));
        input.Post(InputEvent.MouseMove(new Vector2(800, 300)));
        _world.Host.Step();
        Assert.InRange(camera.rotationX, 170, 190);
        Assert.True(input.WantsPointer);
        input.Post(InputEvent.MouseUp(new Vector2(800, 300), MouseButton.Right));
        _world.Host.Step();
        Assert.False(camera.looking || input.WantsPointer);
    }
}
