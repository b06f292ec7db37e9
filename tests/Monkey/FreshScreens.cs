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
        {
            using var preview = new Preview();
            foreach (var page in Compare(preview, screen))
            {
                Console.WriteLine($"STALE, repeated by: screens {screen}\n  {page}");
                pages++;
                stale.Add(screen);
            }
        }
        Console.WriteLine($"{stale.Count} screens are stale, in {pages} cases: {string.Join(", ", stale)}");
        return stale.Count > 0 ? 1 : 0;
    }

    private static IEnumerable<StalePage> Compare(Preview preview, string screen)
    {
        var look = new FreshLook(preview);
        if (int.TryParse(screen, out var mode))
            return look.FindStaleMatch(mode, Happenings.AnotherLanguage);
        if (screen is Scenes.Lobby or Scenes.Rooms)
        {
            preview.EnterLobby(screen);
            return look.FindStaleLobby(screen, Happenings.All);
        }
        preview.EnterFor(screen, choice: new RoomChoice(IsWaiting: true));
        return look.FindStalePages(screen, Happenings.All);
    }
}
