namespace Hubbub.Game.Core;

/// <summary>A component of which there is one for the whole game; it survives scene changes and comes into being on first use.</summary>
public abstract class SingletonMono_Global<T> : Component where T : SingletonMono_Global<T>, new()
{
    private static readonly HostLocal<T?> instance = new();

    public static T Instance
    {
        get => instance.Value.OrNull() ?? Host.Current.Objects.FindFirst<T>() ?? CreateSingleton();
        protected set
        {
            if (IsCreated()) return;
            instance.Value = value;
            Host.Current.Scenes.Keep(value.GameObject);
        }
    }

    public static bool IsCreated() => instance.Value.IsAlive();

    private static T CreateSingleton()
    {
        var made = new GameObject(typeof(T).FullName!).AddComponent<T>();
        Instance = made;
        return made;
    }

    protected override void OnDestroy()
    {
        if (instance.Value == this) instance.Value = null;
    }
}
