namespace Hubbub.Game.Network;

/// <summary>
/// Estimates a server's clock from its pings. The connection's thread sets it, any thread reads it; between pings it runs with the
/// machine's stopwatch, so that setting the date does not move it.
/// </summary>
internal sealed class ServerClock(TimeProvider time)
{
    /// <summary>The first ping, and one that is further off, sets the clock at once; a smaller difference may be the way it took.</summary>
    private const double LargestDrift = 5;

    private static readonly double LastSecond = (DateTime.MaxValue - DateTime.UnixEpoch).TotalSeconds;

    private volatile Sample? _sample;

    /// <summary>False until the first ping; until then it shows the machine's own time.</summary>
    public bool IsSet => _sample != null;

    /// <summary>Seconds since 1970, UTC.</summary>
    public double Now =>
        _sample is { } sample
            ? sample.Time + time.GetElapsedTime(sample.At).TotalSeconds
            : (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public void Set(double serverTime)
    {
        var estimate = Now;
        if (!(serverTime > 0 && serverTime < LastSecond))
            serverTime = estimate; // also when it is no number, or the server has left it out
        var corrected = !IsSet || Math.Abs(estimate - serverTime) > LargestDrift ? serverTime : (estimate + serverTime) / 2;
        _sample = new Sample(corrected, time.GetTimestamp());
    }

    /// <summary>One object, so that nobody sees half of a new sample.</summary>
    private sealed record Sample(double Time, long At);
}
