using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.UI;

/// <summary>
/// A plate that other things stand on: panels, cards, chips, bubbles, badges, and, without a colour, just a group. It can arrange its
/// children and gives them their colours.
/// </summary>
public partial class Panel : Graphic, IMoving
{
    private const float TailSeconds = 0.14f;

    private Plate _plate;
    private Glide _tail = new(1);
    private Color? _ink,
        _accent;
    private float? _textSize,
        _iconSize;
    private bool _clips;

    public Color? ColorBelow
    {
        get => _plate.ColorBelow;
        set => Set(ref _plate.ColorBelow, value);
    }

    public Corners Corners
    {
        get => _plate.Corners;
        set => Set(ref _plate.Corners, value);
    }

    /// <summary>The height of the darker edge below the face, which makes a key of it.</summary>
    public float Lip
    {
        get => _plate.Lip;
        set => SetContent(ref _plate.Lip, value);
    }

    public Color LipColor
    {
        get => _plate.LipColor;
        set => Set(ref _plate.LipColor, value);
    }

    /// <summary>The opacity of the light line along the upper edge.</summary>
    public float Shine
    {
        get => _plate.Shine;
        set => Set(ref _plate.Shine, value);
    }

    /// <summary>The width of the line inside the edge.</summary>
    public float Ring
    {
        get => _plate.Ring;
        set => Set(ref _plate.Ring, value);
    }

    public Color RingColor
    {
        get => _plate.RingColor;
        set => Set(ref _plate.RingColor, value);
    }

    /// <summary>The width of the line around the plate.</summary>
    public float Halo
    {
        get => _plate.Halo;
        set => Set(ref _plate.Halo, value);
    }

    public Color HaloColor
    {
        get => _plate.HaloColor;
        set => Set(ref _plate.HaloColor, value);
    }

    public Shadow Shadow
    {
        get => _plate.Shadow;
        set => Set(ref _plate.Shadow, value);
    }

    /// <summary>The size of the two falling blocks that make a bubble of it, against those of a title; 0 for none.</summary>
    public float Tail
    {
        get => _plate.Tail;
        set => Set(ref _plate.Tail, value);
    }

    /// <summary>From the left edge to the tail.</summary>
    public float TailAt
    {
        get => _plate.TailAt;
        set => Set(ref _plate.TailAt, value);
    }

    /// <summary>The colour of text and icons on it; those of the panel below when there is none.</summary>
    public Color? Ink
    {
        get => _ink;
        set => SetForChildren(ref _ink, value);
    }

    /// <summary>The second colour of icons on it.</summary>
    public Color? Accent
    {
        get => _accent;
        set => SetForChildren(ref _accent, value);
    }

    /// <summary>The size of texts on it.</summary>
    public float? TextSize
    {
        get => _textSize;
        set
        {
            if (_textSize == value)
                return;
            _textSize = value;
            GameObject?.Rectangle?.InvalidateTree();
        }
    }

    /// <summary>The size of icons on it; a quarter larger than its texts when there is none.</summary>
    public float? IconSize
    {
        get => _iconSize;
        set
        {
            if (_iconSize == value)
                return;
            _iconSize = value;
            GameObject?.Rectangle?.InvalidateTree();
        }
    }

    /// <summary>Shows its children only inside its shape.</summary>
    public bool Clips
    {
        get => _clips;
        set => SetForChildren(ref _clips, value);
    }

    public override Color ShownColor => ShownPlate.Color ?? Maths.Color.Clear;
    internal virtual Color? ShownInk => _ink;
    internal virtual Color? ShownAccent => _accent;

    /// <summary>The plate as it is now: pressed, switched off, chosen.</summary>
    protected virtual Plate ShownPlate => _plate with { Color = Color, TailShown = _tail.Value };

    /// <summary>How far the face has sunk into its lip.</summary>
    protected virtual float Sink => 0;

    protected internal override bool IsTouchable => Color != null || Hint != "";
    protected internal override bool ClipsChildren => _clips;
    protected internal override Corners ClipCorners => _plate.Corners;
    protected internal override Edges Bleed => ShownPlate.Bleed;
    protected internal override bool IsBlank => !PaintsOver && (Alpha == 0 || ShownPlate.IsBlank);

    // The blocks of a bubble's tail fall out of it one after the other.
    protected internal override void OnEnable()
    {
        base.OnEnable();
        if (Tail <= 0 || Host.Current.Interface.LessMotion)
            return;
        _tail = new Glide(0);
        _tail.To(1, TailSeconds, Ease.Linear);
        Host.Current.Interface.Start(this);
    }

    bool IMoving.Advance(float seconds) => Advance(seconds);

    /// <summary>Moves what is on its way; false when all has come to rest.</summary>
    private protected virtual bool Advance(float seconds)
    {
        if (!_tail.Advance(seconds))
            return false;
        Repaint();
        return true;
    }

    protected internal override void Paint(Painter painter)
    {
        var plate = ShownPlate;
        if (plate.Color == null && plate.Ring == 0 && plate.Halo == 0)
            return;
        plate.Lip -= Sink;
        painter.Draw(plate, painter.Box with { Top = Sink }, Alpha);
    }

    /// <summary>For what also changes how the children look.</summary>
    protected void SetForChildren<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        GameObject?.Rectangle?.RepaintTree();
    }
}
