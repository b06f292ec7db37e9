using System.Runtime.InteropServices;

namespace Hubbub.Engine.Physics;

internal enum TouchPhase
{
    Enter,
    Stay,
    Exit,
}

/// <summary>Remembers which colliders touch, so that each step can tell what began, what goes on and what ended.</summary>
/// <param name="lastsUnseen">Whether two colliders still touch that nobody has looked at in this step.</param>
internal sealed class TouchBook<TListener>(Func<Collider, Collider, bool> lastsUnseen, TouchBook<TListener>.Telling tell)
    where TListener : class
{
    private readonly Dictionary<(Collider, Collider), Entry> _touches = [];
    private readonly List<(TouchPhase Phase, Collision Touch)> _news = [];
    private int _step;

    public delegate void Telling(TListener listener, TouchPhase phase, in Collision touch);

    public bool Knows(Collider one, Collider other) => _touches.ContainsKey((one, other));

    /// <summary>Writes down that two colliders touch in this step; of several places the first one counts.</summary>
    public void Add(in Collision touch)
    {
        ref var entry = ref CollectionsMarshal.GetValueRefOrAddDefault(_touches, (touch.Own, touch.Other), out var isKnown);
        if (isKnown && entry.Step == _step)
            return;
        entry = new Entry(_step, touch);
        _news.Add((isKnown ? TouchPhase.Stay : TouchPhase.Enter, touch));
    }

    /// <summary>
    /// Ends the step and tells all listeners. Ends come last: a body that goes from one zone into the next is never in none.
    /// </summary>
    public void Tell()
    {
        foreach (var (pair, entry) in _touches)
        {
            if (entry.Step == _step || lastsUnseen(pair.Item1, pair.Item2))
                continue;
            _touches.Remove(pair);
            _news.Add((TouchPhase.Exit, entry.Touch));
        }
        _step++;
        foreach (var (phase, touch) in _news)
        {
            Tell(phase, touch);
            Tell(phase, touch.FromTheOtherSide);
        }
        _news.Clear();
    }

    private void Tell(TouchPhase phase, in Collision touch)
    {
        foreach (var listener in new Audience<TListener>(touch.Own))
            try
            {
                tell(listener, phase, touch);
            }
            catch (Exception exception)
            {
                Log.Error($"{listener} failed to hear of {touch.Other}.", exception);
            }
    }

    private readonly record struct Entry(int Step, Collision Touch);
}
