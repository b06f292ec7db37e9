using System.Xml;

namespace Hubbub.Game.Data;

/// <summary>An element of a data table with everything below it. Names are found in any letter case.</summary>
public sealed class SmartXmlNode
{
    private readonly List<SmartXmlNode> _children = [];
    private (string Name, string Text)[] _attributes = [];

    private SmartXmlNode(XmlReader reader)
    {
        Name = reader.Name;
        Line = DataXml.Line(reader);
        if (reader.AttributeCount == 0)
            return;
        _attributes = new (string, string)[reader.AttributeCount];
        for (var i = 0; reader.MoveToNextAttribute(); i++)
            _attributes[i] = (reader.Name, Unescape(reader.Value));
        reader.MoveToElement();
    }

    public string Name { get; }
    public string Text { get; private set; } = "";

    /// <summary>Where it stands in its file.</summary>
    public int Line { get; }

    public IReadOnlyList<SmartXmlNode> Children => _children;
    public IReadOnlyList<(string Name, string Text)> Attributes => _attributes;

    public SmartXmlNode? GetChild(string name) => _children.Find(child => Same(child.Name, name));

    public IEnumerable<SmartXmlNode> GetChildren(string name) => _children.Where(child => Same(child.Name, name));

    public string? GetAttributeText(string name)
    {
        foreach (var attribute in _attributes)
            if (Same(attribute.Name, name))
                return attribute.Text;
        return null;
    }

    /// <summary>Reads the element that the reader stands on, and leaves it on the element's end.</summary>
    internal static SmartXmlNode Read(XmlReader reader)
    {
        // Not recursive: nobody promises how deep a downloaded file goes.
        var open = new Stack<SmartXmlNode>();
        do
        {
            switch (reader.NodeType)
            {
                case XmlNodeType.Element:
                    var node = new SmartXmlNode(reader);
                    if (open.TryPeek(out var parent))
                        parent._children.Add(node);
                    if (!reader.IsEmptyElement)
                        open.Push(node);
                    else if (parent == null)
                        return node;
                    break;
                case XmlNodeType.Text or XmlNodeType.CDATA:
                    open.Peek().Text += Unescape(reader.Value);
                    break;
                case XmlNodeType.EndElement:
                    var closed = open.Pop();
                    if (open.Count == 0)
                        return closed;
                    break;
            }
        } while (reader.Read());
        throw DataXml.Error(reader, "the file ends too early");
    }

    /// <summary>Texts write a new line as \n.</summary>
    private static string Unescape(string text) => text.Replace("\\n", "\n");

    private static bool Same(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
