using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A race over a course that hangs in the air. Runners who fall restart at their last checkpoint.</summary>
internal sealed class JumpCourse : FormerRules
{
    private const int Winners = 3;

    private const float SecondsToLoad = 2;

    /// <summary>With 5, the places behind the winner are mostly given away, not reached.</summary>
    private const float SecondsToWaitForBots = 10;

    /// <summary>In blocks. A report from farther away is made up.</summary>
    private const float DistanceToSavePoint = 12;

    /// <summary>Between players who come back to the same one.</summary>
    private const float DistanceOnSavePoint = 1.5f;

    private const string Finish = "Goal",
        SavePoint = "SavePoint_";

    /// <summary>Behind the line of the start, where nobody is in a player's way.</summary>
    private static readonly Vector3 Front = new(0, 0, 2);

    private static readonly Text Race = new("Server_Goal_JumpCourse");
    private static readonly Text Leap = new("Server_Goal_JumpCourse_Leap");
    private static readonly Text Rest = new("Server_Goal_JumpCourse_Rest");
    private static readonly Text Edge = new("Server_JumpCourse_Edge");
    private static readonly Text Arrived = new("Server_JumpCourse_Arrived");
    private static readonly Text Hurry = new("Server_JumpCourse_Hurry");
    private static readonly Text Ways = new("Server_Result_Race_Ways");
    private static readonly Text GotTo = new("Server_End_Race_Way");

    private readonly Course _course;
    private readonly Dictionary<Fighter, JumpCourseBot> _runners = [];
    private readonly Dictionary<Fighter, ObjectTouched> _saves = [];
    private readonly HashSet<Fighter> _fallen = []; // since their last checkpoint
    private readonly List<Fighter> _arrived = [];
    private readonly Dictionary<Fighter, int> _ways = []; // in percent, at the end: the last scene still lets them run and fall
    private int[] _ranks = [];
    private double _endsAt = double.PositiveInfinity;

    public JumpCourse(Match match)
        : base(match)
    {
        if (match.Rules is JumpCourse last)
        {
            _course = last._course;
            return;
        }
        _course = new Course(DateTime.UnixEpoch.AddSeconds(match.Now));
        foreach (var piece in _course.Pieces)
            match.Put(piece);
    }

    public override bool IsRace => true;

    public override bool HasWeapons => false;

    public override int WinnerAtTheEnd => _arrived.Count > 0 ? Humans : Zombies;

    private bool HaveAllPlayersArrived => Match.People.All(person => person.Owner == null || _arrived.Contains(person));

    public override Vector3 FacingAt(Vector3 start) => Vector3.UnitZ;

    public override void Prepare()
    {
        foreach (var fighter in Match.People)
            Ready(fighter);
    }

    /// <summary>Who comes back into the race has no advantage, either.</summary>
    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsOn)
            Ready(fighter);
    }

    /// <summary>Clients ask for the places only during a race, but their result lists them.</summary>
    public override void HandleReturned(Fighter fighter)
    {
        if (_arrived.Count > 0)
            TellRanks(fighter);
    }

    private static void Ready(Fighter fighter)
    {
        fighter.PutWeaponAway();
        fighter.Game.equipSkills.Clear();
        fighter.Unit.hp = fighter.Unit.maxHP = 1; // nobody is hurt here, and so little needs no bar overhead
    }

    /// <summary>Nobody has a head start. The first player stands right before the first step, whoever waited there.</summary>
    public override void Begin()
    {
        foreach (var fighter in Match.People)
            fighter.PutAt(new Vector3(float.MaxValue), default);
        foreach (var fighter in Match.People.OrderBy(static person => person.Owner == null).ToArray())
        {
            if (fighter.Owner == null)
                Match.Places.PutAtStart(fighter);
            else
                PutInFront(fighter);
            Match.Update(fighter, isCarried: true);
        }
        Match.Talk.TakeBackBriefing(); // the line at the top says enough
        Match.WelcomeAll(); // clients show the race's bar only for a field that comes while it runs
    }

    /// <summary>
    /// A bot who has left gives up its step. No player waits long for bots at the goal: the farthest of them get the places that are left.
    /// </summary>
    public override void Step(float seconds)
    {
        foreach (var (fighter, _) in _runners)
            if (!Match.Fighters.Contains(fighter))
                _runners.Remove(fighter);
        if (Match.Now >= _endsAt)
            foreach (var (fighter, _) in _runners.OrderByDescending(static runner => runner.Value.Progress).ToArray())
                Arrive(fighter);
    }

    /// <summary>Up to the first checkpoint with a word on how to jump.</summary>
    public override void WriteGoal(Fighter reader, Goal goal)
    {
        goal.Headline(_arrived.Contains(reader) ? Rest : Race, Winners);
        if (!_saves.ContainsKey(reader))
            goal.Objective(isDone: false, Leap);
    }

    public override int? FindWinner() => _arrived.Count == Math.Min(Winners, Match.People.Count()) ? WinnerAtTheEnd : null;

    /// <summary>A player has reached a checkpoint or the goal.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (!Match.IsPlaying)
            return;
        if (touched.name == Finish)
            Arrive(fighter);
        else if (
            touched.name.StartsWith(SavePoint, StringComparison.Ordinal)
            && Vector3.Distance(new Vector3(touched.posX, touched.posY, touched.posZ), fighter.Place) < DistanceToSavePoint
        )
        {
            if (_saves.GetValueOrDefault(fighter)?.name != touched.name)
                _fallen.Remove(fighter);
            var isFirst = !_saves.ContainsKey(fighter);
            _saves[fighter] = touched;
            TellSavePoint(fighter);
            if (isFirst)
                Match.TellScore();
        }
    }

    public override void Rescue(Fighter fighter)
    {
        fighter.Score.Falls++;
        if (_runners.TryGetValue(fighter, out var runner))
            runner.Return();
        else if (_saves.TryGetValue(fighter, out var save))
            PutBack(fighter, save);
        else
            PutInFront(fighter);
        if (fighter.Owner != null && _fallen.Add(fighter))
            Match.Talk.Announce(Edge, only: fighter);
    }

    public override void HandleDecided(int winnerTeam)
    {
        _ways.Clear();
        foreach (var runner in Match.People.Except(_arrived))
            _ways[runner] = 100 * _course.StepAt(runner.Place) / _course.Steps.Count; // the arch is one step beyond the last
    }

    /// <summary>The course stays for the next race: clients line its pieces up only in a new field, and others would lie in a heap.</summary>
    public override void CleanUp() { }

    public override void Reward(Fighter fighter, int winnerTeam) => RewardPlace(fighter);

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        _arrived.Contains(reader) ? Arrived.In(language, [reader.Score.Place]) : GotTo.In(language, [_ways.GetValueOrDefault(reader)]);

    /// <summary>Clients list only those who have arrived, so the others are told of beside the result.</summary>
    public override void HandleResultShown()
    {
        var others = Match
            .People.Where(_ways.ContainsKey)
            .OrderByDescending(runner => _ways[runner])
            .Select(runner => MatchTalk.NameWith(runner, $"{_ways[runner]}%"));
        foreach (var reader in Match.People.Where(static person => person.Owner != null))
            Match.Talk.Recount(reader, (Ways, others));
    }

    public override bool Steer(Fighter fighter, float seconds)
    {
        if (!Match.IsPlaying)
            return false;
        if (Match.SecondsPlayed < SecondsToLoad)
            return Hold(fighter); // the players' maps are still loading
        if (!_runners.TryGetValue(fighter, out var runner))
            _runners[fighter] = runner = new JumpCourseBot(fighter, Match, _course, _runners, DrawRank());
        runner.Step(seconds, FindForemostPlayer());
        if (runner.HasArrived)
            Arrive(fighter);
        return true;
    }

    /// <summary>The places of those who have arrived.</summary>
    /// <param name="only">Only the player who asked.</param>
    public void TellRanks(Fighter? only = null)
    {
        var ranks = new DisplayJumpModeRank.Result { current_goal_targetID = only == null ? _arrived[^1].Unit.id : 0 };
        for (var i = 0; i < _arrived.Count; i++)
        {
            ranks.player_IDs.Add(_arrived[i].Player.id);
            ranks.player_ranks.Add(i + 1);
        }
        if (only != null)
            only.Edge?.Send(ranks);
        else
            Match.Tell(ranks);
    }

    public void TellSavePoint(Fighter fighter) =>
        fighter.Edge?.Send(new GetJumpModeCurrentSavePoint.Result { key = _saves.GetValueOrDefault(fighter)?.name ?? "" });

    /// <summary>Who is fast today. Of those who come later each is slower than the last.</summary>
    private int DrawRank()
    {
        if (_runners.Count == 0)
        {
            _ranks = [.. Enumerable.Range(0, Match.People.Count(static person => person.Owner == null))];
            ServerRandom.Current.Shuffle(_ranks);
        }
        return _runners.Count < _ranks.Length ? _ranks[_runners.Count] : _runners.Count;
    }

    private int? FindForemostPlayer() =>
        Match.People.Where(person => person.Owner != null && !_arrived.Contains(person)).Max(player => (int?)_course.StepAt(player.Place));

    /// <summary>Onto the save point, beside whoever has just come back to it: two in one place would push each other off.</summary>
    private void PutBack(Fighter fighter, ObjectTouched save)
    {
        var (middle, way) = (new Vector3(save.posX, save.posY, save.posZ), new Vector3(save.dirX, 0, save.dirZ));
        var side = Vector3.Cross(way, Vector3.UnitY) * DistanceOnSavePoint;
        FreePlaces.TakeAway(fighter);
        Vector3[] places = [middle, middle + side, middle - side];
        fighter.PutAt(places.FirstOrDefault(Match.Places.HasRoom, middle), way);
    }

    private void PutInFront(Fighter player) => player.PutAt(Match.Places.FindRoomNear(Front), Vector3.UnitZ);

    private void Arrive(Fighter fighter)
    {
        if (_arrived.Count == Winners || _arrived.Contains(fighter))
            return;
        _arrived.Add(fighter);
        fighter.Game.endGameState = Won;
        fighter.Game.clearTime = Match.Now < _endsAt ? (int)Match.SecondsPlayed : 0;
        fighter.Score.Place = _arrived.Count;
        Match.Talk.Announce(Arrived, "well_done", fighter, _arrived.Count);
        if (fighter.Owner != null && HaveAllPlayersArrived)
            _endsAt = Match.Now + SecondsToWaitForBots;
        TellRanks();
        Match.TellScore(); // with which clients draw the places anew
        KeepAtGoal(fighter);
        if (_arrived.Count == Winners - 1)
            foreach (var runner in Match.People.Except(_arrived))
                Match.Talk.Announce(Hurry, "place_lost", only: runner);
    }

    /// <summary>Runners who fall off it come back to it.</summary>
    private void KeepAtGoal(Fighter fighter)
    {
        var goal = _course.Steps[^1];
        _saves[fighter] = new ObjectTouched
        {
            posX = goal.X,
            posY = goal.Y,
            posZ = goal.Z,
        };
        TellSavePoint(fighter);
    }
}
