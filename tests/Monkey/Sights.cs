/*
 * Measures how much of the player can be seen on the chosen maps, or on the played and built ones
 * if none are chosen. A new SightSurvey for each map picks the places, and the first pass looks
 * round from them. Only when WaitForOthers succeeds does a second pass put a friend, then a foe,
 * in the way or to the side. The numbers are only printed; the result is 0 whatever they are.
 */
using System.Numerics;

namespace Hubbub.Monkey;

/// <summary>The command that looks for places on the maps where scenery or people hide a match.</summary>
internal static class Sights
{
    private const int Places = 40,
        PlacesInCompany = 4,
        Headings = 4,
        Shown = 5;

    private static readonly float[] Pitches = [5, 18, 35, 55];

    /// <summary>Of the way from the player to the camera, where somebody stands.</summary>
    private static readonly float[] Parts = [0.1f, 0.4f, 0.8f, 1.2f];

    /// <summary>Blocks to the player's right and ahead of him, where somebody else stands.</summary>
    private static readonly Vector2[] Beside = [new(-1, 0), new(1.5f, -1.5f), new(-2, -3), new(0.8f, 1.5f), new(0, 2)];

    public static int Run(string[] chosen)
    {
        foreach (var map in chosen.Length > 0 ? chosen : [.. PlayedMaps.All, .. PlayedMaps.Built])
        {
            using var survey = new SightSurvey(map);
            var places = survey.Choose(Places).ToList();
            // Each place gets four headings, each with another pitch, and every second place is
            // turned by 45 degrees. Place 1 at turn 2 looks at 180 + 45 = 225 with Pitches[3],
            // which is 55. The list keeps the uses below from looking again.
            var sights = places
                .SelectMany(
                    (place, i) =>
                        Enumerable.Range(0, Headings).Select(turn => survey.Look(place, turn * 90 + i * 45 % 90, Pitches[(i + turn) % 4]))
                )
                .ToList();
            Console.WriteLine(
                $"{map}: {sights.Average(static sight => sight.Seen):P1} of the player seen, {sights.Average(static sight => sight.Covered):P1} covered\n  {FindWorst(sights)}"
            );
            if (!survey.WaitForOthers())
                continue;
            foreach (var isFoe in (bool[])[false, true])
            {
                var company = places.Take(PlacesInCompany).ToList();
                Console.WriteLine(
                    $"  {FindWorst(company.SelectMany(place => Parts.Select(part => survey.LookPast(place, 0, Pitches[1], part, isFoe))))}"
                );
                foreach (var place in company)
                foreach (var offset in Beside)
                    if (survey.LookBeside(place, 0, Pitches[1], offset, isFoe) is > 0 and var faint)
                        Console.WriteLine(
                            $"  {faint:P0} of {(isFoe ? "a foe" : "a friend")} is missing, {offset} beside {place}, who covers nothing"
                        );
            }
        }
        return 0;
    }

    /// <summary>
    /// Sorts by what is seen less what is covered: 0.9 seen with 0.3 covered makes 0.6 and comes
    /// before 0.7 with nothing covered.
    /// </summary>
    private static string FindWorst(IEnumerable<SightSurvey.Sight> sights) =>
        string.Join("\n  ", sights.OrderBy(static sight => sight.Seen - sight.Covered).Take(Shown));
}
