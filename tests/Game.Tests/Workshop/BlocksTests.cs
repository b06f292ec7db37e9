/*
 * Plays the shipped block town as a user would: keys and mouse events are posted to the host's
 * input, the host is stepped, and the results are read from the runner's position and the
 * terrain's cells. The constructor loads the scene anew for each test, and some tests then set the
 * runner down close to what they examine. The last test looks at the map directly, to see which
 * chunks a change marks for work.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Workshop;
using Hubbub.Workshop.Playground;

namespace Hubbub.Game.Tests.Workshop;

/// <summary>Walks and builds in the town of blocks by keyboard and mouse. The camera looks along -z.</summary>
public sealed class BlocksTests : IDisposable
{
    private readonly TestHost _host = new(
        new HostOptions
        {
            ContentRoots = [Path.Combine(TestContent.Shipped, "../tests/Workshop/content"), TestContent.Shipped],
            ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(StartPage).Assembly],
        }
    );
    private readonly Runner _runner;
    private readonly WorldTerrain _terrain;

    public BlocksTests()
    {
        GameLayers.Define();
        _host.Host.Scenes.Load("Workshop_Blocks");
        // The steps give the scene time to build its town and the runner time to come to rest
        // before a test reads its position.
        _host.Step(20);
        _runner = _host.Host.Objects.FindFirst<Runner>()!;
        _terrain = _host.Host.Objects.FindFirst<WorldTerrain>()!;
    }

    public void Dispose() => _host.Dispose();

    private Vector3 Position
    {
        get => _runner.Transform.Position;
        set => _runner.Transform.Position = value;
    }

    [Fact]
    public void ABlockFromAClickIsInTheWayUntilItIsTakenAway()
    {
        Assert.Equal(3, Position.Y, 0.01f);
        // The free cell three blocks ahead, on the height of the feet; ahead means towards smaller
        // z.
        var inFront = new Vector3i((int)Position.X, 3, (int)Position.Z - 3);
        PointAt(new Vector3(inFront.x + 0.5f, 3, inFront.z + 0.5f));
        _host.Click(_host.Host.Input.MousePosition);
        Assert.Equal("Teal", _terrain.GetMapBlock(inFront).block?.name);

        _host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        _host.StepSeconds(2);
        // The block's near side is at z + 1, and the runner's centre stays 0.4 away from it.
        Assert.Equal(inFront.z + 1.4f, Position.Z, 0.05f);

        // Aims at the top of the new block, one higher than the ground that was clicked before.
        PointAt(new Vector3(inFront.x + 0.5f, 4, inFront.z + 0.5f));
        _host.Host.Input.Post(InputEvent.MouseDown(_host.Host.Input.MousePosition, MouseButton.Right));
        _host.Step();
        Assert.True(_terrain.GetMapBlock(inFront).IsEmpty());
        // W was never let go, so the runner walks on by itself once the cell is empty.
        _host.StepUntil(() => Position.Z < inFront.z - 1, "the way is free");
    }

    [Fact]
    public void TheSpringThrowsUpAllWhoJumpOntoIt()
    {
        Position = new Vector3(22.5f, 3, 47.1f);
        _host.Press(Key.Space);
        _host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        _host.StepUntil(() => Position.Y > 6, "it is high above the spring");
    }

    [Fact]
    public void TheJumpCourseCanBeClimbed()
    {
        Position = new Vector3(17.6f, 4, 44);
        JumpAlong(Key.W, -Vector3.UnitZ, () => _runner.IsGrounded && Position.Y > 7.9f, "the last corner");
        JumpAlong(Key.A, Vector3.UnitX, () => _runner.IsGrounded && Position.Y > 9.9f, "the goal");

        // Runs one straight leg of the course and jumps at its edges. The direction has to be the
        // one in which the key leads, as it decides where the ground is probed. The key is
        // released at the end, so the next leg starts without it.
        void JumpAlong(Key key, Vector3 way, Func<bool> until, string what)
        {
            _host.Host.Input.Post(InputEvent.KeyDown(key));
            _host.StepUntil(
                () =>
                {
                    // Probes 0.3 ahead from 1 above the feet down to 0.5 below them, so a small
                    // step down doesn't count as an edge.
                    var isAtEdge = !PhysicsWorld.Current.Raycast(Position + way * 0.3f + Vector3.UnitY, -Vector3.UnitY, 1.5f, out _);
                    if (_runner.IsGrounded && isAtEdge)
                        _runner.Jump();
                    return until();
                },
                "it reaches " + what
            );
            _host.Host.Input.Post(InputEvent.KeyUp(key));
        }
    }

    [Fact]
    public void AChangeTouchesOnlyTheChunksThatItCanReach()
    {
        var map = _terrain.map;
        _terrain.PutBlock(new BlockData(_terrain.blockSet.GetBlock("Teal")), new Vector3i(40, 8, 40), sendPacket: false);
        // 40 / 16 gives chunk 2 and 8 / 16 gives chunk 0. The cell is at local 8 on its three
        // axes, far from the sides, so no neighbour has to be built again.
        Assert.Equal([new(2, 0, 2)], Marked(chunk => chunk.dirty));
        // Light reaches further than the block itself. A squared distance of 3 still admits the
        // neighbours across a corner, 1 + 1 + 1, but nothing two chunks away.
        Assert.All(Marked(chunk => chunk.lightDirty), chunk => Assert.True(chunk.DistanceSquared(new Vector3i(2, 0, 2)) <= 3));
        // A single step has to work off the marks of both kinds.
        _host.Step();
        Assert.Empty(Marked(chunk => chunk.dirty || chunk.lightDirty));

        List<Vector3i> Marked(Func<Chunk, bool> isMarked)
        {
            var marked = new List<Vector3i>();
            foreach (var chunk in map.chunks)
                if (chunk != null && isMarked(chunk))
                    marked.Add(chunk.position);
            return marked;
        }
    }

    /// <summary>
    /// Turns a point in the world into a pixel through the main camera. The step lets the game take
    /// in the new mouse position before a button follows.
    /// </summary>
    private void PointAt(Vector3 position)
    {
        var pixel = Camera.Main!.WorldToScreen(position);
        _host.Host.Input.Post(InputEvent.MouseMove(new Vector2(pixel.X, pixel.Y)));
        _host.Step();
    }
}
