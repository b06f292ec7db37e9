using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;

namespace Hubbub.Protocol.Generator;

/// <summary>Writes the list of everything that travels, numbered by name without regard to case.</summary>
internal static class RegistryWriter
{
    public static string Write(ImmutableArray<MessageSource> messages)
    {
        var enumerations = messages
            .SelectMany(message => message.Enumerations.Split(['\n'], StringSplitOptions.RemoveEmptyEntries)).Distinct()
            .Select(line => line.Split('\t')).ToDictionary(parts => parts[0], parts => parts[1]);
        // A point sorts before letters and digits, so that a nested class follows its owner at once.
        var names = messages.Select(message => message.Name).Concat(enumerations.Keys).OrderBy(name => name, StringComparer.OrdinalIgnoreCase).ToList();

        var code = new CodeText();
        code.Block("internal static class KnownTypes", () =>
        {
            code.Block($"public static readonly System.Collections.Generic.Dictionary<System.Type, int> Keys = new({names.Count})", () =>
            {
                for (int key = 0; key < names.Count; key++) code.Line($"{{ typeof({names[key]}), {key} }},");
            });
            code.Line(";");
            code.Line($"public static bool Contains(int key) => (uint)key < {names.Count};");

            Switch(code, "Message? Create(int key) => key", names.Select((name, key) => (key, name))
                .Where(entry => !enumerations.ContainsKey(entry.name)).Select(entry => $"{entry.key} => new {entry.name}()"));
            Switch(code, "Message? Create(Packet.Type id) => id", messages
                .Where(message => message.Id != null).Select(message => $"Packet.Type.{message.Id} => new {message.Name}()"));
            Switch(code, "object? Member(int key, int number) => key", enumerations.Keys
                .Select(name => $"{names.IndexOf(name)} when IsMember(({name})number) => ({name})number"));
            foreach (var enumeration in enumerations)
            {
                code.Line($"public static bool IsMember({enumeration.Key} value) => (int)value is {enumeration.Value};");
                code.Line($"public static {enumeration.Key} {EnumerationModel.ReaderOf(enumeration.Key)}(ref WireReader reader) =>");
                code.Line($"    reader.ReadInt32() is var number && IsMember(({enumeration.Key})number) ? ({enumeration.Key})number : throw WireReader.NoMember(number, \"{enumeration.Key}\");");
            }
        });
        return code.ToString();
    }

    private static void Switch(CodeText code, string head, IEnumerable<string> cases)
    {
        code.Block($"public static {head} switch", () =>
        {
            foreach (string line in cases) code.Line(line + ",");
            code.Line("_ => null,");
        });
        code.Line(";");
    }
}
