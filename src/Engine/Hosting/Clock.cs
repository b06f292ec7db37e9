namespace Hubbub.Engine.Hosting;

/// <summary>Game time, which a pause stops, beside real time, which nothing stops.</summary>
public sealed class Clock
{
    private double _fixedDebt;
    private float _scale = 1;
    private float _frameDelta;

    public float FixedDelta { get; set; } = 1 / 60f;

    /// <summary>Game seconds of this frame, or of the fixed step that is running; 0 while paused.</summary>
    public float Delta { get; private set; }

    public float UnscaledDelta { get; private set; }

    /// <summary>What the last frame really took. The other times skip most of a stall.</summary>
    public float RealDelta { get; internal set; }

    public double Now { get; private set; }
    public double UnscaledNow { get; private set; }
    public long Frame { get; private set; }

    /// <summary>1 is normal speed, 0 a pause.</summary>
    public float Scale
    {
        get => _scale;
        set => _scale = float.IsFinite(value) ? Math.Max(0, value) : _scale;
    }

    internal void Advance(float seconds)
    {
        UnscaledDelta = seconds;
        Delta = _frameDelta = seconds * Scale;
        UnscaledNow += seconds;
        Now += Delta;
        _fixedDebt += Delta;
        Frame++;
    }

    internal bool TakeFixedStep()
    {
        // Half a microsecond of slack: sixty frames of 1/60 s owe sixty steps, whatever the rounding.
        var isDue = _fixedDebt + 5e-7 >= FixedDelta;
        if (isDue)
            _fixedDebt -= FixedDelta;
        Delta = isDue ? FixedDelta : _frameDelta;
        return isDue;
    }
}

/// <summary>The running host's <see cref="Clock"/>, short to write.</summary>
public static class Time
{
    public static float Delta => Host.Current.Clock.Delta;
    public static float UnscaledDelta => Host.Current.Clock.UnscaledDelta;
    public static float FixedDelta => Host.Current.Clock.FixedDelta;
    public static double Now => Host.Current.Clock.Now;
    public static double UnscaledNow => Host.Current.Clock.UnscaledNow;
    public static long Frame => Host.Current.Clock.Frame;

    /// <summary>The date and time of the player's machine, which the player can set.</summary>
    public static DateTime UtcNow => Host.Current.Options.TimeProvider.GetUtcNow().UtcDateTime;

    public static float Scale
    {
        get => Host.Current.Clock.Scale;
        set => Host.Current.Clock.Scale = value;
    }
}
