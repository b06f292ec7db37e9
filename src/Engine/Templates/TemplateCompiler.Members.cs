/*
 * Turns attributes and lower-case elements into planned values for components and data objects.
 * AssignMembers gathers the values of one component and appends them to _assignments; CompileData
 * builds a data object at once. Both end in the same pair of readers: ValueOf reads a text, and
 * DataOf reads an element, taking its attributes through ValueOf and its children through
 * PropertiesOf, which calls DataOf again. A null from ValueOf means that the mistake has already
 * gone to Error, so callers leave the value out and go on to find further mistakes.
 */
namespace Hubbub.Engine.Templates;

// What attributes and lower-case elements set on components.
internal sealed partial class TemplateCompiler
{
    /// <summary>A file that is one piece of data instead of objects.</summary>
    public object CompileData(Type type, SourceFile file)
    {
        // An empty file, or one whose root has the wrong name, still yields an object of the type
        // with no members planned.
        var data = new DataValue(type, []);
        if (file.Root is { } root)
        {
            var placed = new Placed(root, new Scope(file));
            // The name must match in case too. The cast relies on the type carrying
            // TemplateDataAttribute, since only then does DataOf take the branch that returns a
            // DataValue.
            if (root.Name == type.Name)
                data = (DataValue)DataOf(type, placed)!;
            else
                Error(placed, $"this should be a {type.Name}, not a {root.Name}");
        }
        return data.Make([]);
    }

    /// <summary>
    /// Works in two passes: first one value per member is collected, then the values are planned. A
    /// name without a setter is a signal and is wired at once instead of being planned.
    /// </summary>
    private void AssignMembers(ComponentNode component)
    {
        // Members are compared by identity, so the schema's TryGet and its Members must hand out
        // the same instances, or the lookup at the end finds nothing.
        var values = new Dictionary<TypeSchema.Member, (PlannedValue Value, SourceLine Source)>(ReferenceEqualityComparer.Instance);
        foreach (var setting in component.Settings)
        {
            if (!component.Schema.TryGet(setting.Name, out var member))
                Unknown(setting, component.Type.Name, Names(component));
            else if (member.Set == null)
                Wire(component, member, setting);
            else if (ValueOf(member.Type, setting) is { } value)
            {
                // Indexing instead of Add lets a later value replace an earlier one without
                // throwing.
                values[member] = (value, new SourceLine(setting.Scope.File.Path, setting.Line));
                if (value is TextValue text)
                    KeepKey(component, member, text);
            }
        }
        // Elements come after the attributes, so where both set one member, the element's value
        // and line win.
        foreach (var (member, value, place) in PropertiesOf(component.Schema, component.Type.Name, component.Properties))
            values[member] = (value, new SourceLine(place.Scope.File.Path, place.Element.Line));

        // In the order of the type, as copies do it: what a value is measured by, like a slider's range, is declared before it.
        foreach (var member in component.Schema.Members)
            if (values.TryGetValue(member, out var planned))
                _assignments.Add(new Assignment(component.Part, member, planned.Value, planned.Source));
    }

    /// <summary>
    /// Names offered in a hint for an unknown attribute. The first component shares them with its
    /// object, so it also gets the object's attributes and the placement words; later components
    /// get only id and enabled beside their own members.
    /// </summary>
    private static IEnumerable<string> Names(ComponentNode component) =>
        NearestName
            .Members(component.Schema)
            .Concat(
                component.Node.Components[0] != component
                    ? ["id", "enabled"]
                    : ObjectAttributes.Concat(component.Node.IsRectangle ? RectanglePlacement : WorldPlacement)
            );

    /// <summary>
    /// Tries the readings in a fixed order: reference, text key, list, plain value. The order
    /// decides the meaning, as '#ok' is an id for a component type but ordinary text for a string.
    /// </summary>
    private PlannedValue? ValueOf(Type type, in Setting setting)
    {
        var text = setting.Text;
        if (IsReference(type))
            return ReferenceOf(type, setting);
        if (type == typeof(string) && text.StartsWith('@'))
            return text.StartsWith("@@") ? new ConstantValue(text[1..]) : TextOf(setting);
        // The reader is asked first, so that a type it can read whole is not cut apart at its
        // commas.
        if (!library.Values.CanRead(type) && ListValue.ItemTypeOf(type) is { } item)
        {
            var items = new List<PlannedValue?>();
            // Blank text makes a list without items, not a list with one blank item. A blank
            // between commas keeps its place as null: '1,,3' gives three items, the middle one
            // null. A bad item is null as well, after its own error.
            foreach (var part in text.Trim() == "" ? [] : text.Split(','))
                items.Add(part.Trim() is var trimmed && trimmed == "" ? null : ValueOf(item, setting with { Text = trimmed }));
            return new ListValue(type, item, items);
        }
        try
        {
            var value = library.Values.Read(type, text);
            // List items come through here by recursion, so a template named inside a list is
            // collected too.
            if (value is Template template)
                _named.Add(template);
            return new ConstantValue(value);
        }
        catch (FormatException exception)
        {
            Error(setting, $"{setting.Name}: {exception.Message}");
            return null;
        }
    }

    /// <summary>
    /// A missing key is reported but still gives a value, so the result is never null. While no
    /// text source is set, keys go unchecked.
    /// </summary>
    private TextValue TextOf(in Setting setting)
    {
        var key = setting.Text[1..];
        if (Host.Current.Texts.Source is { } source && source.Find(key) == null)
            Error(setting, $"{setting.Name}: there is no text '{key}'");
        return new TextValue(key);
    }

    /// <summary>The values that lower-case elements stand for. Elements of the same name make a list.</summary>
    private IEnumerable<(TypeSchema.Member Member, PlannedValue Value, Placed Place)> PropertiesOf(
        TypeSchema schema,
        string owner,
        IEnumerable<Placed> elements
    )
    {
        // Grouping ignores case, so <Tone/> and <tone/> fill the same list. Being an iterator,
        // this reports its errors only while a caller enumerates it.
        foreach (var group in elements.GroupBy(placed => placed.Element.Name, StringComparer.OrdinalIgnoreCase))
        {
            var first = group.First();
            // One element is one item, so it may be named in the singular: <tone/> goes into Tones, <box/> into Boxes.
            if (
                !schema.TryGet(group.Key, out var member)
                    && !schema.TryGet(group.Key + "s", out member)
                    && !schema.TryGet(group.Key + "es", out member)
                || member.Set == null
            )
            {
                Error(first, $"{owner} has no property '{group.Key}'" + NearestName.Hint(group.Key, NearestName.Members(schema), "it has"));
                continue;
            }
            // An element that gives no value stays in the list as null, so the ones after it keep
            // their places.
            if (ListValue.ItemTypeOf(member.Type) is { } item)
                yield return (member, new ListValue(member.Type, item, [.. group.Select(placed => DataOf(item, placed))]), first);
            else
            {
                // The pattern fails when there is no second element. When there is one, the error
                // is reported and the first is still used.
                if (group.Skip(1).FirstOrDefault() is { Element: { } second })
                    Error(first, $"'{group.Key}' is one value, but line {second.Line} has another");
                if (DataOf(member.Type, first) is { } value)
                    yield return (member, value, first);
            }
        }
    }

    /// <summary>An element with attributes for a piece of set-up; one with text for a plain value.</summary>
    private PlannedValue? DataOf(Type type, in Placed placed)
    {
        var (element, scope) = placed;
        // Without the attribute the type is a plain value: the element's text is treated as an
        // attribute of the element's name, so references, text keys and lists work as they do in
        // attributes.
        if (!type.IsDefined(typeof(TemplateDataAttribute), inherit: true))
            return Fill(new SourceAttribute(element.Name, element.Text, element.Line), scope) is { } text ? ValueOf(type, text) : null;

        var schema = TypeSchema.Of(type);
        var members = new List<(TypeSchema.Member, PlannedValue)>();
        foreach (var setting in Fill(placed).Rest)
        {
            if (!schema.TryGet(setting.Name, out var member) || member.Set == null)
                Unknown(setting, element.Name, NearestName.Members(schema));
            else if (ValueOf(member.Type, setting) is { } value)
                members.Add((member, value));
        }
        // Children recurse with the scope of their parent, so their ids are looked up in the same
        // place. Their values follow those of the attributes in the list.
        foreach (var (member, value, _) in PropertiesOf(schema, element.Name, element.Children.Select(child => new Placed(child, scope))))
            members.Add((member, value));
        return new DataValue(type, members);
    }

    /// <summary>Lets a language change find the text again.</summary>
    private static void KeepKey(ComponentNode component, TypeSchema.Member member, TextValue text) =>
        (component.Node.KeyedTexts ??= []).Add(
            new DataValue(
                typeof(TextKeys.Entry),
                Members<TextKeys.Entry>(
                    (nameof(TextKeys.Entry.Target), new PartValue(component.Part, transform: false)),
                    (nameof(TextKeys.Entry.Member), new ConstantValue(member.Name)),
                    (nameof(TextKeys.Entry.Key), new ConstantValue(text.Key)),
                    (nameof(TextKeys.Entry.Shown), text)
                )
            )
        );

    /// <summary>
    /// Looks up members by name and pairs them with values in the given order. A name missing from
    /// the schema throws, because it is a mistake in the compiler's own code and not in a layout.
    /// </summary>
    private static (TypeSchema.Member, PlannedValue)[] Members<T>(params ReadOnlySpan<(string Member, PlannedValue Value)> values)
    {
        var members = new (TypeSchema.Member, PlannedValue)[values.Length];
        for (var i = 0; i < values.Length; i++)
            members[i] = TypeSchema.Of(typeof(T)).TryGet(values[i].Member, out var member)
                ? (member, values[i].Value)
                : throw new MissingMemberException(typeof(T).Name, values[i].Member);
        return members;
    }
}
