using System.Globalization;
using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Humans win if one is not infected when time is up, or with the last part of the machine that brings them home. Each part saves time.
/// </summary>
internal sealed class Infection(Match match) : Hunt(match)
{
    private const int Parts = 7,
        SecondsPerPart = 10,
        CompanionsOfPlayers = 2;

    /// <summary>Two parts lie there at first, and then one comes after the other: in between, the humans have to hold out.</summary>
    private const int PartsAtFirst = 2;
    private const double SecondsBetweenParts = 30;

    /// <summary>Until the zombies run faster.</summary>
    private const double SecondsToFrenzy = 122;

    /// <summary>Within that of a player the companions look around.</summary>
    private const float DistanceOfCompanions = 5;

    /// <summary>A zombie turns to anybody who is so near.</summary>
    private const float DistanceToAttack = 5;

    /// <summary>Nobody teases a zombie who is nearer, or one who has just run.</summary>
    private const float DistanceToTease = 4;
    private const double SecondsToTease = 6;

    private static readonly Text HumansGoal = new("Server_Goal_Infection");
    private static readonly Text FirstGoal = new("Server_Goal_Infection_First");
    private static readonly Text LastGoal = new("Server_Goal_Infection_Last");
    private static readonly Text Found = new("Server_Infection_Found");
    private static readonly Text FoundForZombies = new("Server_Infection_Found_Zombie");
    private static readonly Text FoundAll = new("Server_Infection_FoundAll");
    private static readonly Text Another = new("Server_Infection_Another");
    private static readonly Text AllFound = new("Server_End_Infection_Parts");
    private static readonly Text PartsByYou = new("Server_End_Infection_PartsByYou");
    private static readonly Text[] Dares = [.. Text.StartingWith("Server_Infection_Dare_")];
    private static readonly Text LastCatch = new("Server_Goal_Infection_Zombie_Last");

    private readonly Finds _parts = new(match, UnitIDs.PART_BOX, botPause: 8);
    private readonly RoofLeaps _leaps = new(match);
    private readonly Trackers _trackers = new(match, secondsOfPeace: 2);

    private Stones Stones => field ??= new Stones(Match, Teases);

    private int _found;

    protected override HuntNumbers Numbers => HuntNumbers.Infection(IsLate);

    protected override int FindsToWin => 4;

    /// <summary>The more parts are found, the more zombies wait at the next one.</summary>
    protected override Vector3? Spot => _parts.Next;

    protected override int Guards => 1 + _found * 2 / 3;

    protected override bool IsLate => Match.SecondsPlayed >= SecondsToFrenzy || base.IsLate;

    public override int? FindWinner() => _found == Parts ? Humans : base.FindWinner();

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        reader.Unit.teamTag == Humans && _found == Parts ? WhyEarly(language) : base.WhyEnded(reader, winnerTeam, language);

    protected override string WhyEarly(string language) => _found == Parts ? AllFound.In(language, [Parts]) : base.WhyEarly(language);

    protected override string TellFinds(Fighter reader, string language) => PartsByYou.In(language, [reader.Score.Progress, Parts]);

    public override void HandleResultShown() => RecallReason();

    public override void Prepare()
    {
        base.Prepare();
        Match.Record.scoreText2 = "0";
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        foreach (var human in Living(Humans))
        {
            if (human.Owner != null)
                _leaps.Watch(human, Living(Zombies));
            if (human.Owner != null || Hunger > 1)
                _trackers.Watch(human, Living(Zombies));
        }
        if (Stones.Step() is { } thrower)
            Match.Talk.Remark(thrower, Dares);
        if (_parts.Step())
            AnnounceToBoth(Another, NewFindForZombies);
        if (_parts.Take(Living(Humans)) is not { } finder)
            return;
        Match.Record.scoreText2 = (++_found).ToString(CultureInfo.InvariantCulture);
        Match.Hasten(SecondsPerPart);
        if (_found < Parts)
        {
            var (news, pause) = _parts.SecondsToNext is { } wait ? (FoundAll, wait) : (Found, 0);
            foreach (var reader in Match.People)
                if (reader == finder) // who has heard it already
                    Match.Talk.Announce(news, reader, SecondsPerPart, pause);
                else
                    Match.Talk.Announce(reader.Unit.teamTag == Humans ? news : FoundForZombies, Finds.Sound, reader, SecondsPerPart, pause);
        }
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var isLastPart = _found == Parts - 1;
        if (!HasBegun)
            goal.Headline(FirstGoal);
        else if (reader.Unit.teamTag == Humans)
            goal.Headline(isLastPart ? LastGoal : HumansGoal, SecondsPerPart);
        else if (isLastPart && !HasEarnedIt(reader))
            goal.Headline(LastCatch);
        else
            WriteGoalOfZombie(reader, goal);
    }

    /// <summary>
    /// Both sides have the same headings. Catches decide whether a zombie has won; the other two are about what somebody did as a human, and
    /// outlast the bite.
    /// </summary>
    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Kills, fighter.Score.Defences, fighter.Score.Progress);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        if (fighter.HasWon && (fighter.Owner != null || fighter.Game.team == Humans && !IsCaught(fighter)))
            fighter.Game.endGameState = Escaped; // the only state that the result greets as a win, though not one that it names for zombies
    }

    /// <summary>They turn to each human who comes close, and the one nearest to a player hunts that player.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        fighter.Unit.teamTag == Humans ? base.Hunts(fighter, foe)
        : _trackers.PreyOf(fighter) is { } prey ? foe == prey
        : Vector3.Distance(fighter.Place, foe.Place) < DistanceToAttack
            || (foe.Owner != null || !IsAfterPlayer(fighter)) && base.Hunts(fighter, foe);

    public override bool Steer(Fighter fighter, float seconds) =>
        (_leaps.IsAloft(fighter) || fighter.Unit.teamTag == Zombies && _leaps.Leap(fighter, Living(Humans))) && Hold(fighter)
        || base.Steer(fighter, seconds);

    /// <summary>To fetch a part, players run past those who wait there, at their own risk.</summary>
    protected override Fighter? FindHunterOf(Fighter fighter) => IsFetching(fighter) ? null : base.FindHunterOf(fighter);

    /// <summary>One human fetches the next part, and some keep a player company.</summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (fighter.Unit.teamTag != Humans)
            return base.AimOf(fighter);
        if (IsFetching(fighter))
            return _parts.NextForBots;
        if (!Living(Humans).Where(static human => human.Owner == null).Take(CompanionsOfPlayers).Contains(fighter))
            return null;
        var friend = Match.Nearest(Living(Humans).Where(static human => human.Owner != null), fighter.Place);
        return friend != null && Vector3.Distance(friend.Place, fighter.Place) > DistanceOfCompanions ? friend.Place : null;
    }

    protected override void HandleHunger() => _parts.Scatter(Parts, PartsAtFirst, pause: SecondsBetweenParts);

    /// <summary>A player who has just changed sides has time for a catch before the others find the last part.</summary>
    protected override void HandleInfected(Fighter fighter)
    {
        if (fighter.Owner != null)
            _parts.HoldBots();
    }

    protected override bool SprintsFrom(Fighter zombie) => true;

    protected override bool Recovers(Fighter human) => base.Recovers(human) && !_leaps.IsBesieged(human, Living(Zombies));

    /// <summary>Humans throw stones at a player who stands about as a zombie, and dare one another to go nearer.</summary>
    private bool Teases(Fighter human, Fighter zombie) =>
        zombie.Unit.teamTag == Zombies
        && Match.Now >= zombie.SparedUntil
        && IsRooted(zombie, SecondsToTease)
        && !IsBeset(human, DistanceToTease)
        && Match.Plan.IsOpen(human.Place, zombie.Place);

    private bool IsAfterPlayer(Fighter zombie) =>
        Living(Humans).Any(human => human.Owner != null && Match.Nearest(Living(Zombies), human.Place) == zombie);

    private bool IsFetching(Fighter fighter) =>
        _parts.NextForBots is { } part && Match.Nearest(Living(Humans).Where(static human => human.Owner == null), part) == fighter;
}
