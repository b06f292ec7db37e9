using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>Why the player stopped typing.</summary>
public enum EditEnd
{
    /// <summary>With the return key.</summary>
    Submitted,

    /// <summary>With the escape key; the text stays.</summary>
    Canceled,

    /// <summary>By going elsewhere, or by pressing something beside the field, which keeps the caret.</summary>
    Left,
}

/// <summary>A line, or several, to type into.</summary>
public sealed class InputField : Row, IPressable, IFocusable
{
    private const string LinePart = "line",
        NotePart = "note";

    private readonly TextEditor _editor = new();
    private string _placeholder = "",
        _error = "";
    private bool _interactable = true,
        _password;
    private EditEnd _end = EditEnd.Left;
    private Color? _placeholderColor,
        _focusColor,
        _errorColor;

    /// <summary>The most characters it takes; 0 for any number.</summary>
    public int Limit
    {
        get => _editor.Limit;
        set => _editor.Limit = value;
    }

    public bool Multiline
    {
        get => _editor.IsMultiline;
        set => _editor.IsMultiline = value;
    }

    /// <summary>The return key submits, and the player goes on typing: a chat.</summary>
    public bool StaysOnSubmit { get; set; }

    /// <summary>Escape ends the typing and nothing else. Otherwise the game sees it, too, and closes the dialog around the field.</summary>
    public bool KeepsEscape { get; set; }

    /// <summary>Setting another text tells everybody, as typing does.</summary>
    public string Text
    {
        get => _editor.Text;
        set => Change(value ?? "", isSilent: false);
    }

    /// <summary>What it says while it is empty.</summary>
    public string Placeholder
    {
        get => _placeholder;
        set => Set(ref _placeholder, value ?? "");
    }

    /// <summary>Where the text lies; without a value at the left, and several lines from the top.</summary>
    public Align? TextAlign
    {
        get;
        set => SetForChildren(ref field, value);
    }

    /// <inheritdoc cref="TextGraphic.Font"/>
    public string? Font
    {
        get;
        set => SetForChildren(ref field, value);
    }

    /// <summary>The thinner cut of the typeface.</summary>
    public bool Light { get; set; }

    public bool ItalicPlaceholder { get; set; }

    /// <summary>Shows dots instead of letters.</summary>
    public bool Password
    {
        get => _password;
        set => Set(ref _password, value);
    }

    /// <summary>What is wrong with the text, shown at its end; empty when it is fine.</summary>
    public string Error
    {
        get => _error;
        set
        {
            if (_error == value)
                return;
            _error = value;
            ShowNote();
            Repaint();
        }
    }

    public bool Interactable
    {
        get => _interactable;
        set => Set(ref _interactable, value);
    }

    public Color? PlaceholderColor
    {
        get => _placeholderColor;
        set => Set(ref _placeholderColor, value);
    }

    /// <summary>The ring's colour while it has the focus.</summary>
    public Color? FocusColor
    {
        get => _focusColor;
        set => Set(ref _focusColor, value);
    }

    public Color? ErrorColor
    {
        get => _errorColor;
        set => Set(ref _errorColor, value);
    }

    public Signal<string> Changed { get; } = new();
    public Signal<string> Submitted { get; } = new();
    public Signal<EditEnd> EditEnded { get; } = new();

    /// <summary>It has no use for the return key, but its dialog may.</summary>
    public bool LeavesReturn => !Multiline && !Submitted.HasListeners && !EditEnded.HasListeners;

    /// <summary>The player is typing here.</summary>
    public bool IsEditing { get; private set; }

    internal TextEditor Editor => _editor;

    /// <summary>What is wrong; else, while the player types more than fits, how much does.</summary>
    private string Note => Error == "" && IsEditing && _editor.IsOverfull ? $"{Text.Length}/{Limit}" : Error;

    /// <summary>What an input method has composed so far; it is not part of the text yet.</summary>
    public string Composition { get; private set; } = "";

    /// <summary>The part of it that is marked.</summary>
    internal (int Start, int End) Clause { get; private set; }

    public void SetWithoutNotify(string text) => Change(text, isSilent: true);

    /// <summary>Lets the player type here.</summary>
    public void Focus() => Host.Current.Interface.Focus.Set(this);

    /// <summary>The same, and the first letter replaces the text.</summary>
    public void FocusAnew()
    {
        _editor.SelectAll();
        Focus();
    }

    /// <summary>Ends typing as if the player had gone elsewhere.</summary>
    public void Leave()
    {
        var focus = Host.Current.Interface.Focus;
        if (focus.Current == this) // a field that is gone takes the caret from no other
            focus.Clear();
    }

    internal void OnPressBeside() => EditEnded.Invoke(EditEnd.Left);

    protected override Plate ShownPlate
    {
        get
        {
            var plate = base.ShownPlate;
            if (Error != "" && ErrorColor is { } error)
                (plate.Ring, plate.RingColor) = (4, error);
            else if (IsEditing && FocusColor is { } focus)
                (plate.Ring, plate.RingColor) = (4, focus);
            return plate;
        }
    }

    protected internal override void OnCreate()
    {
        Line.Field = this;
        ShowNote();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Leave();
    }

    // The line inside hears presses on the text; this is for those beside it.
    void IPressable.OnPointerDown(PointerEvent pointer)
    {
        if (((IFocusable)this).CanFocus)
            Focus();
    }

    void IPressable.OnPointerUp(PointerEvent pointer) { }

    bool IFocusable.CanFocus => Interactable && IsActiveAndEnabled && CanvasGroup.AllowsPress(Rectangle);

    void IFocusable.OnFocus(bool byKey)
    {
        IsEditing = true;
        if (byKey)
            _editor.SelectAll();
        Repaint();
        Line.Wake();
    }

    void IFocusable.OnBlur()
    {
        if (!IsEditing)
            return;
        TakeComposition();
        IsEditing = false; // what was selected stays so, for after a dialog that only asks something
        ShowNote();
        Repaint();
        Line.Repaint();
        EditEnded.Invoke(_end);
        _end = EditEnd.Left;
    }

    /// <summary>Whoever presses elsewhere has written also what an input method is still composing, like the last syllable in Korean.</summary>
    internal void TakeComposition()
    {
        if (Composition == "")
            return;
        var before = Text;
        _editor.Insert(Composition);
        Composition = "";
        Host.Current.Display.EndComposition();
        ShowNote();
        Line.Wake();
        if (Text != before)
            Changed.Invoke(Text);
    }

    bool IFocusable.OnInput(in InputEvent input)
    {
        var before = Text;
        switch (input.Kind)
        {
            case InputKind.Composition:
                (Composition, Clause) = (input.Text ?? "", input.Clause);
                break;
            case InputKind.Text:
                Composition = "";
                _editor.Insert(input.Text ?? "");
                break;
            case InputKind.KeyDown when Composition != "":
                break; // the input method deals with it
            case InputKind.KeyDown when input.Key is Key.Tab or Key.PageUp or Key.PageDown:
            case InputKind.KeyDown when input.Key is Key.Up or Key.Down && !Multiline && Host.Current.Interface.Focus.FollowsArrows:
                return false;
            case InputKind.KeyDown when input.Key is Key.Left or Key.Right && Text == "" && Host.Current.Interface.Focus.FollowsArrows:
                return false; // the caret has nowhere to go
            case InputKind.KeyDown when input.Key == Key.Escape && !KeepsEscape:
                Press(input);
                return false;
            case InputKind.KeyDown when input.Key == Key.Return && LeavesReturn:
                Press(input);
                return false;
            case InputKind.KeyDown:
                Press(input);
                break;
            default:
                return false;
        }
        if (!IsAlive)
            return true; // a listener closed the dialog
        ShowNote();
        Line.Wake();
        if (Text != before)
            Changed.Invoke(Text);
        return true;
    }

    private void Press(in InputEvent input)
    {
        var isCommand = input.Modifiers.HasFlag(KeyModifiers.Control) || input.Modifiers.HasFlag(KeyModifiers.Command);
        if (isCommand && Obey(KeyNames.Of(input.Key)))
            return;
        switch (input.Key)
        {
            case Key.Return when !Multiline || isCommand:
                Submitted.Invoke(Text);
                if (!StaysOnSubmit)
                    End(EditEnd.Submitted);
                break;
            case Key.Return:
                _editor.Insert("\n");
                break;
            case Key.Escape:
                End(EditEnd.Canceled);
                break;
            case Key.Up or Key.Down when Multiline:
                Line.MoveCaretByLine(input.Key == Key.Up ? -1 : 1, input.Modifiers.HasFlag(KeyModifiers.Shift));
                break;
            default:
                _editor.Press(input.Key, input.Modifiers);
                break;
        }
    }

    /// <summary>Commands go by the letter on the key, wherever that lies.</summary>
    private bool Obey(string letter)
    {
        switch (letter)
        {
            case "A":
                _editor.SelectAll();
                return true;
            case "C":
                Copy();
                return true;
            case "X":
                if (Copy())
                    _editor.Insert("");
                return true;
            case "V":
                _editor.Insert(Host.Current.Desktop.Clipboard);
                return true;
            default:
                return false;
        }
    }

    private bool Copy()
    {
        if (Password || _editor.SelectedText == "")
            return false;
        Host.Current.Desktop.Clipboard = _editor.SelectedText;
        return true;
    }

    private void End(EditEnd reason)
    {
        _end = reason;
        Host.Current.Interface.Focus.Finish(this);
        _end = EditEnd.Left;
    }

    private void Change(string text, bool isSilent)
    {
        if (text == Text)
            return;
        _editor.Reset(text);
        ShowNote();
        if (GameObject != null && FindPart<EditLine>(LinePart) is { } line)
            line.Wake();
        if (!isSilent)
            Changed.Invoke(Text);
    }

    private EditLine Line => FindOrAddPart<EditLine>(LinePart);

    private void ShowNote()
    {
        if (GameObject == null || Note == "" && FindPart<Text>(NotePart) == null)
            return;
        _ = Line; // stands before the note
        var note = FindOrAddPart<Text>(NotePart);
        note.Text = Note;
        note.TextSize = 26;
        note.Color = ErrorColor is { } color ? Maths.Color.Lerp(color, Maths.Color.White, 0.25f) : null;
        note.GameObject.SetActive(Note != "");
    }
}
