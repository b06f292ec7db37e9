using System.Globalization;
using network;

namespace Hubbub.Game.Core;

// The named arguments of players' games: a short list of texts, in which a name should stand once.
public static partial class Utility
{
    /// <summary>The first argument of that name; the fallback when there is none or it says something else.</summary>
    public static T? GetArg<T>(this TGameLayoutControl c, string key, T? fallback = default) => GetArg(c.args, key, fallback);

    /// <inheritdoc cref="GetArg{T}(TGameLayoutControl, string, T)"/>
    public static T? GetArg<T>(this TGameMapEventCommand c, string key, T? fallback = default) => GetArg(c.args, key, fallback);

    public static TGameMapEventCommand SetArg<T>(this TGameMapEventCommand c, string key, T? value)
    {
        c.ClearArg(key).args.Add(new TGameMapEventCommandArgs { key = key, value = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "" });
        return c;
    }

    public static TGameMapEventCommand ClearArg(this TGameMapEventCommand c, string key)
    {
        c.args.RemoveAll(argument => argument.key == key);
        return c;
    }

    private static T? GetArg<T>(List<TGameMapEventCommandArgs> args, string key, T? fallback)
    {
        if (args.Find(argument => argument.key == key) is not { } found) return fallback;
        try { return (T)Convert.ChangeType(found.value, typeof(T), CultureInfo.InvariantCulture); }
        catch (Exception exception) when (exception is FormatException or OverflowException or InvalidCastException) { return fallback; }
    }
}
