using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Hubbub.Game.Data;

// Filling a record from the children that are named like its members.
public static partial class SmartXmlNodeExtensions
{
    private const BindingFlags OwnMembers = BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, Column[]> Columns = new();

    /// <summary>The name of the element that fills a member.</summary>
    public static string KeyOf(string name) => name == "id" ? "ID" : name;

    /// <summary>
    /// Sets the public numbers, flags, enumerations, texts, dates, vectors and keyed values of the record. One whose text cannot be read
    /// keeps its value. Lists, assets and nested records are left to the record's constructor.
    /// </summary>
    public static void ParseSmart(object record, TXMLElement e)
    {
        foreach (var (key, field, isKeyed) in Columns.GetOrAdd(record.GetType(), ColumnsOf))
        {
            if (!isKeyed && e.FindChildren(key).Count == 0)
                continue;
            try
            {
                field.SetValue(record, e.Read(key, field.FieldType, field.GetValue(record)));
            }
            catch (Exception exception) when (DataNumbers.IsBadText(exception))
            {
                Log.Warning($"Failed to parse value {key} = {e.GetChildText(key)}: {exception.Message}");
                e.GetChild(key)?.IsUnderstood = false;
            }
        }
    }

    private static object? Read(this TXMLElement e, string key, Type type, object? current) =>
        current switch
        {
            _ when type == typeof(string) => e.GetChildText(key),
            _ when type == typeof(Vector3?) => e.GetChildVector3(key, null),
            _ when type == typeof(DateTime) || type == typeof(DateTime?) => ParseDate(e.GetChildText(key, "")),
            _ when type == typeof(ConditionValue<int>) => new ConditionValue<int>(e, key, 0),
            _ when type == typeof(ConditionValue<float>) => new ConditionValue<float>(e, key, 0),
            _ when type == typeof(ConditionValue<string>) => new ConditionValue<string?>(e, key, null),
            Enum member => e.GetChildEnum(key, type, member),
            int number => e.GetChildInt(key, number),
            long number => e.GetChildLong(key, number),
            float number => e.GetChildFloat(key, number),
            bool flag => e.GetChildBoolean(key, flag),
            Vector2 v => e.GetChildVector2(key, v.X, v.Y),
            Vector3 v => e.GetChildVector3(key, v.X, v.Y, v.Z),
            Vector4 v => e.GetChildVector4(key, v.X, v.Y, v.Z, v.W),
            _ => current,
        };

    private static DateTime ParseDate(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal);

    // Properties are set through their fields: .NET compiles a piece of code for each setter that reflection calls twice, which would
    // cost the start more than reading all tables.
    private static Column[] ColumnsOf(Type record)
    {
        var columns = new List<Column>();
        for (var type = record; type != null; type = type.BaseType)
        {
            foreach (var field in type.GetFields(OwnMembers | BindingFlags.Public))
                Add(field.Name, field);
            foreach (var property in type.GetProperties(OwnMembers | BindingFlags.Public))
                Add(property.Name, type.GetField($"<{property.Name}>k__BackingField", OwnMembers | BindingFlags.NonPublic));
        }
        return [.. columns];

        void Add(string name, FieldInfo? field)
        {
            if (field != null && !field.IsDefined(typeof(NonSerializedAttribute)))
                columns.Add(new Column(KeyOf(name), field, field.FieldType.IsAssignableTo(typeof(IConditionValue))));
        }
    }

    private sealed record Column(string Key, FieldInfo Field, bool IsKeyed);
}
