namespace Hubbub.Game.Items;

/// <summary>Small cards that a screen has taken from the pool and gives back together.</summary>
internal sealed class SmallCards
{
    private readonly List<Card_Item_small> _cards = [];

    public void Add(Transform parent, TItem item, Action<TItem> click, bool isSelected = false)
    {
        var card = Card_Item_small.Spawn(parent);
        card.Initialize(item, isSelected);
        card.InitCallback(click);
        _cards.Add(card);
    }

    public void Clear()
    {
        foreach (var card in _cards)
            card.Hide();
        _cards.Clear();
    }
}
