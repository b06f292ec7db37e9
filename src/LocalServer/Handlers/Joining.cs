using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Finding, opening and joining rooms.</summary>
internal static class Joining
{
    /// <summary>The number for any room of a mode is the mode less this.</summary>
    private const int AnyRoom = 5000;

    private const int LongestName = 30;

    private static readonly Refusal NoSuchMode =
            new(-13, new("Nobody plays this here yet.", "아직 아무도 이 놀이를 안 해요.", "これはまだだれもあそんでいません。")),
        NoName = new(-13, new("A room needs a name.", "방 이름을 정해 주세요.", "部屋に名前をつけてください。")),
        NameTooLong = new(-21, Texts.NameTooLong),
        Gone =
            new(
                -6,
                new(
                    "This room has closed.\nTheir match has begun!",
                    "방이 닫혔어요.\n벌써 경기가 시작됐어요!",
                    "この部屋はしまりました。\n試合がはじまっています！"
                )
            ),
        Full =
            new(
                -51,
                new(
                    "This room is full.\nNot even a pigeon fits in.",
                    "방이 꽉 찼어요.\n비둘기도 못 들어가요.",
                    "満員です。\nハトも入れません。"
                )
            ),
        WrongSecret = new(-46, new("That is not the password.", "비밀번호가 달라요.", "パスワードがちがいます。")),
        LowLevel =
            new(-16, new("Your level is too low for this room.", "이 방에 들어가기엔 레벨이 낮아요.", "この部屋にはレベルが足りません。")),
        NotMaster = new(-50, new("Only the room's host can do that.", "방장만 할 수 있어요.", "部屋のホストだけができます。"));

    public static void AddTo(Router router)
    {
        router.On<GetRooms>(Place.Edge, List);
        router.On<CreateRoom>(Place.Edge, Create);
        router.On<JoinRoom>(Place.Edge, Join);
        router.On<JoinLastRoom>(Place.Edge, Return);
        router.On<EditRoom>(Place.Edge, Edit);
        router.On<LeaveRoom>(Place.Edge, (session, _) =>
        {
            session.Server.Hall.Leave(session.Player);
            session.Reply(new LeaveRoomResult());
        });
    }

    private static void List(Session session, GetRooms request)
    {
        var result = new GetRooms.Result();
        result.rooms.AddRange(
            session.Server.Hall.Rooms.Where(static room => room.Record.mode != Mode.ClanHome).Select(static room => room.ToStub())
        );
        session.Reply(result);
    }

    private static void Create(Session session, CreateRoom request)
    {
        var name = request.name.Trim();
        if (Mode.Find(request.mode) is not { } mode)
            Refuse(session, NoSuchMode);
        else if (CheckName(name) is { } refusal)
            Refuse(session, refusal);
        else
        {
            var room = session.Server.Hall.Open(mode, name, request.secret.Trim(), Math.Max(1, request.levelLimit));
            if (mode.ID == Mode.Custom)
                OpenPlot(session, room, request.customMapID, request.playMode);
            Enter(session, room);
        }
    }

    /// <summary>Without a map of his own a player builds on his lot.</summary>
    private static void OpenPlot(Session session, Room room, long mapID, bool playMode)
    {
        const int playground = 12;
        var map = room.CustomMap = session.Server.Maps.Find(mapID) ?? new TCustomMap { id = -session.Player.ID, mode = playground };
        (room.Record.customMapID, room.Record.customMapName, room.Record.customMapMode, room.Record.playMode) = (
            mapID,
            map.name,
            map.mode,
            playMode
        );
        if (playMode)
            (room.Record.overrideMode, map.playCount) = (map.mode, map.playCount + 1);
        room.Plot = session.Server.Plots.Open(map.id, () => CustomMapStore.Begin(map.id, room.Record.mapID));
    }

    internal static void Join(Session session, JoinRoom request)
    {
        var (hall, player) = (session.Server.Hall, session.Player);
        if (request.id < RoomHall.FirstID)
            JoinAny(session, request.id + AnyRoom, request.customMapID);
        else if (hall.Find(request.id) is not { } room)
            Refuse(session, Gone);
        else if (room.Record.mode == Mode.ClanHome && Clans.FindHome(session) != room)
            Refuse(session, Clans.NoClan);
        else if (!room.Has(player) && Check(room, player, request.secret.Trim()) is { } refusal)
            Refuse(session, refusal);
        else
            Enter(session, room);
    }

    private static void JoinAny(Session session, long mode, long mapID)
    {
        var (hall, player) = (session.Server.Hall, session.Player);
        if (mode == Mode.ClanHome)
        {
            if (Clans.FindHome(session) is { } home)
                Enter(session, home);
            else
                Refuse(session, Clans.NoClan);
        }
        else if (mode is < 0 or > int.MaxValue || Mode.Find((int)mode) is not { } known)
            Refuse(session, NoSuchMode);
        else if (hall.FindFor(player, known.ID, mapID) is { } room)
            Enter(session, room);
        else
        {
            var opened = hall.Open(known, player.Name);
            if (known.ID == Mode.Custom)
                OpenPlot(session, opened, mapID, playMode: true);
            Enter(session, opened);
        }
    }

    /// <summary>Into the room in which the connection was lost. A lobby may only ask in case; a match ends on hearing that it is gone.</summary>
    private static void Return(Session session, JoinLastRoom request)
    {
        if (session.Server.Hall.FindOf(session.Player) is { } room)
            Enter(session, room);
        else
            session.Reply(new JoinLastRoom.Result { status = Gone.Status });
    }

    private static void Edit(Session session, EditRoom request)
    {
        var name = request.name.Trim();
        var room = session.Server.Hall.FindOf(session.Player);
        var refusal = room?.Record.masterPlayerID != session.Player.ID ? NotMaster : CheckName(name);
        if (room != null && refusal == null)
        {
            (room.Record.name, room.Record.secret) = (name, request.secret.Trim());
            room.TellChange();
        }
        var message = refusal?.Reason.In(session.Player.Language) ?? "";
        session.Reply(new EditRoom.Result { status = refusal?.Status ?? 0, message = message });
    }

    private static void Enter(Session session, Room room)
    {
        session.Server.Hall.Enter(room, session.Player);
        session.Reply(new JoinRoom.Result { room = room.Record, me = room.Record.players.Find(player => player.id == session.Player.ID) });
        room.Match ??= new Match(room, session.Server.Now, () => session.Server.Hall.Fill(room, session.Server.Options.MatchSize));
        room.Match.Welcome(session.Player);
    }

    private static void Refuse(Session session, Refusal refusal) =>
        session.Reply(new JoinRoom.Result { status = refusal.Status, message = refusal.Reason.In(session.Player.Language) });

    private static Refusal? Check(Room room, Player player, string secret) =>
        !room.HasPlace ? Full
        : player.Public.level < room.Record.levelLimit ? LowLevel
        : room.Record.secret != "" && secret != room.Record.secret ? WrongSecret
        : null;

    private static Refusal? CheckName(string name) =>
        name == "" ? NoName
        : name.Length > LongestName ? NameTooLong
        : null;
}
