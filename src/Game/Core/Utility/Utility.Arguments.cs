/*
 * Lets layout controls and map event commands be asked for named arguments directly, by passing
 * each call on to their args; only commands can also be changed this way.
 */
namespace Hubbub.Game.Core;

// The named arguments of players' games.
public static partial class Utility
{
    /// <inheritdoc cref="EventArguments.GetArg"/>
    public static T GetArg<T>(this TGameLayoutControl c, string key, T _default)
        where T : IParsable<T> => c.args.GetArg(key, _default);

    /// <inheritdoc cref="EventArguments.GetArg"/>
    public static T GetArg<T>(this TGameMapEventCommand c, string key, T _default)
        where T : IParsable<T> => c.args.GetArg(key, _default);

    /// <inheritdoc cref="EventArguments.SetArg"/>
    public static TGameMapEventCommand SetArg<T>(this TGameMapEventCommand c, string key, T value)
    {
        c.args.SetArg(key, value);
        // Handing the command back lets changes chain, as in c.SetArg("a", 1).ClearArg("b").
        return c;
    }

    public static TGameMapEventCommand ClearArg(this TGameMapEventCommand c, string key)
    {
        c.args.ClearArg(key);
        return c;
    }
}
