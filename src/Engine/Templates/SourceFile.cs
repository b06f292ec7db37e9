using System.Text.RegularExpressions;
using System.Xml;
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

/// <summary>An element as it was written, with its lines for error messages.</summary>
internal sealed class SourceElement(string name, int line)
{
    public string Name => name;
    public int Line => line;
    public List<SourceAttribute> Attributes { get; } = [];
    public List<SourceElement> Children { get; } = [];
    public string Text { get; set; } = "";

    /// <summary>Lower case: a property of the enclosing component, not an object.</summary>
    public bool IsProperty => char.IsLower(name[0]);
}

internal readonly record struct SourceAttribute(string Name, string Text, int Line);

/// <summary>A content file taken apart. After a mistake in the XML itself, what stood before it still counts.</summary>
internal sealed partial class SourceFile
{
    private readonly HashSet<string> _parameters = new(StringComparer.OrdinalIgnoreCase);

    private SourceFile(string path) => Path = path;

    /// <summary>Stands in for a file that is missing.</summary>
    public static SourceFile Nothing { get; } = new("");

    public string Path { get; }
    public SourceElement? Root { get; private set; }

    /// <summary>What is wrong with the XML itself.</summary>
    public ContentError? Fault { get; private set; }

    /// <summary>The names in braces: what a file that uses this one may fill in.</summary>
    public IReadOnlySet<string> Parameters => _parameters;

    /// <summary>True when some of them have no default, so that the file cannot stand alone.</summary>
    public bool NeedsUser { get; private set; }

    public HashSet<string> ElementNames { get; } = [];

    /// <summary>True when a Slot says where the children of a use go.</summary>
    public bool HasSlot => ElementNames.Contains(TemplateWords.Slot);

    /// <summary>{name}, or {name|default}; {0} belongs to a text.</summary>
    [GeneratedRegex(@"\{(?<name>[A-Za-z]\w*)(\|(?<default>[^}]*))?\}")]
    public static partial Regex Parameter();

    public static SourceFile Parse(string path, string text)
    {
        var file = new SourceFile(path);
        var settings = new XmlReaderSettings
        {
            DtdProcessing = DtdProcessing.Prohibit,
            XmlResolver = null,
            IgnoreComments = true,
            IgnoreProcessingInstructions = true,
        };
        using var reader = XmlReader.Create(new StringReader(text), settings);
        try
        {
            file.Read(reader);
        }
        catch (XmlException exception)
        {
            file.Fault = new ContentError(path, exception.LineNumber, exception.Message);
        }
        return file;
    }

    private void Read(XmlReader reader)
    {
        var lines = (IXmlLineInfo)reader;
        var open = new Stack<SourceElement>();
        while (reader.Read())
        {
            switch (reader.NodeType)
            {
                case XmlNodeType.Element:
                    var element = new SourceElement(reader.Name, lines.LineNumber);
                    if (open.TryPeek(out var parent))
                        parent.Children.Add(element);
                    else
                        Root = element;
                    ElementNames.Add(element.Name);
                    var isEmpty = reader.IsEmptyElement;
                    while (reader.MoveToNextAttribute())
                    {
                        element.Attributes.Add(new SourceAttribute(reader.Name, reader.Value, lines.LineNumber));
                        NoteParameters(reader.Value);
                    }
                    if (!isEmpty)
                        open.Push(element);
                    break;
                case XmlNodeType.EndElement:
                    open.Pop();
                    break;
                case XmlNodeType.Text or XmlNodeType.CDATA:
                    open.Peek().Text += reader.Value.Trim();
                    NoteParameters(reader.Value);
                    break;
            }
        }
    }

    private void NoteParameters(string text)
    {
        if (!text.Contains('{'))
            return;
        foreach (Match match in Parameter().Matches(text))
        {
            _parameters.Add(match.Groups["name"].Value);
            NeedsUser |= !match.Groups["default"].Success;
        }
    }
}

/// <summary>Element names that mean something to the loader itself.</summary>
internal static class TemplateWords
{
    /// <summary>An object without a component of its own.</summary>
    public const string Object = "Object";

    /// <summary>The root of a file whose children are all root objects.</summary>
    public const string Scene = "Scene";

    /// <summary>Puts another file here.</summary>
    public const string Use = "Use";

    /// <summary>In a file that others use: where the children of the use go.</summary>
    public const string Slot = "Slot";

    /// <summary>Holds further components of the enclosing object.</summary>
    public const string With = "with";

    /// <summary>Before an attribute: this is what it says on a portrait screen.</summary>
    public const string Tall = "tall.";
}
