using System.Text.Json;
using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>
/// The catalogue of player-made maps, with a few samples. Their blocks are in the <see cref="PlotStore"/>.
/// </summary>
internal sealed class CustomMapStore
{
    private const int ListLength = 30,
        LikesOfTheBest = 100,
        FirstOwn = 100,
        MapHeight = 24,
        UsualSize = 48,
        MaxLost = 1000;

    private const string Catalogue = PlotStore.Folder + "book";
    private const string Counter = PlotStore.Folder + "counter.json";

    /// <summary>Their ids count from 1, and name their texts and the files of their blocks and pictures.</summary>
    private static readonly TCustomMap[] Samples =
    [
        new()
        {
            mode = RoomMode.NO_RULE,
            likeCount = 214,
            playCount = 1820,
        },
        new()
        {
            mode = RoomMode.ZOMBIE_INFECTION,
            likeCount = 131,
            playCount = 940,
        },
        new()
        {
            mode = RoomMode.NO_RULE,
            likeCount = 88,
            playCount = 402,
        },
    ];

    private readonly Saves _saves;
    private readonly PlotStore _plots;

    /// <summary>Published ones in the list of the newest, the others in that of one's own.</summary>
    private readonly GetCustomMaps.Result _maps;

    private readonly HashSet<(long Player, long Map)> _likes = [];

    private long _lastID;

    public CustomMapStore(Saves saves, PlotStore plots)
    {
        _saves = saves;
        _plots = plots;
        _maps = saves.Read(Catalogue, static content => networkSerializer.Decode<GetCustomMaps.Result>(content)) ?? new();

        // No id is given out twice, also when a save is lost: the new map would get the blocks and the picture of the old one.
        var counted = saves.Read(Counter, static content => JsonSerializer.Deserialize<MapCounter>(content))?.LastID ?? 0;
        _lastID = _maps.latests.Concat(_maps.mines).Select(static map => map.id).Concat([FirstOwn, counted, plots.HighestSaved]).Max();
        if (saves.Damage != Damage.None)
            _lastID += MaxLost;
        if (_maps.latests.Count > 0)
            return;
        for (var i = 0; i < Samples.Length; i++)
        {
            var map = networkSerializer.Clone(Samples[i]);
            map.id = i + 1;
            _maps.latests.Add(Named(map, language: ""));
        }
    }

    /// <summary>A map as that player reads it: a sample has a name and a description in every language.</summary>
    public static TCustomMap ShownTo(Player reader, TCustomMap map) =>
        map.id > 0 && map.id <= Samples.Length ? Named(networkSerializer.Clone(map), reader.Language) : map;

    public TCustomMap? Find(long id) => _maps.latests.Concat(_maps.mines).FirstOrDefault(map => map.id == id);

    public TCustomMap? FindOwn(Player player, long id) => Find(id) is { } map && map.creator?.id == player.ID ? map : null;

    /// <summary>A published map, or one of the player's own.</summary>
    public TCustomMap? FindPlayable(Player player, long id) => _maps.latests.Find(map => map.id == id) ?? FindOwn(player, id);

    /// <summary>Counts once for each player while the server runs.</summary>
    public void Like(Player player, long id)
    {
        if (FindPlayable(player, id) is { } liked && _likes.Add((player.ID, id)))
            liked.likeCount++;
    }

    public GetCustomMaps.Result ListFor(Player player, string keyword)
    {
        var result = new GetCustomMaps.Result();
        var published = _maps.latests.ConvertAll(map => ShownTo(player, map));
        result.bests.AddRange(
            published.Where(map => map.likeCount >= LikesOfTheBest).OrderByDescending(map => map.likeCount).Take(ListLength)
        );
        result.latests.AddRange(published.Except(result.bests).OrderByDescending(map => map.id).Take(ListLength));
        result.mines.AddRange(_maps.latests.Concat(_maps.mines).Where(map => map.creator?.id == player.ID).OrderBy(map => map.id));
        if (keyword != "")
            result.searchResults.AddRange(published.Where(map => Text.Mentions(map.name, keyword)).Take(ListLength));
        return result;
    }

    /// <summary>A new map, which only its maker sees.</summary>
    public TCustomMap Add(Player maker, double now)
    {
        var id = ++_lastID;
        var map = new TCustomMap
        {
            id = id,
            createdAt = (uint)now,
            creator = new TPlayer
            {
                id = maker.ID,
                @public = new TPlayerPublic { name = maker.Name },
            },
        };
        _maps.mines.Add(map);
        return map;
    }

    public void Publish(TCustomMap map)
    {
        if (_maps.mines.Remove(map))
            _maps.latests.Add(map);
    }

    public void Remove(TCustomMap map)
    {
        _maps.mines.Remove(map);
        _maps.latests.Remove(map);
        _plots.Remove(map.id);
    }

    /// <summary>The blocks that a map begins with: an empty lot that can be played on at once, or what the bots have built.</summary>
    /// <param name="size">Of a flat meadow; 0 or less for the usual lot.</param>
    public static TGameMap Begin(TCustomMap map, int lot, int size = 0)
    {
        if (size > 0)
            return Ground.ReadBlocks(
                $"size {size} {MapHeight} {size}\nbox soil 0 0 0  {size} 1 {size}\nbox grass~darker-grass 0 1 0  {size} 1 {size}\n{NeedsOf(map.mode, size)}"
            );
        return map.id > 0 && map.id <= Samples.Length ? Ground.ReadSample(map.id) : Ground.ReadBlocks(lot, NeedsOf(map.mode, UsualSize));
    }

    public void Save()
    {
        _saves.Write(Counter, JsonSerializer.SerializeToUtf8Bytes(new MapCounter(_lastID)));
        _saves.Write(Catalogue, networkSerializer.Encode(_maps));
    }

    /// <summary>What that mode wants on its maps, at both ends of the way through the middle.</summary>
    private static string NeedsOf(int mode, int size)
    {
        var farEnd = mode switch
        {
            RoomMode.ESCAPE_EASY => "goal",
            RoomMode.NO_RULE => "blue-start",
            _ => null,
        };
        return farEnd == null ? "" : $"box red-start {size / 2} 2 {size * 3 / 4}  1 1 1\nbox {farEnd} {size / 2} 2 {size / 4}  1 1 1";
    }

    private static TCustomMap Named(TCustomMap sample, string language)
    {
        sample.name = new Text($"Server_SampleMap{sample.id}").In(language);
        sample.desc = new Text($"Server_SampleMap{sample.id}_Desc").In(language);
        return sample;
    }

    private sealed record MapCounter(long LastID);
}
