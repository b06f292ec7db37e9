using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Four fires open the gate, one after the other. Humans who stand by the one whose turn it is add embers to it, more slowly while zombies
/// are there too. Zombies take embers away while no human is there. Firelight heals humans, and zombies are seen in it, and slow.
/// </summary>
internal sealed class LightTheWay(Match match) : WayOut(match)
{
    private const int Fires = 4,
        EmbersToBurn = 5;

    /// <summary>A step more than the ring that players see: their own body hides the piece of it on which they stand.</summary>
    private const float DistanceToWarm = 4.2f,
        DistanceOfHelpers = 2.6f;

    private const float DistanceBetweenFires = 11,
        DistanceOfLight = 7,
        DistanceOfGuards = 2.8f, // from the fire, whose ring they contest from there
        SecondsPerEmber = 3.5f, // a quarter of a minute for a fire; twice that is only waiting
        BotEffort = 0.9f, // of all together: they get on in time without a player, who keeps the zombies off better
        BotEffortInPeace = 0.3f, // of each beside a player: together they light the first fire before the zombies wake
        BreathOfBot = 0.3f, // an ember each ten seconds: time to drive them off and come back
        EffortWhenContested = 0.5f,
        EffortAtTheEnd = 0.4f,
        EffortAgainstPlayer = 0.2f, // who stands in their way as a zombie sees it
        DistanceToDefend = 7,
        DistanceToTurn = 3,
        DistanceInView = 4,
        FogAroundFire = 21,
        NoFog = -1;

    /// <summary>Seconds for which the last fire frightens the zombies: a start, but not the whole way to the gate.</summary>
    private const double SecondsOfFright = 2.5;

    /// <summary>A zombie who steps out of the ring and back changes nothing that one reads there.</summary>
    private const double SecondsToDriveOff = 2;

    /// <summary>So many bots stand by the fire, each on a side of its own. More would hide who fights there.</summary>
    private const int Companions = 2,
        MostCompanions = 3; // before the zombies wake, and in the last stand

    /// <summary>A zombie who gets up takes, of so many places, the one farthest from all that goes on.</summary>
    private const int PlacesToChooseFrom = 12;

    // The map's rewards, which the result shows; up to the number of fires they say how many the player has lit
    private const int FedFire = 5,
        GotOut = 6,
        CaughtHuman = 7;

    /// <summary>The small task that tells humans how far the gate is.</summary>
    private const int LightFires = 8;

    /// <summary>Skills to choose from before the night: a dash, a shout that stuns, and a sprint.</summary>
    private static readonly int[] Tricks = [Dashes, 11, 18];

    private static readonly Text Feeding = new("Server_LightTheWay_Feeding");
    private static readonly Text HoldingBack = new("Server_LightTheWay_HoldingBack");
    private static readonly Text Growing = new("Server_LightTheWay_Embers");
    private static readonly Text Dying = new("Server_LightTheWay_Dying");
    private static readonly Text Contested = new("Server_LightTheWay_Contested");
    private static readonly Text LitForZombies = new("Server_LightTheWay_Lit_Zombie");
    private static readonly Text HelpedAt = new("Server_End_LightTheWay_HelpedAt");

    private static readonly Text Lit = new("Server_LightTheWay_Lit");
    private static readonly Text LitBeforeFog = new("Server_LightTheWay_Lit_Fog");
    private static readonly Text LitBeforeLast = new("Server_LightTheWay_Lit_Zombies");

    /// <summary>In the order in which they are lit.</summary>
    private static readonly Text[] Colours =
    [
        new("Server_LightTheWay_Blue"),
        new("Server_LightTheWay_Pink"),
        new("Server_LightTheWay_Green"),
        new("Server_LightTheWay_Purple"),
    ];

    private readonly List<Fire> _fires = [];

    private readonly RingSigns _rings = new(match);
    private readonly Dictionary<Fighter, int> _lit = [];

    /// <summary>Seconds of work at the fires that each zombie has undone, or kept from being done.</summary>
    private readonly Dictionary<Fighter, float> _undone = [];

    /// <summary>Stands above the fire whose turn it is.</summary>
    private TUnit? _sign;

    /// <summary>The number of the fire around which fog lies until it burns: the second or the third.</summary>
    private int _inFog;

    private double _frightenedUntil;
    private Vector3 _refuge;

    /// <summary>The zombies run faster before the last humans are at the gate.</summary>
    public override float Seconds => 180;

    /// <summary>In the last stand a few humans still get out, unless a player helps to stop them.</summary>
    protected override HuntNumbers Numbers
    {
        get
        {
            var numbers = HuntNumbers.LightTheWay(BurningFires);
            return IsLastStand ? numbers with { Appetite = 0, LeastBite = 6 } : numbers;
        }
    }

    /// <summary>Two embers are worth more than a catch, also for somebody who is bitten later.</summary>
    protected override int ProgressWorth => 20;

    /// <summary>Embers, of twenty.</summary>
    protected override int FindsToWin => 16;

    protected override float DistanceToWaitAtGate => 5;

    /// <summary>The last stand.</summary>
    protected override int SecondsToOpen => 10;

    /// <summary>
    /// Where they began: everybody knows the way there, and sees it from all fires. The first of those places is too near to a stall.
    /// </summary>
    protected override Vector3 GatePlace => Match.Plan.Starts[Match.Plan.Starts.Count / 5];

    /// <summary>The quick words here are news about the fires and the gate, which a bot would get wrong.</summary>
    public override bool IsQuiet => true;

    protected override Vector3? Task => Next?.Place;

    protected override int Guards => IsFinale ? 5 : 2 + BurningFires;

    /// <summary>From the third fire on, which is when the zombies gather.</summary>
    private bool IsFinale => BurningFires >= Fires - 1;

    private bool IsFrightened => Match.Now < _frightenedUntil;

    /// <summary>All players were bitten. A few of the humans light the other fires all the same, and it is up to the players to stop them.</summary>
    private bool IsLastStand => HasBegun && !HasHumanPlayer;

    /// <summary>The one whose turn it is.</summary>
    private Fire? Next => _fires.Find(static fire => fire.Embers < EmbersToBurn);

    private int BurningFires => _fires.Count(static fire => fire.Embers == EmbersToBurn);

    public override void Prepare()
    {
        base.Prepare();
        var clearings = Match.Plan.FindClearings(Fires);
        var middle = Match.Plan.Free.Aggregate((sum, place) => sum + place) / Match.Plan.Free.Count;
        var turn = GatePlace.Z > middle.Z ? -1 : 1;
        foreach (var (i, side) in ChooseSides().Index())
        {
            var place = clearings.MinBy(place => Vector3.Distance(place, middle + side * turn * DistanceBetweenFires));
            _fires.Add(new Fire(i, place, Colours[i], Match.Put(UnitRows.ColdFire, place)));
        }
        _inFog = ServerRandom.Current.Next(1, Fires - 1);
        PointOut(_fires[0]);
    }

    protected override void Equip(Fighter human)
    {
        base.Equip(human);
        human.Game.achievements.Insert(
            0,
            new TAchievement
            {
                id = LightFires,
                param1 = BurningFires,
                completeParam1 = Fires,
            }
        );
        Match.SkillOffers.Offer(human, Tricks);
    }

    public override void HandleReturned(Fighter fighter)
    {
        base.HandleReturned(fighter);
        _rings.Forget(fighter);
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        foreach (var zombie in Match.People.Where(static person => person.Unit.teamTag == Zombies).ToArray())
            Match.Things.Buffs.Switch(zombie, BuffRows.Dazzled, !zombie.Unit.dead && !IsFrightened && IsInLight(zombie));
        if (Next is { } next)
            Tend(next, seconds);
    }

    /// <summary>In the ring one is supposed to stay.</summary>
    public override bool Surrounds(Fighter player) =>
        base.Surrounds(player) && !(Next is { } next && Vector3.Distance(player.Place, next.Place) < DistanceToWarm);

    /// <summary>Nobody who helps at a fire runs away, but for the worst hurt.</summary>
    protected override Fighter? FindHunterOf(Fighter fighter) => StandsFast(fighter) ? null : base.FindHunterOf(fighter);

    /// <summary>Those who help at a fire defend it. The others would only make a heap of it.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        fighter.Unit.teamTag == Humans && Intrudes(foe, fighter)
        || !Flees(fighter) && (ChasesPlayers(fighter) ? foe.Owner != null : IsWithinReach(foe, fighter) || base.Hunts(fighter, foe));

    /// <summary>A player who has to stay in the ring sees them come.</summary>
    public override Vector3 ApproachTo(Fighter fighter, Fighter foe) =>
        foe.Owner != null && Next is { } fire && Vector3.Distance(foe.Place, fire.Place) < DistanceToWarm
            ? foe.Place + foe.View * DistanceInView
            : base.ApproachTo(fighter, foe);

    /// <summary>Even a frightened zombie that is needed at the gate goes there. Those who wait somewhere stand round it, not in a heap.</summary>
    public override Vector3? AimOf(Fighter fighter) =>
        base.AimOf(fighter) is not { } aim ? (Flees(fighter) ? _refuge : null)
        : fighter.Unit.teamTag == Zombies ? Beside(aim, fighter, DistanceOfGuards)
        : aim;

    /// <summary>A zombie who was knocked out has a way to go before the next fight.</summary>
    public override void HandleRisen(Fighter fighter)
    {
        base.HandleRisen(fighter);
        if (fighter.Owner == null)
            fighter.PutAt(FindQuietPlace(), default);
    }

    public override void HandleDecided(int winnerTeam)
    {
        base.HandleDecided(winnerTeam);
        SetFog(NoFog);
        HideRings();
    }

    /// <summary>
    /// Clients show only two numbers of a zombie, and the last one decides between equals. What a zombie did as a human counts there, too.
    /// </summary>
    public override (int, int, int) ColumnsOf(Fighter fighter, int side)
    {
        if (side != Zombies)
            return (fighter.Score.Progress, FiresFedBy(fighter), _lit.GetValueOrDefault(fighter));
        var embers = fighter.Score.Progress + EmbersPutOutBy(fighter);
        return (fighter.Score.Kills, embers, embers);
    }

    protected override string TellFinds(Fighter reader, string language) => HelpedAt.In(language, [FiresFedBy(reader), Fires]);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        var earned = fighter.Game.rewardIDs;
        if (fighter.Score.Progress > 0)
            earned.Add(_lit.TryGetValue(fighter, out var lit) ? Math.Min(lit, Fires) : FedFire);
        if (fighter.Game.endGameState == Escaped)
            earned.Add(GotOut);
        if (fighter.Score.Kills > 0)
            earned.Add(CaughtHuman);
    }

    protected override void HandleInfected(Fighter fighter)
    {
        _rings.Hide(fighter);
        if (Next != null)
            Match.Talk.Brief("Briefing_Braziers_Zombie", only: fighter);
    }

    /// <summary>
    /// Light helps players whoever is there. It does not help anybody on the run to the gate, nor a bot that is being bitten: a zombie would
    /// never catch anybody at a fire.
    /// </summary>
    protected override bool Recovers(Fighter human) =>
        Next != null && IsInLight(human) && (human.Owner != null || !NeedsHelp(human)) || base.Recovers(human);

    protected override bool IsDone() => _fires.TrueForAll(fire => fire.Embers == EmbersToBurn);

    /// <summary>The others keep the zombies busy.</summary>
    protected override Vector3? WorkFor(Fighter fighter) =>
        Next is { } fire && CompanionNumber(fighter) is >= 0 and var number ? PlaceAround(fire.Place, number, DistanceOfHelpers) : null;

    /// <summary>Negative for those who do not help at the fire.</summary>
    private int CompanionNumber(Fighter fighter) =>
        Array.IndexOf(
            [.. Living(Humans).Where(static human => human.Owner == null).Take(IsLastStand || !HasBegun ? MostCompanions : Companions)],
            fighter
        );

    private bool IsInLight(Fighter fighter) =>
        _fires.Exists(fire => fire.Embers > 0 && Vector3.Distance(fire.Place, fighter.Place) < DistanceOfLight);

    private bool IsNearLastFire(Fighter fighter) => Vector3.Distance(fighter.Place, _fires[^1].Place) < DistanceOfLight;

    /// <summary>Every second zombie runs after the players who run to the gate. The others keep the rest from it.</summary>
    private bool ChasesPlayers(Fighter zombie) =>
        IsOpen && zombie.Unit.teamTag == Zombies && zombie.Unit.id % 2 == 0 && Match.PlayersIn(Humans).Any();

    private bool Flees(Fighter fighter) => IsFrightened && fighter.Unit.teamTag == Zombies;

    /// <summary>Far from where the humans have to go, and from every player.</summary>
    private Vector3 FindQuietPlace()
    {
        Vector3[] busy =
        [
            .. Match.People.Where(static person => person.Owner != null).Select(static player => player.Place),
            Spot ?? GatePlace,
        ];
        var places = Enumerable.Range(0, PlacesToChooseFrom).Select(_ => ServerRandom.Pick(Match.Plan.Free));
        return Match.Places.FindRoomNear(places.MaxBy(place => busy.Min(other => Vector3.Distance(place, other))));
    }

    private bool Intrudes(Fighter zombie, Fighter human) =>
        Next is { } fire
        && Vector3.Distance(fire.Place, human.Place) < DistanceToDefend
        && Vector3.Distance(fire.Place, zombie.Place) < DistanceToWarm
        && CompanionNumber(human) >= 0;

    /// <summary>No zombie walks past a player who is so near.</summary>
    private bool IsWithinReach(Fighter player, Fighter zombie) =>
        player is { Owner: not null, Unit.teamTag: Humans }
        && IsFairGame(player)
        && Vector3.Distance(player.Place, zombie.Place) < DistanceToTurn;

    protected override bool StandsFast(Fighter human) => HasBegun && CompanionNumber(human) >= 0 && human.Unit.hp > human.Unit.maxHP / 3;

    private void Tend(Fire fire, float seconds)
    {
        var humans = At(fire, Humans);
        var zombies = At(fire, Zombies);
        var isContested = humans.Length > 0 && zombies.Length > 0;
        if (!isContested)
            foreach (var human in humans)
                HandleWork(human); // by standing there
        Fighter[] tenders = [.. humans, .. fire.Embers > 0 || isContested ? zombies : []];
        if (isContested)
            fire.ContestedUntil = Match.Now + SecondsToDriveOff;
        var isFoughtFor = humans.Length > 0 && Match.Now < fire.ContestedUntil;
        foreach (var tender in isFoughtFor == fire.IsFoughtFor ? tenders.Except(fire.Tenders) : tenders)
            Match.Talk.Hint(
                (tender.Unit.teamTag, isFoughtFor) switch
                {
                    (Humans, true) => Contested,
                    (Humans, false) => Feeding,
                    _ => HoldingBack,
                },
                tender,
                fire.Colour
            );
        foreach (var leaver in fire.Tenders.Where(tender => Vector3.Distance(tender.Place, fire.Place) >= DistanceToWarm))
            Match.Talk.TakeBackHint(leaver);
        (fire.Tenders, fire.IsContested, fire.IsFoughtFor) = (tenders, isContested, isFoughtFor);
        foreach (var player in Players)
            if (player.Unit is { dead: false, teamTag: Humans } || isContested)
                _rings.Watch(player, fire.Place, DistanceToWarm, isContested ? UnitRows.ContestedFire : UnitRows.FedFire);
            else
                _rings.Hide(player);
        if (humans.Length > 0)
        {
            var share =
                !isContested ? 1
                : zombies.Any(static zombie => zombie.Owner != null) ? EffortAgainstPlayer
                : IsFinale ? EffortAtTheEnd
                : EffortWhenContested;
            fire.Work += seconds * share * EffortOf(humans);
            foreach (var zombie in zombies)
                NoteUndone(zombie, seconds * (1 - share));
        }
        else if (fire.Embers > 0 && zombies.Length > 0)
            fire.Work -= seconds * zombies.Max(BreathOf);
        if (fire.Work >= SecondsPerEmber)
            Feed(fire, humans);
        else if (fire.Work <= -SecondsPerEmber)
            Smother(fire, zombies);
    }

    private void HideRings()
    {
        foreach (var player in Players)
            _rings.Hide(player);
    }

    private void NoteUndone(Fighter zombie, float seconds) => _undone[zombie] = _undone.GetValueOrDefault(zombie) + seconds;

    private int EmbersPutOutBy(Fighter zombie) => (int)(_undone.GetValueOrDefault(zombie) / SecondsPerEmber);

    private int FiresFedBy(Fighter human) => _fires.Count(fire => fire.Feeders.Contains(human));

    /// <summary>Later on it is the same whether the player is elsewhere, or a zombie by now.</summary>
    private float EffortOf(Fighter[] humans)
    {
        var players = humans.Count(static human => human.Owner != null);
        return !HasBegun ? Math.Min(players, 1) + BotEffortInPeace * (humans.Length - players)
            : players > 0 ? 1
            : BotEffort;
    }

    private static float BreathOf(Fighter zombie) => zombie.Owner != null ? 1 : BreathOfBot;

    private Fighter[] At(Fire fire, int team) =>
        [.. Living(team).Where(fighter => Vector3.Distance(fighter.Place, fire.Place) < DistanceToWarm)];

    private void Feed(Fire fire, Fighter[] humans)
    {
        Change(fire, 1);
        foreach (var human in humans)
        {
            human.Score.Progress++;
            fire.Feeders.Add(human);
            if (fire.Embers == EmbersToBurn)
                _lit[human] = _lit.GetValueOrDefault(human) + 1;
            else
                Match.Talk.Announce(Growing, human, fire.Embers, EmbersToBurn, fire.Colour);
        }
        if (fire.Embers < EmbersToBurn)
            return;
        HideRings();
        PointOut(Next);
        if (Next is { } next)
        {
            foreach (var person in Match.People)
                if (person.Game.team == Zombies)
                    Match.Talk.Impress(LitForZombies, person, next.Colour);
                else
                    Match.Talk.Impress(CallTo(next), person, next.Colour); // the countdown to the zombies goes on
            Match.Tell(new PlaySound { soundID = "well_done" });
        }
        else
        {
            Match.Talk.TakeBackBriefing(); // zombies may still read there that they should stay by the next fire
            Frighten();
            Enrage();
        }
    }

    /// <summary>The humans at the last fire get a breath, and a start. Other zombies are on their way to the gate.</summary>
    private void Frighten()
    {
        (_frightenedUntil, _refuge) = (Match.Now + SecondsOfFright, FindQuietPlace());
        foreach (var zombie in Match.People.Where(person => Flees(person) && person.Owner == null && IsNearLastFire(person)))
        {
            zombie.ReadyAt = _frightenedUntil;
            Match.Things.Buffs.Give(zombie, BuffRows.Dizzy, (float)SecondsOfFright);
            Match.Update(zombie);
        }
    }

    private void Smother(Fire fire, Fighter[] zombies)
    {
        Change(fire, -1);
        foreach (var zombie in zombies)
        {
            NoteUndone(zombie, SecondsPerEmber);
            Match.Talk.Announce(Growing, zombie, fire.Embers, EmbersToBurn, fire.Colour);
        }
        foreach (var human in Living(Humans).ToArray())
            Match.Talk.Announce(Dying, human, fire.Colour);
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

    private Text CallTo(Fire next) =>
        next.Number == _inFog ? LitBeforeFog
        : next.Number == Fires - 1 ? LitBeforeLast
        : Lit;

    private void PointOut(Fire? fire)
    {
        if (_sign != null)
            Match.TakeAway(_sign);
        _sign = fire == null ? null : Match.Put(UnitRows.FirstSign + fire.Number, fire.Place);
        SetFog(fire?.Number == _inFog ? FogAroundFire : NoFog);
    }

    /// <summary>For humans only.</summary>
    private void SetFog(float end)
    {
        Match.Field.humanFog = end;
        Match.Tell(new FieldUpdated { field = Match.Field });
    }

    private void Change(Fire fire, int embers)
    {
        fire.Work = 0;
        fire.Embers += embers;
        var look = fire.Embers switch
        {
            0 => UnitRows.ColdFire,
            EmbersToBurn => UnitRows.FirstBurningFire + fire.Number,
            _ => UnitRows.GlowingFire,
        };
        if (fire.Prop.dataID != look)
        {
            fire.Prop.dataID = look;
            Match.Tell(new UnitUpdated { unit = fire.Prop });
            foreach (var person in Match.People)
                if (person.Game.achievements.Find(static task => task.id == LightFires) is { } task)
                    Count(person, task, BurningFires);
        }
        // A digit for each
        Match.Record.objectiveParam1 = _fires.AsEnumerable().Reverse().Aggregate(0, (sum, each) => sum * (EmbersToBurn + 1) + each.Embers);
        Match.TellScore();
    }

    private sealed record Fire(int Number, Vector3 Place, Text Colour, TUnit Prop)
    {
        public int Embers { get; set; }

        /// <summary>Seconds of work towards the next ember.</summary>
        public float Work { get; set; }

        /// <summary>Those who stand by it, and can feed it or put it out.</summary>
        public Fighter[] Tenders { get; set; } = [];

        /// <summary>Both humans and zombies do.</summary>
        public bool IsContested { get; set; }

        /// <summary>They did until a moment ago, and all who stand there have read so.</summary>
        public bool IsFoughtFor { get; set; }

        public double ContestedUntil { get; set; }

        public HashSet<Fighter> Feeders { get; } = [];
    }
}
