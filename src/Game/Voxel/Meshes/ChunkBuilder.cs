using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Voxel;

/// <summary>Turns the cells of a chunk into a mesh. One builder serves one thread.</summary>
public sealed class ChunkBuilder
{
    private readonly ChunkSurroundings _around = new();

    public readonly MeshBuilder meshData = new();

    /// <summary>The triangles of blocks that are no boxes, as indices of the vertices.</summary>
    internal readonly List<int> Obstacles = [];

    /// <summary>Fills that mesh or a new one at once, on the host's thread. A chunk with nothing to draw has none.</summary>
    public Mesh? BuildChunk(Mesh? mesh, Chunk chunk)
    {
        Build(chunk, onlyLight: false);
        return meshData.ToMesh(mesh);
    }

    /// <summary>Gives the chunk's mesh the colours of the light as it is now.</summary>
    public void BuildChunkLighting(Mesh mesh, Chunk chunk)
    {
        Build(chunk, onlyLight: true);
        mesh.SetColors(CollectionsMarshal.AsSpan(meshData.colors));
    }

    /// <summary>Fills <see cref="meshData"/>, or only its colours: they come in the order of the vertices built before.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Build(Chunk chunk, bool onlyLight)
    {
        meshData.Clear(onlyLight);
        Obstacles.Clear();
        if (chunk.BlockCount == 0)
            return;
        _around.Read(chunk);

        var lowest = chunk.LowestLayer;
        for (var z = 0; z < Chunk.SIZE_Z; z++)
        for (var y = lowest; y < Chunk.SIZE_Y; y++)
        for (var x = 0; x < Chunk.SIZE_X; x++)
        {
            var cell = chunk.Cells[Chunk.Index(x, y, z)];
            if (cell == 0 || IsBuried(ChunkSurroundings.Index(x, y, z)))
                continue;
            var (block, direction) = Chunk.Unpack(chunk.map.blockSet, cell);
            var first = meshData.vertices.Count;
            block?.Build(new CellView(_around, x, y, z, direction), meshData);
            if (block is Cross or Cactus)
                for (var quad = first; quad < meshData.vertices.Count; quad += 4)
                    BuildUtils.AddFaceIndices(Obstacles, quad, turned: false);
        }
    }

    /// <summary>Most of the ground is: an opaque cube between six others.</summary>
    private bool IsBuried(int cell)
    {
        var traits = _around.Traits;
        return (
                traits[cell]
                & traits[cell - ChunkSurroundings.StepX]
                & traits[cell + ChunkSurroundings.StepX]
                & traits[cell - ChunkSurroundings.StepY]
                & traits[cell + ChunkSurroundings.StepY]
                & traits[cell - ChunkSurroundings.StepZ]
                & traits[cell + ChunkSurroundings.StepZ]
                & CellTraits.OpaqueCube
            ) != 0;
    }
}
