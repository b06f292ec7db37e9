namespace Hubbub.Testing;

/// <summary>A date and a stopwatch that stand still until the test moves them. Any thread may read them.</summary>
public sealed class VirtualCalendar : TimeProvider
{
    private long _ticks = new DateTime(2026, 6, 1, 12, 0, 0, DateTimeKind.Utc).Ticks;
    private long _setBack;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Interlocked.Read(ref _ticks);

    public override DateTimeOffset GetUtcNow() => new(GetTimestamp() - Interlocked.Read(ref _setBack), TimeSpan.Zero);

    /// <summary>Moves the date alone, as setting a machine's clock does.</summary>
    public void SetBack(TimeSpan span) => Interlocked.Add(ref _setBack, span.Ticks);

    public void Advance(double seconds) => Interlocked.Add(ref _ticks, (long)(seconds * TimeSpan.TicksPerSecond));
}
