using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>A strip of cells that spins to the left like a wheel of fortune and stops with one of them in the middle.</summary>
public sealed class HorizontalSpinner : Panel
{
    /// <summary>Full rounds of the strip before it stops.</summary>
    private const int Rounds = 10;

    public GameObject prefab = null!;
    public int cellSize = 100;

    /// <summary>Divides the time of a spin.</summary>
    public float speed = 100;

    private readonly List<RectTransform> _cells = [];
    private int _count;
    private Action<int, GameObject>? _fill;
    private int _lastTargetIndex;
    private bool _first = true;

    /// <summary>How far the first cell has moved on from the middle.</summary>
    private float _offset;

    public HorizontalSpinner() => Clips = true;

    public bool spinning { get; private set; }

    /// <summary>Fills the strip with so many different cells, as often as it takes to cover the view.</summary>
    public void Init(int count, Action<int, GameObject> fill)
    {
        ClearCells();
        _lastTargetIndex = 0;
        _first = true;
        if (count < 1)
            return;
        (_count, _fill) = (count, fill);
        Rectangle.LayoutNow();
        CoverView();
        Show(0);
    }

    /// <summary>Spins until a cell rests in the middle. While it spins, it hears nothing else.</summary>
    public void Spin(int targetIndex, Action? onCompleted)
    {
        if (spinning)
            return;
        if (_cells.Count == 0)
        {
            onCompleted?.Invoke();
            return;
        }
        var way = (Rounds * _cells.Count + targetIndex - _lastTargetIndex) * CellSize;
        // The strip already rests centred, so the first spin is shorter by that shift only in its time.
        var centring = _first ? (Rectangle.Width - CellSize) / 2 : 0;
        var seconds = Math.Abs(way - centring) / _cells.Count / speed;
        _lastTargetIndex = targetIndex;
        _first = false;
        spinning = true;
        Tween
            .Start(this, static spinner => spinner._offset, static (spinner, offset) => spinner.Show(offset), _offset + way, seconds)
            .OnComplete(() =>
            {
                spinning = false;
                onCompleted?.Invoke();
            });
    }

    /// <summary>Empties the strip, and ends a spin without a word.</summary>
    public void ClearCells()
    {
        this.KillTweens();
        spinning = false;
        foreach (var cell in _cells)
            cell.GameObject.Destroy();
        _cells.Clear();
        _fill = null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        prefab.SetActive(false);
    }

    /// <summary>The view may be wider now, and its middle elsewhere.</summary>
    protected override void Arrange()
    {
        base.Arrange();
        if (_cells.Count == 0)
            return;
        CoverView();
        Show(_offset);
    }

    private float CellSize => Math.Max(1, cellSize);

    private void CoverView()
    {
        for (var needed = MathF.Ceiling(Rectangle.Width / CellSize) + 1; _cells.Count < needed; )
        for (var i = 0; i < _count; i++)
        {
            var cell = Utility.Clone(prefab).Rectangle!;
            cell.AnchorMin = cell.AnchorMin with { X = 0 };
            cell.AnchorMax = cell.AnchorMax with { X = 0 };
            cell.Pivot = cell.Pivot with { X = 0 };
            _fill!(i, cell.GameObject);
            _cells.Add(cell);
        }
    }

    private void Show(float offset)
    {
        var length = _cells.Count * CellSize;
        _offset = Wrap(offset);
        var first = (Rectangle.Width - CellSize) / 2 - _offset;
        for (var i = 0; i < _cells.Count; i++)
        {
            // What has left on one side comes back on the other.
            var place = Wrap(first + (i + 1) * CellSize) - CellSize;
            _cells[i].AnchoredPosition = _cells[i].AnchoredPosition with { X = place };
        }

        float Wrap(float way) => (way % length + length) % length;
    }
}
