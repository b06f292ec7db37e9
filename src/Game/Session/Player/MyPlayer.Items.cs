namespace Hubbub.Game.Session;

// What the player owns and wears. Several entries of the bag may be of one kind; the questions are answered by the first that fits.
public sealed partial class MyPlayer
{
    public bool hasMonthlyPass => GetItemByDataID(ItemIDs.MONTHLY_PASS, checkUntilAt: true, checkCount: true) != null;

    /// <summary>The level of the best weapon; one that the player does not own counts as the first.</summary>
    public int maxWeaponLevel =>
        ResourceManager
            .Get()
            .GetItemsByType(ResourceItem.Type.WEAPON)
            .Where(row => row.category > 0)
            .Select(row => GetItemByDataID(row.id, checkUntilAt: false, checkCount: false)?.level ?? 1)
            .DefaultIfEmpty(1)
            .Max();

    /// <param name="checkUntilAt">Leaves out what has expired.</param>
    /// <param name="checkCount">Leaves out what is used up.</param>
    public TItem? GetItemByDataID(int itemDataID, bool checkUntilAt, bool checkCount)
    {
        foreach (var item in bag) // weapons ask in every frame, and a search with a condition would make garbage
            if (item.dataID == itemDataID && IsUsable(item, checkUntilAt, checkCount))
                return item;
        return null;
    }

    /// <summary>The same by the entry's own id.</summary>
    public TItem? GetItem(long id, bool checkUntilAt, bool checkCount) =>
        bag.Find(item => item.id == id && IsUsable(item, checkUntilAt, checkCount));

    /// <summary>How many there are in that entry, or how much of a currency the player has.</summary>
    public int GetItemCountByDataID(int itemDataID, bool checkUntilAt, bool checkCount) =>
        itemDataID switch
        {
            ItemIDs.RED_SOUL => int.CreateSaturating(wallet.redSoul),
            ItemIDs.RUBY => 0,
            ItemIDs.COIN => int.CreateSaturating(wallet.gold),
            _ => GetItemByDataID(itemDataID, checkUntilAt, checkCount)?.count ?? 0,
        };

    /// <param name="checkUntilAt">Only a date that is still to come counts, so that what lasts for ever does not.</param>
    public bool HasItem(int itemDataID, bool checkUntilAt) =>
        bag.Exists(item => item.dataID == itemDataID && (!checkUntilAt || WorldClient.Get().serverTime <= item.untilAt));

    /// <summary>Over all entries of that kind.</summary>
    public int CountItems(int itemDataID) => bag.Where(item => item.dataID == itemDataID).Sum(item => item.count);

    public bool IsEquipped(long id)
    {
        var self = @public;
        var clothes = tplayer.clothes;
        ReadOnlySpan<TItem?> worn =
        [
            self.avatar,
            self.zombieAvatar,
            self.stoneAvatar,
            self.nameColorAvatar,
            self.nametag,
            self.title,
            self.storyWeapon,
            self.storySkill,
            clothes?.hat,
            clothes?.hatSkin,
            clothes?.face,
            clothes?.faceSkin,
            clothes?.back,
            clothes?.backSkin,
            clothes?.trail,
            clothes?.armor,
        ];
        foreach (var item in worn)
            if (item?.id == id)
                return true;
        return false;
    }

    public bool IsEquippedByDataID(int dataID) => bag.Exists(item => item.dataID == dataID && IsEquipped(item.id));

    /// <summary>What everything worn adds to a stat, a <see cref="ZimoStatType"/>.</summary>
    public float GetOptionData(int type)
    {
        var clothes = tplayer.clothes;
        var sum = 0f;
        foreach (var item in (ReadOnlySpan<TItem?>)[clothes?.hat, clothes?.face, clothes?.back, clothes?.avatar])
        foreach (var option in item?.options ?? [])
            if (option.statID == type)
                sum += option.value;
        return sum;
    }

    /// <summary>Puts a newer record in the place of the one with its id, if there is one.</summary>
    public TItem UpdateMyItem(TItem target)
    {
        var place = bag.FindIndex(item => item.id == target.id);
        if (place >= 0)
            bag[place] = target;
        return target;
    }

    /// <summary>Takes items out of the bag at once; false, and no change, when there are not so many. Stones never run out.</summary>
    /// <param name="sendSync">Tells the server, unless it knows already.</param>
    public bool UseItem(TItem? titem, int count, bool sendSync)
    {
        if (titem == null || titem.id == 0 || count < 1 || titem.count < count)
            return false;
        if (titem.dataID == ItemIDs.STONE)
            return true;
        titem.count -= count;
        if (sendSync)
            WorldClient.Get().SendPacket(new SyncUseItemCount { itemID = titem.id, count = count });
        return true;
    }

    public bool UseItem(long itemID, int count, bool sendSync, bool checkUntilAt) =>
        UseItem(GetItem(itemID, checkUntilAt, checkCount: false), count, sendSync);

    public bool UseItemByDataID(int itemDataID, int count, bool sendSync, bool checkUntilAt) =>
        UseItem(GetItemByDataID(itemDataID, checkUntilAt, checkCount: false), count, sendSync);

    /// <summary>Asks the server to use an item. The action runs when it did; otherwise the player reads why not.</summary>
    public void SendUseCashItem(long id, Action? onSuccess, bool withLoading, Action? onEnd = null) =>
        WorldClient.Get().Ask<UseCashItem.Result>(new UseCashItem { itemID = id }, _ => onSuccess?.Invoke(), withLoading, onEnd: onEnd);

    public bool SendUseCashItemByDataID(int dataID, Action? onSuccess, bool withLoading, Action? onEnd = null)
    {
        if (GetItemByDataID(dataID, checkUntilAt: false, checkCount: false) is not { } item)
            return false;
        SendUseCashItem(item.id, onSuccess, withLoading, onEnd);
        return true;
    }

    private static bool IsUsable(TItem item, bool checkUntilAt, bool checkCount) =>
        (!checkUntilAt || item.IsAliveAt(WorldClient.Get().serverTime)) && (!checkCount || item.count >= 1);

    private void TakeItem(TItem item)
    {
        var place = bag.FindIndex(other => other.id == item.id);
        if (place >= 0)
            bag[place] = item;
        else
            bag.Add(item);
    }
}
