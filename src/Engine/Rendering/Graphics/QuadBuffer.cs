/*
 * Collects quads on the processor and draws them as indexed triangles. For each picture the order
 * of calls is Clear, Add, Order, Upload, Draw: Add fills _corners, Order copies runs of them into
 * _ordered, and only that copy goes to the graphics card. Draw therefore counts faces as Order
 * placed them, not as Add did.
 */
using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Four-cornered faces that are made anew for each picture.</summary>
internal sealed class QuadBuffer
{
    private Corner[] _corners = new Corner[1024],
        _ordered = new Corner[1024];
    private uint _vertexArray,
        _vertices,
        _indices;
    private int _indexedQuads;

    public int Count { get; private set; }

    /// <summary>How many were put in drawing order so far.</summary>
    public int Ordered { get; private set; }

    public void Clear() => Count = Ordered = 0;

    /// <summary>Puts faces behind those that are drawn before them.</summary>
    public void Order(int first, int count)
    {
        // Grows along with _corners, so there is room as long as no face is ordered twice between
        // two calls of Clear.
        if (_ordered.Length < _corners.Length)
            Array.Resize(ref _ordered, _corners.Length);
        Array.Copy(_corners, first * 4, _ordered, Ordered * 4, count * 4);
        Ordered += count;
    }

    /// <summary>
    /// Adds a face whose corners run clockwise from the lower left one as its viewer sees it; texture places fit to that.
    /// </summary>
    public void Add(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, in Rect uv, in Color color) =>
        Add(lowerLeft, upperLeft, upperRight, lowerRight, uv, color.ToVector4(), color.ToVector4());

    public void Add(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, in Rect uv, Vector4 left, Vector4 right)
    {
        // 256 faces fit at first. Doubling once is enough, as a face needs only four more corners.
        if ((Count + 1) * 4 > _corners.Length)
            Array.Resize(ref _corners, _corners.Length * 2);
        var corners = _corners.AsSpan(Count++ * 4, 4);
        corners[0] = new Corner(lowerLeft, uv.Min, left);
        corners[1] = new Corner(upperLeft, new Vector2(uv.X, uv.Y + uv.Height), left);
        corners[2] = new Corner(upperRight, uv.Max, right);
        corners[3] = new Corner(lowerRight, new Vector2(uv.X + uv.Width, uv.Y), right);
    }

    /// <summary>Hands those in order to the graphics card.</summary>
    public unsafe void Upload(GL gl)
    {
        if (Ordered == 0)
            return;
        if (_vertexArray == 0)
        {
            (_vertexArray, _vertices, _indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
            // The vertex array remembers the index buffer, and each attribute the vertex buffer
            // bound when it is declared, so both are bound before Declare.
            gl.BindVertexArray(_vertexArray);
            gl.BindBuffer(BufferTarget.ElementArrayBuffer, _indices);
            gl.BindBuffer(BufferTarget.ArrayBuffer, _vertices);
            Declare(VertexInput.Position, 3, 0);
            Declare(VertexInput.Uv, 2, sizeof(Vector3));
            Declare(VertexInput.Color, 4, sizeof(Vector3) + sizeof(Vector2));
        }
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTarget.ArrayBuffer, _vertices);
        gl.BufferData<Corner>(BufferTarget.ArrayBuffer, _ordered.AsSpan(0, Ordered * 4), BufferUsage.StreamDraw);
        // The index pattern does not depend on the faces, so it is sent again only when they
        // outgrow it.
        if (_indexedQuads < Ordered)
            UploadIndices(gl);

        void Declare(VertexInput input, int floats, int offset)
        {
            gl.VertexAttribPointer((uint)input, floats, (uint)sizeof(Corner), offset);
            gl.EnableVertexAttribArray((uint)input);
        }
    }

    public unsafe void Draw(GL gl, int first, int count)
    {
        gl.BindVertexArray(_vertexArray);
        // The offset is in bytes, with six indices a face: first = 2 starts at 2 * 6 * 4 = 48.
        gl.DrawElements(PrimitiveType.Triangles, (uint)count * 6, DrawElementsType.UnsignedInt, (void*)(first * 6 * sizeof(int)));
    }

    private void UploadIndices(GL gl)
    {
        // Covers all the room in _corners, not just Ordered, so that a few more faces do not need
        // new indices.
        _indexedQuads = _corners.Length / 4;
        var indices = new int[_indexedQuads * 6];
        ReadOnlySpan<int> pattern = [0, 1, 2, 2, 3, 0];
        // Face 1 gets 4, 5, 6, 6, 7, 4: two triangles that share a diagonal.
        for (var i = 0; i < indices.Length; i++)
            indices[i] = i / 6 * 4 + pattern[i % 6];
        // This reaches _indices because Upload has bound the vertex array that remembers it.
        gl.BufferData<int>(BufferTarget.ElementArrayBuffer, indices, BufferUsage.StaticDraw);
    }

    /// <summary>
    /// Upload declares offsets 0, 12 and 20 in 36 bytes, so the order and types of the fields must
    /// match it.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Corner(Vector3 Position, Vector2 Uv, Vector4 Color);
}
