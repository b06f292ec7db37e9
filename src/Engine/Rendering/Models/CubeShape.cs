using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>
/// How the surface of a box hangs together. Each corner has several vertices, one for each direction that the surface faces there;
/// the triangles share them, so that flat sides are lit evenly and rounded edges smoothly.
/// </summary>
internal sealed class CubeShape
{
    /// <summary>With sharp edges: one for each side that meets there. They follow each other.</summary>
    public const int PlainVerticesOfACorner = 3;

    private readonly int _steps;
    private readonly List<Vertex> _vertices = [];
    private readonly List<int> _triangles = [];

    /// <param name="steps">In how many steps the surface turns at an edge; 0 for sharp edges.</param>
    private CubeShape(int steps)
    {
        _steps = steps;
        for (var corner = 0; corner < 8; corner++)
        {
            var signs = SignsOf(corner);
            for (var y = 0; y <= Rows; y++)
            for (var z = 0; z <= Rows - y; z++)
                _vertices.Add(new Vertex(signs, signs * Vector3.Normalize(new Vector3(Rows - y - z, y, z))));
        }
        for (var axis = 0; axis < 3; axis++)
            AddSides(axis);
        if (steps == 0)
            return;
        for (var axis = 0; axis < 3; axis++)
            AddEdges(axis);
        for (var corner = 0; corner < 8; corner++)
            AddCap(corner);
    }

    public static CubeShape Plain { get; } = new(0);

    /// <summary>Its edges are cut off, which has as few vertices as sharp ones; light and shade run evenly over the cut.</summary>
    public static CubeShape Cut { get; } = new(1);

    public static CubeShape Rounded { get; } = new(2);

    /// <summary>For edges so wide that two steps would show.</summary>
    public static CubeShape Smooth { get; } = new(4);

    public ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(_vertices);
    public ReadOnlySpan<int> Triangles => CollectionsMarshal.AsSpan(_triangles);

    /// <summary>On which sides of the middle a corner lies.</summary>
    public static Vector3 SignsOf(int corner) => new((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);

    private int Rows => Math.Max(_steps, 1);

    /// <summary>The vertex of a corner that faces so many steps towards y and z, and the rest towards x.</summary>
    private int At(int corner, int y, int z) => corner * (Rows + 1) * (Rows + 2) / 2 + y * (2 * Rows + 3 - y) / 2 + z;

    /// <summary>The vertex of a corner that faces so many steps from one axis to the next.</summary>
    private int Between(int corner, int axis, int step) =>
        axis switch
        {
            0 => At(corner, step, 0), // x to y
            1 => At(corner, Rows - step, step), // y to z
            _ => At(corner, 0, Rows - step), // z to x
        };

    private void AddSides(int axis)
    {
        var (b, c) = (1 << (axis + 1) % 3, 1 << (axis + 2) % 3);
        foreach (var side in (ReadOnlySpan<int>)[0, 1 << axis])
            AddQuad(Between(side, axis, 0), Between(side | b, axis, 0), Between(side | b | c, axis, 0), Between(side | c, axis, 0));
    }

    private void AddEdges(int axis)
    {
        for (var corner = 0; corner < 8; corner++)
        {
            var other = corner | 1 << axis;
            if (other == corner)
                continue;
            for (var step = 0; step < _steps; step++)
                AddQuad(
                    Between(corner, (axis + 1) % 3, step),
                    Between(corner, (axis + 1) % 3, step + 1),
                    Between(other, (axis + 1) % 3, step + 1),
                    Between(other, (axis + 1) % 3, step)
                );
        }
    }

    private void AddCap(int corner)
    {
        for (var y = 0; y < _steps; y++)
        for (var z = 0; z < _steps - y; z++)
        {
            AddTriangle(At(corner, y, z), At(corner, y + 1, z), At(corner, y, z + 1));
            if (y + z < _steps - 1)
                AddTriangle(At(corner, y + 1, z), At(corner, y + 1, z + 1), At(corner, y, z + 1));
        }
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
