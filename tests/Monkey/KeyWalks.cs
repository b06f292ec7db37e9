/*
 * Walks through each chosen request site with KeyWalk, prints the faults as they come and returns
 * 1 if there were any. A site goes by the name of its popup or, without one, of its scene.
 */
namespace Hubbub.Monkey;

/// <summary>The command that goes through screens with the keyboard alone.</summary>
internal static class KeyWalks
{
    /// <param name="words">Popups and scenes; none for all.</param>
    public static int TryAll(string[] words)
    {
        Action<string>? tell = words.Contains("--trace") ? Console.WriteLine : null;
        // Options go only after the trace has been read; "--trace" alone thus leaves no words,
        // which means all sites.
        words = [.. words.Where(static word => !word.StartsWith("--", StringComparison.Ordinal))];
        var faults = 0;
        foreach (var site in RequestSite.All.Where(each => words.Length == 0 || words.Contains(each.Popup ?? each.Scene)))
        {
            tell?.Invoke($"--- {site.Popup ?? site.Scene}");
            // An exception ends the walk of this site only, and the next one still gets its turn.
            try
            {
                foreach (var fault in KeyWalk.FindFaults(site, tell: tell))
                {
                    faults++;
                    Console.WriteLine($"{fault.Screen}, {fault.Press}: {fault.Fault}");
                }
            }
            catch (Exception exception)
            {
                Console.WriteLine($"{site.Popup ?? site.Scene}: {exception}");
            }
        }
        Console.WriteLine($"{faults} faults");
        return faults > 0 ? 1 : 0;
    }
}
