namespace Hubbub.Engine.Rendering.Models;

/// <summary>
/// How the surface of a box hangs together. Each corner has several vertices, one for each direction that the surface faces there;
/// the triangles share them, so that flat sides are lit evenly and rounded edges smoothly.
/// </summary>
internal sealed class CubeShape
{
    private readonly List<Vertex> _vertices = [];
    private readonly List<int> _triangles = [];

    private CubeShape(params ReadOnlySpan<Vector3> directions)
    {
        for (var corner = 0; corner < 8; corner++)
        {
            var signs = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            foreach (var direction in directions) _vertices.Add(new Vertex(signs, signs * Vector3.Normalize(direction)));
        }
    }

    /// <summary>Sharp edges: 12 triangles.</summary>
    public static CubeShape Plain { get; } = CreatePlain();

    /// <summary>Edges that turn in two steps: 92 triangles.</summary>
    public static CubeShape Rounded { get; } = CreateRounded();

    public IReadOnlyList<Vertex> Vertices => _vertices;
    public IReadOnlyList<int> Triangles => _triangles;

    private static CubeShape CreatePlain()
    {
        var shape = new CubeShape(Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);
        for (var axis = 0; axis < 3; axis++) shape.AddSides(axis, directions: 3);
        return shape;
    }

    private static CubeShape CreateRounded()
    {
        // Between the directions of axis a and axis b lies the one numbered 2 + a + b.
        var shape = new CubeShape(Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, new Vector3(1, 1, 0), new Vector3(1, 0, 1), new Vector3(0, 1, 1));
        for (var axis = 0; axis < 3; axis++)
        {
            shape.AddSides(axis, directions: 6);
            var (b, c) = ((axis + 1) % 3, (axis + 2) % 3);
            var between = 2 + b + c;
            for (var corner = 0; corner < 8; corner++)
                if ((corner & 1 << axis) == 0)
                {
                    var (near, far) = (corner * 6, (corner | 1 << axis) * 6);
                    shape.AddQuad(near + b, near + between, far + between, far + b);
                    shape.AddQuad(near + between, near + c, far + c, far + between);
                }
        }
        for (var corner = 0; corner < 48; corner += 6)
        {
            shape.AddTriangle(corner, corner + 3, corner + 4);
            shape.AddTriangle(corner + 1, corner + 3, corner + 5);
            shape.AddTriangle(corner + 2, corner + 4, corner + 5);
            shape.AddTriangle(corner + 3, corner + 4, corner + 5);
        }
        return shape;
    }

    private void AddSides(int axis, int directions)
    {
        var (b, c) = (1 << (axis + 1) % 3, 1 << (axis + 2) % 3);
        foreach (var side in (ReadOnlySpan<int>)[0, 1 << axis])
            AddQuad(At(side), At(side | b), At(side | b | c), At(side | c));

        int At(int corner) => corner * directions + axis;
    }

    private void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(c, d, a);
    }

    /// <summary>Turns the triangle so that its front looks outwards.</summary>
    private void AddTriangle(int a, int b, int c)
    {
        var (at, toB, toC) = (Place(a), Place(b) - Place(a), Place(c) - Place(a));
        _triangles.AddRange(Vector3.Dot(Vector3.Cross(toB, toC), at) > 0 ? [a, b, c] : [a, c, b]);

        Vector3 Place(int vertex) => _vertices[vertex].Corner + _vertices[vertex].Direction * 0.5f;
    }

    /// <param name="Corner">The signs of its three coordinates.</param>
    /// <param name="Direction">Where the surface faces.</param>
    public readonly record struct Vertex(Vector3 Corner, Vector3 Direction);
}
