using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Four fires open the gate. People blow on the embers, zombies blow them out.</summary>
internal sealed class LightTheWay(Match match) : WayOut(match)
{
    private const int Cold = 3020,
        Burning = 3021,
        Fires = 4,
        Full = 5;
    private const float Warmth = 2.5f,
        SecondsForEach = 5;
    private const int MostHelpful = 2;

    /// <summary>Skills to choose from before the night: a dash, a shout that stuns, and a sprint.</summary>
    private static readonly int[] Tricks = [Dashes, 11, 18];

    private readonly List<Fire> _fires = [];

    public override void Prepare()
    {
        base.Prepare();
        foreach (var person in Match.People)
            Match.SkillOffers.Offer(person, Tricks);
        _fires.Clear();
        for (var i = 0; i < Fires; i++)
        {
            var place = Match.Plan.Free.MaxBy(place => MathF.Min(Apart(place), Vector3.Distance(place, Match.Plan.Starts[0])));
            _fires.Add(new Fire(Match.Put(Cold, place), place));
        }

        float Apart(Vector3 place) => _fires.Count == 0 ? float.PositiveInfinity : _fires.Min(fire => Vector3.Distance(fire.Place, place));
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        foreach (var fire in _fires)
        {
            var (people, zombies) = (At(fire, Humans), At(fire, Zombies));
            if (people.Length == zombies.Length || (fire.Stacks == Full && people.Length > zombies.Length))
                continue;
            fire.Work += seconds * Math.Clamp(people.Length - zombies.Length, -MostHelpful, MostHelpful);
            if (MathF.Abs(fire.Work) < SecondsForEach)
                continue;
            Change(fire, MathF.Sign(fire.Work), fire.Work > 0 ? people : zombies);
        }
    }

    protected override void HandleHunger() { }

    protected override bool IsDone() => _fires.TrueForAll(fire => fire.Stacks == Full);

    /// <summary>Everybody has a fire of his own to begin with. The last one is for the players.</summary>
    protected override Vector3? WorkFor(Fighter fighter) =>
        _fires.Skip(1).Where(fire => fire.Stacks < Full).OrderBy(fire => (fire.Prop.id + fighter.Unit.id) % Fires).FirstOrDefault()?.Place;

    private Fighter[] At(Fire fire, int team) => [.. Living(team).Where(fighter => Vector3.Distance(fighter.Place, fire.Place) < Warmth)];

    private void Change(Fire fire, int change, Fighter[] workers)
    {
        (fire.Work, fire.Stacks) = (0, Math.Clamp(fire.Stacks + change, 0, Full));
        foreach (var worker in workers)
            worker.Score.Progress++;
        var look = fire.Stacks == Full ? Burning : Cold;
        if (fire.Prop.dataID != look)
        {
            fire.Prop.dataID = look;
            Match.Tell(new UnitUpdated { unit = fire.Prop });
        }
        // A digit for each
        Match.Record.objectiveParam1 = _fires.AsEnumerable().Reverse().Aggregate(0, (sum, each) => sum * (Full + 1) + each.Stacks);
        Match.TellScore();
    }

    private sealed record Fire(TUnit Prop, Vector3 Place)
    {
        public int Stacks { get; set; }

        /// <summary>Seconds of blowing towards the next one.</summary>
        public float Work { get; set; }
    }
}
