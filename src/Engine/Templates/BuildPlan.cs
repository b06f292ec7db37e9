using System.Reflection;

namespace Hubbub.Engine.Templates;

/// <summary>
/// A template worked out to the end: which objects and components to make and what to set on them, with no names left to look up.
/// Objects and components are numbered "parts" in the order they are made.
/// </summary>
internal sealed class BuildPlan(
    IReadOnlyCollection<string> files,
    int partCount,
    ObjectPlan[] objects,
    Assignment[] assignments,
    Wiring[] wirings
)
{
    /// <summary>The template's own file, and those it uses.</summary>
    public IReadOnlyCollection<string> Files => files;

    /// <summary>The templates that its components keep, to make objects from later: cells, effects.</summary>
    public required IReadOnlyCollection<Template> Named { get; init; }

    public IEnumerable<Type> ComponentTypes => objects.SelectMany(plan => plan.Components).Select(plan => plan.Type);

    /// <summary>Makes the objects without waking them: no hook sees half a tree.</summary>
    public GameObject[] Build(Transform? parent)
    {
        var parts = new object?[partCount];
        var roots = new List<GameObject>(1);
        foreach (var plan in objects)
        {
            var isRoot = plan.Parent < 0;
            var above = isRoot ? parent : ((GameObject)parts[plan.Parent]!).Transform;
            var made = GameObject.CreateSilently(plan.Name, plan.Placement is RectTransform, above, plan.Active && !isRoot);
            made.Layer = plan.Layer;
            made.Tag = plan.Tag;
            made.Transform.CopyPlacement(plan.Placement);
            parts[plan.Part] = made;
            if (isRoot)
                roots.Add(made);
            foreach (var component in plan.Components)
                parts[component.Part] = Attach(made, component);
        }
        foreach (var assignment in assignments)
            Run(assignment, parts);
        foreach (var wiring in wirings)
            wiring.Connect(parts);
        if (Host.Current.Interface.IsTall)
            foreach (var part in parts)
                (part as TallLook)?.Fit(isTall: true);
        return [.. roots];
    }

    /// <summary>The roots' own flags, in the order of <see cref="Build"/>'s result.</summary>
    public IEnumerable<bool> ActiveRoots => objects.Where(plan => plan.Parent < 0).Select(plan => plan.Active);

    private Component? Attach(GameObject to, ComponentPlan plan)
    {
        try
        {
            var component = (Component)Activator.CreateInstance(plan.Type)!;
            to.Attach(component);
            component.Enabled = plan.Enabled;
            return component;
        }
        catch (TargetInvocationException exception)
        {
            Log.Error($"{files.First()}: a {plan.Type.Name} could not be made.", exception.InnerException);
            return null;
        }
    }

    private static void Run(in Assignment assignment, object?[] parts)
    {
        if (parts[assignment.Part] is not { } part)
            return;
        try
        {
            assignment.Member.Set!(part, assignment.Value.Make(parts));
        }
        catch (Exception exception)
        {
            var cause = exception is TargetInvocationException { InnerException: { } inner } ? inner : exception;
            Log.Error($"{assignment.Source}: {assignment.Member.Name} was refused: {cause.Message}", cause);
        }
    }
}

/// <param name="Parent">The part it goes under, or -1 for a root.</param>
/// <param name="Placement">A transform that never lived; its kind and values are copied.</param>
internal sealed record ObjectPlan(
    int Part,
    int Parent,
    string Name,
    Transform Placement,
    bool Active,
    int Layer,
    string Tag,
    ComponentPlan[] Components
);

internal readonly record struct ComponentPlan(int Part, Type Type, bool Enabled);

internal readonly record struct Assignment(int Part, TypeSchema.Member Member, PlannedValue Value, SourceLine Source);

internal readonly record struct SourceLine(string File, int Line)
{
    public override string ToString() => $"{File}({Line})";
}

/// <summary>A signal and the operation it calls.</summary>
internal sealed record Wiring(int Part, TypeSchema.Member Signal, int Target, MethodInfo Operation, object?[] Constants, bool PassesValue)
{
    public void Connect(object?[] parts)
    {
        if (parts[Part] is { } part && parts[Target] is { } target && Signal.Get(part) is SignalBase signal)
            signal.AddWired(new WiredCall(target, Operation, Constants, PassesValue));
    }
}
