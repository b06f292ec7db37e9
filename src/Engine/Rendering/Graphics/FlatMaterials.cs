using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>The materials of sprites, particles and trails: one for each texture, as long as somebody holds that.</summary>
internal sealed class FlatMaterials
{
    private readonly ConditionalWeakTable<Texture, Material> _solid = [],
        _glowing = [];

    /// <summary>Without a texture: plain white faces.</summary>
    private readonly Material _plain = Create(null, BlendMode.Alpha),
        _plainGlowing = Create(null, BlendMode.Additive);

    /// <summary>A round spot that is dark in its middle and fades to its edge.</summary>
    public Material Spot => field ??= Create(PaintSpot(), BlendMode.Alpha);

    /// <summary>The glow around a lamp: bright in its middle, with a long soft edge.</summary>
    public Material Glow => field ??= Create(PaintGlow(), BlendMode.Additive);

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

    private static ImageTexture PaintSpot() =>
        Paint([SKColors.White, SKColors.White, SKColors.White.WithAlpha(70), SKColors.Transparent], [0, 0.3f, 0.62f, 1]);

    private static ImageTexture PaintGlow() =>
        Paint(
            [
                SKColors.White,
                SKColors.White.WithAlpha(150),
                SKColors.White.WithAlpha(66),
                SKColors.White.WithAlpha(20),
                SKColors.Transparent,
            ],
            [0, 0.18f, 0.4f, 0.7f, 1]
        );

    private static ImageTexture Paint(SKColor[] colors, float[] places)
    {
        const int size = 64;
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint
        {
            Shader = SKShader.CreateRadialGradient(new SKPoint(size / 2f, size / 2f), size / 2f, colors, places, SKShaderTileMode.Clamp),
        };
        surface.Canvas.DrawPaint(paint);
        return new ImageTexture(surface.Snapshot()) { IsSoft = true };
    }
}
