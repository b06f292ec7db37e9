/*
 * Wraps the engine's texts, buttons and input fields as controls for a game's scripts. Each
 * constructor hands the rectangle to the base class, picks the engine component out of Go and
 * assigns the starting texts through the same properties that scripts use. The properties for
 * text, size and colour ask Exists first, so once a control is gone a read gives null or 0 and a
 * write does nothing. Texts pass through ScriptStage.Current.Admit on their way in. TintedButton
 * stands apart, as an engine button that changes its plate with the pointer.
 */
using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// Controls that show words.

/// <summary>What a text and a button have in common.</summary>
public abstract class ScriptLabel : ScriptControl
{
    private readonly Text _text;

    protected ScriptLabel(string? text, ScriptRect? rect)
        : base(rect)
    {
        _text = Go.GetComponentInChildren<Text>()!;
        _text.Font = MyPlayingGame.Get()?.font;
        // Goes through the property, so the first text is admitted like a later one; _text must be
        // set by then.
        this.text = text;
    }

    public string? text
    {
        get => Exists ? _text.Text : null;
        set
        {
            if (Exists)
                _text.Text = ScriptStage.Current.Admit(value);
        }
    }

    /// <summary>From 0 for the upper left to 8 for the lower right.</summary>
    public int textAlign
    {
        set
        {
            // A value outside 0 to 8 leaves the alignment as it was. The cast relies on Align
            // numbering its places in the same order.
            if (Exists && value is >= 0 and <= 8)
                _text.Align = (Align)value;
        }
    }

    public int textSize
    {
        // A text without a size of its own reads as 0, the same as a control that is gone.
        get => Exists ? (int)(_text.TextSize ?? 0) : 0;
        set
        {
            if (Exists)
                _text.TextSize = ScriptStage.TextSize(value);
        }
    }

    /// <summary>
    /// Scripts see this under the name each subclass gives it: color on a text, textColor on a
    /// button, whose color is its face. It reads the colour that is shown but sets the component's
    /// own. Null is ignored, so nil does not clear a colour.
    /// </summary>
    protected ScriptColor? Ink
    {
        get => Exists ? ScriptColor.From(_text.ShownColor) : null;
        set
        {
            if (Exists && value != null)
                _text.Color = value.ToColor();
        }
    }

    protected override int TextWeight => ScriptStage.WeightOf(_text.Text);
}

public sealed class ScriptText(string? text, ScriptRect? rect) : ScriptLabel(text, rect)
{
    public ScriptColor? color
    {
        get => Ink;
        set => Ink = value;
    }

    [MoonSharpHidden]
    public static ScriptText New(string? text = null, ScriptRect? rect = null) => new(text, rect);
}

public sealed class ScriptButton : ScriptLabel
{
    private readonly Button _button;

    public ScriptButton(string? text, ScriptRect? rect)
        : base(text, rect)
    {
        _button = Go.GetComponent<Button>()!;
        // The publisher belongs to the script that is current while the button is made, not to one
        // that is current at the click.
        onClick = new ScriptEventPublisher(ScriptClient.Current.script);
        // Added here in the constructor, ahead of whatever AddAction appends, which is what puts
        // the listeners first.
        _button.Clicked.Add(() => onClick.Call());
        if (MyPlayingGame.Get()?.buttonSE is { } sound)
            _button.Sound = sound;
    }

    public ScriptEventPublisher onClick { get; }

    public ScriptColor? textColor
    {
        get => Ink;
        set => Ink = value;
    }

    public ScriptColor? color
    {
        // A button whose Color is null reads as null, so a script can get nil from a control that
        // still exists.
        get => Exists && _button.Color is { } face ? ScriptColor.From(face) : null;
        set
        {
            if (Exists && value != null)
                _button.Color = value.ToColor();
        }
    }

    [MoonSharpHidden]
    public static ScriptButton New(string? text = null, ScriptRect? rect = null) => new(text, rect);

    /// <summary>Something more to do on a click, after the listeners.</summary>
    internal void AddAction(Action action) => _button.Clicked.Add(action);
}

/// <summary>
/// Shows half of its colour. Under the pointer it is solid and darker: a plain button is white, and so are its words. The keyboard's frame is
/// always solid.
/// </summary>
public sealed class TintedButton : Button, IHoverable
{
    /// <summary>
    /// The plate's colour is multiplied by one of these two. A solid face of 0.8 grey shows at rest
    /// as 0.8 with alpha 0.5, and under the pointer as 0.56.
    /// </summary>
    private static readonly Color Resting = new(1, 1, 1, 0.5f);

    private static readonly Color Pointed = new(0.7f, 0.7f, 0.7f);

    private bool _isPointed;

    protected override Plate ShownPlate
    {
        get
        {
            var plate = base.ShownPlate;
            plate.Color *= _isPointed ? Pointed : Resting;
            return plate;
        }
    }

    /// <summary>
    /// CanPress is asked only as the pointer enters: a button that cannot be pressed at that moment
    /// stays at rest until the pointer comes in anew.
    /// </summary>
    void IHoverable.OnPointerEnter(PointerEvent pointer) => Set(ref _isPointed, CanPress);

    void IHoverable.OnPointerExit(PointerEvent pointer) => Set(ref _isPointed, false);

    protected override void OnDisable()
    {
        base.OnDisable();
        // Does not wait for an exit event, so a button that is enabled again starts out at rest.
        Set(ref _isPointed, false);
    }
}

public sealed class ScriptInputField : ScriptControl
{
    private readonly InputField _field;

    public ScriptInputField(string placeholder, string text, ScriptRect? rect)
        : base(rect)
    {
        _field = Go.GetComponent<InputField>()!;
        _field.Font = MyPlayingGame.Get()?.font;
        _field.Submitted.Add(static _ => { }); // the Return that ends an answer is used up, or it would open the chat
        this.placeholder = placeholder;
        this.text = text;
    }

    public string? text
    {
        get => Exists ? _field.Text : null;
        set
        {
            if (Exists)
                _field.Text = ScriptStage.Current.Admit(value);
        }
    }

    public string? placeholder
    {
        get => Exists ? _field.Placeholder : null;
        set
        {
            if (Exists)
                _field.Placeholder = ScriptStage.Current.Admit(value);
        }
    }

    /// <inheritdoc cref="ScriptLabel.textAlign"/>
    public int textAlign
    {
        set
        {
            if (Exists && value is >= 0 and <= 8)
                _field.TextAlign = (Align)value;
        }
    }

    public int textSize
    {
        get => Exists ? (int)(_field.TextSize ?? 0) : 0;
        set
        {
            if (Exists)
                _field.TextSize = ScriptStage.TextSize(value);
        }
    }

    public ScriptColor? color
    {
        get => Exists && _field.Ink is { } ink ? ScriptColor.From(ink) : null;
        set
        {
            if (Exists && value != null)
                _field.Ink = value.ToColor();
        }
    }

    /// <summary>A picture of the project behind the text.</summary>
    public string imagePath
    {
        set
        {
            if (Exists)
                ScriptImage.Show(_field, value);
        }
    }

    /// <summary>
    /// The placeholder is admitted text as well, so it counts beside the answer.
    /// </summary>
    protected override int TextWeight => ScriptStage.WeightOf(_field.Text) + ScriptStage.WeightOf(_field.Placeholder);

    [MoonSharpHidden]
    public static ScriptInputField New(ScriptRect? rect = null) => new("", "", rect);
}
