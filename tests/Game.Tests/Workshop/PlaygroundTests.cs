/*
 * Plays through the playground scene with posted input and checks how the runner gets on with its
 * slide, spring, platform, ball and sleeper, and with the camera. A test usually places the runner
 * near one of them through Position, then calls Hold, which keeps a key down until a condition is
 * met. The constructor loads a fresh scene for each test, so moved things don't carry over.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Workshop;
using Hubbub.Workshop.Playground;

namespace Hubbub.Game.Tests.Workshop;

/// <summary>Plays in the playground by keyboard and mouse. The camera looks along -z, so A leads to +x.</summary>
public sealed class PlaygroundTests : IDisposable
{
    private readonly TestHost _host = new(
        new HostOptions
        {
            ContentRoots = [Path.Combine(TestContent.Shipped, "../tests/Workshop/content"), TestContent.Shipped],
            ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(StartPage).Assembly],
        }
    );
    private readonly Runner _runner;

    public PlaygroundTests()
    {
        _host.Host.Scenes.Load("Workshop_Playground");
        _host.Step(5);
        _runner = Find<Runner>();
    }

    public void Dispose() => _host.Dispose();

    private Vector3 Position
    {
        get => _runner.Transform.Position;
        set => _runner.Transform.Position = value;
    }

    [Fact]
    public void ItClimbsTheStepsAndComesDownTheSlideByItself()
    {
        Position = new Vector3(1, 0, -2.6f);
        Hold(Key.A, () => Position.X > 6.4f, "the tower");
        Assert.Equal(2.4f, Position.Y, 0.01f);

        // S only pushes the runner onto the slide. Hold lets go as soon as it slides, so the rest
        // of the way down happens without a key.
        Hold(Key.S, () => _runner.IsSliding, "the slide");
        _host.StepUntil(() => !_runner.IsSliding && Position.Y < 0.01f, "the bottom", 3);
        Assert.InRange(Position.X, 5.8f, 7.4f);

        // The clock ends this hold and not a place, because the runner is expected to get nowhere.
        Hold(Key.W, () => _host.Host.Clock.Now > 6, "a while of trying to climb it");
        Assert.True(Position.Y < 0.5f);
    }

    [Fact]
    public void TheSpringThrowsItUpOntoTheFirstStepOfTheCourse()
    {
        Position = new Vector3(-3.9f, 0, 3.4f);
        _host.Press(Key.Space);
        // W carries the runner onto the spring during its jump, and D then steers it towards -x
        // while it is in the air.
        Hold(Key.W, () => Position.Y > 2.6f, "the air above the spring");
        Hold(Key.D, () => Position.X < -5.2f, "the air above the step");
        _host.StepUntil(() => _runner.IsGrounded, "it lands");
        Assert.Equal(1.7f, Position.Y, 0.01f);
    }

    [Fact]
    public void ThePlatformTakesItAlong()
    {
        var platform = Find<Shuttle>().Transform;
        Position = platform.Position + new Vector3(0.3f, 0, 0.2f);
        _host.StepSeconds(0.2f);
        // The place is kept relative to the platform, so that the platform's own way drops out of
        // the comparison.
        var (start, position) = (platform.Position, Position - platform.Position);
        _host.StepUntil(() => Vector3.Distance(start, platform.Position) > 2.5f, "the platform is on its way");
        Assert.True(Vector3.Distance(position, Position - platform.Position) < 0.02f);
    }

    [Fact]
    public void ABallThatItRunsIntoRollsOn()
    {
        var ball = Find<SphereCollider>().Transform;
        // Two blocks from the ball towards +z and down on the ground, so that W leads straight
        // into it.
        Position = ball.Position with { Y = 0 } + new Vector3(0, 0, 2);
        var start = ball.Position;
        Hold(Key.W, () => start.Z - ball.Position.Z > 2, "the ball two blocks on");
    }

    [Fact]
    public void TheSleeperWakesForAsLongAsSomebodyIsNear()
    {
        var sleeper = Find<Sleeper>();
        // Asleep it shows the dream and hides the joy; waking has to bring the joy out.
        Assert.True(!sleeper.IsAwake && sleeper.dream.ActiveSelf && !sleeper.joy.ActiveSelf);
        Position = sleeper.Transform.Position + new Vector3(0, 0, 4);
        Hold(Key.W, () => sleeper.IsAwake, "the picnic");
        Assert.True(sleeper.joy.ActiveInHierarchy);
        Hold(Key.S, () => !sleeper.IsAwake, "far enough away");
    }

    [Fact]
    public void TheHatSitsOnTheHeadWhateverItDoes()
    {
        var head = _runner.GameObject.Find("head")!.Transform;
        var hat = _runner.GameObject.Find("hat")!.Transform.Children[0];
        Assert.True(hat.Position.Y > Position.Y + 1.7f);
        // In the head's own space a hat that sits firmly keeps its coordinates, however the head
        // moves in the world.
        var position = head.InverseTransformPoint(hat.Position);
        var turned = head.Rotation;
        // The dot product is the cosine of half the angle, so below 0.99 the head has turned by
        // more than about 16 degrees.
        Hold(Key.W, () => Quaternion.Dot(turned, head.Rotation) < 0.99f, "a nod of the head");
        Assert.True(Vector3.Distance(position, head.InverseTransformPoint(hat.Position)) < 1e-3f);
    }

    [Fact]
    public void ADragTurnsTheViewAndForwardWithIt()
    {
        var middle = new Vector2(640, 360);
        _host.Host.Input.Post(InputEvent.MouseMove(middle));
        _host.Host.Input.Post(InputEvent.MouseDown(middle));
        // Press, movement and release are each given a step, so that the game sees a drag and not
        // three events at once.
        _host.Step();
        _host.Host.Input.Post(InputEvent.MouseMove(middle + new Vector2(324, 0)));
        _host.Step();
        _host.Host.Input.Post(InputEvent.MouseUp(middle + new Vector2(324, 0)));
        _host.Step();
        var start = Position;
        Hold(Key.W, () => Vector3.Distance(start, Position) > 1, "a block ahead");
        // Forward was -z before and is -x after the drag to the right, a quarter turn; 0.95 allows
        // about 18 degrees of error.
        Assert.True(Vector3.Dot(Vector3.Normalize(Position - start), -Vector3.UnitX) > 0.95f);
    }

    private T Find<T>()
        where T : class => _host.Host.Objects.FindFirst<T>()!;

    private void Hold(Key key, Func<bool> until, string what)
    {
        _host.Host.Input.Post(InputEvent.KeyDown(key));
        _host.StepUntil(until, "it reaches " + what);
        _host.Host.Input.Post(InputEvent.KeyUp(key));
        // The steps let the release take effect before the caller measures or presses another key.
        _host.Step(2);
    }
}
