using System;
using System.Linq;

namespace Hubbub.Protocol.Generator;

/// <summary>What one message adds to the build: its code, and what the registry needs to know of it.</summary>
internal sealed record MessageSource(string Name, string? Id, ValueList<EnumerationModel> Enumerations, string Code)
{
    public static MessageSource From(MessageModel message) =>
        new(
            message.Name,
            message.Id,
            new([
                .. message
                    .Fields.Where(field => field.Kind == FieldKind.Enumeration)
                    .Select(field => EnumerationModel.From(field.Element!)),
            ]),
            new MessageWriter(message).Write()
        );
}

/// <summary>A list that equals another with the same elements.</summary>
internal readonly struct ValueList<T>(T[] items) : IEquatable<ValueList<T>>
{
    public T[] Items => items;

    public bool Equals(ValueList<T> other) => items.SequenceEqual(other.Items);

    public override bool Equals(object? other) => other is ValueList<T> list && Equals(list);

    public override int GetHashCode() => items.Length;
}
