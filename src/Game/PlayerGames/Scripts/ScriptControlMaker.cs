/*
 * Builds the live controls of a page from its tree of records. Make takes the outermost record,
 * and MakeControl works downwards from there: it resolves the record's place against the parent,
 * lets Create choose the class and fill in what is special to the type, sets what all types share,
 * and then does the same for the children. A parent must have its final size before its children
 * are made, because their percentages are turned into lengths once, here. Nothing is kept between
 * calls but the client, which supplies the limits and runs what buttons do.
 */
namespace Hubbub.Game.PlayerGames;

/// <summary>Makes controls of the records of a page. What a record leaves out has the value that page editors show for it.</summary>
internal sealed class ScriptControlMaker(ScriptClient client)
{
    /// <summary>
    /// Colours are kept as decimal text, the form in which ColorOf reads them from a record. As
    /// 32-bit numbers they are FFFFFFFF, FF000000 and 63FFFFFF.
    /// </summary>
    private const string White = "-1",
        Black = "-16777216",
        Veil = "1677721599";

    /// <summary>None for a type that this client does not know, with all that lies in it.</summary>
    public ScriptControl? Make(TGameLayoutControl record) => MakeControl(record, null);

    /// <summary>
    /// The parent serves only to measure the new control; the caller adopts it. Null drops the
    /// record before its children are looked at.
    /// </summary>
    private ScriptControl? MakeControl(TGameLayoutControl record, ScriptControl? parent)
    {
        // No script instruction runs during this recursion, so the limits on time, memory and
        // stack depth are checked once for each record. Going over one throws and abandons the
        // half-built tree.
        client.script.Watch.Check();
        var room = parent == null ? null : InsideOf(parent);
        if (Create(record, PlaceOf(record, room?.Size ?? default)) is not { } control)
            return null;
        control.name = record.id;
        control.anchor = (int)record.anchor;
        control.pivotX = record.pivotX;
        control.pivotY = record.pivotY;
        control.showOnTop = record.showOnTop;
        // A child of unknown type is skipped, and its siblings are still made.
        foreach (var child in record.children)
            if (MakeControl(child, control) is { } made)
                control.Adopt(made, InsideOf(control));
        return control;
    }

    /// <summary>The children of a scroll panel are measured against its content, and scroll with it.</summary>
    private static RectTransform InsideOf(ScriptControl control) =>
        (control is ScriptScrollPanel { content: { } content } ? content : control).Place;

    /// <summary>
    /// In a parent 400 wide, an x of 10 percent gives 40, and a width of 150 percent is cut to 100
    /// and gives 400. Positions are not clamped, so a control may lie outside its parent.
    /// </summary>
    private static ScriptRect PlaceOf(TGameLayoutControl record, Vector2 parent) =>
        new(
            record.isXPercent ? parent.X * record.x / 100 : record.x,
            record.isYPercent ? parent.Y * record.y / 100 : record.y,
            record.isWidthPercent ? parent.X * Math.Clamp(record.width, 0, 100) / 100 : record.width,
            record.isHeightPercent ? parent.Y * Math.Clamp(record.height, 0, 100) / 100 : record.height
        );

    private ScriptControl? Create(TGameLayoutControl record, ScriptRect rect)
    {
        return record.type switch
        {
            ZimoControlType.Panel => new ScriptPanel(rect) { color = ColorOf("color", Veil), masked = record.GetArg("masked", true) },
            ZimoControlType.Text => new ScriptText(record.GetArg("text", ""), rect)
            {
                textAlign = record.GetArg("textAlign", 0),
                textSize = record.GetArg("textSize", 9),
                color = ColorOf("color", Veil),
            },
            ZimoControlType.Button => CreateButton(),
            ZimoControlType.Image => new ScriptImage(record.GetArg("imagePath", ""), rect),
            ZimoControlType.InputField => new ScriptInputField(record.GetArg("placeholder", ""), record.GetArg("text", ""), rect)
            {
                textAlign = record.GetArg("textAlign", 0),
                textSize = record.GetArg("textSize", 9),
                color = ColorOf("color", Veil),
            },
            ZimoControlType.ScrollPanel => CreateScrollPanel(),
            ZimoControlType.Slider => CreateSlider(),
            _ => null,
        };

        ScriptColor ColorOf(string key, string usual) => ScriptColor.ToScriptColor(record.GetArg(key, usual));

        ScriptButton CreateButton()
        {
            var button = new ScriptButton(record.GetArg("text", ""), rect);
            button.textAlign = record.GetArg("textAlign", 0);
            button.textSize = record.GetArg("textSize", 9);
            button.color = ColorOf("color", White);
            button.textColor = ColorOf("textColor", Black);
            // Kind 0 holds script text, which is compiled no earlier than the first click, so a
            // mistake in it shows only then. Kind 1 holds a topic, fired to the server without
            // values. With empty content or another kind the button gets no action.
            var kind = record.GetArg("onClickType", 0);
            var content = record.GetArg("onClickContent", "");
            if (content != "" && kind == 0)
                button.AddAction(() => client.RunAction(content));
            else if (content != "" && kind == 1)
                button.AddAction(() => client.FireAction(content));
            return button;
        }

        ScriptScrollPanel CreateScrollPanel()
        {
            var panel = new ScriptScrollPanel(rect)
            {
                color = ColorOf("color", Veil),
                masked = record.GetArg("masked", true),
                horizontal = record.GetArg("horizontal", true),
                vertical = record.GetArg("vertical", true),
                showHorizontalScrollbar = record.GetArg("showHorizontalScrollbar", false),
                showVerticalScrollbar = record.GetArg("showVerticalScrollbar", false),
            };
            // Set before the panel is returned, since MakeControl measures the children against
            // this content and not against the visible part.
            panel.content!.width = ContentLength("isContentBoxWidthPercent", "contentBoxWidth", rect.width);
            panel.content.height = ContentLength("isContentBoxHeightPercent", "contentBoxHeight", rect.height);
            return panel;
        }

        // Lengths left out follow the slider's own size: the handle is as wide as the slider is
        // high, and the insets are a quarter of that height.
        ScriptSlider CreateSlider() =>
            new(rect)
            {
                backgroundImage = record.GetArg("backgroundImagePath", ""),
                fillImage = record.GetArg("fillImagePath", ""),
                handleImage = record.GetArg("handleImagePath", ""),
                backgroundTop = Inset("isBackgroundTopPercent", "backgroundTop"),
                backgroundBottom = Inset("isBackgroundBottomPercent", "backgroundBottom"),
                handleWidth = record.GetArg("isHandleWidthPercent", false)
                    ? rect.width * record.GetArg("handleWidth", 12.5f) / 100
                    : record.GetArg("handleWidth", rect.height),
                handleActive = record.GetArg("handleActive", true),
            };

        // A record with neither entry counts as 150 percent, so a panel 200 wide gets content 300
        // wide. A fixed length that is missing comes to the same 300.
        float ContentLength(string isPercent, string key, float whole) =>
            record.GetArg(isPercent, true) ? whole * record.GetArg(key, 150f) / 100 : record.GetArg(key, whole * 1.5f);

        // As a percentage it is a whole number
        float Inset(string isPercent, string key) =>
            record.GetArg(isPercent, false) ? rect.height * record.GetArg(key, 25) / 100 : record.GetArg(key, rect.height / 4);
    }
}
