using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The first three at the goal win. If you fall, you start again from your last checkpoint.</summary>
internal sealed class JumpCourse : Race, IWorkRules
{
    private const int Winners = 3;

    /// <summary>In blocks. A report from farther away is made up.</summary>
    private const float DistanceToReport = 12;

    /// <summary>In blocks, between players who come back to the same checkpoint.</summary>
    private const float DistanceOnSavePoint = 1.5f;

    private const string Finish = "Goal",
        SavePoint = "SavePoint_";

    /// <summary>After how many seconds each bot arrives, more or less. The third leaves slow players time to be among the first.</summary>
    private static readonly float[] Finishes = [45, 60, 140, 180, 230];

    /// <summary>Behind the line of the start, where nobody is in a player's way.</summary>
    private static readonly Vector3 Front = new(0, 0, 2);

    private readonly Course _course;
    private readonly Dictionary<Fighter, ObjectTouched> _saves = [];
    private readonly List<Fighter> _arrived = [];
    private readonly Queue<float> _finishes;

    public JumpCourse(Match match)
        : base(match)
    {
        _finishes = new(Finishes.OrderBy(static _ => ServerRandom.Current.Next()));
        if (match.Rules is JumpCourse last)
        {
            _course = last._course;
            return;
        }
        _course = new Course(DateTime.UnixEpoch.AddSeconds(match.Now));
        foreach (var piece in _course.Pieces)
            match.Scenery.Put(piece);
    }

    public override MatchSettings Settings { get; } = Usual with { Seconds = 240 };

    /// <summary>The last step is not yet the whole way: the arch of the goal comes after it.</summary>
    protected override int WayBehind(Vector3 position) => 100 * _course.StepAt(position) / _course.Steps.Count;

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        [new Hop(_course, _finishes.TryDequeue(out var seconds) ? seconds : Finishes[^1], Arrive)];

    /// <summary>The first player stands right before the first step, whoever waited there.</summary>
    public override void Prepare()
    {
        foreach (var fighter in Match.People)
            FreePlaces.TakeOffPlace(fighter);
        foreach (var fighter in Match.People.OrderBy(static person => !person.IsPlayer).ToArray())
            if (!fighter.IsPlayer)
                Match.Places.PutAtStart(fighter);
            else
                PutInFront(fighter);
    }

    public override void Begin()
    {
        Match.Talk.HideBriefing(); // the line at the top says enough
        Match.WelcomeAll(); // clients show the race's bar only for a field that comes while it runs
    }

    /// <summary>Clients ask for the places only during a race, but their result lists them.</summary>
    public override void Remind(Fighter fighter)
    {
        if (_arrived.Count > 0)
            TellRanks(fighter);
    }

    /// <summary>A player has reached a checkpoint or the goal.</summary>
    public void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        var place = touched.name == Finish ? _course.Steps[^1] : new Vector3(touched.posX, touched.posY, touched.posZ);
        var isThere = Vector3.Distance(place, fighter.Position) < DistanceToReport;
        if (!Match.IsPlaying || !isThere)
            return;
        if (touched.name == Finish)
            Arrive(fighter);
        else if (touched.name.StartsWith(SavePoint, StringComparison.Ordinal))
        {
            _saves[fighter] = touched;
            TellSavePoint(fighter);
            Match.TellScore();
        }
    }

    public override void Rescue(Fighter fighter)
    {
        if (_saves.TryGetValue(fighter, out var save))
            PutBack(fighter, save);
        else
            PutInFront(fighter);
    }

    protected override void Arrive(Fighter runner)
    {
        if (_arrived.Count == Winners || _arrived.Contains(runner))
            return;
        _arrived.Add(runner);
        base.Arrive(runner);
        TellRanks();
        Match.TellScore(); // with which clients draw the places anew
        KeepAtGoal(runner);
        if (_arrived.Count == Winners - 1)
            Tell(Runners, new("Server_JumpCourse_Hurry"), "place_lost");
    }

    public override int? FindWinner() => _arrived.Count == Winners ? WinnerAtTheEnd : base.FindWinner();

    /// <summary>Until the first checkpoint, players also read how to jump.</summary>
    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Score.Rank == 0)
            goal.Headline(new("Server_Goal_JumpCourse", Winners));
        if (!_saves.ContainsKey(reader))
            goal.Objective(new Text("Server_Goal_JumpCourse_Edge"));
    }

    /// <summary>When no player is on the way any more, those who got farthest have the places that are left.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        if (Runners.Any(static runner => runner.IsPlayer))
            return;
        foreach (var runner in Runners.OrderByDescending(static runner => runner.Score.Progress).Take(Winners - Arrived).ToArray())
        {
            Arrive(runner);
            runner.Game.clearTime = 0;
        }
    }

    /// <summary>The course stays for the next race: clients line its pieces up only in a new field, and others would lie in a heap.</summary>
    public override void CleanUp() { }

    /// <summary>Tells players who has arrived, in which order.</summary>
    /// <param name="only">The player who asked; null for all.</param>
    public void TellRanks(Fighter? only = null)
    {
        var ranks = new DisplayJumpModeRank.Result { current_goal_targetID = only == null ? _arrived[^1].Unit.id : 0 };
        for (var i = 0; i < _arrived.Count; i++)
        {
            ranks.player_IDs.Add(_arrived[i].RoomRecord.id);
            ranks.player_ranks.Add(i + 1);
        }
        if (only != null)
            only.Edge?.Send(ranks);
        else
            Match.Tell(ranks);
    }

    public void TellSavePoint(Fighter fighter) =>
        fighter.Edge?.Send(new GetJumpModeCurrentSavePoint.Result { key = _saves.GetValueOrDefault(fighter)?.name ?? "" });

    /// <summary>Onto the save point, beside whoever has just come back to it: two in one place would push each other off.</summary>
    private void PutBack(Fighter fighter, ObjectTouched save)
    {
        var (middle, way) = (new Vector3(save.posX, save.posY, save.posZ), new Vector3(save.dirX, 0, save.dirZ));
        var side = Vector3.Cross(way, Vector3.UnitY) * DistanceOnSavePoint;
        FreePlaces.TakeOffPlace(fighter);
        Vector3[] positions = [middle, middle + side, middle - side];
        fighter.PutAt(positions.FirstOrDefault(Match.Places.HasRoom, middle), way);
    }

    private void PutInFront(Fighter player) => player.PutAt(Match.Places.FindRoomNear(Front), Vector3.UnitZ);

    /// <summary>Whoever falls off the goal comes back to it.</summary>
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
