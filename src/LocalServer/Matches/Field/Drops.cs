using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What lies about in a field, for the first who takes it.</summary>
internal sealed class Drops(Match match)
{
    /// <summary>What was thrown out of something rolls; each client lets it roll its own way.</summary>
    private const float DistanceToTake = 14;

    private readonly List<TDropItem> _drops = [];
    private long _next = 1;

    public IReadOnlyList<TDropItem> All => _drops;

    public bool Has(long id) => _drops.Exists(drop => drop.id == id);

    /// <param name="erupts">It flies off in some direction.</param>
    /// <returns>What it is called from now on.</returns>
    public long Add(int dataID, Vector3 place, bool erupts, int count = 1)
    {
        var drop = new TDropItem
        {
            id = _next++,
            posX = place.X,
            posY = place.Y,
            posZ = place.Z,
            item = new TItem { dataID = dataID, count = count },
        };
        _drops.Add(drop);
        match.Tell(new DropItemAdded { dropItem = drop, erupt = erupts });
        return drop.id;
    }

    public bool Take(Fighter fighter, long id)
    {
        if (_drops.Find(drop => drop.id == id) is not { } drop || fighter.Unit.dead)
            return false;
        if (
            Vector3.Distance(fighter.Place, new Vector3(drop.posX, drop.posY, drop.posZ)) > DistanceToTake
            || !Pockets.Put(fighter, drop.item!)
        )
            return false;
        Remove(drop);
        match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        return true;
    }

    public void Clear()
    {
        while (_drops.Count > 0)
            Remove(_drops[^1]);
    }

    private void Remove(TDropItem drop)
    {
        _drops.Remove(drop);
        match.Tell(new DropItemRemoved { dropItemID = drop.id });
    }
}
