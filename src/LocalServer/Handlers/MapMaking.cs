/*
 * Answers four requests about player-made maps on the world server: listing, writing, publishing
 * and liking. Write creates a map, or renames one the player already has, and may open a plot of
 * ground for it. Publish removes a map or shows it to others, the latter only when IsFinished
 * approves what stands on that plot. Write and Publish both look maps up with FindOwn, so an ID
 * that is not found for the asking player ends in a refusal before anything is changed.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>The maps that players make: looking for them, beginning one, and showing it to everybody.</summary>
internal static class MapMaking
{
    /// <summary>
    /// Counted in characters and map size, each limit still being allowed. A name that is too long
    /// is refused, while a description is cut to its first 100 characters.
    /// </summary>
    private const int LongestName = 30,
        LongestDesc = 100,
        LargestSize = 96;

    /// <summary>The type of a request for maps whose keyword counts.</summary>
    private const int Search = 1;

    /// <summary>
    /// The last entry is also the mode given to a new map whose requested mode is not in this list,
    /// so the order matters.
    /// </summary>
    private static readonly int[] Modes = [RoomMode.ESCAPE_EASY, RoomMode.ZOMBIE_INFECTION, RoomMode.NO_RULE];

    private static readonly Refusal NoName = new(StatusCode.BAD_REQUEST, "Server_MapMaking_NoName");
    public static readonly Refusal NotYours = new(StatusCode.NOT_USER_MAP_ROOM_MASTER, "Server_MapMaking_NotYours");
    public static readonly Refusal Unfinished = new(StatusCode.BAD_REQUEST, "Server_MapMaking_Unfinished");
    public static readonly Refusal Rebuilt = new(StatusCode.BAD_REQUEST, "Server_MapMaking_Rebuilt");
    private static readonly Text Published = new("Server_MapMaking_Published");

    public static void AddTo(Router router)
    {
        router.On<GetCustomMaps>(ServerKind.World, (session, request) =>
        {
            var result = session.Server.Maps.ListFor(session.Player, request.type == Search ? request.keyword : "");
            foreach (var map in result.bests.Concat(result.latests).Concat(result.mines).Concat(result.searchResults))
            {
                // Only rooms in play mode count, so a room on the same map that is not in play
                // mode adds nothing.
                map.roomCount = session.Server.Hall.Rooms.Count(room => room.Record.customMapID == map.id && room.Record.playMode);
                map.imageURL = session.Server.PictureOf("maps", map.id);
                // A sample is listed as a copy, and its rooms show the picture too
                session.Server.Maps.Find(map.id)!.imageURL = map.imageURL;
            }
            session.Reply(result);
        });
        router.On<CreateCustomMap>(ServerKind.World, Write);
        router.On<PublishCustomMap>(ServerKind.World, Publish);
        router.On<LikeCustomMap>(ServerKind.World, (session, request) => session.Server.Maps.Like(session.Player, request.mapID));
    }

    /// <summary>It has all that its mode wants, as every map does on which nobody has built yet.</summary>
    public static bool IsFinished(Server server, TCustomMap map) =>
        server.Plots.Find(map.id) is not { } plot || Ground.IsFinished(plot.Map, map.mode);

    /// <summary>
    /// An existing map gets a new name, description and duration only; mode and size are read when
    /// a map is created and ignored afterwards.
    /// </summary>
    private static void Write(Session session, CreateCustomMap request)
    {
        var (maps, player) = (session.Server.Maps, session.Player);
        var name = request.name.Trim();
        // ID 0 asks for a new map. A null for any other ID must be refused below, or it would fall
        // into the creating branch.
        var map = request.id == 0 ? null : maps.FindOwn(player, request.id);
        var refusal =
            name == "" || name.Length > LongestName ? NoName
            : request.id != 0 && map == null ? NotYours
            : null;
        if (refusal != null)
        {
            session.Reply(new CreateCustomMap.Result(), refusal);
            return;
        }
        if (map == null)
        {
            map = maps.Add(player, session.Server.Now);
            map.mode = Modes.Contains(request.mode) ? request.mode : Modes[^1];
            // Sizes 1 to 96 get a plot at once; with 0 or 97 the map is still made, but no plot is
            // begun here. The mode is set first because Begin is handed the map.
            if (request.size is > 0 and <= LargestSize)
                session.Server.Plots.Open(map.id, () => CustomMapStore.Begin(map, lot: 0, request.size)).Change();
        }
        (map.name, map.desc, map.duration) = (name, request.desc[..Math.Min(request.desc.Length, LongestDesc)], request.duration);
        session.Reply(new CreateCustomMap.Result { mapID = map.id });
    }

    private static void Publish(Session session, PublishCustomMap request)
    {
        var maps = session.Server.Maps;
        if (maps.FindOwn(session.Player, request.id) is not { } map)
        {
            session.Reply(new PublishCustomMap.Result(), NotYours);
            return;
        }
        // Deleting comes before the check for completeness, so an unfinished map can be removed
        // too.
        if (request.delete)
        {
            maps.Remove(map);
            session.Reply(new PublishCustomMap.Result());
            return;
        }
        if (!IsFinished(session.Server, map))
        {
            session.Reply(new PublishCustomMap.Result(), Unfinished);
            return;
        }
        maps.Publish(map);
        session.Reply(new PublishCustomMap.Result { message = Published.In(session.Player.Language) });
    }
}
