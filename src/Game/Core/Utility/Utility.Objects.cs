using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

// The small vocabulary with which screens work on their objects.
public static partial class Utility
{
    /// <summary>Shows or hides the object of a component, if there is one.</summary>
    public static void SetActive(this Component? component, bool value)
    {
        if (component.IsAlive())
            component.GameObject.SetActive(value);
    }

    /// <summary>The object's own switch, whatever its parents say.</summary>
    public static bool IsActive(this Component component) => component.GameObject.ActiveSelf;

    /// <summary>Replaces what code made a click do; what the layout says stays.</summary>
    public static void SetOnClick(this Button button, Action callback) => button.Clicked.Set(callback);

    /// <summary>Switches a button on or off. While it is off, its hint says why.</summary>
    /// <param name="reason">The key of a text.</param>
    public static void Allow(this Button button, bool isAllowed, string reason)
    {
        button.Interactable = isAllowed;
        button.Hint = isAllowed ? "" : LocalizerUtility.L(reason);
    }

    /// <summary>Copies an object beside itself.</summary>
    public static GameObject Clone(GameObject target, bool active = true) => target.Clone(target.Transform.Parent, active);

    /// <summary>The same with an object from the pool; <see cref="DestroyPool"/> gives it back.</summary>
    public static GameObject PoolClone(GameObject target, bool active = true)
    {
        var copy = GameObjectManager.Instance.Employ(target, target.Transform.Parent);
        if (copy.GetComponent<GameObjectPool>() == null)
            copy.AddComponent<PooledCopy>().Template = target;
        copy.Transform.SetParent(target.Transform.Parent, keepWorldPlacement: false); // also to the root of the scene
        copy.Transform.LocalPosition = target.Transform.LocalPosition;
        copy.Transform.LocalRotation = target.Transform.LocalRotation;
        copy.Transform.LocalScale = target.Transform.LocalScale;
        copy.SetActive(active);
        return copy;
    }

    /// <summary>Gives an object back to its pool after that many game seconds, unless it is gone by then.</summary>
    public static void DestroyPool(GameObject obj, float time = 0) =>
        CoroutineManager.PerformWithDelay(() => GameObjectManager.Instance.Dismiss(obj), time);

    /// <param name="immediate">With all their hooks, before this call returns.</param>
    public static void DestroyAllChildren(Transform parent, bool onlyActive = false, bool immediate = false)
    {
        for (var i = parent.Children.Count - 1; i >= 0; i--)
        {
            var child = parent.Children[i].GameObject;
            if (onlyActive && !child.ActiveSelf)
                continue;
            if (immediate)
                child.DestroyNow();
            else
                child.Destroy();
        }
    }

    /// <summary>Gives all children back to their pools.</summary>
    public static void PoolDestroyAllChildren(Transform parent, bool onlyActive = false)
    {
        for (var i = parent.Children.Count - 1; i >= 0; i--)
            if (parent.Children[i].GameObject is var child && (child.ActiveSelf || !onlyActive))
                GameObjectManager.Instance.Dismiss(child);
    }

    public static void ResetLocalTransform(Transform transform) =>
        (transform.LocalPosition, transform.LocalScale, transform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);

    /// <summary>Calls back after that many game seconds, in a later frame. It ends with the component's object.</summary>
    public static Routine Run(this Component behaviour, Action callback, float time = 0)
    {
        return behaviour.Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return Wait.Seconds(time);
            callback();
        }
    }

    /// <summary>Calls back after that many frames; never on a component that is switched off.</summary>
    public static Routine? RunAfterFrame(this Component? behaviour, Action callback, int frames = 1)
    {
        return behaviour is { IsActiveAndEnabled: true } ? behaviour.Run(Steps()) : null;

        IEnumerator<Wait?> Steps()
        {
            for (var passed = 0; passed < frames; passed++)
                yield return null;
            callback();
        }
    }
}

/// <summary>Makes an object poolable that is nothing more.</summary>
internal sealed class PooledCopy : GameObjectPool
{
    public override void Initialize() { }

    public override void Release() { }
}
