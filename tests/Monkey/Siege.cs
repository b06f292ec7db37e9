/*
 * Sends messages to the local server in batches, each on a new ServerSiege with the next seed, and
 * returns 1 if any fault was found.
 */
namespace Hubbub.Monkey;

/// <summary>The command that attacks the local server.</summary>
internal static class Siege
{
    private const int MaxMessages = 20_000;

    public static int Run(int seed, int messages)
    {
        // Keyed by a fault's first three lines, so that those which differ only further down are
        // printed once.
        var faults = new HashSet<string>();
        var kinds = 0;
        // 45,000 messages from seed 7 run as 20,000, 20,000 and 5,000, on seeds 7, 8 and 9.
        for (var left = messages; left > 0; left -= MaxMessages, seed++)
        {
            using var siege = new ServerSiege(seed);
            siege.Run(Math.Min(left, MaxMessages));
            kinds = Math.Max(kinds, siege.Kinds);
            foreach (var fault in siege.Faults)
                if (faults.Add(string.Join('\n', fault.Split('\n').Take(3))))
                    Console.WriteLine($"Seed {seed}: {fault}\n");
        }
        Console.WriteLine($"{messages} messages of {kinds} kinds, {faults.Count} kinds of faults");
        return faults.Count == 0 ? 0 : 1;
    }
}
