/*
 * Builds a glowing wire box out of twelve thin boxes in the BlockModel on the same object. Each
 * SetSize call replaces the earlier boxes and then rebuilds the model.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Game.Voxel;

/// <summary>Makes its model the edges of a box around the origin, no thicker for a large box than for a small one.</summary>
public sealed class BoxFrame : Component
{
    private const float Width = 0.055f,
        Round = 0.015f;

    /// <summary>
    /// Read only while SetSize builds the boxes, so a change shows after its next call.
    /// </summary>
    public Color color;

    public void SetSize(Vector3 size)
    {
        var model = GetComponent<BlockModel>()!;
        model.Boxes.Clear();
        // Half a Width inward keeps the outer faces flush: size 1.2 gives 0.5725, and 0.0275 more
        // reaches 0.6.
        var (x, y, z) = ((size.X - Width) / 2, (size.Y - Width) / 2, (size.Z - Width) / 2);
        foreach (var one in (ReadOnlySpan<int>)[-1, 1])
        foreach (var other in (ReadOnlySpan<int>)[-1, 1])
        {
            Add(new Vector3(size.X, Width, Width), new Vector3(0, one * y, other * z));
            Add(new Vector3(Width, size.Y, Width), new Vector3(one * x, 0, other * z));
            Add(new Vector3(Width, Width, size.Z), new Vector3(one * x, other * y, 0));
        }
        model.Rebuild();

        // At gets the middle of the edge's underside, hence half its height is taken off.
        void Add(Vector3 edge, Vector3 middle) =>
            model.Boxes.Add(
                new ModelBox
                {
                    Color = color,
                    Size = edge,
                    At = middle - new Vector3(0, edge.Y / 2, 0),
                    Round = Round,
                    Glow = true,
                }
            );
    }
}
