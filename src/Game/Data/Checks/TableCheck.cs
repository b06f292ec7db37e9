using System.Collections;
using System.Xml;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>Reads a table as the game does, and looks whether all that its rows name is there: other rows, sounds, models, pictures, texts.</summary>
internal sealed class TableCheck : IRowInspector
{
    private readonly TableNames _names = new();
    private readonly string _path;
    private readonly ContentErrors _errors;

    private TableCheck(string path, ContentErrors errors) => (_path, _errors) = (path, errors);

    public static void Run(string path, ContentErrors errors)
    {
        try
        {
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

    private void Run(string table)
    {
        switch (table)
        {
            case "Units":
                Read<ResourceUnit>(table, (row, line) =>
                {
                    if (row.ContainsTag(Tag.MONSTER))
                        NeedsName(row, line);
                });
                break;
            case "Items":
                Read<ResourceItem>(table, (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Tiles":
                Read<ResourceTile>(table, (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Buffs":
                Read<ResourceBuff>(table, (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Skills":
                Read<ResourceSkill>(table, (row, line) => Shown(row, true, row.sprite, line));
                break;
            case "Achievements":
                Read<ResourceAchievement>(table, (row, line) => Shown(row, row.visible, row.sprite, line));
                break;
            case "Maps":
                Read<ResourceMap>(table, CheckMap);
                break;
            case "MapObjects":
                Read<ResourceMapObject>(table);
                break;
            case "PVEPlayerData":
                Read<ResourcePVEPlayerData>(table);
                break;
            case "Sounds":
                Read<ResourceSound>(table);
                break;
            case "GameData":
                GameDataCheck.Run(_names, _path, _errors);
                break;
            default:
                Note(1, "nobody reads this table");
                break;
        }
    }

    private void Read<T>(string table, Action<T, int>? look = null)
        where T : ResourceBase, new()
    {
        var reader = new RowReader(_path, _errors) { Inspector = this };
        var ids = new HashSet<int>();
        foreach (var node in TableFile.ReadNodes(_path, table, Host.Current.Content.ReadText(_path)!, _errors))
        {
            var row = reader.Read<T>(node);
            if (!ids.Add(row.id))
                Note(node.Line, $"{row.id} is there twice");
            look?.Invoke(row, node.Line);
        }
    }

    void IRowInspector.Look(RowProperty property, object? value, int line)
    {
        if (value is IAssetReference { Name: { } name } reference && reference.Get() == null)
            Note(line, $"{property.Name}: there is no '{name}'");
        if (property.Table is not { } table)
            return;
        foreach (var named in value is IEnumerable list and not string ? list.Cast<object?>() : [value])
            if (!_names.Has(table, $"{named}"))
                Note(line, $"{property.Name}: {table} has no '{named}'");
    }

    private void Shown(ResourceBase row, bool isVisible, LazyLoad<Sprite> picture, int line)
    {
        if (!isVisible)
            return;
        NeedsName(row, line);
        if (picture.Get() == null)
            Note(line, $"{row.id} has no picture");
    }

    private void NeedsName(ResourceBase row, int line)
    {
        var key = $"{row.GetCategory()}_{row.id}_Name";
        if (row.name == "")
            Note(line, $"{row.id} has no name");
        else if (!Localizer.Get().Contains(key) && !Localizer.Get().Contains(key + "_Korean"))
            Note(line, $"'{row.name}' is not translated as {key}");
    }

    private void CheckMap(ResourceMap map, int line)
    {
        NeedsName(map, line);
        var (content, file) = (Host.Current.Content, "Maps/" + map.fileName);
        if (!content.Exists(file + ".txt") && !content.Exists(file + ".xml"))
            Note(line, $"there is no map '{map.fileName}'");
        if (map.theme == null)
            Note(line, $"there is no picture of the theme '{map.themeName}'");
    }

    private void Note(int line, string text) => _errors.Add(_path, line, text);
}
