/*
 * Checks what a physics world answers when it is asked directly: rays, swept spheres, overlaps and
 * closest points. A test places colliders through the helpers of Things or through Make, then asks
 * PhysicsWorld.Current without stepping the host, so the answers have to follow the objects as
 * they stand at that moment. Queries that can find several colliders write into the arrays held by
 * the test and return how many they wrote. xUnit builds a new instance for each case, so neither
 * host nor arrays carry anything over.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using static Hubbub.Engine.Tests.Physics.Things;
using Bounds = Hubbub.Engine.Maths.Bounds;

namespace Hubbub.Engine.Tests.Physics;

public sealed class QueryTests : IDisposable
{
    private readonly TestHost _host = new();
    /// <summary>
    /// Eight places are fewer than the twelve boxes of the layer test, which leans on this to see a
    /// full buffer.
    /// </summary>
    private readonly CastHit[] _hits = new CastHit[8];
    private readonly Collider[] _found = new Collider[8];

    public void Dispose() => _host.Dispose();

    private static PhysicsWorld World => PhysicsWorld.Current;

    /// <summary>
    /// Points are offsets from the collider's position. A unit box turned by 45 degrees has its
    /// edge half a diagonal up, 1.4142 / 2 = 0.7071, and the normal given is that of the face on
    /// the +X side, which the nudged ray meets.
    /// </summary>
    public static TheoryData<string, Vector3, Vector3> Shapes =>
        new()
        {
            { "sphere", new Vector3(0, 1, 0), Vector3.UnitY },
            { "capsule", new Vector3(0, 2, 0), Vector3.UnitY },
            { "box", new Vector3(0, 0.5f, 0), Vector3.UnitY },
            { "turned box", new Vector3(0, 1.4142f / 2, 0), new Vector3(1.4142f / 2, 1.4142f / 2, 0) },
            { "box mesh", new Vector3(0, 0.5f, 0), Vector3.UnitY },
            { "triangles", new Vector3(0, 0.5f, 0), Vector3.UnitY },
        };

    [Theory]
    [MemberData(nameof(Shapes))]
    public void ARayFromAboveMeetsTheTopOfEveryShape(string kind, Vector3 top, Vector3 normal)
    {
        // Far from the origin, and turned and stretched where the shape allows it.
        var place = new Vector3(200, 30, -150);
        Make(kind).Transform.Position = place;
        // A ray straight through the middle would meet the very edge of the turned box and the
        // diagonal shared by the two triangles. A thousandth to the side picks one face and stays
        // within the tolerance of 3e-3.
        var nudge = new Vector3(1e-3f, 0, 0);

        Assert.True(World.Raycast(place + nudge + Vector3.UnitY * 10, -3 * Vector3.UnitY, 20, out var hit));
        AssertClose(place + top, hit.Point, 3e-3f);
        AssertClose(normal, hit.Normal, 3e-3f);
        // The direction was three units long, yet the distance is in world units: 10 - 1 = 9 for
        // the sphere, not 3.
        Assert.Equal(10 - top.Y, hit.Distance, 2e-3f);
        Assert.False(World.Raycast(place + Vector3.UnitY * 10, Vector3.UnitY, float.PositiveInfinity, out _));
        // Ends 0.1 short of the surface, so a hit would mean that the length is not kept.
        Assert.False(World.Raycast(place + Vector3.UnitY * 10, -Vector3.UnitY, 9.9f - top.Y, out _));

        Assert.True(World.SweepSphere(place + Vector3.UnitY * 10, 0.5f, -Vector3.UnitY, 20, out hit));
        // A ball of radius 0.5 touches the top once its centre has gone 9.5 - top.Y. It may stop
        // up to 0.1 early, but hardly late.
        Assert.InRange(hit.Distance, 9.4f - top.Y, 9.51f - top.Y);
    }

    private static Collider Make(string kind)
    {
        var collider = kind switch
        {
            "sphere" => new GameObject().AddComponent<SphereCollider>(),
            "capsule" => new GameObject().AddComponent<CapsuleCollider>(),
            "box" or "turned box" => (Collider)Box(default, Vector3.One),
            _ => new GameObject().AddComponent<MeshCollider>(),
        };
        if (kind == "turned box")
            collider.Transform.Euler = new Vector3(0, 0, 45);
        // Doubled, the default sizes give the tops listed in Shapes, 1 for the sphere and 2 for
        // the capsule.
        if (kind is "sphere" or "capsule")
            collider.Transform.LocalScale = new Vector3(2);
        // Both meshes carry a useless piece that must not spoil the rest: a box whose minimum lies
        // beyond its maximum, and a triangle 1, 1, 2 without area. The surface to be met is at 0.5
        // in both.
        if (collider is MeshCollider mesh)
            mesh.Mesh =
                kind == "box mesh"
                    ? CollisionMesh.From([
                        new Bounds(new Vector3(-3, -1, -3), new Vector3(3, 0.5f, 3)),
                        new Bounds(Vector3.One * 2, Vector3.One),
                    ])
                    : CollisionMesh.From(
                        [],
                        [new Vector3(-1, 0.5f, -1), new Vector3(-1, 0.5f, 1), new Vector3(1, 0.5f, 1), new Vector3(1, 0.5f, -1)],
                        [0, 1, 2, 0, 2, 3, 1, 1, 2]
                    );
        return collider;
    }

    [Fact]
    public void QueriesSeeAMoveMadeInTheSameFrame()
    {
        var parent = new GameObject().Transform;
        var box = Box(default, Vector3.One);
        box.Transform.SetParent(parent);
        Assert.True(World.CheckSphere(default, 0.1f));
        // Only the parent moves; the box has to follow without a step in between.
        parent.Position = new Vector3(50, 0, 0);
        Assert.False(World.CheckSphere(default, 0.1f));
        Assert.True(World.CheckSphere(new Vector3(50, 0, 0), 0.1f));
        // Center is an offset from the transform: 50 from the parent and 5 from here make (50, 5,
        // 0).
        box.Center = new Vector3(0, 5, 0);
        Assert.True(World.CheckSphere(new Vector3(50, 5, 0), 0.1f));
        Assert.Equal(new Vector3(50, 5, 0), box.Bounds.Center);
        parent.GameObject.SetActive(false);
        Assert.False(World.CheckSphere(new Vector3(50, 5, 0), 0.1f));
    }

    [Fact]
    public void LayersAndTriggersAreSiftedAndBuffersNeverOverflow()
    {
        // Layers run 0, 1, 2 in turn and the last six boxes are triggers, so layer 1 holds boxes
        // 1, 4, 7 and 10, of which 1 and 4 are solid.
        for (var i = 0; i < 12; i++)
        {
            var box = Box(new Vector3(i * 2, 0, 0), Vector3.One);
            box.GameObject.Layer = i % 3;
            box.IsTrigger = i >= 6;
        }
        var start = new Vector3(-5, 0, 0);
        Assert.Equal(0, World.RaycastAll(start, Vector3.UnitX, 100, []));
        Assert.Equal(6, World.RaycastAll(start, Vector3.UnitX, 100, _hits));
        // Twelve boxes match, but the count stops at the length of the buffer.
        Assert.Equal(8, World.RaycastAll(start, Vector3.UnitX, 100, _hits, triggers: Triggers.Include));
        Assert.Equal(2, World.RaycastAll(start, Vector3.UnitX, 100, _hits, layers: 1 << 1));
        Assert.Equal(4, World.SweepSphereAll(start, 0.2f, Vector3.UnitX, 100, _hits, 1 << 1, Triggers.Include));
    }

    [Fact]
    public void ASweepOfNoLengthFindsWhatOverlapsAtDistanceZero()
    {
        var box = Box(new Vector3(1, 0, 0), Vector3.One);
        Box(new Vector3(4, 0, 0), Vector3.One);
        // The near box begins at x = 0.5: a radius of 0.6 reaches it, 0.4 does not. With no way to
        // go, a zero direction is accepted too.
        Assert.Equal(1, World.SweepSphereAll(default, 0.6f, Vector3.UnitX, 0, _hits));
        Assert.Equal((box, 0f), (_hits[0].Collider, _hits[0].Distance));
        Assert.Equal(1, World.SweepSphereAll(default, 0.6f, default, 0, _hits));
        Assert.Equal(0, World.SweepSphereAll(default, 0.4f, default, 0, _hits));
    }

    [Fact]
    public void ATurnedBoxOverlapsWhatItTouchesAndNotWhatOnlyItsBoundsTouch()
    {
        var corner = Ball(new Vector3(2, 0, 2), 0.4f).GetComponent<Collider>();
        var ahead = Ball(new Vector3(2.5f, 0, 0), 0.4f).GetComponent<Collider>();
        var turn = Quaternion.CreateFromYawPitchRoll(MathF.PI / 4, 0, 0);
        // The size is given as half extents. Turned by 45 degrees the box reaches 2.83 along X and
        // touches the ball ahead, which begins at 2.1, while the corner ball, 2.83 out along the
        // diagonal, begins 0.43 beyond the face. Unturned, it is the other way round.
        Assert.Equal(1, World.OverlapBox(default, new Vector3(2, 1, 2), turn, _found));
        Assert.Same(ahead, _found[0]);
        Assert.Equal(1, World.OverlapBox(default, new Vector3(2, 1, 2), Quaternion.Identity, _found));
        Assert.Same(corner, _found[0]);
    }

    [Fact]
    public void TheClosestPointLiesOnTheSurfaceOrIsThePointInside()
    {
        // A quarter turn leaves this cube spanning 9 to 11 in Z, so the answer has to be turned
        // back into world space to come out as (1, 0.5, 9).
        var box = Box(new Vector3(0, 0, 10), new Vector3(2, 2, 2), new Vector3(0, 90, 0));
        AssertClose(new Vector3(1, 0.5f, 9), box.ClosestPoint(new Vector3(3, 0.5f, 5)));
        Assert.Equal(new Vector3(0.5f, 0, 10), box.ClosestPoint(new Vector3(0.5f, 0, 10)));
        var ball = Ball(new Vector3(0, 0, 20), 0.5f).GetComponent<Collider>()!;
        AssertClose(new Vector3(0, 0, 19.5f), ball.ClosestPoint(new Vector3(0, 0, 15)));
        // (3, 4) is 5 long, so a radius of 0.5 gives a tenth of it, (0.3, 0.4).
        AssertClose(new Vector3(0.3f, 0.4f, 20), ball.ClosestPoint(new Vector3(3, 4, 20)));
    }

    [Fact]
    public void NothingIsAllocatedAndNonsenseFindsNothing()
    {
        Ground();
        for (var i = 0; i < 50; i++)
            Box(new Vector3(i, 1, 0), new Vector3(0.5f));
        // Ask fills arrays that exist already, since a buffer made inside it would be counted.
        Assert.Equal(0, Memory.AllocatedBy(Ask));

        Assert.False(World.Raycast(new Vector3(float.NaN), Vector3.UnitY, 10, out _));
        Assert.False(World.Raycast(default, default, 10, out _));
        Assert.Equal(0, World.OverlapSphere(new Vector3(float.NaN), 1, _found));

        void Ask()
        {
            World.Raycast(new Vector3(5, 5, 0), -Vector3.UnitY, 50, out _);
            World.SweepSphereAll(new Vector3(0, 1, 0), 0.3f, Vector3.UnitX, 5, _hits);
            World.OverlapSphere(new Vector3(5, 1, 0), 2, _found);
        }
    }
}
