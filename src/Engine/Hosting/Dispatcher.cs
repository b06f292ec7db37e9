using System.Collections.Concurrent;

namespace Hubbub.Engine.Hosting;

/// <summary>
/// The only door from worker threads to the host: what is posted here runs in a later step on the host's own thread,
/// in the order it came. Delays are real time, so a paused game still notices that a server stopped answering.
/// </summary>
public sealed class Dispatcher(Host host)
{
    private readonly ConcurrentQueue<Action> _posted = new();
    private readonly PriorityQueue<Action, (double Due, long Order)> _delayed = new();
    private long _order;

    /// <summary>Runs <paramref name="action"/> on the host's thread. Safe to call from any thread.</summary>
    public void Post(Action action) => _posted.Enqueue(action);

    /// <summary>Runs <paramref name="action"/> after that many real seconds. Safe to call from any thread.</summary>
    public void Post(Action action, double seconds)
    {
        if (seconds <= 0)
            Post(action);
        else
            Post(() => _delayed.Enqueue(action, (host.Clock.UnscaledNow + seconds, _order++)));
    }

    /// <summary>Runs <paramref name="work"/> on a worker thread and hands its result over on the host's thread.</summary>
    public void RunOnWorker<T>(Func<T> work, Action<T> done, Action<Exception>? failed = null) =>
        ThreadPool.QueueUserWorkItem(_ =>
        {
            try
            {
                var result = work();
                Post(() => done(result));
            }
            catch (Exception exception)
            {
                Post(() =>
                {
                    if (failed != null)
                        failed(exception);
                    else
                        Log.Error("Work on a background thread failed.", exception);
                });
            }
        });

    internal void Run()
    {
        // Only what is here now: an action that posts itself again must not hold up the frame.
        for (var count = _posted.Count; count > 0 && _posted.TryDequeue(out var action); count--)
            Guarded.Run(action);

        while (_delayed.TryPeek(out var action, out var when) && when.Due <= host.Clock.UnscaledNow)
        {
            _delayed.Dequeue();
            Guarded.Run(action);
        }
    }
}

/// <summary>One failing callback is logged and leaves the rest of the frame alone.</summary>
public static class Guarded
{
    public static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Error("A callback failed.", exception);
        }
    }

    public static void Run<T>(Action<T> action, T argument)
    {
        try
        {
            action(argument);
        }
        catch (Exception exception)
        {
            Log.ErrorOnce($"A callback failed on {argument}.", exception);
        }
    }
}
