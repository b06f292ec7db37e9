namespace Hubbub.Game.Core;

/// <summary>A component of which there is one at a time. It comes into being on first use and ends with its scene.</summary>
public abstract class SingletonMono_Destory<T> : Component
    where T : SingletonMono_Destory<T>, new()
{
    private static readonly HostLocal<T?> instance = new();

    public static T Instance => instance.Value.OrNull() ?? new GameObject(typeof(T).FullName!).AddComponent<T>();

    public static bool IsCreated() => instance.Value.IsAlive();

    /// <summary>The first one counts, whether a scene brought it or not.</summary>
    protected override void OnCreate()
    {
        if (!IsCreated())
            instance.Value = (T)this;
    }
}

/// <summary>The same for the whole game: it survives scene changes.</summary>
public abstract class SingletonMono_Global<T> : SingletonMono_Destory<T>
    where T : SingletonMono_Global<T>, new()
{
    protected override void OnCreate()
    {
        base.OnCreate();
        if (Instance == this)
            Host.Current.Scenes.Keep(GameObject);
    }
}
