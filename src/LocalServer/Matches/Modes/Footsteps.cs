using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Grandma counts, and everybody runs. When she turns round, nobody may move.</summary>
/// <param name="isStrict">Runners whom she sees are out. Otherwise they only begin again.</param>
internal sealed class Footsteps(Match match, bool isStrict) : FormerRules(match)
{
    private const int RunnerSpeed = 310; // at 380, a run or two is enough

    // Along the lawn, in blocks
    private const float StartLine = -15,
        FinishLine = 14.4f, // toes are on the chequers
        DistanceBetweenRows = 2,
        DistanceBehindFinish = 1.8f,
        DistanceAhead = 4;

    /// <summary>In blocks a second; a runner who is slower stands still for her.</summary>
    private const float SpeedThatShows = 0.6f;

    /// <summary>Somebody so near may have pushed a runner, who is then spared.</summary>
    private const float DistanceToPush = 0.9f;

    /// <summary>What the whole way is worth to those who do not make it: the result lists them by how far they got.</summary>
    private const int ExperienceForWay = 30;

    /// <summary>
    /// When no player runs any more, the foremost bot may still get through, unless that takes too long. There is always time to turn round
    /// and see others do it, or not.
    /// </summary>
    private const float SecondsForWholeWay = 50,
        LeastSecondsAfterPlayers = 15,
        MostSecondsAfterPlayers = 40;

    private const double SecondsBeforeSheSees = 0.6, // a runner hears of it later than she turns
        SecondsOfWarning = 0.7,
        SecondsOfShame = 1.1, // to show whom she means, and for the others to laugh
        ChanceOfFeint = 0.35;

    // With each turn her pauses get shorter by a part of the first one, down to the least
    private const double HastePerTurn = 0.05,
        LeastPartOfPause = 0.6;

    // Of the bots
    private const double LeastSloppiness = 0.02,
        MostSloppiness = 0.3;

    /// <summary>So many forget it at a time, and only one at the first look: there is somebody to laugh at until the end.</summary>
    private const int MostSloppy = 2;

    /// <summary>Two in the same lane do not run side by side.</summary>
    private const double PacePerRow = 0.15;

    private static readonly Vector3 Garden = new(0, 0, 20.4f);

    /// <summary>So far apart that nobody's name covers the next one's.</summary>
    private static readonly float[] Lanes = [-3, 3, -7, 7, -5, 5];

    /// <summary>Where the washing hangs: of the bots' lanes, only the innermost lead round it.</summary>
    private static readonly Vector3[] Lines =
    [
        new(0, 0, -7),
        new(3.5f, 0, -2),
        new(-3.5f, 0, -2),
        new(0, 0, 3),
        new(3.5f, 0, 8),
        new(-3.5f, 0, 8),
    ];

    /// <summary>Across the whole lawn, with a gap through which everybody sees Grandma.</summary>
    private static readonly Vector3[] Banners = [new(-4.9f, 0, 15), new(4.9f, 0, 15)];

    private static readonly Text Run = new("Server_Goal_Footsteps_Run");
    private static readonly Text Careful = new("Server_Goal_Footsteps_Careful");
    private static readonly Text Freeze = new("Server_Goal_Footsteps_Freeze");
    private static readonly Text Hidden = new("Server_Goal_Footsteps_Hidden");
    private static readonly Text LastSeconds = new("Server_Goal_Footsteps_Last");
    private static readonly Text Finish = new("Server_Goal_Footsteps");
    private static readonly Text Seen = new("Server_Footsteps_Seen");
    private static readonly Text Grandma = new("Server_Footsteps_Grandma");
    private static readonly Text Call = new("Server_Footsteps_Call");
    private static readonly Text Out = new("Server_Footsteps_Out");
    private static readonly Text Made = new("Server_Footsteps_Made");
    private static readonly Text Past = new("Server_End_Footsteps_Past");
    private static readonly Text Times = new("Server_Result_Footsteps_Times");
    private static readonly Text Ways = new("Server_Result_Race_Ways");
    private static readonly Text GotTo = new("Server_End_Race_Way");
    private static readonly Text TimesCaught = new("Server_End_Footsteps_Caught");

    private readonly HashSet<Fighter> _sloppy = [];

    /// <summary>How likely each bot forgets that she looks.</summary>
    private readonly Dictionary<Fighter, double> _sloppiness = [];

    /// <summary>Those whom she has just seen, and until when they stand there.</summary>
    private readonly Dictionary<Fighter, double> _caught = [];

    /// <summary>Since when each runner has been in the open, not behind the washing.</summary>
    private readonly Dictionary<Fighter, double> _openSince = [];

    private TUnit _grandma = new();
    private TUnit[] _washing = [],
        _banners = [];
    private bool _isLooking,
        _hasWarned,
        _isFeint;
    private double _turnsAt,
        _turnedAt,
        _endsAt = double.PositiveInfinity;
    private int _arrived,
        _turns;

    public override bool IsRace => true;

    public override bool HasWeapons => false;

    public override float Seconds => 150;

    /// <summary>Speech bubbles would hide Grandma.</summary>
    public override bool IsQuiet => true;

    public override int WinnerAtTheEnd => _arrived > 0 ? Humans : Zombies;

    /// <summary>The lobby's text also tells the price, which is paid by now.</summary>
    public override string? Explanation => isStrict ? "Briefing_Footsteps_Hard" : base.Explanation;

    /// <summary>The cottage, to which the clients also turn for their last look.</summary>
    public override Vector3 FacingAt(Vector3 start) => Vector3.UnitZ;

    public override void Prepare()
    {
        _grandma = Match.Put(UnitRows.Grandma, Garden, -Vector3.UnitZ);
        _banners = Array.ConvertAll(Banners, place => Match.Put(UnitRows.FinishBanner, place, -Vector3.UnitZ));
        _washing = Array.ConvertAll(Lines, place => Match.Put(UnitRows.Sheet, place, -Vector3.UnitZ));
        foreach (var place in Lines)
            for (var x = MathF.Ceiling(place.X - 1); x <= place.X + 1; x++)
                Match.Plan.Block(place with { X = x });
        foreach (var fighter in Match.People)
            Ready(fighter);
    }

    /// <summary>Nobody has a head start.</summary>
    public override void Begin()
    {
        foreach (var fighter in Match.People)
        {
            PutAtStart(fighter);
            Match.Update(fighter, isCarried: true);
        }
        Turn(isLooking: false);
    }

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsOn)
            Ready(fighter);
    }

    public override void Step(float seconds)
    {
        if (Match.Now >= _turnsAt)
            Turn(isLooking: !_isLooking && !_isFeint);
        else if (!_isLooking && !_hasWarned && Match.Now >= _turnsAt - SecondsOfWarning)
            Warn();
        foreach (var (fighter, until) in _caught.ToArray())
            if (!Match.Fighters.Contains(fighter))
                _caught.Remove(fighter);
            else if (Match.Now >= until)
                Punish(fighter);
        foreach (var fighter in Running.Where(runner => !_caught.ContainsKey(runner)).ToArray())
        {
            fighter.Score.Progress = Math.Max(fighter.Score.Progress, PercentAt(fighter.Place));
            if (LeavesOrReachesCover(fighter) && _isLooking && fighter.Owner != null)
                Match.TellScore();
            if (fighter.Place.Z >= FinishLine)
                Arrive(fighter);
            else if (_isLooking && IsInSight(fighter) && IsMoving(fighter))
                Catch(fighter);
        }
        if (double.IsInfinity(_endsAt) && !Running.Any(static runner => runner.Owner != null))
        {
            var left = Math.Min(Match.Record.stateTimer, SecondsForBots);
            _endsAt = Match.Now + left;
            Match.Hasten(Match.Record.stateTimer - left);
            Match.TellScore(); // or the clock would drop without a word
        }
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Game.endGameState == Won)
            goal.Headline(Made, reader.Score.Place);
        else if (reader.Game.endGameState == Lost)
            goal.Headline(Out);
        else if (_isLooking)
            goal.Headline(IsHidden(reader) ? Hidden : Freeze);
        else
            goal.Headline(_hasWarned ? Careful : Run);
        if (double.IsFinite(_endsAt))
            goal.Objective(isDone: false, LastSeconds);
        else
            goal.Objective(reader.Game.endGameState == Won, Finish);
    }

    public override int? FindWinner() => !Running.Any() || Match.Now >= _endsAt ? WinnerAtTheEnd : null;

    /// <summary>Nothing hangs between the players and the camera any more.</summary>
    public override void HandleDecided(int winnerTeam) => Array.ForEach([.. _washing, .. _banners], Match.TakeAway);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        RewardPlace(fighter);
        if (!fighter.HasWon)
            fighter.Game.gotEXP -= ExperienceForWay * (100 - fighter.Score.Progress) / 100;
        if (!isStrict && fighter.HasWon)
            fighter.Game.rewards.Add(new TItem { dataID = ItemIDs.SQUID_GAME_HARD_TICKET, count = 1 });
        if (fighter is not { HasWon: true, Owner: not null })
            return;
        // The last look is at the player's face, and Grandma would be before it
        fighter.PutAt(fighter.Place with { Z = FinishLine }, -Vector3.UnitZ);
        Match.Update(fighter, isCarried: true);
    }

    /// <summary>Clients show no columns in this mode, so the race is told beside the result: who was quickest, and how far others got.</summary>
    public override void HandleResultShown()
    {
        var arrived = Match.People.Where(static person => person.HasWon).OrderBy(static person => person.Score.Place);
        var others = Match.People.Where(static person => !person.HasWon).OrderByDescending(static person => person.Score.Progress);
        var times = arrived.Select(static person => (person, MatchTalk.Clock(person.Game.clearTime)));
        var ways = others.Select(static person => (person, $"{person.Score.Progress}%"));
        foreach (var reader in Match.People)
            if (reader.Owner is { Language: var language })
                Match.Talk.RecountBest(reader, Text.Comma.In(language), hasPlaces: true, (Times, times), (Ways, ways));
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        reader.HasWon ? Past.In(language, [reader.Score.Place]) : base.WhyEnded(reader, winnerTeam, language);

    /// <summary>How the race went for the reader.</summary>
    public override IEnumerable<string> TellDeeds(Fighter reader, string language)
    {
        if (!reader.HasWon)
            yield return GotTo.In(language, [reader.Score.Progress]);
        if (reader.Score.Falls > 0)
            yield return TimesCaught.In(language, [reader.Score.Falls]);
    }

    /// <summary>
    /// Along the own lane, to which one comes back behind the washing, and far enough behind the line that nobody keeps the next one from it.
    /// </summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        var end = FinishLine + DistanceBehindFinish + RowOf(fighter) * DistanceBetweenRows;
        return new Vector3(LaneOf(fighter), 0, MathF.Min(end, fighter.Place.Z + DistanceAhead));
    }

    public override bool Steer(Fighter fighter, float seconds) =>
        !Match.IsIdle
        && (!Match.IsPlaying || _caught.ContainsKey(fighter) || _isLooking && !IsDone(fighter) && !_sloppy.Contains(fighter))
        && Hold(fighter);

    private IEnumerable<Fighter> Running => Living(Humans).Where(fighter => !IsDone(fighter));

    private float SecondsForBots =>
        Math.Clamp(
            SecondsForWholeWay * (100 - Running.Select(static runner => runner.Score.Progress).DefaultIfEmpty(100).Max()) / 100,
            LeastSecondsAfterPlayers,
            MostSecondsAfterPlayers
        );

    private static bool IsDone(Fighter fighter) => fighter.Game.endGameState != 0;

    /// <summary>How much of the way lies behind a runner.</summary>
    private static int PercentAt(Vector3 place) => (int)Math.Clamp(100 * (place.Z - StartLine) / (FinishLine - StartLine), 0, 100);

    /// <summary>A runner who is pushed, or slips off one who has fallen, cannot help it.</summary>
    private bool IsMoving(Fighter fighter) =>
        !fighter.IsCarried
        && fighter.Velocity.Length() > SpeedThatShows
        && !Match.People.Any(other => other != fighter && Vector3.Distance(other.Place, fighter.Place) < DistanceToPush);

    /// <summary>Right behind the washing.</summary>
    private static bool IsHidden(Fighter fighter) =>
        Array.Exists(Lines, line => MathF.Abs(line.X - fighter.Place.X) < 1.1f && line.Z - fighter.Place.Z is > 0 and < 2);

    private bool LeavesOrReachesCover(Fighter fighter) =>
        IsHidden(fighter) ? _openSince.Remove(fighter) : _openSince.TryAdd(fighter, Match.Now);

    /// <summary>A runner who has just come out reads it first.</summary>
    private bool IsInSight(Fighter fighter) =>
        _openSince.TryGetValue(fighter, out var since) && Match.Now > Math.Max(since, _turnedAt) + SecondsBeforeSheSees;

    private int NumberOf(Fighter fighter) =>
        Match.People.OrderBy(static person => person.Owner == null).TakeWhile(person => person != fighter).Count();

    /// <summary>The first has the middle of the lawn, the others line up on both sides.</summary>
    private float LaneOf(Fighter fighter) => NumberOf(fighter) is > 0 and var number ? Lanes[(number - 1) % Lanes.Length] : 0;

    /// <summary>Everybody is slower here and has no skills. Some bots are careful, others quick or neither.</summary>
    private void Ready(Fighter fighter)
    {
        var random = ServerRandom.Current;
        _sloppiness[fighter] = LeastSloppiness + random.NextDouble() * (MostSloppiness - LeastSloppiness);
        fighter.Unit.moveSpeed = SpeedOf(fighter);
        fighter.PutWeaponAway();
        Match.Things.Buffs.Give(fighter, BuffRows.Unarmed);
        fighter.Game.equipSkills.Clear();
        PutAtStart(fighter);
    }

    /// <summary>The front row is the quicker one.</summary>
    private int SpeedOf(Fighter fighter) =>
        fighter.Owner != null
            ? RunnerSpeed
            : (int)(RunnerSpeed * (1 - PacePerRow * (Match.People.Count() / Lanes.Length - RowOf(fighter))));

    private int RowOf(Fighter fighter) => Math.Max(0, NumberOf(fighter) - 1) / Lanes.Length;

    private void PutAtStart(Fighter fighter) =>
        fighter.PutAt(new Vector3(LaneOf(fighter), 0, StartLine + RowOf(fighter) * DistanceBetweenRows), Vector3.UnitZ);

    /// <summary>She looks over her shoulder, and sometimes that is all.</summary>
    private void Warn()
    {
        _hasWarned = true;
        _isFeint = _turns > 2 && !_isFeint && ServerRandom.Current.NextDouble() < ChanceOfFeint;
        Face(new Vector3(ServerRandom.Current.Next(2) * 2 - 1, 0, 0), "place");
    }

    /// <summary>From turn to turn she is quicker.</summary>
    private void Turn(bool isLooking)
    {
        if (!_isFeint)
            _turns++;
        _hasWarned = false;
        (_isLooking, _turnedAt) = (isLooking, Match.Now);
        var (shortest, range) = isLooking ? (1.0, 0.9) : (2.4, 1.8); // seconds
        _turnsAt =
            Match.Now + (shortest + ServerRandom.Current.NextDouble() * range) * Math.Max(LeastPartOfPause, 1 - _turns * HastePerTurn);
        _sloppy.Clear();
        if (isLooking)
            _sloppy.UnionWith(
                Running
                    .Where(runner => runner.Owner == null && ServerRandom.Current.NextDouble() < _sloppiness[runner])
                    .OrderBy(static _ => ServerRandom.Current.Next())
                    .Take(_turns <= 2 ? 1 : MostSloppy)
            );
        Face(isLooking ? -Vector3.UnitZ : Vector3.UnitZ, isLooking ? "ring" : "pop");
    }

    private void Face(Vector3 way, string sound)
    {
        (_grandma.dirX, _grandma.dirZ) = (way.X, way.Z);
        Match.Tell(new PlaySound { soundID = sound });
        Match.Tell(new UnitUpdated { unit = _grandma, fixPosition = true });
        Match.TellScore();
    }

    private void Arrive(Fighter fighter)
    {
        fighter.Game.endGameState = Won;
        fighter.Score.Place = ++_arrived;
        fighter.Game.clearTime = (int)Match.SecondsPlayed;
        Match.Flash(UnitRows.Confetti, fighter.Place);
        Match.Talk.Announce(Past, "well_done", fighter, fighter.Score.Place);
        Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        Match.TellScore();
    }

    /// <summary>She points at the runner, who stands there for a moment. If it is a player, she also says whom she means.</summary>
    private void Catch(Fighter fighter)
    {
        _caught[fighter] = Match.Now + SecondsOfShame;
        fighter.Score.Falls++;
        fighter.Unit.moveSpeed = 0;
        Match.Things.Buffs.Give(fighter, BuffRows.Caught);
        Match.Update(fighter);
        if (fighter.Owner == null && _caught.Keys.Any(static other => other.Owner != null))
            return; // she has an eye on a player
        PointAt(fighter.Place);
        if (fighter.Owner == null)
            return;
        _turnsAt = Math.Max(_turnsAt, _caught[fighter]);
        Match.Talk.Say(_grandma, "", Call, Grandma, fighter.Name);
        Match.Talk.Announce(isStrict ? Out : Seen, "place_lost", only: fighter);
    }

    private void PointAt(Vector3 place)
    {
        var way = Vector3.Normalize((place - Garden) with { Y = 0 });
        (_grandma.dirX, _grandma.dirZ) = (way.X, way.Z);
        Match.Tell(new UnitUpdated { unit = _grandma, fixPosition = true });
        Match.Tell(
            new UnitMove
            {
                unitID = _grandma.id,
                timestamp = Match.Now,
                command = Match.StrikeCommand,
                posX = Garden.X,
                posY = Garden.Y,
                posZ = Garden.Z,
                dirX = way.X,
                dirZ = way.Z,
            }
        );
    }

    /// <summary>In a puff the runner is back at the start, or out.</summary>
    private void Punish(Fighter fighter)
    {
        _caught.Remove(fighter);
        Match.Things.Buffs.End(fighter, BuffRows.Caught);
        Match.Flash(UnitRows.Puff, fighter.Place);
        fighter.Unit.moveSpeed = SpeedOf(fighter);
        if (isStrict)
        {
            (fighter.Game.endGameState, fighter.Game.observing) = (Lost, true);
            Match.KnockOut(fighter, double.PositiveInfinity);
            Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        }
        else
            PutAtStart(fighter);
        Match.Update(fighter, isCarried: !isStrict);
    }
}
