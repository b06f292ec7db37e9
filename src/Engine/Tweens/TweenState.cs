namespace Hubbub.Engine.Tweens;

/// <summary>
/// What a <see cref="Tween"/> points to: its time, its options and its end. States are used again, so starting one costs nothing.
/// </summary>
internal abstract class TweenState
{
    private readonly List<Tween> _followers = [];
    private double _time;
    private long _bornInFrame;
    private bool _waits,
        _begun;

    /// <summary>Changes when the tween ends, so that handles to it notice.</summary>
    public int Life { get; private set; }

    public bool HasEnded { get; private set; }

    /// <summary>What it moves: the tween ends quietly when this is gone, and "all tweens of" means this.</summary>
    public object? Target { get; private set; }

    public float Seconds { get; private set; }
    public float Delay { get; set; }
    public Ease Ease { get; set; }
    public float Overshoot { get; set; }
    public bool Unscaled { get; set; }
    public bool Relative { get; set; }
    public int Rounds { get; set; }
    public bool PingPong { get; set; }
    public Action? Completed { get; set; }

    public void Reset(object? target, float seconds, long frame)
    {
        (Target, Seconds, _bornInFrame) = (target, seconds, frame);
        (Delay, Ease, Overshoot, Unscaled, Relative) = (0, Ease.QuadOut, Easing.Overshoot, false, false);
        (Rounds, PingPong, Completed) = (1, false, null);
        (_time, _waits, _begun, HasEnded) = (0, false, false, false);
    }

    /// <summary>Notes where the target stands.</summary>
    protected abstract void Begin();

    /// <summary>Moves the target to that share of the way; back and elastic curves leave 0 to 1.</summary>
    protected abstract void Apply(float share);

    /// <summary>Lets go of everything it held.</summary>
    public virtual void Release()
    {
        Target = null;
        Completed = null;
        _followers.Clear();
    }

    public void AddFollower(Tween follower, TweenState state)
    {
        state._waits = true;
        _followers.Add(follower);
    }

    public void Advance(Clock clock)
    {
        if (HasEnded || _waits)
            return;
        if (Target is EngineObject { IsAlive: false })
        {
            Kill();
            return;
        }
        // A tween of this very frame begins at its beginning.
        if (_bornInFrame != clock.Frame)
            _time += Unscaled ? clock.UnscaledDelta : clock.Delta;
        if (_time < Delay)
            return;

        var rounds = Seconds > 0 ? (_time - Delay) / Seconds : Rounds;
        if (rounds >= Rounds)
        {
            Complete();
            return;
        }
        EnsureBegun();
        var share = (float)(rounds % 1);
        Apply(Ease.At(PingPong && rounds % 2 >= 1 ? 1 - share : share, Overshoot));
    }

    public void Complete()
    {
        EnsureBegun();
        Apply(PingPong && Rounds % 2 == 0 ? 0 : 1);
        if (HasEnded)
            return; // killed by what it moved
        End();
        foreach (var follower in _followers)
            follower.Resume();
        if (Completed != null)
            Guarded.Run(Completed);
    }

    public void Kill()
    {
        if (HasEnded)
            return;
        End();
        foreach (var follower in _followers)
            follower.Kill();
    }

    /// <summary>The tween before it came to its end.</summary>
    public void Resume()
    {
        _waits = false;
        _bornInFrame = Time.Frame;
    }

    private void End()
    {
        HasEnded = true;
        Life++;
    }

    private void EnsureBegun()
    {
        if (_begun)
            return;
        _begun = true;
        Begin();
    }
}
