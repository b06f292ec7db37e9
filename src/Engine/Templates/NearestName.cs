namespace Hubbub.Engine.Templates;

/// <summary>Helps with a misspelt name: the one that was probably meant, and the list of all.</summary>
internal static class NearestName
{
    /// <summary>"; did you mean 'x'? It knows a, b, c", or what of it applies.</summary>
    public static string Hint(string name, IEnumerable<string> known, string intro)
    {
        var names = known.Distinct(StringComparer.OrdinalIgnoreCase).Order(StringComparer.OrdinalIgnoreCase).ToArray();
        var nearest = Find(name, names);
        if (names.Length == 0)
            return "";
        return (nearest == null ? "; " : $"; did you mean '{nearest}'? ")
            + (nearest == null ? intro : char.ToUpperInvariant(intro[0]) + intro[1..])
            + " "
            + string.Join(", ", names);
    }

    public static IEnumerable<string> Members(TypeSchema schema) => schema.Members.Select(AsWritten);

    /// <summary>A member's name as templates write it.</summary>
    public static string AsWritten(TypeSchema.Member member) => char.ToLowerInvariant(member.Name[0]) + member.Name[1..];

    /// <summary>The name with the fewest letters changed, if that is near enough to be a slip.</summary>
    public static string? Find(string name, IEnumerable<string> known)
    {
        var (best, bestCost) = ((string?)null, (name.Length < 4 ? 1 : Math.Max(2, name.Length / 3)) + 1);
        foreach (var candidate in known)
            if (Distance(name.ToLowerInvariant(), candidate.ToLowerInvariant()) is var cost && cost < bestCost)
                (best, bestCost) = (candidate, cost);
        return best;
    }

    private static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var cost = Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (a[i - 1] == b[j - 1] ? 0 : 1));
                (diagonal, row[j]) = (row[j], cost);
            }
        }
        return row[^1];
    }
}
