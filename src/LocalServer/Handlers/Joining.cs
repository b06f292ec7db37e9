/*
 * Lets players list, open, join, return to and rename rooms on the edge server. Create, Join,
 * JoinAny, GoOn and Return choose or open a room, run the checks that apply, and meet in Enter,
 * which puts the player into the hall's room, starts the match if there is none and welcomes the
 * player. Refusals on the way in go out as a JoinRoom result. NextStage on the player carries the
 * stage to play next from a result to the next join, and is cleared once used or no longer valid.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Finding, opening and joining rooms.</summary>
internal static class Joining
{
    /// <summary>The number for any room of a mode is the mode less this.</summary>
    private const int AnyRoom = 5000;

    private const int LongestName = 30;

    private static readonly Refusal NoSuchMode = new(StatusCode.BAD_REQUEST, "Server_Joining_NoSuchMode");
    private static readonly Refusal NoName = new(StatusCode.BAD_REQUEST, "Server_Joining_NoName");
    private static readonly Refusal NameTooLong = new(StatusCode.NAME_TOO_LONG, Texts.NameTooLong);
    private static readonly Refusal Gone = new(StatusCode.NOT_EXIST_ROOM, "Server_Joining_Gone");
    public static readonly Refusal Full = new(StatusCode.ROOM_FULL, "Server_Joining_Full");
    private static readonly Refusal WrongSecret = new(StatusCode.WRONG_PASSWORD, "Server_Joining_WrongSecret");
    private static readonly Refusal LowLevel = new(StatusCode.LOW_LEVEL, "Server_Joining_LowLevel");
    private static readonly Refusal NotMaster = new(StatusCode.NOT_USER_MAP_ROOM_MASTER, "Server_Joining_NotMaster");
    private static readonly Refusal NoSuchMap = new(StatusCode.NOT_FOUND_USE_MAP_ROOM, "Server_Joining_NoSuchMap");

    public static void AddTo(Router router)
    {
        router.On<GetRooms>(ServerKind.Edge, List);
        router.On<CreateRoom>(ServerKind.Edge, Create);
        router.On<JoinRoom>(ServerKind.Edge, Join);
        router.On<JoinLastRoom>(ServerKind.Edge, Return);
        router.On<EditRoom, EditRoom.Result>(ServerKind.Edge, Edit);
        Playing.On<RoomPlayerReady>(router, GoOn);
        router.On<LeaveRoom>(ServerKind.Edge, (session, _) =>
        {
            session.Server.Hall.Leave(session.Player);
            session.Room = null;
            session.Reply(new LeaveRoomResult());
        });
    }

    private static void List(Session session, GetRooms request)
    {
        var result = new GetRooms.Result();
        result.rooms.AddRange(
            session
                .Server.Hall.Rooms.Where(static room => room.Record.mode != RoomMode.CLAN_HOME)
                .Select(room => room.ToStub(session.Player))
        );
        session.Send(result);
    }

    private static void Create(Session session, CreateRoom request)
    {
        var name = request.name.Trim();
        if (Mode.Find(request.mode) is not { } mode)
            Refuse(session, NoSuchMode);
        else if (
            (
                CheckName(name) ?? CheckMap(session, mode, request.customMapID, request.playMode) ?? EntryFee.Check(session.Player, mode.ID)
            ) is
            { } refusal
        )
            Refuse(session, refusal);
        else
        {
            // The copy has a single map, while the shared mode keeps its full list.
            var named = mode with { Maps = [mode.Maps[0]] }; // the player has read the first map's name
            var room = session.Server.Hall.Open(named, name, request.secret.Trim(), Math.Max(1, request.levelLimit));
            // The plot has to be there before Enter, which creates the match from the room and
            // sends the room's record to the client.
            if (mode.ID == RoomMode.CUSTOM)
                OpenPlot(session, room, request.customMapID, request.playMode);
            Enter(session, room);
        }
    }

    /// <summary>
    /// Player 42 builds on lot -42, so each player has one lot that is found again without being
    /// stored anywhere else.
    /// </summary>
    private static long LotOf(Player player) => -player.ID;

    /// <summary>Players without a map of their own build on their lot.</summary>
    private static void OpenPlot(Session session, Room room, long mapID, bool playMode)
    {
        var map = room.CustomMap = session.Server.Maps.Find(mapID)
            ?? new TCustomMap { id = LotOf(session.Player), mode = RoomMode.NO_RULE };
        // The record keeps the ID that was asked for, so 0 stays 0, while the plot below is opened
        // under map.id, the lot's negative number.
        room.Record.customMapID = mapID;
        room.Record.customMapName = CustomMapStore.ShownTo(session.Player, map).name;
        room.Record.customMapMode = map.mode;
        room.Record.playMode = playMode;
        // Counts rooms opened for playing, not the players who come into them.
        if (playMode)
            map.playCount++;
        room.Plot = session.Server.Plots.Open(map.id, () => CustomMapStore.Begin(map, room.Record.mapID));
    }

    internal static void Join(Session session, JoinRoom request)
    {
        var (hall, player) = (session.Server.Hall, session.Player);
        // IDs below the first real room number name a mode: -4990 + 5000 asks for any room of mode
        // 10.
        if (request.id < RoomHall.FirstID)
            JoinAny(session, PlayOn(session.Player, request.id + AnyRoom), request.customMapID);
        else if (hall.Find(request.id) is not { } room)
            Refuse(session, Gone);
        else if (room.Record.mode == RoomMode.CLAN_HOME && Clans.FindHome(session) != room)
            Refuse(session, Clans.NoClan);
        else if (
            !room.Has(player) && (Check(room, player, request.secret.Trim()) ?? EntryFee.Check(player, room.Record.mode)) is { } refusal
        )
            Refuse(session, refusal);
        else
            Enter(session, room);
    }

    /// <summary>The result of a stage asks for the same one again.</summary>
    private static long PlayOn(Player player, long mode)
    {
        var next = player.NextStage;
        // Cleared whether it fits or not, so it works for one request. With NextStage 12, asking
        // for 11 gives 12; with 15, asking for 11 gives 11.
        player.NextStage = 0;
        return next == mode + 1 ? next : mode;
    }

    /// <summary>
    /// Has read the result. After an episode that was won, the next one comes in a room of its own, for all who were in it together.
    /// </summary>
    private static void GoOn(Match match, Fighter me, RoomPlayerReady ready)
    {
        var (player, session) = (me.Owner!, me.Owner!.Edge!);
        // Without a next episode the match itself handles the ready player. NextStage may stay set
        // on the other path, as Enter clears it for a player who is new to the room.
        if (!RoomMode.isStoryMode(player.NextStage) || Mode.Find(player.NextStage) is not { } next)
        {
            match.HandleReady(player);
            return;
        }
        var (hall, room) = (session.Server.Hall, session.Room!);
        // The first to go on opens the sequel and the others find it through the old room. A full
        // or closed one is replaced by a new one. It takes over the old password, and nobody is
        // asked for it here because Enter checks nothing.
        if (room.Sequel is not { HasPlace: true } sequel || !hall.Rooms.Contains(sequel))
        {
            room.Sequel = sequel = hall.Open(next, player.Name, room.Record.secret);
            sequel.Host = player.Name;
        }
        Enter(session, sequel);
    }

    private static void JoinAny(Session session, long mode, long mapID)
    {
        var (hall, player) = (session.Server.Hall, session.Player);
        // Has to come before the search by mode, which would otherwise look for or open an
        // ordinary room.
        if (mode == RoomMode.CLAN_HOME)
        {
            if (Clans.FindHome(session) is { } home)
                Enter(session, home);
            else
                Refuse(session, Clans.NoClan);
        }
        else if (mode is < 0 or > int.MaxValue || Mode.Find((int)mode) is not { } known)
            Refuse(session, NoSuchMode);
        else if ((CheckMap(session, known, mapID, playMode: true) ?? EntryFee.Check(player, known.ID)) is { } refusal)
            Refuse(session, refusal);
        else if (hall.FindFor(player, known.ID, mapID) is { } room)
            Enter(session, room);
        else
        {
            var opened = hall.Open(known, player.Name);
            // Host is set while the room goes by its player's name, and is null once it has a name
            // of its own, from a map or from Edit.
            opened.Host = player.Name;
            if (known.ID == RoomMode.CUSTOM)
            {
                OpenPlot(session, opened, mapID, playMode: true);
                if (mapID != 0)
                    (opened.Host, opened.Record.name) = (null, opened.Record.customMapName);
            }
            Enter(session, opened);
        }
    }

    /// <summary>
    /// Into the room in which the connection was lost. A lobby may only ask in case, and asks several times while it starts; a match ends
    /// on hearing that it is gone.
    /// </summary>
    private static void Return(Session session, JoinLastRoom request)
    {
        // If the session is in that room already, nothing is sent, so repeated requests do not
        // enter twice.
        var room = session.Server.Hall.FindOf(session.Player);
        if (room == null)
        {
            session.Player.NextStage = 0;
            session.Send(new JoinLastRoom.Result { status = Gone.Status });
        }
        else if (room != session.Room)
            Enter(session, room);
    }

    private static Refusal? Edit(Session session, EditRoom request)
    {
        var name = request.name.Trim();
        var room = session.Server.Hall.FindOf(session.Player);
        // Without a room the left side is null, which differs from any ID, so this also gives
        // NotMaster.
        var refusal = room?.Record.masterPlayerID != session.Player.ID ? NotMaster : CheckName(name);
        if (room != null && refusal == null)
        {
            room.Host = null;
            (room.Record.name, room.Record.secret) = (name, request.secret.Trim());
            room.TellChange();
        }
        return refusal;
    }

    private static void Enter(Session session, Room room)
    {
        // Has must be asked before Hall.Enter puts the player into the room, or a newcomer would
        // look like one who has returned.
        if (room.Has(session.Player))
            room.HandleReturned(session.Server.Now);
        else
            session.Player.NextStage = 0; // it was for who plays on from a result
        session.Server.Hall.Enter(room, session.Player);
        session.Room = room;
        // The first to enter creates the match, later ones share it. The callback lets the match
        // ask for more participants up to max, but not beyond the server's MatchSize: a max of 16
        // with a MatchSize of 8 gives 8.
        room.Match ??= new Match(room, session.Server.Now, max =>
            session.Server.Hall.Fill(room, Math.Min(max, session.Server.Options.MatchSize))
        );
        // The player's own entry can be found only after Hall.Enter. The client gets room and
        // entry before Welcome begins to send what belongs to the match.
        var me = room.Record.players.Find(player => player.id == session.Player.ID);
        session.Confirm(new JoinRoom.Result { room = room.RecordFor(session.Player), me = me });
        room.Match.Welcome(session.Player);
    }

    /// <summary>
    /// Create is answered with this type too, as a room that was opened is confirmed by a JoinRoom
    /// result as well.
    /// </summary>
    private static void Refuse(Session session, Refusal refusal) => session.Send(refusal.WriteTo(new JoinRoom.Result(), session.Player));

    /// <summary>The player could come in without a password, and has what it costs.</summary>
    public static bool IsOpenTo(Room room, Player player) =>
        (Check(room, player, secret: "") ?? EntryFee.Check(player, room.Record.mode)) == null;

    /// <summary>
    /// A level equal to the limit is enough. A room without a password accepts any secret, so one
    /// that was sent needlessly does no harm.
    /// </summary>
    private static Refusal? Check(Room room, Player player, string secret) =>
        !room.HasPlace ? Full
        : player.AtEdge.@public!.level < room.Record.levelLimit ? LowLevel
        : room.Record.secret != "" && secret != room.Record.secret ? WrongSecret
        : null;

    /// <summary>Only its maker opens a map for building, and for playing until it is published. Map 0 is the player's own lot.</summary>
    private static Refusal? CheckMap(Session session, Mode mode, long mapID, bool playMode)
    {
        var maps = session.Server.Maps;
        if (mode.ID != RoomMode.CUSTOM || mapID == 0)
            return null;
        // A map the player may not play ends here, before ownership is looked at.
        if (maps.FindPlayable(session.Player, mapID) is not { } map)
            return NoSuchMap;
        var isOwn = maps.FindOwn(session.Player, mapID) != null;
        if (!playMode)
            return isOwn ? null : MapMaking.NotYours;
        if (MapMaking.IsFinished(session.Server, map))
            return null;
        return isOwn ? MapMaking.Unfinished : MapMaking.Rebuilt; // without its goal nobody could win there
    }

    /// <summary>
    /// Expects a trimmed name, so one of spaces alone counts as empty. 30 characters pass, 31 are
    /// refused.
    /// </summary>
    private static Refusal? CheckName(string name) =>
        name == "" ? NoName
        : name.Length > LongestName ? NameTooLong
        : null;
}
