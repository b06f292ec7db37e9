using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// The bare boxes of many models, put into the world by the processor and drawn with one call. A shadow needs neither colours nor
/// normals, so the eight corners of a box are all there is to move.
/// </summary>
internal sealed class BoxBatch
{
    public const int CornersOfABox = 8;

    /// <summary>Moving the corners of a model with more boxes costs more than a draw call of its own.</summary>
    public const int MaxBoxesOfAModel = 96;

    private Vector3[] _corners = [];
    private int _count,
        _indexedCorners;
    private uint _vertexArray,
        _vertices,
        _indices;

    public bool IsEmpty => _count == 0;

    public void Clear() => _count = 0;

    public void Add(ReadOnlySpan<Vector3> corners, Matrix4x4 world)
    {
        if (_count + corners.Length > _corners.Length)
            Array.Resize(ref _corners, 2 * (_count + corners.Length));
        var placed = _corners.AsSpan(_count, corners.Length);
        for (var i = 0; i < placed.Length; i++)
            placed[i] = Vector3.Transform(corners[i], world);
        _count += corners.Length;
    }

    public unsafe void Upload(GL gl)
    {
        if (_vertexArray == 0)
        {
            (_vertexArray, _vertices, _indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
            gl.BindVertexArray(_vertexArray);
            gl.BindBuffer(BufferTarget.ElementArrayBuffer, _indices);
            gl.BindBuffer(BufferTarget.ArrayBuffer, _vertices);
            gl.VertexAttribPointer((uint)VertexInput.Position, 3, 0, 0);
            gl.EnableVertexAttribArray((uint)VertexInput.Position);
        }
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTarget.ArrayBuffer, _vertices);
        gl.BufferData<Vector3>(BufferTarget.ArrayBuffer, _corners.AsSpan(0, _count), BufferUsage.StreamDraw);
        if (_indexedCorners < _count)
            UploadIndices(gl);
    }

    /// <summary>Draws what was uploaded; its corners are places in the world already.</summary>
    public unsafe void Draw(GL gl, ShaderProgram program)
    {
        var world = Matrix4x4.Identity;
        gl.UniformMatrix4(program.World, world);
        gl.BindVertexArray(_vertexArray);
        gl.DrawElements(PrimitiveType.Triangles, (uint)IndicesFor(_count), DrawElementsType.UnsignedInt, null);
    }

    private static int IndicesFor(int corners) => corners / CornersOfABox * CubeShape.Plain.Triangles.Length;

    private void UploadIndices(GL gl)
    {
        _indexedCorners = _corners.Length;
        var box = CubeShape.Plain.Triangles;
        var indices = new int[IndicesFor(_indexedCorners)];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = i / box.Length * CornersOfABox + box[i % box.Length] / CubeShape.PlainVerticesOfACorner;
        gl.BufferData<int>(BufferTarget.ElementArrayBuffer, indices, BufferUsage.StaticDraw);
    }
}
