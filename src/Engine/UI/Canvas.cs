namespace Hubbub.Engine.UI;

/// <summary>
/// The root of a user interface. It is as large as the screen, measured in pixels of the reference size; on it, a world position is
/// the pixel on the screen. Inside another canvas it lifts its part above or below the rest.
/// </summary>
[Rectangle]
public sealed class Canvas : Component
{
    private Vector2 _reference = new(1920, 1080);
    private float? _match;
    private bool _turns = true;
    private int? _order;

    /// <summary>The size that layouts are drawn for.</summary>
    public Vector2 Reference
    {
        get => _reference;
        set
        {
            _reference = value;
            Refresh();
        }
    }

    /// <summary>A portrait screen turns the reference size.</summary>
    public bool TurnsWithScreen
    {
        get => _turns;
        set
        {
            _turns = value;
            Refresh();
        }
    }

    /// <summary>
    /// 0 keeps the reference's width on screens of another shape, 1 its height; none keeps whichever still shows all of it.
    /// </summary>
    public float? Match
    {
        get => _match;
        set
        {
            _match = value;
            Refresh();
        }
    }

    /// <summary>Higher ones lie above. A canvas in another one that has none lies where its place in the hierarchy says.</summary>
    public int? Order
    {
        get => _order;
        set
        {
            if (_order == value)
                return;
            _order = value;
            if (IsActiveAndEnabled)
                Host.Current.Interface.OnCanvasChanged(this);
        }
    }

    /// <summary>The colours and the type size of what stands on no panel that says otherwise.</summary>
    public Color Ink { get; set; } = Color.White;

    public Color Accent { get; set; } = Color.White;
    public float TextSize { get; set; } = 30;

    /// <summary>Screen pixels for one of the canvas.</summary>
    public float Scale { get; private set; } = 1;

    internal bool IsRoot => Transform.Parent?.GameObject.GetComponentInParent<Canvas>() == null;

    /// <summary>True when it is painted in a turn of its own instead of its place in the hierarchy.</summary>
    internal bool IsLayer => _order != null || IsRoot;

    protected internal override void OnEnable()
    {
        Host.Current.Interface.Add(this);
        Refresh();
    }

    protected internal override void OnDisable() => Host.Current.Interface.Remove(this);

    /// <summary>Takes the screen's size; a window that has been minimised from the start has none and changes nothing.</summary>
    internal void Refresh()
    {
        if (GameObject?.Rectangle is not { } rectangle || !IsActiveAndEnabled || !IsRoot)
            return;
        var screen = Host.Current.Interface.ScreenSize;
        if (screen.IsEmpty)
            return;

        var reference =
            TurnsWithScreen && screen.Height > screen.Width != Reference.Y > Reference.X
                ? new Vector2(Reference.Y, Reference.X)
                : Reference;
        var (byWidth, byHeight) = (screen.Width / reference.X, screen.Height / reference.Y);
        Scale = Match is { } match
            ? MathF.Pow(2, float.Lerp(MathF.Log2(byWidth), MathF.Log2(byHeight), match))
            : MathF.Min(byWidth, byHeight);

        var size = new Vector2(screen.Width, screen.Height);
        rectangle.Pivot = new Vector2(0.5f);
        rectangle.SizeDelta = size / Scale;
        rectangle.LocalScale = new Vector3(Scale);
        rectangle.LocalPosition = new Vector3(size / 2, 0);
    }
}
