using System.Xml;

namespace Hubbub.Game.Data;

/// <summary>A row of a table. It is asked for a hundred names, so it keeps its children and attributes by name.</summary>
public sealed class SmartXmlNode : TXMLElement
{
    private readonly OrderedDictionary<string, List<TXMLElement>> _fastChildren = new(StringComparer.OrdinalIgnoreCase);
    private readonly OrderedDictionary<string, TXMLAttribute> _fastAttributes = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Reads the element that the reader stands on, and leaves it on the element's end.</summary>
    public SmartXmlNode(XmlReader reader)
        : base("", "", null)
    {
        Line = DataXml.Line(reader);
        foreach (var attribute in ReadAttributes(reader) ?? [])
        {
            if (attribute.name == "ID")
                id = attribute.text;
            _fastAttributes.TryAdd(attribute.name, attribute);
        }
        if (!reader.IsEmptyElement)
            ReadChildren(reader);
    }

    /// <summary>The attribute "ID", in exactly these letters.</summary>
    public string? id { get; }

    internal override IEnumerable<TXMLAttribute> AllAttributes => _fastAttributes.Values;

    /// <summary>Grouped by name, in the order in which the names first appear.</summary>
    public override IReadOnlyList<TXMLElement> GetChildren() => [.. _fastChildren.Values.SelectMany(group => group)];

    internal override IReadOnlyList<TXMLElement> FindChildren(string key) =>
        _fastChildren.TryGetValue(key, out var group) ? group : _emptyList;

    internal override TXMLAttribute? FindAttribute(string key) => _fastAttributes.TryGetValue(key, out var attribute) ? attribute : null;

    // Not recursive: nobody promises how deep a downloaded file goes.
    private void ReadChildren(XmlReader reader)
    {
        var open = new Stack<TXMLElement>();
        while (reader.Read())
        {
            open.TryPeek(out var current);
            switch (reader.NodeType)
            {
                case XmlNodeType.Element:
                    var child = new TXMLElement(reader.Name, "", ReadAttributes(reader)) { Line = DataXml.Line(reader) };
                    if (current != null)
                        current.AddChildren(child);
                    else if (!_fastChildren.TryAdd(child.name, [child]))
                        _fastChildren[child.name].Add(child);
                    if (!reader.IsEmptyElement)
                        open.Push(child);
                    break;
                case XmlNodeType.Text or XmlNodeType.CDATA:
                    current?.text = reader.Value;
                    break;
                case XmlNodeType.EndElement:
                    if (!open.TryPop(out _))
                        return;
                    break;
            }
        }
    }

    private static TXMLAttribute[]? ReadAttributes(XmlReader reader)
    {
        if (!reader.HasAttributes)
            return null;
        var attributes = new TXMLAttribute[reader.AttributeCount];
        for (var i = 0; reader.MoveToNextAttribute(); i++)
            attributes[i] = new TXMLAttribute(reader.Name, reader.Value);
        reader.MoveToElement();
        return attributes;
    }
}
