using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Now and then one of the hiders hums: a note hangs there for a while, and gives the seekers something to go by.</summary>
internal sealed class Hums(Match match, Snoops snoops)
{
    private const double SecondsBetween = 9,
        SecondsBetweenAtTheEnd = 6,
        SecondsOfWarning = 4,
        SecondsPerNote = 8; // long enough to run there

    /// <summary>Only then the next hider is warned, which takes the place of that news.</summary>
    private const double SecondsToReadEnd = 3;

    /// <summary>After a hider has hummed for so long and no player has found it, the bots hear it, too.</summary>
    private const double SecondsForPlayers = 32;

    /// <summary>The last hiders hum nearly all the time, and everybody would see the bots walk past them.</summary>
    private const int LastHiders = 2;
    private const double SecondsForPlayersAtLast = 12;

    /// <summary>One of so many hiders near a seeker is next. With more, the note is often too far away to be of use.</summary>
    private const int HidersToChooseFrom = 2;

    /// <summary>Only then bots hear a note where no player seeks.</summary>
    private const double SecondsToSlipAway = 3.5;

    /// <summary>For so long none of them sees who hums get up and walk.</summary>
    private const double SecondsUnseen = 2;

    /// <summary>For so long nobody hums who is still on the way to a hiding place, or whom a seeker looks at.</summary>
    private const double SecondsToSettle = 5;

    /// <summary>The last seconds, in which the hiders hum twice as often.</summary>
    private const float SecondsOfEnd = 35;

    private static readonly Text EndForHiders = new("Server_HideAndSeek_End");
    private static readonly Text EndForSeekers = new("Server_HideAndSeek_End_Seeker");
    private static readonly Text Humming = new("Server_HideAndSeek_Humming");
    private static readonly Text AboutToHum = new("Server_HideAndSeek_AboutToHum");
    private static readonly Text SlippedAway = new("Server_HideAndSeek_SlippedAway");

    private readonly List<Hum> _hums = [];

    /// <summary>For how many seconds each hider has hummed for players.</summary>
    private readonly Dictionary<Fighter, double> _hummed = [];
    private Fighter? _last,
        _next;
    private double _startsAt,
        _forAllAt;
    private bool _isEnd;

    private IEnumerable<Fighter> PlayersWhoSeek => match.PlayersIn(Rules.Zombies);

    public void Clear()
    {
        _last = _next = null;
        _isEnd = false;
        _forAllAt = double.PositiveInfinity;
        _hums.Clear(); // they went with the field
        _hummed.Clear();
    }

    /// <summary>Nobody hums before that.</summary>
    public void WaitFor(double seconds) => _startsAt = match.Now + seconds;

    /// <summary>The same, with a pause after it unless players wait for a note.</summary>
    public void PauseFor(double seconds) => WaitFor(PlayersWhoSeek.Any() ? seconds : seconds + SecondsBetween);

    public void Step(float seconds)
    {
        if (!_isEnd && _next == null && match.Record.stateTimer < SecondsOfEnd)
        {
            _isEnd = true;
            WaitFor(Math.Max(_startsAt - match.Now, SecondsToReadEnd + SecondsOfWarning));
            foreach (var person in match.People)
                match.Talk.Announce(person.Unit.teamTag == Rules.Humans ? EndForHiders : EndForSeekers, "danger", only: person);
        }
        TakeNotesAway(hum => match.Now >= hum.BeganAt + SecondsPerNote);
        foreach (var hum in _hums.Where(static hum => !hum.IsHeard && HasSlippedAway(hum)))
            snoops.Pass(hum.Hider, SlippedAway);
        TakeNotesAway(HasSlippedAway);
        TellBots(seconds);
        if (_next == null && match.Now >= _startsAt - SecondsOfWarning)
            ChooseNext();
        else if (match.Now >= _startsAt && (IsSettled(_next!) || match.Now >= _startsAt + SecondsToSettle))
            Start();
    }

    /// <summary>That hider hums no more.</summary>
    public void Hush(Fighter hider) => TakeNotesAway(hum => hum.Hider == hider);

    /// <summary>
    /// Chooses who hums next, and lets that hider know. Where players seek, it is a hider near one of them. A player who is the last one
    /// left is spared, or the hums would go on until the end.
    /// </summary>
    private void ChooseNext()
    {
        var hiders = match.Living(Rules.Humans).ToArray();
        if (hiders is [] or [{ Owner: not null }])
            return;
        if (hiders.Length > 1)
            hiders = Array.FindAll(hiders, hider => hider != _last && !snoops.IsWatched(hider));
        if (hiders is [])
            return;
        if (PlayersWhoSeek.ToArray() is { Length: > 0 } players && match.Pick(players).Place is var place)
            hiders = [.. hiders.OrderBy(hider => Vector3.Distance(hider.Place, place)).Take(HidersToChooseFrom)];
        _next = match.Pick(hiders);
        _startsAt = Math.Max(_startsAt, match.Now + SecondsOfWarning);
        match.Talk.Announce(AboutToHum, only: _next);
    }

    /// <summary>The note hangs above the hider, until the hider slips away from under it. Where players seek it is theirs.</summary>
    private void Start()
    {
        var hider = _next!;
        _next = null;
        WaitFor(_isEnd ? SecondsBetweenAtTheEnd : SecondsBetween);
        if (hider.Unit.dead)
            return;
        TakeNotesAway(hum => hum.Hider == hider);
        _last = hider;
        var note = match.Put(UnitRows.Note, hider.Place);
        _hums.Add(new Hum(hider, note, match.Now));
        if (PlayersWhoSeek.Any())
            snoops.LeftToPlayers.Add(note);
        snoops.Spare(hider, SecondsUnseen);
        match.Talk.Announce(Humming, "watched", only: hider);
    }

    private bool IsSettled(Fighter hider) => hider.Velocity == default && !snoops.IsWatched(hider);

    private static bool HasSlippedAway(Hum hum) => !Snoops.IsUnder(hum.Hider, hum.Note);

    /// <summary>Towards the end everybody runs to the notes, or a player who has found many would lose because nobody helped.</summary>
    private bool IsForAll(Fighter hider) => _isEnd || match.Now >= _forAllAt || _hummed.GetValueOrDefault(hider) >= SecondsForPlayers;

    /// <summary>First the players have their time: to find who hums, or else to slip away.</summary>
    private void TellBots(float seconds)
    {
        if (double.IsInfinity(_forAllAt) && match.Living(Rules.Humans).Count() <= LastHiders)
            _forAllAt = match.Now + SecondsForPlayersAtLast;
        foreach (var hum in _hums.Where(static hum => !hum.IsHeard))
        {
            _hummed[hum.Hider] = _hummed.GetValueOrDefault(hum.Hider) + seconds;
            if (PlayersWhoSeek.Any() ? !IsForAll(hum.Hider) : match.Now < hum.BeganAt + SecondsToSlipAway)
                continue;
            hum.IsHeard = true;
            snoops.LeftToPlayers.Remove(hum.Note);
            snoops.HandleNoise(hum.Hider, hum.Note);
        }
    }

    private void TakeNotesAway(Predicate<Hum> isOver)
    {
        foreach (var hum in _hums.FindAll(isOver))
        {
            match.TakeAway(hum.Note);
            snoops.LeftToPlayers.Remove(hum.Note);
        }
        _hums.RemoveAll(isOver);
    }

    private sealed record Hum(Fighter Hider, TUnit Note, double BeganAt)
    {
        /// <summary>A bot has been told.</summary>
        public bool IsHeard { get; set; }
    }
}
