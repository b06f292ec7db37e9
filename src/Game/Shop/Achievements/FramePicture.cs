using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// Shows a collectable picture with the pieces that are there; the others are grey. A second picture, the mask, paints each piece in a red
/// of its own.
/// </summary>
[Rectangle]
public sealed class FramePicture : Component
{
    private const string Painting = """
        uniform shader mask; uniform float2 maskSize; uniform half4 ground; uniform half4 shade;
        uniform float selected; uniform float state[25];
        float pieceAt(float2 at) { return floor(mask.eval(at / size * maskSize).r * 25.5 + 0.05) - 1; }
        half4 main(float2 at) {
          float piece = pieceAt(at);
          float done = 0;
          for (int i = 0; i < 25; i++) if (float(i) == piece) done = state[i];
          half4 color = picture.eval(at);
          color = color + ground * (1 - color.a);
          if (done < 0.5) color = mix(half4(half3(dot(color.rgb, half3(0.3, 0.59, 0.11))), 1), shade, 0.72);
          if (piece == selected) color = mix(color, half4(1, 1, 1, 1), 0.22);
          float2 next = size / 170;
          bool isEdge = pieceAt(at + float2(next.x, 0)) != piece || pieceAt(at + float2(0, next.y)) != piece;
          return isEdge ? mix(color, shade, 0.6) : color;
        }
        """;

    /// <summary>Behind what the picture leaves free, and over the missing pieces.</summary>
    public Color colorGround,
        colorShade;

    private PictureEffect? _effect;

    /// <param name="selected">A piece that is lit up; -1 for none.</param>
    public void Show(ResourceItem frame, FrameState state, int selected)
    {
        var image = GetComponent<Image>()!;
        image.Effect = _effect ??= new PictureEffect(Painting);
        image.Sprite = frame.sprite;
        if (frame.spriteMask.Get() is not { } mask)
            return;
        _effect.Set("mask", mask.Texture);
        _effect.Set("maskSize", [mask.Texture.Width, mask.Texture.Height]);
        _effect.Set("ground", colorGround);
        _effect.Set("shade", colorShade);
        _effect.Set("selected", selected);
        _effect.Set("state", state.Pieces);
    }

    protected override void OnDestroy() => _effect?.Dispose();
}
