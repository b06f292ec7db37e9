using System.Reflection;
using System.Text.RegularExpressions;

namespace Hubbub.Engine.Animation;

/// <summary>Finds the operation that a cue calls: on the animated object first, then on the ones above it.</summary>
internal static partial class CueCall
{
    [GeneratedRegex(@"^(?<name>\w+)(\((?<argument>.*)\))?$")]
    private static partial Regex Pattern();

    public static WiredCall? Find(Cue cue, AnimationClip clip, GameObject root)
    {
        var call = Pattern().Match(cue.Call.Trim());
        var (name, argument) = (call.Groups["name"].Value, call.Groups["argument"].Value.Trim().Trim('\''));
        for (Transform? at = root.Transform; at != null; at = at.Parent)
            foreach (var component in at.GameObject.Components)
                if (component is not Transform && component.GetType().GetMethod(name, BindingFlags.Instance | BindingFlags.Public) is { } operation)
                    return Bind(component, operation, argument);
        Log.Warning($"Nobody on {root} answers to '{cue.Call}' of the clip '{clip.Name}'.");
        return null;
    }

    private static WiredCall Bind(Component component, MethodInfo operation, string argument) =>
        operation.GetParameters() is [var parameter, ..]
            ? new WiredCall(component, operation, [Host.Current.Templates.Values.Read(parameter.ParameterType, argument)], passesValue: false)
            : new WiredCall(component, operation, [], passesValue: false);
}
