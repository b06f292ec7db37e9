using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What the members of a clan do at home who live on this server: greet who comes, and play with what stands about.</summary>
internal sealed class Pastimes(Match match)
{
    private const float DistanceToPlay = 1.2f,
        DistanceToNext = 3,
        DistanceToTalk = 5;

    /// <summary>Seconds from one thing that a bot does to the next.</summary>
    private const double SecondsBetweenDeeds = 2.2;

    /// <summary>Seconds after which a bot does something else, also when its place is taken.</summary>
    private const double SecondsPerGame = 20;

    /// <summary>After so many seconds without such a step the way is barred, and the bot walks somewhere else for a moment.</summary>
    private const float LeastStep = 0.5f;
    private const double SecondsWithoutStep = 1.2,
        SecondsOfDetour = 2;

    /// <summary>Nobody rings for more as long as so much lies about.</summary>
    private const int MostSnacks = 6;

    /// <summary>How high above the ground a stone has to be aimed to meet the target's middle.</summary>
    private static readonly Vector3 Raised = new(0, 1.2f, 0);

    private static readonly Text Welcome = new("Server_Clan_Welcome");

    private static readonly Spot Target = new("target", new Vector3(9, 0, 9), new Vector3(13.6f, 0, 6), 3),
        Bell = new("bell", new Vector3(12, 0, 3), new Vector3(10, 0, 2.8f), 1),
        Swing = new("swing", new Vector3(-10, 0, 4), new Vector3(-9.8f, 0, 2), 5),
        Fire = new(null, new Vector3(6, 0, -3), new Vector3(8, 0, -3), 3);

    private readonly Dictionary<Fighter, Game> _games = [];
    private readonly HashSet<Fighter> _welcomed = [];

    private Fighter? Newcomer => match.People.FirstOrDefault(person => person.Owner != null && !_welcomed.Contains(person));

    public Vector3 AimOf(Fighter member)
    {
        var game = GameOf(member);
        if (match.Now < game.DetourEndsAt)
            return game.Detour;
        if (Vector3.Distance(member.Place, game.Passed) > LeastStep)
            (game.Passed, game.PassedAt) = (member.Place, match.Now);
        else if (match.Now >= game.PassedAt + SecondsWithoutStep)
            (game.Detour, game.DetourEndsAt) = (ServerRandom.Pick(match.Plan.Free), match.Now + SecondsOfDetour);
        return Newcomer?.Place ?? game.Spot.Place;
    }

    /// <returns>True while the bot stands and plays.</returns>
    public bool Steer(Fighter member)
    {
        var game = GameOf(member);
        if (match.Now >= game.LandsAt)
        {
            game.LandsAt = double.PositiveInfinity;
            match.Touch(member, new ObjectTouched { name = Target.Name! });
        }
        if (match.Now < game.NextAt)
            return true;
        if (Newcomer is { } player)
        {
            if (DistanceOf(member, player.Place) > DistanceToTalk)
                return false;
            _welcomed.Add(player);
            member.TurnTo(player.Place);
            match.Talk.Say(member, "", Welcome);
            game.NextAt = match.Now + SecondsBetweenDeeds;
            return true;
        }
        if (game.Left == 0 || match.Now >= game.EndsAt)
        {
            _games.Remove(member);
            return false;
        }
        if (DistanceOf(member, game.Spot.Place) > DistanceToPlay)
            return false;
        Play(member, game);
        return true;
    }

    private void Play(Fighter member, Game game)
    {
        game.Left--;
        game.NextAt = match.Now + SecondsBetweenDeeds;
        member.TurnTo(game.Spot.Thing);
        if (game.Spot == Target)
        {
            game.LandsAt = Stones.Throw(match, member, game.Spot.Thing + Raised);
            return;
        }
        if (game.Spot.Name is not { } name)
            return;
        match.BotOf(member).Swing();
        match.Touch(member, new ObjectTouched { name = name });
    }

    /// <summary>Something that no other bot does, and not what this one has just done.</summary>
    private Game GameOf(Fighter member)
    {
        if (_games.TryGetValue(member, out var game))
            return game;
        Spot[] free =
        [
            .. new[] { Target, Bell, Swing, Fire }.Where(spot =>
                DistanceOf(member, spot.Place) > DistanceToNext
                && match.Fighters.All(other => _games.GetValueOrDefault(other)?.Spot != spot)
                && (spot != Bell || match.Things.Drops.All.Count < MostSnacks)
            ),
        ];
        return _games[member] = new Game(free.Length > 0 ? ServerRandom.Pick(free) : Fire, match.Now + SecondsPerGame);
    }

    private static float DistanceOf(Fighter member, Vector3 place) => ((place - member.Place) with { Y = 0 }).Length();

    /// <param name="Name">What the bot touches; at the fire it only warms itself.</param>
    /// <param name="Place">Where the bot stands for it, out of the way of players.</param>
    /// <param name="Times">How often the bot does it before it goes on.</param>
    private sealed record Spot(string? Name, Vector3 Place, Vector3 Thing, int Times);

    private sealed class Game(Spot spot, double endsAt)
    {
        public Spot Spot => spot;
        public double EndsAt => endsAt;
        public int Left { get; set; } = spot.Times;
        public double NextAt { get; set; }

        /// <summary>Where the bot was on its way, and when.</summary>
        public Vector3 Passed { get; set; }
        public double PassedAt { get; set; }

        public Vector3 Detour { get; set; }
        public double DetourEndsAt { get; set; }

        /// <summary>When the stone that the bot has thrown meets the target.</summary>
        public double LandsAt { get; set; } = double.PositiveInfinity;
    }
}
