using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// Controls that show words.

/// <summary>What a text and a button have in common.</summary>
public abstract class ScriptLabel : ScriptControl
{
    private readonly Text _text;

    protected ScriptLabel(string text, ScriptRect? rect)
        : base(rect)
    {
        _text = Go.GetComponentInChildren<Text>()!;
        _text.Text = text;
    }

    public string? text
    {
        get => Exists ? _text.Text : null;
        set
        {
            if (Exists)
                _text.Text = value ?? "";
        }
    }

    /// <summary>From 0 for the upper left to 8 for the lower right.</summary>
    public int textAlign
    {
        set
        {
            if (Exists && value is >= 0 and <= 8)
                _text.Align = (Align)value;
        }
    }

    public int textSize
    {
        get => Exists ? (int)(_text.TextSize ?? 0) : 0;
        set
        {
            if (Exists)
                _text.TextSize = value;
        }
    }

    protected ScriptColor? Ink
    {
        get => Exists ? ScriptColor.From(_text.ShownColor) : null;
        set
        {
            if (Exists)
                _text.Color = value?.ToColor();
        }
    }
}

public sealed class ScriptText(string text, ScriptRect? rect) : ScriptLabel(text, rect)
{
    public ScriptColor? color
    {
        get => Ink;
        set => Ink = value;
    }

    [MoonSharpHidden]
    public static ScriptText New(string text, ScriptRect? rect = null) => new(text, rect);
}

public sealed class ScriptButton : ScriptLabel
{
    /// <summary>How much darker the edge of a key is than its face.</summary>
    private const float LipShade = 0.72f;

    private readonly Button _button;

    internal ScriptButton(ScriptInterpreter interpreter, string text, ScriptRect? rect)
        : base(text, rect)
    {
        _button = Go.GetComponent<Button>()!;
        onClick = new ScriptEventPublisher(interpreter);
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
        get => Exists ? ScriptColor.From(_button.ShownColor) : null;
        set
        {
            if (!Exists || value?.ToColor() is not { } face)
                return;
            _button.Color = face;
            _button.LipColor = new Color(face.R * LipShade, face.G * LipShade, face.B * LipShade, face.A);
        }
    }

    /// <summary>Something more to do on a click, after the listeners.</summary>
    internal void AddAction(Action action) => _button.Clicked.Add(action);
}

public sealed class ScriptInputField : ScriptControl
{
    private readonly InputField _field;

    public ScriptInputField(string placeholder, string text, ScriptRect? rect)
        : base(rect)
    {
        _field = Go.GetComponent<InputField>()!;
        _field.Placeholder = placeholder;
        _field.Text = text;
    }

    public string? text
    {
        get => Exists ? _field.Text : null;
        set
        {
            if (Exists)
                _field.Text = value ?? "";
        }
    }

    public string? placeholder
    {
        get => Exists ? _field.Placeholder : null;
        set
        {
            if (Exists)
                _field.Placeholder = value ?? "";
        }
    }

    /// <inheritdoc cref="ScriptLabel.textAlign"/>
    public int textAlign
    {
        set
        {
            if (Exists && value is >= 0 and <= 8)
                _field.Align = (Align)value;
        }
    }

    public int textSize
    {
        get => Exists ? (int)(_field.TextSize ?? 0) : 0;
        set
        {
            if (Exists)
                _field.TextSize = value;
        }
    }

    public ScriptColor? color
    {
        get => Exists && _field.Ink is { } ink ? ScriptColor.From(ink) : null;
        set
        {
            if (Exists)
                _field.Ink = value?.ToColor();
        }
    }

    /// <summary>A picture of the project behind the text.</summary>
    public string imagePath
    {
        set
        {
            if (Exists)
                ScriptImage.Show(Go, value);
        }
    }

    [MoonSharpHidden]
    public static ScriptInputField New(ScriptRect? rect = null) => new("", "", rect);
}
