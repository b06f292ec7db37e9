using System.Runtime.InteropServices;
using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// A floor of square tiles, drawn as a plan of letters: north, where z grows, is up and east, where x grows, is right. It is a little
/// darker around the models that stand on it as its children.
/// </summary>
public sealed class Ground : Visual
{
    /// <summary>A tile near something is split into so many parts a side, so that the shade is soft.</summary>
    private const int Parts = 5;

    private Mesh? _mesh;

    public Ground() => CastsShadow = false;

    /// <summary>Where the middle of the plan's lower left tile lies.</summary>
    public Vector2 Start { get; set; }

    /// <summary>Rows of letters, each a tile of that letter; other letters and spaces are holes.</summary>
    public string Plan { get; set; } = "";

    public List<GroundTile> Tiles { get; set; } = [];

    /// <summary>None takes the one of models.</summary>
    public Material? Material { get; set; }

    private Mesh Mesh => _mesh ??= Build();

    /// <summary>Takes up another plan, or models that moved.</summary>
    public void Rebuild()
    {
        _mesh = null;
        Touch();
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Host.Current.Renderer.Scene.Add(this);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Host.Current.Renderer.Scene.Remove(this);
    }

    private protected override Ball Measure() => Ball.Around(Mesh.Bounds, World);

    internal override void Collect(DrawList list) => list.Add(Mesh, 0, Material ?? Host.Current.Renderer.Models.Material, this);

    private Mesh Build()
    {
        var shade = new ContactShade(this);
        var faces = new FaceList();
        var rows = Plan.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        for (var row = 0; row < rows.Length; row++)
        for (var column = 0; column < rows[row].Length; column++)
            if (TileAt(row, column) is { } tile)
                AddTile(tile, new Vector2(Start.X + column, Start.Y + rows.Length - 1 - row), row, column);
        return faces.ToMesh();

        GroundTile? TileAt(int row, int column) =>
            row >= 0 && row < rows.Length && column >= 0 && column < rows[row].Length
                ? Tiles.Find(tile => tile.Letter == rows[row][column])
                : null;

        void AddTile(GroundTile tile, Vector2 middle, int row, int column)
        {
            var color = tile.ColorAt((int)MathF.Round(middle.X), (int)MathF.Round(middle.Y)).ToLinear();
            var corner = new Vector3(middle.X - 0.5f, tile.Height, middle.Y - 0.5f);
            var parts = shade.Reaches(middle) ? Parts : 1;
            for (var x = 0; x < parts; x++)
            for (var z = 0; z < parts; z++)
                faces.Add(corner + new Vector3(x, 0, z) / parts, Vector3.UnitZ / parts, Vector3.UnitX / parts, color, shade);

            // Steps down to lower neighbours.
            AddStep(TileAt(row - 1, column), corner + new Vector3(1, 0, 1), -Vector3.UnitX);
            AddStep(TileAt(row + 1, column), corner, Vector3.UnitX);
            AddStep(TileAt(row, column - 1), corner + Vector3.UnitZ, -Vector3.UnitZ);
            AddStep(TileAt(row, column + 1), corner + Vector3.UnitX, Vector3.UnitZ);

            void AddStep(GroundTile? neighbour, Vector3 from, Vector3 along)
            {
                var drop = tile.Height - (neighbour?.Height ?? tile.Height - 0.5f);
                if (drop > 0)
                    faces.Add(from - Vector3.UnitY * drop, Vector3.UnitY * drop, along, color, null);
            }
        }
    }

    /// <summary>Collects flat faces with their colours at the corners.</summary>
    private sealed class FaceList
    {
        private readonly List<Vector3> _positions = [],
            _normals = [];
        private readonly List<Vector4> _colors = [];
        private readonly List<int> _indices = [];

        /// <summary>A face whose front shows <paramref name="up"/> upwards and <paramref name="right"/> to the right.</summary>
        public void Add(Vector3 corner, Vector3 up, Vector3 right, Vector4 color, ContactShade? shade)
        {
            var first = _positions.Count;
            var normal = Vector3.Normalize(Vector3.Cross(up, right));
            foreach (var place in (ReadOnlySpan<Vector3>)[corner, corner + up, corner + up + right, corner + right])
            {
                _positions.Add(place);
                _normals.Add(normal);
                _colors.Add(color * (shade?.LightAt(new Vector2(place.X, place.Z)) ?? 0.9f));
            }
            _indices.AddRange([first, first + 1, first + 2, first + 2, first + 3, first]);
        }

        public Mesh ToMesh()
        {
            var mesh = new Mesh();
            mesh.SetVertices(
                CollectionsMarshal.AsSpan(_positions),
                CollectionsMarshal.AsSpan(_normals),
                default,
                CollectionsMarshal.AsSpan(_colors)
            );
            mesh.SetTriangles(CollectionsMarshal.AsSpan(_indices));
            return mesh;
        }
    }
}
