namespace Hubbub.Engine.Tweens;

/// <summary>Moves every running tween of a host once a frame, in the order they were started.</summary>
public sealed class TweenRunner(Clock clock)
{
    private readonly List<TweenState> _running = [];
    private readonly Dictionary<Type, Stack<TweenState>> _spare = [];

    internal T Start<T>(object? target, float seconds)
        where T : TweenState, new()
    {
        var state = _spare.TryGetValue(typeof(T), out var spare) && spare.TryPop(out var used) ? (T)used : new T();
        state.Reset(target, seconds, clock.Frame);
        _running.Add(state);
        return state;
    }

    internal void Run()
    {
        var count = _running.Count; // what a completion starts now begins in the next frame
        for (var i = 0; i < count; i++)
        {
            var state = _running[i];
            try
            {
                state.Advance(clock);
            }
            catch (Exception exception)
            {
                Log.Error($"A tween of {state.Target} failed and ends.", exception);
                state.Kill();
            }
        }
        RecycleEnded();
    }

    /// <summary>
    /// Stops every tween of a target where it stands, without completions. For a game object that means all its components, too.
    /// </summary>
    public void Kill(object target)
    {
        for (var i = 0; i < _running.Count; i++)
        {
            var state = _running[i];
            if (state.Target == target || state.Target is Component component && component.GameObject == target)
                state.Kill();
        }
    }

    private void RecycleEnded()
    {
        var kept = 0;
        for (var i = 0; i < _running.Count; i++)
        {
            var state = _running[i];
            if (!state.HasEnded)
            {
                _running[kept++] = state;
                continue;
            }
            state.Release();
            if (!_spare.TryGetValue(state.GetType(), out var spare))
                _spare[state.GetType()] = spare = new Stack<TweenState>();
            spare.Push(state);
        }
        _running.RemoveRange(kept, _running.Count - kept);
    }
}
