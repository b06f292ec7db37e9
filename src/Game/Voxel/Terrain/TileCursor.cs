namespace Hubbub.Game.Voxel;

/// <summary>The box around the cell where a tile would go, the tile that would be taken away, or a range of cells.</summary>
public sealed class TileCursor : Component
{
    /// <summary>How much larger than its cells it is.</summary>
    private const float Margin = 0.2f;

    // Its looks, each with a BoxFrame
    public GameObject positive = null!,
        negative = null!,
        range = null!;

    /// <summary>What it points into; its cells are those of the terrain.</summary>
    [RuntimeState]
    public WorldTerrain terrain { get; set; } = null!;

    /// <summary>The marked cell; the second corner of a range.</summary>
    [RuntimeState]
    public Vector3i pos { get; private set; }

    /// <summary>Marks the place for a tile, or without one the tile that the terrain was last asked for. No place hides it.</summary>
    public void SetCursor(Vector3i? pos, ResourceTile? resTile, BlockDirection direction)
    {
        var puts = resTile != null;
        if (!puts && terrain.lastIntersectTile is { tileID: not 0 } aimed)
            (resTile, direction) = (ResourceTile.Get((int)Math.Min(aimed.tileID, int.MaxValue)), WorldTerrain.FacingOf(aimed));
        if (pos is not { } cell || resTile == null)
        {
            GameObject.SetActive(false);
            return;
        }
        var box = Footprint.Of(resTile, direction);
        Show(cell + box.Min, cell + box.Max, puts ? positive : negative);
        this.pos = cell;
    }

    /// <summary>Marks the cells from one corner to the other; without both it hides.</summary>
    public void SetRangeCursor(Vector3i? from, Vector3i? to, bool removes)
    {
        if (from is not { } first || to is not { } second)
        {
            GameObject.SetActive(false);
            return;
        }
        Show(Vector3i.Min(first, second), Vector3i.Max(first, second), removes ? negative : range);
        pos = second;
    }

    private void Show(Vector3i min, Vector3i max, GameObject look)
    {
        foreach (var other in (ReadOnlySpan<GameObject>)[positive, negative, range])
            other.SetActive(other == look);
        Transform.Position = terrain.Transform.TransformPoint((Vector3)(min + max) / 2);
        look.GetComponent<BoxFrame>()!.SetSize((Vector3)(max - min) + new Vector3(1 + Margin));
        GameObject.SetActive(true);
    }
}
