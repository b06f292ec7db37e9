using System.Globalization;
using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Stay human longest! Each part found ends the match 10 seconds sooner, the seventh at once. Bitten? Hunt the others for EXP.
/// </summary>
internal sealed class Infection(Match match) : Rules(match)
{
    private const int PeoplePerZombie = 4,
        Parts = 7,
        SecondsPerPart = 10, // the card names it, too: ModeHelp_1
        SecondsToNextPart = 25;

    private readonly Outbreak _outbreak = new(match, PeoplePerZombie, "Server_Infection_HuntToWin");
    private readonly Collectibles _parts = new(match, UnitIDs.PART_BOX, botPause: 8);
    private int _found;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 240,
            ChasersPerPlayer = 4,
            StrikersPerPlayer = 2, // with one, whoever strikes without a pause is safe
            HealthPerSecond = 3,
            WorthOfKill = 30,
            WorthOfStep = 20,
            WorthOfDefence = 5,
            ShowsHunted = true,
            CrownsEachSide = true, // the best hunter has one, too
            Victory = Escaped, // the only result that clients greet as a win here
        };

    private bool IsOneLeft => Living(Humans).Count() <= 1;

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        bot.IsZombie
            ? [new Lunge(pause: 4), new Chase()]
            : [new Defend(), new Flee(from: 9), new Fetch(() => _parts.NextForBots), new KeepCompany(max: 2)];

    public override Vector3? DestinationOf(Fighter player) =>
        player.IsZombie ? Match.Nearest(Living(Humans), player.Position)?.Position : _parts.Next;

    public override void Prepare() => Match.Record.scoreText2 = "0"; // clients show the parts for it

    public override void HandleJoined(Fighter fighter) => _outbreak.HandleJoined(fighter);

    public override void HandleSecond(int second)
    {
        _outbreak.HandleSecond(second);
        if (second == Outbreak.SecondsOfHeadStart)
            _parts.Scatter(Parts, atOnce: 2, pause: SecondsToNextPart);
        Match.TellScore(); // the goal counts down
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

    public override int DamageOf(Fighter attacker, Fighter target, int skill) => _outbreak.DamageOf(attacker, target);

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (_outbreak.HandleHit(attacker, target) && Living(Humans).Count() == 2)
            Tell(Living(Humans), new("Server_Hunt_TwoLeft"), "danger");
    }

    public override int? FindWinner() => _found == Parts || _outbreak.HasBegun && IsOneLeft ? Humans : null;

    protected override bool HasWon(Fighter fighter, int winnerTeam) => base.HasWon(fighter, winnerTeam) || IsOneLeft && HuntsToWin(fighter);

    /// <summary>Bots among the first zombies only hunt: whoever is left alone shares the win with nobody but players.</summary>
    private bool HuntsToWin(Fighter fighter) => fighter.IsPlayer && _outbreak.IsFirst(fighter);

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (_outbreak.WriteGoal(reader, goal))
            return;
        if (_parts.SecondsToNext is { } seconds)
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
