/*
 * Keeps a row of spawned cards and reuses them: Show first makes their number equal to that of the
 * badges, then refills them by position, so one card can stand for another badge after each call.
 */
namespace Hubbub.Game.Inventory;

/// <summary>The small cards of a list of badges.</summary>
internal sealed class BadgeCards
{
    private readonly List<Card_Item_small> _cards = [];

    public void Show(Transform parent, TItem[] badges, Predicate<long> isSelected, Action<TItem> onClick)
    {
        KeepOnly(badges.Length);
        while (_cards.Count < badges.Length)
            _cards.Add(Card_Item_small.Spawn(parent));
        foreach (var (card, badge) in _cards.Zip(badges))
        {
            card.Initialize(badge, isSelected(badge.id));
            card.InitCallback(onClick);
        }
    }

    public Card_Item_small? Find(long id) => _cards.Find(card => card.Data?.id == id);

    /// <summary>
    /// With five cards and three badges, the last two are hidden and dropped, and the first three
    /// stay for reuse.
    /// </summary>
    private void KeepOnly(int count)
    {
        while (_cards.Count > count)
        {
            _cards[^1].Hide();
            _cards.RemoveAt(_cards.Count - 1);
        }
    }
}
