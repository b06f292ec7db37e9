using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

internal static class PooledEffect
{
    /// <summary>Shows a pooled copy of the template and returns it after <paramref name="seconds"/>.</summary>
    public static GameObject? Show(Template? template, Vector3 position, Quaternion rotation, float seconds, Transform? parent = null)
    {
        if (template == null)
            return null;
        var effect = ObjectPoolManager.LoadGameObject(template, parent)!;
        effect.Transform.SetParent(parent);
        effect.Transform.Position = position;
        effect.Transform.Rotation = rotation;
        // One that ends by itself may be in use again by the time a second return would come.
        if (effect.GetComponent<EffectController>() is { } controller)
            controller.Initialize(null);
        else
            Utility.DestroyPool(effect, seconds);
        return effect;
    }
}
