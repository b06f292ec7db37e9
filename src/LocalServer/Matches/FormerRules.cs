using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// For modes that still steer their bots by questions (<see cref="Bots.MatchBot"/>) rather than by behaviours. A mode that is converted
/// derives from <see cref="Rules"/>; with the last one this class goes, and all that <see cref="Match.Former"/> is asked.
/// </summary>
internal abstract class FormerRules(Match match) : Rules(match), IWorkRules, IActionRules, ITeamRules
{
    private const int UsualDamage = 20;
    private const int MostExperienceForDeeds = 300;

    private static readonly Text TimeUp = new("Server_End_TimeUp");
    private static readonly Text AllDown = new("Server_End_Down");

    private readonly Match match = match;

    public sealed override MatchSettings Settings =>
        field ??= new MatchSettings
        {
            Seconds = Seconds,
            IsGame = IsGame,
            IsRace = IsRace,
            HasWeapons = HasWeapons,
            IsPublic = IsPublic,
            StartsByItself = StartsByItself,
            HasBots = HasBots,
            IsQuiet = IsQuiet,
            SellsRevivals = SellsRevivals,
            SharesCrown = SharesCrown,
            HasVerdict = HasVerdict,
            ShowsHits = ShowsHits,
            Greeting = Greeting,
            Explanation = Explanation ?? "",
            SecondsOfExplanation = SecondsOfExplanation,
        };

    public sealed override int DamageOf(Fighter attacker, Fighter target, int skill) =>
        Soften(target, skill != 0 ? SkillDamageOf(attacker) : DamageOf(attacker));

    public sealed override (double Pause, int Repeats) PaceOf(Fighter attacker) => (PauseOf(attacker), RepeatsOf(attacker));

    /// <summary>How long a match lasts at most.</summary>
    public virtual float Seconds => 240;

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

    /// <summary>A bot whose turn it is not prowls round its foe, and does not only stand there.</summary>
    public virtual bool Prowls(Fighter fighter) => false;

    /// <summary>Nobody goes for that player yet. Bots keep their distance, so that none seems to have reached its prey and does nothing.</summary>
    public virtual bool Spares(Fighter player) => false;

    /// <summary>The direction in which a player sees what comes.</summary>
    public virtual Vector3 ViewOf(Fighter player) => player.View;

    /// <summary>All clients show the new field, and the countdown runs.</summary>
    public virtual void HandleReady() { }

    /// <summary>A player who was in the field already is let in again, as after a lost connection.</summary>
    public virtual void HandleReturned(Fighter fighter) { }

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

    /// <summary>A player has struck, and nobody knows yet whether that met anything.</summary>
    public virtual void HandleSwing(Fighter fighter) { }

    /// <summary>Somebody struck at a thing, or at nothing.</summary>
    public virtual void HandleMissed(Fighter attacker, TUnit? thing) { }

    /// <summary>Somebody's throw has met a thing.</summary>
    public virtual void HandleStruck(Fighter thrower, TUnit thing) { }

    /// <summary>What keeps a player from working at something of that name now.</summary>
    public virtual Text? FindObstacle(Fighter fighter, string name) => null;

    /// <summary>A player has begun to work at something of that name.</summary>
    /// <returns>It can come to something.</returns>
    public virtual bool MayTouch(Fighter fighter, string name) => true;

    /// <summary>That work has come to nothing.</summary>
    public virtual void HandleBrokenOff(Fighter fighter, string name) { }

    /// <summary>Somebody has touched something, or come into a zone of that name.</summary>
    public virtual void HandleTouched(Fighter fighter, ObjectTouched touched) { }

    /// <summary>Has done more than any zombie, whatever the numbers say: nobody on that side gets as much.</summary>
    public virtual bool ComesBeforeZombies(Fighter fighter) => false;

    /// <summary>Who has won, as the result tells that player: it greets everybody on that side.</summary>
    public virtual int WinnerFor(Fighter reader, int winnerTeam) => winnerTeam;

    /// <summary>The reader's own side or the other one, where some win and some lose on the same side.</summary>
    protected static int SideOfWinners(Fighter reader, int winnerTeam) =>
        reader.HasWon ? reader.Game.team
        : reader.Game.endGameState == Lost ? OpponentsOf(reader.Game.team)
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
    public override void HandleResultShown() { }

    /// <summary>Beside the tables it stands once more what decided it.</summary>
    protected void RecallReason()
    {
        foreach (var reader in match.People.Where(static person => person.Owner != null))
            match.Talk.Recount(reader, Match.InLines(match.ReasonFor(reader), ExplainTables(reader, reader.Owner!.Language)));
    }

    /// <summary>What would be a riddle in the tables of the result.</summary>
    protected virtual string ExplainTables(Fighter reader, string language) => "";

    /// <summary>All who have won wear the crown of the best one.</summary>
    public virtual bool SharesCrown => false;

    /// <summary>Players read in large letters how it ended for them.</summary>
    public virtual bool HasVerdict => true;

    /// <summary>What decided it, in that player's language.</summary>
    public override string WhyEnded(Fighter reader, int winnerTeam, string language)
    {
        var reason = Text.Find($"Server_End_{PlayedMode(match.Record)}_{winnerTeam}")
            ?? (
                match.IsTimeUp ? TimeUp
                : winnerTeam == Zombies ? AllDown
                : Text.Empty
            );
        return reason.In(language);
    }

    /// <summary>What that player has done, a line for each. It is read below the reason, unless there is something to praise.</summary>
    public override IEnumerable<string> TellDeeds(Fighter reader, string language) => [];

    /// <summary>
    /// The numbers under the three headings that clients show for that side in this mode. Who has changed sides has done the rest all the same.
    /// </summary>
    public override (int, int, int) ColumnsOf(Fighter fighter, int side)
    {
        var score = fighter.Score;
        return side == Zombies ? (score.Kills, score.Bites, score.Progress) : (score.Progress, score.Hits, score.Rescues);
    }

    /// <summary>Writes the result into the fighter's record.</summary>
    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        if (game.endGameState == 0)
            game.endGameState = EndStateOf(game.team, winnerTeam);
        game.gotEXP = 100 + WorthOf(fighter.Score) + (fighter.HasWon ? 100 : 0);
        game.gotGameMoney = game.gotEXP + 20;
    }

    /// <summary>Experience for what somebody has done: ever less for each deed, so that the best are not all equal.</summary>
    protected override int WorthOf(Score score)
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

    public static bool Hold(Fighter fighter)
    {
        fighter.Velocity = default;
        return true;
    }
}
