/*
 * Finds the map cells that placed objects fill, from the boxes in their models. CoveredCells looks
 * up the boxes by dataID, moves them to the object's place and has Reach turn each axis into whole
 * cells. An object with an unknown dataID covers nothing.
 */
using System.Numerics;
using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>What players have put on the blocks of their map. The clients' models tell how large it is.</summary>
public static class Furniture
{
    private static readonly Lazy<Dictionary<uint, Box[]>> Pieces = new(static () =>
        Item
            .Rows.Where(static row => row.Kind == ItemKind.FURNITURE)
            .ToDictionary(static row => (uint)row.ID, static row => ReadBoxes(row.Prefab))
    );

    /// <summary>All cells into which a part of it reaches.</summary>
    public static IEnumerable<(int X, int Y, int Z)> CoveredCells(TGameMap map, IEnumerable<TFIeldObject> objects) =>
        from placed in objects
        from box in Pieces.Value.GetValueOrDefault(placed.dataID, [])
        from x in Reach(placed.posX + box.Low.X, placed.posX + box.High.X, map.sizeX)
        from y in Reach(placed.posY + box.Low.Y, placed.posY + box.High.Y, map.sizeY)
        from z in Reach(placed.posZ + box.Low.Z, placed.posZ + box.High.Z, map.sizeZ)
        select (x, y, z);

    private static IEnumerable<int> Reach(float low, float high, int size)
    {
        // The upper end is left out and both ends are cut to the map: 0.5 to 1.5 gives cells 0 and
        // 1, but 0 to 1 only cell 0.
        for (var cell = Math.Max(0, (int)MathF.Floor(low)); cell < Math.Min(size, high); cell++)
            yield return cell;
    }

    private static Box[] ReadBoxes(string model) => [.. Embedded.ReadXml(model).Elements("box").Select(Box.Read)];

    private readonly record struct Box(Vector3 Low, Vector3 High)
    {
        public static Box Read(XElement box)
        {
            var (size, foot) = (ThingPlan.Vector(box, "size"), ThingPlan.Position(box));
            // The position is the middle of the underside, so only X and Z are halved.
            var half = size with { Y = 0 } / 2;
            return new Box(foot - half, foot + half + size with { X = 0, Z = 0 });
        }
    }
}
