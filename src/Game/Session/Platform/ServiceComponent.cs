namespace Hubbub.Game.Session;

/// <summary>
/// Talks to an outside service for as long as the game runs. A scene may bring one; if there is one already, it removes itself.
/// </summary>
public abstract class ServiceComponent<T> : SingletonMono_Global<T>
    where T : ServiceComponent<T>, new()
{
    protected override void OnCreate()
    {
        base.OnCreate();
        if (Instance != this)
            GameObject.Destroy();
    }
}
