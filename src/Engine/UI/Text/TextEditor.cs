using System.Globalization;
using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>A text with a caret and a selection, and what the keys do to them. It knows nothing of how it is shown.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";

    /// <summary>The place in front of which the next letter goes.</summary>
    public int Caret { get; private set; }

    /// <summary>The other end of the selection.</summary>
    public int Anchor { get; private set; }

    public int Limit { get; set; }

    /// <summary>The last thing typed did not fit within the limit.</summary>
    public bool IsOverfull { get; private set; }

    public bool IsMultiline { get; set; }

    public (int Start, int End) Selection => (Math.Min(Caret, Anchor), Math.Max(Caret, Anchor));
    public string SelectedText => Text[Selection.Start..Selection.End];

    /// <summary>Replaces everything and puts the caret at the end.</summary>
    public void Reset(string text)
    {
        Text = Fit(Clean(text), Limit);
        Caret = Anchor = Text.Length;
        IsOverfull = false;
    }

    /// <summary>Types over the selection, as much as the limit allows.</summary>
    public void Insert(string text)
    {
        var (start, end) = Selection;
        var typed = Clean(text);
        text = Fit(typed, Limit - Text.Length + end - start);
        IsOverfull = text.Length < typed.Length;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(end));
        Caret = Anchor = start + text.Length;
    }

    public void MoveTo(int place, bool selects)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!selects)
            Anchor = Caret;
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    public void SelectWordAt(int place)
    {
        Anchor = WordStart(Math.Min(Text.Length, place + 1));
        Caret = WordEnd(Anchor);
    }

    /// <summary>Acts on a key that edits or moves; false for all others.</summary>
    public bool Press(Key key, KeyModifiers modifiers)
    {
        var byWord = modifiers.HasFlag(KeyModifiers.Control) || modifiers.HasFlag(KeyModifiers.Alt);
        var selects = modifiers.HasFlag(KeyModifiers.Shift);
        switch (key)
        {
            case Key.Left when !selects && Caret != Anchor:
                MoveTo(Selection.Start, selects: false);
                break;
            case Key.Right when !selects && Caret != Anchor:
                MoveTo(Selection.End, selects: false);
                break;
            case Key.Left:
                MoveTo(byWord ? WordStart(Caret) : Previous(Caret), selects);
                break;
            case Key.Right:
                MoveTo(byWord ? WordEnd(Caret) : Next(Caret), selects);
                break;
            case Key.Home:
                MoveTo(Text.LastIndexOf('\n', Math.Max(0, Caret - 1)) + 1, selects);
                break;
            case Key.End:
                MoveTo(Text.IndexOf('\n', Caret) is >= 0 and var line ? line : Text.Length, selects);
                break;
            case Key.Backspace:
                Delete(byWord ? WordStart(Caret) : Previous(Caret));
                break;
            case Key.Delete:
                Delete(byWord ? WordEnd(Caret) : Next(Caret));
                break;
            default:
                return false;
        }
        return true;
    }

    private void Delete(int to)
    {
        if (Caret == Anchor)
            Caret = to;
        Insert("");
    }

    // A letter may be several characters long: an accent or a skin tone goes with what it belongs to.
    private int Next(int place) => place >= Text.Length ? place : place + StringInfo.GetNextTextElementLength(Text, place);

    private int Previous(int place)
    {
        var before = 0;
        for (var at = 0; at < place; at = Next(at))
            before = at;
        return before;
    }

    private int WordStart(int place)
    {
        while (place > 0 && !IsWord(Text[place - 1]))
            place--;
        while (place > 0 && IsWord(Text[place - 1]))
            place--;
        return place;
    }

    private int WordEnd(int place)
    {
        while (place < Text.Length && !IsWord(Text[place]))
            place++;
        while (place < Text.Length && IsWord(Text[place]))
            place++;
        return place;
    }

    private static bool IsWord(char letter) => char.IsLetterOrDigit(letter) || char.IsSurrogate(letter);

    private string Clean(string text)
    {
        text = text.ReplaceLineEndings(IsMultiline ? "\n" : " ");
        return text.AsSpan().IndexOfAnyInRange('\0', '\t') < 0 ? text : string.Concat(text.Where(letter => letter > '\t'));
    }

    private string Fit(string text, int room)
    {
        if (Limit <= 0 || text.Length <= room)
            return text;
        var end = 0;
        for (var next = 0; next <= room; next += StringInfo.GetNextTextElementLength(text, next))
            end = next;
        return text[..end];
    }
}
