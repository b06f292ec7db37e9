namespace Hubbub.Game.Voxel;

/// <summary>
/// Builds the meshes of changed chunks and hands them over on the calling thread. A changed cell touches a few chunks, which are
/// built right here; a new map touches hundreds, which all cores share.
/// </summary>
internal sealed class ChunkRebuilder(Action<Chunk, MeshBuilder> show)
{
    /// <summary>With fewer chunks, waking other threads takes longer than the work.</summary>
    private const int WorthSharing = 9;

    private readonly List<ChunkBuilder> _builders = [];

    public void Run(IReadOnlyList<Chunk> changed)
    {
        var together = changed.Count < WorthSharing ? 1 : 2 * Environment.ProcessorCount;
        while (_builders.Count < together) _builders.Add(new ChunkBuilder());

        for (var start = 0; start < changed.Count; start += together)
        {
            var count = Math.Min(together, changed.Count - start);
            if (together == 1) _builders[0].Build(changed[start], !changed[start].dirty);
            else BuildTogether(changed, start, count);

            for (var i = 0; i < count; i++)
            {
                var chunk = changed[start + i];
                show(chunk, _builders[i].meshData);
                chunk.dirty = chunk.lightDirty = false;
            }
        }
    }

    private void BuildTogether(IReadOnlyList<Chunk> changed, int start, int count) =>
        Parallel.For(0, count, i => _builders[i].Build(changed[start + i], !changed[start + i].dirty));
}
