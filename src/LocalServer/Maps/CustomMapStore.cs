using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>
/// What is written about the maps that players have made. Their blocks are the <see cref="PlotStore"/>'s. A few were there before the first
/// player, made by the bots.
/// </summary>
internal sealed class CustomMapStore
{
    private const int ListLength = 30,
        FirstOwn = 100,
        Height = 24;

    private static readonly (TCustomMap Map, int Blocks)[] Samples =
    [
        (
            new()
            {
                name = "Grandma's Lawn",
                desc = "Keep off the grass. All of it.",
                mode = RoomMode.NO_RULE,
                likeCount = 214,
                playCount = 1820,
            },
            12
        ),
        (
            new()
            {
                name = "시장 구경",
                desc = "두부는 공짜, 길은 몰라요.",
                mode = RoomMode.ZOMBIE_INFECTION,
                likeCount = 131,
                playCount = 940,
            },
            2
        ),
        (
            new()
            {
                name = "ねこの屋根",
                desc = "おちても だいじょうぶ。たぶん。",
                mode = RoomMode.NO_RULE,
                likeCount = 88,
                playCount = 402,
            },
            16
        ),
    ];

    private readonly string? _file;
    private readonly Action<string> _log;

    /// <summary>Published ones in the list of the newest, the others in that of one's own.</summary>
    private readonly GetCustomMaps.Result _maps;

    private bool _isChanged;

    public CustomMapStore(string? dataFolder, Action<string> log)
    {
        _log = log;
        _file = dataFolder == null ? null : Path.Combine(dataFolder, "plots", "book");
        _maps = Load() ?? new GetCustomMaps.Result();
        if (_maps.latests.Count > 0)
            return;
        for (var i = 0; i < Samples.Length; i++)
        {
            var map = networkSerializer.Clone(Samples[i].Map);
            map.id = i + 1;
            _maps.latests.Add(map);
        }
    }

    public TCustomMap? Find(long id) => _maps.latests.Concat(_maps.mines).FirstOrDefault(map => map.id == id);

    public TCustomMap? FindOwn(Player player, long id) => Find(id) is { } map && map.creator?.id == player.ID ? map : null;

    public GetCustomMaps.Result ListFor(Player player, string keyword)
    {
        var result = new GetCustomMaps.Result();
        result.bests.AddRange(_maps.latests.OrderByDescending(map => map.likeCount).Take(ListLength));
        result.latests.AddRange(_maps.latests.OrderByDescending(map => map.createdAt).Take(ListLength));
        result.mines.AddRange(_maps.latests.Concat(_maps.mines).Where(map => map.creator?.id == player.ID));
        if (keyword != "")
            result.searchResults.AddRange(
                _maps.latests.Where(map => map.name.Contains(keyword, StringComparison.OrdinalIgnoreCase)).Take(ListLength)
            );
        return result;
    }

    /// <summary>A new map, which only its maker sees.</summary>
    public TCustomMap Add(Player maker, double now)
    {
        var id = _maps.latests.Concat(_maps.mines).Select(each => each.id).Append(FirstOwn).Max() + 1;
        var map = new TCustomMap
        {
            id = id,
            createdAt = (uint)now,
            imageURL = $"maps/{id}.jpg",
            creator = new TPlayer
            {
                id = maker.ID,
                @public = new TPlayerPublic { name = maker.Name },
            },
        };
        _maps.mines.Add(map);
        _isChanged = true;
        return map;
    }

    public void Publish(TCustomMap map)
    {
        if (_maps.mines.Remove(map))
            _maps.latests.Add(map);
        _isChanged = true;
    }

    public void Remove(TCustomMap map) => _isChanged = _maps.mines.Remove(map) | _maps.latests.Remove(map);

    /// <summary>Somebody has written something else about a map.</summary>
    public void Change() => _isChanged = true;

    /// <summary>The blocks that a map begins with: an empty lot, or what the bots have built.</summary>
    /// <param name="size">Of a flat meadow; 0 or less for the usual lot.</param>
    public static TGameMap Begin(long id, int lot, int size = 0)
    {
        if (size > 0)
            return Ground.ReadBlocks(
                $"size {size} {Height} {size}\nbox soil 0 0 0  {size} 1 {size}\nbox grass~darker-grass 0 1 0  {size} 1 {size}"
            );
        return Ground.ReadBlocks(id > 0 && id <= Samples.Length ? Samples[id - 1].Blocks : lot);
    }

    public void Save()
    {
        if (_file == null || !_isChanged)
            return;
        try
        {
            SafeFile.Write(_file, networkSerializer.Encode(_maps));
            _isChanged = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _log($"The book of maps could not be saved; the next time tries again: {exception.Message}");
        }
    }

    private GetCustomMaps.Result? Load()
    {
        if (_file == null || !File.Exists(_file))
            return null;
        try
        {
            return networkSerializer.Decode<GetCustomMaps.Result>(File.ReadAllBytes(_file));
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            _log($"The book of maps cannot be read and begins anew: {exception.Message}");
            return null;
        }
    }
}
