using Hubbub.Engine.Templates;

namespace Hubbub.Game.Items;

/// <summary>Shows items as a grid of cards. It stands on the list, whose rows are as many cards wide as there is room for.</summary>
[Rectangle]
public sealed class Card_Item_Cell : Component
{
    public Vector2 cellSize = new(184, 208);

    /// <summary>Between two cards of a row.</summary>
    public float gap = 20;

    private UITableView _table = null!;
    private IReadOnlyList<TItem> _items = [];
    private Action<Card_Item, TItem>? _fill;

    /// <summary>Cards in a row.</summary>
    [RuntimeState]
    public int constraintCount { get; private set; } = 1;

    /// <param name="fill">Called for each card that comes into view.</param>
    public void Show(IReadOnlyList<TItem> items, Action<Card_Item, TItem> fill)
    {
        (_items, _fill) = (items, fill);
        SetConstraintCount();
        _table.Initialize((items.Count + constraintCount - 1) / constraintCount, FillRow);
    }

    /// <summary>Fills the cards in view again.</summary>
    public void Refresh() => _table.ReloadData();

    /// <summary>Brings the row of that item to the top.</summary>
    public void ScrollTo(int item) => _table.ScroolsToY(item / constraintCount * _table.rowHeight);

    protected override void OnCreate() => _table = GetComponent<UITableView>()!;

    // A screen that turns has room for more, or for fewer.
    protected override void OnLateUpdate()
    {
        var before = constraintCount;
        SetConstraintCount();
        if (constraintCount != before && _fill != null)
            Show(_items, _fill);
    }

    private void SetConstraintCount() => constraintCount = Math.Max(1, (int)((GameObject.Rectangle!.Width + gap) / (cellSize.X + gap)));

    private void FillRow(int row, GameObject line)
    {
        var cards = CardsOf(line).ToList();
        for (var column = 0; column < Math.Max(constraintCount, cards.Count); column++)
        {
            if (column == cards.Count)
                cards.Add(Card_Item.Spawn(line.Transform)!);
            var (card, place) = (cards[column], row * constraintCount + column);
            var isShown = column < constraintCount && place < _items.Count;
            card.SetActive(isShown);
            if (!isShown)
                continue;
            card.Transform.LocalScale = Vector3.One;
            _fill!(card, _items[place]);
        }
    }

    private static IEnumerable<Card_Item> CardsOf(GameObject line) =>
        line.Transform.Children.Select(static child => child.GameObject.GetComponent<Card_Item>()).OfType<Card_Item>();
}
