using System.Globalization;
using System.Text.RegularExpressions;
using Hubbub.LocalServer.Matches;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>What a player reads while a match goes on, held against how it stands at that moment.</summary>
internal sealed class ToldLines(SurveyRoom room)
{
    /// <summary>The goal follows what happens a little later. A line across the screen has to be true when it comes.</summary>
    private const double SecondsBehind = 1.3;

    /// <summary>What lines claim, and whether that is true. The number is the one in the line, or 0.</summary>
    private static readonly (Regex Words, Func<Match, Fighter, int, bool> IsTrue)[] Claims =
    [
        (new(@"(?:Humans left|Still hidden): (\d+)"), static (match, _, number) => match.Living(Rules.Humans).Count() == number),
        (new("Catch (more|somebody|the last)"), static (_, reader, _) => reader.Unit.teamTag == Rules.Zombies),
        (new("Stay human|Stay in the ring to light"), static (_, reader, _) => reader.Unit.teamTag == Rules.Humans),
        (new("Two humans are left"), static (match, _, _) => CountHumans(match) == 2),
        (new("[Tt]he last human!"), static (match, _, _) => CountHumans(match) == 1),
        (new("can get out!"), static (match, _, _) => match.Living(Rules.Humans).Any()),
    ];

    private readonly HashSet<string> _untrue = [];
    private string _caption = "";
    private string? _promise;
    private double _trueAt;

    /// <summary>Looks at the lines that are there now.</summary>
    public void Read()
    {
        var (match, player) = (room.Match, room.Player);
        if (!match.IsPlaying)
            return;
        if (IsTrue(player.Goal))
            _trueAt = match.Now;
        else if (match.Now > _trueAt + SecondsBehind)
            _untrue.Add(player.Goal);
        if (player.Caption != _caption && !IsTrue(player.Caption))
            _untrue.Add(player.Caption);
        _caption = player.Caption;
        _promise ??= Array.Find([player.Goal, _caption], static line => line.Contains("win is safe"));
    }

    /// <summary>The lines that were not true. It is asked after the end, when it is known who has won.</summary>
    public IEnumerable<string> FindUntrue() => _promise != null && !room.Player.Me.HasWon ? _untrue.Append(_promise) : _untrue;

    private bool IsTrue(string line) =>
        Array.TrueForAll(Claims, claim =>
            claim.Words.Match(line) is not { Success: true } found
            || claim.IsTrue(
                room.Match,
                room.Player.Me,
                int.TryParse(found.Groups[1].Value, CultureInfo.InvariantCulture, out var number) ? number : 0
            )
        );

    private static int CountHumans(Match match) => match.People.Count(static person => person.Game.team == Rules.Humans);
}
