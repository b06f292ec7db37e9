using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Lets one see through a model that is in the way.</summary>
internal static class ModelFade
{
    public static void Fade(this BlockModel model, float alpha)
    {
        model.OwnMaterial.Blend = alpha < 1 ? BlendMode.Alpha : BlendMode.Opaque;
        model.OwnMaterial.Set("_Alpha", alpha);
    }
}
