using System.Text;
using System.Xml;

namespace Hubbub.Game.Core;

/// <summary>Opens XML that may have come over the network: it can name no other files and unfold into nothing.</summary>
internal static class DataXml
{
    private static readonly XmlReaderSettings Settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
    };

    public static XmlReader Open(string xml) => XmlReader.Create(new StringReader(xml), Settings);

    public static XmlReader Open(byte[] xml) => XmlReader.Create(new MemoryStream(xml), Settings);

    public static XmlException Error(XmlReader reader, string message) => new(message, null, Line(reader), 0);

    public static int Line(XmlReader reader) => (reader as IXmlLineInfo)?.LineNumber ?? 0;

    /// <summary>All text below the element that the reader stands on; it stays on the element's end.</summary>
    public static string ReadInnerText(XmlReader reader)
    {
        if (reader.IsEmptyElement)
            return "";
        var text = new StringBuilder();
        for (var depth = reader.Depth; reader.Read() && reader.Depth > depth; )
            text.Append(reader.Value);
        return text.ToString();
    }
}
