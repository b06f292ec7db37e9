namespace Hubbub.Game.Matches;

// What the room knows of its player, and the bag that the player carries in it.
public sealed partial class Room
{
    private readonly List<TItemSafe> _items = [];
    private readonly List<ResourceItem> _traits = [];
    private TPlayer _myTRoomPlayer = new();

    /// <summary>Parts that an update leaves out stay as they were.</summary>
    public TPlayer myTRoomPlayer
    {
        get => _myTRoomPlayer;
        set
        {
            Merge(value);
            GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_UPDATED);
        }
    }

    public IReadOnlyList<TItemSafe> myTRoomPlayerItems => _items;

    /// <summary>Only to be shown: the server puts what they add into the unit's record.</summary>
    public IReadOnlyList<ResourceItem> myTRoomPlayerTraits => _traits;

    /// <summary>Nothing of the room's bag is worn; what is held stands in the unit's record.</summary>
    public static bool IsEquippedGameItem(long itemID) => false;

    public int CountGameItems(long itemID) => _items.Where(item => item.titem.id == itemID).Sum(item => item.safeCount);

    public int CountGameItems() => _items.Count(item => item.titem.dataID != 0);

    public int CountGameItemByDataID(int itemDataID) =>
        _items.Where(item => item.titem.dataID == itemDataID).Sum(item => Math.Max(0, item.safeCount));

    public TItem? GetGameItem(long itemID) => _items.Find(item => item.titem.id == itemID)?.titem;

    public TItem? GetMagazineItem(ResourceItem weapon) => _items.Find(item => weapon.bulletItems.Contains(item.titem.dataID))?.titem;

    /// <summary>Uses one of them; false when there is none.</summary>
    public bool UseGameBagItem(int itemDataID)
    {
        if (_items.Find(item => item.titem.dataID == itemDataID && item.safeCount > 0) is not { } item)
            return false;
        item.AddCount(-1);
        EdgeClient.Get().SendPacket(new UseGameItem { id = item.titem.id });
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_USE_ITEM);
        return true;
    }

    private void Merge(TPlayer update)
    {
        var old = _myTRoomPlayer;
        _myTRoomPlayer = update;
        if (update.game != null)
        {
            _traits.Clear();
            _traits.AddRange(update.game.traits.Select(static id => ResourceItem.Get(id)).OfType<ResourceItem>());
        }
        update.@public ??= old.@public ?? new TPlayerPublic();
        update.@private ??= old.@private;
        update.game ??= old.game ?? new TPlayerGame();
        update.clan ??= old.clan;
        if (update.gameBag == null)
        {
            update.gameBag = old.gameBag;
            return;
        }
        _items.Clear();
        foreach (var item in update.gameBag.items)
            _items.Add(new TItemSafe(item));
    }
}

/// <summary>A place of the bag. What the player has just used is gone at once, before the server says so.</summary>
public sealed class TItemSafe(TItem titem)
{
    public TItem titem { get; } = titem;
    public int safeCount { get; private set; } = titem.count;

    public void AddCount(int change) => titem.count = safeCount += change;
}
