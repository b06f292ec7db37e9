using System.Xml;
using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>Reads a table: an element for each row, below a root with the table's own name.</summary>
internal static class TableFile
{
    public const string Folder = "Tables/";

    public static string PathOf(string name) => $"{Folder}{name}.xml";

    /// <exception cref="InvalidDataException">The file is missing or no XML.</exception>
    public static IReadOnlyDictionary<int, T> Read<T>(string name, ContentErrors errors)
        where T : ResourceBase, new()
    {
        var path = PathOf(name);
        var text = Host.Current.Content.ReadText(path) ?? throw new InvalidDataException($"The content has no {path}.");
        try
        {
            return ReadRows<T>(path, name, text, errors);
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException($"{path}: {exception.Message}", exception);
        }
    }

    /// <summary>The game can do without this one.</summary>
    public static IReadOnlyDictionary<int, T> ReadOptional<T>(string name, ContentErrors errors)
        where T : ResourceBase, new()
    {
        try
        {
            return Read<T>(name, errors);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning(exception.Message);
            return new Dictionary<int, T>();
        }
    }

    /// <summary>The rows as they are written.</summary>
    /// <exception cref="XmlException">The file is no XML from there on.</exception>
    public static IEnumerable<SmartXmlNode> ReadNodes(string path, string root, string text, ContentErrors errors)
    {
        using var reader = DataXml.Open(text);
        if (!reader.ReadToFollowing(root))
            errors.Add(path, 1, $"the table should stand in an element {root}");
        while (reader.Read())
        {
            if (reader.NodeType != XmlNodeType.Element)
                continue;
            var node = SmartXmlNode.Read(reader);
            if (node.GetAttributeText("ID") != null)
                yield return node;
            else
                errors.Add(path, node.Line, "this row has no ID");
        }
    }

    private static OrderedDictionary<int, T> ReadRows<T>(string path, string root, string text, ContentErrors errors)
        where T : ResourceBase, new()
    {
        var rows = new OrderedDictionary<int, T>();
        var reader = new RowReader(path, errors);
        foreach (var node in ReadNodes(path, root, text, errors))
            if (reader.Read<T>(node) is var row)
                rows[row.id] = row; // of two rows with one id the later one counts
        return rows;
    }
}
