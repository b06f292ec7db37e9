using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Triangles on the graphics card, in sub-meshes that are drawn with a material each. A triangle's front is where its corners run
/// clockwise. On a host without graphics only the bounds and counts are kept.
/// </summary>
public sealed class Mesh
{
    private readonly GraphicsDevice? _device = Host.Current.Renderer.Device;
    private readonly List<Part> _parts = [new Part()];
    private uint _vertexArray,
        _vertices;
    private nint _colorOffset;

    ~Mesh() => Release();

    public int VertexCount { get; private set; }

    /// <summary>The smallest box around all corners.</summary>
    public Bounds Bounds { get; private set; }

    /// <summary>False from <see cref="Destroy"/> on; nothing is drawn then.</summary>
    public bool IsAlive { get; private set; } = true;

    /// <summary>Nobody shows it yet, so no picture looks different when it is filled.</summary>
    internal bool IsDraft { private get; set; }

    public int SubMeshCount
    {
        get => _parts.Count;
        set
        {
            while (_parts.Count < value)
                _parts.Add(new Part());
            while (_parts.Count > value)
            {
                _device?.Drop(GpuObject.Buffer, _parts[^1].Indices);
                _parts.RemoveAt(_parts.Count - 1);
            }
        }
    }

    /// <summary>
    /// Replaces all corners. What a mesh has none of stays empty: normals then point up, texture places are 0 and colours white.
    /// </summary>
    /// <param name="details">A number that means something to the mesh's own shader; 0 without any.</param>
    public unsafe void SetVertices(
        ReadOnlySpan<Vector3> positions,
        ReadOnlySpan<Vector3> normals = default,
        ReadOnlySpan<Vector2> uv = default,
        ReadOnlySpan<Vector4> colors = default,
        ReadOnlySpan<float> details = default
    )
    {
        Check(positions.Length, normals.Length, nameof(normals));
        Check(positions.Length, uv.Length, nameof(uv));
        Check(positions.Length, colors.Length, nameof(colors));
        Check(positions.Length, details.Length, nameof(details));
        VertexCount = positions.Length;
        Bounds = BoundsOf(positions);
        Touch();
        if (_device == null)
            return;

        var gl = _device.Gl;
        if (_vertexArray == 0)
            (_vertexArray, _vertices) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTarget.ArrayBuffer, _vertices);
        var offsets = (Normals: sizeof(Vector3) * (nint)VertexCount, Uv: 2 * sizeof(Vector3) * (nint)VertexCount);
        _colorOffset = offsets.Uv + sizeof(Vector2) * (nint)VertexCount;
        var detailOffset = _colorOffset + sizeof(Vector4) * (nint)VertexCount;
        gl.BufferData(BufferTarget.ArrayBuffer, detailOffset + sizeof(float) * (nint)VertexCount, null, BufferUsage.StaticDraw);
        Upload(gl, VertexInput.Position, 3, 0, positions);
        Upload(gl, VertexInput.Normal, 3, offsets.Normals, normals);
        Upload(gl, VertexInput.Uv, 2, offsets.Uv, uv);
        Upload(gl, VertexInput.Color, 4, _colorOffset, colors);
        Upload(gl, VertexInput.Detail, 1, detailOffset, details);
    }

    /// <summary>Replaces the colours alone.</summary>
    public void SetColors(ReadOnlySpan<Vector4> colors)
    {
        Check(VertexCount, colors.Length, nameof(colors));
        Touch();
        if (_device == null || VertexCount == 0)
            return;
        var gl = _device.Gl;
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTarget.ArrayBuffer, _vertices);
        Upload(gl, VertexInput.Color, 4, _colorOffset, colors);
    }

    /// <summary>Three corners a triangle. A sub-mesh may be empty.</summary>
    public void SetTriangles(ReadOnlySpan<int> indices, int subMesh = 0)
    {
        SubMeshCount = Math.Max(SubMeshCount, subMesh + 1);
        foreach (var index in indices)
            if ((uint)index >= (uint)VertexCount)
                throw new ArgumentOutOfRangeException(
                    nameof(indices),
                    $"The mesh has {VertexCount} corners; a triangle asks for number {index}."
                );

        var part = _parts[subMesh];
        part.IndexCount = indices.Length;
        Touch();
        if (_device == null || indices.IsEmpty)
            return;
        var gl = _device.Gl;
        if (part.Indices == 0)
            part.Indices = gl.GenBuffer();
        gl.BindBuffer(BufferTarget.ArrayBuffer, part.Indices); // the other target would change the bound vertex array
        gl.BufferData(BufferTarget.ArrayBuffer, indices, BufferUsage.StaticDraw);
    }

    public int IndexCount(int subMesh) => _parts[subMesh].IndexCount;

    /// <summary>Frees the memory on the graphics card at once instead of some time later.</summary>
    public void Destroy()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        Touch();
        GC.SuppressFinalize(this);
        Release();
    }

    internal unsafe void Draw(GL gl, int subMesh)
    {
        var part = _parts[subMesh];
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTarget.ElementArrayBuffer, part.Indices);
        gl.DrawElements(PrimitiveType.Triangles, (uint)part.IndexCount, DrawElementsType.UnsignedInt, null);
    }

    private static unsafe void Upload<T>(GL gl, VertexInput input, int floats, nint offset, ReadOnlySpan<T> values)
        where T : unmanaged
    {
        if (values.IsEmpty)
        {
            gl.DisableVertexAttribArray((uint)input);
            return;
        }
        gl.BufferSubData(BufferTarget.ArrayBuffer, offset, values);
        gl.VertexAttribPointer((uint)input, floats, 0, offset);
        gl.EnableVertexAttribArray((uint)input);
    }

    private void Touch()
    {
        if (!IsDraft)
            Host.Current.Renderer.Touch();
    }

    private void Release()
    {
        if (_device == null)
            return;
        _device.Drop(GpuObject.VertexArray, _vertexArray);
        _device.Drop(GpuObject.Buffer, _vertices);
        foreach (var part in _parts)
            _device.Drop(GpuObject.Buffer, part.Indices);
    }

    private static void Check(int expected, int actual, string name)
    {
        if (actual != 0 && actual != expected)
            throw new ArgumentException($"There are {expected} positions but {actual} {name}.", name);
    }

    private static Bounds BoundsOf(ReadOnlySpan<Vector3> positions)
    {
        if (positions.IsEmpty)
            return default;
        var (min, max) = (positions[0], positions[0]);
        foreach (var position in positions)
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        return new Bounds(min, max);
    }

    private sealed class Part
    {
        public uint Indices;
        public int IndexCount;
    }
}
