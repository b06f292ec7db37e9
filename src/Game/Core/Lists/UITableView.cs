namespace Hubbub.Game.Core;

/// <summary>A list whose rows have one length. A grid is one, too: each row then holds a line of cards.</summary>
public sealed class UITableView : ListView
{
    public GameObject prefab = null!;

    /// <summary>The list has one row more at its end, made from <see cref="endPrefab"/>.</summary>
    public bool isEndCell;

    public GameObject? endPrefab;

    /// <summary>False gives every row an object, in view or not.</summary>
    public bool reuseCells = true;

    /// <summary>False makes the list as long as its rows, for a scroll view around it to move.</summary>
    public bool createContent = true;

    /// <summary>Shown instead of a list without rows, once it is known that there are none.</summary>
    public GameObject? emptyCell;

    private float _rowHeight;
    private ItemDelegate? _fill;
    private OnClickDelegate? _onClick;

    public delegate void ItemDelegate(int index, GameObject cell);
    public delegate void OnClickDelegate(int index);

    /// <summary>From one row to the next; the template's own length when none is set.</summary>
    public float rowHeight
    {
        get => _rowHeight > 0 ? _rowHeight : Math.Max(1, OwnLength(prefab));
        set => _rowHeight = value;
    }

    /// <summary>The space after the last row.</summary>
    public float paddingHeight
    {
        get => paddingBottom;
        set => paddingBottom = value;
    }

    /// <summary>The number of rows, the one at the end included.</summary>
    public int Count { get; private set; }

    protected override IReadOnlyList<GameObject?> Templates => [prefab, endPrefab];
    protected override int RowCount => Count;
    protected override bool HearsClicks => _onClick != null;
    protected override bool ShowsAllRows => !reuseCells;

    private bool HasEndRow => isEndCell && endPrefab != null;

    /// <summary>Shows that many rows.</summary>
    /// <param name="fill">Called for each row that comes into view.</param>
    /// <param name="onClick">Called for clicks on a row that is a button.</param>
    /// <param name="isDestroyCell">Makes new objects instead of filling the old ones again.</param>
    public void Initialize(int count, ItemDelegate fill, OnClickDelegate? onClick = null, bool isDestroyCell = false)
    {
        Count = Math.Max(0, count) + (HasEndRow ? 1 : 0);
        _fill = fill;
        _onClick = onClick;
        if (isDestroyCell)
            DestroyCells();
        ReloadData();
    }

    /// <summary>Shows things side by side. The template of a row is a <see cref="GridLine"/>.</summary>
    public void ShowGrid<T>(IReadOnlyList<T> things, Action<GameObject, T> fill)
    {
        var columns = prefab.GetComponent<GridLine>()!.cells.Length;
        Initialize((things.Count + columns - 1) / columns, (row, line) => line.GetComponent<GridLine>()!.Show(things, row, columns, fill));
    }

    /// <summary>Fills the rows in view again.</summary>
    public void ReloadData()
    {
        Reload();
        if (!createContent)
            FitToRows();
        emptyCell?.SetActive(Count == 0);
    }

    public void ScroolsToY(float yPosition) => Jump(yPosition);

    protected override void OnCreate()
    {
        base.OnCreate();
        if (_fill == null)
            emptyCell?.SetActive(false); // a server may still have to say what there is
    }

    protected override int KindOf(int row) => HasEndRow && row == Count - 1 ? 1 : 0;

    protected override float LengthOf(int row) => rowHeight;

    protected override void Fill(int row, GameObject cell) => _fill?.Invoke(row, cell);

    protected override void OnClicked(int row) => _onClick?.Invoke(row);

    private void FitToRows()
    {
        Draggable = false;
        if (Vertical)
            Rectangle.Height = contentView.Height;
        else
            Rectangle.Width = contentView.Width;
        OnScrollUpdated();
    }
}
