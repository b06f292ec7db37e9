/*
 * Counts the riddles that ResultSurvey finds for each chosen mode and habit, prints some of them,
 * and returns 1 if there are any.
 */
namespace Hubbub.Monkey;

/// <summary>The command that finds results which explain nothing.</summary>
internal static class Results
{
    private const int MaxExamples = 3;

    private static readonly string[] UsualModes = ["infection", "light", "night", "escape", "hide", "temple", "playground", "footsteps"];

    public static int Run(int matches, string[] chosen)
    {
        var count = 0;
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        foreach (var habit in BalanceSurvey.Habits)
        {
            var riddles = ResultSurvey.FindRiddles(mode, habit, Enumerable.Range(1, matches)).ToArray();
            Console.WriteLine($"{name}, {habit}: {riddles.Length}");
            // The first three, and every one about a column; Union prints one that is both only
            // once.
            foreach (var riddle in riddles.Take(MaxExamples).Union(riddles.Where(static riddle => riddle.StartsWith("Column"))))
                Console.WriteLine($"  {riddle}");
            count += riddles.Length;
        }
        return count == 0 ? 0 : 1;
    }
}
