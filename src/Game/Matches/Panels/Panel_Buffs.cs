/*
 * Keeps one cell for each buff dataID on the player's unit. Refresh matches _nodes to the unit's
 * list when MY_UNIT_UPDATED arrives, and between those events OnUpdate moves the time on and drops
 * cells whose untilAt has passed.
 */
namespace Hubbub.Game.Matches;

/// <summary>The buffs on the player's unit, and how much of each is over.</summary>
public sealed class Panel_Buffs : EventBehaviour
{
    /// <summary>Stays hidden; each buff is a copy of it.</summary>
    public Cell_Buff prefabBuff = null!;

    private readonly List<Cell_Buff> _nodes = [];

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_UNIT_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        var buffs = unit.tunit.buffs?.buffs ?? [];
        // Copied to an array first, as Remove changes _nodes while the loop runs.
        foreach (var node in _nodes.Where(node => !buffs.Exists(buff => buff.dataID == node.Buff.dataID)).ToArray())
            Remove(node);
        // A known cell takes the new buff, and with it a new untilAt. A buff without a resource
        // row gets no cell.
        foreach (var buff in buffs)
            if (_nodes.Find(node => node.Buff.dataID == buff.dataID) is { } known)
                known.Buff = buff;
            else if (ResourceBuff.Get(buff.dataID) is { } row)
                Add(buff, row);
        foreach (var node in _nodes)
            node.ShowPicks(unit.pvebuffLsit.Count(pick => pick == node.Buff.dataID));
    }

    protected override void OnUpdate()
    {
        var now = EdgeClient.Get().serverTime;
        // Backwards, so that a removal does not shift cells still to be visited.
        for (var i = _nodes.Count - 1; i >= 0; i--)
            if (now > _nodes[i].Buff.untilAt)
                Remove(_nodes[i]);
            else
                _nodes[i].ShowTime(now);
    }

    private void Add(TBuff buff, ResourceBuff row)
    {
        var node = prefabBuff.Clone(prefabBuff.Transform.Parent);
        node.Show(buff, row);
        node.ShowTime(EdgeClient.Get().serverTime);
        _nodes.Add(node);
    }

    private void Remove(Cell_Buff node)
    {
        _nodes.Remove(node);
        node.GameObject.Destroy();
    }
}
