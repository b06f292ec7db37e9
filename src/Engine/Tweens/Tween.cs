namespace Hubbub.Engine.Tweens;

/// <summary>
/// A change that runs over time. Options are chained behind the call that starts it and apply from the next frame on.
/// Keep it to stop it later: once it has ended, every call on it does nothing. A routine can wait for it.
/// </summary>
public readonly partial struct Tween
{
    private readonly TweenState? _state;
    private readonly int _life;

    internal Tween(TweenState state)
    {
        _state = state;
        _life = state.Life;
    }

    /// <summary>The state is used again by other tweens; the life it counts tells whose it is.</summary>
    private TweenState? State => _state is { } state && state.Life == _life ? state : null;

    /// <summary>Also true while it waits for its delay or for another tween.</summary>
    public bool IsRunning => State != null;

    /// <summary>The curve, quadratic and slow at the end when none is chosen.</summary>
    /// <param name="overshoot">How far a back curve swings.</param>
    public Tween Ease(Ease ease, float overshoot = Easing.Overshoot)
    {
        if (State is { } state)
            (state.Ease, state.Overshoot) = (ease, overshoot);
        return this;
    }

    public Tween Delay(float seconds)
    {
        if (State is { } state)
            state.Delay = seconds;
        return this;
    }

    /// <summary>Goes on while the game is paused.</summary>
    public Tween Unscaled()
    {
        if (State is { } state)
            state.Unscaled = true;
        return this;
    }

    /// <summary>Puts the target there at once and begins from there, instead of from where it stands.</summary>
    public Tween From<T>(T value)
        where T : struct
    {
        switch (State)
        {
            case null:
                break;
            case IStartsFrom<T> typed:
                typed.StartFrom(value);
                break;
            default:
                throw new ArgumentException($"This tween does not change a {typeof(T).Name}.", nameof(value));
        }
        return this;
    }

    /// <summary>The end value counts from where the target stands when the tween begins.</summary>
    public Tween Relative()
    {
        if (State is { } state)
            state.Relative = true;
        return this;
    }

    /// <summary>Runs that many times, or for ever; with <paramref name="pingPong"/> every second time backwards.</summary>
    public Tween Loop(int times = int.MaxValue, bool pingPong = false)
    {
        if (State is { } state)
            (state.Rounds, state.PingPong) = (Math.Max(1, times), pingPong);
        return this;
    }

    /// <summary>Begins when <paramref name="previous"/> has come to its end; ends unseen when that one is killed.</summary>
    public Tween After(Tween previous)
    {
        if (State is { } state && previous.State is { } first)
            first.AddFollower(this, state);
        return this;
    }

    /// <summary>Runs at the end, unless the tween was killed or its target is gone by then.</summary>
    public Tween OnComplete(Action action)
    {
        if (State is { } state)
            state.Completed += action;
        return this;
    }

    /// <summary>Jumps to the end, completion included.</summary>
    public void Complete() => State?.Complete();

    /// <summary>Stops where it stands, without completion.</summary>
    public void Kill() => State?.Kill();

    internal void Resume() => State?.Resume();

    public static implicit operator Wait(Tween tween) => new TweenWait(tween);

    private sealed class TweenWait(Tween tween) : Wait
    {
        public override bool IsOver => !tween.IsRunning;
    }
}
