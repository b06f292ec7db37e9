using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What a mode decides: sides, start, score, damage, winner and result, and what bots do in it. <see cref="Match"/> runs the clock, carries
/// out blows and shows the result. What only one or two modes know, such as things to work at, is an interface of its own.
/// </summary>
internal abstract class Rules(Match match)
{
    public const int Humans = 1,
        Zombies = 2;

    /// <summary>What the record of a player says at the end.</summary>
    public const int Won = 1,
        Lost = 2,
        Draw = 3,
        Escaped = 4;

    /// <summary>Seconds between two blows, unless a trait shortens them; nobody strikes faster, whatever a client says.</summary>
    public const double StrikePause = 0.3;

    // Rows of the clients' tables
    protected const int ThrowsStones = SkillIDs.THROW_STONE,
        Dashes = 19;
    public const int FirstZombie = ItemIDs.ZOMBIE_AVATAR_1,
        ZombieKinds = 4;

    public const int FullHealth = 100;
    protected const int ZombieHealth = 60, // three blows
        ZombieSpeed = 950; // at 880, bots always got away
    private const int FullSpeed = 1000,
        UsualDamage = 20,
        BlocksInView = 3;

    // How far blows and throws reach, with what a slow connection adds to it
    private const float LongestBlow = 4.5f,
        LongestThrow = 30;

    /// <summary>Who begins as near to the aim as this need not face it.</summary>
    private const float DistanceAtAim = 2;

    private static readonly MatchSettings Usual = new();
    private static readonly Text Final = new("Server_End_Score");
    private static readonly Vector3[] Facings = [-Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX];
    private static readonly Vector3[] Diagonals =
    [
        Vector3.Normalize(new(1, 0, 1)),
        Vector3.Normalize(new(1, 0, -1)),
        Vector3.Normalize(new(-1, 0, 1)),
        Vector3.Normalize(new(-1, 0, -1)),
    ];

    protected Match Match => match;

    public static int OpponentsOf(int team) => Humans + Zombies - team;

    public virtual MatchSettings Settings => Usual;

    /// <summary>Bots fill the room up to so many people.</summary>
    public int Crowd => Mode.Find(PlayedMode(match.Record))?.Crowd ?? int.MaxValue;

    // ---- The course of a match

    /// <summary>The next match in a room has rules of its own. Here they learn what still counts of the last one.</summary>
    public virtual void TakeOver(Rules last) { }

    /// <summary>All stand at the start. Here teams are made, and things are put where they belong.</summary>
    public virtual void Prepare() { }

    /// <summary>The round has begun.</summary>
    public virtual void Begin() { }

    /// <summary>Called in each step, until it is known who has won.</summary>
    public virtual void Step(float seconds) { }

    /// <summary>Called once in each second until then, with its number from 1.</summary>
    public virtual void HandleSecond(int second) { }

    /// <summary>The match is over, and everybody has seen the result.</summary>
    public virtual void CleanUp() => match.ClearField();

    // ---- People

    /// <summary>Somebody takes part from now on: each at the start, after <see cref="Prepare"/>, and later who comes late.</summary>
    public virtual void HandleJoined(Fighter fighter) { }

    /// <summary>A fallen fighter is up again, and may be put somewhere else: a player with the fight in view.</summary>
    public virtual void HandleRisen(Fighter fighter)
    {
        if (fighter.IsZombie)
            match.Things.Buffs.Give(fighter, BuffRows.Stench);
        if (fighter.IsPlayer)
            match.Combat.PutBeforeFight(fighter);
    }

    /// <summary>A fighter has fallen out of the world, and is put somewhere else.</summary>
    public virtual void Rescue(Fighter fighter) => fighter.PutAt(match.Places.PickStart(), default);

    /// <summary>Tells a player who got the field of a match, or got it again after a lost connection, what else matters in this mode.</summary>
    public virtual void Remind(Fighter fighter) { }

    /// <summary>Where that player has to go next: arrows on the ground lead there.</summary>
    public virtual Vector3? DestinationOf(Fighter player) => null;

    /// <summary>What that bot does, the most urgent first. It is asked anew in each match and when the bot changes sides.</summary>
    public virtual Behaviour[] BehavioursOf(Fighter bot) => [new Roam()];

    // ---- Blows

    public virtual bool CanReach(Fighter attacker, Fighter target, int skill) =>
        Vector3.Distance(attacker.Position, target.Position)
        <= (skill == 0 ? LongestBlow + Math.Max(0, attacker.GirthWith(target)) + Armoury.ReachOf(attacker) : LongestThrow);

    /// <param name="skill">0 for a weapon or bare hands.</param>
    public virtual int DamageOf(Fighter attacker, Fighter target, int skill) => UsualDamage;

    /// <summary>Seconds until the attacker's next blow counts, and how often one may hit the same victim.</summary>
    public virtual (double Pause, int Repeats) PaceOf(Fighter attacker) => (StrikePause * (1 - attacker.Unit.decAttackCool), 1);

    public virtual void HandleHit(Fighter attacker, Fighter target)
    {
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        target.Score.Falls++;
        match.Talk.ShowInKillFeed(attacker, target);
        match.Combat.KnockOut(target);
    }

    // ---- Score and result

    /// <summary>Says in plain words how that player wins, and how much of it is done.</summary>
    public virtual void WriteGoal(Fighter reader, Goal goal) { }

    /// <summary>
    /// The team that has won; null while the match goes on. Where each fights alone it is <see cref="Humans"/>, and <see cref="HasWon"/> says who
    /// of them.
    /// </summary>
    public virtual int? FindWinner() => match.Teams.Winner;

    /// <summary>The team that wins when the time is up; 0 if it is level.</summary>
    public virtual int WinnerAtTheEnd => Settings.HasEqualSides ? match.Teams.Leader : Humans;

    /// <summary>Whether a fighter has won. Modes override it where the side alone does not decide that.</summary>
    protected virtual bool HasWon(Fighter fighter, int winnerTeam) => fighter.Game.team == winnerTeam;

    /// <summary>Called once it is known who has won, before anybody gets a reward.</summary>
    public virtual void HandleDecided(int winnerTeam) { }

    /// <summary>The numbers under the three headings that clients show for that side in this mode.</summary>
    public virtual (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Progress, fighter.Score.Hits, fighter.Score.Rescues);

    /// <summary>Experience for what somebody has done.</summary>
    protected virtual int WorthOf(Score score) =>
        Settings.WorthOfKill * score.Kills + Settings.WorthOfStep * score.Progress + Settings.WorthOfDefence * score.Defences;

    /// <summary>Writes the result into the fighter's record.</summary>
    public virtual void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState =
            winnerTeam == 0 ? Draw
            : HasWon(fighter, winnerTeam) ? Settings.Victory
            : Lost;
        game.gotEXP = 100 + WorthOf(fighter.Score) + (fighter.HasWon ? 100 : 0);
        game.gotGameMoney = game.gotEXP + 20;
    }

    /// <summary>What decided it, in that player's language: the text <c>Server_End_MODE_TEAM</c>, or the points of equal sides.</summary>
    public virtual string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        Settings.HasEqualSides
            ? Final.With(match.Teams.PointsOf(reader.Game.team), match.Teams.PointsOf(OpponentsOf(reader.Game.team))).In(language)
            : (Text.Find($"Server_End_{PlayedMode(match.Record)}_{winnerTeam}") ?? Text.Empty).In(language);

    /// <summary>What that player has done, with a line for each deed.</summary>
    public virtual IEnumerable<string> TellDeeds(Fighter reader, string language) => [];

    /// <summary>The result is up. What is said now stands beside it: once more what decided it.</summary>
    public virtual void HandleResultShown()
    {
        foreach (var reader in match.People.Where(static person => person.IsPlayer))
            match.Talk.ShowResultBriefing(reader, match.Result.ReasonFor(reader));
    }

    // ---- What modes are made of

    protected IEnumerable<Fighter> Living(int team) => match.Living(team);

    /// <summary>
    /// The one way to tell players what happened. Each reads it in the own language for three seconds, and what comes next waits for that.
    /// What changes from moment to moment belongs into <see cref="WriteGoal"/>.
    /// </summary>
    public void Tell(IEnumerable<Fighter> readers, Text text, string sound)
    {
        foreach (var reader in readers.ToArray())
            match.Talk.ShowCaption(text, Priority.Turn, reader, sound);
    }

    /// <summary>The unit that a fighter is as a zombie.</summary>
    public static int ZombieOf(Fighter fighter) =>
        fighter.RoomRecord.@public?.zombieAvatar?.dataID ?? FirstZombie + ServerRandom.Current.Next(ZombieKinds);

    /// <summary>Turns somebody into a zombie, who is awake after so many seconds and safe until then.</summary>
    public void MakeZombie(Fighter fighter, float secondsToTurn)
    {
        var (unit, game) = (fighter.Unit, fighter.Game);
        fighter.Become(ZombieOf(fighter));
        (unit.teamTag, game.team) = (Zombies, Zombies);
        unit.hp = unit.maxHP = ZombieHealth;
        fighter.SetSpeed(ZombieSpeed);
        game.equipSkills.Clear();
        game.equipSkills.Add(Dashes);
        match.Combat.HideHearts(fighter);
        match.Things.Buffs.End(fighter, BuffRows.Scent);
        match.Things.Buffs.Give(fighter, BuffRows.Stench);
        match.Things.Buffs.MakeInvulnerable(fighter, secondsToTurn);
        Disarm(fighter, secondsToTurn);
        match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
        match.TellScore(); // clients count at once who is left
    }

    /// <summary>The fighter can hurt nobody for so long, and a player sees that on the button.</summary>
    public void Disarm(Fighter fighter, float seconds)
    {
        fighter.ReadyAt = match.Now + seconds;
        if (fighter.IsPlayer)
            match.Things.Buffs.Give(fighter, BuffRows.Unarmed, seconds);
        match.Update(fighter);
    }

    public void MakeHuman(Fighter fighter)
    {
        var unit = fighter.Unit;
        match.Things.Buffs.EndAll(fighter);
        fighter.SeenFrom = Fighter.Far;
        fighter.Become(fighter.RoomRecord.@public?.avatar?.dataID ?? ItemIDs.AVATAR_1);
        unit.teamTag = Humans;
        unit.hp = unit.maxHP = FullHealth;
        fighter.SetSpeed(FullSpeed);
        unit.buffs = new TUnitBuffs();
        unit.clothes?.hat = fighter.Hat; // it may have been a team's cap
        fighter.RoomRecord.game = new TPlayerGame { team = match.Teams.ChosenBy(fighter) };
        fighter.NoteEquipment();
        fighter.Game.equipSkills.AddRange([
            ThrowsStones,
            fighter.RoomRecord.@public?.avatar is { avatar_weapon: > 0 and var job } ? (int)job : Dashes,
        ]);
    }

    /// <summary>Where a fighter looks who begins at that place: to the aim if there is one, and not at a wall if possible.</summary>
    public virtual Vector3 FacingAt(Vector3 start)
    {
        var ways = WaysToFace(start);
        var clear = Array.FindIndex(ways, way =>
            Enumerable.Range(1, BlocksInView).All(step => match.Plan.IsInView(start, start + way * step))
        );
        return ways[Math.Max(clear, 0)];
    }

    private Vector3[] WaysToFace(Vector3 start)
    {
        var way = match
            .Plan.Aims.Select(aim => (aim - start) with { Y = 0 })
            .OrderByDescending(static way => way.Length())
            .FirstOrDefault();
        return way.Length() < DistanceAtAim
            ? Facings
            : [Vector3.Normalize(way), .. Facings.Concat(Diagonals).OrderByDescending(facing => Vector3.Dot(facing, way)).Take(4)];
    }

    /// <summary>A map that a player made is played as the mode that it was made for.</summary>
    public static int PlayedMode(TRoom room) => room is { mode: RoomMode.CUSTOM, playMode: true } ? room.customMapMode : room.mode;

    public static Rules For(Match match) =>
        PlayedMode(match.Record) switch
        {
            RoomMode.ZOMBIE_INFECTION => new Infection(match),
            RoomMode.ESCAPE or RoomMode.ESCAPE_EASY => new Escape(match),
            RoomMode.TEMPLE => new Temple(match),
            RoomMode.NEW_ESCAPE => new LightTheWay(match),
            RoomMode.SQUIDGAME => new Footsteps(match, isStrict: false),
            RoomMode.SQUIDGAME_HARD => new Footsteps(match, isStrict: true),
            RoomMode.JUMP => new JumpCourse(match),
            RoomMode.HIDEANDSEEK => new HideAndSeek(match),
            >= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2 and var mode => KitchenAt(match, mode - RoomMode.PVE_01_1, isHard: false),
            >= RoomMode.PVE_HARD_01_1 and <= RoomMode.PVE_HARD_05_2 and var mode => KitchenAt(
                match,
                mode - RoomMode.PVE_HARD_01_1,
                isHard: true
            ),
            >= RoomMode.STORY1 and <= RoomMode.STORY_MAX and var mode => new Story(match, Episode.At(mode - RoomMode.STORY1), 1),
            >= RoomMode.STORY1_HARD and <= RoomMode.STORY_HARD_MAX and var mode => new Story(
                match,
                Episode.At(mode - RoomMode.STORY1_HARD),
                1.6f
            ),
            RoomMode.NO_RULE => new Playground(match),
            RoomMode.TUTORIAL => new Tutorial(match),
            RoomMode.CUSTOM => new Trial(match),
            RoomMode.CLAN_HOME => new ClanHome(match),
            _ => new FreePlay(match),
        };

    /// <summary>One level of the kitchen. The first are easy, and each is a little harder than the last, and worth more.</summary>
    private static KitchenWars KitchenAt(Match match, int level, bool isHard) =>
        new(match, level, (0.55f + 0.025f * level) * (isHard ? 1.1f : 1), (1 + 0.2f * level) * (isHard ? 1.5f : 1), isHard);
}

/// <summary>For modes in which players work at things.</summary>
internal interface IWorkRules
{
    /// <summary>What keeps a player from working at something of that name now.</summary>
    Text? FindObstacle(Fighter fighter, string name) => null;

    /// <summary>A player has begun to work at something of that name.</summary>
    /// <returns>False when nothing can come of it.</returns>
    bool MayTouch(Fighter fighter, string name) => true;

    /// <summary>Somebody has touched something, or come into a zone of that name.</summary>
    void HandleTouched(Fighter fighter, ObjectTouched touched) { }
}

/// <summary>For modes in which it matters what else players do than strike each other.</summary>
internal interface IActionRules
{
    /// <summary>A player has used a skill.</summary>
    void HandleSkill(Fighter fighter, int skill) { }

    /// <summary>Somebody struck at a thing, or at nothing.</summary>
    void HandleMissed(Fighter attacker, TUnit? thing) { }

    /// <summary>Somebody's throw has met a thing.</summary>
    void HandleStruck(Fighter thrower, TUnit thing) { }
}
