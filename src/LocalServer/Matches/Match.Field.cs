using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

// Who and what stands in the field.
internal sealed partial class Match
{
    /// <summary>In blocks, below the lowest ground.</summary>
    private const float DepthOfRescue = 7;

    /// <summary>What a client adds to its player's speed in each frame, and for how long, so that the player slides for a block.</summary>
    private const float SpeedOfPush = 1.94f,
        SecondsOfPush = 0.05f;

    private const float LiftSeconds = 0.5f;

    /// <summary>Comes with the move in which a bot strikes: an arm that comes forward.</summary>
    public const int StrikeCommand = 3;

    private const int LeapCommand = 2;

    /// <summary>In seconds, on level ground.</summary>
    private const float LongestLeap = 1;

    /// <summary>Blocks a second, up or down. Whoever is slower stands on something.</summary>
    public const float SpeedInAir = 1;

    /// <summary>The state of a unit that strikes, and how much a step says about where its player looks.</summary>
    private const int StrikingState = 4;
    private const float ViewPartPerStep = 0.1f;

    public static readonly Text KnockedOut = new("Server_Match_KnockedOut");

    private Ground _ground;
    private readonly List<Fighter> _fighters = [];
    private readonly Dictionary<long, Bot> _bots = [];
    private readonly StuckRescue _stuckRescue;
    private long _nextUnit = 1;

    public WalkPlan Plan => _ground.Plan;

    /// <summary>Items of which a winner gets one.</summary>
    public IReadOnlyList<int> Prizes => _ground.Prizes;

    /// <summary>The fog and light of the field.</summary>
    public TField Field { get; }

    /// <summary>The field's objects, drops and variables.</summary>
    public Things Things { get; }

    /// <summary>What players read and hear.</summary>
    public MatchTalk Talk { get; }

    /// <summary>Where fighters are put.</summary>
    public FreePlaces Places { get; }

    /// <summary>All who can be hit: players, the bots, and monsters.</summary>
    public List<Fighter> Fighters => _fighters;

    public IEnumerable<Fighter> People => _fighters.Where(fighter => fighter.IsPerson);

    /// <summary>A player, not a bot, still stands among the humans.</summary>
    public bool HasRunningPlayer => PlayersIn(Rules.Humans).Any();

    /// <summary>Those of a team who still stand.</summary>
    public IEnumerable<Fighter> Living(int team) => _fighters.Where(fighter => !fighter.Unit.dead && fighter.Unit.teamTag == team);

    /// <summary>Those of a team who still stand, without the bots.</summary>
    public IEnumerable<Fighter> PlayersIn(int team) => Living(team).Where(static fighter => fighter.IsPlayer);

    /// <summary>The direction in which a player sees what comes.</summary>
    public Vector3 ViewOf(Fighter player) => Rules.Settings.View ?? player.View;

    /// <summary>Lets a player in, or in again.</summary>
    public void Welcome(Player player)
    {
        var isNew = Find(player) == null;
        var me = Find(player) ?? Add(Record.players.Find(each => each.id == player.ID)!, player);
        if (Rules.Settings.IsPublic && Record.secret == "")
            _fill(Rules.Crowd);
        me.IsCarried = true;
        me.NoteView(1); // a new field turns the player's view to where the unit looks
        var welcome = new WelcomeField
        {
            field = Field,
            me = me.Unit,
            mapData = _ground.MapData,
        };
        foreach (var fighter in _fighters)
            if (fighter != me)
                welcome.units.Add(fighter.Unit);
        welcome.units.AddRange(Scenery.For(player));
        Things.Describe(welcome);
        player.Edge?.Send(welcome);
        player.Edge?.Send(new RoomPlayerUpdated { player = me.RoomRecord }); // what the player can do here
        if (RoomMode.isPVEMode(Record.mode))
        {
            player.Edge?.Send(new FadeInOut { duration = LiftSeconds }); // a PvE field comes behind a black screen
            player.Edge?.Send(new StartStage { stage = 1 }); // and shows stage 0
        }
        if (!isNew)
            Remind(me, player);
        if (!IsIdle)
            _room.TellChange(player);
        if (isNew && IsOn)
            Instruct(me);
        if (isNew && Rules.Settings.Greeting is { } greeting)
            Talk.ShowBriefing(greeting, "Prefabs/Tiles/Signpost", me);
        if (IsIdle && Rules.Settings.StartsByItself)
            Advance(); // at once, or the player would see the waiting room for a moment, with a button to start
    }

    /// <summary>Tells a player who comes late what the others were told when they got the field.</summary>
    private void Instruct(Fighter me)
    {
        if (SkillOffers.Occupies(me))
            SkillOffers.Remind(me);
        else if (!Talk.ShowBriefingAgain(me)) // the side that the player is on may have rules of its own
            Explain(me);
        Rules.Remind(me);
    }

    /// <summary>Tells a player who got the field again, as after a lost connection, what the field does not say.</summary>
    private void Remind(Fighter me, Player player)
    {
        SkillOffers.Remind(me);
        if (!IsIdle)
            Rules.Remind(me);
        if (IsPlaying && me.Unit.dead && Rules.Settings.SellsRevivals)
            Combat.OfferRevival(me);
        if (Record.state >= RoomState.WILL_ENDED)
            MatchResult.TellExperience(me, player);
        if (IsIdle && _readers.Contains(player.ID))
            HandleReady(player); // the result has gone with the connection
        Talk.ShowBriefingAgain(me);
    }

    /// <summary>The player's client has built the field.</summary>
    public void HandleFieldReady(Fighter me) => _music.Remind(me);

    public Fighter Add(TPlayer player, Player? owner)
    {
        var fighter = Add(
            player,
            owner,
            new TUnit
            {
                playerID = player.id,
                name = player.@public?.name ?? "",
                nameColor = player.@public?.nameColor ?? 0,
                dataNametagID = player.@public?.nametag?.dataID ?? ItemIDs.DEFAULT_NAMETAG,
                dataChatBalloonID = ItemIDs.DEFAULT_CHAT_BALLOON,
                level = player.@public?.level ?? 1,
                clothes = Armoury.Arm(player.clothes, player.id),
            },
            Places.PickStart(isForPlayer: owner != null)
        );
        owner?.Edge?.Server.Log($"{owner.Name} plays {Rules.GetType().Name}.");
        Rules.MakeHuman(fighter);
        if (IsOn || !Rules.Settings.IsGame)
        {
            Teams.Join(fighter);
            Rules.HandleJoined(fighter);
        }
        if (Rules.Settings.IsRace && Record.state == RoomState.FINAL_READY)
            fighter.Freeze();
        Tell(new RoomPlayerUpdated { player = player }, except: fighter); // the rules have equipped whom the others know by name
        Tell(new UnitJoined { unit = fighter.Unit }, except: fighter); // clients draw their list of players anew with the unit
        return fighter;
    }

    /// <summary>Throws somebody back, also over an edge.</summary>
    /// <param name="way">How far, and in which direction, in blocks.</param>
    public void Push(Fighter target, Vector3 way)
    {
        _bots.GetValueOrDefault(target.Unit.id)?.Throw(way);
        var speed = SpeedOfPush / MathF.Sqrt(way.Length());
        target.Edge?.Send(
            new UnitKnockbacked3D
            {
                unitID = target.Unit.id,
                velX = way.X * speed,
                velZ = way.Z * speed,
                duration = SecondsOfPush,
            }
        );
    }

    /// <summary>Adds a monster: a fighter who is not in the room's player list.</summary>
    public Fighter AddMonster(int dataID, Vector3 position, int hp, int speed)
    {
        var unit = new TUnit
        {
            type = UnitType.ENEMY,
            dataID = dataID,
            teamTag = Rules.Zombies,
            hp = hp,
            maxHP = hp,
            moveSpeed = speed,
        };
        var monster = Add(new TPlayer(), owner: null, unit, position);
        Tell(new UnitJoined { unit = unit });
        return monster;
    }

    public void Remove(long playerID)
    {
        if (_fighters.Find(fighter => fighter.IsPerson && fighter.RoomRecord.id == playerID) is not { } gone)
            return;
        Remove(gone);
        if (_readers.Contains(playerID))
            StopWaitingFor(playerID);
        if (gone.IsPlayer && IsPlaying && Rules.Settings.HasEqualSides)
            _fill(Rules.Crowd);
    }

    public Fighter? Find(Player player) => _fighters.Find(fighter => fighter.Owner == player);

    /// <summary>The nearest of those who can be noticed from there.</summary>
    public static Fighter? Nearest(IEnumerable<Fighter> fighters, Vector3 position)
    {
        Fighter? nearest = null;
        var least = float.PositiveInfinity;
        foreach (var fighter in fighters)
        {
            var distance = Vector3.Distance(fighter.Position, position);
            if (distance < least && distance < fighter.SeenFrom)
                (nearest, least) = (fighter, distance);
        }
        return nearest;
    }

    public void Move(Fighter fighter, UnitMove move)
    {
        if (!float.IsFinite(move.posX + move.posY + move.posZ + move.velX + move.velY + move.velZ + move.dirX + move.dirZ))
            return;
        fighter.IsCarried &= !move.fixPosition;
        if (fighter.IsCarried)
            return;
        fighter.PutAt(new Vector3(move.posX, move.posY, move.posZ), new Vector3(move.dirX, 0, move.dirZ));
        var velocity = new Vector3(move.velX, move.velY, move.velZ);
        if (move.command == LeapCommand)
            fighter.LeaptAt = Now;
        else if (MathF.Abs(velocity.Y) < SpeedInAir && (fighter.Velocity.Y < -SpeedInAir || Now > fighter.LeaptAt + LongestLeap))
            fighter.LeaptAt = null; // at the top of a leap one is slow, too, but has not fallen yet
        fighter.Velocity = velocity;
        if ((move.state & StrikingState) != 0)
            fighter.NoteView(1);
        else if (fighter.Velocity.LengthSquared() > 1)
            fighter.NoteView(ViewPartPerStep);
        move.unitID = fighter.Unit.id;
        Tell(move, except: fighter);
    }

    /// <summary>Takes another of the player's own weapons, as long as nobody fights.</summary>
    public void ChangeWeapon(Fighter fighter, long itemID)
    {
        if (Record.state != RoomState.IDLE || fighter.Owner!.FindOwned(itemID) is not { } weapon || Weapon.Find(weapon.dataID) == null)
            return;
        fighter.Owner.AtEdge.clothes?.weapon = weapon; // the next room asks there
        fighter.Take(weapon);
        Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
        Update(fighter);
    }

    public long NextUnitID() => _nextUnit++;

    public Bot BotOf(Fighter fighter) => _bots[fighter.Unit.id];

    /// <summary>Somebody has touched something, or come into a zone.</summary>
    public void Touch(Fighter fighter, ObjectTouched touched)
    {
        if (touched is { cancel: false, exit: false })
            (Rules as IWorkRules)?.HandleTouched(fighter, touched);
        Things.Touch(fighter, touched);
    }

    /// <summary>A unit that does not show its player's name, like somebody who hides, keeps what it shows.</summary>
    public void Rename(long playerID, string before, string name)
    {
        if (
            _fighters.Find(fighter => fighter.Unit.playerID == playerID) is not { } fighter
            || before == name
            || fighter.Unit.name != before
        )
            return;
        fighter.Unit.name = name;
        Update(fighter);
    }

    /// <param name="isCarried">The server has put the unit where it is now.</param>
    public void Update(Fighter fighter, bool isCarried = false)
    {
        fighter.IsCarried |= isCarried && fighter.IsPlayer;
        Tell(new UnitUpdated { unit = fighter.Unit, fixPosition = isCarried });
    }

    public void Tell(Message message, Fighter? except = null)
    {
        foreach (var fighter in _fighters)
            if (fighter == except)
                continue;
            else if (IsWorkshop)
                fighter.Edge?.Confirm(message); // what is built is kept
            else
                fighter.Edge?.Send(message);
    }

    private Fighter Add(TPlayer player, Player? owner, TUnit unit, Vector3 position)
    {
        unit.id = NextUnitID();
        unit.rescueDelay = Fighter.Untouchable;
        var fighter = new Fighter(unit, player, owner)
        {
            Traits = Trait.EquippedIn(owner?.BagAtEdge ?? [], Record.mode),
            NeedsMagazines = Rules.Settings.HasWeapons,
        };
        fighter.PutAt(position, Rules.FacingAt(position));
        _fighters.Add(fighter);
        if (owner == null)
            _bots.Add(unit.id, new Bot(fighter, this));
        return fighter;
    }

    public void Remove(Fighter gone)
    {
        _fighters.Remove(gone);
        _bots.Remove(gone.Unit.id);
        Tell(new UnitLeft { unitID = gone.Unit.id });
    }

    private void StepField(float seconds)
    {
        Targets.Step();
        foreach (var bot in _bots.Values)
            bot.Step(seconds);
        foreach (var fighter in _fighters.ToArray())
            if (fighter.Unit.dead && Now >= fighter.RisesAt)
            {
                if (fighter.IsPerson)
                    Combat.Rise(fighter);
                else
                    Remove(fighter);
            }
            else if (fighter.Position.Y < Plan.Bottom - DepthOfRescue && !fighter.IsCarried)
            {
                Rules.Rescue(fighter);
                Update(fighter, isCarried: true);
            }
        Scenery.Step();
        Things.Step();
        _stuckRescue.Step();
    }

    /// <summary>Takes away all props and monsters. Only people stay for the next match.</summary>
    public void ClearField()
    {
        Scenery.Clear();
        foreach (var monster in _fighters.Where(fighter => !fighter.IsPerson).ToArray())
            Remove(monster);
    }
}
