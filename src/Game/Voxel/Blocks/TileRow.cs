using System.Numerics;
using Hubbub.Engine.Maths;

namespace Hubbub.Game.Voxel;

/// <summary>What the block world reads of a row of the tile table.</summary>
public sealed record TileRow
{
    public required int id { get; init; }
    public string name { get; init; } = "";

    /// <summary>Names the template object that shows the tile in place of a block.</summary>
    public string prefab { get; init; } = "";
    public Vector3 offset { get; init; }

    public string? cubeType { get; init; }
    public int atlas { get; init; }
    public Rect side { get; init; }
    public Rect slice { get; init; }
    public Rect face { get; init; }
    public Rect forward { get; init; }
    public Rect back { get; init; }
    public Rect right { get; init; }
    public Rect left { get; init; }
    public Rect up { get; init; }
    public Rect down { get; init; }

    // How many cells beyond its own a tile takes up, seen from its facing.
    public int marginLeft { get; init; }
    public int marginRight { get; init; }
    public int marginUp { get; init; }
    public int marginBack { get; init; }
    public int marginFoward { get; init; }

    public bool HasTemplate => prefab.Length > 0;
    public bool HasMargins => (marginLeft | marginRight | marginUp | marginBack | marginFoward) != 0;
}
