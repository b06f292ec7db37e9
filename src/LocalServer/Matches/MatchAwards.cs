using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What somebody has done more of than anybody else, on either side, as far as the tables of the result list it.</summary>
internal sealed class MatchAwards(Match match)
{
    /// <summary>Fewer than this are nothing to boast of.</summary>
    private const int Min = 2;

    private static readonly Text Most = new("Server_End_Most");
    private static readonly Text Award = new("Server_End_Feat");

    private readonly Dictionary<Fighter, (Text Deed, int Number)[]> _awards = match.People.ToDictionary(
        static person => person,
        person => FindAwards(match, person).ToArray()
    );

    public int CountOf(Fighter fighter) => _awards[fighter].Length;

    /// <summary>One line with all that a fighter has done most of. It is empty for most people.</summary>
    public string Tell(Fighter fighter, string language)
    {
        var awards = _awards[fighter].Select(award => Award.With(WithinLine(award.Deed.In(language)), $"{award.Number:N0}").In(language));
        var list = string.Join(Text.Comma.In(language), awards);
        return list == "" ? "" : Most.With(list).In(language);
    }

    private static IEnumerable<(Text Deed, int Number)> FindAwards(Match match, Fighter person)
    {
        var side = person.Game.team;
        var others = match.People.Where(other => other != person).Select(NumbersOf).ToArray();
        if (others.Length == 0 || !ResultHeadings.AreShown(match.Record.mode))
            yield break;
        var own = NumbersOf(person);
        foreach (var (i, heading) in HeadingsOf(match.Record, side).Index())
            if (heading is not ("" or ResultHeadings.Falls) && own[i] >= Min && Array.TrueForAll(others, numbers => numbers[i] < own[i]))
                yield return (Text.Find(heading)!, own[i]);

        int[] NumbersOf(Fighter fighter)
        {
            var (first, second, third) = match.Rules.ColumnsOf(fighter, side);
            return [first, second, third];
        }
    }

    private static IEnumerable<string> HeadingsOf(TRoom room, int side)
    {
        var (mode, isZombie) = (Rules.PlayedMode(room), side == Rules.Zombies);
        var own = Text.Find($"Mode_Custom_{mode}_Result_{(isZombie ? "Zombie" : "Survivor")}")?.English.Split(',');
        return (own ?? ResultHeadings.Of(mode, isZombie)).Skip(1);
    }

    /// <summary>"Parts found", but not "KOs", begins with a small letter there.</summary>
    private static string WithinLine(string heading) =>
        heading.Length > 1 && char.IsUpper(heading[1]) ? heading : char.ToLowerInvariant(heading[0]) + heading[1..];
}
