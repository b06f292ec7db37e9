using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Humans hide as things. Whoever is hidden at the end, or among the last two, wins. The first seekers win when all are found.
/// </summary>
internal sealed class HideAndSeek(Match match) : Rules(match), IActionRules
{
    private const int PeoplePerSeeker = 8,
        LastToWin = 2,
        SecondsToHide = 20,
        SecondsForBotsToHide = 10,
        SecondsPerNote = 12,
        Blow = 50; // of a hider's health, which is 100: the second one finds

    private const float SecondsToTurn = 2,
        SecondsOfFright = 3;

    // In blocks: from a note to the thing that hums, and from a hider to a seeker who is worth a warning
    private const float DistanceToNote = 1.5f,
        DistanceToWatch = 2.5f;

    /// <summary>
    /// How likely a bot that has had a look pokes a thing that stands alone, with no other like it around, or one under a note.
    /// </summary>
    private const float SuspicionAlone = 5,
        SuspicionUnderNote = 1;

    private static readonly Text HowToHide = new("Server_HideAndSeek_Hide");

    private readonly SeekerWaitScreen _waitScreen = new(match);
    private readonly Disguises _disguises = new(match);
    private readonly Props _props = new(match);

    /// <summary>Hiders beside whom a seeker stands, and who know it.</summary>
    private readonly HashSet<Fighter> _watched = [];

    /// <summary>Who found each hider, and whether so late that the hider had won already.</summary>
    private readonly Dictionary<Fighter, (Fighter By, bool IsSafe)> _finds = [];
    private Fighter[] _hiders = [],
        _lastHiders = [];
    private int _secondsToHide = SecondsToHide;
    private TUnit? _note;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 130,
            HasWeapons = false,
            IsQuiet = true, // things do not talk
            ChasersPerPlayer = 1, // the others go on looking
            WorthOfKill = 50,
            WorthOfStep = 1, // for each second in which somebody was hidden
        };

    private int SeekersAtFirst => Math.Max(1, Match.People.Count() / PeoplePerSeeker);
    private bool AreEyesOpen => Match.IsPlaying && Match.SecondsPlayed >= _secondsToHide;

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        bot.IsZombie
            ? [new Chase(), new Search(() => _props.Things.Concat(Living(Humans).Select(static hider => hider.Unit)), SuspicionOf)]
            : [new Hide(() => _props.FindHidingPlace(bot.Unit.dataID, bot.Position))];

    public override void TakeOver(Rules last) => _lastHiders = ((HideAndSeek)last)._hiders;

    /// <summary>Players who hid last time seek now. Whoever is new in the room hides first.</summary>
    public override void Prepare()
    {
        _props.Scatter(_disguises.Kinds);
        var people = Match.People.OrderBy(person =>
            !person.IsPlayer ? 1
            : _lastHiders.Contains(person) ? 0
            : 2
        );
        _hiders = people.Skip(SeekersAtFirst).ToArray();
    }

    public override void Begin()
    {
        if (!Match.HasRunningPlayer)
            _secondsToHide = SecondsForBotsToHide; // who seeks sees nothing meanwhile
        foreach (var hider in Match.PlayersIn(Humans))
            _disguises.Offer(hider);
    }

    public override void HandleJoined(Fighter fighter)
    {
        if (_hiders.Contains(fighter) || !Match.IsPlaying && Living(Zombies).Count() >= SeekersAtFirst)
            _disguises.PutOn(fighter);
        else
            MakeSeeker(fighter);
    }

    public override void Remind(Fighter fighter)
    {
        if (fighter.IsZombie && !AreEyesOpen && !Match.IsDecided)
            SeekerWaitScreen.ShowTo(fighter);
        _disguises.Remind(fighter);
    }

    public override void HandleSecond(int second)
    {
        foreach (var hider in Living(Humans))
            hider.Score.Progress = second;
        if (second > _secondsToHide)
        {
            if (second % SecondsPerNote == 0 && Living(Humans).Any())
                Hum();
            WarnWatched();
            return;
        }
        foreach (var seeker in Living(Zombies))
            _waitScreen.Count(seeker, _secondsToHide - second);
        Match.TellScore(); // the goal counts down
        if (second < _secondsToHide)
            return;
        _disguises.Close();
        Tell(Living(Humans), new("Server_HideAndSeek_Seek"), "danger");
        Tell(Living(Zombies), new("Server_HideAndSeek_Search"), "danger");
    }

    /// <summary>Warns a hidden player once each time a seeker comes near. Any reason to run takes the warning's place.</summary>
    private void WarnWatched()
    {
        foreach (var hider in Match.PlayersIn(Humans))
            if (
                hider.SeenFrom > 0
                || Match.Nearest(Living(Zombies), hider.Position) is not { } seeker
                || Vector3.Distance(seeker.Position, hider.Position) > DistanceToWatch
            )
                _watched.Remove(hider);
            else if (_watched.Add(hider))
                Match.Talk.ShowCaption(new("Server_HideAndSeek_Watched"), Priority.Hint, hider, "watched");
    }

    /// <summary>A hider hums: a note shows where. Whoever slips away in time is safe.</summary>
    private void Hum()
    {
        var hider = ServerRandom.Pick(Living(Humans).ToArray());
        _note = Match.Scenery.Flash(UnitRows.Note, hider.Position, SecondsPerNote - 1);
        Tell([hider], new("Server_HideAndSeek_Humming"), "watched");
    }

    public override void Step(float seconds)
    {
        if (AreEyesOpen)
            foreach (var hider in Living(Humans))
                _disguises.Show(hider);
    }

    /// <summary>
    /// Bots know only what everybody sees: whether a note hangs there, and how many others like it stand around. The more of them seek, the less
    /// each suspects, or the last hiders would have no chance.
    /// </summary>
    private float SuspicionOf(TUnit thing) =>
        IsUnderNote(thing) ? SuspicionUnderNote : SuspicionAlone / MathF.Pow(1 + _props.CountLike(thing), 2) / Living(Zombies).Count();

    private bool IsUnderNote(TUnit thing) =>
        _note != null && Vector3.Distance(Fighter.PositionOf(_note), Fighter.PositionOf(thing)) < DistanceToNote;

    public SelectObject.Result Disguise(Fighter fighter, SelectObject choice)
    {
        var answer = _disguises.Choose(fighter, choice);
        if (!answer.re_roll)
        {
            Match.Explain(fighter); // again: the choice lay over it
            Match.Talk.ShowCaption(HowToHide, Priority.Hint, fighter);
        }
        return answer;
    }

    public void HandleSkill(Fighter fighter, int skill)
    {
        if (skill == SkillIDs.HIDEANDSEEK_FREEZE && Match.IsPlaying && !fighter.IsZombie && !fighter.Unit.dead)
            _disguises.Settle(fighter, !fighter.Game.observing);
    }

    public void HandleMissed(Fighter attacker, TUnit? thing)
    {
        if (AreEyesOpen && attacker.IsZombie)
            _props.HandleBlow(attacker, thing);
    }

    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        AreEyesOpen && attacker.IsZombie && base.CanReach(attacker, target, skill);

    public override int DamageOf(Fighter attacker, Fighter target, int skill) => Blow;

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        _disguises.Settle(target, isSettled: false);
        if (target.Unit.hp > 0)
        {
            Match.Things.Buffs.Give(target, BuffRows.Fast, SecondsOfFright);
            Tell([target], new("Server_HideAndSeek_Hit"), "danger");
            return;
        }
        attacker.Score.Kills++;
        Match.Talk.ShowInKillFeed(attacker, target);
        Match.Combat.KnockOut(target);
        _finds[target] = (attacker, Living(Humans).Count() < LastToWin);
        if (IsUnderNote(target.Unit))
        {
            Match.Scenery.TakeAway(_note!);
            _note = null;
        }
        target.Become(target.RoomRecord.@public?.avatar?.dataID ?? ItemIDs.AVATAR_1);
        Tell([attacker], new("Server_HideAndSeek_YouFound", target.Name), "well_done");
    }

    public override void HandleRisen(Fighter fighter)
    {
        if (fighter.IsZombie)
            return;
        MakeSeeker(fighter);
        Tell([fighter], new("Server_HideAndSeek_SeeksNow"), "danger");
    }

    private void MakeSeeker(Fighter fighter)
    {
        fighter.SeenFrom = Fighter.Far;
        MakeZombie(fighter, SecondsToTurn);
        fighter.Unit.clothes?.weapon = Armoury.Paw(); // it meets only what one aims at
        if (!AreEyesOpen)
            fighter.Freeze();
    }

    public override int? FindWinner() => Living(Humans).Any() ? null : Zombies;

    protected override bool HasWon(Fighter fighter, int winnerTeam) =>
        _finds.TryGetValue(fighter, out var find) ? find.IsSafe : base.HasWon(fighter, winnerTeam);

    /// <summary>Whoever was found is human again: the result lists together those who hid, and the first seekers.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        foreach (var hider in _finds.Keys.Where(Match.Fighters.Contains))
        {
            MakeHuman(hider);
            Match.Update(hider);
        }
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var (left, hidden) = (_secondsToHide - (int)Match.SecondsPlayed, Living(Humans).Count());
        var state =
            _finds.ContainsKey(reader) ? "_Found"
            : reader.IsZombie ? "_Seeker"
            : reader.SeenFrom > 0 ? "_Seen"
            : hidden <= LastToWin ? "_Safe_Hidden"
            : "";
        goal.Headline(new("Server_Goal_HideAndSeek" + state, Settings.WorthOfKill));
        goal.Objective(new Text("Server_Goal_HideAndSeek_" + (left > 0 ? "Soon" : "Left"), left > 0 ? left : hidden));
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        _finds.TryGetValue(reader, out var find)
            ? new Text("Server_End_HideAndSeek_Found" + (find.IsSafe ? "Late" : ""), find.By.Name, reader.Score.Progress).In(language)
        : reader.Game.team == Humans ? new Text("Server_End_HideAndSeek_Hidden").In(language)
        : base.WhyEnded(reader, winnerTeam, language);
}
