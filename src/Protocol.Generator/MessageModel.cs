using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Hubbub.Protocol.Generator;

/// <summary>A message class as declared: its name, its id and its fields in the order of the wire.</summary>
internal sealed class MessageModel
{
    public MessageModel(INamedTypeSymbol type, Compilation compilation)
    {
        Type = type;
        Name = type.ContainingType == null ? type.Name : type.ContainingType.Name + "." + type.Name;
        IsReply = AttributeOf(type, "ReplyAttribute") != null;
        Fields = type.GetMembers()
            .OfType<IPropertySymbol>()
            .Where(property => property.IsPartialDefinition || FieldModel.AttributeOf(property) != null)
            .Select(property => new FieldModel(property))
            .OrderBy(field => field.Number)
            .ToList();

        var ids = compilation.GetTypeByMetadataName("network.Packet+Type")!;
        Id = ids.GetMembers(Name.Replace(".", "")).SingleOrDefault()?.Name ?? DeclaredId(type, ids);
    }

    public INamedTypeSymbol Type { get; }

    /// <summary>The name with its owner's, as in <c>JoinRoom.Result</c>.</summary>
    public string Name { get; }

    /// <summary>The member of <c>Packet.Type</c> that announces the message, or none for a record.</summary>
    public string? Id { get; }

    public bool IsReply { get; }

    public IReadOnlyList<FieldModel> Fields { get; }

    private static string? DeclaredId(INamedTypeSymbol type, INamedTypeSymbol ids)
    {
        var id = AttributeOf(type, "MessageAttribute")!.ConstructorArguments[0].Value;
        return ids.GetMembers().OfType<IFieldSymbol>().FirstOrDefault(member => Equals(member.ConstantValue, id))?.Name;
    }

    private static AttributeData? AttributeOf(INamedTypeSymbol type, string name) =>
        type.GetAttributes().FirstOrDefault(attribute => attribute.AttributeClass?.Name == name);
}
