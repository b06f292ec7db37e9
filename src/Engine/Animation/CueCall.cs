/*
 * Turns the text of a cue into a WiredCall on a component's public method. Find splits the text
 * into name and argument, FindOperation looks for the method from the root upwards, and Arguments
 * converts the argument to the parameter's type. An unknown name or a FormatException is logged
 * and gives null.
 */
using System.Reflection;
using System.Text.RegularExpressions;

namespace Hubbub.Engine.Animation;

/// <summary>Finds the operation that a cue calls: on the animated object first, then on the ones above it.</summary>
internal static partial class CueCall
{
    /// <summary>
    /// "Play('step')" gives the name Play and the argument 'step' with its quotes, which Find
    /// strips. Text that does not match leaves the name empty, so no method is found.
    /// </summary>
    [GeneratedRegex(@"^(?<name>\w+)(\((?<argument>.*)\))?$")]
    private static partial Regex Pattern();

    public static WiredCall? Find(Cue cue, AnimationClip clip, GameObject root)
    {
        var call = Pattern().Match(cue.Call.Trim());
        if (FindOperation(call.Groups["name"].Value, root) is not { } found)
        {
            Log.Warning($"Nobody on {root} answers to '{cue.Call}' of the animation '{clip.Name}'.");
            return null;
        }
        try
        {
            var arguments = Arguments(found.Operation, call.Groups["argument"].Value.Trim().Trim('\''));
            return new WiredCall(found.Owner, found.Operation, arguments, passesValue: false);
        }
        catch (FormatException exception)
        {
            Log.Error($"The animation '{clip.Name}' calls {cue.Call}: {exception.Message}");
            return null;
        }
    }

    private static (Component Owner, MethodInfo Operation)? FindOperation(string name, GameObject root)
    {
        // The nearest object wins, then the order of its components; a Transform is passed over.
        for (Transform? at = root.Transform; at != null; at = at.Parent)
            foreach (var component in at.GameObject.Components)
                if (
                    component is not Transform
                    && component.GetType().GetMethod(name, BindingFlags.Instance | BindingFlags.Public) is { } operation
                )
                    return (component, operation);
        return null;
    }

    /// <summary>
    /// A method without parameters ignores any argument written in the cue.
    /// </summary>
    private static object?[] Arguments(MethodInfo operation, string argument) =>
        operation.GetParameters() switch
        {
            [] => [],
            [var only] => [Host.Current.Templates.Values.Read(only.ParameterType, argument)],
            _ => throw new FormatException("a cue passes one value at most"),
        };
}
