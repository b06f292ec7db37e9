/*
 * Converts between JSON text and Lua tables by walking the tree recursively, Read on the way in
 * and Write on the way out. The watch is asked at each value, about running on in Read and about
 * the size of the output in Write, so a large document cannot outrun the limits. Depth is bounded
 * in both directions by Deepest. JSON's null travels as MoonSharp's JsonNull, because a nil in a
 * Lua table means no entry.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Serialization.Json;

namespace Hubbub.Game.PlayerGames;

/// <summary>Tables of scripts as JSON. A table that holds itself, or is nested as if it did, is an error of the script.</summary>
internal sealed class ScriptJson(Script lua, ScriptWatch watch)
{
    /// <summary>
    /// Write counts down from here and throws at 0, so a value inside 63 tables is still written
    /// and one inside 64 is an error.
    /// </summary>
    private const int Deepest = 64;

    public Table Parse(string text)
    {
        watch.CheckText(text.Length);
        try
        {
            using var document = JsonDocument.Parse(text, new JsonDocumentOptions { MaxDepth = Deepest });
            // A lone number, text, boolean or null is valid JSON but has no Table, and ends in
            // this error.
            return Read(document.RootElement).Table ?? throw new ScriptRuntimeException("only an object or a list becomes a table");
        }
        catch (JsonException exception)
        {
            throw new ScriptRuntimeException($"that is no JSON: {exception.Message}");
        }
    }

    public string Serialize(Table table)
    {
        using var output = new MemoryStream();
        // The writer must be disposed before the stream is read, since that flushes its last
        // bytes; without it the end of the text would be missing.
        using (var writer = new Utf8JsonWriter(output, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
            Write(writer, DynValue.NewTable(table), Deepest);
        return Encoding.UTF8.GetString(output.ToArray());
    }

    private DynValue Read(JsonElement element)
    {
        watch.Check();
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                var entries = new Table(lua);
                // A name that occurs twice keeps its last value.
                foreach (var property in element.EnumerateObject())
                    entries[property.Name] = Read(property.Value);
                return DynValue.NewTable(entries);
            case JsonValueKind.Array:
                return DynValue.NewTable(lua, [.. element.EnumerateArray().Select(item => Read(item))]);
            case JsonValueKind.String:
                return DynValue.NewString(element.GetString());
            case JsonValueKind.Number:
                return DynValue.NewNumber(element.GetDouble());
            case JsonValueKind.True or JsonValueKind.False:
                return DynValue.NewBoolean(element.GetBoolean());
            default:
                return JsonNull.Create(); // nil would end a list
        }
    }

    private void Write(Utf8JsonWriter writer, DynValue value, int deepest)
    {
        CheckRoom(writer, value.String);
        if (deepest == 0)
            throw new ScriptRuntimeException("the table is nested too deeply for JSON");
        switch (value.Type)
        {
            // Anything at index 1 makes the table a list, and its named entries are dropped: {1,
            // 2, x = 3} becomes [1,2]. An empty table becomes {}, so a parsed [] does not come
            // back as a list.
            case DataType.Table when value.Table.Length > 0:
                writer.WriteStartArray();
                for (var i = 1; i <= value.Table.Length; i++)
                    if (IsData(value.Table.Get(i)))
                        Write(writer, value.Table.Get(i), deepest - 1);
                writer.WriteEndArray();
                break;
            case DataType.Table:
                writer.WriteStartObject();
                foreach (var entry in value.Table.Pairs)
                {
                    // Number keys become names, so {[5] = true} gives {"5":true}. Keys that are
                    // neither text nor number give null and are skipped.
                    var name = entry.Key.CastToString();
                    CheckRoom(writer, name);
                    if (name == null || !IsData(entry.Value))
                        continue;
                    writer.WritePropertyName(name);
                    Write(writer, entry.Value, deepest - 1);
                }
                writer.WriteEndObject();
                break;
            case DataType.String:
                writer.WriteStringValue(value.String);
                break;
            // JSON has no form for infinity or NaN, so these fall through to null, as do nil and
            // JsonNull.
            case DataType.Number when double.IsFinite(value.Number):
                writer.WriteNumberValue(value.Number);
                break;
            case DataType.Boolean:
                writer.WriteBooleanValue(value.Boolean);
                break;
            default:
                writer.WriteNullValue();
                break;
        }
    }

    /// <summary>Functions and objects of the game are left out.</summary>
    private static bool IsData(DynValue value) =>
        value.Type is DataType.Nil or DataType.Boolean or DataType.Number or DataType.String or DataType.Table
        || JsonNull.IsJsonNull(value);

    /// <summary>
    /// Counts what is already written, flushed or not, plus the next text before it is added, so
    /// the limit is met before the memory is taken.
    /// </summary>
    private void CheckRoom(Utf8JsonWriter writer, string? next) =>
        watch.CheckText(writer.BytesCommitted + writer.BytesPending + (next?.Length ?? 0));
}
