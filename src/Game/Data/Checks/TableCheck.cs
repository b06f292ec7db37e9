/*
 * Checks one table file per call of the static Run, which makes sure the game's tables are loaded
 * and then creates an instance for the path. The file's name selects the row type to build and the
 * extra look each row gets. Read does the work common to all tables of rows: build the row, test
 * its values, report unused XML, find repeated ids, then call the extra look. Mistakes go through
 * Note into the shared error list, so one bad row does not stop the rest.
 */
using System.Xml;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>
/// Reads a table as the game does, and looks whether all that its rows name is there: other rows, sounds, models, pictures, texts.
/// </summary>
internal sealed class TableCheck
{
    /// <summary>
    /// Kept for the whole run, since it remembers the ids of each table after the first question
    /// about it.
    /// </summary>
    private readonly TableNames _names = new();
    private readonly string _path;
    private readonly ContentErrors _errors;

    private TableCheck(string path, ContentErrors errors) => (_path, _errors) = (path, errors);

    public static void Run(string path, ContentErrors errors)
    {
        try
        {
            LoadTables();
            new TableCheck(path, errors).Run(Path.GetFileNameWithoutExtension(path));
        }
        catch (XmlException exception)
        {
            errors.Add(path, exception.LineNumber, exception.Message);
        }
        catch (InvalidDataException exception)
        {
            errors.Add(path, 1, exception.Message);
        }
    }

    /// <summary>The picture of a tile is drawn from its row.</summary>
    private static void LoadTables()
    {
        try
        {
            // Reloads only when needed, so checking several tables in a row does not load them
            // again each time.
            if (!ResourceManager.Get().loaded)
                ResourceManager.Get().Reload();
        }
        catch (InvalidDataException exception)
        {
            Log.Warning(exception.Message); // that table's own check lists it
        }
    }

    private void Run(string table)
    {
        // The name comes without folder and extension: "Items.xml" arrives as "Items".
        switch (table)
        {
            case "Units":
                Read(
                    table,
                    e => new ResourceUnit(e),
                    (row, line) =>
                    {
                        // Units without this tag may go without a name or a translation.
                        if (row.ContainsTag(Tag.MONSTER))
                            NeedsName(row, line);
                    }
                );
                break;
            case "Items":
                Read(table, e => new ResourceItem(e), (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Tiles":
                Read(table, e => new ResourceTile(e), (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Buffs":
                Read(table, e => new ResourceBuff(e), (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Skills":
                // Skills are held to the rules for visible rows without exception.
                Read(table, e => new ResourceSkill(e), (row, line) => Shown(row, true, row.sprite, line));
                break;
            case "Achievements":
                Read(table, e => new ResourceAchievement(e), (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Maps":
                Read(table, e => new ResourceMap(e), CheckMap);
                break;
            case "MapObjects":
                Read(table, e => new ResourceMapObject(e));
                break;
            case "PVEPlayerData":
                Read(table, e => new ResourcePVEPlayerData(e));
                break;
            case "Sounds":
                Read(table, e => new ResourceSound(e));
                break;
            case "GameData":
                // This table is not made of rows with ids, so it bypasses Read and has a check of
                // its own.
                GameDataCheck.Run(_names, _path, _errors);
                break;
            default:
                Note(1, "nobody reads this table");
                break;
        }
    }

    private void Read<T>(string table, Func<TXMLElement, T> read, Action<T, int>? look = null)
        where T : ResourceBase
    {
        var ids = new HashSet<int>();
        foreach (var node in TableFile.Rows(table, Host.Current.Content.ReadBytes(_path)!))
        {
            // A row that could not be built has been noted by TryRead; the others are still
            // checked.
            if (TryRead(node, read) is not { } row)
                continue;
            foreach (var mistake in RowCheck.BadValues(row, _names))
                Note(node.Line, mistake);
            // Only meaningful after the row was built from this same node, since building it is
            // what marks the parts that were used.
            foreach (var (line, mistake) in RowCheck.NotUnderstood(node))
                Note(line, mistake);
            // Add returns false for an id seen before: with ids 4, 7, 4 the mistake lands on the
            // line of the third row.
            if (!ids.Add(row.id))
                Note(node.Line, $"{row.id} is there twice");
            look?.Invoke(row, node.Line);
        }
    }

    private T? TryRead<T>(SmartXmlNode node, Func<TXMLElement, T> read)
        where T : ResourceBase
    {
        try
        {
            // Its result is not needed; if it throws over a bad id, that is noted just like bad
            // text met while building the row.
            TableFile.IDOf(node);
            return read(node);
        }
        catch (Exception exception) when (DataNumbers.IsBadText(exception))
        {
            Note(node.Line, exception.Message);
            return null;
        }
    }

    private void Shown(ResourceBase row, bool isVisible, LazyLoad<Sprite> picture, int line)
    {
        // What players never see needs neither name nor picture.
        if (!isVisible)
            return;
        NeedsName(row, line);
        if (picture.Get() == null)
            Note(line, $"{row.id} has no picture");
    }

    private void NeedsName(ResourceBase row, int line)
    {
        // For id 12 this gives the category, then "_12_Name". Finding only the "_Korean" form is
        // enough, as the plain text may stand in the table alone; TextCheck looks after the
        // remaining languages.
        var key = $"{row.GetCategory()}_{row.id}_Name";
        if (row.name == "")
            Note(line, $"{row.id} has no name");
        else if (!Localizer.Get().Contains(key) && !Localizer.Get().Contains(key + "_Korean"))
            Note(line, $"'{row.name}' is not translated as {key}");
    }

    private void CheckMap(ResourceMap map, int line)
    {
        NeedsName(map, line);
        // The ground drops what follows the first dash, while the scene keeps the full name:
        // "forest-2" means "Maps/forest.txt" or "Scenes/forest-2.xml", and either one will do.
        var (content, ground) = (Host.Current.Content, "Maps/" + map.fileName.Split('-')[0]);
        if (!content.Exists(ground + ".txt") && !content.Exists($"Scenes/{map.fileName}.xml"))
            Note(line, $"there is neither a scene '{map.fileName}' nor a map of blocks '{ground}.txt'");
        if (map.theme == null)
            Note(line, $"there is no picture of the theme '{map.themeName}'");
    }

    private void Note(int line, string text) => _errors.Add(_path, line, text);
}
