namespace Hubbub.Monkey;

/// <summary>The command that looks for places on the maps where scenery hides a match.</summary>
internal static class Sights
{
    private const int Places = 40,
        Headings = 4,
        Shown = 5;

    private static readonly float[] Pitches = [5, 18, 35, 55];

    public static int Run(string[] chosen)
    {
        foreach (var map in chosen.Length > 0 ? chosen : [.. PlayedMaps.All, .. PlayedMaps.Built])
        {
            using var survey = new SightSurvey(map);
            var sights = survey
                .Choose(Places)
                .SelectMany(
                    (place, i) =>
                        Enumerable.Range(0, Headings).Select(turn => survey.Look(place, turn * 90 + i * 45 % 90, Pitches[(i + turn) % 4]))
                )
                .ToList();
            Console.WriteLine($"{map}:\n  {string.Join("\n  ", sights.OrderBy(static sight => sight.Seen - sight.Covered).Take(Shown))}");
        }
        return 0;
    }
}
