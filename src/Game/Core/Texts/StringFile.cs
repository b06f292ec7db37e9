using System.Xml;

namespace Hubbub.Game.Core;

/// <summary>Takes the texts out of an XML file: every element String, however deep it stands.</summary>
internal static class StringFile
{
    private const string Element = "String",
        Key = "Key";

    /// <exception cref="XmlException">The file is no XML from there on, or a text has no key.</exception>
    public static IEnumerable<(string Key, string Text)> Read(string xml)
    {
        using var reader = DataXml.Open(xml);
        while (reader.Read())
        {
            if (reader.NodeType != XmlNodeType.Element || reader.Name != Element)
                continue;
            var key = reader.GetAttribute(Key) ?? throw DataXml.Error(reader, "this String has no Key");
            yield return (key, DataXml.ReadInnerText(reader).Replace("\\n", "\n").Trim());
        }
    }
}
