/*
 * Drives one player through matches by messages alone. The constructor signs the player in and
 * puts one listener on both connections, and from then on Take and Follow keep the room's record
 * and the table of units up to date with what arrives. Time passes in Step, through which
 * PlayUntil, PlayFor and PlayToTheEnd go, so nothing changes between two calls unless one of them
 * runs. Open or Join has to come before Me, Game and the moves, which need the player's unit.
 */
using System.Numerics;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A player without a scene, who has opened and started a match, knows what the server told, and moves in jumps.</summary>
internal sealed class Contestant
{
    public const float Frame = 0.05f;

    /// <summary>
    /// Counts over the contestant's whole life, as Seconds is not set back between matches: after a
    /// first match of 400 seconds, 260 are left for the next.
    /// </summary>
    private const float Longest = 660;

    private readonly TestPlayer _player;
    private readonly Dictionary<long, TUnit> _units = [];
    /// <summary>
    /// Zero until a WelcomeField names the player's unit; Open sets it back to zero to wait for the
    /// next one.
    /// </summary>
    private long _unitID;
    private ShowSelectSkill? _offer;

    public Contestant(TestWorld world, int mode, long map = 0, string language = "English")
        : this(world, language)
    {
        Open(mode, map);
    }

    /// <summary>Is in no room yet.</summary>
    public Contestant(TestWorld world, string language = "English")
    {
        _player = world.Join();
        Account = _player.SignIn(language: language);
        _player.Ask<Signup.Result>(_player.World, new Signup { name = $"Otter {Account.player!.id % 1000}" });
        _player.EnterEdge(Account);
        // A message comes either wrapped in a packet or bare; anything else turns into null, which
        // Take passes over.
        var ears = new Listener(e => Take(e.args[0] is Packet packet ? packet.Open() : e.args[0] as Message));
        _player.World.AddListener(ears);
        _player.Edge.AddListener(ears);
        _player.Edge.unitMoveListener += Follow;
    }

    public LoginResult Account { get; }
    public TRoom Record { get; private set; } = new();
    public List<Message> Heard { get; } = [];
    public float Seconds { get; private set; }
    /// <summary>
    /// Throws until the welcome has put the unit into the table.
    /// </summary>
    public TUnit Me => _units[_unitID];
    public TPlayerGame Game => Record.players.Find(player => player.id == Me.playerID)!.game!;
    public IEnumerable<TUnit> Units => _units.Values;
    public IEnumerable<TUnit> Monsters => Units.Where(static unit => unit is { type: UnitType.ENEMY, dead: false });

    public static Vector3 PositionOf(TUnit unit) => new(unit.posX, unit.posY, unit.posZ);

    /// <summary>Goes on in a match of another mode.</summary>
    /// <param name="map">One that a player has built.</param>
    /// <param name="state">In which the match is left to the player.</param>
    /// <param name="builds">To try the map out from inside it.</param>
    public void Open(int mode, long map = 0, int state = Room.State.PLAYING, bool builds = false)
    {
        _unitID = 0;
        Send(
            new CreateRoom
            {
                name = "Melons at eight",
                mode = mode,
                customMapID = map,
                playMode = !builds,
            }
        );
        PlayUntil(() => _unitID != 0);
        Send(new StartGame());
        // The mode is checked too, because until an update arrives Record is that of the match
        // before, which may be in the same state.
        PlayUntil(() => Record.mode == mode && Record.state == state);
    }

    /// <summary>Follows a friend, whose steps move both.</summary>
    public void Join(Contestant friend)
    {
        Send(new JoinRoom { id = friend.Record.id });
        // Steps the friend's host but waits for this player's unit. The id is not set to zero
        // here, so the wait only works for a player who has had no unit yet.
        friend.PlayUntil(() => _unitID != 0);
    }

    public T Ask<T>(Message request)
        where T : Message, new() => _player.Ask<T>(_player.World, request);

    /// <summary>As the player reads it who comes back to the lobby.</summary>
    public long ScoreOn(TestWorld world, int board)
    {
        var back = world.Join();
        back.SignIn(Account.snsID);
        return back.Ask<GetRankings.Result>(back.World, new GetRankings { type = board }).myRanking!.score;
    }

    public void Send(Message message)
    {
        using (_player.Host.Host.Enter())
            _player.Edge.SendPacket(message);
    }

    /// <param name="speed">At which others see the player pass there.</param>
    public void GoTo(Vector3 position, float speed = 0)
    {
        (Me.posX, Me.posY, Me.posZ) = (position.X, position.Y, position.Z);
        // Me has the new place already, so whoever reads it next need not wait for a step.
        Send(
            new UnitMove
            {
                posX = position.X,
                posY = position.Y,
                posZ = position.Z,
                velX = speed,
                fixPosition = true,
            }
        );
    }

    public void Throw(TUnit target) => Send(new UnitAttacked { targetID = target.id, dataSkillID = SkillIDs.THROW_STONE });

    /// <summary>The first that is offered, where there is a choice, or this one.</summary>
    public void ChooseSkill(int skill = 0)
    {
        if (_offer != null)
            Send(new SelectSkill { hashID = _offer.hashID, dataID = skill == 0 ? _offer.dataIDs[0] : skill });
    }

    public void PlayFor(float seconds)
    {
        // Only whole frames pass: 0.12 seconds from zero take three of them and end at 0.15.
        var end = Seconds + seconds;
        PlayUntil(() => Seconds >= end);
    }

    /// <param name="act">Runs twice a second.</param>
    public void PlayToTheEnd(Action? act = null)
    {
        while (Record.state == Room.State.PLAYING)
        {
            act?.Invoke();
            PlayFor(0.5f);
        }
    }

    public void PlayUntil(Func<bool> isReached)
    {
        while (!isReached())
        {
            Assert.True(Seconds < Longest, $"Mode {Record.mode} is still in state {Record.state}: {Record.scoreText}");
            Step(Frame);
        }
    }

    /// <summary>For what frames of the usual length would miss.</summary>
    public void Step(float seconds)
    {
        _player.Host.StepFrame(seconds);
        Seconds += seconds;
        _player.Packets.Clear();
    }

    private void Follow(UnitMove move)
    {
        // Moves of units that are not in the table are dropped, and everything but place and
        // direction waits for a UnitUpdated.
        if (_units.TryGetValue(move.unitID, out var unit))
            (unit.posX, unit.posY, unit.posZ, unit.dirX, unit.dirZ) = (move.posX, move.posY, move.posZ, move.dirX, move.dirZ);
    }

    private void Take(Message? message)
    {
        switch (message)
        {
            case WelcomeField welcome:
                _unitID = welcome.me!.id;
                // The player's own unit is appended so that Me finds it even if the list lacks it;
                // if it is listed, the same key is just written twice.
                foreach (var unit in welcome.units.Append(welcome.me))
                    _units[unit.id] = unit;
                break;
            case RoomUpdated update:
                Record = update.room!;
                break;
            case UnitJoined joined:
                _units[joined.unit!.id] = joined.unit;
                break;
            case UnitUpdated update:
                // Puts another object into the table, so a TUnit kept from before no longer
                // changes and has to be looked up again.
                _units[update.unit!.id] = update.unit;
                break;
            case UnitLeft left:
                _units.Remove(left.unitID);
                break;
            case not null:
                // Other messages leave the last offer as it is, and so does a choice, so
                // ChooseSkill answers the latest offer heard.
                _offer = message as ShowSelectSkill ?? _offer;
                Heard.Add(message);
                break;
        }
    }
}
