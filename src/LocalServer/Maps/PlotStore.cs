using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>All maps that players build, by the numbers of the maps; what has none yet is its builder's own lot.</summary>
internal sealed class PlotStore(string? dataFolder, Action<string> log)
{
    private readonly Dictionary<long, Plot> _plots = [];

    /// <param name="begin">The map that a new plot begins with.</param>
    public Plot Open(long id, Func<TGameMap> begin)
    {
        if (!_plots.TryGetValue(id, out var plot))
            _plots[id] = plot = Load(id) ?? new Plot(begin(), []);
        return plot;
    }

    public void Save()
    {
        if (dataFolder == null)
            return;
        foreach (var (id, plot) in _plots)
        {
            if (!plot.IsChanged)
                continue;
            try
            {
                var objects = new TField();
                objects.objects.AddRange(plot.Objects);
                SafeFile.Write(PathOf(id, "map"), plot.Packed);
                SafeFile.Write(PathOf(id, "objects"), networkSerializer.Encode(objects));
                plot.IsChanged = false;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log($"The plot {id} could not be saved; the next time tries again: {exception.Message}");
            }
        }
    }

    private Plot? Load(long id)
    {
        if (dataFolder == null || !File.Exists(PathOf(id, "map")))
            return null;
        try
        {
            var map = networkSerializer.Decode<TGameMap>(Zlib.Decompress(File.ReadAllBytes(PathOf(id, "map"))));
            var objects = File.Exists(PathOf(id, "objects"))
                ? networkSerializer.Decode<TField>(File.ReadAllBytes(PathOf(id, "objects"))).objects
                : [];
            return new Plot(map, objects);
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            log($"The plot {id} cannot be read and begins anew: {exception.Message}");
            File.Move(PathOf(id, "map"), PathOf(id, "broken"), overwrite: true); // somebody may still rescue it
            return null;
        }
    }

    private string PathOf(long id, string kind) => Path.Combine(dataFolder!, "plots", $"{id}.{kind}");
}
