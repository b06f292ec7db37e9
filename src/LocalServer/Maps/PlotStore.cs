using System.Globalization;
using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>
/// All maps that players build, by the numbers of the maps; what has none yet is its builder's own lot. A map is kept as it was when
/// somebody first built there, with each layer that has changed since.
/// </summary>
internal sealed class PlotStore(Saves saves)
{
    public const string Folder = "plots/";

    private const string Blocks = "map",
        Objects = "objects",
        Layer = "layer-";

    private readonly Dictionary<long, Plot> _plots = [];

    /// <summary>The highest number under which blocks are saved; 0 without any.</summary>
    public long HighestSaved =>
        saves
            .List(Folder)
            .Select(static name => long.TryParse(name[Folder.Length..].Split('.')[0], CultureInfo.InvariantCulture, out var id) ? id : 0)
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
        foreach (var name in saves.List(NameOf(id, "")).ToArray())
            saves.Delete(name);
    }

    public void Save()
    {
        foreach (var (id, plot) in _plots)
        {
            if (!plot.IsChanged)
                continue;
            if (!saves.Has(NameOf(id, Blocks)))
                saves.Write(NameOf(id, Blocks), plot.Packed);
            else
                foreach (var y in plot.ChangedLayers)
                    saves.Write(NameOf(id, Layer + y), Pack(plot.Layer(y)));
            saves.Write(NameOf(id, Objects), EncodeObjects(plot));
            plot.ChangedLayers.Clear();
            plot.IsChanged = false;
        }
    }

    /// <summary>Lets go what is saved and lies in no room. Who opens it next reads it again.</summary>
    public void CloseOthers(IReadOnlyCollection<Room> rooms)
    {
        foreach (var (id, plot) in _plots)
            if (!rooms.Any(room => room.Plot == plot))
                _plots.Remove(id);
    }

    private Plot? Load(long id)
    {
        if (saves.Read(NameOf(id, Blocks), Unpack) is not { } map)
            return null;
        for (var y = 0; y < map.sizeY; y++)
            if (saves.Read(NameOf(id, Layer + y), Unpack) is { } layer)
                for (var i = 0; i < layer.tiles.Count; i++)
                    map.tiles[y * layer.tiles.Count + i] = layer.tiles[i];
        return new Plot(map, saves.Read(NameOf(id, Objects), static content => networkSerializer.Decode<TField>(content))?.objects ?? []);
    }

    private static byte[] Pack(TGameMap map) => Zlib.Compress(networkSerializer.Encode(map), level: 1);

    private static TGameMap Unpack(byte[] content) => networkSerializer.Decode<TGameMap>(Zlib.Decompress(content));

    private static byte[] EncodeObjects(Plot plot)
    {
        var field = new TField();
        field.objects.AddRange(plot.Objects);
        return networkSerializer.Encode(field);
    }

    private static string NameOf(long id, string part) => $"{Folder}{id}.{part}";
}
