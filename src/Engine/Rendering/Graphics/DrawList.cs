using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>What one camera has to draw, brought into the order that is right and cheap. It keeps its memory between frames.</summary>
internal sealed class DrawList
{
    private DrawCall[] _calls = new DrawCall[256];
    private ulong[] _keys = new ulong[256];
    private int[] _places = new int[256];
    private float _pixelsPerUnit;
    private bool _isFlat;
    private List<Vector3>? _shown;

    public int Count { get; private set; }

    /// <summary>Faces made for this one picture: sprites, particles, trails.</summary>
    public QuadBuffer Quads { get; } = new();

    /// <summary>The shadows of small models, such as the bones of figures.</summary>
    public BoxBatch Boxes { get; } = new();

    /// <summary>Pictures of models are taken by day.</summary>
    public bool HasLamps { get; private set; }

    /// <summary>See <see cref="Camera.Shown"/>. There are none for shadows, which also fall from what is left out.</summary>
    public ReadOnlySpan<Vector3> Shown => CollectionsMarshal.AsSpan(_shown);

    /// <summary>They hide whom the camera follows.</summary>
    public bool CutsBlocks { get; private set; }

    public double Now { get; private set; }
    public Vector3 Eye { get; private set; }
    public Vector3 Ahead { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    /// <summary>In drawing order after <see cref="Sort"/>.</summary>
    public ref readonly DrawCall this[int place] => ref _calls[_places[place]];

    public ref readonly DrawCall Unsorted(int place) => ref _calls[place];

    /// <param name="scale">How many pixels of the picture there are for one of the camera's.</param>
    public void Begin(Camera camera, float scale = 1, List<Vector3>? shown = null)
    {
        var viewer = camera.Transform;
        Count = 0;
        Quads.Clear();
        Boxes.Clear();
        (Eye, Ahead, Right, Up) = (viewer.Position, viewer.Forward, viewer.Right, viewer.Up);
        _pixelsPerUnit = camera.PixelArea.Height * scale / (2 * camera.HalfExtent.Y);
        _isFlat = camera.IsFlat;
        _shown = shown;
        CutsBlocks = camera.IsBehindBlocks;
        HasLamps = camera.View.LampStart.W > 0;
        Now = Host.Current.Clock.UnscaledNow;
    }

    /// <summary>How large a unit of the world is on the picture, there.</summary>
    public float PixelsPerUnit(Vector3 place) => _isFlat ? _pixelsPerUnit : _pixelsPerUnit / Math.Max(Vector3.Distance(place, Eye), 0.1f);

    public void Add(Mesh mesh, int subMesh, Material material, Visual visual)
    {
        if (mesh.IndexCount(subMesh) == 0)
            return;
        var call = new DrawCall(material, mesh, subMesh, 0, visual.World);
        var share = ShareOf(visual);
        if (share < 1)
            Add(call with { Kept = visual.Rest }, visual.Reach.Center, 0);
        if (share < 1 && visual.Rest == Kept.Cut)
            Add(call with { Kept = Kept.Cut | Kept.Foot }, visual.Reach.Center, 0);
        if (share > 0)
            Add(call with { Share = share }, visual.Reach.Center, 0);
    }

    /// <summary>How much of its pixels is drawn.</summary>
    public float ShareOf(Visual visual) => _shown is { Count: > 0 } ? visual.ShareIn(this) : 1;

    /// <summary>Adds the quads that were put into <see cref="Quads"/> since <paramref name="first"/>.</summary>
    public void AddQuads(int first, Material material, Vector3 center, int order = 0)
    {
        if (Quads.Count > first)
            Add(new DrawCall(material, null, first, Quads.Count - first, Matrix4x4.Identity), center, order);
    }

    /// <summary>Adds a picture on a card.</summary>
    /// <param name="right">From its middle to its right edge.</param>
    public void AddCard(Material material, Vector3 middle, Vector3 right, Vector3 up, in Color color)
    {
        var first = Quads.Count;
        Quads.Add(middle - right - up, middle - right + up, middle + right + up, middle + right - up, new Rect(0, 0, 1, 1), color);
        AddQuads(first, material, middle);
    }

    /// <summary>Brings the calls into drawing order and joins quads that follow each other in the same material.</summary>
    public void Sort()
    {
        for (var i = 0; i < Count; i++)
            _places[i] = i;
        Array.Sort(_keys, _places, 0, Count);

        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            ref var call = ref _calls[_places[i]];
            if (call.Mesh == null)
            {
                var first = Quads.Ordered;
                Quads.Order(call.Part, call.QuadCount);
                if (kept > 0 && _calls[_places[kept - 1]] is { Mesh: null } before && before.Material == call.Material)
                {
                    _calls[_places[kept - 1]] = before with { QuadCount = before.QuadCount + call.QuadCount };
                    continue;
                }
                call = call with { Part = first };
            }
            _places[kept++] = _places[i];
        }
        Count = kept;
    }

    private void Add(in DrawCall call, Vector3 center, int order)
    {
        if (Count == _calls.Length)
        {
            Array.Resize(ref _calls, Count * 2);
            Array.Resize(ref _keys, Count * 2);
            Array.Resize(ref _places, Count * 2);
        }
        _keys[Count] = KeyOf(call.Material, call.Kept, Vector3.Dot(center - Eye, Ahead), order);
        _calls[Count++] = call;
    }

    /// <summary>
    /// See-through surfaces come last, by order and then the far ones first. Solid ones come roughly from near to far, so that what is
    /// hidden costs nothing, and within that by material. Those with a rank follow, the highest first.
    /// </summary>
    private static ulong KeyOf(Material material, Kept kept, float distance, int order)
    {
        var depth = BitConverter.SingleToUInt32Bits(Math.Max(distance, 0)); // bits of positive floats sort like the floats
        if (material is { IsSolid: true, Rank: > 0 })
            order += Material.HighestRank + 1 - material.Rank;
        var line = (ulong)Math.Clamp(material.Order + order + 0x8000, 0, 0xFFFF) << 44;
        return material.IsSolid ? line | (ulong)(depth >> 22) << 32 | (uint)material.Id << 3 | (uint)kept : 1UL << 60 | line | ~depth;
    }
}

/// <param name="Mesh">None for a stretch of <see cref="DrawList.Quads"/>.</param>
/// <param name="Part">The sub-mesh, or the first quad.</param>
/// <param name="Share">Of its pixels.</param>
internal readonly record struct DrawCall(
    Material Material,
    Mesh? Mesh,
    int Part,
    int QuadCount,
    Matrix4x4 World,
    Kept Kept = Kept.All,
    float Share = 1
)
{
    public int Triangles => Mesh == null ? QuadCount * 2 : Mesh.IndexCount(Part) / 3;
}

/// <summary>What is drawn of something that is nearer than whom the camera follows. <c>World.glsl</c> knows the same.</summary>
[Flags]
internal enum Kept
{
    All = 0,

    /// <summary>The lowest part.</summary>
    Foot = 1,

    /// <summary>What is farther than he is; with <see cref="Foot"/> the rest of it, up to the ground that he stands on.</summary>
    Cut = 2,
}
