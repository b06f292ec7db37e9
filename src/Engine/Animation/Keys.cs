using System.Globalization;

namespace Hubbub.Engine.Animation;

/// <summary>
/// When the values of a track come: spread evenly over the clip (<c>a | b | c</c>) or each with its second in front (<c>0: a | 0.2: b</c>).
/// In a loop the last value leads back to the first.
/// </summary>
internal sealed class KeyTimes
{
    private readonly float[]? _seconds;

    private KeyTimes(int count, float[]? seconds) => (Count, _seconds) = (count, seconds);

    public int Count { get; }

    /// <summary>Splits a row into its times and the texts of its values.</summary>
    public static KeyTimes Parse(string text, out string[] values)
    {
        values = text.Split('|', StringSplitOptions.TrimEntries);
        if (values[0].IndexOf(':') < 0)
            return new KeyTimes(values.Length, null);

        var seconds = new float[values.Length];
        for (var i = 0; i < values.Length; i++)
        {
            var colon = values[i].IndexOf(':');
            if (colon < 0 || !float.TryParse(values[i].AsSpan(0, colon), NumberStyles.Float, CultureInfo.InvariantCulture, out seconds[i]))
                throw new FormatException($"'{values[i]}' should begin with its second, as in 0.2: 30 0 0");
            if (i > 0 && seconds[i] <= seconds[i - 1])
                throw new FormatException($"the second {seconds[i]} comes after {seconds[i - 1]}");
            values[i] = values[i][(colon + 1)..].Trim();
        }
        return new KeyTimes(values.Length, seconds);
    }

    /// <summary>The key before that second, and the share of the way to the next one.</summary>
    public (int Key, float Share) Find(float second, AnimationClip clip)
    {
        if (Count == 1)
            return (0, 0);
        if (_seconds == null)
        {
            var place = second / clip.Seconds * (clip.Loop ? Count : Count - 1);
            var key = Math.Clamp((int)place, 0, clip.Loop ? Count - 1 : Count - 2);
            return (key, Math.Clamp(place - key, 0, 1));
        }
        if (second < _seconds[0])
            return clip.Loop ? Between(Count - 1, second + clip.Seconds, clip) : (0, 0);
        for (var key = Count - 1; key >= 0; key--)
            if (second >= _seconds[key])
                return Between(key, second, clip);
        return (0, 0);
    }

    /// <summary>Seconds from a key to the next one.</summary>
    public float Span(int key, AnimationClip clip)
    {
        if (_seconds == null)
            return clip.Seconds / Math.Max(1, clip.Loop ? Count : Count - 1);
        return key + 1 < Count ? _seconds[key + 1] - _seconds[key] : clip.Seconds - _seconds[key] + (clip.Loop ? _seconds[0] : 0);
    }

    /// <summary>The key that many places on; a loop comes round, anything else stays at its ends.</summary>
    public int Step(int key, int by, AnimationClip clip) => clip.Loop ? (key + by + Count) % Count : Math.Clamp(key + by, 0, Count - 1);

    private (int, float) Between(int key, float second, AnimationClip clip)
    {
        var span = Span(key, clip);
        return (key, span > 0 && (clip.Loop || key + 1 < Count) ? Math.Clamp((second - _seconds![key]) / span, 0, 1) : 0);
    }
}

/// <summary>
/// A row of vectors, such as <c>30 0 0 | -30 0 0</c>. Between them it moves in a smooth line that never swings past a value.
/// </summary>
public sealed class VectorKeys
{
    private readonly KeyTimes _times;
    private readonly Vector3[] _values;

    private VectorKeys(KeyTimes times, Vector3[] values) => (_times, _values) = (times, values);

    public static VectorKeys Parse(string text)
    {
        var times = KeyTimes.Parse(text, out var values);
        return new VectorKeys(times, Array.ConvertAll(values, ParseVector));
    }

    /// <param name="ease">A curve from each value to the next, instead of the smooth line through all.</param>
    public Vector3 At(float second, AnimationClip clip, Tweens.Ease? ease = null)
    {
        var (key, share) = _times.Find(second, clip);
        var next = _times.Step(key, 1, clip);
        var (from, to) = (_values[key], _values[next]);
        if (share == 0 || from == to)
            return from;
        if (ease is { } curve)
            return from + (to - from) * Tweens.Easing.At(curve, share);

        var span = _times.Span(key, clip);
        var (before, after) = (_times.Step(key, -1, clip), _times.Step(next, 1, clip));
        var leaving = Slope(from - _values[before], _times.Span(before, clip), to - from, span) * span;
        var arriving = Slope(to - from, span, _values[after] - to, _times.Span(next, clip)) * span;
        var (t2, t3) = (share * share, share * share * share);
        return from * (2 * t3 - 3 * t2 + 1) + leaving * (t3 - 2 * t2 + share) + to * (3 * t2 - 2 * t3) + arriving * (t3 - t2);
    }

    /// <summary>How fast the line runs through a value; on an axis that turns round there it stands still.</summary>
    private static Vector3 Slope(Vector3 before, float secondsBefore, Vector3 after, float secondsAfter)
    {
        var slope = (before + after) / Math.Max(secondsBefore + secondsAfter, 1e-6f);
        return new Vector3(Axis(before.X, after.X, slope.X), Axis(before.Y, after.Y, slope.Y), Axis(before.Z, after.Z, slope.Z));

        static float Axis(float before, float after, float slope) => before * after <= 0 ? 0 : slope;
    }

    private static Vector3 ParseVector(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                throw new FormatException($"'{parts[i]}' is no number");
        return numbers.Length switch
        {
            1 => new Vector3(numbers[0]),
            3 => new Vector3(numbers[0], numbers[1], numbers[2]),
            _ => throw new FormatException($"'{text}' should be one number or three"),
        };
    }
}
