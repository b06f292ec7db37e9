using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What goes on in a room: who stands in its field, and how far the game is. It passes on what players do and tells them what became of it;
/// what they are after, and who wins, is the business of the <see cref="Rules"/>.
/// </summary>
internal sealed partial class Match
{
    /// <summary>From the verdict to the result.</summary>
    public const float EndingSeconds = 4;

    private const float ReadySeconds = 5,
        ResultSeconds = 15,
        PauseSeconds = 15,
        HurrySeconds = 3; // where nobody has to be waited for

    /// <summary>Bots are silent for so long while players read how the match is won.</summary>
    private const float SecondsToRead = 13;

    /// <summary>Seconds from the last fall to the verdict, which would hide it.</summary>
    private const double SecondsToSeeFall = 1.5;

    /// <summary>After a longer step the machine has slept, or its clock was set ahead: nobody could play meanwhile.</summary>
    private const double LongestStep = 10;

    // From one message to the next
    private const float SecondsBetweenScores = 1,
        SecondsBetweenClocks = 10;

    private static readonly Text NoRounds = new("Server_Match_NoRounds");
    private static readonly Text StillReading = new("Server_Match_StillReading");

    private readonly Room _room;
    private readonly Action<int> _fill;

    /// <summary>Players who still look at the result, beside which their clients count down to the next match.</summary>
    private readonly HashSet<long> _readers = [];
    private readonly MatchMusic _music;
    private double _until = double.PositiveInfinity,
        _beganAt,
        _toldClockAt,
        _toldScoreAt;
    private bool _isScoreOld;

    /// <summary>Who has won, and since when that is known. Nothing counts any more, and all look on until the last one has fallen.</summary>
    private (int Winner, double At)? _decision;

    /// <param name="fill">Brings more of the bots into the room, until it is worth playing, but to no more than that number.</param>
    public Match(Room room, double now, Action<int> fill)
    {
        (_room, _fill, Now) = (room, fill, now);
        _ground = Ground.Of(room.Record.mapID, IsWorkshop ? room.Plot : room.Plot?.Copy());
        Field = new TField { id = room.Record.id, dataID = room.Record.mapID };
        SkillOffers = new SkillOffers(this);
        Talk = new MatchTalk(this);
        Places = new FreePlaces(this);
        Targets = new Targets(this);
        Teams = new Teams(this);
        Scenery = new Scenery(this);
        Combat = new Combat(this);
        Result = new MatchResult(this);
        _arrows = new Waymarks(this);
        _music = new MatchMusic(this);
        _stuckRescue = new StuckRescue(this);
        Rules = Rules.For(this);
        Things = new Things(this, _ground.Things);
        foreach (var player in room.Record.players)
            if (BotRoster.IsBot(player.id)) // the others come with their clients
                Add(player, owner: null);
        // The player who opened a room chooses when it begins. The server's own do not wait for long.
        if (!Rules.Settings.StartsByItself && Rules.Settings.IsGame && IsHostedByBot)
            (Record.stateTimer, _until) = (PauseSeconds, now + PauseSeconds);
    }

    public Rules Rules { get; private set; }

    /// <summary>Shares out foes and turns to strike among the bots.</summary>
    public Targets Targets { get; }

    /// <summary>The two sides of modes that have equal ones.</summary>
    public Teams Teams { get; }
    public SkillOffers SkillOffers { get; }
    public Scenery Scenery { get; }
    public Combat Combat { get; }
    public MatchResult Result { get; }
    public TRoom Record => _room.Record;
    public double Now { get; private set; }
    public bool IsIdle => Record.state == RoomState.IDLE;
    public bool IsPlaying => Record.state == RoomState.PLAYING && _decision == null;

    /// <summary>The match is decided, and nobody waits for the next one yet.</summary>
    public bool IsDecided => _decision != null || Record.state >= RoomState.WILL_ENDED;

    /// <summary>The player has come after the decision, and waits for the next match.</summary>
    public bool IsTooLate(Fighter fighter) => fighter.Owner is { } player && _room.IsTooLate(player);

    /// <summary>Seconds until the next match if nobody closes the result early.</summary>
    public float SecondsToNext =>
        PauseSeconds
        + Record.state switch
        {
            RoomState.ENDED => (float)(_until - Now),
            RoomState.WILL_ENDED => (float)(_until - Now) + ResultSeconds,
            _ => EndingSeconds + ResultSeconds,
        };

    /// <summary>The sides are made, and the match begins in a moment or has begun.</summary>
    public bool IsOn => Record.state == RoomState.FINAL_READY || IsPlaying;

    /// <summary>Whoever chooses something now is done before the match begins.</summary>
    public bool HasTimeToChoose => IsIdle || Record.state == RoomState.FINAL_READY && _until > Now + ReadySeconds;

    /// <summary>No other match follows in this room: it has only one round, or its players go on to another stage.</summary>
    public bool HasNoNextMatch =>
        Record.state >= RoomState.WILL_ENDED
        && (Rules.Settings.StartsByItself || People.Any(static person => person.Owner is { NextStage: > 0 }));

    /// <summary>
    /// Whether the player can have seen what happened then. What comes sooner over a slow line was meant for what stood there before.
    /// </summary>
    public bool HasSeen(Fighter fighter, double at) => Now > at + (fighter.Edge?.Latency ?? 0) / 1000.0;

    private bool IsHostedByBot => BotRoster.IsBot(Record.masterPlayerID);

    public bool IsTimeUp => (_decision?.At ?? Now) >= _until;

    public double SecondsPlayed => (_decision?.At ?? Now) - _beganAt;

    /// <summary>A full room makes way for a player, but the hunted leave last: who comes late joins the hunters.</summary>
    public bool LeavesLast(long playerID) => IsPlaying && Living(Rules.Humans).Any(person => person.RoomRecord.id == playerID);

    public void Step(double now)
    {
        if (IsPlaying && now - Now is > LongestStep and var slept)
            (_beganAt, _until) = (_beganAt + slept, _until + slept);
        var seconds = (float)Math.Min(now - Now, 0.5);
        Now = now;
        if (Record.stateTimer > 0 && _until - now is > 0 and < float.MaxValue and var left)
            Record.stateTimer = (float)left; // a player who joins now sets the clock by it
        if (Record.state <= RoomState.PLAYING && _decision == null)
            StepField(seconds);
        else if (Record.state <= RoomState.WILL_ENDED)
            foreach (var bot in _bots.Values)
                bot.Step(seconds); // who flies still lands
        if (IsPlaying)
        {
            StepSeconds();
            Rules.Step(seconds);
        }
        else if (Record.state == RoomState.FINAL_READY && _until > now + ReadySeconds && !SkillOffers.AreOpen)
            Hasten(_until - now - ReadySeconds); // nobody has to be waited for any more
        SkillOffers.Step();
        Talk.Step();
        _music.Step();
        if (_isScoreOld && now - _toldScoreAt >= SecondsBetweenScores)
            TellScore();
        if (IsPlaying && now - _toldClockAt >= SecondsBetweenClocks && _until - now is > 0 and < float.MaxValue)
            TellClock(); // a client's clock falls behind with every stall
        if (IsPlaying && Rules.FindWinner() is { } winner)
            Decide(winner);
        else if (_decision == null && now >= _until)
            Advance();
        if (_decision is { } decision && now >= Combat.FellAt + SecondsToSeeFall)
        {
            Result.Announce(decision.Winner);
            _decision = null;
            Enter(RoomState.WILL_ENDED, EndingSeconds);
        }
    }

    /// <summary>The room's master does not want to wait.</summary>
    public void Start(Player player)
    {
        if (player.ID != Record.masterPlayerID || !IsIdle)
            return;
        if (Rules.Settings.IsGame && _readers.Count == 0)
            Advance();
        else
            Talk.ShowCaption(Rules.Settings.IsGame ? StillReading : NoRounds, to: Find(player));
    }

    /// <summary>What the clock shows; -1, for none, where the time does not matter.</summary>
    private float SecondsLeft => _until < double.MaxValue ? (float)(_until - Now) : -1;

    /// <summary>Takes so many seconds off the clock.</summary>
    public void Hasten(double seconds)
    {
        _until = Math.Max(Now, Math.Min(_until, double.MaxValue) - seconds);
        TellClock();
    }

    /// <summary>A player has closed the result, and comes back into the field.</summary>
    public void HandleReady(Player player)
    {
        if (HasNoNextMatch)
            return;
        if (Record.state == RoomState.ENDED || IsIdle)
            Talk.HideBriefing(Find(player)!); // what stood beside the result goes with it
        if (Record.state == RoomState.ENDED)
            Advance(); // until then the field has no controls; others' results stay open
        StopWaitingFor(player.ID);
    }

    /// <summary>
    /// When nobody reads the result any more, a player who is the host chooses when the next match begins, as with the first one; otherwise it
    /// need not wait.
    /// </summary>
    private void StopWaitingFor(long reader)
    {
        _readers.Remove(reader);
        if (_readers.Count > 0)
            return;
        if (Record.state == RoomState.ENDED && !HasNoNextMatch)
            Advance(); // who came too late for the result waits already
        if (!IsIdle || !Rules.Settings.IsGame)
            return;
        if (IsHostedByBot)
            Hasten(Math.Max(0, _until - Now - HurrySeconds));
        else
            Wait(RoomState.IDLE);
    }

    private void Decide(int winnerTeam)
    {
        _decision = (winnerTeam, Now);
        Combat.WithdrawRevivals();
        SkillOffers.Close();
        foreach (var bot in _bots.Values)
            bot.Halt();
        foreach (var person in People)
            _arrows.Lead(person, aim: null);
    }

    /// <summary>Only a PvE match can be given up.</summary>
    public void GiveUp()
    {
        if (IsPlaying && RoomMode.isPVEMode(Record.mode))
            Decide(Rules.Zombies);
    }

    /// <summary>Sends everybody the score within a second.</summary>
    public void TellScoreSoon() => _isScoreOld = true;

    /// <summary>Sends everybody the score.</summary>
    public void TellScore()
    {
        (_isScoreOld, _toldScoreAt) = (false, Now);
        if (Record.state == RoomState.PLAYING)
            Result.WriteScores();
        _room.TellChange();
    }

    /// <summary>Puts into the record what that player is after.</summary>
    public void WriteGoal(Player reader)
    {
        Record.scoreText = "";
        Record.objectives.Clear();
        Record.winnerTeam = Result.WinnerTeam;
        if (Find(reader) is not { } fighter)
            return;
        if (Record.state == RoomState.PLAYING)
            Rules.WriteGoal(fighter, new Goal(Record, reader.Language));
        else
            Record.winnerTeam = SideToGreet(fighter);
    }

    /// <summary>The result greets everybody on the side that it names, but on the same side some may have won and others lost.</summary>
    private int SideToGreet(Fighter reader) =>
        reader.HasWon ? reader.Game.team
        : reader.Game.endGameState == Rules.Lost ? Rules.OpponentsOf(reader.Game.team)
        : Result.WinnerTeam;

    /// <summary>Sends every player the whole field again.</summary>
    public void WelcomeAll()
    {
        foreach (var fighter in People.Where(static fighter => fighter.IsPlayer).ToArray())
            Welcome(fighter.Owner!);
    }

    /// <summary>Says how the match is won.</summary>
    public void Explain(Fighter? only = null)
    {
        if ((Rules.Settings.Explanation ?? $"ModeHelp_{Rules.PlayedMode(Record)}") is not "" and var key)
        {
            Talk.ShowBriefing(key, $"ModeIcon/modeicon_{Rules.PlayedMode(Record)}.png", only, Rules.Settings.SecondsOfExplanation);
            Talk.BotSpeaksUntil = Now + SecondsToRead;
        }
    }

    /// <summary>Goes on to the next state of the room.</summary>
    private void Advance()
    {
        switch (Record.state)
        {
            case RoomState.IDLE when _readers.Count > 0 && !IsHostedByBot && !_readers.Contains(Record.masterPlayerID):
                _readers.Clear(); // they have had their time, and the host need not wait for them any more
                Wait(RoomState.IDLE);
                break;
            case RoomState.IDLE:
                LineUp();
                break;
            case RoomState.FINAL_READY:
                BeginRound();
                break;
            case RoomState.PLAYING:
                Decide(Rules.WinnerAtTheEnd);
                break;
            case RoomState.WILL_ENDED:
                ShowResult();
                break;
            case RoomState.ENDED:
                ReturnToStart();
                break;
        }
    }

    private void LineUp()
    {
        _readers.Clear(); // the field hides the result
        if (_beganAt > 0)
            Talk.HideBriefing(); // it stood beside that
        RenewGround();
        if (Rules.Settings.HasBots)
            _fill(Rules.Crowd);
        BeginAnew();
        Rules.Prepare();
        Teams.ShareOut();
        foreach (var person in People.ToArray())
            Rules.HandleJoined(person);
        if (Rules.Settings.IsRace)
            foreach (var person in People)
                person.Freeze();
        if (Rules.Settings.StartsByItself)
            foreach (var fighter in _fighters)
                Update(fighter, isCarried: true);
        Enter(
            RoomState.FINAL_READY,
            Rules.Settings.StartsByItself ? HurrySeconds
                : SkillOffers.AreOpen ? SkillOffers.SecondsToChoose
                : ReadySeconds
        );
        if (!Rules.Settings.StartsByItself)
            WelcomeAll(); // a new field turns each view to where the player stands now, and has no marks of the match before
        if (!SkillOffers.AreOpen)
            Explain(); // who chooses a skill reads it after that
        foreach (var person in People.Where(static person => person.IsPlayer))
            Rules.Remind(person);
    }

    private void BeginRound()
    {
        (_beganAt, _second) = (Now, 0);
        Enter(RoomState.PLAYING, _room.CustomMap is { duration: > 0 } map ? map.duration : Rules.Settings.Seconds);
        if (Rules.Settings.IsRace)
            foreach (var person in People)
            {
                person.Unfreeze();
                Update(person);
            }
        Rules.Begin();
        Tell(new PlaySound { soundID = "match_start" });
        TellScore();
    }

    private void ShowResult()
    {
        _readers.UnionWith(People.Where(person => person.IsPlayer && !IsTooLate(person)).Select(static person => person.RoomRecord.id));
        if (Rules.Settings is { HasWeapons: false } or { HasEqualSides: true })
            foreach (var person in People)
                person.Game.storyWeaponDataID = 0; // the result has a place for weapons only beside one side's names
        Enter(RoomState.ENDED, ResultSeconds);
        Rules.HandleResultShown();
        if (HasNoNextMatch)
            _until = double.PositiveInfinity; // another round takes another room, and is paid for again
        _music.HandleEnded();
    }

    private void ReturnToStart()
    {
        RenewRules();
        BeginAnew();
        foreach (var fighter in _fighters)
            Update(fighter, isCarried: true);
        _music.HandleNextRound();
        Tell(new SetCamera()); // back from the camera of the end; a player who builds then gets another one
        if (IsWorkshop)
            Wait(RoomState.IDLE);
        else
            Enter(RoomState.IDLE, PauseSeconds);
    }

    /// <summary>
    /// The next match gets new rules, so that nothing is left of the last one but what <see cref="Rules.TakeOver"/> keeps.
    /// </summary>
    private void RenewRules()
    {
        var last = Rules;
        last.CleanUp();
        Rules = Rules.For(this);
        Rules.TakeOver(last);
    }

    /// <summary>As before the first match: nothing lies about or counts any more, and all stand at the start.</summary>
    private void BeginAnew()
    {
        Things.BeginAnew();
        (Record.scoreText, Record.scoreText2, Record.objectiveParam1, Record.objectiveParam2) = ("", "", 0, 0);
        foreach (var fighter in _fighters.OrderBy(static fighter => !fighter.IsPlayer))
        {
            Rules.MakeHuman(fighter);
            (fighter.Unit.dead, fighter.Unit.rescueDelay) = (false, Fighter.Untouchable);
            (fighter.Score, fighter.Foe) = (new Score(), null);
            if (fighter.IsPlayer)
                fighter.RoomRecord.@public?.level = fighter.Owner.Public.level;
            if (!IsWorkshop) // there all go on building where they were
                Places.PutAtStart(fighter);
        }
    }

    private void Enter(int state, float seconds)
    {
        (Record.state, Record.stateTimer, _until) = (state, float.IsFinite(seconds) ? seconds : -1, Now + seconds);
        _room.TellChange();
        TellClock();
    }

    /// <summary>Sets the clients' clocks, which stand still while a cut scene runs.</summary>
    public void TellClock()
    {
        _toldClockAt = Now;
        foreach (var person in People)
            person.Edge?.Send(new TimerUpdated { timer = IsTooLate(person) ? SecondsToNext : SecondsLeft });
    }
}
