using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

// Who and what stands in the field.
internal sealed partial class Match
{
    private const double SecondsDown = 4,
        SecondsOfFlash = 2;

    /// <summary>Seconds in which nothing hurts a player who has just got up.</summary>
    private const float SecondsSafeAfterRise = 3;

    /// <summary>The rescue delay of a unit that nobody can help up or use; with 0 a touch would do so at once.</summary>
    private const float Untouchable = -1;

    // In blocks
    private const float DepthOfRescue = 7, // below the lowest ground
        RecoilOfBlow = 0.7f;

    /// <summary>What a client adds to its player's speed in each frame, and for how long, so that the player slides for a block.</summary>
    private const float SpeedOfPush = 1.94f,
        SecondsOfPush = 0.05f;

    private const float LiftSeconds = 0.5f;

    /// <summary>The part of a player's health that bots can take in a second, however many they are.</summary>
    private const float HealthPartPerSecond = 0.12f;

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
    private static readonly Text Dazed = new("Server_Match_Dazed");

    private Ground _ground;
    private readonly List<Fighter> _fighters = [];
    private readonly Dictionary<long, Bot> _bots = [];
    private readonly List<TUnit> _props = [];

    /// <summary>The names of figures that are called something else in each language.</summary>
    private readonly Dictionary<TUnit, Text> _names = [];
    private readonly List<(TUnit Unit, double Until)> _flashes = [];
    private readonly StuckRescue _stuckRescue;
    private long _nextUnit = 1;
    private double _fellAt = double.NegativeInfinity;

    public WalkPlan Plan => _ground.Plan;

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
        NameFor(player);
        welcome.units.AddRange(_props);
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
            OfferRevival(me);
        if (Record.state >= RoomState.WILL_ENDED)
            TellExperience(me, player);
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

    /// <summary>Puts up something that everybody sees and nobody can hurt.</summary>
    public TUnit Put(int dataID, Vector3 position, Vector3 direction = default) => Put(PropAt(dataID, position, direction));

    public TUnit Put(TUnit prop)
    {
        _props.Add(Enter(prop));
        Tell(new UnitJoined { unit = prop });
        return prop;
    }

    /// <summary>Puts up a figure with a name, which each player reads in the own language.</summary>
    public void Put(TUnit prop, Text name)
    {
        _props.Add(Enter(prop));
        _names[prop] = name;
        foreach (var fighter in _fighters)
            if (fighter.Owner is { } reader)
            {
                NameFor(reader);
                fighter.Edge?.Send(new UnitJoined { unit = prop });
            }
    }

    /// <summary>Puts up something that only that player sees, until the field is shown anew.</summary>
    public TUnit Show(Fighter reader, int dataID, Vector3 position, Vector3 direction)
    {
        var prop = Enter(PropAt(dataID, position, direction));
        reader.Edge?.Send(new UnitJoined { unit = prop });
        return prop;
    }

    private TUnit Enter(TUnit prop)
    {
        (prop.id, prop.type) = (_nextUnit++, UnitType.EVENT);
        prop.rescueDelay = Untouchable;
        return prop;
    }

    private static TUnit PropAt(int dataID, Vector3 position, Vector3 direction) =>
        new()
        {
            dataID = dataID,
            posX = position.X,
            posY = position.Y,
            posZ = position.Z,
            dirX = direction.X,
            dirZ = direction.Z,
            hp = 1,
            maxHP = 1,
        };

    /// <summary>Puts up something that is gone by itself, like a cloud of dust.</summary>
    public TUnit Flash(int dataID, Vector3 position, double seconds = SecondsOfFlash)
    {
        var unit = Put(dataID, position);
        _flashes.Add((unit, Now + seconds));
        return unit;
    }

    public void TakeAway(TUnit prop)
    {
        _names.Remove(prop);
        if (_props.Remove(prop))
            Tell(new UnitLeft { unitID = prop.id });
    }

    /// <summary>Writes the names in that player's language, for the next message: it is encoded as soon as it is sent.</summary>
    private void NameFor(Player reader)
    {
        foreach (var (prop, name) in _names)
            prop.name = name.In(reader.Language);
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

    /// <summary>A client says that its player has hit somebody, or stepped into a trap.</summary>
    public void Strike(Fighter sender, UnitAttacked hit)
    {
        var thing = _props.Find(prop => prop.id == hit.targetID);
        if (hit.dataSkillID != 0 && thing != null)
            (Rules as IActionRules)?.HandleStruck(sender, thing);
        var isVictim = hit.targetID == sender.Unit.id && hit.attackerID != 0;
        var attacker = isVictim ? _fighters.Find(fighter => fighter.Unit.id == hit.attackerID) : sender;
        if (!IsPlaying || sender.Unit.dead || attacker == null || Things.BuffSkills.IsDizzy(attacker))
            return;
        if (Now >= attacker.ReadyAt && (hit.targetID == attacker.Unit.id || thing != null))
            (Rules as IActionRules)?.HandleMissed(attacker, thing);
        if (_fighters.Find(fighter => fighter.Unit.id == hit.targetID) is not { Unit.dead: false } target)
            return;
        if (Things.Buffs.IsInvulnerable(target))
            return;
        if (target.IsFriendOf(attacker) || !isVictim && !Rules.CanReach(attacker, target, hit.dataSkillID))
            return;
        if (!attacker.IsPlayer && Now < target.SafeFromBotsUntil)
            return;
        if (Things.BuffSkills.Hit(attacker, target, hit) || !Counts(attacker, target) || Dodges(target))
            return;
        if (attacker.IsPlayer)
            attacker.Foe = target;
        var damage = Rules.DamageOf(attacker, target, hit.dataSkillID);
        Take(target, damage);
        Tell(
            new UnitAttacked
            {
                attackerID = attacker.Unit.id,
                targetID = target.Unit.id,
                dataSkillID = hit.dataSkillID,
                damage = damage,
                hp = target.Unit.hp,
                showHit = hit.showHit && Rules.Settings.ShowsHits,
            }
        );
        Achievements.Count(attacker.Owner, AchievementAction.HIT);
        attacker.Score.Hits++;
        attacker.Score.Damage += damage;
        target.Score.HitsTaken++;
        target.StruckBy = (attacker, Now);
        target.Recoil = attacker.WayTo(target.Position) * (RecoilOfBlow / target.Width);
        GiveTraitBuffs(attacker, target);
        ShowHearts(target, damage);
        Rules.HandleHit(attacker, target);
        Update(target);
        if (target is { IsPerson: true, Unit.dead: true })
            TellScore(); // with the news of it, or the last seconds would confuse
        else
            _isScoreOld = true;
    }

    private bool Counts(Fighter attacker, Fighter target) =>
        Rules.PaceOf(attacker) is var (pause, repeats)
        && Now >= attacker.ReadyAt
        && attacker.HitRateLimit.TryHit(target, Now, pause, repeats);

    public void Heal(Fighter fighter, int health)
    {
        if (fighter.Unit.hp >= fighter.Unit.maxHP)
            return;
        fighter.Unit.hp = Math.Min(fighter.Unit.maxHP, fighter.Unit.hp + health);
        HideHearts(fighter);
        Update(fighter);
    }

    /// <summary>Foes see above whoever was struck how many more such blows it takes: a heart for each of the last two.</summary>
    private void ShowHearts(Fighter target, int damage)
    {
        HideHearts(target);
        if (target is { IsPerson: true, Unit.hp: > 0 } && target.Unit.hp <= 2 * damage)
            Things.Buffs.Give(target, target.Unit.hp <= damage ? BuffRows.OneHeart : BuffRows.TwoHearts);
    }

    /// <summary>Takes the hearts away when they are out of date.</summary>
    public void HideHearts(Fighter target)
    {
        Things.Buffs.End(target, BuffRows.OneHeart);
        Things.Buffs.End(target, BuffRows.TwoHearts);
    }

    private void Take(Fighter target, int damage)
    {
        (target.Unit.hp, target.HurtAt) = (Math.Max(0, target.Unit.hp - damage), Now);
        if (target.IsPlayer)
            target.SafeFromBotsUntil = Now + (double)damage / target.Unit.maxHP / HealthPartPerSecond;
    }

    /// <summary>Damage that comes from no fighter.</summary>
    /// <param name="author">Who caused it, if anybody did.</param>
    public void Hurt(Fighter target, int damage, Fighter? author = null)
    {
        Take(target, damage);
        Tell(
            new UnitAttacked
            {
                attackerID = author?.Unit.id ?? 0,
                targetID = target.Unit.id,
                damage = damage,
                hp = target.Unit.hp,
                showHit = false,
            }
        );
    }

    /// <summary>
    /// A fighter lies there for a while, and gets up again. Monsters do not. After a blow everybody is told; who is felled by anything else
    /// needs an <see cref="Update"/>.
    /// </summary>
    /// <param name="seconds">Infinite for somebody who is out of the match.</param>
    public void KnockOut(Fighter fighter, double seconds = SecondsDown)
    {
        fighter.Unit.dead = true;
        fighter.RisesAt = Now + seconds;
        _fellAt = Now;
        Things.Buffs.End(fighter, BuffRows.Stars);
        Things.Buffs.End(fighter, BuffRows.Scent);
        Things.Buffs.End(fighter, BuffRows.Stench);
        HideHearts(fighter);
        if (fighter.IsPerson && double.IsFinite(seconds))
            Things.Buffs.Give(fighter, BuffRows.KnockedOut);
        if (double.IsFinite(seconds) && !Rules.Settings.SellsRevivals) // where revivals are sold, the goal says it
            Talk.ShowCaption(Dazed, to: fighter);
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
        unit.id = _nextUnit++;
        unit.rescueDelay = Untouchable;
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
                    Rise(fighter);
                else
                    Remove(fighter);
            }
            else if (fighter.Position.Y < Plan.Bottom - DepthOfRescue && !fighter.IsCarried)
            {
                Rules.Rescue(fighter);
                Update(fighter, isCarried: true);
            }
        for (var i = _flashes.Count - 1; i >= 0; i--)
            if (Now >= _flashes[i].Until)
            {
                TakeAway(_flashes[i].Unit);
                _flashes.RemoveAt(i);
            }
        Things.Step();
        _stuckRescue.Step();
    }

    private void Rise(Fighter fighter)
    {
        (fighter.Unit.dead, fighter.Unit.hp, fighter.Unit.rescueDelay) = (false, fighter.Unit.maxHP, Untouchable);
        Things.Buffs.End(fighter, BuffRows.KnockedOut);
        if (fighter.IsPlayer)
            Things.Buffs.MakeInvulnerable(fighter, SecondsSafeAfterRise);
        var before = fighter.Position;
        Rules.HandleRisen(fighter);
        Update(fighter, isCarried: fighter.Position != before);
    }

    /// <summary>Takes away all props and monsters. Only people stay for the next match.</summary>
    public void ClearField()
    {
        while (_props.Count > 0)
            TakeAway(_props[^1]);
        foreach (var monster in _fighters.Where(fighter => !fighter.IsPerson).ToArray())
            Remove(monster);
    }
}
