namespace Hubbub.Game.Matches;

// The player as the room knows him, and the bag that he carries in it.
public sealed partial class Room
{
    private readonly List<TItemSafe> _items = [];

    /// <summary>Parts that an update leaves out stay as they were.</summary>
    public TPlayer myTRoomPlayer { get; private set; } = new();

    public IReadOnlyList<TItemSafe> myTRoomPlayerItems => _items;

    public int CountGameItems() => _items.Count(item => item.titem.dataID != 0);

    public int CountGameItemByDataID(int itemDataID) =>
        _items.Where(item => item.titem.dataID == itemDataID).Sum(item => Math.Max(0, item.count));

    public TItem? GetGameItem(long itemID) => _items.Find(item => item.titem.id == itemID)?.titem;

    public TItem? GetMagazineItem(ResourceItem weapon) => _items.Find(item => weapon.bulletItems.Contains(item.titem.dataID))?.titem;

    /// <summary>Uses one of them; false when there is none.</summary>
    public bool UseGameBagItem(int itemDataID)
    {
        if (_items.Find(item => item.titem.dataID == itemDataID && item.count > 0) is not { } item)
            return false;
        item.AddCount(-1);
        EdgeClient.Get().SendPacket(new UseGameItem { id = item.titem.id });
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_USE_ITEM);
        return true;
    }

    private void HandleMyPlayer(TPlayer update)
    {
        Take(update);
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_UPDATED);
    }

    private void Take(TPlayer update)
    {
        var old = myTRoomPlayer;
        myTRoomPlayer = update;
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
    public int count { get; private set; } = titem.count;

    public void AddCount(int change) => titem.count = count += change;
}
