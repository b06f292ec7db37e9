namespace Hubbub.Engine.Objects;

/// <summary>
/// A piece of behaviour on a game object. Hooks run in this order: <see cref="OnCreate"/> inside the call that creates or first activates
/// the object, then <see cref="OnEnable"/>; its creator may now initialise it; <see cref="OnStart"/> before its first frame.
/// </summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;

    /// <summary>The object it sits on; set before any hook runs and never changed.</summary>
    public GameObject GameObject { get; internal set; } = null!;

    public Transform Transform => GameObject.Transform;
    public string Name => GameObject.Name;

    /// <summary>The switch of this component alone; the object has its own.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            GameObject?.RefreshEnabled(this);
        }
    }

    /// <summary>Alive, switched on, and on an object that is active in the hierarchy.</summary>
    public bool IsActiveAndEnabled => IsAlive && _enabled && GameObject.ActiveInHierarchy;

    internal ComponentState State;
    internal List<Routine>? Routines;

    /// <summary>Runs once, when its object is first active.</summary>
    protected internal virtual void OnCreate() { }

    protected internal virtual void OnEnable() { }

    /// <summary>Runs once, before the component's first frame.</summary>
    protected internal virtual void OnStart() { }

    protected internal virtual void OnUpdate() { }

    /// <summary>Runs after every update, routine, tween and animation of the frame.</summary>
    protected internal virtual void OnLateUpdate() { }

    protected internal virtual void OnFixedUpdate() { }

    protected internal virtual void OnDisable() { }

    /// <summary>Runs once at the end of its life, only when <see cref="OnCreate"/> had run.</summary>
    protected internal virtual void OnDestroy() { }

    /// <summary>The player went to another window or minimised this one (true), or is back (false).</summary>
    protected internal virtual void OnApplicationPause(bool paused) { }

    protected internal virtual void OnApplicationQuit() { }

    public T? GetComponent<T>()
        where T : class => GameObject.GetComponent<T>();

    public T? GetComponentInParent<T>()
        where T : class => GameObject.GetComponentInParent<T>();

    public T? GetComponentInChildren<T>(bool includeInactive = false)
        where T : class => GameObject.GetComponentInChildren<T>(includeInactive);

    /// <summary>
    /// Runs <paramref name="steps"/> over several frames, the first one at once. It ends with the component and when its object
    /// is deactivated; cleaning up belongs into a <c>finally</c>. On an inactive object nothing runs.
    /// </summary>
    public Routine Run(IEnumerator<Wait?> steps) => Host.Current.Routines.Start(this, steps);

    public bool HasRoutines => Routines is { Count: > 0 };

    public void StopRoutines()
    {
        if (Routines == null)
            return;
        for (var i = Routines.Count - 1; i >= 0; i--)
            Routines[i].Stop();
    }

    public override void Destroy() => GameObject.DestroyComponent(this);

    public override string ToString() => $"{GetType().Name} on '{GameObject?.Name}'";
}

[Flags]
internal enum ComponentState : byte
{
    None = 0,
    Created = 1,
    Enabled = 2,
    Started = 4,
    QueuedForStart = 8,
    Ended = 16,
}
