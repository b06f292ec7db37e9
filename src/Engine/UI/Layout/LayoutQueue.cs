namespace Hubbub.Engine.UI;

[Flags]
public enum Axes
{
    None = 0,
    Horizontal = 1,
    Vertical = 2,
    Both = 3,
}

/// <summary>
/// Rectangles whose layout is out of date. Each change goes up to the highest rectangle that it can affect, so a quiet page costs nothing.
/// </summary>
internal sealed class LayoutQueue
{
    /// <summary>Two rectangles that size each other would never come to rest.</summary>
    private const int MaxRounds = 50;

    private List<RectTransform> _waiting = [],
        _running = [];
    private bool _isRunning;

    public void Add(RectTransform rectangle)
    {
        if (_waiting.Count == 0 || _waiting[^1] != rectangle)
            _waiting.Add(rectangle);
    }

    /// <summary>Called again by what a layout sets off, it leaves the rest to the first call.</summary>
    public void Run()
    {
        if (_isRunning)
            return;
        _isRunning = true;
        try
        {
            Settle();
        }
        finally
        {
            _isRunning = false;
        }
    }

    private void Settle()
    {
        for (var round = 0; _waiting.Count > 0; round++)
        {
            (_waiting, _running) = (_running, _waiting);
            foreach (var rectangle in _running)
                if (rectangle.GameObject.ActiveInHierarchy) // enabling its graphics queues it again
                    rectangle.Settle();
            if (round == MaxRounds)
            {
                Log.Warning($"The layout of {_running[0].GameObject} does not come to rest.");
                _waiting.Clear();
            }
            _running.Clear();
        }
    }
}
