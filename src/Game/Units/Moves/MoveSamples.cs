namespace Hubbub.Game.Units;

/// <summary>A unit's place as its player reported it.</summary>
/// <param name="direction">Along the ground, of length 1; zero when it does not say.</param>
/// <param name="timestamp">On the server's clock, in seconds.</param>
/// <param name="latency">How old it was when it came.</param>
public readonly record struct NetworkState(
    bool valid,
    int state,
    Vector3 pos,
    Vector3 velocity,
    Vector3 direction,
    double timestamp,
    float latency
)
{
    public static NetworkState From(UnitMove move, double now) =>
        new(
            valid: true,
            move.state,
            new Vector3(move.posX, move.posY, move.posZ),
            new Vector3(move.velX, move.velY, move.velZ),
            Heading(move.dirX, move.dirZ),
            move.timestamp,
            (float)Math.Max(0, now - move.timestamp)
        );

    public bool IsFinite => double.IsFinite(timestamp) && float.IsFinite((pos + velocity + direction).LengthSquared());

    public static Vector3 Heading(float x, float z) => Throwing.Normalised(new Vector3(x, 0, z));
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

    /// <summary>The delay grows in steps of so many seconds, so that the shown moment does not jump with every single message.</summary>
    private const float StepOfDelay = 0.1f;

    private const double m_ExtrapolationLimit = 1;

    private readonly NetworkState[] states = new NetworkState[Capacity];
    private readonly float[] _lastLatencies = new float[Capacity];
    private int m_TimestampCount;
    private float _latency;
    private double _interpolationBackTime = 0.1;
    private ShownMoment _shown;

    /// <summary>The worst of the latest samples, in seconds.</summary>
    public float Latency => _latency;

    /// <summary>How long ago the shown moment is.</summary>
    public double Delay => _interpolationBackTime;

    /// <summary>Moves may overtake each other on their way; only those that lead on count.</summary>
    public bool IsNews(double timestamp) => timestamp > states[0].timestamp;

    public void Add(in NetworkState sample)
    {
        Array.Copy(states, 0, states, 1, Capacity - 1);
        states[0] = sample;
        m_TimestampCount = Math.Min(m_TimestampCount + 1, Capacity);

        Array.Copy(_lastLatencies, 0, _lastLatencies, 1, Capacity - 1);
        _lastLatencies[0] = sample.latency;
        _latency = 0;
        foreach (var latency in _lastLatencies)
            _latency = Math.Max(_latency, latency);
        _interpolationBackTime = _latency > 0.1 ? (int)(_latency / StepOfDelay) * 0.1 + 0.1 : 0.1;
    }

    /// <summary>The unit was put somewhere else; how it came about is over.</summary>
    public void Clear()
    {
        for (var i = 0; i < Capacity; i++)
            states[i] = states[i] with { valid = false };
        _shown = default;
    }

    /// <summary>False when the samples do not say where it is: it stays where it was.</summary>
    /// <param name="seconds">Since the last frame.</param>
    /// <param name="flies">Beyond the last sample it goes on rising or sinking; anything else keeps that sample's height.</param>
    public bool TryPlace(double now, float seconds, bool flies, out MovePlace place)
    {
        place = default;
        if (!states[0].valid)
            return false;
        var time = Math.Max(0, _shown.MoveTo(now - _interpolationBackTime, seconds));
        return states[0].timestamp > time ? TryInterpolate(time, out place) : TryExtrapolate(time, flies, out place);
    }

    private bool TryInterpolate(double time, out MovePlace place)
    {
        for (var i = 1; i < m_TimestampCount; i++)
        {
            ref readonly var older = ref states[i];
            if (!older.valid || older.timestamp > time && i < m_TimestampCount - 1)
                continue;
            ref readonly var newer = ref states[i - 1];
            var length = (float)(newer.timestamp - older.timestamp);
            var share = length > 0.0001f ? Math.Clamp((float)((time - older.timestamp) / length), 0, 1) : 0;
            place = new MovePlace(Vector3.Lerp(older.pos, newer.pos, share), newer.direction, newer.velocity);
            return true;
        }
        place = default;
        return false;
    }

    private bool TryExtrapolate(double time, bool flies, out MovePlace place)
    {
        ref readonly var last = ref states[0];
        var ahead = (float)(time - last.timestamp);
        var position = last.pos + last.velocity * ahead;
        // Not the height it is drawn at: with a latency just under the delay it is always here, and would hang in the air for good.
        if (!flies)
            position.Y = last.pos.Y;
        place = new MovePlace(position, last.direction, last.velocity);
        return ahead < m_ExtrapolationLimit;
    }
}
