/*
 * Turns a game's XML into the project record that clients load, with its words in one language.
 * ToProject fills in strings and pictures, then walks each page's elements, where ToControl calls
 * itself for nested ones and Set sorts their attributes into fields or arguments. Words all go
 * through one lookup that falls back to English. Nothing is kept between calls, so every call
 * reads the XML again.
 */
using System.Globalization;
using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Games;

/// <summary>
/// Reads a player-made game that was written as text, as the tools of its makers would save it: its words in each language, and its pages.
/// <code>
/// &lt;Page name="Table" autoRun="true"&gt;
///   &lt;Panel id="board" anchor="4" pivot="0.5 0.5" width="50%" height="400" color="#FF1D3640"&gt;&lt;Text text="@custom1"/&gt;&lt;/Panel&gt;
/// &lt;/Page&gt;
/// </code>
/// </summary>
internal sealed class GameText(XElement source, string language)
{
    /// <summary>
    /// The place in this list is the control's type number, so the order must stay: Panel is 0,
    /// Text is 1. A name that is not listed becomes -1.
    /// </summary>
    private static readonly string[] Kinds = ["Panel", "Text", "Button", "Image", "InputField", "ScrollPanel", "Slider"];

    public string Name => Word(source.Element("Name"));
    public string Desc => Word(source.Element("Desc"));

    public TGameProject ToProject()
    {
        var project = new TGameProject
        {
            id = (string)source.Attribute("id")!,
            name = Name,
            creator = (string?)source.Attribute("creator") ?? "",
            maxPlayers = (int?)source.Attribute("players") ?? 1,
            strings = new TGameStrings(),
        };
        // The id must be the exact name of a property of TGameStrings, because the text is set by
        // reflection: custom1 fills the property custom1, and an unknown id throws.
        foreach (var text in source.Elements("String"))
            typeof(TGameStrings).GetProperty((string)text.Attribute("id")!)!.SetValue(project.strings, Word(text));
        project.resources.AddRange(source.Elements("Picture").Select(ToResource));
        foreach (var page in source.Elements("Page"))
        {
            var record = new TGameLayoutPage
            {
                name = (string)page.Attribute("name")!,
                autoRun = (bool?)page.Attribute("autoRun") ?? false,
            };
            record.controls.AddRange(page.Elements().Select(ToControl));
            project.layoutPages.Add(record);
        }
        return project;
    }

    /// <summary>Pages and scripts find it as "Pictures/FILE".</summary>
    private static TGameResource ToResource(XElement picture)
    {
        var file = (string)picture.Attribute("file")!;
        // One number serves all four sides; without it the border is 0.
        var border = (int?)picture.Attribute("border") ?? 0;
        return new TGameResource
        {
            id = file,
            folder = "Pictures",
            name = file,
            spriteBorderLeft = border,
            spriteBorderBottom = border,
            spriteBorderRight = border,
            spriteBorderTop = border,
        };
    }

    /// <summary>
    /// The pivot is set to 0 before the attributes are read, so that a pivot attribute can replace
    /// it. Child elements become child controls in the order they are written.
    /// </summary>
    private TGameLayoutControl ToControl(XElement element)
    {
        var control = new TGameLayoutControl
        {
            type = Array.IndexOf(Kinds, element.Name.LocalName),
            pivotX = 0,
            pivotY = 0,
        };
        foreach (var attribute in element.Attributes())
            Set(control, attribute.Name.LocalName, attribute.Value);
        control.children.AddRange(element.Elements().Select(ToControl));
        return control;
    }

    private void Set(TGameLayoutControl control, string name, string value)
    {
        switch (name)
        {
            case "id":
                control.id = value;
                break;
            case "anchor":
                control.anchor = uint.Parse(value, CultureInfo.InvariantCulture);
                break;
            case "pivot":
                (control.pivotX, control.pivotY) = (Number(value.Split(' ')[0]), Number(value.Split(' ')[1]));
                break;
            case "x":
                (control.x, control.isXPercent) = Length(value);
                break;
            case "y":
                (control.y, control.isYPercent) = Length(value);
                break;
            case "width":
                (control.width, control.isWidthPercent) = Length(value);
                break;
            case "height":
                (control.height, control.isHeightPercent) = Length(value);
                break;
            default:
                // Whatever has no field of its own becomes a named argument. A value after # is
                // read as a signed hexadecimal number and written in decimal, so #FF1D3640 becomes
                // -14862784. A value after @ is the id of a String element and becomes its text in
                // this language; an id without an element throws.
                control.args.SetArg(
                    name,
                    value switch
                    {
                        ['#', .. var color] => int.Parse(color, NumberStyles.HexNumber, CultureInfo.InvariantCulture)
                            .ToString(CultureInfo.InvariantCulture),
                        ['@', .. var word] => Word(source.Elements("String").First(text => (string?)text.Attribute("id") == word)),
                        _ => value,
                    }
                );
                break;
        }
    }

    /// <summary>
    /// The attribute named after the language wins, even if it is empty; then comes English. If
    /// both are missing, or the element itself is, the result is an empty text and not null.
    /// </summary>
    private string Word(XElement? text) => (string?)(text?.Attribute(language) ?? text?.Attribute("English")) ?? "";

    /// <summary>
    /// 50% gives 50 and true, 400 gives 400 and false.
    /// </summary>
    private static (float Value, bool IsPercent) Length(string text) => (Number(text.TrimEnd('%')), text.EndsWith('%'));

    /// <summary>
    /// The invariant culture keeps 0.5 the same number whatever the machine's language.
    /// </summary>
    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
