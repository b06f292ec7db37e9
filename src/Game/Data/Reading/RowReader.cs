using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>
/// Makes rows of a table's elements: every element and attribute fills the property of its name. After a mistake the property keeps what
/// it had and a list goes without the entry, so a designer's slip never keeps players out. Short values may stand in attributes.
/// </summary>
internal sealed class RowReader(string file, ContentErrors errors)
{
    private readonly Localizer _texts = Localizer.Get();
    private readonly string _language = "_" + Localizer.Get().GetLanguage();

    /// <summary>
    /// Looks at all that is read. Only then is an unknown name a mistake: a newer table may say more than this client understands.
    /// </summary>
    public IRowInspector? Inspector { get; init; }

    public T Read<T>(SmartXmlNode node)
        where T : ResourceBase, new()
    {
        var row = new T();
        Fill(row, node, $"{row.GetCategory()}_{node.GetAttributeText("ID")}");
        return row;
    }

    private void Fill(object record, SmartXmlNode node, string key)
    {
        var schema = RowSchema.Of(record.GetType());
        FillGroup(record, schema, node, "", key);
        if (node.Text != "" && schema.Find("") is { } content)
            content.Set(record, DataValue.Parse(content.Type, node.Text));
        foreach (var text in schema.Texts)
            if (_texts.Find($"{key}_{text.Name}") is { Length: > 0 } found)
                text.Set(record, found);
    }

    private void FillGroup(object record, RowSchema schema, SmartXmlNode node, string group, string key)
    {
        foreach (var (name, text) in node.Attributes)
            if (schema.Find(group + name) is not { } property)
                NoteUnknown(node, name);
            else
                try
                {
                    Set(record, property, Read(property, property.Get(record), text), node);
                }
                catch (FormatException exception) when (record is ResourceBase)
                {
                    Note(node, name, exception);
                }

        foreach (var child in node.Children)
        {
            if (node.GetChild(child.Name) != child)
                continue; // a list takes all of a name at once, anything else the first
            if (schema.Find(group + child.Name) is { } property)
                try
                {
                    Set(record, property, Read(property, property.Get(record), node, child, key), child);
                }
                catch (FormatException exception) when (record is ResourceBase)
                {
                    Note(child, child.Name, exception);
                }
            else if (schema.IsGroup(child.Name))
                FillGroup(record, schema, child, child.Name + "/", key);
            else
                NoteUnknown(child, child.Name);
        }
    }

    private void Set(object record, RowProperty property, object? value, SmartXmlNode node)
    {
        property.Set(record, value);
        Inspector?.Look(property, value, node.Line);
    }

    /// <param name="current">What the property holds: its default, which also says how it is read.</param>
    private static object? Read(RowProperty property, object? current, string text) =>
        property.EntryType is { } type ? ToArray(type, text.Split(',').Select(entry => DataValue.Parse(type, entry)))
        : current is IConditionValue keyed ? keyed.Always(text)
        : current is IAssetReference reference ? reference.To(text)
        : DataValue.Parse(property.Type, text);

    private object? Read(RowProperty property, object? current, SmartXmlNode node, SmartXmlNode child, string key)
    {
        if (property.EntryType != null)
            return ReadList(property.EntryType, node.GetChildren(child.Name), key);
        if (property.IsLocalized)
            return (node.GetChild(child.Name + _language) ?? child).Text;
        if (current is IConditionValue keyed)
            return keyed.Read(node, property.Paths[0]);
        if (current is Vector3 vector && property.Axis(child.Name) is >= 0 and var axis)
        {
            vector[axis] = DataValue.Parse<float>(child.Text);
            return vector;
        }
        if (current is not IAssetReference && !DataValue.CanParse(property.Type))
            return ReadRecord(property.Type, child, key);
        return child.Text == "" && property.Type != typeof(string) ? current : Read(property, current, child.Text);
    }

    private Array ReadList(Type type, IEnumerable<SmartXmlNode> nodes, string key)
    {
        var entries = new List<object>();
        foreach (var node in nodes)
            try
            {
                if (type == typeof(string))
                    entries.AddRange(node.Text.Split(','));
                else if (DataValue.CanParse(type))
                    entries.Add(DataValue.Parse(type, node.GetAttributeText("ID") ?? node.Text));
                else
                    entries.Add(ReadRecord(type, node, key));
            }
            catch (FormatException exception)
            {
                Note(node, node.Name, exception);
            }

        return ToArray(type, entries);
    }

    private static Array ToArray(Type type, IEnumerable<object> entries)
    {
        object[] values = [.. entries];
        var list = Array.CreateInstance(type, values.Length);
        Array.Copy(values, list, values.Length);
        return list;
    }

    /// <summary>Half a record is worth nothing, so its mistakes go on to whoever wanted the whole.</summary>
    private object ReadRecord(Type type, SmartXmlNode node, string key)
    {
        var record = Activator.CreateInstance(type)!;
        Fill(record, node, $"{key}_{node.Name}_{node.GetAttribute("ID", "0")}");
        return record;
    }

    private void Note(SmartXmlNode node, string name, FormatException exception) =>
        errors.Add(file, node.Line, $"{name}: {exception.Message}");

    private void NoteUnknown(SmartXmlNode node, string name)
    {
        if (Inspector != null)
            errors.Add(file, node.Line, $"{node.Name} has no '{name}'");
    }
}

internal interface IRowInspector
{
    void Look(RowProperty property, object? value, int line);
}
