using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Hubbub.Protocol.Generator;

/// <summary>An enumeration that travels, whose values are checked on both ways.</summary>
/// <param name="Name">With the owner's name, as in <c>Packet.Type</c>.</param>
/// <param name="Members">The members' numbers as a pattern of ranges: a few comparisons, however many there are.</param>
internal sealed record EnumerationModel(string Name, string Members)
{
    public static EnumerationModel From(ITypeSymbol type) =>
        new(type.ContainingType == null ? type.Name : type.ContainingType.Name + "." + type.Name, PatternOf(type));

    /// <summary>The operation of the registry that reads and checks a value.</summary>
    public string Reader => "Read" + Name.Replace(".", "");

    private static string PatternOf(ITypeSymbol type)
    {
        var ranges = new List<(int First, int Last)>();
        var numbers = type.GetMembers().OfType<IFieldSymbol>().Select(member => (int)member.ConstantValue!);
        foreach (var number in numbers.OrderBy(number => number))
        {
            var end = ranges.Count - 1;
            if (end >= 0 && number <= ranges[end].Last + 1)
                ranges[end] = (ranges[end].First, number);
            else
                ranges.Add((number, number));
        }
        return string.Join(" or ", ranges.Select(range => $">= {range.First} and <= {range.Last}"));
    }
}
