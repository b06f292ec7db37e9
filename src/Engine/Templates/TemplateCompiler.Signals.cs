using System.Reflection;
using System.Text.RegularExpressions;

namespace Hubbub.Engine.Templates;

// Signals: clicked="OnOK", clicked="Login(3)", changed="#list.Show; Refresh".
internal sealed partial class TemplateCompiler
{
    [GeneratedRegex(@"^\s*(#(?<target>[\w\[\]]+)\.)?(?<name>[A-Za-z_]\w*)\s*(\((?<arguments>.*)\))?\s*$")]
    private static partial Regex CallPattern();

    private void Wire(ComponentNode component, TypeSchema.Member signal, in Setting setting)
    {
        foreach (var text in SplitOutsideQuotes(setting.Text, ';'))
        {
            if (text.Trim() == "") continue;
            var call = CallPattern().Match(text);
            if (!call.Success)
            {
                Error(setting, $"{setting.Name}: '{text}' is no call; write Operation, Operation(1) or #id.Operation");
                continue;
            }
            if (!call.Groups["target"].Success) Wire(component, signal, setting, call, Answering(component));
            else if (FindId(setting, call.Groups["target"].Value) is { } target)
                Wire(component, signal, setting, call, [.. target.Node.Components.Select(other => (other.Part, other.Type)), (target.Node.Part, typeof(GameObject))]);
        }
    }

    private IEnumerable<(int Part, Type Type)> Answering(ComponentNode component) =>
        Owners(component.Node, component).Append(component).Select(owner => (owner.Part, owner.Type));

    private void Wire(ComponentNode component, TypeSchema.Member signal, in Setting setting, Match call, IEnumerable<(int Part, Type Type)> targets)
    {
        var name = call.Groups["name"].Value;
        string[]? arguments = call.Groups["arguments"].Success ? [.. SplitOutsideQuotes(call.Groups["arguments"].Value, ',')] : null;
        if (arguments is [var only] && only.Trim() == "") arguments = [];
        var passed = signal.Type.GenericTypeArguments.FirstOrDefault();
        string? complaint = null;
        foreach (var (part, type) in targets)
            foreach (var operation in Operations(type).Where(operation => operation.Name == name).OrderByDescending(operation => operation.GetParameters().Length))
            {
                if (arguments == null && passed != null && operation.GetParameters() is [var single] && single.ParameterType.IsAssignableFrom(passed))
                {
                    _wirings.Add(new Wiring(component.Part, signal, part, operation, [], PassesValue: true));
                    return;
                }
                if (Constants(operation, arguments ?? [], ref complaint) is not { } constants) continue;
                _wirings.Add(new Wiring(component.Part, signal, part, operation, constants, PassesValue: false));
                return;
            }
        Error(setting, complaint != null ? $"{setting.Name}: {name} {complaint}"
            : $"{setting.Name}: nobody here has an operation '{name}'"
                + NearestName.Hint(name, targets.SelectMany(target => OwnOperations(target.Type)), "there are"));
    }

    /// <summary>The arguments of a call, the rest from the operation's defaults; null when they do not fit.</summary>
    private object?[]? Constants(MethodInfo operation, string[] arguments, ref string? complaint)
    {
        var parameters = operation.GetParameters();
        if (arguments.Length > parameters.Length || parameters.Skip(arguments.Length).Any(parameter => !parameter.HasDefaultValue))
        {
            complaint ??= $"takes ({string.Join(", ", parameters.Select(parameter => $"{parameter.ParameterType.Name} {parameter.Name}"))})";
            return null;
        }
        var constants = new object?[parameters.Length];
        for (var i = 0; i < parameters.Length; i++)
        {
            if (i >= arguments.Length)
            {
                constants[i] = parameters[i].DefaultValue;
                continue;
            }
            var text = arguments[i].Trim();
            if (text is ['\'', .., '\'']) text = text[1..^1];
            try { constants[i] = library.Values.Read(parameters[i].ParameterType, text); }
            catch (FormatException exception)
            {
                complaint = $"does not take {arguments[i].Trim()}: {exception.Message}";
                return null;
            }
        }
        return constants;
    }

    private static IEnumerable<MethodInfo> Operations(Type type) =>
        type.GetMethods(BindingFlags.Instance | BindingFlags.Public).Where(method =>
            !method.IsSpecialName && !method.ContainsGenericParameters && method.DeclaringType != typeof(object) && method.DeclaringType != typeof(Component));

    /// <summary>For a hint: what a game adds, without the operations that every component has.</summary>
    private static IEnumerable<string> OwnOperations(Type type) =>
        Operations(type).Where(method => method.GetBaseDefinition().DeclaringType!.IsSubclassOf(typeof(Component))).Select(method => method.Name);

    private static IEnumerable<string> SplitOutsideQuotes(string text, char separator)
    {
        var (start, isQuoted) = (0, false);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '\'') isQuoted = !isQuoted;
            if (text[i] != separator || isQuoted) continue;
            yield return text[start..i];
            start = i + 1;
        }
        yield return text[start..];
    }
}
