/*
 * Prints, for each map of the chosen modes, which of its footholds RefugeSurvey finds safe. It
 * returns 0 whatever it finds, so the answer is in the text and not in the exit code.
 */
namespace Hubbub.Monkey;

/// <summary>The command that looks for places where nobody can be caught.</summary>
internal static class Refuges
{
    private static readonly string[] UsualModes =
    [
        "infection",
        "escape",
        "night",
        "light",
        "hide",
        "playground",
        "temple",
        "kitchen",
        "story",
        "story2",
        "story3",
    ];

    public static int Run(string[] chosen)
    {
        // Here i is the position in the list, which FindSafe takes, while map is the entry itself,
        // which names the room.
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        foreach (var (i, map) in PreparedServer.MapsOf(mode).Index())
        {
            var places = Foothold.FindAll(new RoomChoice(mode, $"{map}"));
            var safe = RefugeSurvey.FindSafe(mode, i, places);
            Console.WriteLine($"{name}, map {map}: {safe.Length} of {places.Length} places are safe");
            foreach (var place in safe)
                Console.WriteLine($"  {place}");
        }
        return 0;
    }
}
