/*
 * Walks a player over different grounds and checks which step sound the audio library is asked
 * for.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

public sealed class FootstepTests : IDisposable
{
    private readonly YardWorld _world = new(Human(0, 8));

    public void Dispose() => _world.Dispose();

    /// <summary>The square is paved, with lawns beside it.</summary>
    [Theory]
    [InlineData(0, false, "step_stone")]
    [InlineData(0, true, "step_wood")]
    [InlineData(-15, false, "step")]
    public void StepsSoundOfTheGround(float x, bool onBoards, string expected)
    {
        var me = _world.Me;
        // The scope stays entered until the test ends, since objects are created and sounds
        // recorded throughout.
        using var _ = me.Host.Host.Enter();
        if (onBoards)
        {
            var boards = new GameObject("boards");
            // The box is added before the MeshCollider, so the model has its shape when the
            // collider is made.
            boards.AddComponent<BlockModel>().Boxes.Add(new ModelBox { Size = new Vector3(40, 0.1f, 40) });
            boards.AddComponent<MeshCollider>();
        }
        me.PutAt(new Vector3(x, 0.1f, 8));
        var heard = new HashSet<string>();
        var library = me.Host.Host.Audio.Library;
        // Subscribed after the player is put in place and before the key is held, so the walk
        // itself is heard.
        library.FirstUse += name => heard.Add(name);

        me.Hold(Key.W);
        me.Host.StepSeconds(1);
        // Other sounds are ignored, but a second kind of step fails the test, even beside the
        // expected one.
        Assert.Equal([expected], heard.Where(static name => name.StartsWith("step", StringComparison.Ordinal)));
    }
}
