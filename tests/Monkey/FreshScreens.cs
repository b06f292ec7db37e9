/*
 * Sorts each given word into one of three comparisons: a number is a match of that mode, a scene's
 * name is a scene to enter, and anything else is a popup to open. CompareAll sends each word
 * through Compare, which tries it up to three times with different pushes and window shapes. The
 * last overload of Compare gives each attempt a new Preview and FreshLook, so that nothing carries
 * over between attempts. The stale pages are printed as they come, and the exit code is 1 if there
 * were any.
 */
namespace Hubbub.Monkey;

/// <summary>The command that compares open screens with fresh ones.</summary>
internal static class FreshScreens
{
    /// <summary>As the first word it leaves out all that does not happen to the window.</summary>
    private const string WindowOnly = "--window";

    /// <param name="popups">Scenes may be among them, and the numbers of modes for their matches; none for all.</param>
    public static int CompareAll(string[] popups)
    {
        // Counted apart because one screen can fail several times: three stale pages of one popup
        // make three cases but one screen.
        var (pages, stale) = (0, new HashSet<string>());
        // Only the first word is looked at. Given alone, it leaves no words, so the full list
        // below is used.
        var isWindowOnly = popups.FirstOrDefault() == WindowOnly;
        if (isWindowOnly)
            popups = popups[1..];
        if (popups.Length == 0)
            popups =
            [
                Scenes.Lobby,
                Scenes.Rooms,
                .. FreshLook.Popups.SelectMany(static place => place),
                .. PreparedServer.Modes.Select(static mode => $"{mode}"),
            ];
        foreach (var screen in popups)
        foreach (var page in Compare(screen, isWindowOnly))
        {
            Console.WriteLine($"STALE, repeated by: screens {screen}\n  {page}");
            pages++;
            stale.Add(screen);
        }
        Console.WriteLine($"{stale.Count} screens are stale, in {pages} cases: {string.Join(", ", stale)}");
        return stale.Count > 0 ? 1 : 0;
    }

    /// <summary>
    /// The window's pushes run in both shapes, the full set only in the one that is not upright.
    /// </summary>
    private static IEnumerable<StalePage> Compare(string screen, bool isWindowOnly) =>
        (isWindowOnly ? [] : Compare(screen, isUpright: false, ServerPushes.All))
            .Concat(Compare(screen, isUpright: false, ServerPushes.OfTheWindow))
            .Concat(Compare(screen, isUpright: true, ServerPushes.OfTheWindow));

    private static IEnumerable<StalePage> Compare(string screen, bool isUpright, IReadOnlyDictionary<string, Action<Preview>> pushes)
    {
        // Numbers are tried first, then scenes, so what is left must be a popup.
        if (int.TryParse(screen, out var mode))
            return Compare(isUpright, (look, _) => look.FindStaleMatch(mode, OfAMatch(pushes)));
        if (Screens.Scenes.Contains(screen))
            return Compare(isUpright, (look, preview) =>
            {
                preview.Enter(screen);
                return look.FindStaleLobby(screen, pushes);
            });
        // No match lasts until everything has happened.
        var isOverMatch = FreshLook.Popups.Any(place =>
            place.Key.StartsWith(Scenes.Game, StringComparison.Ordinal) && place.Contains(screen)
        );
        // Pushes while away join only the full set, which is recognised by reference.
        var inMatches = pushes == ServerPushes.All ? pushes.Concat(ServerPushes.WhileAway) : pushes;
        // Over a match each push gets a dictionary and thus a preview of its own; elsewhere one
        // preview takes them all.
        return isOverMatch
            ? inMatches.SelectMany(each => ComparePages(new Dictionary<string, Action<Preview>> { [each.Key] = each.Value }))
            : ComparePages(pushes);

        IEnumerable<StalePage> ComparePages(IReadOnlyDictionary<string, Action<Preview>> some) => Compare(isUpright, (look, preview) =>
            {
                preview.EnterFor(screen, choice: new RoomChoice(IsWaiting: true));
                return look.FindStalePages(screen, some);
            });
    }

    /// <summary>What becomes of the account does not show in a match.</summary>
    private static IReadOnlyDictionary<string, Action<Preview>> OfAMatch(IReadOnlyDictionary<string, Action<Preview>> pushes) =>
        pushes == ServerPushes.All ? ServerPushes.AnotherLanguage.Concat(ServerPushes.AnotherMatch).ToDictionary() : pushes;

    /// <summary>
    /// Being an iterator, it keeps the preview alive while the pages are read and disposes of it
    /// when the reading ends.
    /// </summary>
    private static IEnumerable<StalePage> Compare(bool isUpright, Func<FreshLook, Preview, IEnumerable<StalePage>> find)
    {
        using var preview = new Preview();
        // Turned before the screen opens, so that the screen is laid out upright from the start.
        if (isUpright)
            ServerPushes.TurnWindow(preview);
        foreach (var page in find(new FreshLook(preview), preview))
            yield return page;
    }
}
