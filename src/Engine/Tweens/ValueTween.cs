/*
 * Moves one value, read and written through delegates, from a start to an end. Set fills a state
 * the runner has just reset, StartFrom may then fix the start, Begin settles both ends once, and
 * Apply writes the value for each share it is given. Blend holds the arithmetic, chosen by value
 * type.
 */
namespace Hubbub.Engine.Tweens;

internal interface IStartsFrom<in T>
{
    void StartFrom(T value);
}

/// <summary>Leads one value of a target from where it stands to another one.</summary>
internal sealed class ValueTween<TTarget, TValue> : TweenState, IStartsFrom<TValue>
    where TValue : struct
{
    private TTarget _target = default!;
    private Func<TTarget, TValue> _get = null!;
    private Action<TTarget, TValue> _set = null!;
    private TValue _from,
        _to;
    private bool _hasFrom;

    public void Set(TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue> set, TValue to)
    {
        if (Blend<TValue>.Mix == null)
            throw new NotSupportedException($"A {typeof(TValue).Name} cannot change little by little.");
        (_target, _get, _set, _to) = (target, get, set, to);
        // States are used again, so a start given to an earlier tween must not count for this one.
        _hasFrom = false;
    }

    /// <summary>
    /// Writes at once, so the value shows even during a delay; Begin then skips reading the target.
    /// </summary>
    public void StartFrom(TValue value)
    {
        _from = value;
        _hasFrom = true;
        _set(_target, value);
    }

    protected override void Begin()
    {
        if (!_hasFrom)
            _from = _get(_target);
        // Begin runs once per tween, so later rounds do not add again: from 3, a relative 5 ends
        // at 8.
        if (Relative)
            _to = Blend<TValue>.Add!(_from, _to);
    }

    /// <summary>
    /// Shares 1 and 0 give the stored ends without rounding. Curves may pass them: from 0 to 10, a
    /// share of 1.1 gives 11.
    /// </summary>
    protected override void Apply(float share) =>
        _set(
            _target,
            share == 1 ? _to
                : share == 0 ? _from
                : Blend<TValue>.Mix!(_from, _to, share)
        );

    public override void Release()
    {
        base.Release();
        _target = default!;
    }
}

/// <summary>The arithmetic of the types that can change little by little; none for any other.</summary>
internal static class Blend<T>
{
    public static readonly Func<T, T, float, T>? Mix = (Func<T, T, float, T>?)For(typeof(T)).Mix;
    public static readonly Func<T, T, T>? Add = (Func<T, T, T>?)For(typeof(T)).Add;

    private static (Delegate? Mix, Delegate? Add) For(Type type)
    {
        if (type == typeof(float))
            return ((float a, float b, float t) => a + (b - a) * t, (float a, float b) => a + b);
        if (type == typeof(double))
            return ((double a, double b, float t) => a + (b - a) * t, (double a, double b) => a + b);
        if (type == typeof(Vector2))
            return ((Vector2 a, Vector2 b, float t) => a + (b - a) * t, (Vector2 a, Vector2 b) => a + b);
        if (type == typeof(Vector3))
            return ((Vector3 a, Vector3 b, float t) => a + (b - a) * t, (Vector3 a, Vector3 b) => a + b);
        if (type == typeof(Quaternion))
            return ((Quaternion a, Quaternion b, float t) => Quaternion.Slerp(a, b, t), (Quaternion a, Quaternion b) => a * b);
        if (type == typeof(Color))
            return (
                (Color a, Color b, float t) => Color.Lerp(a, b, t),
                (Color a, Color b) => new Color(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A)
            );
        // Both stay null, and Set refuses the type by its missing Mix.
        return default;
    }
}
