using System.Xml;

namespace Hubbub.Game.Data;

/// <summary>Reads a table: an element for each row, below a root with the table's own name.</summary>
internal static class TableFile
{
    public const string Folder = "Tables/";

    public static string PathOf(string name) => $"{Folder}{name}.xml";

    /// <summary>The downloaded file, or else the one that came with the game.</summary>
    public static byte[]? Load(string name) => Utility.LoadResource<byte[]>(PathOf(name));

    /// <summary>The rows by their ids, in the order of the file. Of two with one id the later one takes the place of the first.</summary>
    /// <exception cref="InvalidDataException">The file is missing or no XML, or a row cannot be read.</exception>
    public static OrderedDictionary<int, T> Read<T>(string name, Func<SmartXmlNode, T> read, string? root = null)
    {
        var rows = new OrderedDictionary<int, T>();
        ForEachRow(name, root ?? name, Load(name), node => rows[IDOf(node)] = read(node));
        return rows;
    }

    /// <inheritdoc cref="Read" path="/exception"/>
    public static void ForEachRow(string name, string root, byte[]? file, Action<SmartXmlNode> take)
    {
        var line = 0;
        try
        {
            foreach (var node in Rows(root, file ?? throw new InvalidDataException($"The content has no {name}.xml.")))
            {
                line = node.Line;
                take(node);
            }
        }
        catch (Exception exception) when (exception is XmlException || DataNumbers.IsBadText(exception))
        {
            throw new InvalidDataException(
                $"{name}.xml({(exception as XmlException)?.LineNumber ?? line}): {exception.Message}",
                exception
            );
        }
    }

    /// <summary>The rows as they are written; none below another root.</summary>
    /// <exception cref="XmlException">The file is no XML from there on.</exception>
    public static IEnumerable<SmartXmlNode> Rows(string root, byte[] file)
    {
        using var reader = DataXml.Open(file);
        reader.ReadToFollowing(root);
        while (reader.Read())
            if (reader.NodeType == XmlNodeType.Element)
                yield return new SmartXmlNode(reader);
    }

    public static int IDOf(SmartXmlNode row) => DataNumbers.Int(row.id ?? throw new FormatException("this row has no ID"));
}
