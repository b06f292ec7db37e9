namespace Hubbub.Engine.Templates;

/// <summary>
/// Works a template file out into a <see cref="BuildPlan"/>. First all objects and components get their places, then everything
/// that refers to them is looked up: members, ids, fields that keep them, and the operations that signals call.
/// </summary>
internal sealed partial class TemplateCompiler(TemplateLibrary library, ErrorList errors)
{
    private static readonly string[] ObjectAttributes = ["id", "name", "active", "layer", "tag", "style", "enabled"];

    private readonly PlacementReader _placements = new(library.Values);
    private readonly List<ObjectPlan> _objects = [];
    private readonly List<ObjectNode> _nodes = [], _roots = [];
    private readonly List<Identified> _ids = [];
    private readonly List<Assignment> _assignments = [];
    private readonly List<Wiring> _wirings = [];
    private int _partCount;

    public BuildPlan Compile(SourceFile file)
    {
        if (file.Root != null)
        {
            var scope = new Scope(file);
            if (file.Root.Name == TemplateWords.Scene)
                foreach (var root in file.Root.Children) AddObject(new Placed(root, scope), null);
            else AddObject(new Placed(file.Root, scope), null);
        }
        foreach (var node in _nodes)
            foreach (var component in node.Components)
                AssignMembers(component);
        BindIds();
        var objects = _objects.Select((plan, i) => plan with { Components = [.. ComponentPlans(_nodes[i])] }).ToArray();
        return new BuildPlan(file.Path, _partCount, objects, [.. _assignments], [.. _wirings]);
    }

    private void AddObject(Placed placed, ObjectNode? parent)
    {
        if (placed.Element.Name == TemplateWords.Slot)
        {
            foreach (var filling in placed.Scope.Slot) AddObject(filling, parent);
            return;
        }
        var source = Expand(placed);
        var type = source.Name == TemplateWords.Object ? null : FindType(source.Name, source.Place);
        var isKnown = type != null || source.Name == TemplateWords.Object;
        var settings = type == null ? source.Settings : WithStyles(type, source.Settings);
        var further = source.Children.Where(child => child.Element.Name == TemplateWords.With)
            .SelectMany(group => group.Element.Children.Select(child => group with { Element = child })).ToArray();

        var isRectangle = parent?.IsRectangle == true || IsRectangle(type)
            || further.Any(child => IsRectangle(library.Components.Find(child.Element.Name)));
        var layer = parent?.Layer ?? Layers.Default;
        Read(settings, "layer", text => layer = Layers.Find(text) is >= 0 and var found ? found : throw new FormatException($"there is no layer '{text}'"));
        var node = new ObjectNode(_partCount++, parent, placed.Element.Name, isRectangle, layer);
        _nodes.Add(node);
        if (parent == null) _roots.Add(node);
        _objects.Add(PlanObject(node, settings));
        foreach (var id in settings.Where(setting => setting.Name == "id")) AddId(new Identified(id, node, null));

        var placing = PlacementReader.Names(isRectangle);
        var own = settings.Where(setting => !ObjectAttributes.Contains(setting.Name) && !placing.Contains(setting.Name)).ToList();
        var properties = source.Children.Where(child => child.Element.IsProperty && child.Element.Name != TemplateWords.With).ToList();
        if (type != null) node.Components.Add(new ComponentNode(_partCount++, node, type, own, properties) { Enabled = ReadFlag(settings, "enabled") });
        else if (isKnown)
        {
            foreach (var setting in own) Unknown(setting, TemplateWords.Object, [.. ObjectAttributes, .. placing]);
            foreach (var property in properties) Error(property, $"an Object has no '{property.Element.Name}'; further components go into <with>");
        }
        foreach (var component in further) AddComponent(component, node);
        foreach (var child in source.Children)
            if (!child.Element.IsProperty)
                AddObject(child, node);
    }

    private ObjectPlan PlanObject(ObjectNode node, List<Setting> settings)
    {
        var placement = _placements.Read(node.IsRectangle, name => Find(settings, name)?.Text, (name, read) => Read(settings, name, read));
        var name = Find(settings, "name")?.Text ?? Find(settings, "id")?.Text ?? node.Element;
        return new ObjectPlan(node.Part, node.Parent?.Part ?? -1, name, placement, ReadFlag(settings, "active"), node.Layer,
            Find(settings, "tag")?.Text ?? "", []);
    }

    /// <summary>A further component, written inside <c>with</c>.</summary>
    private void AddComponent(Placed placed, ObjectNode node)
    {
        if (FindType(placed.Element.Name, placed) is not { } type) return;
        var settings = Fill(placed);
        var own = settings.Where(setting => setting.Name is not ("id" or "enabled")).ToList();
        var component = new ComponentNode(_partCount++, node, type, own, [.. placed.Element.Children.Select(child => placed with { Element = child })])
        {
            Enabled = ReadFlag(settings, "enabled"),
        };
        node.Components.Add(component);
        foreach (var id in settings.Where(setting => setting.Name == "id")) AddId(new Identified(id, node, component));
    }

    private void AddId(Identified identified)
    {
        var id = identified.Id;
        if (id.Scope.Ids.TryAdd(id.Text, identified)) _ids.Add(identified);
        else Error(id, $"the id '{id.Text}' is taken by line {id.Scope.Ids[id.Text].Id.Line}");
    }

    private IEnumerable<ComponentPlan> ComponentPlans(ObjectNode node)
    {
        foreach (var component in node.Components) yield return new ComponentPlan(component.Part, component.Type, component.Enabled);
        if (node.KeyedTexts.Count == 0) yield break;

        var part = _partCount++;
        TypeSchema.Of(typeof(TextKeys)).TryGet(nameof(TextKeys.Entries), out var entries);
        _assignments.Add(new Assignment(part, entries!, new ListValue(entries!.Type, typeof(TextKeys.Entry), node.KeyedTexts), default));
        yield return new ComponentPlan(part, typeof(TextKeys), true);
    }

    private Type? FindType(string name, in Placed place)
    {
        if (library.Components.Find(name) is { } type) return type;
        Error(place, $"there is no component or part '{name}'" + (NearestName.Find(name, library.Components.Names.Concat(library.Parts.Keys)) is { } near
            ? $"; did you mean '{near}'?" : ""));
        return null;
    }

    private static bool IsRectangle(Type? type) => type?.IsDefined(typeof(RectangleAttribute), inherit: true) == true;

    private static Setting? Find(List<Setting> settings, string name)
    {
        var place = settings.FindLastIndex(setting => setting.Name == name);
        return place < 0 ? null : settings[place];
    }

    private void Read(List<Setting> settings, string name, Action<string> read)
    {
        if (Find(settings, name) is not { } setting) return;
        try { read(setting.Text); }
        catch (FormatException exception) { Error(setting, $"{name}: {exception.Message}"); }
    }

    private bool ReadFlag(List<Setting> settings, string name)
    {
        var flag = true;
        Read(settings, name, text => flag = (bool)library.Values.Read(typeof(bool), text)!);
        return flag;
    }

    private void Unknown(in Setting setting, string type, IEnumerable<string> known) =>
        Error(setting, $"unknown attribute '{setting.Name}' on {type}" + NearestName.Hint(setting.Name, known, "it knows"));

    private void Error(in Setting setting, string text) => errors.Add(setting.Scope.File.Path, setting.Line, text);
    private void Error(in Placed placed, string text) => errors.Add(placed.Scope.File.Path, placed.Element.Line, text);
}
