using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Fills the rows of the list that it stands on with cards, as many to a row as there is room for.</summary>
[Rectangle]
public sealed class Card_Item_Cell : Component
{
    public Vector2 cellSize = new(184, 240);

    /// <summary>Gives the width; the list itself unless the layout names another.</summary>
    public RectTransform? tableRectTransform;

    /// <summary>Gives the gap between cards; the list's row template unless the layout names another.</summary>
    public Panel? horizonLayoutgroup;

    private readonly List<Card_Item> _cards = [];
    private IReadOnlyList<TItem> _items = [];
    private Action<Card_Item, TItem>? _fill;

    /// <summary>Cards in a row; never less than one.</summary>
    [RuntimeState]
    public int constraintCount { get; private set; } = 4;

    private UITableView Table => field ??= GetComponent<UITableView>()!;

    public void SetConstraintCount()
    {
        tableRectTransform ??= GameObject.Rectangle!;
        horizonLayoutgroup ??= Table.prefab.GetComponent<Panel>();
        constraintCount = Math.Max(1, (int)(tableRectTransform.Width / (cellSize.X + (horizonLayoutgroup?.Gap.X ?? 0))));
    }

    /// <param name="fill">Called for each card that comes into view.</param>
    public void Show(IReadOnlyList<TItem> items, Action<Card_Item, TItem> fill)
    {
        _items = items;
        _fill = fill;
        SetConstraintCount();
        Table.Initialize((items.Count + constraintCount - 1) / constraintCount, FillRow);
    }

    /// <summary>Fills the cards in view again.</summary>
    public void Refresh() => Table.ReloadData();

    /// <summary>Empties the list and returns its cards to the pool.</summary>
    public void Clear()
    {
        _items = [];
        _fill = null;
        Table.Initialize(0, FillRow);
        foreach (var card in _cards)
            card.Hide();
        _cards.Clear();
    }

    /// <summary>The card that shows this bag entry; null while it is out of view.</summary>
    public Card_Item? GetCard(long itemID) => _cards.Find(card => card.GameObject.ActiveInHierarchy && card.Data?.id == itemID);

    /// <summary>Brings the row of that item to the top.</summary>
    public void ScrollTo(int item) => Table.ScroolsToY(item / constraintCount * Table.rowHeight);

    // A window that changes its shape has room for more cards, or for fewer.
    protected override void OnLateUpdate()
    {
        var before = constraintCount;
        SetConstraintCount();
        if (constraintCount != before && _fill != null)
            Show(_items, _fill);
    }

    private void FillRow(int row, GameObject line)
    {
        var first = row * constraintCount;
        var count = Math.Clamp(_items.Count - first, 0, constraintCount);
        var cards = line.Transform.Children.Select(static child => child.GameObject.GetComponent<Card_Item>()).OfType<Card_Item>().ToList();
        for (var column = 0; column < count; column++)
            _fill!(column < cards.Count ? cards[column] : SpawnCard(line), _items[first + column]);
        foreach (var spare in cards.Skip(count))
        {
            _cards.Remove(spare);
            spare.Hide();
        }
    }

    private Card_Item SpawnCard(GameObject line)
    {
        var card = Card_Item.Spawn(line.Transform);
        _cards.Add(card);
        return card;
    }
}
