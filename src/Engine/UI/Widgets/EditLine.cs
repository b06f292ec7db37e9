/*
 * Lays out, draws and hit-tests the text of an InputField, whose Editor holds the text, the caret
 * and the selection. Prepare puts the text, the composition or the placeholder into one shared
 * text block, and Fit lays it out for the room; only then do the block's CaretAt and PlaceAt
 * answer for the current text. Pointer presses and drags turn a position into a place, move the
 * editor's caret and call Wake, which restarts the blinking. Paint also settles the sideways
 * scroll, which the next pointer event needs to find the right letter.
 */
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>The part of an input field that shows the text, the caret and the selection, and that the pointer reaches.</summary>
public sealed class EditLine : Graphic, IPressable, IDraggable, IMoving
{
    private const float BlinkSeconds = 0.53f,
        CaretWidth = 4,
        HintGap = CaretWidth + 6;

    private readonly TextBlock _block = new(Host.Current.Interface.Fonts);
    private float _scroll,
        _blink;
    private bool _showsCaret;
    /// <summary>
    /// Minus infinity keeps the very first press from counting as the second of a double click.
    /// </summary>
    private double _lastPress = double.NegativeInfinity;

    [RuntimeState]
    public InputField Field { get; internal set; } = null!;

    /// <summary>The caret may stand at either end.</summary>
    protected internal override Edges Bleed => new(CaretWidth, 0);

    protected internal override void OnCreate() => Rectangle.Grow = 1;

    protected internal override Vector2? Measure(float width)
    {
        Prepare();
        // A single line is measured without a width limit, so it cannot wrap and its height stays
        // that of one line.
        return new Vector2(200, _block.Measure(Field.Multiline ? width : float.PositiveInfinity).Y);
    }

    protected internal override void OnDestroy() => _block.Dispose();

    protected internal override void Paint(Painter painter)
    {
        var isEmpty = Prepare();
        var room = Room;
        var gap = new Vector2(isEmpty && Field.IsEditing ? HintGap : 0, 0); // or the caret would stand on the hint's first letter
        // A hint that is too long shrinks to fit, while typed text keeps its size and runs over,
        // to be scrolled.
        _block.Fit(room - gap, Field.Multiline, isEmpty ? TextOverflow.Shrink : TextOverflow.Spill);
        var ink = Color ?? InheritedInk.InkAt(Rectangle);
        var accent = Field.FocusColor ?? ink;

        var caret = _block.CaretAt(room, Align, ShownCaret);
        // Has to come before the translation below, as it sets _scroll; int.MaxValue asks for the
        // caret at the end of the text.
        Follow(caret.X, _block.CaretAt(room, Align, int.MaxValue).X, painter.Width);
        painter.Canvas.Save();
        // Clipping comes before scrolling, so the window stands still while the text moves. It is
        // wider by the caret on both sides, like Bleed, or a caret at the end would be cut.
        painter.Canvas.ClipRect(SKRect.Inflate(painter.Box, CaretWidth, 0));
        painter.Canvas.Translate(-_scroll, 0);
        if (Field.IsEditing)
            PaintSelection(painter, accent.WithAlpha(0.35f));
        painter.Canvas.Translate(gap.X, 0);
        _block.Paint(painter, room, Align, isEmpty ? Field.PlaceholderColor ?? ink.WithAlpha(0.5f) : ink);
        painter.Canvas.Translate(-gap.X, 0);
        if (Field.Composition != "")
            PaintComposition(painter, ink);
        if (Field.IsEditing && _showsCaret)
            painter.Fill(SKRect.Create(caret.X, caret.Top, CaretWidth, caret.Height), CaretWidth / 2, accent);
        painter.Canvas.Restore();
        if (Field.IsEditing)
            TellDisplay(caret);
    }

    /// <summary>Shows the caret at once and lets it blink from here on.</summary>
    internal void Wake()
    {
        (_showsCaret, _blink) = (true, 0);
        OnContentChanged();
        if (Field.IsEditing)
            Host.Current.Interface.Start(this);
    }

    internal void MoveCaretByLine(int lines, bool selects)
    {
        Prepare();
        _block.Fit(Room, wraps: true, TextOverflow.Spill);
        var caret = _block.CaretAt(Room, Align, Field.Editor.Caret);
        // Aims at the middle of the wanted line at the caret's present X: with a top of 40 and a
        // height of 20, one line up gives 30, and one down gives 70.
        Field.Editor.MoveTo(_block.PlaceAt(Room, Align, new Vector2(caret.X, caret.Top + caret.Height * (0.5f + lines))), selects);
    }

    bool IMoving.Advance(float seconds)
    {
        // Ends the blinking once editing is over; Wake starts it again.
        if (!Field.IsEditing)
            return false;
        _blink += seconds;
        if (_blink < BlinkSeconds)
            return true;
        (_blink, _showsCaret) = (0, !_showsCaret);
        Repaint();
        return true;
    }

    void IPressable.OnPointerDown(PointerEvent pointer)
    {
        // A field that is not being edited and cannot take the focus ignores the press, and
        // OnDragBegin then refuses the drag as well.
        if (!Field.IsEditing && !((IFocusable)Field).CanFocus)
            return;
        Field.Focus();
        var now = Time.UnscaledNow;
        if (now - _lastPress < PointerDispatcher.DoubleClickSeconds)
            Field.Editor.SelectWordAt(PlaceAt(pointer));
        else
            Field.Editor.MoveTo(PlaceAt(pointer), selects: false);
        // Renewed by each press, so a third quick one selects the word again.
        _lastPress = now;
        Wake();
    }

    void IPressable.OnPointerUp(PointerEvent pointer) { }

    bool IDraggable.OnDragBegin(PointerEvent pointer) => Field.IsEditing;

    void IDraggable.OnDrag(PointerEvent pointer)
    {
        // The anchor stays where the press put it, so the selection stretches from there to the
        // pointer.
        Field.Editor.MoveTo(PlaceAt(pointer), selects: true);
        Wake();
    }

    void IDraggable.OnDragEnd(PointerEvent pointer) { }

    private Align Align => Field.TextAlign ?? (Field.Multiline ? Align.TopLeft : Align.Left);

    private Vector2 Room => Rectangle.Size;

    /// <summary>What is being composed hides the selection, and will replace it.</summary>
    private int ComposedAt => Field.Editor.Selection.Start;

    private int ShownCaret => Field.Composition == "" ? Field.Editor.Caret : ComposedAt + Field.Composition.Length;

    /// <summary>Sets what there is to show; true when that is the placeholder.</summary>
    private bool Prepare()
    {
        var editor = Field.Editor;
        // One dot for each character keeps the editor's places valid in the masked text.
        var text = Field.Password ? new string('•', editor.Text.Length) : editor.Text;
        if (Field.Composition != "")
            text = string.Concat(text.AsSpan(0, ComposedAt), Field.Composition, text.AsSpan(editor.Selection.End));
        var isEmpty = text == "";
        var format = new TextFormat(
            InheritedInk.TextSizeAt(Rectangle),
            Bold: !Field.Light,
            Italic: isEmpty && Field.ItalicPlaceholder,
            Rich: false,
            LineHeight: null,
            Font: Field.Font
        );
        _block.Set(isEmpty ? Field.Placeholder : text, format);
        return isEmpty;
    }

    private int PlaceAt(PointerEvent pointer)
    {
        if (!Rectangle.TryFromScreen(pointer.Position, out var local))
            return 0;
        // The block now holds the placeholder, whose places mean nothing in the empty text.
        if (Prepare())
            return 0;
        _block.Fit(Room, Field.Multiline, TextOverflow.Spill);
        // Adding the scroll undoes the shift made in Paint.
        return _block.PlaceAt(Room, Align, Rectangle.FromTopLeft(local) + new Vector2(_scroll, 0));
    }

    /// <summary>A line longer than the field moves with the caret, and back when it gets shorter.</summary>
    private void Follow(float caret, float end, float width)
    {
        // The least scroll keeps the caret inside the right edge; the most keeps it inside the
        // left and leaves no gap behind the text. With a width of 100, a caret at 150 and an end
        // at 300 they are 54 and 150, so a scroll of 0 becomes 54. For a text that fits, most is
        // negative and the outer Max brings the scroll to 0.
        var (least, most) = (Math.Max(0, caret - width + CaretWidth), Math.Min(caret, end - width + CaretWidth));
        _scroll = Field.IsEditing ? Math.Clamp(_scroll, least, Math.Max(least, most)) : 0;
    }

    private void PaintSelection(Painter painter, Color color)
    {
        var (start, end) = Field.Editor.Selection;
        // While composing, the clause is marked instead; its ends count from the start of the
        // composition.
        if (Field.Composition != "")
            (start, end) = (ComposedAt + Field.Clause.Start, ComposedAt + Field.Clause.End);
        if (start == end)
            return;
        var (from, to) = (_block.CaretAt(Room, Align, start), _block.CaretAt(Room, Align, end));
        // One box for each line: the first starts at the selection, the last stops at its end, and
        // those between span the room. The half unit absorbs rounding in the summed heights.
        for (var top = from.Top; top <= to.Top + 0.5f; top += from.Height)
        {
            var left = top == from.Top ? from.X : 0;
            var right = top + 0.5f >= to.Top ? to.X : Room.X;
            painter.Fill(new SKRect(left, top, right, top + from.Height), 4, color);
        }
    }

    private void PaintComposition(Painter painter, Color ink)
    {
        var from = _block.CaretAt(Room, Align, ComposedAt);
        var to = _block.CaretAt(Room, Align, ShownCaret);
        painter.Fill(new SKRect(from.X, from.Top + from.Height - 3, to.X, from.Top + from.Height), default, ink);
    }

    /// <summary>An input method opens its list of candidates below the caret.</summary>
    private void TellDisplay((float X, float Top, float Height) caret)
    {
        var rect = Rectangle.Rect;
        // The block counts downwards from the top and the rectangle upwards, hence the flip: in a
        // height of 40 from 0, a caret at top 10 and 20 high reaches from 10 to 30.
        var corner = Rectangle.ToScreen(new Vector2(rect.X + caret.X - _scroll, rect.Y + rect.Height - caret.Top - caret.Height));
        var top = Rectangle.ToScreen(new Vector2(rect.X + caret.X - _scroll + CaretWidth, rect.Y + rect.Height - caret.Top));
        Host.Current.Display.EditText(Rect.FromCorners(corner, top));
    }
}
