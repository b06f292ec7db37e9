/*
 * Turns the letter plan of a ground into one mesh: a flat top for each tile, divided finely where
 * ContactShade reports something near, and upright sides where the ground drops. The constructor
 * lays the plan out as a grid and then works out the shade; Build makes room in the draft, adds
 * tile after tile and hands over the mesh. Build starts by clearing the draft it was given, so
 * nothing else may be filling that draft meanwhile.
 */
namespace Hubbub.Engine.Rendering.Models;

/// <summary>Builds the mesh of a ground: flat faces with their colours at the corners.</summary>
internal sealed class GroundMesher
{
    /// <summary>A tile near something is split into so many parts a side, so that the shade is soft.</summary>
    private const int Parts = 5;

    private const float LightOfSteps = 0.9f;

    private readonly Ground _ground;
    private readonly ContactShade _shade;

    /// <summary>By x and z, from the plan's lower left tile.</summary>
    private readonly GroundTile?[,] _tiles;

    private readonly MeshDraft _draft;

    public GroundMesher(Ground ground, MeshDraft draft)
    {
        (_ground, _draft) = (ground, draft);
        var rows = ground.Rows;
        // The plan's first row lies farthest along z: of 3 rows, row 0 is stored at z = 2. Where
        // two tiles share a letter, the earlier one keeps the place. A letter without a tile, or
        // the end of a short row, stays null, which is a hole.
        _tiles = new GroundTile?[rows.Length == 0 ? 0 : rows.Max(static row => row.Length), rows.Length];
        foreach (var tile in ground.Tiles)
            for (var row = 0; row < rows.Length; row++)
            for (var x = rows[row].IndexOf(tile.Letter); x >= 0; x = rows[row].IndexOf(tile.Letter, x + 1))
                _tiles[x, rows.Length - 1 - row] ??= tile;
        // Columns and Rows are read from _tiles, so the grid has to exist before this.
        _shade = new ContactShade(ground, Columns, Rows);
    }

    private int Columns => _tiles.GetLength(0);
    private int Rows => _tiles.GetLength(1);

    public Mesh Build()
    {
        Begin();
        for (var z = Rows - 1; z >= 0; z--)
        for (var x = 0; x < Columns; x++)
            if (_tiles[x, z] is { } tile)
                AddTile(tile, x, z);
        return _draft.ToMesh();
    }

    /// <summary>Enough for every top, and for one step a tile.</summary>
    private void Begin()
    {
        var vertices = 0;
        var quads = 0;
        for (var z = 0; z < Rows; z++)
        for (var x = 0; x < Columns; x++)
        {
            var parts = PartsOf(_shade.Near(x, z));
            // A shaded tile counts 36 vertices for its top and 4 for a step, with 26 quads; a
            // plain one counts 8 and 2. Holes count as well, and if there are more steps than
            // that, the lists just grow.
            vertices += (parts + 1) * (parts + 1) + 4;
            quads += parts * parts + 1;
        }
        _draft.Begin(vertices, quads * 6);
    }

    private static int PartsOf(ReadOnlySpan<ContactShade.Footprint> near) => near.IsEmpty ? 1 : Parts;

    private void AddTile(GroundTile tile, int x, int z)
    {
        var middle = _ground.Start + new Vector2(x, z);
        var color = tile.ColorAt((int)MathF.Round(middle.X), (int)MathF.Round(middle.Y)).ToLinear();
        var corner = new Vector3(middle.X - 0.5f, tile.Height, middle.Y - 0.5f);
        AddTop(corner, color, _shade.Near(x, z));

        // Each side runs in such a direction that up × along points away from the tile: towards z
        // + 1 it is Y × -X = +Z.
        AddStep(HeightAt(x, z + 1), corner + new Vector3(1, 0, 1), -Vector3.UnitX, color);
        AddStep(HeightAt(x, z - 1), corner, Vector3.UnitX, color);
        AddStep(HeightAt(x - 1, z), corner + Vector3.UnitZ, -Vector3.UnitZ, color);
        AddStep(HeightAt(x + 1, z), corner + Vector3.UnitX, Vector3.UnitZ, color);
    }

    /// <summary>
    /// Null for a hole as well as beyond the plan's rim, so that AddStep treats both alike.
    /// </summary>
    private float? HeightAt(int x, int z) => x >= 0 && x < Columns && z >= 0 && z < Rows ? _tiles[x, z]?.Height : null;

    private void AddTop(Vector3 corner, Vector4 color, ReadOnlySpan<ContactShade.Footprint> near)
    {
        var parts = PartsOf(near);
        var first = _draft.Positions.Count;
        // z runs fastest; At in AddJoined counts on that order.
        for (var x = 0; x <= parts; x++)
        for (var z = 0; z <= parts; z++)
        {
            var place = corner + new Vector3(x, 0, z) / parts;
            AddVertex(place, Vector3.UnitY, color * ContactShade.LightAt(new Vector2(place.X, place.Z), near));
        }
        Span<bool> isDone = stackalloc bool[parts * parts];
        for (var x = 0; x < parts; x++)
        for (var z = 0; z < parts; z++)
            if (!isDone[x * parts + z])
                AddJoined(first, parts, x, z, isDone);
    }

    /// <summary>Adds a part of a tile together with those beside it that are lit alike: nobody sees where one of them ends.</summary>
    private void AddJoined(int first, int parts, int x, int z, Span<bool> isDone)
    {
        // Grows along z first, then along x by whole strips of that width, while every corner has
        // exactly the first one's colour. If no shade reaches any corner of a 5 by 5 top, one quad
        // replaces 25, and the other 32 vertices stay without a triangle.
        var (toX, toZ) = (x + 1, z + 1);
        var color = _draft.Colors[At(x, z)];
        if (IsEven(x, z, toX, toZ))
        {
            while (toZ < parts && !isDone[x * parts + toZ] && IsEven(x, toZ, toX, toZ + 1))
                toZ++;
            while (toX < parts && !isDone.Slice(toX * parts + z, toZ - z).Contains(true) && IsEven(toX, z, toX + 1, toZ))
                toX++;
        }
        for (var done = x; done < toX; done++)
            isDone.Slice(done * parts + z, toZ - z).Fill(true);
        AddQuad(At(x, z), At(x, toZ), At(toX, toZ), At(toX, z));

        int At(int cornerX, int cornerZ) => first + cornerX * (parts + 1) + cornerZ;

        bool IsEven(int fromX, int fromZ, int untilX, int untilZ)
        {
            for (var cornerX = fromX; cornerX <= untilX; cornerX++)
            for (var cornerZ = fromZ; cornerZ <= untilZ; cornerZ++)
                if (_draft.Colors[At(cornerX, cornerZ)] != color)
                    return false;
            return true;
        }
    }

    /// <summary>The side down to a lower neighbour, or into a hole.</summary>
    private void AddStep(float? neighbour, Vector3 from, Vector3 along, Vector4 color)
    {
        // Of two neighbours only the higher one adds a side: heights 0.5 and 0.2 give a drop of
        // 0.3 from the one and -0.3 from the other, which returns early.
        var drop = neighbour == null ? 0.5f : from.Y - neighbour.Value;
        if (drop <= 0)
            return;
        var first = _draft.Positions.Count;
        var below = from - Vector3.UnitY * drop;
        var normal = Vector3.Cross(Vector3.UnitY, along);
        AddVertex(below, normal, color * LightOfSteps);
        AddVertex(from, normal, color * LightOfSteps);
        AddVertex(from + along, normal, color * LightOfSteps);
        AddVertex(below + along, normal, color * LightOfSteps);
        AddQuad(first, first + 1, first + 2, first + 3);
    }

    private void AddVertex(Vector3 place, Vector3 normal, Vector4 color)
    {
        _draft.Positions.Add(place);
        _draft.Normals.Add(normal);
        _draft.Colors.Add(color);
    }

    private void AddQuad(int a, int b, int c, int d) => _draft.Indices.AddRange([a, b, c, c, d, a]);
}
