using System.Globalization;
using network;

namespace Hubbub.LocalServer.Games;

/// <summary>
/// A player-made game that is going on. Each player who comes gets its scripts, and its field if it has one. What the scripts tell goes to
/// all who play; what lies in the field comes back when everything was picked up.
/// </summary>
public sealed class Game
{
    private const int FullSpeed = 1000;
    private const double SecondsBetweenRounds = 8; // there is a time to read

    /// <summary>Beside the start, so that nobody who comes stands inside somebody else.</summary>
    private static readonly float[] StartingPlaces = [0, 1.5f, -1.5f, 3, -3];

    private readonly GameSource _source;
    private readonly byte _projectKey;
    private readonly List<Visitor> _visitors = [];
    private readonly Dictionary<long, TDropItem> _drops = [];

    /// <summary>How many of each kind players have picked up, also those who may come back.</summary>
    private readonly Dictionary<long, Dictionary<int, int>> _bags = [];
    private long _nextID = 1;
    private double _scatterAt,
        _scatteredAt,
        _now;

    internal Game(GameSource source, byte projectKey)
    {
        _source = source;
        _projectKey = projectKey;
    }

    /// <summary>The port on which its players sign in; set by the listener there.</summary>
    public int Port { get; set; }

    internal GameSource Source => _source;

    internal void Welcome(Player player)
    {
        Leave(player);
        var words = _source.In(player.Language);
        var me = new TPlayer
        {
            id = player.ID,
            @public = player.Public,
            clothes = player.Data.clothes,
            game = new TPlayerGame(),
        };
        var joined = new JoinRoom.Result
        {
            gameName = words.Name,
            gameDesc = words.Desc,
            me = me,
            room = new TRoom
            {
                id = 1,
                name = words.Name,
                mode = RoomMode.WORLD,
                playMode = true,
            },
        };
        joined.room.players.AddRange([.. _visitors.Select(visitor => visitor.Record), me]);
        joined.runScripts.AddRange(_source.Scripts(_projectKey));
        player.World?.Send(joined);

        Tell(new PlayerJoined { player = me }); // before the unit, whose clan is read there

        var visitor = new Visitor(
            player,
            me,
            new TUnit
            {
                id = _nextID++,
                playerID = player.ID,
                name = player.Name,
                imageID = player.ID.ToString(CultureInfo.InvariantCulture), // a unit without one shows no name
                dataID = player.Public.avatar?.dataID ?? ItemIDs.AVATAR_1,
                clothes = player.Data.clothes,
                posX = FindStart(),
                posY = _source.Start.Y,
                posZ = _source.Start.Z,
                dirZ = 1,
                moveSpeed = FullSpeed,
            }
        );
        if (_source.MapData is { } map)
        {
            var field = new WelcomeField
            {
                field = new TField { id = 1 },
                me = visitor.Unit,
                mapData = map,
            };
            field.units.AddRange(_visitors.Select(other => other.Unit));
            field.dropItems.AddRange(_drops.Values);
            player.World?.Send(field); // after the scripts, on the same connection: they hear of the map
            Tell(new UnitJoined { unit = visitor.Unit });
        }
        _visitors.Add(visitor);
        foreach (var (item, count) in _bags.GetValueOrDefault(player.ID, []))
            TellOfBag(player, item, count);
        if (_drops.Count > 0)
            player.World?.Send(Scattered());
    }

    internal void Leave(Player player)
    {
        if (_visitors.Find(visitor => visitor.Player == player) is not { } gone)
            return;
        _visitors.Remove(gone);
        Tell(new UnitLeft { unitID = gone.Unit.id });
        Tell(new PlayerLeft { playerID = gone.Player.ID });
    }

    internal void Step(double now)
    {
        foreach (var gone in _visitors.FindAll(visitor => visitor.Player.World?.Game != this))
            Leave(gone.Player);
        _now = now;
        if (_visitors.Count == 0) // the next players begin anew
        {
            _drops.Clear();
            _bags.Clear();
        }
        if (_drops.Count > 0 || _visitors.Count == 0 || _source.Drops.Count == 0)
            return;
        if (_scatterAt == 0)
            _scatterAt = now + SecondsBetweenRounds;
        if (now < _scatterAt)
            return;
        (_scatterAt, _scatteredAt) = (0, now);
        foreach (var (item, position) in _source.Drops)
        {
            var drop = new TDropItem
            {
                id = _nextID++,
                item = new TItem { dataID = item, count = 1 },
                posX = position.X,
                posY = position.Y,
                posZ = position.Z,
            };
            _drops.Add(drop.id, drop);
            Tell(new DropItemAdded { dropItem = drop });
        }
        Relay(Scattered());
    }

    internal void Move(Player player, UnitMove move)
    {
        if (
            Find(player) is not { } me
            || !double.IsFinite(move.timestamp + move.posX + move.posY + move.posZ + move.velX + move.velY + move.velZ)
        )
            return;
        me.Move(move);
        Tell(move, except: me);
    }

    internal void Say(Player player, string text)
    {
        if (Find(player) is not { } me)
            return;
        Tell(
            new Say
            {
                playerID = player.ID,
                unitID = me.Unit.id,
                name = player.Name,
                text = text,
            }
        );
        Relay(Event("said", Text.WithoutMarks(player.Name), Text.WithoutMarks(text))); // without a field nobody has a bubble
    }

    internal void PickUp(Player player, long id)
    {
        if (Find(player) is not { } me || !_drops.Remove(id, out var drop))
            return;
        Tell(new DropItemRemoved { dropItemID = id });
        if (!_bags.TryGetValue(player.ID, out var bag))
            _bags[player.ID] = bag = [];
        var item = drop.item!.dataID;
        TellOfBag(player, item, bag[item] = bag.GetValueOrDefault(item) + 1);
        Relay(Event("picked", (double)me.Unit.id, player.Name, (double)_drops.Count));
    }

    /// <summary>Scripts hear it on the other connection than they speak on.</summary>
    internal void Relay(FireGameEvent fired)
    {
        foreach (var visitor in _visitors)
            visitor.Player.World?.Send(fired);
    }

    /// <summary>How many lie about, and for how many seconds they have. Who comes later hears it, too.</summary>
    private FireGameEvent Scattered() => Event("scattered", (double)_drops.Count, _now - _scatteredAt);

    private static FireGameEvent Event(string topic, params object?[] arguments) =>
        new() { topic = topic, args = ObjectArray.Write(arguments) };

    private float FindStart()
    {
        var start = _source.Start;
        var free = StartingPlaces.FirstOrDefault(aside =>
            !_visitors.Exists(other => Math.Abs(other.Unit.posX - start.X - aside) < 1 && Math.Abs(other.Unit.posZ - start.Z) < 1)
        );
        return start.X + free;
    }

    private static void TellOfBag(Player player, int item, int count) =>
        player.World?.Send(
            new CashItemUpdated
            {
                titem = new TItem
                {
                    id = item,
                    dataID = item,
                    count = count,
                },
            }
        );

    private Visitor? Find(Player player) => _visitors.Find(visitor => visitor.Player == player);

    private void Tell(Message message, Visitor? except = null)
    {
        foreach (var visitor in _visitors)
            if (visitor != except)
                visitor.Player.Edge?.Send(message);
    }

    private sealed record Visitor(Player Player, TPlayer Record, TUnit Unit)
    {
        public void Move(UnitMove move)
        {
            (Unit.posX, Unit.posY, Unit.posZ) = (move.posX, move.posY, move.posZ);
            move.unitID = Unit.id;
        }
    }
}
