namespace Hubbub.Game.Inventory;

public abstract partial class Panel_Inventory
{
    /// <summary>
    /// The order in which all screens of the bag show items. What is equal in it stands by its kind, the highest number first.
    /// </summary>
    /// <param name="predicate">Which items stay.</param>
    /// <param name="order">0 the newest, 1 the level, 2 the grade; anything else only the kind.</param>
    [return: NotNullIfNotNull(nameof(datas))]
    public static TItem[]? SortingOrderTItem(IEnumerable<TItem>? datas, Func<TItem, bool> predicate, int order, bool isDescending)
    {
        if (datas == null)
            return null;
        var items = datas.Where(predicate).OrderByDescending(static item => item.dataID);
        return [.. isDescending ? items.OrderByDescending(KeyOf) : items.OrderBy(KeyOf)];

        long KeyOf(TItem item) =>
            order switch
            {
                0 => item.id,
                1 => item.level,
                2 => item.GetData()?.grade ?? 0,
                _ => 0,
            };
    }
}
