/*
 * Checks what a host keeps to itself: values local to it, the thread that may step it, and its
 * clocks. Tests step hosts by hand at 60 frames a second and read the static Time or a host-local
 * value, which belong to the host entered at that moment.
 */
using Hubbub.Engine.Hosting;

namespace Hubbub.Engine.Tests.Hosting;

public class HostTests
{
    private static readonly HostLocal<int> Counter = new(() => 1);

    [Fact]
    public void TwoHostsShareNothing()
    {
        using var first = new TestHost();
        using var second = new TestHost();
        using (first.Host.Enter())
            Counter.Value = 5;
        using (second.Host.Enter())
            Assert.Equal(1, Counter.Value);
        using (first.Host.Enter())
            Assert.Equal(5, Counter.Value);
    }

    [Fact]
    public void AnotherThreadIsKeptOutAndHandsOverThroughTheDispatcher()
    {
        using var host = new TestHost();
        Exception? refused = null;
        var ran = 0;
        var worker = new Thread(() =>
        {
            // Caught on the worker itself, since an exception leaving a thread would end the
            // process.
            refused = Record.Exception(() => host.Host.Step(0));
            host.Host.Dispatcher.Post(() => ran++);
            host.Host.Dispatcher.Post(() => ran += 10, seconds: 0.5);
        });
        worker.Start();
        // Both actions are posted by now but have not run; they wait for the host's own steps.
        worker.Join();

        Assert.IsType<InvalidOperationException>(refused);
        Time.Scale = 0; // delays of the dispatcher are real time
        host.Step(2);
        // Only the undelayed action ran. The other adds 10, so the sum tells which have run.
        Assert.Equal(1, ran);
        host.StepSeconds(0.6f);
        Assert.Equal(11, ran);
    }

    [Fact]
    public void APauseStopsGameTimeAndPhysicsButNotFrames()
    {
        using var host = new TestHost();
        host.Step(3);
        Time.Scale = 0;
        host.Step(3);
        Assert.Equal((6, 0f), (Time.Frame, Time.Delta));
        // Three of the six frames counted for game time: 3 / 60 = 0.05 s.
        Assert.Equal(0.05, Time.Now, 3);
        Assert.Equal(0.1, Time.UnscaledNow, 3);
    }
}
