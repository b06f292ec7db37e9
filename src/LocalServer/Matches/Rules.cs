using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What a mode is about: who plays on which side, what they are after, who may hurt whom, and who has won. The mode's objects
/// are spawned here, and the bots ask here what they should be doing.
/// </summary>
internal abstract class Rules(Match match)
{
    public const int Humans = 1,
        Zombies = 2;

    /// <summary>Seconds between two blows; nobody strikes faster, whatever a client says.</summary>
    public const double StrikePause = 0.3;

    /// <summary>What the record of a player says at the end.</summary>
    public const int Won = 1,
        Lost = 2,
        Draw = 3,
        Escaped = 4;

    // Rows of the clients' skill table
    protected const int ThrowsStones = SkillIDs.THROW_STONE,
        Dashes = 19;

    // Rows of the clients' unit table
    public const int FirstZombie = ItemIDs.ZOMBIE_AVATAR_1,
        ZombieKinds = 4;
    protected const int FirstPveMonster = 301;

    protected const int FullHealth = 100;
    private const int FullSpeed = 1000;
    private const int UsualDamage = 20;
    private const int MostExperienceForDeeds = 300;

    // How far blows and throws reach, with what a slow connection adds to it
    private const float LongestBlow = 4.5f,
        LongestThrow = 30;

    private const int BlocksInView = 3;

    /// <summary>Nobody turns to an aim as near as this.</summary>
    private const float DistanceAtAim = 2;

    /// <summary>Who stands in a crowd is still moved a little.</summary>
    private const float SpeedOfWaiting = 0.5f;

    /// <summary>A bot keeps its player until another one is nearer by so much.</summary>
    private const float DistanceToKeepRival = 3;

    private static readonly Text TimeUp = new("Server_End_TimeUp");
    private static readonly Text AllDown = new("Server_End_Down");

    private static readonly Vector3[] Facings = [-Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX];
    private static readonly Vector3[] Diagonals =
    [
        Vector3.Normalize(new(1, 0, 1)),
        Vector3.Normalize(new(1, 0, -1)),
        Vector3.Normalize(new(-1, 0, 1)),
        Vector3.Normalize(new(-1, 0, -1)),
    ];

    /// <summary>How long a match lasts at most.</summary>
    public virtual float Seconds => 240;

    public virtual int WinnerAtTheEnd => Humans;

    /// <summary>How many points that team has more than the other, in modes with points.</summary>
    public virtual int LeadOf(int team) => 0;

    /// <summary>False for a free room, which has no rounds.</summary>
    public virtual bool IsGame => true;

    /// <summary>Whoever gets there first is ahead, so nobody walks during the countdown.</summary>
    public virtual bool IsRace => false;

    /// <summary>False where nobody can strike or shoot, so that nobody reloads for nothing either.</summary>
    public virtual bool HasWeapons => true;

    /// <summary>Bots join the room even when no match is starting.</summary>
    public virtual bool IsPublic => false;

    /// <summary>The match starts without a waiting time.</summary>
    public virtual bool StartsByItself => false;

    /// <summary>Bots fill the room before a match.</summary>
    public virtual bool HasBots => true;

    /// <summary>No more of them come once so many play.</summary>
    public int Crowd => Mode.Find(PlayedMode(match.Record))?.Crowd ?? int.MaxValue;

    /// <summary>Bots keep their mouths shut while the match runs.</summary>
    public virtual bool IsQuiet => false;

    /// <summary>The key of the clients' text that says how it is won.</summary>
    public virtual string? Explanation => $"ModeHelp_{PlayedMode(match.Record)}";

    /// <summary>How long that stays.</summary>
    public virtual float SecondsOfExplanation => MatchTalk.BriefingSeconds;

    /// <summary>The key of the clients' text that tells a newcomer what there is to do where no match begins.</summary>
    public virtual string? Greeting => null;

    /// <summary>Who falls can pay to get up at once.</summary>
    public virtual bool SellsRevivals => false;

    /// <summary>Experience for each foe knocked out or found.</summary>
    protected virtual int KillWorth => 15;

    /// <summary>Experience for each blow that has met somebody.</summary>
    protected virtual int HitWorth => 2;

    /// <summary>Experience for each step towards the goal.</summary>
    protected virtual int ProgressWorth => 10;

    protected Match Match => match;

    /// <summary>Where somebody who comes late belongs: on the smaller side, or else with the other players.</summary>
    protected int SideFor(Fighter latecomer)
    {
        var others = match.People.Where(person => person != latecomer).ToArray();
        var humans = others.Count(static person => person.Game.team == Humans);
        return humans * 2 == others.Length ? Array.Find(others, static person => person.Owner != null)?.Game.team ?? Humans
            : humans * 2 < others.Length ? Humans
            : Zombies;
    }

    /// <summary>Makes two sides of the same size.</summary>
    /// <param name="people">The first ones come before the others where a side has no place for all.</param>
    /// <param name="sideOf">Null for those who go where somebody is missing.</param>
    protected static void ShareOut(Fighter[] people, Func<Fighter, int?> sideOf)
    {
        var sizes = new int[2];
        foreach (var fighter in people)
        {
            var side =
                sideOf(fighter) is { } own && sizes[own - 1] * 2 < people.Length ? own
                : sizes[0] > sizes[1] ? Zombies
                : Humans;
            sizes[side - 1]++;
            fighter.Game.team = side;
        }
    }

    protected IEnumerable<Fighter> Living(int team) => match.Living(team);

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
            >= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2 and var mode => PveStageOf(match, mode - RoomMode.PVE_01_1, isHard: false),
            >= RoomMode.PVE_HARD_01_1 and <= RoomMode.PVE_HARD_05_2 and var mode => PveStageOf(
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

    /// <summary>The first ones are easy, and each is harder than the last by a little more, and worth more.</summary>
    private static KitchenWars PveStageOf(Match match, int level, bool isHard) =>
        new(match, level, (0.55f + 0.025f * level) * (isHard ? 1.25f : 1), (1 + 0.2f * level) * (isHard ? 1.5f : 1), isHard);

    public void MakeHuman(Fighter fighter)
    {
        var unit = fighter.Unit;
        match.Things.Buffs.EndAll(fighter);
        fighter.Become(fighter.Player.@public?.avatar?.dataID ?? ItemIDs.AVATAR_1);
        unit.teamTag = Humans;
        unit.hp = unit.maxHP = FullHealth;
        fighter.SetSpeed(FullSpeed);
        unit.buffs = new TUnitBuffs();
        unit.clothes?.hat = fighter.Hat; // it may have been a team's cap
        fighter.Player.game = new TPlayerGame { team = ChosenSideOf(fighter) };
        fighter.NoteEquipment();
        fighter.Game.equipSkills.AddRange([
            ThrowsStones,
            fighter.Player.@public?.avatar is { avatar_weapon: > 0 and var job } ? (int)job : Dashes,
        ]);
    }

    /// <summary>Where players choose their teams, the waiting list shows them.</summary>
    protected virtual int ChosenSideOf(Fighter fighter) => Humans;

    /// <summary>The unit that a fighter is as a zombie.</summary>
    protected static int ZombieOf(Fighter fighter) =>
        fighter.Player.@public?.zombieAvatar?.dataID ?? FirstZombie + ServerRandom.Current.Next(ZombieKinds);

    /// <summary>The team that is ahead; 0 in a draw.</summary>
    protected static int Leader(int humans, int zombies)
    {
        if (humans == zombies)
            return 0;
        return humans > zombies ? Humans : Zombies;
    }

    /// <summary>Players read beside whom they have hit that they did.</summary>
    public virtual bool ShowsHits => true;

    /// <summary>So many bots strike at the same player at a time. The others wait for their turn.</summary>
    public virtual int StrikersPerPlayer => 1;

    /// <summary>How many it is for that player at the moment.</summary>
    public virtual int StrikersOf(Fighter player) => StrikersPerPlayer;

    /// <summary>Bots on the player's side would rather fight another one.</summary>
    public virtual bool IsLeftTo(Fighter player, Fighter foe) => player.Foe == foe || foe.Foe == player;

    /// <summary>Bots on the player's side stand between it and the foe.</summary>
    public virtual bool NeedsCover(Fighter player) => false;

    /// <summary>A bot that is struck while it winds up for a blow gives it up.</summary>
    public virtual bool Flinches(Fighter fighter) => true;

    /// <summary>Bots come at that player from all sides, also from behind.</summary>
    public virtual bool Surrounds(Fighter player) => false;

    /// <summary>Foes, too, keep out from between a player and the camera.</summary>
    public virtual bool KeepsFoesInView => false;

    /// <summary>
    /// A bot's blow at a player comes down where that one stood when the bot began to wind up, and this circle shows it. Without one it
    /// follows the player.
    /// </summary>
    public virtual Spot? CircleOfBlows => null;

    /// <summary>A player has left the circle in time.</summary>
    public virtual void HandleEvaded(Fighter bot) { }

    /// <summary>A bot whose turn it is not prowls round its foe, and does not only stand there.</summary>
    public virtual bool Prowls(Fighter fighter) => false;

    /// <summary>Nobody goes for that player yet. Bots keep their distance, so that none seems to have reached its prey and does nothing.</summary>
    public virtual bool Spares(Fighter player) => false;

    /// <summary>Bots often stand and look at something. Others get past them.</summary>
    public virtual bool HasOnlookers => false;

    /// <summary>Whoever is not after that fighter walks through it, as through what merely stands about.</summary>
    public virtual bool PassesForThing(Fighter fighter) => false;

    /// <summary>The direction in which a player sees what comes.</summary>
    public virtual Vector3 ViewOf(Fighter player) => player.View;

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

    /// <summary>The next match in a room has rules of its own. Here they learn what still counts of the last one.</summary>
    public virtual void TakeOver(Rules last) { }

    /// <summary>All stand at the start. Here teams are made, and things are put where they belong.</summary>
    public virtual void Prepare() { }

    /// <summary>All clients show the new field, and the countdown runs.</summary>
    public virtual void HandleReady() { }

    /// <summary>The round has begun.</summary>
    public virtual void Begin() { }

    /// <summary>Tells a player who got the field of a match again, as after a lost connection, what else matters in this mode.</summary>
    public virtual void Remind(Fighter fighter) { }

    /// <summary>Says in plain words how that player wins, and how much is done.</summary>
    public virtual void WriteGoal(Fighter reader, Goal goal) { }

    /// <summary>As long as it is open.</summary>
    public virtual void Step(float seconds) { }

    /// <summary>It is decided, and the field stands still until the result comes, but for what is moved here.</summary>
    public virtual void StepEnding(float seconds) { }

    /// <summary>The time is up, and it is level. Here players are told what decides it.</summary>
    public virtual void BeginExtraTime() { }

    /// <summary>None while it is open.</summary>
    public virtual int? FindWinner() => null;

    /// <summary>
    /// Somebody came into the field. While a match <see cref="Match.IsOn"/>, that one gets here what <see cref="Prepare"/> and
    /// <see cref="Begin"/> gave the others.
    /// </summary>
    public virtual void HandleJoined(Fighter fighter) { }

    /// <summary>A player who was in the field already is let in again, as after a lost connection.</summary>
    public virtual void HandleReturned(Fighter fighter) { }

    /// <summary>A fallen fighter is up again, and may be put somewhere else: a player with the fight in view.</summary>
    public virtual void HandleRisen(Fighter fighter)
    {
        if (fighter.Owner != null)
            match.PutBeforeFight(fighter);
    }

    /// <summary>A player has used a skill.</summary>
    public virtual void HandleSkill(Fighter fighter, int skill) { }

    /// <summary>A player has said something.</summary>
    public virtual void HandleSaid(Fighter fighter) { }

    /// <summary>A player asks to change teams.</summary>
    public virtual void ChangeTeam(Fighter fighter) { }

    public virtual int DamageOf(Fighter attacker) => UsualDamage;

    /// <summary>For a hit with a skill rather than a weapon.</summary>
    public virtual int SkillDamageOf(Fighter attacker) => DamageOf(attacker);

    /// <summary>What is left of that damage when it reaches the target.</summary>
    public virtual int Soften(Fighter target, int damage) => damage;

    /// <summary>Seconds until the attacker's next blow counts.</summary>
    public virtual double PauseOf(Fighter attacker) => StrikePause;

    /// <summary>How often one strike of the attacker may hit the same victim.</summary>
    public virtual int RepeatsOf(Fighter attacker) => 1;

    public virtual void HandleHit(Fighter attacker, Fighter target)
    {
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        target.Score.Falls++;
        match.Talk.Report(attacker, target);
        match.KnockOut(target);
    }

    /// <summary>A player has struck, and nobody knows yet whether that met anything.</summary>
    public virtual void HandleSwing(Fighter fighter) { }

    /// <summary>Somebody struck at a thing, or at nothing.</summary>
    public virtual void HandleMissed(Fighter attacker, TUnit? thing) { }

    /// <summary>Somebody's throw has met a thing.</summary>
    public virtual void HandleStruck(Fighter thrower, TUnit thing) { }

    public virtual bool CanReach(Fighter attacker, Fighter target, int skill) =>
        Vector3.Distance(attacker.Place, target.Place)
        <= (skill == 0 ? LongestBlow + Math.Max(0, attacker.GirthWith(target)) + Armoury.ReachOf(attacker) : LongestThrow);

    /// <summary>What keeps a player from working at something of that name now.</summary>
    public virtual Text? FindObstacle(Fighter fighter, string name) => null;

    /// <summary>A player has begun to work at something of that name.</summary>
    /// <returns>It can come to something.</returns>
    public virtual bool MayTouch(Fighter fighter, string name) => true;

    /// <summary>That work has come to nothing.</summary>
    public virtual void HandleBrokenOff(Fighter fighter, string name) { }

    /// <summary>Somebody has touched something, or come into a zone of that name.</summary>
    public virtual void HandleTouched(Fighter fighter, ObjectTouched touched) { }

    /// <summary>A fighter has fallen out of the world, and is put somewhere else.</summary>
    public virtual void Rescue(Fighter fighter) => fighter.PutAt(match.Places.PickStart(), default);

    /// <summary>
    /// It is known who has won, and nobody has a reward yet. Until the result comes, players read only what is said here.
    /// </summary>
    public virtual void HandleDecided(int winnerTeam) { }

    /// <summary>Has done more than any zombie, whatever the numbers say: nobody on that side gets as much.</summary>
    public virtual bool ComesBeforeZombies(Fighter fighter) => false;

    /// <summary>Who has won, as the result tells that player: it greets everybody on that side.</summary>
    public virtual int WinnerFor(Fighter reader, int winnerTeam) => winnerTeam;

    /// <summary>The reader's own side or the other one, where some win and some lose on the same side.</summary>
    protected static int SideOfWinners(Fighter reader, int winnerTeam) =>
        reader.HasWon ? reader.Game.team
        : reader.Game.endGameState == Lost ? Humans + Zombies - reader.Game.team
        : winnerTeam;

    /// <summary>The result is about to come up.</summary>
    public virtual void HandleResult()
    {
        if (!HasWeapons)
            HideWeapons();
    }

    /// <summary>The result shows nobody's.</summary>
    protected void HideWeapons()
    {
        foreach (var person in match.People)
            person.Game.storyWeaponDataID = 0;
    }

    /// <summary>It is up. What is said now stands beside it, while all that was said before lies behind.</summary>
    public virtual void HandleResultShown() { }

    /// <summary>Beside the tables it stands once more what decided it.</summary>
    protected void RecallReason()
    {
        foreach (var reader in match.People.Where(static person => person.Owner != null))
            match.Talk.Recount(reader, Match.InLines(match.ReasonFor(reader), ExplainTables(reader, reader.Owner!.Language)));
    }

    /// <summary>What would be a riddle in the tables of the result.</summary>
    protected virtual string ExplainTables(Fighter reader, string language) => "";

    /// <summary>Others leave sooner when a player comes into a full room.</summary>
    public virtual bool IsMissed(Fighter fighter) => false;

    /// <summary>All who have won wear the crown of the best one.</summary>
    public virtual bool SharesCrown => false;

    /// <summary>The best one of each side wears a crown, also when that has lost. A bot comes for a player who leaves.</summary>
    public virtual bool HasEqualSides => false;

    /// <summary>Players read in large letters how it ended for them.</summary>
    public virtual bool HasVerdict => true;

    /// <summary>What decided it, in that player's language.</summary>
    public virtual string WhyEnded(Fighter reader, int winnerTeam, string language)
    {
        var reason = Text.Find($"Server_End_{PlayedMode(match.Record)}_{winnerTeam}")
            ?? (
                match.IsTimeUp ? TimeUp
                : winnerTeam == Zombies ? AllDown
                : Text.Empty
            );
        return reason.In(language);
    }

    /// <summary>The same of the last deed, with which it ended before the time was up.</summary>
    public virtual string WhatDecided(Fighter reader, string language) => "";

    /// <summary>What that player has done, a line for each. It is read below the reason, unless there is something to praise.</summary>
    public virtual IEnumerable<string> TellDeeds(Fighter reader, string language) => [];

    /// <summary>The match is over, and everybody has seen the result.</summary>
    public virtual void CleanUp() => match.ClearField();

    /// <summary>
    /// The numbers under the three headings that clients show for that side in this mode. Who has changed sides has done the rest all the same.
    /// </summary>
    public virtual (int, int, int) ColumnsOf(Fighter fighter, int side)
    {
        var score = fighter.Score;
        return side == Zombies ? (score.Kills, score.Bites, score.Progress) : (score.Progress, score.Hits, score.Rescues);
    }

    /// <summary>Writes the result into the fighter's record.</summary>
    public virtual void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        if (game.endGameState == 0)
            game.endGameState = EndStateOf(game.team, winnerTeam);
        game.gotEXP = 100 + WorthOf(fighter.Score) + (fighter.HasWon ? 100 : 0);
        game.gotGameMoney = game.gotEXP + 20;
    }

    /// <summary>Experience for what somebody has done: ever less for each deed, so that the best are not all equal.</summary>
    protected virtual int WorthOf(Score score)
    {
        var deeds = score.Kills * KillWorth + score.Hits * HitWorth + score.Progress * ProgressWorth;
        return MostExperienceForDeeds * deeds / (MostExperienceForDeeds + deeds);
    }

    private static int EndStateOf(int team, int winnerTeam)
    {
        if (winnerTeam == 0)
            return Draw;
        return team == winnerTeam ? Won : Lost;
    }

    /// <summary>For those who run for a place. The steps are so large that a bonus item puts nobody before a faster one.</summary>
    protected static void RewardPlace(Fighter fighter)
    {
        var game = fighter.Game;
        if (game.endGameState == 0)
            game.endGameState = Lost;
        game.gotEXP = 50 + (game.endGameState == Won ? (int)(210 * Math.Pow(0.75, fighter.Score.Place - 1)) : 0);
        game.gotGameMoney = game.gotEXP + 20;
    }

    /// <summary>
    /// Whether a bot may go for that one of the other side. Which of them it takes, and when it is its turn to strike, is the business of
    /// <see cref="Bots.Melee"/>.
    /// </summary>
    public virtual bool Hunts(Fighter fighter, Fighter foe) => fighter.Unit.teamTag == Zombies;

    /// <summary>
    /// The one bot that fights a player where all others fight one another: the nearest, until another one is clearly nearer.
    /// </summary>
    /// <param name="rivals">So many do instead of one.</param>
    protected bool IsRival(Fighter bot, Fighter player, Func<Fighter, bool>? mayFight = null, int rivals = 1)
    {
        var bots = Living(bot.Game.team).Where(other => other.Owner == null && mayFight?.Invoke(other) != false);
        return bots.OrderBy(Way).Take(rivals).Contains(bot);

        float Way(Fighter other) => Vector3.Distance(player.Place, other.Place) - (other.Foe == player ? DistanceToKeepRival : 0);
    }

    /// <summary>Whom a bot without a foe runs away from. It strikes back when that one is in reach.</summary>
    public virtual Fighter? HunterOf(Fighter fighter) =>
        fighter.Unit.teamTag == Humans ? Match.Nearest(Living(Zombies), fighter.Place) : null;

    /// <summary>A player who fights alone can go on so, and bots leave it the foe.</summary>
    public virtual bool HoldsOut(Fighter player) => player.Unit.hp > player.Unit.maxHP / 2;

    /// <summary>Where a bot goes when it neither chases nor flees.</summary>
    public virtual Vector3? AimOf(Fighter fighter) => null;

    /// <summary>Where a bot goes that is after that foe.</summary>
    public virtual Vector3 ApproachTo(Fighter fighter, Fighter foe) => foe.Place;

    /// <summary>Moves the bot itself, or says that it had better stand still; false when it may go where it likes.</summary>
    public virtual bool Steer(Fighter fighter, float seconds) => false;

    /// <summary>The bot stands there without a foe of its own.</summary>
    protected static bool IsWaiting(Fighter bot) => bot.Foe is not { Unit.dead: false } && bot.Velocity.Length() < SpeedOfWaiting;

    /// <summary>A bot that waits looks at the nearest of these.</summary>
    protected static void LookOut(Fighter bot, IEnumerable<Fighter> foes)
    {
        if (IsWaiting(bot) && Match.Nearest(foes, bot.Place) is { } foe)
            bot.TurnTo(foe.Place);
    }

    public static bool Hold(Fighter fighter)
    {
        fighter.Velocity = default;
        return true;
    }
}
