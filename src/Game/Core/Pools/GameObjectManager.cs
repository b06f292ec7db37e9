namespace Hubbub.Game.Core;

/// <summary>Keeps parked copies of pooled objects, a queue for each template, and hands them out again.</summary>
public sealed class GameObjectManager : SingletonMono_Global<GameObjectManager>
{
    private readonly Dictionary<PoolTemplate, Queue<GameObject>> peoples = [];

    private static long UsedMegabytes => GC.GetTotalMemory(forceFullCollection: false) / 1_000_000;

    protected override void OnDestroy() => Bankrupt();

    /// <summary>Hands out the copy that was parked longest, or a new one, below <paramref name="parent"/>.</summary>
    [return: NotNullIfNotNull(nameof(template))]
    public GameObject? Employ(PoolTemplate? template, Transform? parent)
    {
        if (template == null)
            return null;

        var employed = TakeParked(template);
        if (employed != null)
        {
            if (parent != null)
                employed.Transform.SetParent(parent);
            ObjectInitialize(employed);
            employed.SetActive(true);
        }
        else
            employed = ObjectInstantiate(template, parent);

        if (employed.GetComponent<GameObjectPool>() is { } pooled)
        {
            pooled.IsParked = false;
            pooled.Initialize();
        }
        return employed;
    }

    /// <summary>Takes an object back and parks it; what is not poolable is destroyed. An object is never parked twice.</summary>
    public void Dismiss(GameObject? obj)
    {
        if (!obj.IsAlive())
            return;
        if (obj.GetComponent<GameObjectPool>() is not { } pooled)
        {
            obj.Destroy();
            return;
        }
        if (pooled.IsParked)
            return;

        pooled.IsParked = true;
        var queue = Queue(pooled.Template ??= obj);
        pooled.Release();
        obj.Transform.SetParent(Transform);
        obj.SetActive(false);
        queue.Enqueue(obj);
    }

    /// <summary>Makes as many parked copies ahead of use as the template asks for.</summary>
    public void Reserve(PoolTemplate? template)
    {
        if (template == null)
            return;
        var count = template.ReserveCount;
        for (var i = 0; i < count; i++)
        {
            var copy = ObjectInstantiate(template, Transform);
            copy.GetComponent<GameObjectPool>()!.IsParked = true;
            copy.SetActive(false);
            Queue(template).Enqueue(copy);
        }
    }

    /// <summary>Destroys everything that is parked.</summary>
    public void Bankrupt()
    {
        Debug.Log($">>> before use memory : {UsedMegabytes}mb <<<");
        foreach (var queue in peoples.Values)
        foreach (var parked in queue)
            if (parked.IsAlive)
                parked.DestroyNow();
        peoples.Clear();
        Debug.Log($">>> after use memory : {UsedMegabytes}mb <<<");
    }

    public GameObject ObjectInstantiate(PoolTemplate template, Transform? parent)
    {
        var made = template.Copy(parent ?? Transform);
        ObjectInitialize(made);
        if (made.GetComponent<GameObjectPool>() is { } pooled)
            pooled.Template = template;
        return made;
    }

    /// <summary>Puts an object at its parent's origin, unturned and unscaled.</summary>
    public static void ObjectInitialize(GameObject obj)
    {
        obj.Transform.LocalPosition = Vector3.Zero;
        if (obj.Rectangle is { } rectangle)
            rectangle.AnchoredPosition = Vector2.Zero;
        obj.Transform.LocalRotation = Quaternion.Identity;
        obj.Transform.LocalScale = Vector3.One;
    }

    private GameObject? TakeParked(PoolTemplate template)
    {
        if (!peoples.TryGetValue(template, out var queue))
            return null;
        while (queue.TryDequeue(out var parked))
            if (parked.IsAlive)
                return parked;
        return null;
    }

    private Queue<GameObject> Queue(PoolTemplate template)
    {
        if (!peoples.TryGetValue(template, out var queue))
            peoples[template] = queue = new Queue<GameObject>();
        return queue;
    }
}
