namespace Hubbub.Game.Voxel;

/// <summary>
/// Builds the meshes of changed chunks and shows them. A changed cell touches a few chunks, which are built right here; a new map
/// touches hundreds, which all cores share.
/// </summary>
internal sealed class ChunkRebuilder
{
    /// <summary>With fewer chunks, waking other threads takes longer than the work.</summary>
    private const int WorthSharing = 9;

    private readonly List<ChunkWorkplace> _places = [];

    public void Run(List<Chunk> changed)
    {
        var together = changed.Count < WorthSharing ? 1 : 2 * Environment.ProcessorCount;
        while (_places.Count < together)
            _places.Add(new ChunkWorkplace());

        for (var start = 0; start < changed.Count; start += together)
        {
            var count = Math.Min(together, changed.Count - start);
            if (together == 1)
                _places[0].Build(changed[start]);
            else
                BuildTogether(changed, start, count);

            for (var i = 0; i < count; i++)
                changed[start + i].Show(_places[i]);
        }
    }

    private void BuildTogether(List<Chunk> changed, int start, int count) =>
        Parallel.For(0, count, i => _places[i].Build(changed[start + i]));
}
