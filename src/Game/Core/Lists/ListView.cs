using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>
/// A list of any length that has objects only for the rows in view. An object that leaves the view shows the next row that comes in, so the
/// code that fills a row sets everything that differs between rows. A hidden list is filled when it shows.
/// </summary>
public abstract partial class ListView : ScrollView
{
    /// <summary>Further from its end than this, somebody is reading and must not be moved.</summary>
    private const float RestingDistance = 60;

    public float paddingTop,
        paddingBottom;

    /// <summary>Each object becomes as long as its row.</summary>
    public bool expandSize;

    /// <summary>The rows hang on the end of the list: it rests there, and what is added pushes the others up.</summary>
    public bool reverseScroll;

    private RectTransform? _content;

    /// <summary>The shape of the screen that the rows were measured for.</summary>
    private bool? _wasTall;

    /// <summary>What moves; the rows lie on it.</summary>
    public RectTransform contentView
    {
        get
        {
            if (_content == null)
                SetUp();
            return _content;
        }
    }

    public bool dragging => IsDragging;

    /// <summary>Somebody looks at rows far from the end.</summary>
    public bool scrolling => Along(contentView.Size) - Along(Rectangle.Size) - Along(Offset) > RestingDistance;

    /// <summary>The player goes through the rows in view with the keys.</summary>
    public bool HasKeyboard => _cells.Exists(static cell => cell.HasKeyboard);

    /// <summary>One for each kind of row.</summary>
    protected abstract IReadOnlyList<GameObject?> Templates { get; }

    protected abstract int RowCount { get; }

    /// <summary>What the first row keeps clear.</summary>
    protected virtual float Head => paddingTop;

    protected virtual float Between => 0;

    /// <summary>False leaves the buttons of the rows to the code that fills them.</summary>
    protected virtual bool HearsClicks => true;

    protected virtual bool ShowsAllRows => false;

    protected abstract int KindOf(int row);

    /// <summary>Asked once for each row at every reload.</summary>
    protected abstract float LengthOf(int row);

    protected abstract void Fill(int row, GameObject cell);
    protected abstract void OnClicked(int row);

    public override void Rewind()
    {
        StopMoving();
        _content?.AnchoredPosition = Vector2.Zero; // the rows hang on the end where the list rests
    }

    public override void Arrive()
    {
        base.Arrive();
        OnScrollUpdated();
    }

    public void ScrollsToTop() => Jump(0);

    public void ScrollsToBottom() => Jump(float.MaxValue);

    /// <summary>Rows have come, gone or changed: all in view are filled afresh.</summary>
    protected void Reload()
    {
        if (_isShowing)
        {
            _isReloadDue = true; // somebody who fills a row has changed the list; the rows in hand are of the old one
            return;
        }
        _isReloadDue = false;
        var content = contentView;
        MeasureRows();
        FollowKeyboard();
        _isStale = true;
        _wasTall = Host.Current.Interface.IsLaidOutTall;

        var isShorter = _length < Along(content.Size);
        content.SizeDelta = Vertical ? new Vector2(0, _length) : new Vector2(_length, 0);
        if (isShorter && !IsDragging)
            MoveTo(Along(Offset)); // or the view would look beyond the end
        OnScrollUpdated();
    }

    /// <summary>Brings that place to the beginning of the view, as far as the ends allow.</summary>
    protected void Jump(float place)
    {
        Rectangle.LayoutNow(); // a list that was just opened has no size yet
        MoveTo(place);
        OnScrollUpdated();
    }

    /// <summary>Brings a row into the middle of the view, as far as the ends allow.</summary>
    protected void JumpToRow(int row)
    {
        Rectangle.LayoutNow();
        MoveTo(_places[row] + (GetRowHeight(row) - Along(Rectangle.Size)) / 2);
        OnScrollUpdated();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (_content == null)
            SetUp();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (_isReloadDue || _wasTall is { } wasTall && wasTall != Host.Current.Interface.IsLaidOutTall)
            Reload();
        OnScrollUpdated();
    }

    protected override void Arrange()
    {
        base.Arrange();
        OnScrollUpdated(); // the view may have another size
    }

    /// <summary>Runs once, before the first row.</summary>
    [MemberNotNull(nameof(_content))]
    protected virtual void SetUp()
    {
        Horizontal = !Vertical;
        _pools = [.. Templates.Select(static template => new CellPool(template))];
        _content = GameObject.CreateRectangle("Content", Transform).Rectangle!;
        var end = reverseScroll ? 1 : 0;
        _content.AnchorMin = _content.Pivot = Vertical ? new Vector2(0, 1 - end) : new Vector2(end, 0);
        _content.AnchorMax = Vertical ? new Vector2(1, 1 - end) : new Vector2(end, 1);
        _content.SizeDelta = Vector2.Zero;
        _content.AnchoredPosition = Vector2.Zero;
        Content = _content;
    }

    /// <summary>Hangs something on the beginning of the content. Across the list it lies as before.</summary>
    protected void Hang(RectTransform box, float place)
    {
        if (box.Parent != contentView)
            box.SetParent(contentView, keepWorldPlacement: false);
        box.AnchorMin = Vertical ? box.AnchorMin with { Y = 1 } : box.AnchorMin with { X = 0 };
        box.AnchorMax = Vertical ? box.AnchorMax with { Y = 1 } : box.AnchorMax with { X = 0 };
        box.Pivot = Vertical ? box.Pivot with { Y = 1 } : box.Pivot with { X = 0 };
        Put(box, place);
    }

    /// <summary>The length that a template was given; 0 when it follows its content.</summary>
    protected float OwnLength(GameObject? template)
    {
        if (template?.Rectangle is not { } box || (box.FollowsContent & (Vertical ? Axes.Vertical : Axes.Horizontal)) != 0)
            return 0;
        return Along(box.AnchorMin) == Along(box.AnchorMax) ? Along(box.Size) : 0;
    }

    private void Put(RectTransform box, float place) =>
        box.AnchoredPosition = Vertical ? box.AnchoredPosition with { Y = -place } : box.AnchoredPosition with { X = place };

    private void MoveTo(float place) => ScrollTo(Vertical ? new Vector2(0, place) : new Vector2(place, 0));

    private float Along(Vector2 vector) => Vertical ? vector.Y : vector.X;
}
