using System.Globalization;
using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>
/// Reads a map that a person wrote as text: boxes of tiles, one below the other, and things made of them that are used many times.
/// <code>
/// size 24 12 24
/// box grass 0 0 0 24 2 24       tile, corner, size; "air" digs a hole
/// make post tile                what stands until "end" is a thing of its own, here with a tile to choose
///   box tile 0 0 0 1 3 1
/// end
/// put post 5 2 5 1 wood         thing, place, quarter turns, its tiles
/// </code>
/// Two tiles can share a box: "paving|sand" is chequered, "grass~moss" lies wild.
/// </summary>
public sealed class MapText
{
    private const int MaxDepth = 8;

    private readonly Func<string, int?> _tileId;
    private readonly Dictionary<string, Thing> _things = [];
    private readonly TGameMap _map = new();

    private MapText(Func<string, int?> tileId) => _tileId = tileId;

    /// <param name="text">The map.</param>
    /// <param name="tileId">The id of a tile by its name.</param>
    /// <exception cref="FormatException">A line says nothing; the message names it.</exception>
    public static TGameMap Read(string text, Func<string, int?> tileId)
    {
        var reader = new MapText(tileId);
        Thing? thing = null;
        foreach (var line in Lines(text))
        {
            if (line.Word(0) == "make")
                reader._things[line.Word(1)] = thing = new Thing(line.Words[2..]);
            else if (line.Word(0) == "end")
                thing = null;
            else if (thing != null)
                thing.Parts.Add(line);
            else if (line.Word(0) == "size")
                reader.SetSize(line);
            else
                reader.Build(line, new Placement(0, 0, 0, 0), [], depth: 0);
        }
        return reader._map;
    }

    private void SetSize(Line line)
    {
        (_map.sizeX, _map.sizeY, _map.sizeZ) = line.Numbers(1);
        for (var i = _map.sizeX * _map.sizeY * _map.sizeZ; i > 0; i--)
            _map.tiles.Add(new TGameMapTile());
    }

    /// <param name="chosen">The tiles that the thing was put with, by the names that it has for them.</param>
    private void Build(Line line, Placement placement, Dictionary<string, string> chosen, int depth)
    {
        if (line.Word(0) == "box")
            Fill(line, placement, chosen);
        else if (line.Word(0) != "put")
            throw line.Error($"'{line.Word(0)}' is none of size, box, make, end and put");
        else if (depth == MaxDepth)
            throw line.Error("things stand inside each other without end");
        else if (!_things.TryGetValue(line.Word(1), out var thing))
            throw line.Error($"no '{line.Word(1)}' is made above");
        else
        {
            var (x, y, z) = line.Numbers(2);
            var inner = placement.Then(x, y, z, line.Has(5) ? line.Number(5) : 0);
            var tiles = thing
                .Choices.Select((name, i) => (name, Tile: Chosen(line.Word(6 + i), chosen)))
                .ToDictionary(choice => choice.name, choice => choice.Tile);
            foreach (var part in thing.Parts)
                Build(part, inner, tiles, depth + 1);
        }
    }

    private void Fill(Line line, Placement placement, Dictionary<string, string> chosen)
    {
        var name = Chosen(line.Word(1), chosen);
        var tiles = name.Split('|', '~')
            .Select(part => part == "air" ? 0 : _tileId(part) ?? throw line.Error($"there is no tile '{part}'"))
            .ToArray();
        var isWild = name.Contains('~');
        var ((x, y, z), (width, height, depth)) = (line.Numbers(2), line.Numbers(5));
        for (var dx = 0; dx < width; dx++)
        for (var dy = 0; dy < height; dy++)
        for (var dz = 0; dz < depth; dz++)
        {
            var (atX, atY, atZ, turns) = placement.Then(x + dx, y + dy, z + dz, 0);
            if ((uint)atX >= (uint)_map.sizeX || (uint)atY >= (uint)_map.sizeY || (uint)atZ >= (uint)_map.sizeZ)
                throw line.Error($"{atX} {atY} {atZ} lies outside the map");
            var tile = tiles[(isWild ? Scatter(atX, atZ) : atX + atY + atZ) % tiles.Length];
            var cell = _map.tiles[atX + _map.sizeX * (atZ + _map.sizeZ * atY)];
            (cell.tileID, cell.direction) = ((uint)tile, tile == 0 ? 0 : turns);
        }
    }

    private static string Chosen(string tile, Dictionary<string, string> chosen) => chosen.GetValueOrDefault(tile, tile);

    /// <summary>A hash of the position, to scatter tiles.</summary>
    private static int Scatter(int x, int z) => (int)((uint)(x * 73856093 ^ z * 19349663) * 2654435761 >> 16 & 0xFF);

    private static IEnumerable<Line> Lines(string text) =>
        text.Split('\n')
            .Select((line, i) => new Line(i + 1, line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)))
            .Where(line => line.Has(0));

    /// <summary>Where a thing stands and how often it is turned; a quarter turn leads from +z to +x.</summary>
    private readonly record struct Placement(int X, int Y, int Z, int Turns)
    {
        public Placement Then(int x, int y, int z, int turns)
        {
            var (turnedX, turnedZ) = Turns switch
            {
                0 => (x, z),
                1 => (z, -x),
                2 => (-x, -z),
                _ => (-z, x),
            };
            return new Placement(X + turnedX, Y + y, Z + turnedZ, Turns + turns & 3);
        }
    }

    /// <param name="Choices">Names for tiles that are chosen when it is put.</param>
    private sealed record Thing(string[] Choices)
    {
        public List<Line> Parts { get; } = [];
    }

    private readonly record struct Line(int At, string[] Words)
    {
        public bool Has(int word) => Words.Length > word;

        public string Word(int word) => Has(word) ? Words[word] : throw Error("something is missing at its end");

        public int Number(int word) =>
            int.TryParse(Word(word), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
                ? number
                : throw Error($"'{Word(word)}' is no number");

        public (int, int, int) Numbers(int first) => (Number(first), Number(first + 1), Number(first + 2));

        public FormatException Error(string what) => new($"Line {At}: {what}.");
    }
}
