using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Hubbub.Protocol.Generator;

internal static class EnumerationModel
{
    /// <summary>The name with its owner's, as in <c>Packet.Type</c>.</summary>
    public static string NameOf(ITypeSymbol type) =>
        type.ContainingType == null ? type.Name : type.ContainingType.Name + "." + type.Name;

    /// <summary>The operation of the registry that reads and checks a value.</summary>
    public static string ReaderOf(string name) => "Read" + name.Replace(".", "");

    /// <summary>The members' numbers as a pattern of ranges: a check against it is a few comparisons, however many there are.</summary>
    public static string MembersOf(ITypeSymbol type)
    {
        var ranges = new List<(int First, int Last)>();
        foreach (int number in type.GetMembers().OfType<IFieldSymbol>().Select(member => (int)member.ConstantValue!).OrderBy(number => number))
        {
            if (ranges.Count > 0 && number <= ranges[ranges.Count - 1].Last + 1) ranges[ranges.Count - 1] = (ranges[ranges.Count - 1].First, number);
            else ranges.Add((number, number));
        }
        return string.Join(" or ", ranges.Select(range => $">= {range.First} and <= {range.Last}"));
    }
}
