namespace Hubbub.Engine.UI;

// Resting on whole pages only.
public partial class ScrollView
{
    private const float PageSeconds = 0.3f;

    /// <summary>A throw faster than this turns the page, however short it is.</summary>
    private const float TurningSpeed = 400;

    private float _pageSize,
        _turned;
    private int _page;

    /// <summary>The length of a page along the way it scrolls; 0 lets the content rest anywhere.</summary>
    public float PageSize
    {
        get => _pageSize;
        set => _pageSize = Math.Max(0, value);
    }

    public int PageCount =>
        PageSize > 0 && Content is { } content ? Math.Max(1, (int)MathF.Ceiling(Along(content.Size) / PageSize - 0.01f)) : 1;

    /// <summary>The page in view, or the one it is on its way to.</summary>
    public int Page => Math.Clamp(_page, 0, PageCount - 1);

    /// <summary>Hears the number of a page that comes into view.</summary>
    public Signal<int> PageChanged { get; } = new();

    public void GoToPage(int page, bool animated = true)
    {
        page = Math.Clamp(page, 0, PageCount - 1);
        var offset = page * PageSize;
        ScrollTo(Horizontal ? new Vector2(offset, Offset.Y) : new Vector2(Offset.X, offset), animated ? PageSeconds : 0);
        if (_page == page)
            return;
        _page = page;
        PageChanged.Invoke(page);
    }

    /// <summary>One page for each notch. A touchpad moves the wheel by small parts of one.</summary>
    private void TurnPages(float notches)
    {
        _turned += notches;
        var pages = (int)_turned;
        _turned -= pages;
        if (pages != 0)
            GoToPage((int)MathF.Round(Along(_isOnWay ? _wayTo : Offset) / PageSize) - pages);
    }

    private void SnapToPage()
    {
        var speed = Along(_velocity);
        var place = Along(Offset) / PageSize;
        GoToPage(
            (int)(
                MathF.Abs(speed) < TurningSpeed ? MathF.Round(place)
                : speed > 0 ? MathF.Ceiling(place)
                : MathF.Floor(place)
            )
        );
    }

    private float Along(Vector2 vector) => Horizontal ? vector.X : vector.Y;
}
