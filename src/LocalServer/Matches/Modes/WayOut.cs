using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A hunt from which one can get away for good: something has to be done first, then a gate opens.</summary>
internal abstract class WayOut(Match match) : Hunt(match)
{
    private const float DistanceToGetOut = 3.2f, // a step more than the mat at the gate
        DistanceBeforeGate = 1.6f,
        BreadthOfDoor = 3, // from the middle of the gate, with both leaves
        DistanceToLeaf = 2,
        DistanceOfLastRun = 15,
        DistanceOfGuards = 3.5f; // from the open gate, so that a human has to get past them

    /// <summary>So many can stand on the podium. A player who is out waits for them, but not for long.</summary>
    protected const int Winners = 3;

    /// <summary>After the head start, for a player who does not look for trouble.</summary>
    protected const double SecondsOfPeace = 15;

    private const double SecondsToCelebrate = 4,
        SecondsToWaitForOthers = 10,
        SecondsToWaitForPlayers = 20,
        SecondsToScatter = 6,
        SecondsBetweenBots = 1.6; // they leave one by one, so that everybody can read who got out, and the last ones have to hold out

    private static readonly Text Opens = new("Server_WayOut_Opens");
    private static readonly Text OpensForZombies = new("Server_WayOut_Opens_Zombie");
    private static readonly Text Open = new("Server_WayOut_Open");
    private static readonly Text Guard = new("Server_WayOut_Guard");
    private static readonly Text Free = new("Server_WayOut_Free");
    private static readonly Text MateIsFree = new("Server_WayOut_MateFree");
    private static readonly Text Watch = new("Server_WayOut_Watch");
    private static readonly Text GotOut = new("Server_End_WayOut_Free");
    private static readonly Text AllOut = new("Server_End_WayOut_AllOut");
    private static readonly Text TooSlow = new("Server_End_WayOut_TooSlow");
    private static readonly Text LeftBehind = new("Server_End_WayOut_LeftBehind");

    private readonly Trackers _trackers = new(match, SecondsOfPeace);

    /// <summary>Stands above the gate while it is open.</summary>
    private TUnit? _light;

    private bool _isAjar;
    private double _leftAt,
        _openedAt = double.PositiveInfinity,
        _waitsUntil = double.PositiveInfinity,
        _freeAt;

    public override float Seconds => 300;

    /// <summary>One is enough.</summary>
    public override int WinnerAtTheEnd => Match.People.Any(IsOut) ? Humans : Zombies;

    /// <summary>The light stands there. The gate itself may take a little longer.</summary>
    protected bool IsOpen => _light != null;

    /// <summary>Whoever is there gets out.</summary>
    protected bool LetsOut => IsOpen && !_isAjar;

    protected override double RegretsSince => _openedAt;

    protected override Vector3? Spot => IsOpen ? GatePlace : Task;

    /// <summary>They come towards those who run to the open gate.</summary>
    protected override float DistanceToGuard => IsOpen ? 10 : base.DistanceToGuard;

    /// <summary>Whoever is at the gate sooner has to hold out before it.</summary>
    protected virtual int SecondsToOpen => 0;

    /// <summary>In a ring of that radius the bots wait for players. Otherwise they would hide the gate, and who fights before it.</summary>
    protected virtual float DistanceToWaitAtGate => 0;

    /// <summary>Where something has to be done for the gate.</summary>
    protected abstract Vector3? Task { get; }

    /// <summary>The goal that belongs to the map, or else at the edge where it begins.</summary>
    protected virtual Vector3 GatePlace =>
        Match.Plan.Goal ?? Match.Plan.Free.MinBy(place => place.Z * 2 + MathF.Abs(place.X - Match.Plan.Starts[0].X));

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (Match.SecondsPlayed >= Numbers.HeadStart + SecondsOfPeace)
            foreach (var sleeper in Match.PlayersIn(Humans).Where(player => IsFairGame(player) && Sleeps(player)))
                _trackers.Watch(sleeper, Living(Zombies));
        if (!IsOpen && IsDone())
        {
            if (Match.Things.HaveGate)
                GoRoundDoor();
            else if (Match.Plan.Goal == null)
                Match.Put(UnitRows.Gate, GatePlace);
            _light = Match.Put(UnitRows.Light, GatePlace);
            (_openedAt, _isAjar) = (Match.Now, true);
            if (SecondsToOpen > 0)
                AnnounceGate(Opens, OpensForZombies);
            Match.TellScore();
        }
        if (!IsOpen || _isAjar && Match.Now < _openedAt + SecondsToOpen)
            return;
        if (_isAjar)
        {
            Match.Things.SetGate(isOpen: true);
            AnnounceGate(Open, Guard);
            (_isAjar, _waitsUntil) = (false, Match.Now + SecondsToWaitForPlayers);
            Match.TellScore();
        }
        foreach (var fighter in Living(Humans).Where(fighter => IsAtGate(fighter)).ToArray())
            if (fighter.Owner != null || Match.Now >= _freeAt && !WaitsForPlayer && !IsScattered)
                Leave(fighter);
    }

    /// <summary>On the way of the human who is next at the open gate.</summary>
    protected override Vector3 PostAt(Vector3 spot, Fighter guard) =>
        IsOpen && Match.Nearest(Living(Humans), spot) is { } next ? spot - next.WayTo(spot) * DistanceOfGuards : base.PostAt(spot, guard);

    /// <summary>
    /// Players who are out have their moment, see a few others follow them and whoever runs for the gate just then, and do not wait for the rest.
    /// </summary>
    public override int? FindWinner() =>
        base.FindWinner() != null
        || Match.People.Where(static person => person.Owner != null).All(IsOut)
            && Match.People.Count(IsOut) is > 0 and var free
            && Match.Now >= _leftAt + (free >= Winners && !IsAnybodyNearGate ? SecondsToCelebrate : SecondsToWaitForOthers)
            ? WinnerAtTheEnd
            : null;

    /// <summary>The last scene shows players in full, not with a leaf of the open door through them.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        if (LetsOut)
            foreach (var human in Living(Humans).Where(IsAtGate))
                human.Game.modeState1 = Away; // nobody stands in the open gate and has lost
        base.HandleDecided(winnerTeam);
        if (!LetsOut || !Match.Things.HaveGate)
            return;
        foreach (var player in Players.Where(player => !IsOut(player) && Vector3.Distance(player.Place, GatePlace) < BreadthOfDoor))
        {
            Match.Places.PutNear(GatePlace + FacingAt(GatePlace) * BreadthOfDoor, player);
            Match.Update(player, isCarried: true);
        }
    }

    /// <summary>
    /// Among several humans only who got out has won. Not sooner: a client that hears of its player's escape plays the end, while the others
    /// still run.
    /// </summary>
    public override void Reward(Fighter fighter, int winnerTeam)
    {
        if (IsOut(fighter))
        {
            fighter.Game.endGameState = Escaped;
            if (fighter.Owner != null)
                Return(fighter);
        }
        else if (fighter.Game.team == Humans && fighter.Game.endGameState == 0)
            fighter.Game.endGameState = Lost;
        base.Reward(fighter, winnerTeam);
    }

    public override void CleanUp()
    {
        Match.Things.SetGate(isOpen: false);
        base.CleanUp();
    }

    public override void HandleResultShown() => RecallReason();

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        IsOut(reader) ? AddWhyEarly(GotOut.In(language), language)
        : reader.Unit.teamTag == Humans && HasFoundPlenty(reader) ? AddWhyEarly(DoneEnough.In(language), language)
        : winnerTeam == Humans && reader.Unit.teamTag == Humans ? LeftBehind.In(language)
        : base.WhyEnded(reader, winnerTeam, language);

    protected override string WhyEarly(string language) =>
        !Match.People.Any(IsOut) ? base.WhyEarly(language)
        : Match.People.Any(static person => person.Game.team == Humans && !IsOut(person)) ? TooSlow.In(language)
        : AllOut.In(language);

    /// <summary>One comes for a player who only waits somewhere.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        _trackers.PreyOf(fighter) is { Unit.teamTag: Humans } prey && Sleeps(prey) ? foe == prey : base.Hunts(fighter, foe);

    /// <summary>With the gate in sight nobody turns back.</summary>
    protected override Fighter? FindHunterOf(Fighter fighter) => IsOpen && !IsScattered ? null : base.FindHunterOf(fighter);

    public override Vector3? AimOf(Fighter fighter) =>
        fighter.Unit.teamTag != Humans ? base.AimOf(fighter)
        : !IsOpen ? WorkFor(fighter)
        : IsScattered ? null
        : WaitsForPlayer ? Beside(GatePlace, fighter, DistanceToWaitAtGate)
        : GatePlace;

    /// <summary>Whether the gate can open.</summary>
    protected abstract bool IsDone();

    /// <summary>Where a bot can do something for it.</summary>
    protected abstract Vector3? WorkFor(Fighter fighter);

    /// <summary>Helpers stand round it, each on a side of their own.</summary>
    protected static Vector3 Beside(Vector3 task, Fighter helper, float distance) => PlaceAround(task, helper.Unit.id, distance);

    /// <summary>Clients let nobody through its open leaves: a bot would run on the spot there.</summary>
    private void GoRoundDoor()
    {
        var (gate, ahead) = (GatePlace, FacingAt(GatePlace));
        var aside = new Vector3(ahead.Z, 0, -ahead.X) * DistanceToLeaf;
        Match.Plan.Block(gate + aside);
        Match.Plan.Block(gate - aside);
    }

    private void AnnounceGate(Text forHumans, Text forZombies)
    {
        AnnounceToBoth(forHumans, forZombies, SecondsToOpen);
        Match.Tell(new PlaySound { soundID = "gate_opens" });
    }

    /// <summary>The bots do after the gate has opened, as long as one is still running, and not for ever.</summary>
    private bool WaitsForPlayer => Match.Now < _waitsUntil && Match.HasRunningPlayer;

    /// <summary>
    /// A player was bitten on the way to the open gate, and the bots run from there for a while. Otherwise they would all be out before that
    /// one can bite.
    /// </summary>
    private bool IsScattered => IsOpen && Players.Any(player => WasBittenSince(player, Match.Now - SecondsToScatter));

    protected static bool IsOut(Fighter fighter) => fighter.Game.modeState1 == Away;

    private bool IsAnybodyNearGate => Living(Humans).Any(human => Vector3.Distance(human.Place, GatePlace) < DistanceOfLastRun);

    private bool IsAtGate(Fighter fighter) => Vector3.Distance(fighter.Place, GatePlace) < DistanceToGetOut;

    private void Leave(Fighter fighter)
    {
        fighter.Game.modeState1 = Away;
        CountAsLasting(fighter);
        if (fighter.Owner != null)
            _leftAt = Match.Now;
        fighter.Game.observing = true;
        _freeAt = Match.Now + SecondsBetweenBots;
        foreach (var reader in Match.People.Where(reader => reader != fighter))
            Match.Talk.Announce(MateIsFree, reader, fighter.Name);
        Match.Flash(UnitRows.Confetti, GatePlace);
        Match.Celebrate(fighter, Free, Watch);
        Match.KnockOut(fighter, double.PositiveInfinity);
        fighter.Unit.hp = fighter.Unit.maxHP = 1; // so little needs no bar, which would hang where nobody is seen
        Match.Things.Buffs.Give(fighter, BuffRows.Gone);
        Match.Update(fighter);
        Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        Match.TellScore();
    }

    /// <summary>
    /// Players see themselves cheer in the end, before the gate, where there is room for a camera. Its light would shine through them.
    /// </summary>
    private void Return(Fighter fighter)
    {
        Match.TakeAway(_light!);
        fighter.Unit.dead = false;
        fighter.Unit.hp = fighter.Unit.maxHP = FullHealth;
        Match.Things.Buffs.End(fighter, BuffRows.Gone);
        var ahead = FacingAt(GatePlace);
        fighter.PutAt(GatePlace + ahead * DistanceBeforeGate, ahead);
        Match.Update(fighter, isCarried: true);
    }
}
