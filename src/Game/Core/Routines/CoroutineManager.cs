using Hubbub.Engine.Animation;

namespace Hubbub.Game.Core;

/// <summary>
/// Runs routines for code that is no component. Each scene has one of its own, and all that runs on it ends with the scene.
/// </summary>
public sealed class CoroutineManager : SingletonMono_Destory<CoroutineManager>
{
    /// <summary>Counts on from scene to scene: an old number never means a new call.</summary>
    private static readonly HostLocal<long> LastTimeout = new();

    private readonly Dictionary<long, Routine> _timeouts = [];

    public static CoroutineManager Get() => Instance;

    public static void Perform(IEnumerator<Wait?> steps) => Get().Run(steps);

    /// <summary>Calls back after that many game seconds; at once when there are none.</summary>
    public static void PerformWithDelay(Action callback, float delay)
    {
        if (delay <= 0)
            callback();
        else
            Get().Run(callback, delay);
    }

    /// <summary>Calls back when the player has come to its end; never when it is gone before.</summary>
    public static void WaitForAnimation(ClipPlayer player, Action callback) => CallWhen(player, () => !player.IsPlaying, callback);

    /// <summary>Calls back when the animator's first layer is in that state.</summary>
    public static void WaitForState(Animator animator, string state, Action callback) =>
        CallWhen(animator, () => animator.CurrentState.Name == state, callback);

    /// <summary>The same as <see cref="PerformWithDelay"/>, and can be called off.</summary>
    /// <returns>Its number for <see cref="ClearTimeout"/>; -1 when it was called at once.</returns>
    public static long SetTimeout(Action callback, float delay)
    {
        if (delay <= 0)
        {
            callback();
            return -1;
        }
        var (host, id) = (Get(), ++LastTimeout.Value);
        host._timeouts[id] = host.Run(
            () =>
            {
                host._timeouts.Remove(id);
                callback();
            },
            delay
        );
        return id;
    }

    public static void ClearTimeout(long id)
    {
        if (Get()._timeouts.Remove(id, out var timeout))
            timeout.Stop();
    }

    private static void CallWhen(Component watched, Func<bool> isOver, Action callback)
    {
        Perform(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return null; // what was just started has not moved yet
            yield return Wait.Until(() => !watched.IsAlive || isOver());
            if (watched.IsAlive)
                callback();
        }
    }
}
