namespace Hubbub.Monkey;

/// <summary>The command that compares open popups with fresh ones.</summary>
internal static class FreshScreens
{
    /// <param name="popups">None for all.</param>
    public static int CompareAll(string[] popups)
    {
        var (pages, stale) = (0, new HashSet<string>());
        foreach (var popup in popups.Length > 0 ? popups : [.. FreshLook.Popups.SelectMany(static place => place)])
        {
            using var preview = new Preview();
            preview.EnterFor(popup, choice: new RoomChoice(IsWaiting: true));
            foreach (var page in new FreshLook(preview).FindStalePages(popup, Happenings.All))
            {
                Console.WriteLine($"STALE, repeated by: screens {popup}\n  {page}");
                pages++;
                stale.Add(popup);
            }
        }
        Console.WriteLine($"{stale.Count} popups are stale, in {pages} cases: {string.Join(", ", stale)}");
        return stale.Count > 0 ? 1 : 0;
    }
}
