using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// How bots seek. They go from thing to thing, look hard at each, and poke some of them. A hider sees them come, and is told what gave
/// the hider away. Some seekers smell a rat and come closer, but strike at the neighbour.
/// </summary>
/// <param name="getUp">A hider who is seen can run at once.</param>
internal sealed class Snoops(Match match, Clutter clutter, Splinters splinters, Action<Fighter> getUp)
{
    // In blocks
    private const float DistanceToLook = 2.4f,
        DistanceToSeeWalkers = 7,
        DistanceToLose = 9, // more than it takes to see one, or a seeker would change its mind at every step
        DistanceToOthersOfKind = 5,
        DistanceBetweenSeekers = 4,
        DistanceToNote = 5,
        DistanceOfStay = 1.5f,
        DistanceOfArrival = 0.3f,
        DistanceToGoOn = 4.5f, // from a player who hides: a seeker who stayed there for long should have noticed
        DistanceOfDoubt = 1.8f,
        DistanceToSlipAway = 1.5f, // from a note
        DistanceToNeighbour = 4,
        DistanceToStandAside = 3.5f, // from a note, or a seeker who listens would hide what hums
        DistanceToHear = 10,
        DistanceToMixUp = 4, // from there a seeker cannot tell which of several things has just run
        MoveThatShows = 0.3f;

    /// <summary>In blocks a second.</summary>
    private const float SpeedThatShows = 1;

    /// <summary>So many chase a hider whom they have seen. The others go on looking.</summary>
    private const int SeekersPerHider = 2;

    private const int ThingsToChooseFrom = 5,
        SidesToChooseFrom = 8,
        ThingsRemembered = 12;

    private const double SecondsToLook = 2,
        SecondsToDoubt = 1.6,
        SecondsToSuspect = 2.5,
        SecondsToGetThere = 8,
        SecondsToStay = 5,
        SecondsPerSide = 2.2,
        SecondsOfSurprise = 2,
        SecondsToTurnRound = 0.6, // many have just stood there and looked at something
        SecondsAfterHit = 3,
        SecondsNoisy = 8,
        SecondsForPlayers = 8;

    // How likely a seeker goes to a hider next, pokes a thing, and sees through a hider who keeps still
    private const float HiderChance = 0.4f,
        PokeChance = 0.4f,
        StillChance = 0.2f,
        StillChanceBesidePlayers = 0.2f, // who seeks with a player shall be of help
        DoubtChance = 0.5f,
        AloneChance = 0.6f,
        NoisyChance = 0.8f,
        CountChance = 0.35f; // for a player who sits where a seeker has looked before

    /// <summary>What is left of that for a player who sits among things of the same kind. With 0.4, teasing hardly pays.</summary>
    private const float ChanceFactorForPlayers = 0.12f;

    private static readonly Text Watched = new("Server_HideAndSeek_Watched");
    private static readonly Text Passed = new("Server_HideAndSeek_Passed");
    private static readonly Text Moved = new("Server_HideAndSeek_Moved");
    private static readonly Text Alone = new("Server_HideAndSeek_Alone");
    private static readonly Text UnderNote = new("Server_HideAndSeek_UnderNote");
    private static readonly Text Heard = new("Server_HideAndSeek_Heard");
    private static readonly Text Restless = new("Server_HideAndSeek_Restless");
    private static readonly Text SeenThrough = new("Server_HideAndSeek_SeenThrough");
    private static readonly Text[] Doubts = [.. Text.StartingWith("Server_HideAndSeek_Doubt_")];
    private static readonly Text[] Ears = [.. Text.StartingWith("Server_HideAndSeek_Hears_")];

    private readonly Dictionary<Fighter, Visit> _visits = [];
    private readonly Dictionary<Fighter, Fighter> _known = [];
    private readonly Dictionary<Fighter, double> _noises = [];
    private readonly Queue<TUnit> _seen = [];

    /// <summary>Where each hider was when a seeker last looked hard. Only one who comes again can count.</summary>
    private readonly Dictionary<Fighter, Vector3> _looks = [];

    /// <summary>Until when bots leave a hider alone: a player is about to find it, or it slips away.</summary>
    private readonly Dictionary<Fighter, double> _spared = [];

    /// <summary>Where each seeker has been standing, and since when.</summary>
    private readonly Dictionary<Fighter, (Vector3 Place, double Since)> _stays = [];

    /// <summary>Seekers who go with a player to a note, and look about beside it.</summary>
    private readonly Dictionary<Fighter, Post> _listeners = [];

    /// <summary>Notes that players run to. Bots stay beside them, or they would stand in the way and hide what hums.</summary>
    public List<TUnit> LeftToPlayers { get; } = [];

    /// <summary>The seekers know nobody any more, and look at nothing.</summary>
    public void Forget()
    {
        _listeners.Clear();
        _stays.Clear();
        _visits.Clear();
        _known.Clear();
        _looks.Clear();
    }

    /// <summary>The hider whom a seeker has seen through and not lost again.</summary>
    public Fighter? FoeOf(Fighter seeker) => _known.GetValueOrDefault(seeker);

    /// <summary>A seeker looks hard at that player, or strikes beside it.</summary>
    public bool IsWatched(Fighter player) => _visits.Values.Any(visit => visit.IsAtPlayer && visit.Hider == player);

    public void Spare(Fighter hider, double seconds) => _spared[hider] = Math.Max(_spared.GetValueOrDefault(hider), match.Now + seconds);

    public Vector3 AimOf(Fighter seeker) =>
        _listeners.TryGetValue(seeker, out var post) ? post.Place : Fighter.PlaceOf(VisitOf(seeker).Thing);

    /// <summary>
    /// The nearest bot who does not stand in the way turns round and comes, but finds nobody there for as long as it is left to the players.
    /// </summary>
    public void Listen(Fighter hider, TUnit note)
    {
        var place = Fighter.PlaceOf(note);
        var bots = match
            .Living(Rules.Zombies)
            .Where(bot => IsFree(bot, hider) && Vector3.Distance(bot.Place, place) is > DistanceToStandAside and < DistanceToHear);
        if (Match.Nearest(bots, place) is not { } listener)
            return;
        _listeners[listener] = new Post(note, listener.Place, match.Now + SecondsToTurnRound);
        match.Talk.Say(listener.Unit, "", ServerRandom.Pick(Ears));
    }

    /// <summary>A bot who chases nobody, and does not look hard at another player, who waits for what comes of it.</summary>
    private bool IsFree(Fighter seeker, Fighter hider) =>
        seeker.Owner == null
        && FoeOf(seeker) == null
        && (_visits.GetValueOrDefault(seeker) is not { IsAtPlayer: true } visit || visit.Hider == hider);

    /// <summary>The nearest bot says so and comes to look.</summary>
    /// <param name="note">Where it was, if it hangs there. The hider may slip away from under it.</param>
    public void HandleNoise(Fighter hider, TUnit? note = null)
    {
        _noises[hider] = match.Now;
        if (Match.Nearest(match.Living(Rules.Zombies).Where(bot => IsFree(bot, hider)), hider.Place) is not { } seeker)
            return;
        _visits[seeker] = new Visit(hider.Owner != null && note != null ? note : hider.Unit, hider, match.Now);
        if (!_listeners.Remove(seeker)) // who has said so already
            match.Talk.Say(seeker.Unit, "", ServerRandom.Pick(Ears));
    }

    /// <summary>
    /// A bot needs a moment to understand what it has hit, in which the hider can run. What a player has hit is the player's.
    /// </summary>
    public void HandleHit(Fighter seeker, Fighter hider)
    {
        if (seeker.Owner != null)
        {
            Spare(hider, SecondsForPlayers);
            foreach (var (other, _) in _known.Where(known => known.Value == hider).ToArray())
                _known.Remove(other);
            return;
        }
        _known[seeker] = hider;
        _stays.Remove(seeker);
        seeker.ReadyAt = match.Now + SecondsAfterHit;
    }

    /// <summary>A hunted hider who settles among others of its kind, and not too late, may be taken for one of them.</summary>
    public void HandleSettled(Fighter hider)
    {
        TUnit[] alike = [hider.Unit, .. clutter.Things.Where(thing => IsLike(thing, hider))];
        foreach (var (seeker, _) in _known.Where(known => known.Value == hider).ToArray())
            if (
                Vector3.Distance(hider.Place, seeker.Place) > DistanceToMixUp
                && ServerRandom.Pick(alike) is var taken
                && taken != hider.Unit
            )
            {
                _known.Remove(seeker);
                _visits[seeker] = new Visit(taken, hider, match.Now) { IsSuspect = true };
                match.Talk.Say(seeker.Unit, "", ServerRandom.Pick(Doubts));
            }
    }

    /// <summary>Lets a seeker look around.</summary>
    /// <returns>True while it had better stand still.</returns>
    public bool Steer(Fighter seeker)
    {
        if (_listeners.TryGetValue(seeker, out var post))
        {
            if (LeftToPlayers.Contains(post.Note))
                return LookAbout(seeker, post);
            _listeners.Remove(seeker);
        }
        if (IsBored(seeker))
        {
            _known.Remove(seeker); // somebody stands between the two
            _visits[seeker] = FindLonely(seeker);
        }
        if (FoeOf(seeker) is { } known)
        {
            if (!known.Unit.dead && !IsLeftToPlayers(known.Place) && Vector3.Distance(known.Place, seeker.Place) < DistanceToLose)
                return match.Now < seeker.ReadyAt;
            _known.Remove(seeker);
        }
        if (FindWalker(seeker) is { } walker)
            Notice(seeker, walker, Moved);
        var visit = VisitOf(seeker);
        var place = Fighter.PlaceOf(visit.Thing);
        if (Vector3.Distance(place, seeker.Place) >= DistanceToLook)
        {
            if (match.Now < visit.BeganAt + (visit.IsSuspect ? SecondsToSuspect : SecondsToGetThere))
                return false;
            _visits.Remove(seeker); // something is in the way
            if (visit is { IsSuspect: true, Hider.Unit.dead: false })
                Pass(visit.Hider);
            return false;
        }
        if (visit.IsSuspect)
        {
            StrikeAtNeighbour(seeker, visit);
            return true;
        }
        seeker.TurnTo(place);
        if (visit.Seen == null)
        {
            (visit.Seen, visit.EndsAt) = (place, match.Now + SecondsToLook);
            if (visit is { IsAtNote: true, Hider: { Unit.dead: false } humming } && IsUnder(humming, visit.Thing))
            {
                Notice(seeker, humming, UnderNote);
                return true;
            }
            if (visit is { IsAtNote: false, Hider: { Unit.dead: false } watched })
                match.Talk.Announce(Watched, "watched", only: watched);
        }
        if (match.Now < visit.EndsAt)
            return !visit.IsDoubting || Vector3.Distance(place, seeker.Place) < DistanceOfDoubt;
        _visits.Remove(seeker);
        if (visit is { IsAtNote: true, Hider.Unit.dead: false })
            Pass(visit.Hider); // slipped away in time
        else if (visit.Hider is { Unit.dead: false } hider)
            Judge(seeker, hider, visit);
        else if (ServerRandom.Current.NextSingle() < PokeChance)
            match.BotOf(seeker).Swing();
        return true;
    }

    /// <summary>Looks at what is round the note, from one side after the other.</summary>
    private bool LookAbout(Fighter seeker, Post post)
    {
        if (match.Now >= post.EndsAt)
        {
            if (FindSide(seeker, post.Note) is not { } side)
            {
                _listeners.Remove(seeker); // rather looks elsewhere than stands about
                return false;
            }
            _listeners[seeker] = post = new Post(post.Note, side, match.Now + SecondsPerSide);
        }
        if (Vector3.Distance(post.Place, seeker.Place) > DistanceOfArrival)
            return false;
        seeker.TurnTo(Fighter.PlaceOf(post.Note));
        return true;
    }

    /// <summary>Another place beside the note, where no other seeker is if possible.</summary>
    private Vector3? FindSide(Fighter seeker, TUnit note)
    {
        var middle = Fighter.PlaceOf(note);
        var others = match.Living(Rules.Zombies).Where(other => other != seeker).Select(static other => other.Place).ToArray();
        var sides = match
            .Plan.Free.Where(place => Vector3.Distance(place, middle) is > DistanceToStandAside and < DistanceToNote)
            .Where(place => Vector3.Dot(place - middle, seeker.Place - middle) > 0) // or the way there would lead past the note
            .Where(place => Vector3.Distance(place, seeker.Place) > DistanceOfStay && clutter.HasRoom(place))
            .OrderBy(place => Array.Exists(others, other => Vector3.Distance(other, place) < DistanceBetweenSeekers))
            .ThenBy(place => Vector3.Distance(place, seeker.Place))
            .Take(SidesToChooseFrom)
            .ToArray();
        return sides is [] ? null : ServerRandom.Pick(sides);
    }

    public static bool IsUnder(Fighter hider, TUnit note) => Vector3.Distance(hider.Place, Fighter.PlaceOf(note)) < DistanceToSlipAway;

    private bool IsBored(Fighter seeker)
    {
        var isStaying = _stays.TryGetValue(seeker, out var stay) && Vector3.Distance(stay.Place, seeker.Place) < DistanceOfStay;
        if (isStaying && match.Now < stay.Since + SecondsToStay)
            return false;
        _stays[seeker] = (seeker.Place, match.Now);
        return isStaying;
    }

    private void Judge(Fighter seeker, Fighter hider, Visit visit)
    {
        var isAlone = !clutter.Things.Exists(thing => IsLike(thing, hider));
        var isNoisy = match.Now < _noises.GetValueOrDefault(hider, double.NegativeInfinity) + SecondsNoisy;
        var chance =
            isAlone ? AloneChance
            : isNoisy ? NoisyChance
            : match.PlayersIn(Rules.Zombies).Any() ? StillChanceBesidePlayers
            : StillChance;
        var isCounted = _looks.TryGetValue(hider, out var place) && Vector3.Distance(place, hider.Place) < MoveThatShows;
        _looks[hider] = hider.Place;
        if (hider.Owner != null && !isAlone)
            chance =
                !hider.Game.observing ? (hider.Score.Pluck == 0 ? 0 : chance) // the first look only teaches what a look is
                : isNoisy ? chance * ChanceFactorForPlayers
                : isCounted ? CountChance
                : 0;
        var cause =
            isAlone ? Alone
            : isNoisy ? Heard
            : hider.Game.observing ? SeenThrough
            : Restless;
        if (Vector3.Distance(hider.Place, visit.Seen!.Value) > MoveThatShows)
            Notice(seeker, hider, Moved);
        else if (!visit.IsDoubting && ServerRandom.Current.NextSingle() < chance)
            Notice(seeker, hider, cause);
        else if (hider.Owner == null)
            return;
        else if (!visit.IsDoubting && (isNoisy || ServerRandom.Current.NextSingle() < DoubtChance))
            Doubt(seeker, visit);
        else if (visit.IsDoubting && FindNeighbour(seeker, hider) is { } neighbour)
            _visits[seeker] = new Visit(neighbour, hider, match.Now) { IsSuspect = true };
        else
            Pass(hider);
    }

    /// <summary>Something is odd about that thing. The seeker comes a step closer and looks once more.</summary>
    private void Doubt(Fighter seeker, Visit visit)
    {
        (visit.IsDoubting, visit.EndsAt) = (true, match.Now + SecondsToDoubt);
        _visits[seeker] = visit;
        _stays.Remove(seeker);
        match.Talk.Say(seeker.Unit, "", ServerRandom.Pick(Doubts));
    }

    /// <summary>The wrong one. It breaks only if the hider has others left to hide among.</summary>
    private void StrikeAtNeighbour(Fighter seeker, Visit visit)
    {
        _visits.Remove(seeker);
        seeker.TurnTo(Fighter.PlaceOf(visit.Thing));
        match.BotOf(seeker).Swing();
        if (visit.Hider is not { Unit.dead: false } hider)
            return;
        if (clutter.Things.Exists(thing => thing != visit.Thing && IsLike(thing, hider)))
            splinters.Add(seeker, visit.Thing);
        Pass(hider);
    }

    /// <summary>That hider got away with it, unless another seeker is already coming.</summary>
    public void Pass(Fighter hider, Text? how = null)
    {
        if (hider.Owner == null || _known.ContainsValue(hider))
            return;
        hider.Score.Pluck += HideAndSeek.PluckForKeepingStill;
        match.Talk.Announce(how ?? Passed, hider, HideAndSeek.PluckForKeepingStill);
        match.TellScore();
    }

    /// <summary>The hider may pass for one of those.</summary>
    private static bool IsLike(TUnit thing, Fighter hider) =>
        thing.dataID == hider.Unit.dataID && Vector3.Distance(Fighter.PlaceOf(thing), hider.Place) < DistanceToOthersOfKind;

    /// <summary>The nearest thing that may be the hider as well.</summary>
    private TUnit? FindNeighbour(Fighter seeker, Fighter hider) =>
        clutter
            .Things.Where(thing => Vector3.Distance(Fighter.PlaceOf(thing), hider.Place) < DistanceToNeighbour)
            .MinBy(thing => Vector3.Distance(Fighter.PlaceOf(thing), seeker.Place));

    private void Notice(Fighter seeker, Fighter hider, Text cause)
    {
        if (match.Now < _spared.GetValueOrDefault(hider) || IsLeftToPlayers(hider.Place))
            return;
        _known[seeker] = hider;
        _stays.Remove(seeker);
        _visits.Remove(seeker);
        seeker.ReadyAt = match.Now + SecondsOfSurprise;
        getUp(hider);
        match.Talk.Announce(cause, only: hider);
    }

    /// <summary>A hider who walks about before the seeker's eyes.</summary>
    private Fighter? FindWalker(Fighter seeker)
    {
        foreach (var hider in match.People)
        {
            var way = hider.Place - seeker.Place;
            if (
                hider.Unit is { teamTag: Rules.Humans, dead: false }
                && !hider.Game.observing // the client's last word may still be that it walks
                && hider.Velocity.Length() > SpeedThatShows
                && way.Length() < DistanceToSeeWalkers
                && Vector3.Dot(way, seeker.Facing) > 0
                && _known.Values.Count(known => known == hider) < SeekersPerHider
            )
                return hider;
        }
        return null;
    }

    private Visit VisitOf(Fighter seeker)
    {
        if (!_visits.TryGetValue(seeker, out var visit) || IsLeftToPlayers(Fighter.PlaceOf(visit.Thing)))
            _visits[seeker] = visit = Choose(seeker);
        return visit;
    }

    /// <summary>
    /// One of the nearest things that nobody has looked at for a while and no other seeker is at or on the way to, or a hider.
    /// </summary>
    private Visit Choose(Fighter seeker)
    {
        var hiders = match.Living(Rules.Humans);
        var things = clutter.Things.Select(static thing => (Thing: thing, Hider: (Fighter?)null));
        if (ServerRandom.Current.NextSingle() < HiderChance)
            things = hiders.Select(static hider => (hider.Unit, (Fighter?)hider));
        var others = PlacesOfOthers(seeker);
        var watched = match.PlayersIn(Rules.Humans).Where(player => Vector3.Distance(player.Place, seeker.Place) < DistanceToGoOn).ToList();
        var near = things
            .Where(each => !_seen.Contains(each.Thing) && !IsLeftToPlayers(Fighter.PlaceOf(each.Thing)))
            .Where(each => DistanceToNearest(others, each.Thing) > DistanceBetweenSeekers)
            .Where(each => !watched.Exists(player => Vector3.Distance(player.Place, Fighter.PlaceOf(each.Thing)) < DistanceToGoOn))
            .OrderBy(each => Vector3.DistanceSquared(Fighter.PlaceOf(each.Thing), seeker.Place))
            .Take(ThingsToChooseFrom)
            .ToArray();
        if (near.Length == 0)
            return FindLonely(seeker);
        var (chosen, found) = ServerRandom.Pick(near);
        _seen.Enqueue(chosen);
        if (_seen.Count > ThingsRemembered)
            _seen.Dequeue();
        return new Visit(chosen, found, match.Now);
    }

    /// <summary>A thing far from all the other seekers.</summary>
    private Visit FindLonely(Fighter seeker)
    {
        var others = PlacesOfOthers(seeker);
        var things = Enumerable.Range(0, ThingsToChooseFrom).Select(_ => ServerRandom.Pick(clutter.Things));
        return new Visit(things.MaxBy(thing => DistanceToNearest(others, thing))!, null, match.Now);
    }

    private bool IsLeftToPlayers(Vector3 place) =>
        LeftToPlayers.Exists(note => Vector3.Distance(Fighter.PlaceOf(note), place) < DistanceToNote);

    /// <summary>Where the other seekers are, and where they are going.</summary>
    private Vector3[] PlacesOfOthers(Fighter seeker)
    {
        var others = match.Living(Rules.Zombies).Where(other => other != seeker).ToArray();
        return
        [
            .. others.Select(static other => other.Place),
            .. others.Where(_visits.ContainsKey).Select(other => Fighter.PlaceOf(_visits[other].Thing)),
            .. LeftToPlayers.Select(Fighter.PlaceOf),
        ];
    }

    private static float DistanceToNearest(Vector3[] places, TUnit thing) =>
        places.Select(place => Vector3.Distance(place, Fighter.PlaceOf(thing))).DefaultIfEmpty(float.PositiveInfinity).Min();

    /// <summary>From where a seeker looks to a note, and until when.</summary>
    private sealed record Post(TUnit Note, Vector3 Place, double EndsAt);

    /// <summary>What a seeker is on the way to, or looks at.</summary>
    private sealed class Visit(TUnit thing, Fighter? hider, double beganAt)
    {
        public TUnit Thing => thing;
        public Fighter? Hider => hider;
        public double BeganAt => beganAt;

        /// <summary>Where it stood at the first look.</summary>
        public Vector3? Seen { get; set; }

        public double EndsAt { get; set; }

        /// <summary>The seeker looks once more.</summary>
        public bool IsDoubting { get; set; }

        /// <summary>The seeker comes to see who is still there.</summary>
        public bool IsAtNote => thing.dataID == UnitRows.Note;

        /// <summary>It is taken for the hider, who stands beside it.</summary>
        public bool IsSuspect { get; init; }

        public bool IsAtPlayer => Hider?.Owner != null && (Seen != null || IsSuspect);
    }
}
