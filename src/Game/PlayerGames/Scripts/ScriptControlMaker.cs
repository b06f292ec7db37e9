namespace Hubbub.Game.PlayerGames;

/// <summary>Makes controls of the records of a page. What a record leaves out has the value that page editors show for it.</summary>
internal sealed class ScriptControlMaker(ScriptClient client)
{
    // A page is a stranger's file: no screen needs more, or deeper ones
    private const int MostControls = 5000,
        Deepest = 50;

    private const string White = "-1",
        Black = "-16777216",
        Veil = "1677721599";

    private int _count;

    /// <summary>None for a type that this client does not know, with all that lies in it.</summary>
    public ScriptControl? Make(TGameLayoutControl record) => Make(record, default, Deepest);

    private ScriptControl? Make(TGameLayoutControl record, Vector2 parent, int deepest)
    {
        if (deepest == 0 || ++_count > MostControls || Create(record, PlaceOf(record, parent)) is not { } control)
            return null;
        control.name = record.id;
        control.anchor = (int)record.anchor;
        (control.pivotX, control.pivotY) = (record.pivotX, record.pivotY);
        control.showOnTop = record.showOnTop;

        var room = control is ScriptScrollPanel { content: { } content } ? content : control;
        foreach (var child in record.children)
            if (Make(child, new Vector2(room.width, room.height), deepest - 1) is { } made)
                control.AddChild(made);
        return control;
    }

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
            var button = client.MakeButton(record.GetArg("text", ""), rect);
            (button.textAlign, button.textSize) = (record.GetArg("textAlign", 0), record.GetArg("textSize", 9));
            (button.color, button.textColor) = (ColorOf("color", White), ColorOf("textColor", Black));
            var (kind, content) = (record.GetArg("onClickType", 0), record.GetArg("onClickContent", ""));
            if (content != "" && kind == 0)
                button.AddAction(() => client.RunAction(content));
            else if (content != "" && kind == 1)
                button.AddAction(() => client.FireEvent(content, []));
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
            panel.content!.width = Share("isContentBoxWidthPercent", true, "contentBoxWidth", 150f, rect.width);
            panel.content.height = Share("isContentBoxHeightPercent", true, "contentBoxHeight", 150f, rect.height);
            return panel;
        }

        ScriptSlider CreateSlider() =>
            new(rect)
            {
                backgroundImage = record.GetArg("backgroundImagePath", ""),
                fillImage = record.GetArg("fillImagePath", ""),
                handleImage = record.GetArg("handleImagePath", ""),
                backgroundTop = Share("isBackgroundTopPercent", false, "backgroundTop", 25, rect.height),
                backgroundBottom = Share("isBackgroundBottomPercent", false, "backgroundBottom", 25, rect.height),
                handleWidth = record.GetArg("isHandleWidthPercent", false)
                    ? rect.width * record.GetArg("handleWidth", 12.5f) / 100
                    : record.GetArg("handleWidth", rect.height),
                handleActive = record.GetArg("handleActive", true),
            };

        // A length, or a percentage of another one. Left out it is the usual percentage.
        float Share(string isPercent, bool usuallyPercent, string key, float usual, float whole) =>
            record.GetArg(isPercent, usuallyPercent) ? whole * record.GetArg(key, usual) / 100 : record.GetArg(key, whole * usual / 100);
    }
}
