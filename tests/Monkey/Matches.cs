namespace Hubbub.Monkey;

/// <summary>The command that interrupts a match in every way, and plays it to its end and on into the next one.</summary>
internal static class Matches
{
    /// <param name="modes">None for all.</param>
    public static int PlayAll(string[] modes)
    {
        var faults = 0;
        foreach (var mode in modes.Length > 0 ? modes.Select(int.Parse) : PreparedServer.Modes)
        {
            Console.WriteLine($"Mode {mode}");
            try
            {
                using var preview = new Preview();
                var match = new InterruptedMatch(preview, mode, repliesFirst: mode % 2 == 0);
                match.Play();
                match.PlayToTheEnd();
                Report(match.Stale);
            }
            catch (Exception exception)
            {
                Report([exception.ToString()]);
            }
        }
        Console.WriteLine($"{faults} faults");
        return faults > 0 ? 1 : 0;

        void Report(IReadOnlyCollection<string> found)
        {
            faults += found.Count;
            foreach (var fault in found)
                Console.WriteLine($"  {fault}");
        }
    }
}
