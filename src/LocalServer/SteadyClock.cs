namespace Hubbub.LocalServer;

/// <summary>
/// The date and time for a server. It follows the machine's clock forwards but never back: every deadline, of saves, pings and matches
/// alike, would wait for the lost time to pass again.
/// </summary>
internal sealed class SteadyClock(TimeProvider time)
{
    private DateTimeOffset _anchor = time.GetUtcNow();
    private long _anchoredAt = time.GetTimestamp();

    public DateTimeOffset Read()
    {
        var machine = time.GetUtcNow();
        var timestamp = time.GetTimestamp();
        var steady = _anchor + time.GetElapsedTime(_anchoredAt, timestamp);
        if (machine < steady)
            return steady;
        _anchoredAt = timestamp;
        return _anchor = machine;
    }
}
