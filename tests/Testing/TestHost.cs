using System.Diagnostics;
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Xunit;

namespace Hubbub.Testing;

/// <summary>
/// A headless host in virtual time: the test calls <see cref="Step"/> itself, and input takes the same road as a player's.
/// A logged error fails the test unless it was expected.
/// </summary>
public sealed class TestHost : IDisposable
{
    private const float FrameTime = 1 / 60f;

    private readonly List<string> _errors = [];
    private readonly Action<LogEntry>? _sink;

    public TestHost(HostOptions? options = null)
    {
        _sink = options?.LogSink;
        Host = new Host((options ?? new HostOptions()) with { LogSink = Record, TimeProvider = Calendar, Seed = options?.Seed ?? Seed });
    }

    /// <summary>The environment may give another one, to see whether a test only passes by luck.</summary>
    public static int Seed { get; } = int.TryParse(Environment.GetEnvironmentVariable("HUBBUB_SEED"), out var seed) ? seed : 1;

    public Host Host { get; }

    /// <summary>Moves with the steps, so that a day passes in no time.</summary>
    public VirtualCalendar Calendar { get; } = new();

    /// <summary>Frames go on, but what counts down to a date stands still.</summary>
    public bool IsCalendarStopped { get; set; }

    /// <summary>What was logged as an error and not expected yet.</summary>
    public IReadOnlyList<string> Errors => _errors;

    /// <summary>Every warning and information line so far.</summary>
    public List<string> Lines { get; } = [];

    /// <summary>What steps with the host, before each of its frames: a network, a server, a second host.</summary>
    public event Action<float>? Stepping;

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
            StepFrame(FrameTime);
    }

    /// <summary>One frame of that length.</summary>
    public void StepFrame(float seconds)
    {
        StepSurroundings(seconds);
        Host.Step(seconds);
    }

    /// <summary>All but the host, for when something else steps that.</summary>
    public void StepSurroundings(float seconds)
    {
        Stepping?.Invoke(seconds);
        if (!IsCalendarStopped)
            Calendar.Advance(seconds);
    }

    public void StepSeconds(float seconds) => Step((int)MathF.Ceiling(seconds / FrameTime));

    /// <summary>Steps until the condition holds; fails when it does not within that many seconds of virtual time.</summary>
    public void StepUntil(Func<bool> condition, string what, float seconds = 10)
    {
        for (var waited = 0f; !condition(); waited += FrameTime)
        {
            Assert.True(waited < seconds, $"Waited {seconds} s in vain until {what}.");
            Step();
        }
    }

    /// <summary>For what comes from outside the host, such as a socket: steps in real time until the condition holds.</summary>
    public void Await(Func<bool> condition, string what)
    {
        var watch = Stopwatch.StartNew();
        for (var stepped = TimeSpan.Zero; !condition(); Thread.Sleep(1))
        {
            Assert.True(stepped < TimeSpan.FromSeconds(30), $"Waited in vain until {what}.");
            var now = watch.Elapsed;
            StepFrame((float)(now - stepped).TotalSeconds);
            stepped = now;
        }
    }

    /// <summary>Clicks are taps on a touch screen.</summary>
    public bool UsesFinger { get; set; }

    /// <summary>Presses and lifts the mouse or the finger there, a frame each.</summary>
    public void Click(Vector2 at)
    {
        if (!UsesFinger)
            Host.Input.Post(InputEvent.MouseMove(at));
        Host.Input.Post(UsesFinger ? InputEvent.TouchDown(1, at) : InputEvent.MouseDown(at));
        Step();
        Host.Input.Post(UsesFinger ? InputEvent.TouchUp(1, at) : InputEvent.MouseUp(at));
        if (!UsesFinger)
            Host.Input.Post(InputEvent.MouseMove(at)); // no hand holds still
        Step();
    }

    public void Press(Key key)
    {
        Host.Input.Post(InputEvent.KeyDown(key));
        Step();
        Host.Input.Post(InputEvent.KeyUp(key));
        Step();
    }

    /// <summary>Takes one logged error that contains the text; fails when there is none.</summary>
    public void ExpectError(string part)
    {
        var place = _errors.FindIndex(error => error.Contains(part, StringComparison.Ordinal));
        Assert.True(place >= 0, $"Expected an error with '{part}'; there were {_errors.Count}:\n{string.Join("\n", _errors)}");
        _errors.RemoveAt(place);
    }

    public void Dispose()
    {
        Host.Dispose();
        Assert.True(_errors.Count == 0, $"Errors were logged:\n{string.Join("\n", _errors)}");
    }

    private void Record(LogEntry entry)
    {
        _sink?.Invoke(entry);
        if (entry.Level == LogLevel.Error)
            _errors.Add(entry.ToString());
        else
            Lines.Add(entry.ToString());
    }
}
