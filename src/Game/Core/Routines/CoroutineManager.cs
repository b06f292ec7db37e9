namespace Hubbub.Game.Core;

/// <summary>Runs routines for code that is no component. Each scene has one of its own, and all that runs on it ends with the scene.</summary>
public sealed class CoroutineManager : Component
{
    private static readonly HostLocal<CoroutineManager?> _singleton = new();

    public static CoroutineManager Get() =>
        _singleton.Value.OrNull() ?? (_singleton.Value = new GameObject(nameof(CoroutineManager)).AddComponent<CoroutineManager>());

    /// <summary>Calls back after that many game seconds; at once when there are none.</summary>
    public static void PerformWithDelay(Action callback, float delay)
    {
        if (delay <= 0) callback();
        else Get().Run(callback, delay);
    }
}
