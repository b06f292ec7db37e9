using System.Globalization;

namespace network;

/// <summary>The named arguments of event commands and layout controls: a small dictionary of texts.</summary>
public static class EventArguments
{
    /// <summary>The first argument of that name, or the default when there is none or its text is no such value.</summary>
    public static T GetArg<T>(this List<TGameMapEventCommandArgs> args, string key, T otherwise)
        where T : IParsable<T>
    {
        var value = args.Find(argument => argument.key == key)?.value;
        return T.TryParse(value, CultureInfo.InvariantCulture, out var result) ? result : otherwise;
    }

    /// <summary>Afterwards the name occurs once, at the end.</summary>
    public static void SetArg<T>(this List<TGameMapEventCommandArgs> args, string key, T value)
    {
        args.ClearArg(key);
        args.Add(new() { key = key, value = string.Create(CultureInfo.InvariantCulture, $"{value}") });
    }

    public static void ClearArg(this List<TGameMapEventCommandArgs> args, string key) => args.RemoveAll(argument => argument.key == key);
}
