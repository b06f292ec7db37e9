namespace Hubbub.Engine.Tweens;

// Starting tweens of any value. What transforms and widgets offer stands in extension methods named after the property they move.
public readonly partial struct Tween
{
    /// <summary>Leads a value of <paramref name="target"/> to <paramref name="to"/>. With static lambdas it costs no memory.</summary>
    public static Tween Start<TTarget, TValue>(
        TTarget target,
        Func<TTarget, TValue> get,
        Action<TTarget, TValue> set,
        TValue to,
        float seconds
    )
        where TTarget : class
        where TValue : struct => Start(target, target, get, set, to, seconds);

    /// <summary>
    /// The same for a value that is reached through more than its owner, such as a material and the name of its property.
    /// </summary>
    public static Tween Start<TState, TValue>(
        object owner,
        TState state,
        Func<TState, TValue> get,
        Action<TState, TValue> set,
        TValue to,
        float seconds
    )
        where TValue : struct
    {
        var tween = Host.Current.Tweens.Start<ValueTween<TState, TValue>>(owner, seconds);
        tween.Set(state, get, set, to);
        return new Tween(tween);
    }

    /// <summary>Counts from one number to another and hands over every step, the first one at once.</summary>
    /// <param name="owner">The count ends with it.</param>
    public static Tween Number(object owner, double from, double to, float seconds, Action<double> step) =>
        Start(owner, step, static _ => 0d, static (step, value) => step(value), to, seconds).From(from);
}
