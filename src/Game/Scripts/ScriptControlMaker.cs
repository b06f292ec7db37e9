/*
 * Turns a tree of layout records into a tree of script controls, parents before children. For each
 * record the maker works out a rectangle from the parent's size, creates the control for the
 * record's type, copies the common properties and then descends into the children. Button clicks
 * are wired to the client. One counter runs through the whole tree, so a page's breadth and depth
 * are both bounded.
 */
using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Scripts;

/// <summary>Makes controls of the records of a page. What a record leaves out has the value that page editors show for it.</summary>
internal sealed class ScriptControlMaker(ScriptClient client)
{
    // A page is a stranger's file: no screen needs more, or deeper ones
    private const int MostControls = 5000, Deepest = 50;

    private const string White = "-1", Black = "-16777216", Veil = "1677721599";

    /// <summary>
    /// Counts records tried, unknown types included, and is never reset: further calls to Make on
    /// the same maker share the one allowance.
    /// </summary>
    private int _count;

    /// <summary>None for a type that this client does not know, with all that lies in it.</summary>
    public ScriptControl? Make(TGameLayoutControl record) => Make(record, default, Deepest);

    /// <summary>
    /// The remaining depth falls by one per level. The root starts at 50, so 50 levels are made and
    /// the children of the 50th get null. A null drops that record with its subtree, while its
    /// siblings are still tried.
    /// </summary>
    private ScriptControl? Make(TGameLayoutControl record, Vector2 parent, int deepest)
    {
        if (deepest == 0 || ++_count > MostControls || Create(record, PlaceOf(record, parent)) is not { } control) return null;
        control.name = record.id;
        control.anchor = (int)record.anchor;
        (control.pivotX, control.pivotY) = (record.pivotX, record.pivotY);
        control.showOnTop = record.showOnTop;

        // Children of a scroll panel take their percentages from its content box, which may be
        // larger than the visible panel, yet they are added to the panel itself.
        var room = control is ScriptScrollPanel { content: { } content } ? content : control;
        foreach (var child in record.children)
            if (Make(child, new Vector2(room.width, room.height), deepest - 1) is { } made)
                control.AddChild(made);
        return control;
    }

    /// <summary>
    /// Percentages refer to the parent's size: in a parent 200 wide, x = 25 gives 50. Sizes are
    /// clamped to 0 to 100 percent, so a width of 150 percent gives 200, but positions and absolute
    /// sizes are not. The root has a parent of size zero, so its percentages all come to 0.
    /// </summary>
    private static ScriptRect PlaceOf(TGameLayoutControl record, Vector2 parent) => new(
        record.isXPercent ? parent.X * record.x / 100 : record.x,
        record.isYPercent ? parent.Y * record.y / 100 : record.y,
        record.isWidthPercent ? parent.X * Math.Clamp(record.width, 0, 100) / 100 : record.width,
        record.isHeightPercent ? parent.Y * Math.Clamp(record.height, 0, 100) / 100 : record.height);

    private ScriptControl? Create(TGameLayoutControl record, ScriptRect rect)
    {
        var args = record.args;
        return record.type switch
        {
            ZimoControlType.Panel => new ScriptPanel(rect) { color = ColorOf("color", Veil), masked = args.GetArg("masked", true) },
            ZimoControlType.Text => new ScriptText(args.GetArg("text", ""), rect)
            {
                textAlign = args.GetArg("textAlign", 0), textSize = args.GetArg("textSize", 9), color = ColorOf("color", Veil),
            },
            ZimoControlType.Button => CreateButton(),
            ZimoControlType.Image => new ScriptImage(args.GetArg("imagePath", ""), rect),
            ZimoControlType.InputField => new ScriptInputField(args.GetArg("placeholder", ""), args.GetArg("text", ""), rect)
            {
                textAlign = args.GetArg("textAlign", 0), textSize = args.GetArg("textSize", 9), color = ColorOf("color", Veil),
            },
            ZimoControlType.ScrollPanel => CreateScrollPanel(),
            ZimoControlType.Slider => CreateSlider(),
            _ => null,
        };

        ScriptColor ColorOf(string key, string usual) => ScriptColor.ToScriptColor(args.GetArg(key, usual));

        ScriptButton CreateButton()
        {
            var button = client.MakeButton(args.GetArg("text", ""), rect);
            (button.textAlign, button.textSize) = (args.GetArg("textAlign", 0), args.GetArg("textSize", 9));
            (button.color, button.textColor) = (ColorOf("color", White), ColorOf("textColor", Black));
            // An omitted type counts as 0, so content alone is enough to run an action. With empty
            // content, or a type other than 0 and 1, the button gets no action here.
            var (kind, content) = (args.GetArg("onClickType", 0), args.GetArg("onClickContent", ""));
            if (content != "" && kind == 0) button.AddAction(() => client.RunAction(content));
            else if (content != "" && kind == 1) button.AddAction(() => client.FireEvent(content, []));
            return button;
        }

        ScriptScrollPanel CreateScrollPanel()
        {
            var panel = new ScriptScrollPanel(rect)
            {
                color = ColorOf("color", Veil), masked = args.GetArg("masked", true),
                horizontal = args.GetArg("horizontal", true), vertical = args.GetArg("vertical", true),
                showHorizontalScrollbar = args.GetArg("showHorizontalScrollbar", false),
                showVerticalScrollbar = args.GetArg("showVerticalScrollbar", false),
            };
            // Without arguments the box is half as large again as the panel: a width of 200 gives
            // 300. It must be set before Make reads it to place the children.
            panel.content!.width = Share("isContentBoxWidthPercent", true, "contentBoxWidth", 150f, rect.width);
            panel.content.height = Share("isContentBoxHeightPercent", true, "contentBoxHeight", 150f, rect.height);
            return panel;
        }

        // The background insets default to a quarter of the height, 10 for a height of 40. The
        // handle differs: left out as a length it is as wide as the slider is high, and only as a
        // percentage does it fall back to 12.5.
        ScriptSlider CreateSlider() => new(rect)
        {
            backgroundImage = args.GetArg("backgroundImagePath", ""), fillImage = args.GetArg("fillImagePath", ""),
            handleImage = args.GetArg("handleImagePath", ""),
            backgroundTop = Share("isBackgroundTopPercent", false, "backgroundTop", 25, rect.height),
            backgroundBottom = Share("isBackgroundBottomPercent", false, "backgroundBottom", 25, rect.height),
            handleWidth = args.GetArg("isHandleWidthPercent", false)
                ? rect.width * args.GetArg("handleWidth", 12.5f) / 100 : args.GetArg("handleWidth", rect.height),
            handleActive = args.GetArg("handleActive", true),
        };

        // A length, or a percentage of another one. Left out it is the usual percentage.
        float Share(string isPercent, bool usuallyPercent, string key, float usual, float whole) =>
            args.GetArg(isPercent, usuallyPercent) ? whole * args.GetArg(key, usual) / 100 : args.GetArg(key, whole * usual / 100);
    }
}
