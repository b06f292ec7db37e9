using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Four fires open the gate. Humans who stand by a brazier add embers to it, zombies take them away.</summary>
internal sealed class LightTheWay(Match match) : WayOut(match)
{
    private const int Cold = 3020,
        Burning = 3021,
        Glowing = 3022,
        Fires = 4,
        Full = 5;

    /// <summary>Whoever stands on the ring is warm, too.</summary>
    private const float Warmth = 2.9f;

    private const float Sight = 4,
        SecondsForEach = 5,
        BotEffort = 0.12f,
        MostEffort = 2;

    // The map's rewards, which the result shows
    private const int FedFire = 1,
        GotOut = 2,
        CaughtHuman = 3;

    /// <summary>The small task that tells humans how far the gate is.</summary>
    private const int LightFires = 8;

    /// <summary>Skills to choose from before the night: a dash, a shout that stuns, and a sprint.</summary>
    private static readonly int[] Tricks = [Dashes, 11, 18];

    private static readonly Text Growing = new("Server_LightTheWay_Growing");
    private static readonly Text Lit = new("Server_LightTheWay_Lit");
    private static readonly Text Out = new("Server_LightTheWay_Out");

    private readonly List<Fire> _fires = [];
    private readonly Dictionary<Fighter, int> _lit = [];
    private readonly Dictionary<Fighter, int> _putOut = [];

    /// <summary>The choice of a skill has the screen then; it is said at the start.</summary>
    public override string? Explanation => null;

    /// <summary>Time to choose that skill, and still get away.</summary>
    protected override float HeadStart => 20;

    /// <summary>Whoever tends a fire is easy to find, but the fires are many.</summary>
    protected override int ForEachZombie => 4;

    /// <summary>The quick words here are news about the fires and the gate, which a bot would get wrong.</summary>
    public override bool IsQuiet => true;

    private int BurningFires => _fires.Count(static fire => fire.Embers == Full);

    public override void Prepare()
    {
        base.Prepare();
        foreach (var person in Match.People)
        {
            person.Game.achievements.Insert(0, new TAchievement { id = LightFires, completeParam1 = Fires });
            Match.SkillOffers.Offer(person, Tricks);
        }
        _fires.Clear();
        _lit.Clear();
        _putOut.Clear();
        var clearings = Match.Plan.FindClearings(Fires);
        for (var i = 0; i < Fires; i++)
        {
            var place = clearings.MaxBy(place => MathF.Min(Apart(place), Vector3.Distance(place, Match.Plan.Starts[0])));
            _fires.Add(new Fire(Match.Put(Cold, place), place));
        }

        float Apart(Vector3 place) => _fires.Count == 0 ? float.PositiveInfinity : _fires.Min(fire => Vector3.Distance(fire.Place, place));
    }

    public override void Begin()
    {
        base.Begin();
        Explain(reader: null);
    }

    /// <summary>Whoever took his time has not seen it.</summary>
    public override void HandleSkillChosen(Fighter fighter)
    {
        if (Match.IsPlaying)
            Explain(fighter);
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (IsOpen)
            return;
        foreach (var fire in _fires)
        {
            var humans = At(fire, Humans);
            var zombies = At(fire, Zombies);
            var effort = Math.Clamp(humans.Sum(EffortOf) - zombies.Sum(EffortOf), -MostEffort, MostEffort);
            if (effort == 0 || fire.Embers == (effort > 0 ? Full : 0))
                continue;
            fire.Work += seconds * effort;
            if (fire.Work >= SecondsForEach)
                Feed(fire, humans);
            else if (fire.Work <= -SecondsForEach)
                Smother(fire, zombies);
        }
    }

    /// <summary>Half of the zombies among the bots go for the fires, and bite only whom they meet there.</summary>
    public override Fighter? PreyOf(Fighter fighter) =>
        base.PreyOf(fighter) is { } prey && (FireFor(fighter) == null || Vector3.Distance(prey.Place, fighter.Place) < Sight) ? prey : null;

    public override Vector3? AimOf(Fighter fighter) => FireFor(fighter) ?? base.AimOf(fighter);

    public override (int, int, int) ColumnsOf(Fighter fighter) =>
        fighter.Game.team == Zombies
            ? (fighter.Score.Kills, _putOut.GetValueOrDefault(fighter), 0)
            : (fighter.Score.Progress, _fires.Count(fire => fire.Feeders.Contains(fighter)), _lit.GetValueOrDefault(fighter));

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        var earned = fighter.Game.rewardIDs;
        if (fighter.Score.Progress > 0)
            earned.Add(FedFire);
        if (fighter.Game.endGameState == Escaped)
            earned.Add(GotOut);
        if (fighter.Score.Kills > 0)
            earned.Add(CaughtHuman);
    }

    protected override void HandleHunger() { }

    protected override void HandleInfected(Fighter fighter) => Match.Brief("Briefing_Braziers_Zombie", only: fighter);

    protected override bool IsDone() => _fires.TrueForAll(fire => fire.Embers == Full);

    /// <summary>Bots spread over the fires. The first one is left to the players, as long as one of them can tend it.</summary>
    protected override Vector3? WorkFor(Fighter fighter) =>
        _fires
            .Skip(Match.HasRunningPlayer ? 1 : 0)
            .Where(fire => fire.Embers < Full)
            .MinBy(fire => (fire.Prop.id + fighter.Unit.id) % Fires)
            ?.Place;

    /// <summary>The one that he is to put out.</summary>
    private Vector3? FireFor(Fighter fighter) =>
        IsOpen || fighter.Unit.teamTag != Zombies || fighter.Unit.id % 2 != 0
            ? null
            : _fires.Where(static fire => fire.Embers > 0).MinBy(fire => Vector3.Distance(fire.Place, fighter.Place))?.Place;

    private void Explain(Fighter? reader) => Match.Brief("ModeHelp_11", "ModeIcon/modeicon_11.png", reader);

    private static float EffortOf(Fighter fighter) => fighter.Owner == null ? BotEffort : 1;

    private Fighter[] At(Fire fire, int team) => [.. Living(team).Where(fighter => Vector3.Distance(fighter.Place, fire.Place) < Warmth)];

    private void Feed(Fire fire, Fighter[] humans)
    {
        Change(fire, 1);
        foreach (var human in humans)
        {
            human.Score.Progress++;
            fire.Feeders.Add(human);
            if (fire.Embers == Full)
                _lit[human] = _lit.GetValueOrDefault(human) + 1;
            else
                Match.Announce(Growing, human, fire.Embers, Full);
        }
        if (fire.Embers == Full)
            Match.Announce(Lit, only: null, BurningFires, Fires);
    }

    private void Smother(Fire fire, Fighter[] zombies)
    {
        if (fire.Embers == Full)
            Match.Announce(Out);
        Change(fire, -1);
        foreach (var zombie in zombies)
            _putOut[zombie] = _putOut.GetValueOrDefault(zombie) + 1;
    }

    private void Change(Fire fire, int embers)
    {
        fire.Work = 0;
        fire.Embers += embers;
        var look = fire.Embers switch
        {
            0 => Cold,
            Full => Burning,
            _ => Glowing,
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
        Match.Record.objectiveParam1 = _fires.AsEnumerable().Reverse().Aggregate(0, (sum, each) => sum * (Full + 1) + each.Embers);
        Match.TellScore();
    }

    private sealed record Fire(TUnit Prop, Vector3 Place)
    {
        public int Embers { get; set; }

        /// <summary>Seconds of work towards the next ember.</summary>
        public float Work { get; set; }

        public HashSet<Fighter> Feeders { get; } = [];
    }
}
