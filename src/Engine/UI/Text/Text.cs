namespace Hubbub.Engine.UI;

/// <summary>
/// Shows a text. Without a size of its own it takes that of its panel; without a colour the panel's ink. Its rectangle follows the text
/// until it is given a size.
/// </summary>
public sealed class Text : TextGraphic;

/// <summary>All of <see cref="UI.Text"/>; a class cannot have a property of its own name, but it can inherit one.</summary>
public abstract class TextGraphic : Graphic
{
    private readonly TextBlock _block = new(Host.Current.Interface.Fonts);
    private string _text = "";
    private string? _font;
    private float? _textSize,
        _lineHeight;
    private bool _light,
        _italic,
        _rich,
        _wraps = true,
        _even;
    private Align _align = Align.Left;
    private TextOverflow _overflow;

    public string Text
    {
        get => _text;
        set => SetContent(ref _text, value ?? "");
    }

    public float? TextSize
    {
        get => _textSize;
        set => SetContent(ref _textSize, value);
    }

    /// <summary>The thinner cut, for texts of more than three lines.</summary>
    public bool Light
    {
        get => _light;
        set => SetContent(ref _light, value);
    }

    public bool Italic
    {
        get => _italic;
        set => SetContent(ref _italic, value);
    }

    /// <summary>Reads the marks of <see cref="RichText"/>. Players' texts go through <see cref="RichText.Escape"/> first.</summary>
    public bool Rich
    {
        get => _rich;
        set => SetContent(ref _rich, value);
    }

    public bool Wraps
    {
        get => _wraps;
        set => SetContent(ref _wraps, value);
    }

    /// <summary>Its lines are about as long as one another, rather than each as long as possible. Those of a centred text always are.</summary>
    public bool Even
    {
        get => _even;
        set => SetContent(ref _even, value);
    }

    /// <summary>From one line to the next, as a share of the size.</summary>
    public float? LineHeight
    {
        get => _lineHeight;
        set => SetContent(ref _lineHeight, value);
    }

    /// <summary>A typeface by name, instead of the house's own. Japanese keeps its face.</summary>
    public string? Font
    {
        get => _font;
        set => SetContent(ref _font, value);
    }

    public Align Align
    {
        get => _align;
        set => Set(ref _align, value);
    }

    public TextOverflow Overflow
    {
        get => _overflow;
        set => SetContent(ref _overflow, value);
    }

    public override Color ShownColor => Color ?? InheritedInk.InkAt(Rectangle);

    /// <summary>It has too little room: it ends in an ellipsis, or a word is broken over two lines.</summary>
    public bool IsCut => Fitted.IsCut || Fitted.BreaksAWord;

    /// <summary>A line in Japanese ends neither with a phrase nor with a word.</summary>
    public bool BreaksAnywhere => !Fitted.EndBetweenWords;

    /// <summary>What its lines cover, in the space of its rectangle.</summary>
    public Rect Extent
    {
        get
        {
            var corner = Fitted.Origin(Rectangle.Size, Align);
            return new Rect(Rectangle.Rect.X + corner.X, Rectangle.Rect.Max.Y - corner.Y - _block.Size.Y, _block.Size.X, _block.Size.Y);
        }
    }

    protected internal override bool IsTouchable => false;
    protected internal override bool Shrinks => true;

    /// <summary>The size that a text would take here with that much width at hand, whether or not this label was ever shown.</summary>
    public Vector2 SizeOf(string text, float width = float.PositiveInfinity)
    {
        using var block = new TextBlock(Host.Current.Interface.Fonts);
        block.Set(text, Format);
        return block.Measure(width);
    }

    /// <summary>The name of the link at a point on the screen, or null.</summary>
    public string? LinkAt(Vector2 screenPoint)
    {
        if (!Rectangle.TryFromScreen(screenPoint, out var point))
            return null;
        return Fitted.LinkAt(Rectangle.Size, Align, Rectangle.FromTopLeft(point));
    }

    protected internal override Vector2? Measure(float width)
    {
        _block.Set(Text, Format);
        return _block.Measure(Wraps && !_block.StaysWhole(width, Wraps, Overflow) ? width : float.PositiveInfinity);
    }

    protected internal override bool IsBlank => Text == "";

    protected internal override void Paint(Painter painter)
    {
        if (Text == "")
            return;
        var ink = ShownColor;
        Fitted.Paint(painter, Rectangle.Size, Align, ink.WithAlpha(ink.A * Alpha));
    }

    protected internal override void OnDestroy() => _block.Dispose();

    private TextFormat Format => new(TextSize ?? InheritedInk.TextSizeAt(Rectangle), !Light, Italic, Rich, LineHeight, Font);

    private TextBlock Fitted
    {
        get
        {
            _block.Set(Text, Format);
            _block.Fit(Rectangle.Size, Wraps, Overflow, Even || Align is Align.Top or Align.Center or Align.Bottom);
            return _block;
        }
    }
}
