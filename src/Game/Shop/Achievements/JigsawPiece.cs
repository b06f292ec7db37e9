using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// Draws the outline of a piece with knobs and holes. Its picture is three times as wide as the piece, so that the knobs have room.
/// </summary>
[Rectangle]
public sealed class JigsawPiece : Component
{
    /// <summary>What a side can look like.</summary>
    public const float Hole = 0,
        Knob = 0.3f,
        Straight = 0.6f;

    private const string Painting = """
        uniform half4 sides; uniform half4 line;
        float cut(float outline, float side, float2 at, float2 towards) {
          if (side > 0.45) return outline;
          if (side > 0.15) return min(outline, length(at - towards * 0.59) - 0.13);
          return max(outline, 0.13 - length(at - towards * 0.41));
        }
        half4 main(float2 at) {
          if (sides.r > 0.9) return half4(0);
          float2 place = (at / size - 0.5) * 256 / 84;
          float outline = max(abs(place.x), abs(place.y)) - 0.5;
          outline = cut(outline, sides.r, place, float2(-1, 0));
          outline = cut(outline, sides.g, place, float2(1, 0));
          outline = cut(outline, sides.b, place, float2(0, -1));
          outline = cut(outline, sides.a, place, float2(0, 1));
          return line * (1 - smoothstep(0.012, 0.03, abs(outline)));
        }
        """;

    public Color colorLine;

    private PictureEffect? _effect;

    /// <summary>Left, right, top and bottom; white for a plain piece, which has no outline of its own.</summary>
    [RuntimeState]
    public Color Sides { get; private set; }

    public void Show(Color sides)
    {
        Sides = sides;
        var image = GetComponent<Image>()!;
        image.Effect = _effect ??= new PictureEffect(Painting);
        _effect.Set("sides", Sides);
        _effect.Set("line", colorLine);
    }

    protected override void OnDestroy() => _effect?.Dispose();
}
