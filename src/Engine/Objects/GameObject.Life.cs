/*
 * Decides when a game object counts as active and takes its components from their first hook to
 * their last. A change first marks the whole tree and only then runs hooks, so that they meet the
 * new state throughout. Switching on goes through Awaken and then RefreshEnabled, which joins the
 * component's own switch, the object's state and the life flags into one Enabled flag and keeps
 * the ObjectWorld lists in step with it. Destroying marks things dead at once and queues them; the
 * sweep of ObjectWorld later calls End or Remove, which run OnDisable and OnDestroy.
 */
namespace Hubbub.Engine.Objects;

// Being active, and the end.
public sealed partial class GameObject
{
    private bool _activeSelf;
    /// <summary>
    /// Cached outcome of the own switch and the parents' state. Destroy leaves it as it is, so that
    /// End can still tell whether disable hooks are due.
    /// </summary>
    private bool _active;
    private bool _ended;

    /// <summary>The object's own switch; it only shows when all its parents are on, too.</summary>
    public bool ActiveSelf => _activeSelf;

    public bool ActiveInHierarchy => _active && IsAlive;

    public void SetActive(bool active)
    {
        Host.Current.AssertOwner();
        if (_activeSelf == active || !IsAlive)
            return;
        _activeSelf = active;
        RefreshActive();
        Transform.Parent?.OnChildrenChanged();
    }

    /// <summary>Works out afresh whether this tree is active, and tells the components that changed.</summary>
    internal void RefreshActive()
    {
        var parent = Transform.Parent;
        // Switched on below an inactive parent, this gives false as before, and no hook runs until
        // the parent's activation reaches the object through MarkActive.
        var active = _activeSelf && (parent == null || parent.GameObject._active);
        if (active == _active)
            return;
        MarkActive(active);
        if (active)
        {
            AwakenTree();
            EnableTree();
        }
        else
            DisableTree();
    }

    /// <summary>Switches new root objects on as one: each of them counts as active before the first hook runs.</summary>
    internal static void ActivateTogether(IReadOnlyList<GameObject> roots)
    {
        foreach (var root in roots)
        {
            // Set without asking for a parent, so these must be roots. RefreshActive would run the
            // first root's hooks while the second still counted as inactive.
            root._activeSelf = true;
            root.MarkActive(true);
        }
        foreach (var root in roots)
            root.AwakenTree();
        foreach (var root in roots)
            root.EnableTree();
    }

    private void MarkActive(bool active)
    {
        _active = active;
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i].GameObject;
            // A child whose own switch is off stays inactive with everything below it, so the walk
            // stops there.
            if (child._activeSelf && child._active != active)
                child.MarkActive(active);
        }
    }

    // Hooks may add or remove components and children, so these walk by index and look again each time.
    private void AwakenTree()
    {
        // Ends early when a hook deactivates this object; an inactive child stops at once by the
        // same test.
        for (var i = 0; i < _components.Count && _active; i++)
            Awaken(_components[i]);
        for (var i = 0; i < Transform.Children.Count && _active; i++)
            Transform.Children[i].GameObject.AwakenTree();
    }

    private void EnableTree()
    {
        for (var i = 0; i < _components.Count && _active; i++)
            RefreshEnabled(_components[i]);
        for (var i = 0; i < Transform.Children.Count && _active; i++)
            Transform.Children[i].GameObject.EnableTree();
    }

    private void DisableTree()
    {
        for (var i = _components.Count - 1; i >= 0; i--)
        {
            // A hook may have removed several components, leaving the index past the end.
            if (i >= _components.Count)
                continue;
            _components[i].StopRoutines();
            RefreshEnabled(_components[i]);
        }
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            var child = Transform.Children[i].GameObject;
            // A hook may have switched the tree on again, and children that are active once more
            // are left alone.
            if (!child._active)
                child.DisableTree();
        }
    }

    private void Awaken(Component component)
    {
        if (component is Transform)
            return; // has no hooks
        if (!_active || !component.IsAlive || component.State.HasFlag(ComponentState.Created))
            return;
        // Set before the hook, so that a hook which toggles its own object does not bring on a
        // second OnCreate.
        component.State |= ComponentState.Created;
        Guarded.Run(static c => c.OnCreate(), component);
    }

    internal void RefreshEnabled(Component component)
    {
        var enabled =
            component.Enabled
            && _active
            && component.State.HasFlag(ComponentState.Created)
            && !component.State.HasFlag(ComponentState.Ended);
        if (enabled == component.State.HasFlag(ComponentState.Enabled))
            return;

        // The flag is known to be wrong here, so flipping it is enough: 7 (Created, Enabled,
        // Started) becomes 5. It changes before the hook, so a nested call sees the new state.
        component.State ^= ComponentState.Enabled;
        if (enabled)
        {
            Host.Current.Objects.Register(component);
            Guarded.Run(static c => c.OnEnable(), component);
        }
        else
        {
            Host.Current.Objects.Unregister(component);
            Guarded.Run(static c => c.OnDisable(), component);
        }
    }

    /// <summary>Destroys the object and everything below it. Gone at once for every test; its hooks run at the end of the frame.</summary>
    public override void Destroy()
    {
        Host.Current.AssertOwner();
        if (!IsAlive)
            return;
        MarkGone();
        Host.Current.Objects.QueueDestroy(this);
        Transform.Parent?.OnChildrenChanged();
    }

    /// <summary>Destroys the object after that many game seconds, unless it is gone by then.</summary>
    public void Destroy(float seconds)
    {
        if (seconds <= 0)
            Destroy();
        else
            Host.Current.Objects.QueueDestroy(this, Time.Now + seconds);
    }

    /// <summary>Destroys the object with all its hooks before this call returns.</summary>
    public void DestroyNow()
    {
        Host.Current.AssertOwner();
        End();
    }

    private void MarkGone()
    {
        IsAlive = false;
        foreach (var component in _components)
            component.IsAlive = false;
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].GameObject.MarkGone();
    }

    internal void End()
    {
        if (_ended)
            return;
        _ended = true;
        MarkGone();
        if (_active)
        {
            // OnDisable runs through the whole tree before EndTree calls the first OnDestroy.
            MarkActive(false);
            DisableTree();
        }
        EndTree();
        // Comes last, so that the hooks can still reach the parent.
        Transform.Detach();
    }

    private void EndTree()
    {
        // Set on children too, so that a child's own entry in the destroy queue does nothing when
        // its turn comes.
        _ended = true;
        for (var i = 0; i < _components.Count; i++)
            EndComponent(_components[i]);
        for (var i = 0; i < Transform.Children.Count; i++)
            Transform.Children[i].GameObject.EndTree();
    }

    private void EndComponent(Component component)
    {
        if (component.State.HasFlag(ComponentState.Ended))
            return;
        component.StopRoutines();
        // RefreshEnabled reads Ended as switched off, so it must be set first. A component
        // destroyed on its own gets its OnDisable this way.
        component.State |= ComponentState.Ended;
        if (component.State.HasFlag(ComponentState.Enabled))
            RefreshEnabled(component);
        if (component.State.HasFlag(ComponentState.Created))
            Guarded.Run(static c => c.OnDestroy(), component);
    }

    internal void DestroyComponent(Component component)
    {
        if (component is Transform)
            throw new InvalidOperationException("A transform lives as long as its object; destroy the object.");
        Host.Current.AssertOwner();
        if (!component.IsAlive)
            return;
        // It stays in the component list until the sweep; lookups pass over it by this flag.
        component.IsAlive = false;
        Host.Current.Objects.QueueDestroy(component);
    }

    internal void Remove(Component component)
    {
        EndComponent(component);
        _components.Remove(component);
        // Without this the rectangle would hold on to a removed graphic and refuse the next one.
        Rectangle?.Unlink(component);
    }
}
