using network;

namespace Hubbub.LocalServer.Rooms;

/// <summary>All rooms that are open. Nobody is in two of them, and one that everybody left is closed.</summary>
internal sealed class RoomHall(BotRoster bots)
{
    /// <summary>Smaller numbers are no rooms: with them clients ask for any room of a mode.</summary>
    public const long FirstID = 100_000;

    private readonly List<Room> _rooms = [];

    /// <summary>How many rooms each mode has had.</summary>
    private readonly Dictionary<int, int> _opened = [];

    private long _nextID = FirstID;

    public IReadOnlyList<Room> Rooms => _rooms;
    public BotRoster BotRoster => bots;

    public Room? Find(long id) => _rooms.Find(room => room.Record.id == id);

    public Room? FindOf(Player player) => _rooms.Find(room => room.Has(player));

    /// <summary>Also in a player-made game. Clients ask their players nothing there; a town is a place to meet.</summary>
    public bool IsInMatch(Player player) => player.World?.Game != null || FindOf(player) is { Record.mode: not RoomMode.TOWN };

    /// <summary>The fullest open room of that mode in which there is a place for the player.</summary>
    public Room? FindFor(Player player, int mode, long customMapID = 0) =>
        _rooms
            .Where(room =>
                room.Record.mode == mode
                && room.Record.customMapID == customMapID
                && room.Record.playMode
                && room.Record.secret == ""
                && room.HasPlace
            )
            .Where(room => player.AtEdge.@public!.level >= room.Record.levelLimit)
            .MaxBy(room => room.Record.players.Count);

    /// <summary>Where somebody is invited to, as long as who did so is there and another one may come.</summary>
    public Room? FindFor(GotInvite invitation) =>
        Find(invitation.roomID) is { HasPlace: true } room && room.Record.players.Exists(player => player.id == invitation.senderID)
            ? room
            : null;

    public Room Open(Mode mode, string name, string secret = "", int levelLimit = 1)
    {
        var id = _nextID++;
        var turn = _opened.GetValueOrDefault(mode.ID);
        _opened[mode.ID] = turn + 1;
        var room = new Room(
            new TRoom
            {
                id = id,
                name = name,
                secret = secret,
                levelLimit = levelLimit,
                mode = mode.ID,
                overrideMode = mode.ShownAs,
                customMapMode = mode.ShownAs == mode.ID ? 0 : mode.ID,
                maxPlayers = mode.MaxPlayers,
                mapID = mode.Maps[turn % mode.Maps.Count],
                playMode = true,
            }
        );
        _rooms.Add(room);
        return room;
    }

    /// <summary>Brings bots into a room until there are so many in it.</summary>
    public void Fill(Room room, int size)
    {
        while (room.Record.players.Count < Math.Min(size, room.Record.maxPlayers))
            AddBot(room);
    }

    public void AddBot(Room room) => room.Enter(BotRoster.Make(room.Record.players, room.Record.levelLimit));

    public void Close(Room room) => _rooms.Remove(room);

    public void Enter(Room room, Player player)
    {
        if (room.Has(player))
            return;
        Leave(player);
        room.Enter(player);
    }

    public void Leave(Player player) => FindOf(player)?.Leave(player.ID);

    /// <summary>
    /// A player has another name, clan or title. Clients sign in anew only in the lobby, so the others in a room hear of it from here.
    /// </summary>
    public void HandleRenamed(Player player)
    {
        player.ShowToEdgeAgain();
        _rooms.Find(room => room.Record.players.Exists(guest => guest.id == player.ID))?.Rename(player);
    }

    public void Step(double now)
    {
        foreach (var room in _rooms)
        {
            room.ForgetLost(now);
            room.Step(now);
            room.TellOfInvitations(invitation => FindFor(invitation) != null);
        }
        _rooms.RemoveAll(static room => room.IsOver);
    }
}
