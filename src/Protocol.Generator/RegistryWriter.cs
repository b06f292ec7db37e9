/*
 * Generates the static class KnownTypes from all messages and the enumerations their fields use.
 * The constructor merges both into one sorted list of names, and a name's position there is its
 * key; Write then builds the dictionary and the lookups from that list, so they agree on the keys.
 * A name added in the middle shifts the keys of all names after it.
 */
using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;

namespace Hubbub.Protocol.Generator;

/// <summary>Writes the list of everything that travels, numbered by name without regard to case.</summary>
internal sealed class RegistryWriter
{
    private readonly CodeText _code = new();
    private readonly ImmutableArray<MessageSource> _messages;
    private readonly List<EnumerationModel> _enumerations;
    private readonly List<string> _names;

    public RegistryWriter(ImmutableArray<MessageSource> messages)
    {
        _messages = messages;
        // An enumeration used by several messages must appear once, or KnownTypes would declare
        // the same IsMember twice.
        _enumerations = messages.SelectMany(message => message.Enumerations.Items).Distinct().ToList();
        // A point sorts before letters and digits, so that a nested class follows its owner at once.
        _names = messages
            .Select(message => message.Name)
            .Concat(_enumerations.Select(enumeration => enumeration.Name))
            .OrderBy(name => name, StringComparer.OrdinalIgnoreCase)
            .ToList();
    }

    public string Write()
    {
        _code.Block("internal static class KnownTypes", () =>
        {
            WriteKeys();
            Switch("Message? Create(int key) => key", _messages.Select(message => $"{KeyOf(message.Name)} => new {message.Name}()"));
            // Records have no id and get no case here; they can only be made by key.
            Switch(
                "Message? Create(Packet.Type id) => id",
                _messages.Where(message => message.Id != null).Select(message => $"Packet.Type.{message.Id} => new {message.Name}()")
            );
            // The guard lets a number that is no member fall through to null, like an unknown key.
            Switch(
                "object? Member(int key, int number) => key",
                _enumerations.Select(known => $"{KeyOf(known.Name)} when IsMember(({known.Name})number) => ({known.Name})number")
            );
            foreach (var enumeration in _enumerations)
                WriteChecks(enumeration);
        });
        return _code.ToString();
    }

    private int KeyOf(string name) => _names.IndexOf(name);

    private void WriteKeys()
    {
        _code.Block($"public static readonly System.Collections.Generic.Dictionary<System.Type, int> Keys = new({_names.Count})", () =>
        {
            for (var key = 0; key < _names.Count; key++)
                _code.Line($"{{ typeof({_names[key]}), {key} }},");
        });
        // The block ends with its brace, but a field with an initializer still needs the
        // semicolon.
        _code.Line(";");
        // The cast rejects negative keys with the same comparison: -1 becomes 4294967295.
        _code.Line($"public static bool Contains(int key) => (uint)key < {_names.Count};");
    }

    private void WriteChecks(EnumerationModel enumeration)
    {
        var name = enumeration.Name;
        _code.Line($"public static bool IsMember({name} value) => (int)value is {enumeration.Members};");
        _code.Block($"public static {name} {enumeration.Reader}(ref WireReader reader)", () =>
        {
            _code.Line("int number = reader.ReadInt32();");
            // The number is kept as read, so that the exception can name it.
            _code.Line($"return IsMember(({name})number) ? ({name})number : throw WireReader.NoMember(number, \"{name}\");");
        });
    }

    private void Switch(string head, IEnumerable<string> cases)
    {
        _code.Block($"public static {head} switch", () =>
        {
            foreach (var line in cases)
                _code.Line(line + ",");
            // Without this last arm, a value that matches no case would throw instead of giving
            // null.
            _code.Line("_ => null,");
        });
        _code.Line(";");
    }
}
