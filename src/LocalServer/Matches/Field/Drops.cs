using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What lies about in a field, for the first who takes it.</summary>
internal sealed class Drops(Match match)
{
    /// <summary>In blocks. It is more than the reach, as what was thrown out of something rolls, which only the clients see.</summary>
    private const float DistanceToTake = 14;

    /// <summary>In blocks. From farther away no client asks for a drop.</summary>
    private const float DistanceOfReach = 6;

    private readonly List<TDropItem> _drops = [];

    /// <summary>
    /// Who has put a drop down and is still beside it. Clients ask for whatever is in reach, so it would be back in the bag at once.
    /// </summary>
    private readonly Dictionary<long, Fighter> _putDown = [];

    private long _next = 1;

    public IReadOnlyList<TDropItem> All => _drops;

    public bool Has(long id) => _drops.Exists(drop => drop.id == id);

    /// <param name="erupts">The drop flies off in some direction.</param>
    /// <returns>The id of the new drop.</returns>
    public long Add(int dataID, Vector3 position, bool erupts, int count = 1)
    {
        var drop = new TDropItem
        {
            id = _next++,
            posX = position.X,
            posY = position.Y,
            posZ = position.Z,
            item = new TItem { dataID = dataID, count = count },
        };
        _drops.Add(drop);
        match.Tell(new DropItemAdded { dropItem = drop, erupt = erupts });
        return drop.id;
    }

    /// <summary>A player leaves something there, and can have it again after going away from it.</summary>
    public void PutDown(Fighter fighter, int dataID, Vector3 position, int count) =>
        _putDown[Add(dataID, position, erupts: false, count)] = fighter;

    public void Step()
    {
        foreach (var (id, fighter) in _putDown)
            if (
                _drops.Find(drop => drop.id == id) is not { } drop
                || Vector3.Distance(fighter.Position, PositionOf(drop)) > DistanceOfReach
            )
                _putDown.Remove(id);
    }

    public bool Take(Fighter fighter, long id)
    {
        if (_drops.Find(drop => drop.id == id) is not { } drop || fighter.Unit.dead || _putDown.GetValueOrDefault(id) == fighter)
            return false;
        if (Vector3.Distance(fighter.Position, PositionOf(drop)) > DistanceToTake || !Pockets.Put(fighter, drop.item!))
            return false;
        Remove(drop);
        match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
        return true;
    }

    public void Clear()
    {
        while (_drops.Count > 0)
            Remove(_drops[^1]);
    }

    private static Vector3 PositionOf(TDropItem drop) => new(drop.posX, drop.posY, drop.posZ);

    private void Remove(TDropItem drop)
    {
        _drops.Remove(drop);
        match.Tell(new DropItemRemoved { dropItemID = drop.id });
    }
}
