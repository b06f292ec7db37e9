namespace Hubbub.Engine.Objects;

/// <summary>
/// Loads scenes by name. A change waits for the end of the frame: the old scene works until then, and a second
/// request for the same scene changes nothing.
/// </summary>
public sealed class SceneManager
{
    private readonly Host _host;
    private readonly List<Scene> _scenes = [];
    private readonly List<SceneLoad> _pending = [];

    internal SceneManager(Host host)
    {
        _host = host;
        Persistent = new Scene("Persistent");
        Active = new Scene("");
        _scenes.AddRange([Persistent, Active]);
    }

    /// <summary>New objects go here.</summary>
    public Scene Active { get; private set; }

    /// <summary>Holds what survives every scene change; see <see cref="Keep"/>.</summary>
    public Scene Persistent { get; }

    public IReadOnlyList<Scene> All => _scenes;

    /// <summary>From the request of a scene until its objects stand.</summary>
    public bool IsLoading => _pending.Count > 0;

    /// <summary>Runs after the scene's objects were created and before their start hooks.</summary>
    public event Action<Scene>? Loaded;

    /// <summary>Runs before the loaded scenes make room for another.</summary>
    public event Action? Replacing;

    public bool IsLoaded(string name) => _scenes.Exists(scene => scene.Name == name);

    public Scene? Find(string name) => _scenes.Find(scene => scene.Name == name);

    /// <summary>Replaces every loaded scene but the persistent one.</summary>
    public SceneLoad Load(string name)
    {
        if (_pending.Find(load => !load.Additive) is { } other)
        {
            if (other.Name == name)
                return other;
            other.Cancel();
        }
        return Enqueue(new SceneLoad(name, additive: false));
    }

    /// <summary>Loads a scene beside the others; a routine can wait for it.</summary>
    public SceneLoad LoadAdditive(string name) => Enqueue(new SceneLoad(name, additive: true));

    public void Unload(Scene scene)
    {
        if (scene == Persistent || !scene.IsLoaded)
            return;
        scene.IsLoaded = false;
        _scenes.Remove(scene);
        foreach (var root in scene.Roots.ToArray())
            root.DestroyNow();
        if (Active == scene)
            Active = _scenes.FindLast(other => other != Persistent) ?? Add("");
    }

    /// <summary>Moves an object out of its scene, so that scene changes leave it alone.</summary>
    public void Keep(GameObject root) => Move(root, Persistent);

    /// <summary>Moves an object to the top of the running scene, with which it goes.</summary>
    public void MoveToActive(GameObject root) => Move(root, Active);

    private static void Move(GameObject root, Scene scene)
    {
        root.Transform.SetParent(null);
        if (root.Scene == scene)
            return;
        root.Scene.RemoveRoot(root);
        root.Transform.MoveToScene(scene);
        scene.AddRoot(root);
    }

    private SceneLoad Enqueue(SceneLoad load)
    {
        _pending.Add(load);
        return load;
    }

    internal void ApplyPending()
    {
        if (_pending.Count == 0)
            return;
        foreach (var load in _pending.ToArray())
        {
            if (!load.IsCancelled)
                Guarded.Run(Apply, load);
            if (!load.IsOver)
                load.Fail();
            _pending.Remove(load);
        }
    }

    private void Apply(SceneLoad load)
    {
        if (!_host.Templates.HasScene(load.Name))
        {
            Log.Error($"There is no scene '{load.Name}'.");
            load.Fail();
            return;
        }
        Log.Info($"Scene: {load.Name}");

        // The old scene leaves before the new one wakes: two scenes never listen at the same time.
        if (!load.Additive)
        {
            Replacing?.Invoke();
            foreach (var scene in _scenes.ToArray())
                Unload(scene);
            _host.ForgetDestroyed();
        }

        var loaded = Add(load.Name);
        var previous = Active;
        Active = loaded;
        _host.Templates.BuildScene(load.Name);
        if (load.Additive)
            Active = previous;
        load.Finish(loaded);
        Loaded?.Invoke(loaded);
    }

    private Scene Add(string name)
    {
        var scene = new Scene(name);
        _scenes.Add(scene);
        return scene;
    }
}

/// <summary>A scene on its way in.</summary>
public sealed class SceneLoad : Wait
{
    internal SceneLoad(string name, bool additive) => (Name, Additive) = (name, additive);

    public string Name { get; }
    public bool Additive { get; }
    public Scene? Scene { get; private set; }
    public bool IsCancelled { get; private set; }
    public bool HasFailed { get; private set; }
    public override bool IsOver => Scene != null || IsCancelled || HasFailed;

    public void Cancel() => IsCancelled = true;

    internal void Finish(Scene scene) => Scene = scene;

    internal void Fail() => HasFailed = true;
}
