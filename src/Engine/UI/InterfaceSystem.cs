using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// Pointer events, layout and painting of every canvas of a host. Everything follows changes: a page on which nothing happens is neither
/// laid out nor walked through nor painted.
/// </summary>
public sealed class InterfaceSystem : IPainted, IDisposable
{
    /// <summary>Beyond this nothing of a label reaches.</summary>
    private const int Far = 10000;

    /// <summary>Pixels that letters and soft edges may reach beyond the area of their graphic.</summary>
    private const int Overhang = 8;

    private readonly Host _host;
    private readonly List<Canvas> _canvases = [];
    private readonly List<IMoving> _moving = [];
    private readonly PointerDispatcher _pointers;
    private readonly Painter _painter = new();
    private readonly DamagedArea _news = new();
    private readonly LabelLayer _labels;
    private Size _size;
    private Edges _safeMargins;
    private bool _isTouched,
        _isUnsorted;

    public InterfaceSystem(Host host)
    {
        _host = host;
        Focus = new Focus(host);
        Hints = new Hints(host);
        _pointers = new PointerDispatcher(host);
        Icons = new IconBook(host.Content);
        _labels = new LabelLayer(this, _painter);
        var values = host.Templates.Values;
        values.Add(text => Edges.From(values.Numbers(text, 1, 2, 4)));
        values.Add(text =>
            Enum.TryParse<Align>(text.Replace("-", ""), ignoreCase: true, out var align)
                ? align
                : throw new FormatException($"'{text}' is no place; write center, left, top-left and so on")
        );
        values.Add(text => Corners.From(values.Numbers(text, 1, 4)));
        values.Add(text => values.Numbers(text, 3) is var shadow ? new Shadow(shadow[0], shadow[1], shadow[2]) : default);
    }

    /// <summary>Screen pixels at the edges that something covers.</summary>
    public Edges SafeMargins
    {
        get => _safeMargins;
        set
        {
            if (_safeMargins == value)
                return;
            _safeMargins = value;
            foreach (var fitter in _host.Objects.FindAll<SafeArea>())
                fitter.Refresh();
        }
    }

    /// <summary>The screen is higher than wide.</summary>
    public bool IsTall => ScreenSize.Height > ScreenSize.Width;

    /// <summary>That of a minimised window is the one that it had: what opens meanwhile must fit when it is back.</summary>
    internal Size ScreenSize => _host.Display.Size is { IsEmpty: false } shown ? shown : _size;

    /// <summary>The screen's size as of the last layout: only then have things taken their places on it.</summary>
    public Size LaidOutSize => _size;

    /// <summary>Of the screen, in its pixels.</summary>
    internal Vector2 Middle => new Vector2(_host.Display.Size.Width, _host.Display.Size.Height) / 2;

    /// <summary>They have taken on their upright look.</summary>
    public bool IsLaidOutTall => _size.Height > _size.Width;

    /// <summary>For players whom motion disturbs: things fade in and out where they are.</summary>
    public bool LessMotion { get; set; }

    /// <summary>What the keyboard speaks to.</summary>
    public Focus Focus { get; }

    public Hints Hints { get; }

    /// <summary>Every icon that <see cref="Icon.Shape"/> knows.</summary>
    public IEnumerable<string> IconNames => Icons.Names;

    /// <summary>An icon as a square picture, for what shows sprites; null when there is no such icon.</summary>
    public Sprite? PaintIcon(string name, int side, Color main, Color accent, Color ground) =>
        Icons.Find(name) is { } icon ? new Sprite(new ImageTexture(_painter.PaintIcon(icon, side, main, accent, ground))) : null;

    /// <summary>In the order they are painted.</summary>
    internal IReadOnlyList<Canvas> Canvases => _canvases;

    /// <summary>True in the frame after something moved or changed.</summary>
    internal bool HasChanged { get; private set; }

    /// <summary>The labels of the world, painted in a layer of their own below the interface.</summary>
    public IPainted Labels => _labels;

    /// <summary>Screen pixels for one of the reference canvas.</summary>
    internal float Scale => _canvases.Count > 0 ? _canvases[0].Scale : 1;

    internal LayoutQueue Layouts { get; } = new();
    internal DamagedArea Damage { get; } = new();
    internal FontBook Fonts { get; } = new();

    public static bool HasFont(string family) => SkiaSharp.SKFontManager.Default.FontFamilies.Contains(family);

    internal IconBook Icons { get; }

    /// <summary>Something changed since the last <see cref="Paint"/>.</summary>
    public bool NeedsPaint => !Damage.IsEmpty;

    public CoveredArea Covered { get; } = new();

    /// <summary>Something moved or changed: look in this frame what that means for the picture.</summary>
    internal void Touch() => _isTouched = true;

    /// <summary>True while the finger is over a part of the interface that it can touch, or drags one.</summary>
    public bool IsPointerOver(int finger) => _pointers.IsOverInterface(finger);

    /// <summary>The topmost part of the interface under a pixel of the screen, or null.</summary>
    public GameObject? ObjectAt(Vector2 pixel) => _pointers.ObjectAt(pixel);

    /// <summary>Lets a widget move from now on until it says that it has come to rest.</summary>
    internal void Start(IMoving widget)
    {
        if (!_moving.Contains(widget))
            _moving.Add(widget);
    }

    internal void DispatchPointers()
    {
        _pointers.Run();
        Focus.Run();
        var isLookingAtButtons = Focus.FollowsTab || _host.Input.IsHeld(Key.LeftAlt) || _host.Input.IsHeld(Key.RightAlt);
        var isInSight = isLookingAtButtons && Focus.Reached is { } target && Focus.IsReachable(target); // not scrolled away
        var reached = isInSight ? (Focus.Reached as Component)?.GameObject : null;
        Hints.Follow(_pointers.Pointed, reached);
    }

    internal void Layout()
    {
        if (_host.Display.Size != _size)
            Resize(_host.Display.Size);
        for (var i = _moving.Count - 1; i >= 0; i--)
            if (!_moving[i].IsAlive() || !Advance(_moving[i]))
                _moving.RemoveAt(i);
        Layouts.Run();
        HasChanged = _isTouched;
        if (_isTouched && !_size.IsEmpty)
            Survey();
        _labels.Update(HasChanged);
    }

    /// <summary>Something in a tree outside all canvases changed since it was last asked.</summary>
    internal bool HasNews(RectTransform tree)
    {
        _news.Clear();
        Survey(tree, null, new Projection(-Far, Far, 1), SKRectI.Create(Far * 2, Far * 2), _news);
        return !_news.IsEmpty;
    }

    /// <summary>Paints what changed; the canvas still holds what was painted before. The first row is the top one.</summary>
    public void Paint(SKCanvas canvas, Size size)
    {
        if (size != _size)
        {
            Layout();
            Damage.Add(SKRectI.Create(size.Width, size.Height));
        }
        foreach (var part in Damage.Parts)
            _painter.Paint(canvas, part, Projection.Screen(size), _canvases);
        Damage.Clear();
    }

    /// <summary>Paints one graphic for nothing. Whatever painting makes and keeps is then there.</summary>
    internal void Rehearse(SKCanvas canvas, Graphic graphic) => _painter.Rehearse(canvas, graphic, Scale);

    /// <summary>Everything is painted again, for a surface that lost what was on it.</summary>
    public void RepaintAll() => Damage.Add(SKRectI.Create(_size.Width, _size.Height));

    public void Dispose()
    {
        _painter.Dispose();
        Fonts.Dispose();
        Icons.Dispose();
    }

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        OnCanvasChanged(canvas);
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        OnCanvasChanged(canvas);
    }

    internal void Add(WorldLabel label) => _labels.Add(label);

    internal void Remove(WorldLabel label) => _labels.Remove(label);

    internal void Add(LabelFence fence) => _labels.Fences.Add(fence);

    internal void Remove(LabelFence fence) => _labels.Fences.Remove(fence);

    /// <summary>Gives back what is only needed when something fades.</summary>
    internal void Rest() => _painter.ForgetSheets();

    /// <summary>Gets that ready again.</summary>
    internal void Wake(SKCanvas screen) => _painter.PrepareSheet(screen);

    internal void OnCanvasChanged(Canvas canvas)
    {
        _isUnsorted = true;
        canvas.GameObject.Rectangle!.RepaintTree();
    }

    /// <summary>A widget that fails comes to rest, so that it does not hold up the others.</summary>
    private bool Advance(IMoving widget)
    {
        try
        {
            return widget.Advance(_host.Clock.UnscaledDelta);
        }
        catch (Exception exception)
        {
            Log.ErrorOnce($"{widget} failed to move.", exception);
            return false;
        }
    }

    private void Resize(Size size)
    {
        if (size.IsEmpty)
            return; // minimised: keep everything as it is
        _size = size;
        _painter.ForgetSheets();
        foreach (var look in _host.Objects.FindAll<TallLook>(includeInactive: true))
            look.Fit(IsTall);
        foreach (var canvas in _canvases)
            canvas.Refresh();
        foreach (var fitter in _host.Objects.FindAll<SafeArea>())
            fitter.Refresh();
        RepaintAll();
        Touch();
    }

    private void Survey()
    {
        _isTouched = false;
        if (_isUnsorted)
            Sort();
        Covered.Clear(_size);
        var screen = SKRectI.Create(_size.Width, _size.Height);
        var projection = Projection.Screen(_size);
        foreach (var canvas in _canvases)
            if (canvas.IsLayer)
                Survey(canvas.GameObject.Rectangle!, canvas, projection, screen, Damage);
    }

    /// <summary>Compares where everything is with where it was painted. Returns what the tree covers.</summary>
    private SKRectI Survey(RectTransform at, Canvas? layer, in Projection projection, SKRectI clip, DamagedArea damage)
    {
        if (at.Canvas is { IsActiveAndEnabled: true, IsLayer: true } other && other != layer)
            return default;
        if (at.Group is { IsActiveAndEnabled: true, Alpha: 0 })
            clip = default;

        var covered = default(SKRectI);
        if (at.Graphic is { IsActiveAndEnabled: true } graphic)
        {
            covered = SKRectI.Intersect(projection.AreaOf(at, graphic.Bleed), clip);
            graphic.Survey(covered, damage);
            if (layer != null && !covered.IsEmpty && !graphic.IsBlank)
                Covered.Add(SKRectI.Inflate(covered, Overhang, Overhang));
            if (graphic.ClipsChildren)
                clip = SKRectI.Intersect(projection.AreaOf(at, graphic.ClipMargin), clip);
        }
        else
            at.Graphic?.Vanish(damage); // destroyed in this frame, at the end of which it is disabled
        for (var i = 0; i < at.Children.Count; i++)
            if (at.Children[i] is RectTransform { GameObject.ActiveSelf: true } child)
                covered = Union(covered, Survey(child, layer, projection, clip, damage));
        if (at.Group != null)
            at.Group.ShownArea = covered;
        return covered;
    }

    private static SKRectI Union(SKRectI a, SKRectI b) =>
        a.IsEmpty ? b
        : b.IsEmpty ? a
        : SKRectI.Union(a, b);

    /// <summary>By order; among equals the later one lies above.</summary>
    private void Sort()
    {
        _isUnsorted = false;
        for (var i = 1; i < _canvases.Count; i++)
        {
            var canvas = _canvases[i];
            var place = i;
            for (; place > 0 && (_canvases[place - 1].Order ?? 0) > (canvas.Order ?? 0); place--)
                _canvases[place] = _canvases[place - 1];
            _canvases[place] = canvas;
        }
    }
}
