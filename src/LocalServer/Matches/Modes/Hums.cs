using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Now and then one of the hiders hums: a note hangs there for a while, and gives the seekers something to go by. Players are shown a ring with
/// several things in it, and have to look which of them is somebody. Only who finds nobody for long sees the very thing.
/// </summary>
internal sealed class Hums(Match match, Clutter clutter, Snoops snoops)
{
    private const double MostSecondsBetween = 9,
        MostSecondsBetweenForPlayers = 17, // in between they look around
        LeastSecondsBetween = 6,
        SecondsOfWarning = 4,
        SecondsPerNote = 8, // long enough to run there
        SecondsInRing = 10; // from the first step into it

    /// <summary>So many for each who is still hidden have room in the time that is left. Not every one leads to a find.</summary>
    private const double NotesPerHider = 1.1;

    /// <summary>Only then the next hider is warned, which takes the place of that news.</summary>
    private const double SecondsToReadEnd = 3;

    /// <summary>In blocks, of the ring round several things.</summary>
    private const float RadiusOfRing = 3.2f;

    /// <summary>How far from its middle the hider may be.</summary>
    private const float MostAside = 2.4f;

    /// <summary>A player who has found nobody for so long sees the very thing that hums.</summary>
    private const double SecondsOfPatience = 40,
        SecondsOfPatienceAtFirst = 12;

    /// <summary>The bots leave a note to the players who are so near, and only go there when it is about to end.</summary>
    private const float DistanceToCome = 11,
        DistanceOfReach = 2.2f;
    private const double SecondsToSetOut = 3,
        SecondsToFollow = 1;

    /// <summary>A player who has stood on one spot for so long is after no note, and the bots go there instead.</summary>
    private const double SecondsToIdle = 9;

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
    private static readonly Text InRing = new("Server_HideAndSeek_Ring");

    private readonly List<Hum> _hums = [];
    private readonly Standstills _standstills = new(match);

    /// <summary>When each player who seeks found somebody, or began.</summary>
    private readonly Dictionary<Fighter, double> _foundAt = [];

    /// <summary>The players who have been told what a ring is.</summary>
    private readonly HashSet<Fighter> _told = [];
    private Fighter? _last,
        _next;
    private double _startsAt;
    private bool _isEnd;

    private IEnumerable<Fighter> PlayersWhoSeek => match.PlayersIn(Rules.Zombies);

    /// <summary>Nobody hums before that.</summary>
    public void WaitFor(double seconds) => _startsAt = match.Now + seconds;

    /// <summary>The same, with a pause after it unless players wait for a note.</summary>
    public void PauseFor(double seconds) => WaitFor(PlayersWhoSeek.Any() ? seconds : seconds + MostSecondsBetween);

    public void Step()
    {
        if (!_isEnd && _next == null && match.Record.stateTimer < SecondsOfEnd)
        {
            _isEnd = true;
            WaitFor(Math.Max(_startsAt - match.Now, SecondsToReadEnd + SecondsOfWarning));
            foreach (var person in match.People)
                match.Talk.Announce(person.Unit.teamTag == Rules.Humans ? EndForHiders : EndForSeekers, "danger", only: person);
        }
        foreach (var player in PlayersWhoSeek)
        {
            _foundAt.TryAdd(player, match.Now);
            _standstills.Note(player, isCarried: false);
        }
        FallSilent();
        TakeNotesAway(hum => match.Now >= hum.EndsAt);
        foreach (var hum in _hums.Where(static hum => !hum.IsHeard && HasSlippedAway(hum)))
            snoops.Pass(hum.Hider, SlippedAway);
        TakeNotesAway(HasSlippedAway);
        TellBots();
        if (_next == null && match.Now >= _startsAt - SecondsOfWarning)
            ChooseNext();
        else if (match.Now >= _startsAt && (IsSettled(_next!) || match.Now >= _startsAt + SecondsToSettle))
            Start();
    }

    /// <summary>That player needs no more help for a while.</summary>
    public void HandleFind(Fighter seeker) => _foundAt[seeker] = match.Now;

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
        if (PlayersWhoSeek.ToArray() is { Length: > 0 } players && ServerRandom.Pick(players).Place is var place)
            hiders = [.. hiders.OrderBy(hider => Vector3.Distance(hider.Place, place)).Take(HidersToChooseFrom)];
        _next = ServerRandom.Pick(hiders) is { Owner: null } bot ? bot : ServerRandom.Pick(hiders); // players have more to lose, so it is their turn less often
        _startsAt = Math.Max(_startsAt, match.Now + SecondsOfWarning);
        match.Talk.Announce(AboutToHum, only: _next);
    }

    /// <summary>The note hangs above the hider, until the hider slips away from under it. Where players seek it is theirs.</summary>
    private void Start()
    {
        var hider = _next!;
        _next = null;
        WaitFor(SecondsToNext);
        if (!match.Living(Rules.Humans).Contains(hider))
            return; // found meanwhile, and perhaps a seeker by now
        TakeNotesAway(hum => hum.Hider == hider);
        _last = hider;
        var hum =
            Match.Nearest(PlayersWhoSeek, hider.Place) is { } seeker && !NeedsHelp(seeker)
                ? PutRing(hider)
                : new Hum(hider, match.Put(UnitRows.Note, hider.Place), null, match.Now);
        hum.EndsAt = match.Now + SecondsPerNote;
        _hums.Add(hum);
        if (PlayersWhoSeek.Any())
        {
            snoops.LeftToPlayers.Add(hum.Mark);
            snoops.Listen(hider, hum.Mark);
        }
        foreach (var player in PlayersWhoSeek.Where(player => hum.Ring != null && _told.Add(player)))
            match.Talk.Announce(InRing, "danger", only: player);
        snoops.Spare(hider, SecondsUnseen);
        match.Talk.Announce(Humming, "watched", only: hider);
    }

    /// <summary>The fewer were found, the more often they hum, or too many would be left.</summary>
    private double SecondsToNext =>
        _isEnd
            ? LeastSecondsBetween
            : Math.Clamp(
                match.Record.stateTimer / (NotesPerHider * match.Living(Rules.Humans).Count()),
                LeastSecondsBetween,
                PlayersWhoSeek.All(IsIdle) ? MostSecondsBetween : MostSecondsBetweenForPlayers
            );

    private bool NeedsHelp(Fighter seeker) =>
        match.Now >= _foundAt.GetValueOrDefault(seeker) + (seeker.Score.Kills == 0 ? SecondsOfPatienceAtFirst : SecondsOfPatience);

    /// <summary>Round the hider and as many real things as possible.</summary>
    private Hum PutRing(Fighter hider)
    {
        var middle = match
            .Plan.Free.Where(place => Vector3.Distance(place, hider.Place) < MostAside)
            .OrderBy(_ => ServerRandom.Current.Next())
            .MaxBy(place => clutter.Things.Count(thing => Vector3.Distance(Fighter.PlaceOf(thing), place) < RadiusOfRing));
        if (middle == default)
            middle = hider.Place;
        return new Hum(hider, match.Put(UnitRows.NoteOverRing, middle), match.Put(UnitRows.Ring, middle), match.Now);
    }

    /// <summary>Who hums in a ring stops when a player comes into it. The ring stays, for the player to look around in it.</summary>
    private void FallSilent()
    {
        foreach (var hum in _hums.Where(static hum => hum is { Ring: not null, IsSilent: false }))
            if (PlayersWhoSeek.Any(seeker => Vector3.Distance(seeker.Place, Fighter.PlaceOf(hum.Note)) < RadiusOfRing))
            {
                (hum.IsSilent, hum.EndsAt) = (true, match.Now + SecondsInRing);
                match.TakeAway(hum.Note);
            }
    }

    public bool IsHumming(Fighter hider) => _hums.Exists(hum => hum.Hider == hider);

    /// <summary>The hider in that seeker's reach over whom a note hangs.</summary>
    public Fighter? FindUnderNote(Fighter seeker) =>
        _hums.Find(hum => hum.Ring == null && Vector3.Distance(hum.Hider.Place, seeker.Place) < DistanceOfReach)?.Hider;

    private bool IsSettled(Fighter hider) => hider.Velocity == default && !snoops.IsWatched(hider);

    private static bool HasSlippedAway(Hum hum) =>
        hum.Ring is { } ring
            ? Vector3.Distance(hum.Hider.Place, Fighter.PlaceOf(ring)) > RadiusOfRing
            : !Snoops.IsUnder(hum.Hider, hum.Note);

    /// <summary>First the players have their time: to find who hums, or else to slip away. Towards the end everybody runs to the notes.</summary>
    private void TellBots()
    {
        foreach (var hum in _hums.Where(static hum => !hum.IsHeard))
        {
            if (PlayersWhoSeek.Any() ? !_isEnd && IsForPlayers(hum) : match.Now < hum.BeganAt + SecondsToSlipAway)
                continue;
            hum.IsHeard = true;
            snoops.LeftToPlayers.Remove(hum.Mark);
            snoops.HandleNoise(hum.Hider, hum.Ring == null ? hum.Note : null);
        }
    }

    private bool IsForPlayers(Hum hum) =>
        match.Now < hum.BeganAt + SecondsToSetOut
        || match.Now < hum.EndsAt - SecondsToFollow
            && PlayersWhoSeek.Any(seeker => !IsIdle(seeker) && Vector3.Distance(seeker.Place, hum.Hider.Place) < DistanceToCome);

    private bool IsIdle(Fighter seeker) => _standstills.SecondsOf(seeker) > SecondsToIdle;

    private void TakeNotesAway(Predicate<Hum> isOver)
    {
        foreach (var hum in _hums.FindAll(isOver))
        {
            match.TakeAway(hum.Note);
            if (hum.Ring != null)
                match.TakeAway(hum.Ring);
            snoops.LeftToPlayers.Remove(hum.Mark);
        }
        _hums.RemoveAll(isOver);
    }

    /// <param name="Ring">None if the note hangs over the very thing.</param>
    private sealed record Hum(Fighter Hider, TUnit Note, TUnit? Ring, double BeganAt)
    {
        public TUnit Mark => Ring ?? Note;
        public double EndsAt { get; set; }
        public bool IsSilent { get; set; }

        /// <summary>A bot has been told.</summary>
        public bool IsHeard { get; set; }
    }
}
