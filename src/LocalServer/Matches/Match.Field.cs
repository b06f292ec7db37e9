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

    /// <summary>From how far a bot notices somebody who is hidden.</summary>
    public const float DistanceToNoticeHidden = 2.5f;

    // In blocks
    private const float DepthOfRescue = 7, // below the lowest ground
        DistanceBeforeCamera = 5,
        DistanceBetweenFighters = 1.4f,
        RecoilOfBlow = 0.7f;

    private const float LiftSeconds = 0.5f;

    /// <summary>The part of a player's health that bots can take in a second, however many they are.</summary>
    private const float HealthPartPerSecond = 0.12f;

    /// <summary>The state of a unit that strikes, and how much a step says about where its player looks.</summary>
    private const int StrikingState = 4;
    private const float ViewPartPerStep = 0.1f;

    private const float BriefingSeconds = 6,
        NameSeconds = 3,
        NameHeight = -675;
    private const uint White = 0xFFFFFFFF;

    public static readonly Text KnockedOut = new("Server_Match_KnockedOut");
    private static readonly Text Dazed = new("Server_Match_Dazed");

    private Ground _ground;
    private readonly List<Fighter> _fighters = [];
    private readonly Dictionary<long, MatchBot> _bots = [];
    private readonly List<TUnit> _props = [];
    private readonly Queue<(TUnit Unit, double Until)> _flashes = [];
    private int _words;
    private long _nextUnit = 1;

    public WalkPlan Plan => _ground.Plan;

    /// <summary>The fog and light of the field.</summary>
    public TField Field { get; }

    /// <summary>The field's objects, drops and variables.</summary>
    public Things Things { get; }

    /// <summary>All who can be hit: players, the bots, and monsters.</summary>
    public List<Fighter> Fighters => _fighters;

    public IEnumerable<Fighter> People => _fighters.Where(fighter => fighter.IsPerson);

    /// <summary>A player, not a bot, still stands among the humans.</summary>
    public bool HasRunningPlayer =>
        _fighters.Exists(static fighter => fighter is { Owner: not null, Unit: { dead: false, teamTag: Rules.Humans } });

    /// <summary>Lets a player in, or in again.</summary>
    public void Welcome(Player player)
    {
        var isNew = Find(player) == null;
        var me = Find(player) ?? Add(Record.players.Find(each => each.id == player.ID)!, player);
        if (!isNew)
            Rules.HandleReturned(me);
        if (Rules.IsPublic)
            _fill(Rules.Crowd);
        me.IsCarried = true;
        me.NoteView(1); // a new field turns the player's view to where the unit stands now
        var welcome = new WelcomeField
        {
            field = Field,
            me = me.Unit,
            mapData = _ground.MapData,
        };
        foreach (var fighter in _fighters)
            if (fighter != me)
                welcome.units.Add(fighter.Unit);
        welcome.units.AddRange(_props);
        Things.Describe(welcome);
        player.Edge?.Send(welcome);
        player.Edge?.Send(new RoomPlayerUpdated { player = me.Player }); // what the player can do here
        if (RoomMode.isPVEMode(Record.mode))
            player.Edge?.Send(new FadeInOut { duration = LiftSeconds }); // a PvE field comes behind a black screen
        if (!isNew)
            Remind(me, player);
        if (!IsIdle)
            _room.TellChange(player);
        if (isNew && IsPlaying)
            Explain(me);
        if (isNew && Rules.Greeting is { } greeting)
            Brief(greeting, "Prefabs/Tiles/Signpost", me);
    }

    /// <summary>Tells a player who got the field again, as after a lost connection, what the field does not say.</summary>
    private void Remind(Fighter me, Player player)
    {
        SkillOffers.Remind(me);
        if (Record.state is RoomState.FINAL_READY or RoomState.PLAYING)
            Rules.Remind(me);
        if (IsPlaying && me.Unit.dead && Rules.SellsRevivals)
            OfferRevival(me);
        if (Record.state >= RoomState.WILL_ENDED)
            TellExperience(me, player);
    }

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
            PickStart(isForPlayer: owner != null)
        );
        owner?.Edge?.Server.Log($"{owner.Name} plays {Rules.GetType().Name}.");
        Rules.MakeHuman(fighter);
        Rules.HandleJoined(fighter);
        Tell(new UnitJoined { unit = fighter.Unit }, except: fighter);
        return fighter;
    }

    /// <summary>Adds a monster: a fighter who is not in the room's player list.</summary>
    public Fighter AddMonster(int dataID, Vector3 place, int hp, int speed)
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
        var monster = Add(new TPlayer(), owner: null, unit, place);
        Tell(new UnitJoined { unit = unit });
        return monster;
    }

    /// <summary>Puts up something that everybody sees and nobody can hurt.</summary>
    public TUnit Put(int dataID, Vector3 place, Vector3 direction = default) =>
        Put(
            new TUnit
            {
                dataID = dataID,
                posX = place.X,
                posY = place.Y,
                posZ = place.Z,
                dirX = direction.X,
                dirZ = direction.Z,
                hp = 1,
                maxHP = 1,
            }
        );

    public TUnit Put(TUnit prop)
    {
        (prop.id, prop.type) = (_nextUnit++, UnitType.EVENT);
        prop.rescueDelay = Untouchable;
        _props.Add(prop);
        Tell(new UnitJoined { unit = prop });
        return prop;
    }

    /// <summary>Puts up something that is gone by itself, like a cloud of dust.</summary>
    public void Flash(int dataID, Vector3 place) => _flashes.Enqueue((Put(dataID, place), Now + SecondsOfFlash));

    public void TakeAway(TUnit prop)
    {
        if (_props.Remove(prop))
            Tell(new UnitLeft { unitID = prop.id });
    }

    public void Remove(long playerID)
    {
        if (_fighters.Find(fighter => fighter.IsPerson && fighter.Player.id == playerID) is not { } gone)
            return;
        Remove(gone);
        _ready.Remove(playerID);
    }

    public Fighter? Find(Player player) => _fighters.Find(fighter => fighter.Owner == player);

    /// <summary>The nearest of those who can be noticed from there.</summary>
    public static Fighter? Nearest(IEnumerable<Fighter> fighters, Vector3 place)
    {
        Fighter? nearest = null;
        var least = float.PositiveInfinity;
        foreach (var fighter in fighters)
        {
            var distance = Vector3.Distance(fighter.Place, place);
            if (distance < least && (!fighter.IsHidden || distance < DistanceToNoticeHidden))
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
        fighter.Velocity = new Vector3(move.velX, move.velY, move.velZ);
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
            Rules.HandleStruck(sender, thing);
        var isVictim = hit.targetID == sender.Unit.id && hit.attackerID != 0;
        var attacker = isVictim ? _fighters.Find(fighter => fighter.Unit.id == hit.attackerID) : sender;
        if (!IsPlaying || sender.Unit.dead || attacker == null || Things.BuffSkills.Confuse(attacker))
            return;
        if (Now >= attacker.ReadyAt && (hit.targetID == attacker.Unit.id || thing != null))
            Rules.HandleMissed(attacker, thing);
        if (_fighters.Find(fighter => fighter.Unit.id == hit.targetID) is not { Unit.dead: false } target)
            return;
        if (Things.Snacks.Protects(target) || SkillOffers.Occupies(target))
            return;
        if ((target.Unit.teamTag & attacker.Unit.teamTag) != 0 || !isVictim && !Rules.CanReach(attacker, target, hit.dataSkillID))
            return;
        if (attacker.Owner == null && Now < target.SparedUntil)
            return;
        if (Things.BuffSkills.Hit(attacker, target, hit) || !Counts(attacker, target) || Dodges(target))
            return;
        if (attacker.Owner != null)
            attacker.Foe = target;
        var damage = Rules.Soften(target, hit.dataSkillID != 0 ? Rules.SkillDamageOf(attacker) : Rules.DamageOf(attacker));
        Take(target, damage);
        Tell(
            new UnitAttacked
            {
                attackerID = attacker.Unit.id,
                targetID = target.Unit.id,
                dataSkillID = hit.dataSkillID,
                damage = damage,
                hp = target.Unit.hp,
                showHit = hit.showHit && Rules.ShowsHits,
            }
        );
        Achievements.Count(attacker.Owner, AchievementAction.HIT);
        attacker.Score.Hits++;
        attacker.Score.Damage += damage;
        target.Score.HitsTaken++;
        target.Recoil = attacker.WayTo(target.Place) * (RecoilOfBlow / target.Width);
        GiveTraitBuffs(attacker, target);
        Rules.HandleHit(attacker, target);
        _isScoreOld = true;
        Update(target);
    }

    private bool Counts(Fighter attacker, Fighter target) =>
        Now >= attacker.ReadyAt && attacker.Strikes.TryHit(target, Now, Rules.PauseOf(attacker), Rules.RepeatsOf(attacker));

    public void Heal(Fighter fighter, int health)
    {
        if (fighter.Unit.hp >= fighter.Unit.maxHP)
            return;
        fighter.Unit.hp = Math.Min(fighter.Unit.maxHP, fighter.Unit.hp + health);
        Update(fighter);
    }

    private void Take(Fighter target, int damage)
    {
        target.Unit.hp = Math.Max(0, target.Unit.hp - damage);
        if (target.Owner != null)
            target.SparedUntil = Now + (double)damage / target.Unit.maxHP / HealthPartPerSecond;
    }

    /// <summary>Damage that comes from no fighter.</summary>
    /// <param name="author">Whose deed it is all the same.</param>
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

    /// <summary>Lies there for a while, and gets up again. Monsters do not.</summary>
    public void KnockOut(Fighter fighter, double seconds = SecondsDown)
    {
        fighter.Unit.dead = true;
        fighter.RisesAt = Now + seconds;
        if (double.IsFinite(seconds) && !Rules.SellsRevivals) // beside the offers it stands in the goal
            Announce(Dazed, fighter);
    }

    /// <summary>Takes another of the player's own weapons, as long as nobody fights.</summary>
    public void ChangeWeapon(Fighter fighter, long itemID)
    {
        if (Record.state != RoomState.IDLE || fighter.Owner!.FindOwned(itemID) is not { } weapon || Weapon.Find(weapon.dataID) == null)
            return;
        fighter.Take(weapon);
        Update(fighter);
        Tell(new RoomPlayerUpdated { player = fighter.Player });
    }

    /// <summary>What a bot has said shows until then.</summary>
    public double BotSpeaksUntil { get; set; }

    /// <summary>Never repeats the last line, not even another bot's.</summary>
    public int PickWords(int[] choices) => _words = Pick(Array.FindAll(choices, choice => choice != _words));

    /// <param name="words">Read in place of the text, in each reader's language.</param>
    public void Say(Fighter fighter, string text, Text? words = null)
    {
        Say(fighter.Unit, text, words ?? QuickWords.Find(text, Record.mode));
        if (fighter.Owner != null && Nearest(People.Where(other => other.Owner == null && !other.Unit.dead), fighter.Place) is { } listener)
            _bots[listener.Unit.id].Answer(fighter);
    }

    /// <summary>The same for somebody who takes no part.</summary>
    public void Say(TUnit speaker, string text, Text? words = null, params object[] values)
    {
        foreach (var reader in _fighters)
            reader.Owner?.Edge?.Send(
                new Say
                {
                    playerID = speaker.playerID,
                    unitID = speaker.id,
                    name = speaker.name,
                    text = words?.In(reader.Owner.Language, values) ?? text,
                    color = White,
                }
            );
    }

    /// <summary>Lets a bot poke at whatever stands before it.</summary>
    public void Swing(Fighter bot) => _bots[bot.Unit.id].Swing();

    /// <summary>Somebody has touched something, or come into a zone.</summary>
    public void Touch(Fighter fighter, ObjectTouched touched)
    {
        if (!touched.cancel && !touched.exit)
            Rules.HandleTouched(fighter, touched);
        Things.Touch(fighter, touched);
    }

    /// <summary>Somebody has run into a unit, or worked at it until it was done.</summary>
    public void Touch(Fighter fighter, long unitID)
    {
        if (IsPlaying && !fighter.Unit.dead)
            Rules.HandleTouched(fighter, unitID);
        Things.Catch(fighter, unitID);
    }

    /// <summary>Announces a kill.</summary>
    public void Report(Fighter attacker, Fighter target) =>
        Tell(
            new Say
            {
                type = SayType.KILL,
                playerID = attacker.Player.id,
                name = attacker.Unit.name,
                targetName = target.Unit.name,
            }
        );

    /// <summary>Writes across the middle of the screen, in each player's language.</summary>
    /// <param name="only">The only one who reads it.</param>
    /// <param name="values">For the text's placeholders.</param>
    public void Announce(Text text, Fighter? only = null, params object[] values)
    {
        foreach (var fighter in _fighters)
            if (fighter.Owner is { } reader && (only == null || only == fighter))
                reader.Edge?.Send(new SendCenterLabel { text = text.In(reader.Language, values), color = White });
    }

    /// <summary>The same with a sound, for what nobody may miss.</summary>
    public void Announce(Text text, string sound, Fighter? only = null, params object[] values)
    {
        Announce(text, only, values);
        if (only == null)
            Tell(new PlaySound { soundID = sound });
        else
            only.Owner?.Edge?.Send(new PlaySound { soundID = sound });
    }

    /// <summary>Writes below a figure of a cut scene who that is.</summary>
    public void Introduce(Text name)
    {
        TDirectingLabelValue[] steps =
        [
            new()
            {
                directing_type = "Move",
                start_vector_y = NameHeight,
                end_vector_y = NameHeight,
            },
            .. ComeAndGo(0.25f, NameSeconds, 0.4f),
        ];
        foreach (var fighter in _fighters)
        {
            if (fighter.Owner is not { } reader)
                continue;
            var label = new SendDirectingLabel { text = name.In(reader.Language), color = White };
            label.directings.AddRange(steps);
            reader.Edge?.Send(label);
        }
    }

    /// <summary>The steps of a label that grows into the picture, stays, and fades; in seconds.</summary>
    private static IEnumerable<TDirectingLabelValue> ComeAndGo(float growing, float staying, float fading) =>
        [
            new()
            {
                directing_type = "Scale",
                duration = growing,
                start_vector_x = 0.4f,
                start_vector_y = 0.4f,
                end_vector_x = 1,
                end_vector_y = 1,
            },
            new() { directing_type = "Stay", duration = staying },
            new()
            {
                directing_type = "Fade",
                duration = fading,
                start_value = 1,
            },
        ];

    /// <summary>Shows a few lines beside a picture.</summary>
    /// <param name="key">Of the clients' own texts.</param>
    public void Brief(string key, string? picture = null, Fighter? only = null)
    {
        var briefing = new ShowBriefing
        {
            sprite = picture,
            text = key,
            duration = BriefingSeconds,
        };
        if (only == null)
            Tell(briefing);
        else
            only.Owner?.Edge?.Send(briefing);
    }

    /// <param name="isCarried">The server has put the unit where it is now.</param>
    public void Update(Fighter fighter, bool isCarried = false)
    {
        fighter.IsCarried |= isCarried && fighter.Owner != null;
        Tell(new UnitUpdated { unit = fighter.Unit, fixPosition = isCarried });
    }

    public void Tell(Message message, Fighter? except = null)
    {
        foreach (var fighter in _fighters)
            if (fighter == except)
                continue;
            else if (IsWorkshop)
                fighter.Owner?.Edge?.Confirm(message); // what is built is kept
            else
                fighter.Owner?.Edge?.Send(message);
    }

    /// <summary>Where nobody stands, so that none lands on another's head. Players also want nobody right behind them.</summary>
    public Vector3 PickStart(bool isForPlayer = false)
    {
        var starts = Plan.Starts.Where(HasRoom).ToArray();
        if (isForPlayer && Array.FindAll(starts, HasView) is { Length: > 0 } views)
            starts = views;
        return starts.Length > 0 ? Pick(starts) : FindRoomNear(Pick(Plan.Starts));
    }

    /// <summary>The nearest place on which nobody stands.</summary>
    public Vector3 FindRoomNear(Vector3 wish) =>
        Plan.Free.OrderBy(place => Vector3.DistanceSquared(place, wish)).FirstOrDefault(HasRoom, Plan.Starts[0]);

    public void PutAtStart(Fighter fighter)
    {
        fighter.PutAt(new Vector3(float.MaxValue), default); // nobody is in their own way
        var place = PickStart(isForPlayer: fighter.Owner != null);
        fighter.PutAt(place, Rules.FacingAt(place));
    }

    private bool HasRoom(Vector3 place) =>
        !_fighters.Exists(fighter =>
            Vector3.Distance(fighter.Place, place) < DistanceBetweenFighters
            || fighter.Owner != null && IsBeforeCamera(fighter.Place, fighter.Facing, place)
        );

    private bool HasView(Vector3 start)
    {
        var facing = Rules.FacingAt(start);
        return !_fighters.Exists(fighter => IsBeforeCamera(start, facing, fighter.Place));
    }

    /// <summary>A fighter who stands right behind a player hides all else from the camera.</summary>
    private static bool IsBeforeCamera(Vector3 player, Vector3 facing, Vector3 place)
    {
        var away = player - place;
        return Vector3.Dot(away, facing) is > 0 and < DistanceBeforeCamera
            && Vector3.Cross(away, facing).Length() < DistanceBetweenFighters;
    }

    public T Pick<T>(IReadOnlyList<T> choices) => choices[ServerRandom.Current.Next(choices.Count)];

    private Fighter Add(TPlayer player, Player? owner, TUnit unit, Vector3 place)
    {
        unit.id = _nextUnit++;
        unit.rescueDelay = Untouchable;
        var fighter = new Fighter(unit, player, owner) { Traits = Trait.EquippedIn(owner?.BagAtEdge ?? [], Record.mode) };
        fighter.PutAt(place, Rules.FacingAt(place));
        _fighters.Add(fighter);
        if (owner == null)
            _bots.Add(unit.id, new MatchBot(fighter, this));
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
            else if (fighter.Place.Y < Plan.Bottom - DepthOfRescue && !fighter.IsCarried)
            {
                Rules.Rescue(fighter);
                Update(fighter, isCarried: true);
            }
        while (_flashes.TryPeek(out var old) && Now >= old.Until)
            TakeAway(_flashes.Dequeue().Unit);
        Things.Step();
    }

    private void Rise(Fighter fighter)
    {
        (fighter.Unit.dead, fighter.Unit.hp) = (false, fighter.Unit.maxHP);
        if (fighter.Owner != null)
            Things.Snacks.Protect(fighter, SecondsSafeAfterRise);
        var before = fighter.Place;
        Rules.HandleRisen(fighter);
        Update(fighter, isCarried: fighter.Place != before);
    }

    /// <summary>Only people stay for the next match.</summary>
    public void ClearField()
    {
        while (_props.Count > 0)
            TakeAway(_props[^1]);
        foreach (var monster in _fighters.Where(fighter => !fighter.IsPerson).ToArray())
            Remove(monster);
    }
}
