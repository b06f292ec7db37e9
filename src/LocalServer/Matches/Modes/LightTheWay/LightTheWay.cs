using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Stand in the ring until its fire burns, four times. Firelight heals. Then run through the gate, or the first zombies win.
/// </summary>
internal sealed class LightTheWay(Match match) : Rules(match)
{
    private const int Fires = 4,
        EmbersToBurn = 5,
        PeoplePerZombie = 3,
        Guards = 3,
        HealthPerSecondInLight = 2;

    private const float SecondsPerEmber = 3,
        EffortWhenContested = 0.65f, // with a zombie in the ring, too
        EffortOfBots = 0.4f; // without a player they are not done in time

    /// <summary>How long a ring stays contested after a zombie has left it, so that what players read there does not flicker.</summary>
    private const double SecondsToDriveOff = 2;

    // In blocks
    private const float RadiusOfRing = 4.2f, // a step more than players see: their own body hides the piece of it on which they stand
        RadiusOfLight = 7,
        DistanceBetweenFires = 11;

    // The map's rewards, which the result shows; up to the number of fires they say how many the player has lit
    private const int FedFire = 5,
        GotOut = 6,
        CaughtHuman = 7;

    /// <summary>Skills to choose from before it begins: a dash, a shout that stuns, and a sprint.</summary>
    private static readonly int[] Tricks = [Dashes, 11, 18];

    private static readonly Text Feeding = new("Server_LightTheWay_Feeding");
    private static readonly Text Contested = new("Server_LightTheWay_Contested");

    /// <summary>The names of the fires, in the order in which they are lit.</summary>
    private static readonly Text[] Colours =
    [
        new("Server_LightTheWay_Blue"),
        new("Server_LightTheWay_Pink"),
        new("Server_LightTheWay_Green"),
        new("Server_LightTheWay_Purple"),
    ];

    private readonly Outbreak _outbreak = new(match, PeoplePerZombie);
    private readonly WayOut _wayOut = new(match);
    private readonly RingSigns _rings = new(match);
    private readonly List<Fire> _fires = [];

    /// <summary>Stands above the fire whose turn it is.</summary>
    private TUnit? _sign;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 270,
            WorthOfKill = 30,
            WorthOfStep = 20,
            ShowsHunted = true,
            CrownsEachSide = true, // the best hunter has one, too
            IsQuiet = true, // the quick words here are news about the fires and the gate, which a bot would get wrong
        };

    /// <summary>
    /// The gate is where everybody began: all know the way there, and see it from all fires. The first of those places is too near to a
    /// stall.
    /// </summary>
    private Vector3 Gate => Match.Plan.Starts[Match.Plan.Starts.Count / 5];

    private Fire? Next => _fires.Find(static fire => fire.Embers < EmbersToBurn);

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        bot.IsZombie
            ? [new Lunge(pause: 8), new Guard(() => Next?.Position ?? _wayOut.Position, Guards), new Chase()]
            : [new GoTo(() => _wayOut.Position), new Defend(), new Guard(() => Next?.Position, max: 2), new Flee(from: 9)];

    public override Vector3? DestinationOf(Fighter player) =>
        player.IsZombie ? Match.Nearest(Living(Humans), player.Position)?.Position : Next?.Position ?? _wayOut.Position;

    public override void Prepare()
    {
        var clearings = Match.Plan.FindClearings(Fires);
        var middle = Match.Plan.Free.Aggregate(static (sum, position) => sum + position) / Match.Plan.Free.Count;
        var turn = Gate.Z > middle.Z ? -1 : 1;
        foreach (var (i, side) in ChooseSides().Index())
        {
            var position = clearings.MinBy(position => Vector3.Distance(position, middle + side * turn * DistanceBetweenFires));
            _fires.Add(new Fire(i, position, Match.Scenery.Put(UnitRows.ColdFire, position)));
        }
        PointOut();
    }

    public override void HandleJoined(Fighter fighter)
    {
        _outbreak.HandleJoined(fighter);
        if (!fighter.IsZombie)
            Match.SkillOffers.Offer(fighter, Tricks);
    }

    public override void Remind(Fighter fighter) => _rings.Forget(fighter);

    public override void HandleSecond(int second)
    {
        _outbreak.HandleSecond(second);
        foreach (var human in Living(Humans).Where(IsInLight).ToArray())
            Match.Combat.Heal(human, HealthPerSecondInLight);
    }

    public override void Step(float seconds)
    {
        if (Next is { } fire)
            Feed(fire, seconds);
        _wayOut.Step();
    }

    public override int DamageOf(Fighter attacker, Fighter target, int skill) => _outbreak.DamageOf(attacker, target);

    public override void HandleHit(Fighter attacker, Fighter target) => _outbreak.HandleHit(attacker, target);

    public override int? FindWinner() => _outbreak.HasBegun && _wayOut.IsOver ? _wayOut.Winner : null;

    public override int WinnerAtTheEnd => _wayOut.Winner;

    protected override bool HasWon(Fighter fighter, int winnerTeam) =>
        WayOut.IsOut(fighter) || winnerTeam == Zombies && _outbreak.IsFirst(fighter);

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) => _wayOut.WhyEnded(reader, language);

    public override void HandleDecided(int winnerTeam)
    {
        _wayOut.HandleDecided();
        HideRings();
    }

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        side == Zombies
            ? (fighter.Score.Kills, fighter.Score.Progress, fighter.Score.Progress)
            : (
                fighter.Score.Progress,
                _fires.Count(fire => fire.Helpers.Contains(fighter)),
                _fires.Count(fire => fire.Lighters.Contains(fighter))
            );

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        var earned = fighter.Game.rewardIDs;
        if (fighter.Score.Progress > 0)
            earned.Add(_fires.Count(fire => fire.Lighters.Contains(fighter)) is > 0 and var lit ? lit : FedFire);
        if (WayOut.IsOut(fighter))
        {
            fighter.Game.endGameState = Escaped;
            earned.Add(GotOut);
        }
        if (fighter.Score.Kills > 0)
            earned.Add(CaughtHuman);
    }

    private bool IsInLight(Fighter fighter) =>
        _fires.Exists(fire => fire.Embers > 0 && Vector3.Distance(fire.Position, fighter.Position) < RadiusOfLight);

    /// <summary>Humans who stand in the ring add embers, more slowly while a zombie is there, too.</summary>
    private void Feed(Fire fire, float seconds)
    {
        Fighter[] humans = [.. Living(Humans).Where(IsThere)];
        var isContested = Match.Now < fire.ContestedUntil;
        foreach (var player in Match.PlayersIn(Humans))
            if (_rings.Watch(player, fire.Position, RadiusOfRing, isContested ? UnitRows.ContestedFire : UnitRows.FedFire))
                Match.Talk.ShowCaption(Feeding.With(Colours[fire.Number]), Priority.Hint, player);
        if (humans.Length > 0 && Living(Zombies).Any(IsThere))
        {
            fire.ContestedUntil = Match.Now + SecondsToDriveOff;
            if (!isContested)
                foreach (var human in humans)
                    Match.Talk.ShowCaption(Contested, Priority.Hint, human);
        }
        if (humans.Length == 0)
            return;
        fire.Work +=
            seconds * (isContested ? EffortWhenContested : 1) * (Array.Exists(humans, static human => human.IsPlayer) ? 1 : EffortOfBots);
        if (fire.Work < SecondsPerEmber)
            return;
        fire.Work = 0;
        fire.Embers++;
        fire.Helpers.UnionWith(humans);
        foreach (var human in humans)
            human.Score.Progress++;
        if (fire.Embers == EmbersToBurn)
            Light(fire, humans);
        else
            Show(fire, UnitRows.GlowingFire);

        bool IsThere(Fighter fighter) => Vector3.Distance(fighter.Position, fire.Position) < RadiusOfRing;
    }

    private void Light(Fire fire, Fighter[] humans)
    {
        fire.Lighters.UnionWith(humans);
        Show(fire, UnitRows.FirstBurningFire + fire.Number);
        HideRings();
        PointOut();
        if (Next == null)
            _wayOut.Open(Gate);
        else
            Tell(Match.People, new("Server_LightTheWay_Lit", Colours[Next.Number]), "well_done");
    }

    private void Show(Fire fire, int look)
    {
        fire.Prop.dataID = look;
        Match.Tell(new UnitUpdated { unit = fire.Prop });
        // A digit for each fire: how many embers it has
        Match.Record.objectiveParam1 = _fires.AsEnumerable().Reverse().Aggregate(0, (sum, each) => sum * (EmbersToBurn + 1) + each.Embers);
        Match.TellScore();
    }

    private void PointOut()
    {
        if (_sign != null)
            Match.Scenery.TakeAway(_sign);
        _sign = Next == null ? null : Match.Scenery.Put(UnitRows.FirstSign + Next.Number, Next.Position);
    }

    private void HideRings()
    {
        foreach (var person in Match.People)
            _rings.Hide(person);
    }

    /// <summary>
    /// Where the fires are from the middle of the map, in another order each time. The first is not where everybody begins, which is at the
    /// gate, and from the last one the way there is long.
    /// </summary>
    private static Vector3[] ChooseSides()
    {
        var first = ServerRandom.Current.Next(2) == 0 ? Vector3.UnitX : -Vector3.UnitX;
        Vector3[] next = [-first, -Vector3.UnitZ];
        ServerRandom.Current.Shuffle(next);
        return [first, .. next, Vector3.UnitZ];
    }

    private sealed record Fire(int Number, Vector3 Position, TUnit Prop)
    {
        public int Embers { get; set; }

        /// <summary>Seconds of work towards the next ember.</summary>
        public float Work { get; set; }

        /// <summary>The ring is contested until then, as a zombie was in it a moment ago.</summary>
        public double ContestedUntil { get; set; }

        /// <summary>Who has added an ember, and who was there when it began to burn.</summary>
        public HashSet<Fighter> Helpers { get; } = [];
        public HashSet<Fighter> Lighters { get; } = [];
    }
}
