using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A clan meets and plays. Every hit on the target counts for all of them.</summary>
internal sealed class ClanHome(Match match) : Rules(match), IWorkRules, IActionRules
{
    private const string Target = "target";

    /// <summary>How many hits in a row bring their shooter a snack, and how many of all together bring everybody one.</summary>
    private const int HitsInARow = 10,
        HitsTogether = 50;

    /// <summary>No more snacks fly out while so many things lie about.</summary>
    private const int MaxSnacks = 20;

    /// <summary>A row of hits is over when the next one takes longer.</summary>
    private const double SecondsPerHit = 8;

    /// <summary>Seconds without a line about further hits, so that all can read what was achieved.</summary>
    private const double SecondsToCelebrate = 4;

    /// <summary>In blocks. Players who are farther away do not care how the others do.</summary>
    private const float DistanceToCare = 20;

    private static readonly Vector3 Board = new(13.6f, 0, 6),
        Ahead = new(-0.985f, 0, 0.174f),
        Middle = Board + Ahead + Vector3.UnitY * 2.2f;

    private static readonly Text FirstHit = new("Server_Clan_FirstHit");
    private static readonly Text Hit = new("Server_Clan_Hit");
    private static readonly Text RowDone = new("Server_Clan_Row");
    private static readonly Text AllDone = new("Server_Clan_Together");

    /// <summary>What the members who live on this server play with, out of the way of players.</summary>
    private static readonly Toy[] Toys =
    [
        new(Target, new Vector3(9, 0, 9), new Vector3(13.6f, 1.2f, 6), Times: 3, IsThrownAt: true),
        new("swing", new Vector3(-10, 0, 4), new Vector3(-9.8f, 0, 2), Times: 5),
        new("", new Vector3(6, 0, -3), new Vector3(8, 0, -3), Times: 3), // at the fire one only warms up
    ];

    private readonly HashSet<Fighter> _greeted = [];
    private readonly Dictionary<Fighter, (int Hits, double Until)> _rows = [];
    private TUnit? _bullseye,
        _confetti;
    private int _hits;
    private double _celebratesUntil;

    public override MatchSettings Settings { get; } = new() { IsGame = false, Greeting = "Briefing_ClanHome" };

    public override Behaviour[] BehavioursOf(Fighter bot) => [new Greet(_greeted, "Server_Clan_Welcome"), new Play(Toys)];

    public override void HandleJoined(Fighter fighter) => _bullseye ??= Match.Scenery.Put(UnitRows.Bullseye, Board, Ahead);

    public void HandleStruck(Fighter thrower, TUnit thing)
    {
        if (thing == _bullseye)
            Match.Touch(thrower, new ObjectTouched { name = Target });
    }

    public void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (touched.name != Target)
            return;
        var row = _rows.GetValueOrDefault(fighter) is var (hits, until) && Match.Now < until ? hits + 1 : 1;
        _rows[fighter] = (row, Match.Now + SecondsPerHit);
        _hits++;
        if (_hits % HitsTogether == 0)
            Celebrate(Match.People.Count() + 2, AllDone.With(HitsTogether));
        else if (row % HitsInARow == 0)
            Celebrate(1, RowDone.With(fighter.Name, row));
        else if (
            Match.Now > _celebratesUntil
            && (
                fighter.IsPlayer
                || Match.People.Any(static person => person.IsPlayer && Vector3.Distance(person.Position, Board) < DistanceToCare)
            )
        )
            Match.Talk.ShowCaption((row == 1 ? FirstHit : Hit).With(fighter.Name, row, _hits % HitsTogether, HitsTogether));
    }

    private void Celebrate(int snacks, Text text)
    {
        _celebratesUntil = Match.Now + SecondsToCelebrate;
        Match.Talk.ShowCaption(text);
        Match.Tell(new PlaySound { soundID = Collectibles.Sound });
        if (_confetti != null)
            Match.Scenery.TakeAway(_confetti);
        _confetti = Match.Scenery.Put(UnitRows.Confetti, Middle - 2 * Ahead); // it flies up behind the board
        for (; snacks > 0 && Match.Things.Drops.All.Count < MaxSnacks; snacks--)
            Match.Things.Drops.Add(snacks % 2 == 0 ? SnackRows.EggHat : SnackRows.Sandwich, Middle, erupts: true);
    }
}
