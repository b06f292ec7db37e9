/*
 * Connects signals to the methods that answer them. The first Wire splits an attribute into calls,
 * parses each and picks who may answer: the owners around the component, or the parts of the
 * object named by '#id'. The second Wire goes through those answerers in order and records the
 * first operation whose parameters fit in _wirings. Constants decides whether the written
 * arguments fit and converts them, leaving a complaint for the error message when they do not.
 */
using System.Reflection;
using System.Text.RegularExpressions;

namespace Hubbub.Engine.Templates;

// Signals: clicked="OnOK", clicked="Login(3)", changed="#list.Show; Refresh".
internal sealed partial class TemplateCompiler
{
    private const BindingFlags Callable = BindingFlags.Instance | BindingFlags.Public;

    /// <summary>
    /// '#list.Show' gives target 'list' and name 'Show'; 'Login(3)' gives name 'Login' and
    /// arguments '3'. Square brackets are allowed in a target so that ids like 'buttons[2]' can be
    /// called.
    /// </summary>
    [GeneratedRegex(@"^\s*(#(?<target>[\w\[\]]+)\.)?(?<name>[A-Za-z_]\w*)\s*(\((?<arguments>.*)\))?\s*$")]
    private static partial Regex CallPattern();

    /// <param name="Arguments">None when there were no brackets; then the signal's own value may be passed.</param>
    private readonly record struct Call(string Name, string[]? Arguments);

    private readonly record struct Answerer(int Part, Type Type);

    private void Wire(ComponentNode component, TypeSchema.Member signal, in Setting setting)
    {
        foreach (var text in SplitOutsideQuotes(setting.Text, ';'))
        {
            // Lets a closing or doubled semicolon pass without an error.
            if (string.IsNullOrWhiteSpace(text))
                continue;
            var match = CallPattern().Match(text);
            if (!match.Success)
            {
                Error(setting, $"{setting.Name}: '{text}' is no call; write Operation, Operation(1) or #id.Operation");
                continue;
            }
            var (target, arguments) = (match.Groups["target"], match.Groups["arguments"]);
            // 'Refresh' gives null and 'Refresh()' an empty array; only the first lets the
            // signal's own value be passed.
            var call = new Call(match.Groups["name"].Value, arguments.Success ? SplitArguments(arguments.Value) : null);
            if (!target.Success)
                Wire(component, signal, setting, call, AnswerersFor(component));
            else if (FindId(setting, target.Value) is { } found)
                Wire(component, signal, setting, call, PartsOf(found.Node));
        }
    }

    /// <summary>
    /// Owners leaves out the component that asks, so it is added at the end and answers its own
    /// signal only when nobody else does.
    /// </summary>
    private IEnumerable<Answerer> AnswerersFor(ComponentNode component) =>
        Owners(component.Node, component).Append(component).Select(owner => new Answerer(owner.Part, owner.Type));

    /// <summary>
    /// The object itself comes after its components, so a component's operation hides one of the
    /// same name on GameObject.
    /// </summary>
    private static IEnumerable<Answerer> PartsOf(ObjectNode node) =>
        node
            .Components.Select(component => new Answerer(component.Part, component.Type))
            .Append(new Answerer(node.Part, typeof(GameObject)));

    private void Wire(ComponentNode component, TypeSchema.Member signal, in Setting setting, Call call, IEnumerable<Answerer> answerers)
    {
        // The first type argument of the signal is the type of the value it carries; a signal
        // without type arguments passes none.
        var passed = call.Arguments == null ? signal.Type.GenericTypeArguments.FirstOrDefault() : null;
        string? complaint = null;
        foreach (var (part, type) in answerers)
        foreach (var operation in OperationsOf(type, call.Name))
        {
            // The value is passed only to an operation with exactly one parameter that can hold
            // it. Otherwise the call is tried with constants, where the defaults must fill every
            // parameter.
            var takesValue = passed != null && operation.GetParameters() is [var only] && only.ParameterType.IsAssignableFrom(passed);
            if ((takesValue ? [] : Constants(operation, call.Arguments ?? [], ref complaint)) is not { } constants)
                continue;
            _wirings.Add(new Wiring(component.Part, signal, part, operation, constants, takesValue));
            return;
        }
        // A complaint means the name was found but the arguments did not fit. Without one, no
        // answerer had such an operation.
        if (complaint != null)
            Error(setting, $"{setting.Name}: {call.Name} {complaint}");
        else
        {
            var known = answerers.SelectMany(answerer => OwnOperationsOf(answerer.Type));
            Error(setting, $"{setting.Name}: nobody here has an operation '{call.Name}'" + NearestName.Hint(call.Name, known, "there are"));
        }
    }

    /// <summary>The arguments of a call, the rest from the operation's defaults; null when they do not fit.</summary>
    private object?[]? Constants(MethodInfo operation, string[] arguments, ref string? complaint)
    {
        var parameters = operation.GetParameters();
        if (arguments.Length > parameters.Length || parameters.Skip(arguments.Length).Any(parameter => !parameter.HasDefaultValue))
        {
            // Keeps the first complaint about the number of arguments, while an unreadable value
            // further down replaces it, being the more exact message.
            complaint ??= $"takes ({string.Join(", ", parameters.Select(each => $"{each.ParameterType.Name} {each.Name}"))})";
            return null;
        }
        // Parameters without a default hold a filler here, which the loop overwrites, as the check
        // above made sure. For (int a, bool b = true) called with '3' the result is 3 and true.
        var constants = Array.ConvertAll(parameters, parameter => parameter.DefaultValue);
        for (var i = 0; i < arguments.Length; i++)
        {
            var text = arguments[i].Trim();
            // Quotes go after trimming, so blanks inside them survive. The pattern needs two
            // characters, so a lone quote stays as it is.
            if (text is ['\'', .., '\''])
                text = text[1..^1];
            try
            {
                constants[i] = library.Values.Read(parameters[i].ParameterType, text);
            }
            catch (FormatException exception)
            {
                complaint = $"does not take {arguments[i].Trim()}: {exception.Message}";
                return null;
            }
        }
        return constants;
    }

    /// <summary>What a layout may call by that name, the one with the most parameters first.</summary>
    private static IEnumerable<MethodInfo> OperationsOf(Type type, string name) =>
        Operations(type.GetMember(name, MemberTypes.Method, Callable)).OrderByDescending(method => method.GetParameters().Length);

    /// <summary>For a hint: without the operations that every component has.</summary>
    private static IEnumerable<string> OwnOperationsOf(Type type) =>
        Operations(type.GetMethods(Callable))
            .Where(method => method.GetBaseDefinition().DeclaringType!.IsSubclassOf(typeof(Component)))
            .Select(method => method.Name);

    /// <summary>
    /// Leaves out property and event accessors, generic methods, and whatever object and Component
    /// declare themselves. An override in a derived type passes, as its declaring type is the
    /// derived one.
    /// </summary>
    private static IEnumerable<MethodInfo> Operations(MemberInfo[] members) =>
        members
            .Cast<MethodInfo>()
            .Where(method =>
                !method.IsSpecialName
                && !method.ContainsGenericParameters
                && method.DeclaringType != typeof(object)
                && method.DeclaringType != typeof(Component)
            );

    /// <summary>
    /// Empty brackets mean no arguments, where splitting alone would give one blank argument.
    /// </summary>
    private static string[] SplitArguments(string text) => string.IsNullOrWhiteSpace(text) ? [] : [.. SplitOutsideQuotes(text, ',')];

    /// <summary>
    /// Quotes stay in the pieces, so a call cut out at ';' can be split again at ','. "'a, b', 3"
    /// gives "'a, b'" and " 3". After an unclosed quote nothing more is split.
    /// </summary>
    private static IEnumerable<string> SplitOutsideQuotes(string text, char separator)
    {
        var (start, isQuoted) = (0, false);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '\'')
                isQuoted = !isQuoted;
            if (text[i] != separator || isQuoted)
                continue;
            yield return text[start..i];
            start = i + 1;
        }
        yield return text[start..];
    }
}
