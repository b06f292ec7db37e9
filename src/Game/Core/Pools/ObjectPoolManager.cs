using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>Hands out pooled objects by the path of their template below "Prefabs/". Letter case does not matter.</summary>
public static class ObjectPoolManager
{
    private static readonly string[] PreLoadPath =
    [
        "effect",
        "ScriptableObjects",
        "audio/sfx",
        "Audio/BGM",
        "Audio/SFX",
        "prefab/Lobby",
        "prefab/Lobby/Collection",
        "prefab/Popup",
        "prefab/Tutorial",
        "prefab/PreLoad",
        "Textures/CollectionCards",
    ];

    private static readonly HostLocal<Dictionary<string, Template>> objectPoolDatas = new(CreateCache);
    private static readonly HostLocal<bool> preLoaded = new();

    public static GameObject? LoadGameObject(string path, Transform? parent) =>
        Load("Prefabs/" + path) is { } template ? LoadGameObject(template, parent) : null;

    public static GameObject? LoadGameObject(PoolTemplate? template, Transform? parent) =>
        GameObjectManager.Instance.Employ(template, parent);

    /// <summary>A file ending in the path is ignored. A miss is not remembered.</summary>
    public static Template? Load(string path)
    {
        if (objectPoolDatas.Value.TryGetValue(path, out var known))
            return known;
        var dot = path.LastIndexOf('.');
        var template = Host.Current.Templates.Find(dot > 0 ? path[..dot] : path);
        if (template != null)
            objectPoolDatas.Value[path] = template;
        return template;
    }

    /// <summary>Frees everything that is parked: at a scene change and before a logout.</summary>
    public static void Bankrupt() => GameObjectManager.Instance.Bankrupt();

    public static void OnInitialize() => preLoaded.Value = false;

    public static void OnRelease() => objectPoolDatas.Value.Clear();

    public static bool OnRemove(string path) => objectPoolDatas.Value.Remove(path);

    /// <summary>Takes a frame for each preload folder, the first time only. The templates themselves load on demand.</summary>
    public static IEnumerator<Wait?> PreLoadAsync()
    {
        if (preLoaded.Value)
            yield break;
        preLoaded.Value = true;
        for (var frame = 0; frame <= PreLoadPath.Length; frame++)
            yield return null;
    }

    /// <summary>Puts the templates of a folder into the cache, one in each frame.</summary>
    public static IEnumerator<Wait?> CoLoadAllReasource(string folder)
    {
        foreach (var file in Host.Current.Content.List(folder, ".xml"))
        {
            if (Host.Current.Templates.Find(Path.ChangeExtension(file, null)) is { } template)
                objectPoolDatas.Value.TryAdd($"{folder}/{Path.GetFileNameWithoutExtension(file)}", template);
            yield return null;
        }
    }

    /// <summary>Makes the reserve copies of every cached template of a folder.</summary>
    public static IEnumerator<Wait?> CoCachingGameObject(string folder)
    {
        foreach (var (path, template) in objectPoolDatas.Value.ToArray())
            if (path.AsSpan(0, Math.Max(0, path.LastIndexOf('/'))).Equals(folder, StringComparison.OrdinalIgnoreCase))
                GameObjectManager.Instance.Reserve(template);
        yield return null;
    }

    private static Dictionary<string, Template> CreateCache()
    {
        var cache = new Dictionary<string, Template>(StringComparer.OrdinalIgnoreCase);
        Host.Current.Content.Changed += cache.Clear; // a bundle may bring other templates
        return cache;
    }
}
