/*
 * Presses things in matches or, if a word names a popup or a scene, on those screens through
 * TryScreens instead. For matches the words are split into modes, places and presses, and each
 * place is tried with each press. Both ways print how to repeat a fault and return 1 if there was
 * one.
 */
using System.Globalization;

namespace Hubbub.Monkey;

/// <summary>The command that presses everything in matches.</summary>
internal static class Presses
{
    /// <param name="words">Modes, moments in them, and names of what is pressed; none for all.</param>
    public static int TryAll(string[] words)
    {
        Action<string>? tell = words.Contains("--trace") ? Console.WriteLine : null;
        // Taken out first, or it would count as the name of a press.
        words = [.. words.Where(static word => word != "--trace")];
        // Shared by all modes and places, so that a fault found in many of them is printed and
        // counted once.
        var known = new Dictionary<string, int>();
        if (
            words.Any(static word =>
                word.StartsWith("Popup", StringComparison.Ordinal) || word == "popups" || Screens.Scenes.Contains(word)
            )
        )
            return TryScreens(words, tell);
        var modes = Array.FindAll(words, static word => int.TryParse(word, out _));
        foreach (
            var mode in modes.Length > 0 ? modes.Select(static word => int.Parse(word, CultureInfo.InvariantCulture)) : PreparedServer.Modes
        )
        {
            var places = PressPlace.ListAll(mode);
            tell?.Invoke($"{mode}: {string.Join(", ", places.Select(static place => place.Name))}");
            // A place answers to its full name or to the first word of it.
            var chosen = places.FindAll(place => words.Contains(place.Name) || words.Contains(place.Name.Split(' ')[0]));
            // What is neither a mode, a chosen place nor a kind of place must be something to
            // press.
            var presses = words.Except(modes).Except(chosen.Select(static place => place.Name)).Except(PressPlace.Kinds);
            // A named kind limits the places even if this mode has none of it. Without presses,
            // DefaultIfEmpty gives a single null, so each place is still tried once. For example,
            // "2 Jump", where Jump names no place or kind, tries Jump in all places of mode 2.
            foreach (var place in words.Any(word => PressPlace.Kinds.Contains(word)) || chosen.Count > 0 ? chosen : places)
            foreach (var press in presses.DefaultIfEmpty())
                Try(place, press);
        }
        Console.WriteLine($"{known.Count} faults");
        return known.Count > 0 ? 1 : 0;

        void Try(PressPlace place, string? press)
        {
            tell?.Invoke($"--- {place}");
            try
            {
                foreach (var fault in PressSurvey.FindFaults(place, press, tell))
                {
                    var text = $"{fault.Press}: {fault.Fault}";
                    // The text leaves out the place, so the same fault elsewhere only raises the
                    // count.
                    known[text] = known.GetValueOrDefault(text) + 1;
                    if (known[text] == 1)
                        Console.WriteLine($"{text}\n  repeated by: presses {fault.Screen} \"{fault.Press}\"");
                }
            }
            catch (Exception exception)
            {
                Console.WriteLine($"{place}: {exception}");
            }
        }
    }

    /// <summary>
    /// Unlike in matches, a fault is counted each time it is found.
    /// </summary>
    private static int TryScreens(string[] words, Action<string>? tell)
    {
        var faults = 0;
        // With several words the last is the press, as in "popups" and then a name; a single word
        // leaves it null.
        var press = words.Length > 1 ? words[^1] : null;
        foreach (var site in RequestSite.All.Where(each => words.Contains("popups") || words.Contains(each.Popup ?? each.Scene)))
        {
            tell?.Invoke($"--- {site.Popup ?? site.Scene}");
            try
            {
                foreach (var fault in ScreenPresses.FindFaults(site, press, tell))
                {
                    faults++;
                    Console.WriteLine($"{fault.Press}: {fault.Fault}\n  repeated by: presses {fault.Screen} \"{fault.Press}\"");
                }
            }
            catch (Exception exception)
            {
                Console.WriteLine($"{site.Popup}: {exception}");
            }
        }
        Console.WriteLine($"{faults} faults");
        return faults > 0 ? 1 : 0;
    }
}
