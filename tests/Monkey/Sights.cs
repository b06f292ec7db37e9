using System.Collections.Concurrent;

namespace Hubbub.Monkey;

/// <summary>The command that looks for places on the maps where scenery hides a match.</summary>
internal static class Sights
{
    private const int Places = 50,
        PlacesOfChosen = 250,
        Headings = 8,
        Shown = 4,
        Threads = 4;

    /// <summary>Degrees down: level, as matches begin, and steep.</summary>
    private static readonly float[] Pitches = [4, 18, 55];

    public static int Run(string[] chosen)
    {
        Parallel.ForEach(
            Partitioner.Create(chosen.Length > 0 ? chosen : PlayedMaps.All, EnumerablePartitionerOptions.NoBuffering),
            new ParallelOptions { MaxDegreeOfParallelism = Threads },
            map => Console.WriteLine(Survey(map, chosen.Length > 0 ? PlacesOfChosen : Places))
        );
        return 0;
    }

    private static string Survey(string map, int places)
    {
        using var survey = new SightSurvey(map);
        if (survey.IsFromAbove)
            return $"{map} is seen from above.\n";
        var found = new List<SightSurvey.Sight>();
        foreach (var place in survey.Choose(places).ToList())
            for (var heading = 0; heading < Headings; heading++)
                foreach (var pitch in Pitches)
                    found.AddRange(survey.Look(place, heading * 360f / Headings, pitch));
        var worst = found.GroupBy(static sight => sight.Fault).OrderBy(static group => group.Key).SelectMany(FindWorst);
        return $"{map}, SlowPlay {survey.Mode} {map}:\n{string.Join('\n', worst)}\n";
    }

    /// <summary>The worst view of each thing.</summary>
    private static IEnumerable<string> FindWorst(IEnumerable<SightSurvey.Sight> sights) =>
        sights
            .GroupBy(static sight => sight.Thing)
            .Select(static same => (Worst: same.MaxBy(static sight => sight.Share)!, Count: same.Count()))
            .OrderByDescending(static same => same.Worst.Share)
            .Take(Shown)
            .Select(static same => $"  {same.Worst} ({same.Count} views)");
}
