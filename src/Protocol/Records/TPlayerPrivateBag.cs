namespace network;

partial class TPlayerPrivateBag
{
    /// <summary>The first entry with that id which is alive at the time given, if one is, and not used up, if that matters.</summary>
    public TItem? Find(long id, double? aliveAt = null, bool notEmpty = false) =>
        items.Find(item => item.id == id && Counts(item, aliveAt, notEmpty));

    /// <summary>The same by the row of the item table.</summary>
    public TItem? FindByDataID(int dataID, double? aliveAt = null, bool notEmpty = false) =>
        items.Find(item => item.dataID == dataID && Counts(item, aliveAt, notEmpty));

    /// <summary>Takes in the new state of an item, in the place of the old one.</summary>
    public void Put(TItem item)
    {
        int index = items.FindIndex(owned => owned.id == item.id);
        if (index < 0)
            items.Add(item);
        else
            items[index] = item;
    }

    private static bool Counts(TItem item, double? aliveAt, bool notEmpty) =>
        (aliveAt is not { } time || item.IsAliveAt(time)) && (!notEmpty || item.count > 0);
}
