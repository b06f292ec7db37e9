using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// The others who play on this server, so that nobody is alone: they open rooms, come in one by one, and are gone when their match begins.
/// A room with a real player in it waits for that player.
/// </summary>
internal sealed class RoomBots(RoomHall hall)
{
    private const int TownRooms = 3;

    /// <summary>The average time from one change in the rooms to the next.</summary>
    private const double SecondsBetweenEvents = 1.2;

    private static readonly int[] Modes =
    [
        RoomMode.ZOMBIE_INFECTION,
        RoomMode.ZOMBIE_INFECTION,
        RoomMode.ZOMBIE_INFECTION,
        RoomMode.HIDEANDSEEK,
        RoomMode.HIDEANDSEEK,
        RoomMode.ESCAPE_EASY,
        RoomMode.ESCAPE,
        RoomMode.JUMP,
        RoomMode.SQUIDGAME,
        RoomMode.NEW_ESCAPE,
        RoomMode.TEMPLE,
        RoomMode.NO_RULE,
        RoomMode.STORY1,
    ];
    private static readonly string[] Secrets = ["", "", "", "", "pigeon"];
    private static readonly int[] LevelLimits = [1, 1, 1, 1, 5];

    private double _next;

    /// <param name="size">How many rooms there should be, beside the towns.</param>
    public void Step(double now, int size)
    {
        if (size == 0 || now < _next)
            return;
        if (_next == 0)
            Settle(size);
        _next = now + SecondsBetweenEvents * (0.5 + ServerRandom.Current.NextDouble());

        var rooms = OwnRooms();
        if (ServerRandom.Current.Next(2) == 0 && hall.Rooms.FirstOrDefault(IsWaitingForPlayers) is { } waiting)
            hall.AddBot(waiting);
        else if (rooms.Count < size + TownRooms)
            Open(ServerRandom.Pick(Modes));
        else
            Visit(ServerRandom.Pick(rooms));
    }

    /// <summary>Fills the room list at once, so that the first player does not find it empty.</summary>
    private void Settle(int size)
    {
        for (var i = 1; i <= TownRooms; i++)
            Open(RoomMode.TOWN, town: i);
        for (var i = 0; i < size; i++)
            Open(ServerRandom.Pick(Modes));
        foreach (var room in OwnRooms())
            hall.Fill(room, ServerRandom.Current.Next(1, MaxGuests(room)));
    }

    private void Open(int mode, int? town = null)
    {
        var isTown = town != null;
        var levelLimit = isTown ? 1 : ServerRandom.Pick(LevelLimits);
        var host = hall.BotRoster.Make([.. hall.Rooms.Where(static room => room.Town == null).SelectMany(HostOf)], levelLimit);
        var opened = hall.Open(Mode.Find(mode)!, host.@public!.name, isTown ? "" : ServerRandom.Pick(Secrets), levelLimit);
        (opened.Host, opened.Town) = (host.@public.name, town);
        opened.Enter(host);
        if (IsAlwaysLively(mode))
            hall.Fill(opened, MaxGuests(opened) - ServerRandom.Current.Next(3));
    }

    /// <summary>The bot who has opened a room. It is called after that bot, so nobody has two.</summary>
    private static IEnumerable<TPlayer> HostOf(Room room) => room.Record.players.Where(player => player.@public!.name == room.Host);

    /// <summary>Whether the list shows a crowd from the start, as players find one there when they come in.</summary>
    private static bool IsAlwaysLively(int mode) => mode is RoomMode.TOWN or RoomMode.NO_RULE;

    private static int MaxGuests(Room room) => Mode.Find(room.Record.mode)!.Crowd;

    private static void SendOneHome(Room room)
    {
        if (room.Record.players.Find(static player => BotRoster.IsBot(player.id)) is { } bot)
            room.Leave(bot.id);
    }

    private void Visit(Room room)
    {
        if (room.Match is { IsIdle: false })
            return; // a latecomer would tip the sides
        if (room.HasVisitors && room.Record.secret != "")
            return; // an invited bot does not pass the password on
        if (room.Record.players.Count < MaxGuests(room))
            hall.AddBot(room);
        else if (room.Record.mode == RoomMode.TOWN)
            SendOneHome(room);
        else if (!room.HasVisitors)
            hall.Close(room);
    }

    /// <summary>A player has opened the room to everybody, and would else sit there alone.</summary>
    private static bool IsWaitingForPlayers(Room room) =>
        room.HasVisitors
        && !BotRoster.IsBot(room.Record.masterPlayerID)
        && room.Record is { secret: "", playMode: true }
        && room.Match is { IsIdle: true, Rules.Settings: { IsGame: true, HasBots: true } }
        && room.Record.players.Count < MaxGuests(room);

    private List<Room> OwnRooms() =>
        [
            .. hall.Rooms.Where(room =>
                room.Record.mode != RoomMode.CLAN_HOME && room.Record.players.Exists(player => BotRoster.IsBot(player.id))
            ),
        ];
}
