/*
 * Turns a MessageModel into the C# text of a partial class. Write leads to WriteClass, which adds
 * properties with their storage, drops faulty fields from _fields, and makes the writer and the
 * reader from those that remain. Everything lands in one CodeText in the order of the calls, so
 * that is also the order of the generated code. An instance serves one call of Write, since a
 * second would append to the same text.
 */
using System.Collections.Generic;
using System.Linq;

namespace Hubbub.Protocol.Generator;

/// <summary>Writes the other half of a message class: storage, writer and reader.</summary>
internal sealed class MessageWriter(MessageModel message)
{
    private readonly CodeText _code = new();
    /// <summary>
    /// The reply's own fields stand first and so claim their numbers first: a declared field that
    /// reuses one of them is the one reported.
    /// </summary>
    private readonly List<FieldModel> _fields = (message.IsReply ? FieldModel.OfReply() : []).Concat(message.Fields).ToList();
    private readonly HashSet<int> _taken = [];

    public string Write()
    {
        var owner = message.Type.ContainingType;
        if (owner == null)
            WriteClass();
        else
            _code.Block($"partial class {owner.Name}", WriteClass);
        return _code.ToString();
    }

    private void WriteClass() => _code.Block($"partial class {message.Type.Name} : Message{(message.IsReply ? ", IReply" : "")}", () =>
        {
            // Properties are written before faulty fields go: a partial property left without its
            // other half would add a second error to the #error line.
            foreach (var field in _fields.Where(field => field.IsInherent || field.IsPartial))
                WriteProperty(field);
            // RemoveAll asks once for each field in list order, and asking writes the #error text
            // and claims the number. The numbers left are distinct, as the case labels of the
            // reader's switch require.
            _fields.RemoveAll(IsFaulty);
            if (message.Id != null)
                _code.Line($"internal override Packet.Type Id => Packet.Type.{message.Id};");
            _code.Block("internal override void Write(WireWriter writer)", WriteWriter);
            _code.Block("internal override void Merge(ref WireReader reader)", WriteReader);
        });

    /// <summary>A faulty declaration fails the build at its own line.</summary>
    private bool IsFaulty(FieldModel field)
    {
        // A field with a fault of its own claims no number. Of two sound fields numbered 3, the
        // first adds 3 and passes; for the second Add returns false, and it is reported.
        var fault = field.Fault ?? (_taken.Add(field.Number) ? null : $"has the number {field.Number} of another field");
        if (fault == null)
            return false;
        if (field.Location?.GetLineSpan() is { } place)
            _code.Line($"#line {place.StartLinePosition.Line + 1} \"{place.Path}\"");
        _code.Line($"#error {message.Name}.{field.Name} {fault}.");
        _code.Line("#line default");
        return true;
    }

    private void WriteProperty(FieldModel field)
    {
        var head = $"public {(field.IsInherent ? "" : "partial ")}{field.TypeName} {field.Property}";
        if (field.IsList)
        {
            // The storage stays null until the getter is first used. The writer looks at the
            // storage and not at the property, so that writing makes no list.
            _code.Line($"private {field.TypeName}? {field.Storage};");
            _code.Line($"{head} => {field.Storage} ?? MakeList(ref {field.Storage});");
            return;
        }
        var start = field.Kind == FieldKind.String && !field.IsOptional ? "\"\"" : field.Default;
        _code.Line($"private {field.TypeName} {field.Storage}{(start == null ? "" : " = " + start)};");
        _code.Line($"{head} {{ get => {field.Storage}; set => {field.Storage} = value; }}");
    }

    private void WriteWriter()
    {
        foreach (var field in _fields)
        {
            if (field.IsList)
                WriteList(field);
            else if (Condition(field) is { } condition)
                _code.Block($"if ({condition})", () => WriteValue(field, field.Storage));
            else
                WriteValue(field, field.Storage);
        }
        _code.Line("WriteExtension(writer);");
    }

    /// <summary>When a field is worth its bytes, or none for always.</summary>
    private static string? Condition(FieldModel field) =>
        field.Kind switch
        {
            FieldKind.String when !field.IsOptional => $"!string.IsNullOrEmpty({field.Storage})",
            FieldKind.String or FieldKind.Bytes or FieldKind.Record => $"{field.Storage} != null",
            _ when field.IsAlwaysWritten => null,
            FieldKind.Boolean => field.Default == "true" ? $"!{field.Storage}" : field.Storage,
            // For a fraction this also leaves out a negative zero and writes what is not a number.
            _ => $"{field.Storage} != {field.Default ?? "0"}",
        };

    /// <summary>
    /// Elements are written without a Condition, each behind its own header: a list of 0 and 5
    /// writes both, since the reader could not tell that a 0 was left out.
    /// </summary>
    private void WriteList(FieldModel field) =>
        _code.Block($"if ({field.Storage} != null)", () =>
            _code.Block($"foreach (var item in System.Runtime.InteropServices.CollectionsMarshal.AsSpan({field.Storage}))", () =>
            {
                if (field.WireType == 2)
                    _code.Line($"if (item == null) throw WireWriter.AbsentElement(\"{message.Name}.{field.Name}\");");
                WriteValue(field, "item");
            })
        );

    private void WriteValue(FieldModel field, string value)
    {
        switch (field.Kind)
        {
            case FieldKind.Enumeration:
                _code.Line($"if (!KnownTypes.IsMember({value})) throw WireWriter.NoMember({value});");
                _code.Line($"writer.Varint({field.Header}, (int){value});");
                break;
            case FieldKind.Single or FieldKind.Double:
                _code.Line($"writer.Fixed({field.Header}, {value});");
                break;
            case FieldKind.String:
                _code.Line($"writer.Text({field.Header}, {value});");
                break;
            case FieldKind.Bytes:
                _code.Line($"writer.Bytes({field.Header}, {value});");
                break;
            case FieldKind.Record:
                _code.Line($"int start{field.Number} = writer.BeginRecord({field.Header});");
                _code.Line($"{value}.Write(writer);");
                _code.Line($"writer.EndRecord(start{field.Number});");
                break;
            default:
                _code.Line($"writer.Varint({field.Header}, {value});");
                break;
        }
    }

    private void WriteReader() =>
        _code.Block("for (int field; (field = reader.NextField()) != 0;)", () => _code.Block("switch (field)", () =>
            {
                // Each case gets a block of its own, because the sections of a switch share one
                // scope and locals such as record and outer occur in several.
                foreach (var field in _fields)
                    _code.Block($"case {field.Number}:", () =>
                    {
                        ReadField(field);
                        _code.Line("break;");
                    });
                _code.Line("default: KeepField(ref reader); break;");
            }));

    private void ReadField(FieldModel field)
    {
        if (field.Kind == FieldKind.Record)
        {
            if (field.IsList)
                ReadRecords(field);
            else
                ReadRecord($"var record = {field.Storage} ??= new {field.ElementName}();");
        }
        else if (field.Kind == FieldKind.Enumeration)
        {
            _code.Line($"{field.Storage} = KnownTypes.{EnumerationModel.From(field.Element!).Reader}(ref reader);");
        }
        else if (field.Kind == FieldKind.Bytes)
        {
            // The old value goes in so that pieces join: 1, 2 followed by 3 gives 1, 2, 3. A
            // repeated number or string replaces the one before.
            _code.Line($"{field.Storage} = reader.ReadBytes({field.Storage});");
        }
        else if (!field.IsList)
        {
            _code.Line($"{field.Storage} = reader.Read{field.Kind}();");
        }
        else if (field.Kind == FieldKind.String)
        {
            _code.Line($"{field.Property}.Add(reader.ReadString());");
        }
        else
        {
            var add = $"{field.Property}.Add(reader.Read{field.Kind}());";
            // A field of length 3 that holds the varints 1, 2, 3 adds three elements. EndRun must
            // then restore the outer end, or NextField would take the end of the run for the end
            // of the message.
            _code.Line($"if (!reader.BeginRun((WireType){field.WireType}, out int outer)) {add}");
            _code.Line($"else {{ while (reader.InRun) {add} reader.EndRun(outer); }}");
        }
    }

    private void ReadRecords(FieldModel field)
    {
        _code.Line($"var list = {field.Property};");
        _code.Block("do", () =>
        {
            ReadRecord($"var record = new {field.ElementName}();");
            _code.Line("list.Add(record);");
            // The test is for equality, so that counting ahead happens as the list reaches 1024
            // and not again for each later record. With 5000 in a row, 3976 still follow, and room
            // is made for all of them.
            _code.Line($"if (list.Count == WireReader.LongList) list.EnsureCapacity(list.Count + reader.CountRecords({field.Header}));");
        });
        _code.Line($"while (reader.NextRecord({field.Header}));");
    }

    private void ReadRecord(string creation)
    {
        // The creation has to declare a variable named record. BeginRecord narrows the reader to
        // the nested record, so Merge stops at its end; EndRecord gives back the outer end and the
        // depth.
        _code.Line(creation);
        _code.Line("int outer = reader.BeginRecord();");
        _code.Line("record.Merge(ref reader);");
        _code.Line("reader.EndRecord(outer);");
    }
}
