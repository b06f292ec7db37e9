namespace Hubbub.Game.PlayerGames;

/// <summary>
/// The latest moves of a unit, newest first. It is shown a little in the past, where there are usually two of them to stand between; when
/// nothing comes any more, it goes on for a while as the last one said.
/// </summary>
public sealed class WorldMoves
{
    private const int Capacity = 20,
        Latencies = 10;
    private const double SecondsToGuess = 2;

    /// <summary>
    /// Delays grow in steps of so many seconds. A sample that claims to be older than a second and a half does not count for more.
    /// </summary>
    private const float StepOfDelay = 0.05f,
        LongestLatency = 1.5f;

    private readonly List<NetworkState> _samples = new(Capacity);
    private readonly Queue<float> _latencies = new(Latencies);
    private ShownMoment _shown;

    /// <summary>How long ago the shown moment is.</summary>
    public double Delay { get; private set; } = 0.2;

    public void Add(in NetworkState sample)
    {
        if (_samples.Count == Capacity)
            _samples.RemoveAt(Capacity - 1);
        _samples.Insert(0, sample);
        if (_latencies.Count == Latencies)
            _latencies.Dequeue();
        _latencies.Enqueue(Math.Min(sample.latency, LongestLatency));
        var worst = 0f;
        foreach (var latency in _latencies)
            worst = Math.Max(worst, latency);
        Delay = worst > StepOfDelay ? (int)(worst / StepOfDelay) * StepOfDelay + 0.1 : 0.15;
    }

    public void Clear()
    {
        _samples.Clear();
        _shown = default;
    }

    /// <summary>False when nobody has said where it is.</summary>
    /// <param name="seconds">Since the last frame.</param>
    public bool TryPlace(double now, float seconds, out Place place)
    {
        place = default;
        if (_samples.Count == 0)
            return false;
        var time = Math.Max(0, _shown.MoveTo(now - Delay, seconds));
        var newest = _samples[0];
        if (newest.timestamp > time)
            place = Between(time);
        else if (time - newest.timestamp < SecondsToGuess)
            place = new Place(newest.pos + newest.velocity * (float)(time - newest.timestamp), newest.velocity);
        return true;
    }

    private Place Between(double time)
    {
        var before = 0;
        while (before < _samples.Count - 1 && _samples[before].timestamp > time)
            before++;
        var (older, newer) = (_samples[before], _samples[Math.Max(before - 1, 0)]);
        var length = newer.timestamp - older.timestamp;
        var share = length > 0.0001 ? Math.Clamp((float)((time - older.timestamp) / length), 0, 1) : 0;
        return new Place(Vector3.Lerp(older.pos, newer.pos, share), newer.velocity);
    }

    /// <param name="Position">None where it stays as it was.</param>
    public readonly record struct Place(Vector3? Position, Vector3 Velocity);
}
