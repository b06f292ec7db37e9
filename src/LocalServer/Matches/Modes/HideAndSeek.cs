using System.Numerics;
using Hubbub.LocalServer.Players;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Some become things among other things, and the rest look for them, with those who were found. Who is never found has won, and so have the
/// last two hidden. If all are found, whoever has found somebody has won, too. A seeker who hits a real prop takes damage.
/// </summary>
internal sealed class HideAndSeek : Rules
{
    /// <summary>What a hider gets for keeping still before a seeker's eyes.</summary>
    public const int PluckForKeepingStill = 5;

    private const int PlayersPerSeeker = 5,
        LastOnesToWin = 2;

    private const int SeekerDamage = 50; // the second hit finds a hider

    /// <summary>What a hider gets for a noise near a seeker.</summary>
    private const int PluckForNoise = 10;

    private const int HiderSpeed = 900; // seekers are a little faster

    private const float DistanceToBeHeard = 14,
        DistanceToFound = 2;

    /// <summary>So soon after a find, a swing beside the found one was still meant for that one.</summary>
    private const double SecondsToLetGo = 0.8;

    /// <summary>The seeker touches it or stands on it, and a swing straight ahead goes past it.</summary>
    private const float DistanceOfTouch = 1.4f;

    private const float SecondsDizzyAfterHit = 1.2f,
        SecondsToReadFind = 3; // with the button still held, the next swing is one into the air

    private const double SecondsForPlayersToHide = 20,
        SecondsForBotsToHide = 10, // they know where to go, and who seeks sees nothing meanwhile
        SecondsToLookOn = 5,
        SecondsToChangeSides = 2, // bots need not read what has happened
        SecondsBetweenTeases = 6;

    /// <summary>Until a hider hums. A player who seeks wants something to go by.</summary>
    private const double SecondsToFirstNote = 5,
        SecondsToFirstNoteForBots = 18;

    // Half-way all hiders turn into something else
    private const double SecondsToChange = 62,
        SecondsOfChange = 12;

    private static readonly Text StayHidden = new("Server_Goal_HideAndSeek");
    private static readonly Text FindAll = new("Server_Goal_HideAndSeek_Seeker");
    private static readonly Text FindOne = new("Server_Goal_HideAndSeek_SeekerFirst");
    private static readonly Text FindAnother = new("Server_Goal_HideAndSeek_Found");
    private static readonly Text WinIsSafe = new("Server_Goal_HideAndSeek_Safe");
    private static readonly Text WinIsSafeHidden = new("Server_Goal_HideAndSeek_Safe_Hidden");
    private static readonly Text StillHidden = new("Server_Goal_HideAndSeek_Left");
    private static readonly Text Choosing = new("Server_Goal_HideAndSeek_Choosing");
    private static readonly Text SeekersCome = new("Server_Goal_HideAndSeek_Soon");
    private static readonly Text EyesShut = new("Server_Goal_HideAndSeek_EyesShut");
    private static readonly Text SeekLoose = new("Server_HideAndSeek_Seek_Loose");
    private static readonly Text Search = new("Server_HideAndSeek_Search");
    private static readonly Text Hide = new("Server_HideAndSeek_Hide");
    private static readonly Text Seek = new("Server_HideAndSeek_Seek");
    private static readonly Text Found = new("Server_HideAndSeek_Found");
    private static readonly Text FoundLast = new("Server_HideAndSeek_FoundLast");
    private static readonly Text YouFound = new("Server_HideAndSeek_YouFound");
    private static readonly Text NothingThere = new("Server_HideAndSeek_NothingThere");
    private static readonly Text Hit = new("Server_HideAndSeek_Hit");
    private static readonly Text[] Caught = [.. Text.StartingWith("Server_HideAndSeek_Caught_")];
    private static readonly Text[] Helps = [.. Text.StartingWith("Server_HideAndSeek_Helps_")];
    private static readonly Text OnceMore = new("Server_HideAndSeek_OnceMore");
    private static readonly Text Teased = new("Server_HideAndSeek_Teased");
    private static readonly Text TooFar = new("Server_HideAndSeek_TooFar");
    private static readonly Text SeeksNow = new("Server_HideAndSeek_SeeksNow");
    private static readonly Text ChangeHider = new("Server_HideAndSeek_Change");
    private static readonly Text ChangeSeeker = new("Server_HideAndSeek_Change_Seeker");
    private static readonly Text Pluck = new("Server_Goal_HideAndSeek_Pluck");
    private static readonly Text PluckPays = new("Server_HideAndSeek_PluckPays");
    private static readonly Text WasFound = new("Server_End_HideAndSeek_Found");
    private static readonly Text FoundNobody = new("Server_End_HideAndSeek_FoundNobody");
    private static readonly Text NeverFound = new("Server_End_HideAndSeek_Hidden");
    private static readonly Text WasFoundLate = new("Server_End_HideAndSeek_FoundLate");
    private static readonly Text WasFoundLast = new("Server_End_HideAndSeek_FoundLast");
    private static readonly Text FoundByYou = new("Server_End_HideAndSeek_FoundByYou");
    private static readonly Text FoundLastByYou = new("Server_End_HideAndSeek_FoundLastByYou");
    private static readonly Text LongestWin = new("Server_Result_HideAndSeek_LongestWin");
    private static readonly Text FindersWin = new("Server_Result_HideAndSeek_FindersWin");
    private static readonly Text HidFor = new("Server_Result_HideAndSeek_Hid");
    private static readonly Text FoundSome = new("Server_Result_HideAndSeek_Found");
    private static readonly Text HadPluck = new("Server_Result_HideAndSeek_Pluck");

    private readonly Dictionary<Fighter, Vector3> _places = [];

    private readonly Dictionary<Fighter, double> _teased = [];

    /// <summary>Hiders who seek now.</summary>
    private readonly Dictionary<Fighter, Find> _found = [];

    /// <summary>On which side each player began the last round. Now it is the other one's turn.</summary>
    private readonly Dictionary<Fighter, int> _lastSides = [];
    private readonly Clutter _clutter;
    private readonly Disguises _disguises;
    private readonly Snoops _snoops;
    private readonly Hums _hums;
    private readonly Blindfolds _blindfolds;
    private readonly Splinters _splinters;
    private readonly Fidgets _fidgets;
    private Fighter? _lastFinder,
        _lastFound;
    private bool _isSeeking,
        _hasChanged;
    private double _timeToHide,
        _seeksAt = double.PositiveInfinity,
        _changesAt = double.PositiveInfinity;
    private int _toldSeconds;

    public HideAndSeek(Match match)
        : base(match)
    {
        _clutter = new Clutter(match);
        _disguises = new Disguises(match, _clutter.Kinds);
        _splinters = new Splinters(match, _clutter);
        _snoops = new Snoops(match, _clutter, _splinters, GetUp);
        _hums = new Hums(match, _clutter, _snoops);
        _blindfolds = new Blindfolds(match, _clutter);
        _fidgets = new Fidgets(match, _snoops, _hums, RunOff);
    }

    public override float Seconds => 180;

    /// <summary>Hiders have none, and seekers their paws.</summary>
    public override bool HasWeapons => false;

    /// <summary>Things do not talk.</summary>
    public override bool IsQuiet => true;

    /// <summary>Whoever finds three has done as much as a hider who lasts almost to the end: each second hidden is worth 1.</summary>
    protected override int KillWorth => 50;

    protected override int HitWorth => 0;

    protected override int ProgressWorth => 1;

    private IEnumerable<Fighter> PlayersWhoSeek => Match.PlayersIn(Zombies);
    private int SeekersAtFirst => Math.Max(1, Match.People.Count() / PlayersPerSeeker);
    private bool IsChoosing => double.IsInfinity(_seeksAt);
    private int SecondsToHide => (int)Math.Ceiling(_seeksAt - Match.Now);

    /// <summary>Who has hidden seeks.</summary>
    public override void TakeOver(Rules last)
    {
        foreach (var (person, side) in ((HideAndSeek)last)._lastSides)
            _lastSides[person] = side;
    }

    public override void Prepare()
    {
        _blindfolds.PutUpFog();
        _clutter.Scatter();
        var people = Match.People.OrderBy(TurnToSeek).ThenBy(static _ => ServerRandom.Current.Next()).ToArray();
        var seekers = SeekersAtFirst;
        foreach (var (i, person) in people.Index())
            if (i < seekers)
                MakeSeeker(person);
            else
                MakeThing(person);
        _lastSides.Clear();
        foreach (var person in people.Where(static person => person.Owner != null))
            _lastSides[person] = person.Game.team;
    }

    /// <summary>Players who hid come first, then bots and some of those who are new in the room. Who has sought may hide.</summary>
    private int TurnToSeek(Fighter person) =>
        person.Owner is not { } player ? 1
        : _lastSides.TryGetValue(person, out var side) ? (side == Humans ? 0 : 2)
        : IsNewcomer(player) || ServerRandom.Current.Next(2) == 0 ? 2
        : 1;

    public override void HandleReady() => _blindfolds.Show("Briefing_Seeker_Wait", Seconds);

    public override void Begin()
    {
        _timeToHide = Match.HasRunningPlayer ? SecondsForPlayersToHide : SecondsForBotsToHide;
        foreach (var hider in Match.PlayersIn(Humans))
            _disguises.Offer(hider);
    }

    public override void Remind(Fighter fighter)
    {
        _disguises.Remind(fighter);
        if (!_isSeeking && fighter.Unit.teamTag == Zombies)
            Blindfolds.Show(fighter, IsChoosing ? "Briefing_Seeker_Wait" : "Briefing_Seeker_Hiding", Seconds);
    }

    public SelectObject.Result Disguise(Fighter fighter, SelectObject choice) =>
        IsHidden(fighter) ? _disguises.Choose(fighter, choice) : new SelectObject.Result();

    /// <summary>Whoever was found is listed among the seekers, and looks like one. Some of them have won, and some have lost.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        _disguises.Close();
        foreach (var hider in Living(Humans))
            NoteTimeHidden(hider);
        foreach (var found in _found.Keys.Where(static person => person.Unit.teamTag == Humans))
        {
            MakeSeeker(found);
            Match.Update(found);
        }
        foreach (var person in Match.People)
            person.Game.endGameState =
                IsHidden(person) || HasHeldOut(person) || winnerTeam == Zombies && person.Score.Kills > 0 ? Won : Lost;
    }

    public override bool ComesBeforeZombies(Fighter fighter) => IsHidden(fighter);

    public override int WinnerFor(Fighter reader, int winnerTeam) => SideOfWinners(reader, winnerTeam);

    /// <summary>A hider settles down, or gets up again. A hider who sits can only turn, and the camera is free.</summary>
    public override void HandleSkill(Fighter fighter, int skill)
    {
        if (skill != SkillIDs.HIDEANDSEEK_FREEZE || !Match.IsPlaying || !IsHidden(fighter))
            return;
        var buffs = fighter.Unit.buffs!.buffs;
        fighter.Game.observing = buffs.RemoveAll(static buff => buff.dataID == BuffIDs.HIDEANDSEEK_FREEZE) == 0;
        if (fighter.Game.observing)
            buffs.Add(new TBuff { dataID = BuffIDs.HIDEANDSEEK_FREEZE, untilAt = (uint)(Match.Now + Seconds) });
        Match.Update(fighter);
        Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        if (fighter.Game.observing)
            _snoops.HandleSettled(fighter);
    }

    private void GetUp(Fighter hider)
    {
        if (hider.Game.observing)
            HandleSkill(hider, SkillIDs.HIDEANDSEEK_FREEZE);
    }

    /// <summary>A thing that vanished before a seeker's eyes would be a riddle. A seeker who comes for one who goes changes nothing.</summary>
    public override bool IsMissed(Fighter fighter) => IsHidden(fighter);

    public override void HandleJoined(Fighter fighter)
    {
        if (!Match.IsOn)
            return;
        if (Match.IsPlaying || Living(Zombies).Count() < SeekersAtFirst)
            MakeSeeker(fighter);
        else
            MakeThing(fighter);
        _lastSides[fighter] = fighter.Game.team;
    }

    /// <summary>A hider who makes a noise near a seeker has pluck. The seeker comes to look.</summary>
    public override void HandleSaid(Fighter fighter)
    {
        if (!_isSeeking || !IsHidden(fighter) || Match.Now < _teased.GetValueOrDefault(fighter) + SecondsBetweenTeases)
            return;
        if (
            Match.Nearest(Living(Zombies), fighter.Place) is not { } seeker
            || Vector3.Distance(seeker.Place, fighter.Place) > DistanceToBeHeard
        )
        {
            Match.Talk.Announce(TooFar, only: fighter);
            return;
        }
        _teased[fighter] = Match.Now;
        fighter.Score.Pluck += PluckForNoise;
        Match.Talk.Announce(Teased, fighter, PluckForNoise);
        Match.TellScore();
        _snoops.HandleNoise(fighter);
    }

    public override void Step(float seconds)
    {
        _splinters.Step();
        if (_isSeeking && !_hasChanged && Match.Now >= _changesAt)
            ChangePlaces();
        if (IsChoosing)
        {
            if (!_disguises.IsOpen)
                BeginHiding();
        }
        else if (!_isSeeking)
            CountDown();
        else
        {
            _hums.Step();
            _fidgets.Step();
        }
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit is { teamTag: Humans, dead: true })
            goal.Headline(reader == _lastFound ? FoundLast : Found);
        else if (HasHeldOut(reader))
            goal.Headline(WinIsSafe);
        else if (!IsHidden(reader) && reader.Score.Kills == 0)
            goal.Headline(_found.ContainsKey(reader) ? FindAnother : FindOne);
        else if (IsHidden(reader) && Living(Humans).Count() <= LastOnesToWin)
            goal.Headline(WinIsSafeHidden);
        else
            goal.Headline(reader.Game.team == Humans ? StayHidden : FindAll);
        if (_isSeeking && IsHidden(reader))
            goal.Objective(isDone: false, Pluck, reader.Score.Pluck);
        else if (_isSeeking)
            goal.Objective(isDone: false, StillHidden, Living(Humans).Count());
        else if (IsChoosing)
            goal.Objective(isDone: false, Choosing);
        else
            goal.Objective(isDone: false, reader.Game.team == Humans ? SeekersCome : EyesShut, SecondsToHide);
    }

    public override int? FindWinner() => Living(Humans).Any() ? null : Zombies;

    /// <summary>Things do not strike back, and a swing ends at the first one that it meets: the one that the seeker sees marked.</summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        MaySeek(attacker) && !_splinters.Stop(attacker) && base.CanReach(attacker, target, skill);

    public override int DamageOf(Fighter attacker) => SeekerDamage;

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (target.Unit.hp > 0)
        {
            _snoops.HandleHit(attacker, target);
            _places.Remove(target); // runs, once the hider's head is clear
            _hums.Hush(target);
            GetUp(target);
            if (target.Owner == null)
                Match.Things.Buffs.Give(target, BuffRows.Dizzy, SecondsDizzyAfterHit);
            Match.Talk.Announce(Hit, only: target);
            Match.Talk.Announce(OnceMore, only: attacker);
            return;
        }
        attacker.Score.Kills++;
        _hums.HandleFind(attacker);
        var left = Living(Humans).Count(other => other != target);
        _found[target] = new Find(attacker, Match.Now);
        NoteTimeHidden(target);
        Unmask(target);
        target.Game.observing = true;
        if (left > 0)
            target.Game.team = Zombies;
        else
            (_lastFinder, _lastFound) = (attacker, target);
        Match.Talk.Report(attacker, target);
        Match.KnockOut(target, target.Owner == null ? SecondsToChangeSides : SecondsToLookOn);
        if (left > 0 && target.Owner != null)
            ChangePlaces(); // which were no secret among hiders
        if (left == LastOnesToWin)
            foreach (var hider in Living(Humans))
                Match.Talk.Impress(WinIsSafeHidden, hider);
        Match.Talk.TakeBackHint(target); // the hider reads it with the goal
        Match.Talk.Announce(YouFound, attacker, target.Name);
        Match.Tell(new RoomPlayerUpdated { player = target.Player });
    }

    /// <summary>Out of the thing comes the hider, and hums no more.</summary>
    private void Unmask(Fighter found)
    {
        found.Become(found.Player.@public?.avatar?.dataID ?? ItemIDs.AVATAR_1);
        if (found.Owner == null)
            Match.Talk.Remark(found, Caught);
        _hums.Hush(found);
    }

    /// <summary>
    /// A player who was found seeks the others, rather than look on for the rest of the match. Bots help at once: the more were found, the
    /// harder it gets for the rest.
    /// </summary>
    public override void HandleRisen(Fighter fighter)
    {
        if (fighter.Unit.teamTag != Humans)
            return;
        fighter.Game.observing = false;
        fighter.Unit.buffs!.buffs.Clear();
        MakeSeeker(fighter);
        if (fighter.Owner == null)
        {
            GetOutOfThings(fighter);
            Match.Talk.Remark(fighter, Helps);
        }
        else
        {
            Match.Places.PutAtStart(fighter); // in the open
            Match.Update(fighter, isCarried: true);
            Match.Talk.Impress(SeeksNow, "danger", fighter);
        }
        Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        Match.TellScore();
    }

    private void GetOutOfThings(Fighter found)
    {
        if (_clutter.HasRoom(found.Place))
            return;
        found.PutAt(
            Match
                .Plan.Free.Where(place => _clutter.HasRoom(place) && Match.Places.HasRoom(place))
                .MinBy(place => Vector3.Distance(place, found.Place)),
            found.Facing
        );
    }

    /// <summary>
    /// A thing hurts once the swing is over; the air does not, nor what floats in it. Who has just been found is no miss.
    /// </summary>
    public override void HandleMissed(Fighter attacker, TUnit? thing)
    {
        if (thing != null && !_clutter.Things.Contains(thing))
            return;
        if (
            _found.Any(find =>
                Match.Now < find.Value.At + SecondsToLetGo && Vector3.Distance(find.Key.Place, attacker.Place) < DistanceToFound
            )
        )
            return;
        if (!MaySeek(attacker) || !attacker.Strikes.TryHit(attacker, Match.Now, StrikePause, repeats: 1))
            return;
        if (thing == null && Match.Nearest(Living(Humans), attacker.Place) is { } hider && Touches(attacker, hider.Unit))
            Match.Strike(attacker, new UnitAttacked { targetID = hider.Unit.id });
        else if (_hums.FindUnderNote(attacker) is { } humming) // whom else would it be for?
            Match.Strike(attacker, new UnitAttacked { targetID = humming.Unit.id });
        else if ((thing ?? _clutter.Things.Find(near => Touches(attacker, near))) is { } real)
        {
            _splinters.Add(attacker, real); // or else a swing past it would tell for nothing that it is real
            _fidgets.HandleBlow(attacker, real);
        }
        else if (!_found.Values.Any(find => find.Finder == attacker && Match.Now < find.At + SecondsToReadFind))
            Match.Talk.Announce(NothingThere, only: attacker);
    }

    /// <summary>Clients show none of it, but list whoever has done more above the others.</summary>
    public override (int, int, int) ColumnsOf(Fighter fighter, int side) => (WorthOf(fighter.Score), 0, 0);

    protected override int WorthOf(Score score) => base.WorthOf(score) + score.Pluck;

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        if (!_isSeeking && fighter.Game.team == Zombies)
            _blindfolds.TakeOff(); // the hiders have left
        base.Reward(fighter, winnerTeam);
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        reader == _lastFinder ? FoundLastByYou.In(language)
        : (!reader.HasWon || reader == _lastFound || reader.Score.Kills == 0) && _found.TryGetValue(reader, out var find)
            ? (
                reader == _lastFound ? WasFoundLast
                : reader.HasWon ? WasFoundLate
                : WasFound
            ).In(language, [find.Finder.Name, reader.Score.Progress])
        : IsHidden(reader) ? NeverFound.In(language)
        : winnerTeam == Zombies && !reader.HasWon ? FoundNobody.In(language)
        : base.WhyEnded(reader, winnerTeam, language);

    public override IEnumerable<string> TellDeeds(Fighter reader, string language)
    {
        if (reader.Score.Kills > 0)
            yield return FoundByYou.In(language, [reader.Score.Kills]);
        if (reader.Score.Pluck > 0)
            yield return PluckPays.In(language, [reader.Score.Pluck]);
    }

    /// <summary>Clients show no columns in this mode, so beside the tables stands who wins such a round, and what the best have done.</summary>
    public override void HandleResultShown()
    {
        var best = Match.People.OrderByDescending(static person => person.HasWon).ThenByDescending(static person => person.Game.gotEXP);
        foreach (var reader in Match.People)
            if (reader.Owner is { Language: var language })
                Match.Talk.RecountBest(
                    reader,
                    "\n",
                    hasPlaces: false,
                    (
                        Match.WinnerTeam == Humans ? LongestWin : FindersWin,
                        best.Select(person => (person, string.Join(Text.Comma.In(language), TellScore(person.Score, language))))
                    )
                );
    }

    private static IEnumerable<string> TellScore(Score score, string language)
    {
        if (score.Progress > 0)
            yield return HidFor.In(language, [MatchTalk.Clock(score.Progress)]);
        if (score.Kills > 0 || score.Progress == 0)
            yield return FoundSome.In(language, [score.Kills]);
        if (score.Pluck > 0)
            yield return HadPluck.In(language, [score.Pluck]);
    }

    /// <summary>A bot strikes only at hiders whom it has seen through.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) => !IsChanging && _snoops.FoeOf(fighter) == foe;

    public override Fighter? HunterOf(Fighter fighter) => null;

    /// <summary>A thing has no face before which one fights: a seeker strikes from wherever it stands.</summary>
    public override Vector3 ViewOf(Fighter fighter) => IsHidden(fighter) ? default : base.ViewOf(fighter);

    public override bool HasOnlookers => true;

    /// <summary>Seekers who went round a hider, or were held up by one, would give it away.</summary>
    public override bool PassesForThing(Fighter fighter) => IsHidden(fighter) && IsInPlace(fighter);

    /// <summary>Hiders go to things of their kind.</summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (fighter.Unit.teamTag == Zombies && !IsChanging)
            return _snoops.AimOf(fighter);
        if (!_places.ContainsKey(fighter))
            _places[fighter] = _clutter.TakeGap(fighter.Unit.dataID);
        return _places[fighter];
    }

    public override bool Steer(Fighter fighter, float seconds)
    {
        if (Match.IsIdle)
            return false;
        if (fighter.Unit.teamTag != Zombies)
            return (IsInPlace(fighter) || Match.Things.Buffs.Has(fighter, BuffRows.Dizzy)) && Hold(fighter);
        if (!Match.IsPlaying || !_isSeeking)
            return Hold(fighter);
        if (!IsChanging)
            return _snoops.Steer(fighter) && Hold(fighter);
        if (IsInPlace(fighter))
            _places.Remove(fighter); // strolls on
        return false;
    }

    /// <summary>Meanwhile bots who seek stroll about and see nothing.</summary>
    private bool IsChanging => Match.Now >= _changesAt && Match.Now < _changesAt + SecondsOfChange;

    private bool MaySeek(Fighter fighter) => _isSeeking && fighter.Unit.teamTag == Zombies;

    private bool IsInPlace(Fighter hider) => _places.TryGetValue(hider, out var place) && Vector3.Distance(place, hider.Place) < 0.3f;

    /// <summary>
    /// Half-way, or when one of them begins to seek, everybody turns into something else, and has to find a new place for it. Seekers see
    /// them run.
    /// </summary>
    private void ChangePlaces()
    {
        (_hasChanged, _changesAt) = (true, Match.Now);
        _hums.PauseFor(SecondsOfChange);
        _snoops.Forget(); // or a hunted hider had no time to settle
        foreach (var hider in Living(Humans).ToArray())
        {
            Match.Talk.Impress(ChangeHider, "danger", hider, (int)SecondsOfChange);
            GetUp(hider);
            hider.Unit.dataID =
                hider.Owner == null
                    ? ServerRandom.Pick(_clutter.Kinds.FindAll(kind => kind != hider.Unit.dataID))
                    : _clutter.PickNear(hider.Place, butNot: hider.Unit.dataID);
            hider.Unit.hp = hider.Unit.maxHP; // or a glance at the bar would give it away
            _places.Remove(hider);
            Match.Update(hider);
        }
        foreach (var seeker in PlayersWhoSeek.Where(MaySeek))
            Match.Talk.Impress(ChangeSeeker, "danger", seeker);
    }

    /// <summary>A bot loses its nerve, and makes for the next place among things of its kind.</summary>
    private bool RunOff(Fighter hider)
    {
        if (_clutter.FindNextPlace(hider.Unit.dataID, hider.Place) is not { } place)
            return false;
        _places[hider] = place;
        return true;
    }

    private static bool IsHidden(Fighter fighter) => fighter.Unit is { teamTag: Humans, dead: false };

    /// <summary>Was found, but so late that nothing can change the win any more.</summary>
    private bool HasHeldOut(Fighter fighter) =>
        _found.TryGetValue(fighter, out var find)
        && Living(Humans).Count() + _found.Values.Count(other => other.At > find.At) < LastOnesToWin;

    /// <summary>Hiding is easier to begin with.</summary>
    private static bool IsNewcomer(Player player) => player is { Public.level: <= 1, Data.@private.exp: 0 };

    private static bool Touches(Fighter seeker, TUnit thing) => Vector3.Distance(Fighter.PlaceOf(thing), seeker.Place) < DistanceOfTouch;

    private void NoteTimeHidden(Fighter hider) => hider.Score.Progress = (int)Math.Round(Match.SecondsPlayed);

    private void MakeThing(Fighter fighter)
    {
        fighter.Unit.dataID = ServerRandom.Pick(_clutter.Kinds);
        fighter.Unit.moveSpeed = HiderSpeed;
        fighter.PutWeaponAway();
        Match.Things.Buffs.Give(fighter, BuffRows.Unarmed);
        fighter.Game.equipSkills.Clear();
        fighter.Game.equipSkills.Add(SkillIDs.HIDEANDSEEK_FREEZE);
    }

    private void MakeSeeker(Fighter fighter)
    {
        var unit = fighter.Unit;
        Match.Things.Buffs.End(fighter, BuffRows.Unarmed);
        fighter.Become(ZombieOf(fighter));
        unit.clothes?.weapon = Armoury.Paw();
        unit.teamTag = Zombies;
        fighter.Game.team = Zombies;
        fighter.Game.equipSkills.Clear();
        if (!_isSeeking)
            unit.buffs!.buffs.Add(new TBuff { dataID = BuffIDs.HIDEANDSEEK_FREEZE, untilAt = (uint)(Match.Now + Seconds) });
    }

    /// <summary>The time to hide begins when all have their disguise.</summary>
    private void BeginHiding()
    {
        _disguises.Close();
        _seeksAt = Match.Now + _timeToHide;
        Match.Hasten(SecondsForPlayersToHide - _timeToHide); // there is always as much time to seek
        foreach (var hider in Living(Humans))
            Match.Talk.Announce(Hide, only: hider);
        _blindfolds.Show("Briefing_Seeker_Hiding", Seconds);
    }

    private void CountDown()
    {
        if (SecondsToHide == _toldSeconds)
            return;
        _toldSeconds = SecondsToHide;
        if (_toldSeconds <= 0)
            OpenEyes();
        else
            _blindfolds.TurnPage(_toldSeconds, (int)_timeToHide, Seconds);
        Match.TellScore();
    }

    private void OpenEyes()
    {
        _isSeeking = true;
        _hums.WaitFor(PlayersWhoSeek.Any() ? SecondsToFirstNote : SecondsToFirstNoteForBots);
        _fidgets.Begin();
        _changesAt = Match.Now + SecondsToChange;
        _blindfolds.LiftFog();
        _blindfolds.TakeOff();
        foreach (var person in Match.People)
            Match.Talk.Announce(
                person.Game.team != Humans ? Search
                    : person.Game.observing ? Seek
                    : SeekLoose,
                "danger",
                only: person
            );
        foreach (var seeker in Living(Zombies))
        {
            seeker.Unit.buffs!.buffs.Clear();
            Match.Update(seeker);
        }
    }

    private sealed record Find(Fighter Finder, double At);
}
