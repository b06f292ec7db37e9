/*
 * Checks what trigger and collision listeners are told, and in what order, while the host steps
 * the simulation. Notes, a component at the end of the class, turns callbacks into short texts
 * with the other collider's name, and the tests compare these texts. A test makes a change, steps
 * the host and then reads the notes; Take also empties the list, so the next Take returns only
 * what was heard since.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using static Hubbub.Engine.Tests.Physics.Things;

namespace Hubbub.Engine.Tests.Physics;

public sealed class TouchTests : IDisposable
{
    private readonly TestHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void AZoneHearsEachColliderEnterStayAndLeaveAndSoDoesTheVisitor()
    {
        var zone = Zone(default, new Vector3(2)).GameObject.AddComponent<Notes>();
        Box(new Vector3(1, 0, 0), Vector3.One); // scenery is no visitor
        var unit = Place<Rigidbody>("unit", new Vector3(5, 0, 0));
        unit.IsKinematic = true;
        var unitNotes = unit.GameObject.AddComponent<Notes>();
        // Head is made before feet, and the lists expected below count on that order.
        foreach (var name in new[] { "head", "feet" })
            Place<SphereCollider>(name, unit.Transform.Position).Transform.SetParent(unit.Transform);

        _host.Step(2);
        Assert.Empty(zone.Heard);
        unit.Transform.Position = default;
        _host.Step();
        Assert.Equal(["enter head", "enter feet"], zone.Take());
        // Zone builds on Box, so the zone's object is named box. It is noted twice, once for each
        // of the visitor's two colliders.
        Assert.Equal(["enter box", "enter box"], unitNotes.Take()); // told beside the body, though the colliders are its children
        _host.Step();
        Assert.Equal(["stay head", "stay feet"], zone.Take());

        unit.GameObject.Find("head")!.GetComponent<Collider>()!.Enabled = false;
        _host.Step();
        // Stays are told before exits within a step, and a disabled collider counts as having
        // left.
        Assert.Equal(["stay feet", "exit head"], zone.Take());
        unit.GameObject.Destroy();
        // Queries lose the destroyed body at once, while the zone hears of it in a later step. The
        // zone covers this point too, but it is a trigger, which the query leaves out.
        Assert.False(PhysicsWorld.Current.CheckSphere(new Vector3(0, 0.4f, 0), 0.05f));
        _host.Step(3);
        Assert.Equal(["exit feet"], zone.Take());
    }

    [Fact]
    public void ListenersMayDestroyAndFailWithoutHarmToOthers()
    {
        var zone = Zone(default, new Vector3(2));
        var trap = zone.GameObject.AddComponent<Notes>();
        // Destroys the visitor and throws in the middle of the telling. The second Notes on the
        // same object must still hear both enters, and the exits of balls that are already gone.
        trap.OnEnter = other =>
        {
            other.GameObject.Destroy();
            throw new InvalidOperationException("on purpose");
        };
        var second = zone.GameObject.AddComponent<Notes>();
        var (first, other) = (Ball(default, 0.1f), Ball(new Vector3(0.5f, 0, 0), 0.1f));
        _host.Step(3);
        Assert.False(first.IsAlive() || other.IsAlive());
        Assert.Equal(["enter ball", "enter ball", "exit ball", "exit ball"], second.Take());
        // One expected error for each ball, as the trap threw twice.
        _host.ExpectError("failed to hear");
        _host.ExpectError("failed to hear");
    }

    [Fact]
    public void LayersAndIgnoredPairsDoNotMeet()
    {
        var zone = Zone(default, new Vector3(2));
        var notes = zone.GameObject.AddComponent<Notes>();
        var ball = Ball(default);
        ball.UseGravity = false;
        ball.GameObject.Layer = 5;
        // Forbidden as (5, 0) and allowed again below as (0, 5): the order within a pair does not
        // matter.
        PhysicsWorld.Current.Collisions.Set(5, 0, false);
        _host.Step();
        Assert.Empty(notes.Take());
        PhysicsWorld.Current.Collisions.Set(0, 5, true);
        _host.Step();
        Assert.Equal(["enter ball"], notes.Take());
        // Ignoring a pair that already overlaps ends the touch, and the exit is told in the next
        // step.
        zone.Ignore(ball.GetComponent<Collider>()!);
        _host.Step();
        Assert.Equal(["exit ball"], notes.Take());
    }

    [Fact]
    public void ACollisionTellsBothSidesWhereAndHowHardAndLastsWhileTheBodySleeps()
    {
        var ground = Ground();
        var groundNotes = ground.GameObject.AddComponent<Notes>();
        var ball = Ball(new Vector3(2, 3, 0));
        var notes = ball.GameObject.AddComponent<Notes>();
        _host.StepUntil(() => notes.Heard.Count > 0, "the ball lands");

        var hit = notes.Last;
        Assert.Same(ground, hit.Other);
        // The normal points from the other collider towards the listener: up for the ball, down
        // for the ground.
        AssertClose(Vector3.UnitY, hit.Normal);
        AssertClose(new Vector3(2, 0, 0), hit.Point, 0.15f);
        // The underside falls from 2.5 to 0, which at 9.81 ends near sqrt(2 * 9.81 * 2.5) = 7. It
        // is positive because it is the other side's velocity as seen from the falling ball.
        Assert.InRange(hit.Velocity.Y, 6.5f, 7.5f);
        AssertClose(-Vector3.UnitY, groundNotes.Last.Normal);

        _host.StepUntil(() => ball.IsAsleep, "the ball sleeps");
        // Distinct lets a bump be told more than once, but a parting before sleep would fail here.
        Assert.Equal(["bump box"], notes.Take().Distinct());
        _host.StepSeconds(1);
        Assert.Empty(notes.Take());
        ball.AddForce(new Vector3(0, 5, 0), Push.VelocityChange);
        _host.StepSeconds(0.3f);
        Assert.Equal("part box", notes.Take()[^1]);
    }

    private sealed class Notes : Component, ITriggerListener, ICollisionListener
    {
        public List<string> Heard { get; } = [];
        public Action<Collider>? OnEnter;
        public Collision Last { get; private set; }

        public string[] Take()
        {
            string[] taken = [.. Heard];
            Heard.Clear();
            return taken;
        }

        public void OnTriggerEnter(Collider other)
        {
            Heard.Add("enter " + other.Name);
            // Called after the note is written, so a callback that throws does not lose it.
            OnEnter?.Invoke(other);
        }

        public void OnTriggerStay(Collider other) => Heard.Add("stay " + other.Name);

        public void OnTriggerExit(Collider other) => Heard.Add("exit " + other.Name);

        public void OnCollisionEnter(in Collision collision)
        {
            Heard.Add("bump " + collision.Other.Name);
            Last = collision;
        }

        public void OnCollisionExit(Collider other) => Heard.Add("part " + other.Name);
    }
}
