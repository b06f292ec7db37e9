using System.Globalization;
using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Stay human longest! Each part that you find saves 10 seconds, and the seventh ends it. Bitten? Hunt the others for EXP. A zombie from the
/// start? You win when only one human is left.
/// </summary>
internal sealed class Infection(Match match) : Rules(match)
{
    private const int SecondsOfHeadStart = 10,
        PeoplePerZombie = 4,
        Parts = 7,
        SecondsPerPart = 10,
        SecondsToNextPart = 30;

    // Of a human's health, which is 100, and of a zombie's, which is 60
    private const int Blow = 20,
        Bite = 20,
        BlowFromSpot = 3, // from somebody who stays on one spot: one has to go after zombies
        HardBiteAmongBots = 50,
        WeakBiteAmongBots = 5;

    private const float SecondsToTurn = 4,
        SecondsToChew = 5,
        SecondsDown = 9;

    private readonly Collectibles _parts = new(match, UnitIDs.PART_BOX, botPause: 8);

    /// <summary>Zombies from the start, who had no chance to stay human.</summary>
    private Fighter[] _firstZombies = [];
    private int _found,
        _humansAtFirst;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 240,
            ChasersPerPlayer = 3,
            StrikersPerPlayer = 2, // with one, whoever strikes without a pause is safe
            HealthPerSecond = 4,
            WorthOfKill = 30,
            WorthOfStep = 20,
            ShowsHunted = true,
            CrownsEachSide = true, // the best hunter has one, too
            Victory = Escaped, // the only result that clients greet as a win here
        };

    private bool AreZombiesAwake => Match.SecondsPlayed >= SecondsOfHeadStart;

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        bot.IsZombie
            ? [new Leap(), new Lunge(pause: 4), new Chase()]
            : [new Defend(), new Flee(from: 9), new Fetch(() => _parts.NextForBots), new KeepCompany(max: 2)];

    public override Vector3? DestinationOf(Fighter player) =>
        player.IsZombie ? Match.Nearest(Living(Humans), player.Position)?.Position : _parts.Next;

    public override void Prepare() => Match.Record.scoreText2 = "0"; // clients show the parts for it

    /// <summary>Whoever comes late becomes a zombie: the head start is over.</summary>
    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsPlaying && AreZombiesAwake)
            MakeZombie(fighter, SecondsToTurn);
    }

    public override void HandleSecond(int second)
    {
        if (second == SecondsOfHeadStart)
            WakeZombies();
        Match.TellScore(); // the goal counts down
    }

    private bool IsOneLeft => Living(Humans).Count() <= 1;

    /// <summary>Players want to run first: the first zombies are bots, as long as there are enough of them.</summary>
    private void WakeZombies()
    {
        var people = Match.People.OrderBy(static person => person.IsPlayer).ThenBy(static _ => ServerRandom.Current.Next()).ToArray();
        _firstZombies = [.. people.Take(Math.Max(1, people.Length / PeoplePerZombie))];
        foreach (var zombie in _firstZombies)
            MakeZombie(zombie, SecondsToTurn);
        _humansAtFirst = Living(Humans).Count();
        _parts.Scatter(Parts, atOnce: 2, pause: SecondsToNextPart);
        Tell(Match.People, new("Server_Hunt_Hungry"), "danger");
    }

    public override void Step(float seconds)
    {
        if (_parts.Step())
            Tell(Living(Humans), new("Server_Infection_Another"), "danger");
        if (_parts.Take(Living(Humans)) == null)
            return;
        Match.Record.scoreText2 = (++_found).ToString(CultureInfo.InvariantCulture);
        Match.Hasten(SecondsPerPart);
        Tell(Living(Humans), new("Server_Infection_Found", SecondsPerPart), Collectibles.Sound);
        Tell(Living(Zombies), new("Server_Infection_Found_Zombie", SecondsPerPart), Collectibles.Sound);
    }

    /// <summary>
    /// Once only one human is left, nobody can be bitten any more. That one has won, also when two would be bitten at the same moment.
    /// </summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        FindWinner() == null && base.CanReach(attacker, target, skill);

    /// <summary>Bots bite each other just so hard that the humans become fewer all the time, down to one at the end.</summary>
    public override int DamageOf(Fighter attacker, Fighter target, int skill) =>
        Match.Targets.HasSettled(attacker) ? BlowFromSpot
        : !attacker.IsZombie ? Blow + (int)Armoury.GainOf(attacker.Weapon)
        : attacker.IsPlayer || target.IsPlayer ? Bite
        : Living(Humans).Count() > _humansAtFirst * (1 - Match.SecondsPlayed / Settings.Seconds) ? HardBiteAmongBots
        : WeakBiteAmongBots;

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (attacker.IsZombie)
            Disarm(attacker, SecondsToChew); // time to get away
        if (target.Unit.hp > 0)
            return;
        Match.Talk.ShowInKillFeed(attacker, target);
        if (target.IsZombie)
        {
            attacker.Score.Defences++;
            Match.KnockOut(target, SecondsDown);
            return;
        }
        attacker.Score.Kills++;
        Achievements.Count(attacker.Owner, AchievementAction.INFECT);
        Tell([attacker], new("Server_Hunt_Caught", target.Name), "well_done");
        MakeZombie(target, SecondsToTurn);
        Tell([target], new("Server_Infection_Bitten"), "danger");
        if (Living(Humans).Count() == 2)
            Tell(Living(Humans), new("Server_Hunt_TwoLeft"), "danger");
    }

    public override int? FindWinner() => _found == Parts || AreZombiesAwake && IsOneLeft ? Humans : null;

    protected override bool HasWon(Fighter fighter, int winnerTeam) => base.HasWon(fighter, winnerTeam) || IsOneLeft && HuntsToWin(fighter);

    /// <summary>Bots among the first zombies only hunt: whoever is left alone shares the win with nobody but players.</summary>
    private bool HuntsToWin(Fighter fighter) => fighter.IsPlayer && _firstZombies.Contains(fighter);

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (!AreZombiesAwake)
            goal.Headline(new("Server_Infection_Soon", SecondsOfHeadStart - (int)Match.SecondsPlayed));
        else if (HuntsToWin(reader))
            goal.Headline(new("Server_Infection_HuntToWin", Living(Humans).Count()));
        else if (reader.IsZombie)
            goal.Headline(new("Server_Infection_Hunt", Settings.WorthOfKill, Living(Humans).Count()));
        else if (_parts.SecondsToNext is { } seconds)
            goal.Headline(new("Server_Goal_Infection_Wait", seconds));
        else
            goal.Headline(new(_parts.Left > 1 ? "Server_Goal_Infection" : "Server_Goal_Infection_Last", SecondsPerPart));
    }

    /// <summary>Both sides have the same headings, so what somebody did as a human still counts after the bite.</summary>
    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Kills, fighter.Score.Defences, fighter.Score.Progress);

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        _found == Parts ? new Text("Server_End_Infection_Parts", Parts).In(language)
        : Living(Humans).ToArray() is not [var last] ? base.WhyEnded(reader, winnerTeam, language)
        : HuntsToWin(reader) ? new Text("Server_End_Infection_OneLeft").In(language)
        : new Text(reader == last ? "Server_End_Infection_YouAreLast" : "Server_End_Infection_Last", last.Name).In(language);
}
