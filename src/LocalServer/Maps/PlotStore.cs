using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>All maps that players build, by the numbers of the maps; what has none yet is its builder's own lot.</summary>
internal sealed class PlotStore(SaveFolder saves)
{
    public const string Folder = "plots";

    private const string Blocks = ".map";
    private const string Objects = ".objects";

    private readonly Dictionary<long, Plot> _plots = [];

    /// <summary>The highest number under which blocks are saved; 0 without any.</summary>
    public long HighestSaved =>
        saves
            .List(Folder, Blocks)
            .Select(static name => long.TryParse(Path.GetFileNameWithoutExtension(name), out var id) ? id : 0)
            .Append(0)
            .Max();

    /// <param name="begin">The map that a new plot begins with.</param>
    public Plot Open(long id, Func<TGameMap> begin)
    {
        if (!_plots.TryGetValue(id, out var plot))
            _plots[id] = plot = Load(id) ?? new Plot(begin(), []);
        return plot;
    }

    /// <summary>None as long as nobody has built there.</summary>
    public Plot? Find(long id) => _plots.GetValueOrDefault(id) ?? Load(id);

    public void Remove(long id)
    {
        _plots.Remove(id);
        saves.Delete(SaveOf(id, Blocks));
        saves.Delete(SaveOf(id, Objects));
    }

    public void Save()
    {
        foreach (var (id, plot) in _plots)
            if (plot.IsChanged)
                plot.IsChanged = !(
                    saves.Write(SaveOf(id, Blocks), () => plot.Packed) && saves.Write(SaveOf(id, Objects), () => EncodeObjects(plot))
                );
    }

    private Plot? Load(long id)
    {
        if (saves.Read(SaveOf(id, Blocks), static content => networkSerializer.Decode<TGameMap>(Zlib.Decompress(content))) is not { } map)
            return null;
        return new Plot(map, saves.Read(SaveOf(id, Objects), static content => networkSerializer.Decode<TField>(content))?.objects ?? []);
    }

    private static byte[] EncodeObjects(Plot plot)
    {
        var field = new TField();
        field.objects.AddRange(plot.Objects);
        return networkSerializer.Encode(field);
    }

    private static string SaveOf(long id, string ending) => $"{Folder}/{id}{ending}";
}
