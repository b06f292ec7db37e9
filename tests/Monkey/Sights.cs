using System.Collections.Concurrent;
using System.Numerics;

namespace Hubbub.Monkey;

/// <summary>The command that looks for places on the maps where scenery hides a match.</summary>
internal static class Sights
{
    private const int Places = 50,
        PlacesOfChosen = 250,
        PlacesInCompany = 6,
        Headings = 8,
        Shown = 4,
        Threads = 4;

    /// <summary>Degrees down: level, as matches begin, as seekers look, and steep.</summary>
    private static readonly float[] Pitches = [4, 18, 35, 55];

    /// <summary>Of the way from the player to the camera, where somebody stands.</summary>
    private static readonly float[] Parts = [0.1f, 0.2f, 0.4f, 0.6f, 0.8f, 1, 1.2f];

    /// <summary>Blocks to the player's right and ahead of him, where somebody else stands.</summary>
    private static readonly Vector2[] Beside =
    [
        new(-1, 0),
        new(1, 0),
        new(1.5f, -1.5f),
        new(-2, -3),
        new(0.8f, 1.5f),
        new(0, 2),
        new(-3, 1),
    ];

    /// <summary>Never the same way twice.</summary>
    private const float Turn = 137.5f;

    /// <summary>Of the player or the picture.</summary>
    private const float LeastDifference = 0.1f;

    public static int Run(string[] chosen)
    {
        Parallel.ForEach(
            Partitioner.Create(
                chosen.Length > 0 ? chosen : [.. PlayedMaps.All, .. PlayedMaps.Built],
                EnumerablePartitionerOptions.NoBuffering
            ),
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
        foreach (var place in survey.Choose(places).Concat(survey.FindLowLedges()).ToList())
            for (var heading = 0; heading < Headings; heading++)
                foreach (var pitch in Pitches)
                    found.AddRange(survey.Look(place, heading * 360f / Headings, pitch));
        foreach (var (place, heading) in survey.FindShade().Concat(survey.FindCorners()).ToList())
        foreach (var pitch in Pitches)
            found.AddRange(survey.Look(place, heading, pitch));
        foreach (var place in survey.Choose(PlacesInCompany).ToList())
        foreach (var part in Parts)
        foreach (var isFoe in (bool[])[false, true])
            found.AddRange(survey.LookPast(place, 0, Pitches[1], part, isFoe));
        var views = 0;
        foreach (var place in survey.Choose(places).ToList())
        foreach (var detour in SightSurvey.Detours)
            found.AddRange(survey.LookAgain(place, ++views * Turn % 360, Pitches[views % (Pitches.Length - 1)], detour).Where(IsSeen));
        foreach (var place in survey.Choose(PlacesInCompany).ToList())
        foreach (var offset in Beside)
        foreach (var isFoe in (bool[])[false, true])
            if (survey.LookBeside(place, ++views * Turn % 360, Pitches[1], offset, isFoe) is { } sight)
                found.Add(sight);
        var worst = found
            .Where(static sight => sight.Share > 0)
            .GroupBy(static sight => sight.Fault)
            .OrderBy(static group => group.Key)
            .SelectMany(FindWorst);
        return $"{map}, SlowPlay {survey.Mode} {map}:\n{string.Join('\n', worst)}\n";
    }

    private static bool IsSeen(SightSurvey.Sight sight) => sight.Share > LeastDifference;

    /// <summary>The worst view of each thing.</summary>
    private static IEnumerable<string> FindWorst(IEnumerable<SightSurvey.Sight> sights) =>
        sights
            .GroupBy(static sight => sight.Thing)
            .Select(static same => (Worst: same.MaxBy(static sight => sight.Share)!, Count: same.Count()))
            .OrderByDescending(static same => same.Worst.Share)
            .Take(Shown)
            .Select(static same => $"  {same.Worst} ({same.Count} views)");
}
