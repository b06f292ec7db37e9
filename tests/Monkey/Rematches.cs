/*
 * Prints each difference that RematchSurvey finds on every map of the given modes, or of all its
 * modes if none is given, and returns 1 if there was any.
 */
using System.Globalization;

namespace Hubbub.Monkey;

/// <summary>The command that compares the second match in a room with the first.</summary>
internal static class Rematches
{
    public static int CompareAll(string[] modes)
    {
        var differing = 0;
        foreach (
            var mode in modes.Length > 0 ? modes.Select(static word => int.Parse(word, CultureInfo.InvariantCulture)) : RematchSurvey.Modes
        )
        foreach (var map in Enumerable.Range(0, PreparedServer.MapsOf(mode).Count))
        foreach (var change in RematchSurvey.FindLeftovers(mode, map))
        {
            // Maps are counted from 0 inside and from 1 in print.
            Console.WriteLine($"match {mode}, map {map + 1}: {change}");
            differing++;
        }
        Console.WriteLine($"{differing} things differ");
        return differing > 0 ? 1 : 0;
    }
}
