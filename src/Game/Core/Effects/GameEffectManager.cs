using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>The groups of effects. Each has a folder of its name below "Prefabs/Effects"; NONE and END mean that folder itself.</summary>
public enum E_GAME_EFFECT
{
    NONE = -1,
    INTRO,
    LOBBY,
    INGAME,
    PVE,
    END,
}

/// <summary>Spawns visual effects through the pool and keeps track of them.</summary>
public sealed class GameEffectManager : SingletonMono_Global<GameEffectManager>
{
    public const string EFFECT_PATH = "Effects/";

    private const float PruneSeconds = 2;

    private readonly List<GameObject> listEffect = [];
    private readonly Camera?[] gameCamera = new Camera?[3];
    private float delayTime;

    /// <summary>Plays the effect of that name; null, with an error in the log, when there is none.</summary>
    /// <param name="parent">Without one the effect stands by itself in the world.</param>
    /// <param name="isLocal">The position is relative to the parent.</param>
    public static GameObject? AddEffect(
        E_GAME_EFFECT type,
        string name,
        Vector3? position = null,
        Transform? parent = null,
        bool isLocal = false,
        Action? onCallbackComplete = null
    ) => SpawnEffect(type, name, position ?? Vector3.Zero, parent ?? Instance.Transform, isLocal, onCallbackComplete, layer: null);

    /// <summary>Plays an effect that a layout refers to, at a place in the world.</summary>
    public static GameObject AddEffect(Template template, Vector3 position, Action? onCallbackComplete = null)
    {
        var effect = GameObjectManager.Instance.Employ(template, Instance.Transform);
        Start(effect, position, isLocal: false, onCallbackComplete);
        return effect;
    }

    public static GameObject? AddEffectToSetLayer(
        E_GAME_EFFECT type,
        string name,
        Vector3 position,
        Transform? parent,
        bool isLocal,
        Action? onCallbackComplete,
        string layer
    ) => SpawnEffect(type, name, position, parent ?? Instance.Transform, isLocal, onCallbackComplete, layer);

    public static GameObject? SpawnEffect(
        E_GAME_EFFECT type,
        string name,
        Vector3 position,
        Transform parent,
        bool isLocal,
        Action? onCallbackComplete,
        string? layer
    )
    {
        var path = type is E_GAME_EFFECT.NONE or E_GAME_EFFECT.END ? EFFECT_PATH + name : $"{EFFECT_PATH}{type}/{name}";
        if (ObjectPoolManager.LoadGameObject(path, parent) is not { } effect)
        {
            Log.Error("Null reference exaption : " + path);
            return null;
        }
        if (!string.IsNullOrEmpty(layer) && Layers.Find(layer) is >= 0 and var number)
            effect.SetLayerRecursively(number);
        Start(effect, position, isLocal, onCallbackComplete);
        return effect;
    }

    /// <summary>Returns every effect to the pool, without its callback.</summary>
    public void ReleaseChildren()
    {
        foreach (var effect in listEffect)
            GameObjectManager.Instance.Dismiss(effect);
        listEffect.Clear();
    }

    public void SetGameCamera(int camType, Camera? camera) => gameCamera[camType] = camera;

    public Camera? GetGameCamera(int camType) => gameCamera[camType];

    protected override void OnLateUpdate()
    {
        delayTime += Time.Delta;
        if (delayTime > PruneSeconds && listEffect.RemoveAll(static effect => !effect.IsAlive) > 0)
            delayTime = 0;
    }

    protected override void OnDestroy() => listEffect.Clear();

    private static void Start(GameObject effect, Vector3 position, bool isLocal, Action? onComplete)
    {
        if (isLocal)
            effect.Transform.LocalPosition = position;
        else
            effect.Transform.Position = position;
        if (effect.GetComponent<EffectController>() is not { } controller)
            return;
        if (!Instance.listEffect.Contains(effect))
            Instance.listEffect.Add(effect);
        controller.Initialize(onComplete);
    }
}
