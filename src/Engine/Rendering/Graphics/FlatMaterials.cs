using System.Runtime.CompilerServices;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>The materials of sprites, particles and trails: one for each texture, as long as somebody holds that.</summary>
internal sealed class FlatMaterials
{
    private readonly ConditionalWeakTable<Texture, Material> _solid = [], _glowing = [];

    /// <summary>Without a texture: plain white faces.</summary>
    private readonly Material _plain = Create(null, BlendMode.Alpha), _plainGlowing = Create(null, BlendMode.Additive);

    /// <param name="glows">Adds its light to what is behind it.</param>
    public Material For(Texture? texture, bool glows = false) =>
        texture == null ? (glows ? _plainGlowing : _plain)
        : glows ? _glowing.GetValue(texture, static key => Create(key, BlendMode.Additive))
        : _solid.GetValue(texture, static key => Create(key, BlendMode.Alpha));

    private static Material Create(Texture? texture, BlendMode blend)
    {
        var material = new Material("Sprite") { Blend = blend, Faces = Faces.Both };
        material.Set("_MainTex", texture);
        return material;
    }
}
