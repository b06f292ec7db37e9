using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>Hands out pooled objects by the path of their template below "Prefabs/". Letter case does not matter.</summary>
public static class ObjectPoolManager
{
    public static GameObject? LoadGameObject(string path, Transform? parent) =>
        Load("Prefabs/" + path) is { } template ? LoadGameObject(template, parent) : null;

    public static GameObject? LoadGameObject(PoolTemplate? template, Transform? parent) =>
        GameObjectManager.Instance.Employ(template, parent);

    public static Template? Load(string path) => Host.Current.Templates.Find(path);

    /// <summary>Frees everything that is parked: at a scene change and before a logout.</summary>
    public static void Bankrupt() => GameObjectManager.Instance.Bankrupt();
}
