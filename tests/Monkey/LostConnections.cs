using System.Globalization;

namespace Hubbub.Monkey;

/// <summary>The command that compares matches after a lost connection with the same ones without the loss.</summary>
internal static class LostConnections
{
    /// <param name="choices">Modes, and some of the moments in them; none for all.</param>
    public static int CompareAll(string[] choices)
    {
        var modes = Array.FindAll(choices, static word => int.TryParse(word, out _));
        var moments = TwinMatch.MomentsToTheResult.Where(each => choices.Contains(each.Key)).ToDictionary();
        var differing = 0;
        foreach (
            var mode in modes.Length > 0 ? modes.Select(static word => int.Parse(word, CultureInfo.InvariantCulture)) : PreparedServer.Modes
        )
        foreach (var page in TwinMatch.FindLosses(mode, moments.Count > 0 ? moments : TwinMatch.MomentsToTheResult))
        {
            Console.WriteLine($"OTHERWISE, repeated by: losses {mode} \"{page.Page}\"\n  {page.Push}:");
            foreach (var change in page.Changes)
                Console.WriteLine($"    {change}");
            differing++;
        }
        Console.WriteLine($"{differing} cases differ");
        return differing > 0 ? 1 : 0;
    }
}
