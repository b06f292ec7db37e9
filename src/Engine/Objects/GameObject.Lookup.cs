namespace Hubbub.Engine.Objects;

// Finding components and children. Order is always the hierarchy's: parent before children, first child first.
public sealed partial class GameObject
{
    public T? GetComponent<T>()
        where T : class
    {
        foreach (var component in _components)
            if (component is T match && component.IsAlive)
                return match;
        return null;
    }

    /// <summary>The nearest one on this object or above it.</summary>
    public T? GetComponentInParent<T>()
        where T : class
    {
        for (Transform? at = Transform; at != null; at = at.Parent)
            if (at.GameObject.GetComponent<T>() is { } match)
                return match;
        return null;
    }

    public T? GetComponentInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].GameObject.GetComponentInChildren<T>(includeInactive) is { } match)
                return match;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        CollectComponents(found, includeInactive);
        return found;
    }

    /// <summary>Adds to <paramref name="found"/> instead of a new list, for code that runs every frame.</summary>
    public void CollectComponents<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        if (!IsAlive || !includeInactive && !ActiveInHierarchy)
            return;
        foreach (var component in _components)
            if (component is T match && component.IsAlive)
                found.Add(match);
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].GameObject.CollectComponents(found, includeInactive);
    }

    /// <summary>This object or the first one below it with that name, inactive ones included.</summary>
    public GameObject? Find(string name)
    {
        if (!IsAlive)
            return null;
        if (Name == name)
            return this;
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].GameObject.Find(name) is { } match)
                return match;
        return null;
    }
}
