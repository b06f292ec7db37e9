namespace Hubbub.Monkey;

/// <summary>The command that compares open screens with fresh ones.</summary>
internal static class FreshScreens
{
    /// <param name="popups">Lobbies may be among them, and the numbers of modes for their matches; none for all.</param>
    public static int CompareAll(string[] popups)
    {
        var (pages, stale) = (0, new HashSet<string>());
        if (popups.Length == 0)
            popups =
            [
                Scenes.Lobby,
                Scenes.Rooms,
                .. FreshLook.Popups.SelectMany(static place => place),
                .. PreparedServer.Modes.Select(static mode => $"{mode}"),
            ];
        foreach (var screen in popups)
        foreach (var page in Compare(screen))
        {
            Console.WriteLine($"STALE, repeated by: screens {screen}\n  {page}");
            pages++;
            stale.Add(screen);
        }
        Console.WriteLine($"{stale.Count} screens are stale, in {pages} cases: {string.Join(", ", stale)}");
        return stale.Count > 0 ? 1 : 0;
    }

    private static IEnumerable<StalePage> Compare(string screen)
    {
        if (int.TryParse(screen, out var mode))
            return Compare((look, _) => look.FindStaleMatch(mode, Happenings.AnotherLanguage));
        if (screen is Scenes.Lobby or Scenes.Rooms)
            return Compare(
                (look, preview) =>
                {
                    preview.EnterLobby(screen);
                    return look.FindStaleLobby(screen, Happenings.All);
                }
            );
        // No match lasts until everything has happened.
        var isOverMatch = FreshLook.Popups.Any(place =>
            place.Key.StartsWith(Scenes.Game, StringComparison.Ordinal) && place.Contains(screen)
        );
        return isOverMatch
            ? Happenings.All.SelectMany(each => ComparePages(new Dictionary<string, Action<Preview>> { [each.Key] = each.Value }))
            : ComparePages(Happenings.All);

        IEnumerable<StalePage> ComparePages(IReadOnlyDictionary<string, Action<Preview>> happenings) =>
            Compare(
                (look, preview) =>
                {
                    preview.EnterFor(screen, choice: new RoomChoice(IsWaiting: true));
                    return look.FindStalePages(screen, happenings);
                }
            );
    }

    private static IEnumerable<StalePage> Compare(Func<FreshLook, Preview, IEnumerable<StalePage>> find)
    {
        using var preview = new Preview();
        foreach (var page in find(new FreshLook(preview), preview))
            yield return page;
    }
}
