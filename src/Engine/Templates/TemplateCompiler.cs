/*
 * Turns a parsed file into a flat plan of numbered objects and components with the values to
 * assign to them. AddObject walks the elements recursively, expands used files and fills _nodes;
 * only then are members and portrait changes assigned, ids bound and the objects planned, because
 * a reference may point to something further down. The lists and the part counter are shared by
 * all these steps and are not reset, so each compile needs an instance of its own. Mistakes go to
 * the error list and the walk goes on.
 */
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

/// <summary>
/// Works a template file out into a <see cref="BuildPlan"/>. First all objects and components get their places, then everything
/// that refers to them is looked up: members, ids, fields that keep them, and the operations that signals call.
/// </summary>
internal sealed partial class TemplateCompiler(TemplateLibrary library, ContentErrors errors)
{
    /// <summary>
    /// What belongs to the object and not to its component. TakeTall drops these names, and
    /// CheckBare offers them as hints.
    /// </summary>
    private static readonly string[] ObjectAttributes = ["id", "name", "active", "enabled", "layer", "tag", "style"];

    private readonly List<ObjectNode> _nodes = [],
        _roots = [];
    private readonly List<Identified> _ids = [];
    private readonly List<Assignment> _assignments = [];
    private readonly List<Wiring> _wirings = [];
    /// <summary>
    /// Paths that Expand met on its way; the plan lists them beside the file itself and the theme.
    /// </summary>
    private readonly HashSet<string> _usedFiles = [];
    private readonly HashSet<Template> _named = [];
    /// <summary>
    /// Objects and components share this one numbering, so a part number means one thing only and
    /// the last count is the total.
    /// </summary>
    private int _partCount;

    public BuildPlan Compile(SourceFile file)
    {
        if (file.Root != null)
        {
            // One scope serves all roots of a scene, so they can refer to each other's ids. The
            // Scene element itself makes no object.
            var scope = new Scope(file);
            if (file.Root.Name == TemplateWords.Scene)
                foreach (var root in file.Root.Children)
                    AddObject(new Placed(root, scope), null);
            else
                AddObject(new Placed(file.Root, scope), null);
        }
        foreach (var node in _nodes)
        {
            foreach (var component in node.Components)
                AssignMembers(component);
            AssignTall(node);
        }
        BindIds();
        // This must run before the plan is made: PlanOwn still raises _partCount and adds to
        // _assignments, and both are read in the next statement.
        var objects = _nodes.ConvertAll(PlanObject);
        return new BuildPlan([file.Path, Theme.Path, .. _usedFiles], _partCount, [.. objects], [.. _assignments], [.. _wirings])
        {
            Named = _named,
        };
    }

    private void AddObject(in Placed placed, ObjectNode? parent)
    {
        if (placed.Element.Name == TemplateWords.Slot)
        {
            // A slot makes no object. Its filling hangs directly under the slot's parent and keeps
            // the scope of the file that wrote it; with no filling nothing is added.
            foreach (var filling in placed.Scope.Slot)
                AddObject(filling, parent);
            return;
        }
        var source = Expand(placed);
        var type = source.Name == TemplateWords.Object ? null : FindType(source.Name, placed);
        // Taken before the styles are merged, because WithStyles removes "style" from the list it
        // is given, and TakeTall merges the styles for the portrait list itself.
        var tall = source.Settings.TakeTall();
        var settings = type == null ? source.Settings : WithStyles(type, source.Settings);
        // One rectangle makes all objects below it rectangles. This has to be settled before the
        // node exists, as it decides how the placement is read.
        var isRectangle = parent?.IsRectangle == true || IsRectangle(type) || HasFurtherRectangle(source);
        var id = settings.Take("id");
        // Numbers follow the walk: a root with its component, one more in <with> and a child
        // object get 0, 1, 2 and 3. Parents therefore come before their children in _nodes too.
        var node = new ObjectNode(_partCount++, parent, isRectangle)
        {
            Name = (settings.Take("name") ?? id)?.Text ?? source.Label,
            Active = TakeFlag(settings, "active"),
            Layer = TakeLayer(settings) ?? parent?.Layer ?? Layers.Default,
            Tag = settings.Take("tag")?.Text ?? "",
            Placement = TakePlacement(settings, isRectangle),
        };
        _nodes.Add(node);
        if (parent == null)
            _roots.Add(node);
        // The first id may already have served as the name. Any others are taken as well, each for
        // the scope it was written in, so that none is left over as an unknown attribute.
        for (; id is { } taken; id = settings.Take("id"))
            AddId(new Identified(taken, node, null));

        // Settings.Rest is what the component gets, so everything meant for the object must be
        // taken before. An unknown element name enters neither branch: FindType has reported it,
        // and its attributes would only add more errors.
        if (type != null)
        {
            var isEnabled = TakeFlag(settings, "enabled");
            var properties = source.Children.FindAll(static child => child.Element.IsProperty && child.Element.Name != TemplateWords.With);
            node.Components.Add(new ComponentNode(_partCount++, node, placed, type, settings.Rest, properties) { Enabled = isEnabled });
        }
        else if (source.Name == TemplateWords.Object)
            CheckBare(source, isRectangle);
        // TakeTall reads Components[0], so this comes after the element's own component was added
        // and before those in <with>.
        if (tall != null)
            node.Tall = TakeTall(node, type, tall);

        foreach (var child in source.Children)
            if (child.Element.Name == TemplateWords.With)
                foreach (var component in child.Element.Children)
                    AddComponent(child with { Element = component }, node);
        foreach (var child in source.Children)
            if (!child.Element.IsProperty)
                AddObject(child, node);
    }

    /// <summary>A further component, written inside <c>with</c>.</summary>
    private void AddComponent(in Placed placed, ObjectNode node)
    {
        if (FindType(placed.Element.Name, placed) is not { } type)
            return;
        // Only the braces are filled in here; styles are not merged for further components.
        var (scope, settings) = (placed.Scope, Fill(placed));
        var id = settings.Take("id");
        var isEnabled = TakeFlag(settings, "enabled");
        var properties = placed.Element.Children.ConvertAll(child => new Placed(child, scope));
        var component = new ComponentNode(_partCount++, node, placed, type, settings.Rest, properties) { Enabled = isEnabled };
        node.Components.Add(component);
        // This id stands for the component, while one on the element itself stands for the object.
        if (id is { } taken)
            AddId(new Identified(taken, node, component));
    }

    private void AddId(Identified identified)
    {
        _ids.Add(identified);
        var id = identified.Id;
        // The first holder of an id keeps the entry, and a later one in the same scope is noted as
        // its Twin. In different scopes the same id does not clash.
        if (!id.Scope.Ids.TryAdd(id.Text, identified))
            id.Scope.Ids[id.Text].Twin = identified;
    }

    private ObjectPlan PlanObject(ObjectNode node)
    {
        var components = node.Components.ConvertAll(static each => new ComponentPlan(each.Part, each.Type, each.Enabled));
        // The loader's own components come after the written ones. Their contents were gathered by
        // the steps before, so PlanObject must not run earlier.
        if (node.KeyedTexts is { } texts)
            components.Add(
                PlanOwn<TextKeys>((nameof(TextKeys.Entries), new ListValue(typeof(List<TextKeys.Entry>), typeof(TextKeys.Entry), texts)))
            );
        if (node.Tall is { } tall)
            components.Add(
                PlanOwn<TallLook>(
                    (nameof(TallLook.Placement), new ConstantValue(tall.Placement)),
                    (nameof(TallLook.Differences), new ConstantValue(node.Placement.DifferencesTo(tall.Placement))),
                    (nameof(TallLook.IsShown), new ConstantValue(tall.Active)),
                    (nameof(TallLook.ComesAndGoes), new ConstantValue(tall.Active != node.Active)),
                    (nameof(TallLook.Changes), new ListValue(typeof(List<TallLook.Change>), typeof(TallLook.Change), tall.Changes))
                )
            );
        // A root has no parent part, which is written as -1.
        var parent = node.Parent?.Part ?? -1;
        return new ObjectPlan(node.Part, parent, node.Name, node.Placement, node.Active, node.Layer, node.Tag, [.. components]);
    }

    /// <summary>A component that the loader itself adds.</summary>
    private ComponentPlan PlanOwn<T>(params ReadOnlySpan<(string Member, PlannedValue Value)> values)
        where T : Component
    {
        // The members are filled through ordinary assignments, like those of components written in
        // a template.
        var part = _partCount++;
        foreach (var (member, value) in Members<T>(values))
            _assignments.Add(new Assignment(part, member, value, default));
        return new ComponentPlan(part, typeof(T), true);
    }

    private Type? FindType(string name, in Placed place)
    {
        if (library.Components.Find(name) is { } type)
            return type;
        var near = NearestName.Find(name, library.Components.Names.Concat(library.Parts.Keys));
        Error(place, $"there is no component or part '{name}'" + (near == null ? "" : $"; did you mean '{near}'?"));
        return null;
    }

    private static bool IsRectangle(Type? type) => type != null && TypeSchema.Of(type).IsRectangle;

    /// <summary>
    /// Looks ahead at &lt;with&gt; without reporting anything: an unknown name counts as no
    /// rectangle, and AddComponent reports it later.
    /// </summary>
    private bool HasFurtherRectangle(Source source) =>
        source.Children.Exists(child =>
            child.Element.Name == TemplateWords.With
            && child.Element.Children.Exists(further => IsRectangle(library.Components.Find(further.Name)))
        );

    private void CheckBare(Source source, bool isRectangle)
    {
        // AddObject has taken what it understands from this same list, so whatever is left has no
        // component to go to.
        foreach (var setting in source.Settings.Rest)
            Unknown(setting, TemplateWords.Object, ObjectAttributes.Concat(isRectangle ? RectanglePlacement : WorldPlacement));
        foreach (var child in source.Children)
            if (child.Element.IsProperty && child.Element.Name != TemplateWords.With)
                Error(child, $"an Object has no '{child.Element.Name}'; further components go into <with>");
    }

    /// <summary>
    /// True unless the text reads as the constant false: a missing attribute and an unreadable one
    /// both give true.
    /// </summary>
    private bool TakeFlag(SettingList settings, string name) =>
        settings.Take(name) is not { } setting || ValueOf(typeof(bool), setting) is not ConstantValue { Value: false };

    private int? TakeLayer(SettingList settings)
    {
        // Null for a missing layer and for an unknown one; AddObject then uses the parent's layer,
        // or the default for a root.
        if (settings.Take("layer") is not { } setting)
            return null;
        if (Layers.Find(setting.Text) is >= 0 and var layer)
            return layer;
        Error(setting, $"there is no layer '{setting.Text}'");
        return null;
    }

    private void Unknown(in Setting setting, string type, IEnumerable<string> known) =>
        Error(setting, $"unknown attribute '{setting.Name}' on {type}" + NearestName.Hint(setting.Name, known, "it knows"));

    /// <summary>
    /// The file comes from the setting's scope, so a value passed into a part is reported where it
    /// was written and not in the part.
    /// </summary>
    private void Error(in Setting setting, string text) => errors.Add(setting.Scope.File.Path, setting.Line, text);

    private void Error(in Placed placed, string text) => errors.Add(placed.Scope.File.Path, placed.Element.Line, text);
}
