/*
 * Checks the tuning values: reads them as the game does, reports what the reading rejected or left
 * untouched, then walks each IntArray and tests its numbers according to the array's key. Run
 * holds the whole path, and its local functions share the data, the table names and the error
 * list. The functions return the mistakes as text; Run adds the path and the line of the section
 * they belong to.
 */
using Hubbub.Engine.Assets;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>Looks whether the modes that the tuning values list can be shown and played, and whether their items and maps exist.</summary>
internal static class GameDataCheck
{
    public static void Run(TableNames names, string path, ContentErrors errors)
    {
        var root = GameData.ReadRoot(Host.Current.Content.ReadBytes(path)!);
        var data = GameData.Read(root, (line, mistake) => errors.Add(path, line, mistake));
        // Has to follow GameData.Read, because elements count as understood only through having
        // been read.
        foreach (var (line, mistake) in RowCheck.NotUnderstood(root))
            errors.Add(path, line, mistake);
        foreach (var section in root.GetChildren("IntArray"))
        {
            var key = section.GetAttributeText("Key") ?? "";
            if (section.text != "")
                errors.Add(path, section.Line, $"{key}: each number needs an element Int");
            // An array that cannot be had from the data has no numbers to look at.
            if (data.GetIntArray(key) is not { } numbers)
                continue;
            foreach (var number in numbers)
            foreach (var mistake in Mistakes(key, number))
                errors.Add(path, section.Line, $"{key}: {mistake}");
        }

        // The key decides what its numbers are: those of "Mode_3_Maps" are map ids, those of a key
        // ending in "Modes" are modes. Other keys get no check.
        IEnumerable<string> Mistakes(string key, int number) =>
            key is "Gacha_Id" or "Advertisement_Reward_Id" or "TraitEXPIDs" ? Missing("Items", number)
            : key.EndsWith("_Maps", StringComparison.Ordinal) ? MissingOfMap(number)
            : key.EndsWith("Modes", StringComparison.Ordinal) ? MissingOfMode(number)
            : [];

        IEnumerable<string> Missing(string table, int id) => names.Has(table, $"{id}") ? [] : [$"{table} has no '{id}'"];

        // The server has no models: a plan tells it where one can walk.
        IEnumerable<string> MissingOfMap(int id)
        {
            // The part before the first dash names the ground, so a fileName "forest-2" looks for
            // "Maps/forest.walk" or "Maps/forest.txt".
            var ground = $"Maps/{ResourceMap.Get(id)?.fileName.Split('-')[0]}";
            var isThere = Host.Current.Content.Exists($"{ground}.walk") || Host.Current.Content.Exists($"{ground}.txt");
            return names.Has("Maps", $"{id}") && !isThere
                ? [$"map {id} has neither a plan '{ground}.walk' nor blocks"]
                : Missing("Maps", id);
        }

        IEnumerable<string> MissingOfMode(int mode)
        {
            // The pattern needs at least one element, so a missing array and an empty one both
            // count as no map.
            if (data.GetIntArray($"Mode_{mode}_Maps") is not [_, ..])
                yield return $"mode {mode} has no map";
            if (!Localizer.Get().Contains($"Mode_{mode}"))
                yield return $"mode {mode} has no name";
            if (Utility.LoadResource<Sprite>($"Units/Modes/mode_{mode}.png") == null)
                yield return $"mode {mode} has no picture";
        }
    }
}
