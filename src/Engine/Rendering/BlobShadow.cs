/*
 * Draws a black, see-through card on the ground below its object. The owner's Height says how far
 * down the ground is, as nothing here measures it; Measure and Collect both subtract it from the
 * object's position.
 */
using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>A soft dark spot on the ground under something that moves.</summary>
public sealed class BlobShadow : Visual
{
    public BlobShadow() => CastsShadow = false;

    public float Width
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = 1.7f;

    public float Strength
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = 0.2f;

    /// <summary>At this height it has faded.</summary>
    public float FadeHeight
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = 2;

    /// <summary>How far the object is above the ground; the spot stays below.</summary>
    [RuntimeState]
    public float Height
    {
        get;
        set
        {
            // Setting the same height again, as for somebody who stands still, does not reach
            // Touch.
            if (field == value)
                return;
            field = value;
            Touch();
        }
    }

    private protected override Ball Measure() => new(World.Translation - Vector3.UnitY * Height, Width);

    internal override void Collect(DrawList list)
    {
        // Fades evenly with height: at 0.5 of 2, a strength of 0.2 becomes 0.15. The clamp keeps a
        // negative height from darkening it further.
        var strength = Strength * Math.Clamp(1 - Height / FadeHeight, 0, 1);
        if (strength <= 0 || GetComponent<BlockFigure>() is { Alpha: 0 })
            return;
        // An object at y 3 with a height of 1 has its spot at 2 plus HeightOfMarks.
        var middle = World.Translation + Vector3.UnitY * (Ground.HeightOfMarks - Height);
        list.AddCard(
            Host.Current.Renderer.FlatMaterials.Spot,
            middle,
            Vector3.UnitX * Width / 2,
            Vector3.UnitZ * Width / 2,
            Color.Black.WithAlpha(strength)
        );
    }
}
