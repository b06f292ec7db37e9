namespace Hubbub.Engine.Objects;

/// <summary>A named thing in a scene: a place in the hierarchy and the components that make it what it is.</summary>
public sealed partial class GameObject : EngineObject
{
    private readonly List<Component> _components = new(4);

    /// <summary>Makes an active object at the root of the active scene.</summary>
    public GameObject(string name = "Object")
        : this(name, new Transform(), active: true) { }

    internal GameObject(string name, Transform transform, bool active)
    {
        Host.Current.AssertOwner();
        Name = name;
        _activeSelf = active;
        Transform = transform;
        Attach(transform);
        Scene = Host.Current.Scenes.Active;
        Scene.AddRoot(this);
        RefreshActive();
    }

    private GameObject(string name, Transform transform, Transform? parent, bool active)
    {
        Name = name;
        _activeSelf = active;
        Transform = transform;
        Attach(transform);
        Scene = parent?.GameObject.Scene ?? Host.Current.Scenes.Active;
        if (parent == null)
            Scene.AddRoot(this);
        else
            transform.LinkTo(parent);
    }

    /// <summary>Makes an object that is a rectangle of the user interface.</summary>
    public static GameObject CreateRectangle(string name, Transform? parent = null)
    {
        var made = new GameObject(name, new RectTransform(), active: true);
        if (parent != null)
            made.Transform.SetParent(parent, keepWorldPlacement: false);
        return made;
    }

    /// <summary>
    /// Makes an object without running hooks: below an inactive parent, or as an inactive root. Templates and copies fill it first
    /// and then activate the root.
    /// </summary>
    internal static GameObject CreateSilently(string name, bool rectangle, Transform? parent, bool active) =>
        new(name, rectangle ? new RectTransform() : new Transform(), parent, active);

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>What physics and cameras sort it by; see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }
    public RectTransform? Rectangle => Transform as RectTransform;
    public Scene Scene { get; internal set; }

    public IReadOnlyList<Component> Components => _components;

    public T AddComponent<T>()
        where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    public Component AddComponent(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Add(component);
        return component;
    }

    public T GetOrAddComponent<T>()
        where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    private void Add(Component component)
    {
        Host.Current.AssertOwner();
        if (!IsAlive)
            throw new InvalidOperationException($"'{Name}' is destroyed and takes no more components.");
        Attach(component);
        Awaken(component);
        RefreshEnabled(component);
    }

    internal void Attach(Component component)
    {
        component.GameObject = this;
        _components.Add(component);
        Rectangle?.Link(component);
    }

    /// <summary>Sets the layer of this object and everything below it.</summary>
    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children)
            child.GameObject.SetLayerRecursively(layer);
    }

    public override string ToString() => IsAlive ? $"'{Name}'" : $"'{Name}' (destroyed)";
}
