using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Hubbub.Protocol.Generator;

/// <summary>What one message adds to the build: its code, and what the registry needs to know of it.</summary>
internal sealed record MessageSource(string Name, string? Id, string Enumerations, string Code)
{
    public static MessageSource From(MessageModel message) =>
        new(message.Name, message.Id, string.Join("\n", EnumerationsOf(message)), new MessageWriter(message).Write());

    /// <summary>The enumerations that the message carries, each as a line of its name and its members as a pattern.</summary>
    private static IEnumerable<string> EnumerationsOf(MessageModel message) =>
        from field in message.Fields
        where field.Kind == FieldKind.Enumeration
        select EnumerationModel.NameOf(field.Element!) + "\t" + EnumerationModel.MembersOf(field.Element!);
}
