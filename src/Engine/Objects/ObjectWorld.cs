/*
 * Holds the queues and lists through which components get their frame hooks and destroyed things
 * their last ones. GameObject reports a flip of a component's Enabled flag to Register or
 * Unregister; Register queues the component for OnStart if that is still due and adds it to a
 * HookList for each frame hook its type overrides. RunStarts sets the Started flag that
 * HookList.Run asks for, so it has to come before the updates, or new components miss them. Sweep
 * first turns delayed requests that are due into ordinary ones, then ends what is queued. The
 * searches keep no index and walk the host's scenes each time.
 */
using System.Reflection;

namespace Hubbub.Engine.Objects;

/// <summary>Knows every enabled component of a host, runs their frame hooks in the order they were enabled, and buries the dead.</summary>
public sealed class ObjectWorld(Host host)
{
    private readonly HookList _updates = new(),
        _lateUpdates = new(),
        _fixedUpdates = new();
    private readonly List<Component> _starting = [];
    private readonly List<EngineObject> _dying = [];
    /// <summary>
    /// Due is a moment of game time, not a duration: Destroy(2) called at time 10 is kept as 12.
    /// </summary>
    private readonly List<(GameObject Object, double Due)> _doomed = [];

    internal void Register(Component component)
    {
        // A component that is enabled, disabled and enabled again before the next RunStarts still
        // has QueuedForStart and gets no second entry.
        if ((component.State & (ComponentState.Started | ComponentState.QueuedForStart)) == 0)
        {
            component.State |= ComponentState.QueuedForStart;
            _starting.Add(component);
        }
        var hooks = Hooks.Of(component.GetType());
        if (hooks.HasFlag(Hooks.Kind.Update))
            _updates.Add(component);
        if (hooks.HasFlag(Hooks.Kind.LateUpdate))
            _lateUpdates.Add(component);
        if (hooks.HasFlag(Hooks.Kind.FixedUpdate))
            _fixedUpdates.Add(component);
    }

    internal void Unregister(Component component)
    {
        var hooks = Hooks.Of(component.GetType());
        if (hooks.HasFlag(Hooks.Kind.Update))
            _updates.Remove(component);
        if (hooks.HasFlag(Hooks.Kind.LateUpdate))
            _lateUpdates.Remove(component);
        if (hooks.HasFlag(Hooks.Kind.FixedUpdate))
            _fixedUpdates.Remove(component);
    }

    /// <summary>Starts what was enabled since the last frame; what a start hook creates starts in the same go.</summary>
    internal void RunStarts()
    {
        for (var i = 0; i < _starting.Count; i++)
        {
            var component = _starting[i];
            // Cleared even when the component is passed over below. If it stayed set, Register
            // would not queue the component again and its OnStart would never run.
            component.State &= ~ComponentState.QueuedForStart;
            if (!component.IsActiveAndEnabled)
                continue; // queued again when it is enabled
            // Set before the hook, so that a component which switches itself off and on in OnStart
            // is not queued again.
            component.State |= ComponentState.Started;
            Guarded.Run(static c => c.OnStart(), component);
        }
        _starting.Clear();
    }

    internal void RunUpdates() => _updates.Run(static c => c.OnUpdate());

    internal void RunLateUpdates() => _lateUpdates.Run(static c => c.OnLateUpdate());

    internal void RunFixedUpdates() => _fixedUpdates.Run(static c => c.OnFixedUpdate());

    internal void QueueDestroy(EngineObject dying) => _dying.Add(dying);

    internal void QueueDestroy(GameObject doomed, double due) => _doomed.Add((doomed, due));

    /// <summary>Ends what was destroyed in this frame; what a destroy hook destroys ends in the same go.</summary>
    internal void Sweep()
    {
        // Runs backwards because entries are removed on the way. With Due at 12 the object is kept
        // at 11.9 and destroyed at 12, joining the queue that the next loop empties. The entry of
        // an object that died earlier is dropped, as Destroy does nothing there.
        for (var i = _doomed.Count - 1; i >= 0; i--)
        {
            if (_doomed[i].Object.IsAlive && _doomed[i].Due > host.Clock.Now)
                continue;
            _doomed[i].Object.Destroy();
            _doomed.RemoveAt(i);
        }
        for (var i = 0; i < _dying.Count; i++)
        {
            if (_dying[i] is GameObject gameObject)
                gameObject.End();
            else if (_dying[i] is Component component)
                component.GameObject.Remove(component);
        }
        _dying.Clear();
    }

    internal void Clear()
    {
        // Walks copies, since destroy hooks may create or destroy root objects meanwhile.
        foreach (var scene in host.Scenes.All.ToArray())
        foreach (var root in scene.Roots.ToArray())
            root.DestroyNow();
        // Ends what was queued earlier or by the hooks just run; End returns at once for objects
        // that are already through.
        Sweep();
    }

    /// <summary>Calls every living component of every scene, inactive ones included.</summary>
    public void Broadcast(Action<Component> action)
    {
        // The list is complete before the first call, so the action may change the hierarchy, and
        // components it adds are not called.
        foreach (var component in FindAll<Component>(includeInactive: true))
            Guarded.Run(action, component);
    }

    /// <summary>The first active object with that name, scene by scene.</summary>
    public GameObject? Find(string name) => First(o => o.Name == name && o.ActiveInHierarchy);

    public T? FindFirst<T>(bool includeInactive = false)
        where T : class
    {
        foreach (var scene in host.Scenes.All)
            for (var i = 0; i < scene.Roots.Count; i++)
                if (scene.Roots[i].GetComponentInChildren<T>(includeInactive) is { } match)
                    return match;
        return null;
    }

    /// <summary>In the order of scenes, root objects and hierarchy.</summary>
    public List<T> FindAll<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        foreach (var scene in host.Scenes.All)
            for (var i = 0; i < scene.Roots.Count; i++)
                scene.Roots[i].CollectComponents(found, includeInactive);
        return found;
    }

    private GameObject? First(Predicate<GameObject> matches)
    {
        foreach (var scene in host.Scenes.All)
            for (var i = 0; i < scene.Roots.Count; i++)
                if (First(scene.Roots[i], matches) is { } match)
                    return match;
        return null;
    }

    private static GameObject? First(GameObject at, Predicate<GameObject> matches)
    {
        // Destroying an object marks everything below it as well, so the whole branch can be
        // skipped.
        if (!at.IsAlive)
            return null;
        if (matches(at))
            return at;
        for (var i = 0; i < at.Transform.Children.Count; i++)
            if (First(at.Transform.Children[i].GameObject, matches) is { } match)
                return match;
        return null;
    }

    /// <summary>Components that want one hook. Removal during a run leaves a gap that is closed afterwards.</summary>
    private sealed class HookList
    {
        private readonly List<Component?> _components = [];
        /// <summary>
        /// The index of each listed component in the list above, so that removal needs no search.
        /// Add, Remove and Compact must keep both in step.
        /// </summary>
        private readonly Dictionary<Component, int> _places = new(ReferenceEqualityComparer.Instance);
        private int _gaps;

        public void Add(Component component)
        {
            // Expects a component that is not listed yet, which holds because RefreshEnabled
            // registers only when the Enabled flag flips on. One that was off and comes back goes
            // to the end of the order.
            _places[component] = _components.Count;
            _components.Add(component);
        }

        public void Remove(Component component)
        {
            if (!_places.Remove(component, out var place))
                return;
            // The others keep their places, as a hook may call this in the middle of Run; moving
            // them up would make that loop skip one.
            _components[place] = null;
            _gaps++;
        }

        public void Run(Action<Component> hook)
        {
            if (_gaps > 0)
                Compact();
            var count = _components.Count; // what is enabled meanwhile waits for its start hook
            for (var i = 0; i < count; i++)
            {
                var component = _components[i];
                // A destroyed component stays listed until the sweep, and one enabled after
                // RunStarts has not had its OnStart; both are passed over.
                if (component is not { IsAlive: true } || (component.State & ComponentState.Started) == 0)
                    continue;
                Guarded.Run(hook, component);
            }
        }

        private void Compact()
        {
            // Moves the remaining components forward in their old order: A, gap, B, gap, C becomes
            // A, B, C with places 0, 1, 2, and the last two entries are cut off. Only Run calls
            // this, before its loop, so no index is in use.
            var kept = 0;
            for (var i = 0; i < _components.Count; i++)
            {
                if (_components[i] is not { } component)
                    continue;
                _places[component] = kept;
                _components[kept++] = component;
            }
            _components.RemoveRange(kept, _components.Count - kept);
            _gaps = 0;
        }
    }

    /// <summary>Which frame hooks a component type overrides, looked up once a type.</summary>
    private static class Hooks
    {
        [Flags]
        public enum Kind
        {
            None = 0,
            Update = 1,
            LateUpdate = 2,
            FixedUpdate = 4,
        }

        private static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, Kind> Known = new();

        public static Kind Of(Type type) =>
            Known.GetOrAdd(type, static t =>
                (Overrides(t, nameof(Component.OnUpdate)) ? Kind.Update : 0)
                | (Overrides(t, nameof(Component.OnLateUpdate)) ? Kind.LateUpdate : 0)
                | (Overrides(t, nameof(Component.OnFixedUpdate)) ? Kind.FixedUpdate : 0)
            );

        /// <summary>
        /// GetMethod finds the most derived version, so the declaring type is Component only when
        /// no class below overrides the hook. An override in a shared base class therefore counts
        /// for its subclasses too. The empty list asks for the version without parameters.
        /// </summary>
        private static bool Overrides(Type type, string hook) =>
            type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType
            != typeof(Component);
    }
}
