/*
 * Resolves ids in both directions. ReferenceOf answers a '#id' written in an attribute, by way of
 * FindId and Fit. BindIds goes the other way: for each id it looks through the Owners for a field
 * of that name and plans an assignment to it. It has to run after the references are resolved and
 * the other assignments planned, because it reads the IsUsed marks that FindId sets, and its last
 * step checks _assignments for required members left empty.
 */
using System.Text.RegularExpressions;

namespace Hubbub.Engine.Templates;

// Who points to whom: #references, and the fields in which owners keep the objects with ids.
internal sealed partial class TemplateCompiler
{
    /// <summary>
    /// A field name with an optional place: 'buttons[2]' gives field 'buttons' and place 2. Three
    /// digits at most keep an array at 1000 items or fewer.
    /// </summary>
    [GeneratedRegex(@"^(?<field>[A-Za-z_]\w*)(\[(?<place>\d{1,3})\])?$")]
    private static partial Regex IdPattern();

    /// <summary>
    /// An interface counts because a component may implement it, but list interfaces are left to
    /// the list reading in ValueOf.
    /// </summary>
    private static bool IsReference(Type type) =>
        type.IsAssignableTo(typeof(EngineObject)) || type.IsInterface && ListValue.ItemTypeOf(type) == null;

    private PlannedValue? ReferenceOf(Type type, in Setting setting)
    {
        // An empty attribute is a deliberate null. It is a planned value, unlike the null returned
        // after an error.
        if (setting.Text == "")
            return new ConstantValue(null);
        if (!setting.Text.StartsWith('#'))
        {
            Error(setting, $"{setting.Name}: write #id of an object in this file, not '{setting.Text}'");
            return null;
        }
        if (FindId(setting, setting.Text[1..]) is not { } target)
            return null;
        if (Fit(target, type) is { } value)
            return value;
        Error(setting, $"{setting.Name}: '{setting.Text}' is no {type.Name} but {Describe(target)}");
        return null;
    }

    private Identified? FindId(in Setting from, string id)
    {
        if (from.Scope.Ids.TryGetValue(id, out var found))
        {
            // Marked before the check for a twin, so that an ambiguous id does not also count as
            // one that nothing refers to.
            found.IsUsed = true;
            if (found.Twin == null)
                return found;
            Error(from, $"{from.Name}: '#{id}' could be line {found.Id.Line} or line {found.Twin.Id.Line}");
            return null;
        }
        Error(from, $"there is no id '{id}' in this file" + NearestName.Hint(id, from.Scope.Ids.Keys, "there are"));
        return null;
    }

    /// <summary>The object itself, its transform or one of its components: whichever the type asks for.</summary>
    private static PlannedValue? Fit(Identified target, Type type)
    {
        // These two types, and the transforms below, mean the whole object even when the id stands
        // on one of its components.
        if (type == typeof(GameObject) || type == typeof(EngineObject))
            return new PartValue(target.Node.Part, transform: false);
        if (type == typeof(Transform) || type == typeof(RectTransform) && target.Node.IsRectangle)
            return new PartValue(target.Node.Part, transform: true);
        // An id on a component offers that component alone; an id on the object offers them all,
        // and the first that fits the type wins.
        var candidates = target.Component is { } own ? [own] : target.Node.Components;
        var match = candidates.Find(component => component.Type.IsAssignableTo(type));
        return match == null ? null : new PartValue(match.Part, transform: false);
    }

    private static string Describe(Identified target) =>
        target.Node.Components is [] ? "a bare object" : string.Join(" and ", target.Node.Components.Select(each => each.Type.Name));

    private void BindIds()
    {
        // The items of a list arrive one id at a time, so they are gathered here per owner and
        // member and planned as one value after the loop.
        var arrays = new Dictionary<(int Part, TypeSchema.Member Member), (SourceLine Source, PlannedValue?[] Items)>();
        var bound = new HashSet<(int Part, TypeSchema.Member Member)>();
        foreach (var identified in _ids)
        {
            var match = IdPattern().Match(identified.Id.Text);
            if (!match.Success)
            {
                Error(identified.Id, $"'{identified.Id.Text}' is no id; write a name, or a name with a place as in buttons[2]");
                continue;
            }
            if (FindField(identified, match) is not var (owner, member, value))
            {
                // An id without a field is fine as long as some reference uses it.
                if (!identified.IsUsed)
                    ReportUnbound(identified, match.Groups["field"].Value);
                continue;
            }
            var source = new SourceLine(identified.Id.Scope.File.Path, identified.Id.Line);
            var key = (owner.Part, member);
            if (!match.Groups["place"].Success)
            {
                // The first object keeps the field; a second one with the same owner and member is
                // only reported.
                if (bound.Add(key))
                    _assignments.Add(new Assignment(owner.Part, member, value, source));
                else
                    Error(identified.Id, $"{owner.Type.Name}.{member.Name} already keeps another object of that id");
                continue;
            }
            var place = int.Parse(match.Groups["place"].Value);
            // The line of the first item found is kept as the source of the whole list.
            var (first, items) = arrays.GetValueOrDefault(key, (source, []));
            // Grows just far enough: 'buttons[2]' on an empty array makes three places, with 0 and
            // 1 null until their ids turn up.
            if (place >= items.Length)
                Array.Resize(ref items, place + 1);
            if (items[place] != null)
                Error(identified.Id, $"{owner.Type.Name}.{member.Name} already has a place {place}");
            items[place] = value;
            // Stored again because Resize makes a new array, which the dictionary would not see.
            arrays[key] = (first, items);
        }
        foreach (var ((part, member), (source, items)) in arrays)
            _assignments.Add(new Assignment(part, member, new ListValue(member.Type, ListValue.ItemTypeOf(member.Type)!, items), source));
        // Comes last, since the lists planned just above may fill required members too.
        ReportUnfilled();
    }

    /// <summary>Code reads a field that is never null without a look; better hear of it now.</summary>
    private void ReportUnfilled()
    {
        // Indexed by part number, so all parts must be numbered by now. An entry stays null while
        // nothing required is set on that part.
        var filled = new List<string>?[_partCount];
        foreach (var done in _assignments)
            if (done.Member.IsRequired)
                (filled[done.Part] ??= []).Add(done.Member.Name);
        foreach (var component in _nodes.SelectMany(node => node.Components))
        foreach (var member in component.Schema.Members)
            if (member.IsRequired && filled[component.Part]?.Contains(member.Name) != true)
                Error(component.Source, $"{component.Type.Name} needs a {member.Type.Name} with the id '{member.Name}'");
    }

    /// <summary>The nearest component above with a field of that name that can hold the object.</summary>
    private (ComponentNode Owner, TypeSchema.Member Member, PlannedValue Value)? FindField(Identified identified, Match id)
    {
        // A field of the right name but the wrong type does not end the search; an owner further
        // up may still take the object.
        foreach (var owner in Owners(identified.Node, identified.Component))
        {
            if (!owner.Schema.TryGet(id.Groups["field"].Value, out var member) || member.Set == null)
                continue;
            // With a place the object must fit the list's item type, without one the member's own
            // type. A place on a member that is no list gives null and is passed over.
            var type = id.Groups["place"].Success ? ListValue.ItemTypeOf(member.Type) : member.Type;
            if (type != null && IsReference(type) && Fit(identified, type) is { } value)
                return (owner, member, value);
        }
        return null;
    }

    private void ReportUnbound(Identified identified, string field)
    {
        var known = new List<string>();
        foreach (var owner in Owners(identified.Node, identified.Component))
        {
            // A field of that name exists but could not hold the object, so the message explains
            // the types instead of suggesting other names.
            if (owner.Schema.TryGet(field, out var member) && member.Set != null)
            {
                var described = Describe(identified);
                Error(identified.Id, $"{owner.Type.Name}.{member.Name} is a {member.Type.Name}, but '{identified.Id.Text}' is {described}");
                return;
            }
            // Lists of references count as fields too, judged by their item type.
            var fields = owner.Schema.Members.Where(other => IsReference(ListValue.ItemTypeOf(other.Type) ?? other.Type));
            known.AddRange(fields.Select(NearestName.AsWritten));
        }
        var hint = NearestName.Hint(field, known, "there are");
        Error(identified.Id, $"no component above has a field '{field}', and nothing refers to it{hint}");
    }

    /// <summary>
    /// Who may own an object or answer a signal, nearest first: the other components of the same object when a component asks, those
    /// above it, and in a scene of several roots those of the roots.
    /// </summary>
    private IEnumerable<ComponentNode> Owners(ObjectNode node, ComponentNode? asking)
    {
        // When the object itself asks, its own components are left out: an object's id is bound
        // only by components above it or on other roots.
        if (asking != null)
            foreach (var component in node.Components)
                if (component != asking)
                    yield return component;
        // Ends as the root above the node, or the node itself if it has no parent, so that the
        // loop over _roots does not bring up the same tree again.
        var top = node;
        for (var at = node.Parent; at != null; top = at, at = at.Parent)
            foreach (var component in at.Components)
                yield return component;
        foreach (var root in _roots)
            if (root != top)
                foreach (var component in root.Components)
                    yield return component;
    }
}
