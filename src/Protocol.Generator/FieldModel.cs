using System.Globalization;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Hubbub.Protocol.Generator;

internal enum FieldKind
{
    Unknown,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Boolean,
    Single,
    Double,
    Enumeration,
    String,
    Bytes,
    Record,
}

/// <summary>One field: its number and what its property's type says about it.</summary>
internal sealed class FieldModel
{
    /// <summary>The reader counts on headers of at most two bytes.</summary>
    private const int MaxNumber = 2047;

    private const string List = "System.Collections.Generic.List<T>";

    public FieldModel(IPropertySymbol property)
    {
        var type = property.Type;
        Location = property.Locations[0];
        Name = property.Name;
        TypeName = type.ToDisplayString(FullNames);
        IsList = type.OriginalDefinition.ToDisplayString() == List;
        IsOptional = type.NullableAnnotation == NullableAnnotation.Annotated;
        Element = IsList ? ((INamedTypeSymbol)type).TypeArguments[0] : type;
        Kind = KindOf(Element);

        IsPartial = property.IsPartialDefinition;
        if (AttributeOf(property) is not { } field)
            return;
        Number = (int)field.ConstructorArguments[0].Value!;
        foreach (var argument in field.NamedArguments)
        {
            if (argument.Key == "Always")
                IsAlwaysWritten = true;
            if (argument.Key == "Default")
                Default = Literal(argument.Value.Value!);
        }
    }

    private FieldModel(int number, string name, string type, FieldKind kind)
    {
        Number = number;
        Name = name;
        TypeName = type;
        Kind = kind;
        IsInherent = true;
    }

    public static AttributeData? AttributeOf(IPropertySymbol property) =>
        property.GetAttributes().FirstOrDefault(attribute => attribute.AttributeClass?.Name == "FieldAttribute");

    /// <summary>The two fields that every plain reply begins with.</summary>
    public static FieldModel[] OfReply() => [new(1, "status", "int", FieldKind.Int32), new(2, "message", "string", FieldKind.String)];

    public int Number { get; }
    public string Name { get; }
    public FieldKind Kind { get; }

    /// <summary>The property's type as it is written in code.</summary>
    public string TypeName { get; }

    /// <summary>The type of the value, for a list that of its elements.</summary>
    public ITypeSymbol? Element { get; }

    public Location? Location { get; }

    /// <summary>The default as a literal, or none for 0, false, empty or absent.</summary>
    public string? Default { get; }

    public bool IsList { get; }
    public bool IsOptional { get; }
    public bool IsPartial { get; }
    public bool IsAlwaysWritten { get; }

    /// <summary>Given by the kind of message instead of a declaration.</summary>
    public bool IsInherent { get; }

    public string Storage => "_" + Name;
    public string Property => SyntaxFacts.GetKeywordKind(Name) == SyntaxKind.None ? Name : "@" + Name;
    public string ElementName => Element!.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString(FullNames);

    public int WireType =>
        Kind switch
        {
            FieldKind.Double => 1,
            FieldKind.String or FieldKind.Bytes or FieldKind.Record => 2,
            FieldKind.Single => 5,
            _ => 0,
        };

    /// <summary>What stands before the value on the wire.</summary>
    public uint Header => (uint)(Number << 3 | WireType);

    /// <summary>What is wrong with the declaration, if anything is.</summary>
    public string? Fault =>
        this switch
        {
            { IsPartial: false, IsInherent: false } => "must be partial to be written",
            { Number: < 1 or > MaxNumber } => $"needs a number from 1 to {MaxNumber}",
            { Kind: FieldKind.Unknown } => $"cannot travel as {TypeName}",
            { Kind: FieldKind.Bytes or FieldKind.Enumeration, IsList: true } => "cannot travel as a list",
            { Kind: FieldKind.Bytes or FieldKind.Record, IsList: false, IsOptional: false } => "starts absent: its type needs a '?'",
            _ => null,
        };

    private static readonly SymbolDisplayFormat FullNames = SymbolDisplayFormat.FullyQualifiedFormat.AddMiscellaneousOptions(
        SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier
    );

    private static FieldKind KindOf(ITypeSymbol type) =>
        type.SpecialType switch
        {
            SpecialType.System_Int32 => FieldKind.Int32,
            SpecialType.System_UInt32 => FieldKind.UInt32,
            SpecialType.System_Int64 => FieldKind.Int64,
            SpecialType.System_UInt64 => FieldKind.UInt64,
            SpecialType.System_Boolean => FieldKind.Boolean,
            SpecialType.System_Single => FieldKind.Single,
            SpecialType.System_Double => FieldKind.Double,
            SpecialType.System_String => FieldKind.String,
            _ when type.TypeKind == TypeKind.Enum => FieldKind.Enumeration,
            _ when type is IArrayTypeSymbol { ElementType.SpecialType: SpecialType.System_Byte } => FieldKind.Bytes,
            _ when type.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "MessageAttribute") => FieldKind.Record,
            _ => FieldKind.Unknown,
        };

    /// <summary>Written without regard to the machine's culture, which may put a comma into a fraction.</summary>
    private static string Literal(object value) =>
        value switch
        {
            bool truth => truth ? "true" : "false",
            float number => number.ToString("R", CultureInfo.InvariantCulture) + "f",
            _ => string.Format(CultureInfo.InvariantCulture, "{0}", value),
        };
}
