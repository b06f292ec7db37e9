/*
 * Picks a command by the first word, hands it the remaining words and returns its result as the
 * exit code. Numbers are parsed with the invariant culture, and a word that is no number where one
 * is needed throws.
 */
using System.Globalization;
using Hubbub.Monkey;

// The patterns are tried from the top, and the number of words counts as well as the first one.
switch (args)
{
    // Stands before the commands, or "lots --help" would try to parse "--help" as a count.
    case [.., "--help"]:
        return RandomPlay.Run([]);
    case ["screens", .. var popups]:
        return FreshScreens.CompareAll(popups);
    case ["losses", .. var choices]:
        return LostConnections.CompareAll(choices);
    case ["rematches", .. var modes]:
        return Rematches.CompareAll(modes);
    case ["requests", .. var popups]:
        return Requests.TryAll(popups);
    case ["claims", .. var places]:
        return Claims.ListAll(places);
    case ["presses", .. var words]:
        return Presses.TryAll(words);
    case ["keys", .. var words]:
        return KeyWalks.TryAll(words);
    case ["words", .. var choices]:
        return Words.ReadAll(choices);
    // Needs exactly these two numbers; with more or fewer words it falls through to the default.
    case ["siege", var seed, var messages]:
        return Siege.Run(int.Parse(seed, CultureInfo.InvariantCulture), int.Parse(messages, CultureInfo.InvariantCulture));
    case ["balance", var matches, .. var modes]:
        return Balance.Run(int.Parse(matches, CultureInfo.InvariantCulture), modes);
    case ["company", var matches, .. var modes]:
        return Company.Run(int.Parse(matches, CultureInfo.InvariantCulture), modes);
    case ["results", var matches, .. var modes]:
        return Results.Run(int.Parse(matches, CultureInfo.InvariantCulture), modes);
    case ["endings", var matches, .. var modes]:
        return Endings.Run(int.Parse(matches, CultureInfo.InvariantCulture), modes);
    // The seed and the folder are optional, but a folder can only follow a seed.
    case ["lots", var count]:
        return Lots.Run(int.Parse(count, CultureInfo.InvariantCulture));
    case ["lots", var count, var first]:
        return Lots.Run(int.Parse(count, CultureInfo.InvariantCulture), int.Parse(first, CultureInfo.InvariantCulture));
    case ["lots", var count, var first, var folder]:
        return Lots.Run(int.Parse(count, CultureInfo.InvariantCulture), int.Parse(first, CultureInfo.InvariantCulture), folder);
    case ["outfits", var folder, .. var figures]:
        return Outfits.Run(folder, figures);
    case ["refuges", .. var modes]:
        return Refuges.Run(modes);
    case ["sights", .. var maps]:
        return Sights.Run(maps);
    // Gets all the words, the first included, since it was no command.
    default:
        return RandomPlay.Run(args);
}
