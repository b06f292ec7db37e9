namespace Hubbub.Monkey;

/// <summary>The command that builds maps as players do, and plays on them.</summary>
internal static class Lots
{
    /// <param name="first">The seed of the first one. The same seed builds and plays the same.</param>
    /// <param name="folder">For pictures; none draws nothing.</param>
    public static int Run(int count, int first = 0, string? folder = null)
    {
        if (folder != null)
            Directory.CreateDirectory(folder);
        for (var seed = first; seed < first + count; seed++)
        {
            using var survey = new LotSurvey(seed, folder == null ? null : $"{folder}/{seed} ");
            Console.WriteLine($"{seed}, {ModeInfo.NameOf(survey.Mode)} with {survey.Plan}: {survey.Ending}");
            foreach (var fault in survey.Faults)
                Console.WriteLine($"  {fault}");
        }
        return 0;
    }
}
