/*
 * Walks the XML once and fills the caller's dictionary: a String's inner text goes under its Key,
 * and each other attribute under Key_Name, so Key "A" with Desc "x" gives A_Desc = x.
 */
using System.Text;
using System.Xml;

namespace Hubbub.Game.Data;

/// <summary>Takes the texts out of an XML file. A key that is there already keeps its text.</summary>
internal static class StringFile
{
    private const string Element = "String",
        Key = "Key";

    public static void Read(string xml, Dictionary<string, string> texts)
    {
        using var reader = DataXml.Open(xml);
        while (reader.Read())
        {
            if (reader.NodeType != XmlNodeType.Element || reader.Name != Element)
                continue;
            var key = reader.GetAttribute(Key) ?? throw DataXml.Error(reader, "this String has no Key");
            while (reader.MoveToNextAttribute())
                if (reader.Name != Key)
                    texts.TryAdd($"{key}_{reader.Name}", Clean(reader.Value));
            // The loop has left the reader on an attribute; it must be back on the element before
            // the inner text is read.
            reader.MoveToElement();
            if (Clean(DataXml.ReadInnerText(reader)) is { Length: > 0 } text)
                texts.TryAdd(key, text);
        }
    }

    private static string Clean(string text) => text.Replace("\\n", "\n").Trim();
}
