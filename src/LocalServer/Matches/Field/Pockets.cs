using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What a player carries during a match: a fixed number of places, in the order that the player likes.</summary>
internal static class Pockets
{
    private const int Places = 8,
        MaxInOne = 9;

    public static TPlayerGameBag New()
    {
        var bag = new TPlayerGameBag();
        for (var i = 0; i < Places; i++)
            bag.items.Add(new TItem());
        return bag;
    }

    public static TItem? Find(Fighter fighter, long id) => id == 0 ? null : ItemsOf(fighter).Find(item => item.id == id);

    /// <summary>Puts something to others like it, or into a free place; false when there is none.</summary>
    public static bool Put(Fighter fighter, TItem found)
    {
        var items = ItemsOf(fighter);
        var place = items.Find(item => item.dataID == found.dataID && item.count + found.count <= MaxInOne)
            ?? items.Find(item => item.dataID == 0);
        if (place == null)
            return false;
        if (place.dataID == 0)
            (place.id, place.dataID) = (items.Max(item => item.id) + 1, found.dataID);
        place.count += found.count;
        return true;
    }

    public static bool Has(Fighter fighter, int dataID) => ItemsOf(fighter).Exists(item => item.dataID == dataID);

    public static bool IsFull(Fighter fighter) => ItemsOf(fighter).TrueForAll(item => item.dataID != 0);

    public static bool AreEmpty(Fighter fighter) => ItemsOf(fighter).TrueForAll(item => item.dataID == 0);

    public static void Take(TItem item, int count)
    {
        item.count -= count;
        if (item.count <= 0)
            (item.id, item.dataID, item.count) = (0, 0, 0);
    }

    /// <returns>The item row of what it was; null when all pockets are empty.</returns>
    public static int? TakeAny(Fighter fighter)
    {
        if (ItemsOf(fighter).Find(item => item.dataID != 0) is not { } item)
            return null;
        var dataID = item.dataID;
        Take(item, 1);
        return dataID;
    }

    public static void Swap(Fighter fighter, int from, int to)
    {
        var items = ItemsOf(fighter);
        if ((uint)from < (uint)items.Count && (uint)to < (uint)items.Count)
            (items[from], items[to]) = (items[to], items[from]);
    }

    private static List<TItem> ItemsOf(Fighter fighter) => (fighter.RoomRecord.gameBag ??= New()).items;
}
