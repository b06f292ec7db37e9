namespace Hubbub.Game.Units;

/// <summary>A unit's place as its player reported it.</summary>
/// <param name="direction">Along the ground, of length 1; zero when it does not say.</param>
/// <param name="timestamp">On the server's clock, in seconds.</param>
/// <param name="latency">How old it was when it came.</param>
public readonly record struct NetworkState(Vector3 pos, Vector3 velocity, Vector3 direction, double timestamp, float latency)
{
    public static NetworkState From(UnitMove move, double now) =>
        new(
            new Vector3(move.posX, move.posY, move.posZ),
            new Vector3(move.velX, move.velY, move.velZ),
            Heading(move.dirX, move.dirZ),
            move.timestamp,
            (float)Math.Max(0, now - move.timestamp)
        );

    public bool IsFinite => double.IsFinite(timestamp) && float.IsFinite((pos + velocity + direction).LengthSquared());

    public static Vector3 Heading(float x, float z)
    {
        var length = MathF.Sqrt(x * x + z * z);
        return length > 1e-5f ? new Vector3(x, 0, z) / length : default;
    }
}

/// <summary>Where a unit should be now.</summary>
public readonly record struct MovePlace(Vector3 Position, Vector3 Direction, Vector3 Velocity);

/// <summary>
/// The latest moves of a unit, newest first. Others are shown a little in the past, as long ago as their messages need to come, so that
/// there are usually two samples to stand between. Only when nothing comes any more it goes on as the last one said, for a second.
/// </summary>
public sealed class MoveSamples
{
    private const int Capacity = 20;
    private const float Tenth = 0.1f,
        LongestGuess = 1;

    // How jumps go on: units fall with twice their gravity
    private const float Gravity = 20,
        LongestFall = 0.2f,
        SlowestFall = 0.1f;

    private readonly NetworkState[] _samples = new NetworkState[Capacity];
    private readonly float[] _latencies = new float[Capacity];
    private int _count,
        _latencyCount;
    private double _newest;

    /// <summary>The worst of the latest samples, in seconds.</summary>
    public float Latency { get; private set; }

    /// <summary>How long ago the shown moment is.</summary>
    public double Delay { get; private set; } = Tenth;

    /// <summary>Moves may overtake each other on their way; only those that lead on count.</summary>
    public bool IsNews(double timestamp) => timestamp > _newest;

    public void Add(in NetworkState sample)
    {
        Array.Copy(_samples, 0, _samples, 1, Capacity - 1);
        _samples[0] = sample;
        _count = Math.Min(_count + 1, Capacity);
        _newest = sample.timestamp;

        Array.Copy(_latencies, 0, _latencies, 1, Capacity - 1);
        _latencies[0] = sample.latency;
        _latencyCount = Math.Min(_latencyCount + 1, Capacity);
        Latency = 0;
        for (var i = 0; i < _latencyCount; i++)
            Latency = Math.Max(Latency, _latencies[i]);
        // In steps, so that the moment does not jump with every single message.
        Delay = Latency > (double)Tenth ? (int)(Latency / Tenth) * 0.1 + 0.1 : 0.1;
    }

    /// <summary>The unit was put somewhere else; how it came about is over.</summary>
    public void Clear() => _count = 0;

    /// <summary>False when the samples do not say where it is: it stays where it was.</summary>
    /// <param name="flies">It does not fall.</param>
    public bool TryPlace(double now, bool flies, out MovePlace place)
    {
        place = default;
        if (_count == 0)
            return false;
        var time = Math.Max(0, now - Delay);
        return _samples[0].timestamp > time ? TryStandBetween(time, out place) : TryGuess(time, flies, out place);
    }

    private bool TryStandBetween(double time, out MovePlace place)
    {
        place = default;
        if (_count < 2)
            return false;
        var before = 1;
        while (before < _count - 1 && _samples[before].timestamp > time)
            before++;

        ref readonly var older = ref _samples[before];
        ref readonly var newer = ref _samples[before - 1];
        var length = (float)(newer.timestamp - older.timestamp);
        var share = length > 0.0001f ? Math.Clamp((float)((time - older.timestamp) / length), 0, 1) : 0;
        place = new MovePlace(Vector3.Lerp(older.pos, newer.pos, share), newer.direction, newer.velocity);
        return true;
    }

    private bool TryGuess(double time, bool flies, out MovePlace place)
    {
        ref readonly var last = ref _samples[0];
        var ahead = (float)(time - last.timestamp);
        var position = last.pos + last.velocity * ahead;
        if (!flies)
            position.Y = GuessHeight(last, ahead);
        place = new MovePlace(position, last.direction, last.velocity);
        return ahead < LongestGuess;
    }

    /// <summary>A jump goes on as jumps do, but not deeper than the unit has been lately: there the ground was.</summary>
    private float GuessHeight(in NetworkState last, float ahead)
    {
        if (MathF.Abs(last.velocity.Y) < SlowestFall)
            return last.pos.Y;
        var ground = last.pos.Y;
        for (var i = 1; i < _count; i++)
            ground = MathF.Min(ground, _samples[i].pos.Y);
        ahead = MathF.Min(ahead, LongestFall);
        return MathF.Max(ground, last.pos.Y + last.velocity.Y * ahead - Gravity / 2 * ahead * ahead);
    }
}
