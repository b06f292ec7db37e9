namespace Hubbub.Game.Core;

// Which rows are in view, and what shows them.
public abstract partial class ListView
{
    /// <summary>Where each row begins.</summary>
    private readonly List<float> _places = [];

    private CellPool[] _pools = [];
    private List<ListCell> _cells = [],
        _nextCells = [];
    private int _start;
    private float _length;
    private bool _isStale,
        _isShowing,
        _isReloadDue;

    /// <summary>Tells rows apart when others come before them or go: the keyboard stays with what it has reached.</summary>
    public Func<int, long>? idOf;

    /// <summary>The objects in view, in the order of their rows.</summary>
    public IReadOnlyList<GameObject> cells => [.. _cells.Select(static cell => cell.GameObject)];

    public int CellCount => _cells.Count;

    /// <summary>Where the last row ends.</summary>
    public float totalRowsHeight => _length - paddingBottom;

    /// <summary>Where a row begins; for one beyond the last, where that ends.</summary>
    public float GetRowOffset(int index) => _places.GetSafe(index, totalRowsHeight);

    public float GetRowHeight(int index) => (index + 1 < _places.Count ? _places[index + 1] - Between : totalRowsHeight) - _places[index];

    public int FirstRowInView => Math.Max(0, CountUpTo(Along(Offset)) - 1);

    /// <summary>The next reload makes new objects instead of filling these again.</summary>
    protected void DestroyCells()
    {
        foreach (var cell in _cells)
            cell.GameObject.Destroy();
        _cells.Clear();
    }

    private void MeasureRows()
    {
        _places.Clear();
        var place = Head;
        for (int row = 0, count = RowCount; row < count; row++)
        {
            if (place > paddingTop)
                place += Between;
            _places.Add(place);
            place += LengthOf(row);
        }
        _length = place + paddingBottom;
    }

    /// <summary>Its row may have another number now.</summary>
    private void FollowKeyboard()
    {
        if (idOf == null)
            return;
        var reached = _cells.Find(static cell => cell.HasKeyboard)
            ?? _pools.Select(static pool => pool.Kept).FirstOrDefault(static cell => cell != null);
        for (var row = 0; reached != null && row < _places.Count; row++)
            if (idOf(row) == reached.ID)
                reached.Row = row;
    }

    /// <summary>Brings the objects in step with the rows in view.</summary>
    public void OnScrollUpdated()
    {
        // A row that is laid out while it is filled leads back to here; what that changes is seen to in the next frame.
        if (_isShowing || _isReloadDue || !GameObject.ActiveInHierarchy)
            return;
        var (start, end) = RowsInView();
        if (!_isStale && start == _start && end == _start + _cells.Count)
            return;

        _isShowing = true;
        try
        {
            ShowRows(start, end);
        }
        finally
        {
            _isShowing = false;
        }
    }

    private void ShowRows(int start, int end)
    {
        // These rows keep their objects as they are.
        var (from, to) = (Math.Max(start, _start), Math.Min(end, _start + _cells.Count));
        if (_isStale || from >= to)
            (from, to) = (start, start);
        _isStale = false;
        for (var i = 0; i < _cells.Count; i++)
            if (_start + i < from || _start + i >= to)
                _cells[i].Leave();

        _nextCells.Clear();
        for (var row = start; row < end; row++)
            if (row >= from && row < to)
                _nextCells.Add(_cells[row - _start]);
            else if (!_isReloadDue)
                _nextCells.Add(Enter(row));
        (_cells, _nextCells, _start) = (_nextCells, _cells, start);
        Sort(from - start, to - start);
        foreach (var pool in _pools)
            pool.HideRest();
    }

    /// <summary>Tab goes through the cells in the order of the hierarchy. Those from one place to the other have kept theirs.</summary>
    private void Sort(int from, int to)
    {
        for (var i = Math.Min(from, _cells.Count - 1); i > 0; i--)
            if (PlaceOf(i - 1) > PlaceOf(i))
                _cells[i - 1].GameObject.Transform.SiblingIndex = PlaceOf(i);
        for (var i = Math.Max(to, 1); i < _cells.Count; i++)
            if (PlaceOf(i) < PlaceOf(i - 1))
                _cells[i].GameObject.Transform.SiblingIndex = PlaceOf(i - 1);

        int PlaceOf(int cell) => _cells[cell].GameObject.Transform.SiblingIndex;
    }

    private ListCell Enter(int row)
    {
        var cell = _pools[KindOf(row)].Take(this, row);
        (cell.Row, cell.ID) = (row, idOf?.Invoke(row) ?? row);
        var box = cell.GameObject.Rectangle!;
        Hang(box, _places[row]); // a row that looks different upright has lost its place when the screen turned
        if (expandSize && Vertical)
            box.Height = GetRowHeight(row);
        else if (expandSize)
            box.Width = GetRowHeight(row);
        if (HearsClicks)
            cell.ListenToClicks();
        try
        {
            Fill(row, cell.GameObject);
        }
        catch (Exception exception)
        {
            Log.Error($"Row {row} of {this} could not be filled.", exception);
        }
        return cell;
    }

    private (int Start, int End) RowsInView()
    {
        if (ShowsAllRows)
            return (0, _places.Count);
        var start = FirstRowInView;
        return (start, Math.Max(start, CountUpTo(Along(Offset) + Along(Rectangle.Size))));
    }

    /// <summary>How many rows begin there or before.</summary>
    private int CountUpTo(float place)
    {
        var (low, high) = (0, _places.Count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (_places[middle] <= place)
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }
}
