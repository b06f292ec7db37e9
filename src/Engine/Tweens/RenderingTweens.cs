using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Tweens;

public static class RenderingTweens
{
    /// <summary>Changes a named property of a material, such as "_Highlight".</summary>
    public static Tween TweenFloat(this Material material, string property, float to, float seconds) =>
        Tween.Start(
            material,
            (material, property),
            static m => m.material.GetFloat(m.property),
            static (m, value) => m.material.Set(m.property, value),
            to,
            seconds
        );

    /// <summary>Stops every tween of this material where it stands. No completion runs.</summary>
    public static void KillTweens(this Material material) => Host.Current.Tweens.Kill(material);
}
