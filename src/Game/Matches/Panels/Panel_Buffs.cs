using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The buffs on the player's unit, and how much of each is over.</summary>
public sealed class Panel_Buffs : EventBehaviour
{
    /// <summary>Stays hidden; each buff is a copy of it, with an Icon and a Fill.</summary>
    public GameObject prefabBuff = null!;

    private readonly List<BuffNode> _nodes = [];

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
        foreach (var node in _nodes.Where(node => !buffs.Exists(buff => buff.dataID == node.Buff.dataID)).ToArray())
            Remove(node);
        foreach (var buff in buffs)
            if (_nodes.Find(node => node.Buff.dataID == buff.dataID) is { } known)
                known.Buff = buff;
            else if (ResourceBuff.Get(buff.dataID) is { } row)
                Add(buff, row);
    }

    protected override void OnUpdate()
    {
        var now = EdgeClient.Get().serverTime;
        for (var i = _nodes.Count - 1; i >= 0; i--)
            if (now > _nodes[i].Buff.untilAt)
                Remove(_nodes[i]);
            else
                _nodes[i].Show(now);
    }

    private void Add(TBuff buff, ResourceBuff row)
    {
        var cell = Utility.Clone(prefabBuff);
        cell.SetActive(row.visible);
        cell.Get<Image>("Icon")!.Sprite = row.sprite.Get();
        var node = new BuffNode(cell, row, cell.Get<Sweep>("Fill")!) { Buff = buff };
        node.Show(EdgeClient.Get().serverTime);
        _nodes.Add(node);
    }

    private void Remove(BuffNode node)
    {
        _nodes.Remove(node);
        node.Cell.Destroy();
    }

    private sealed record BuffNode(GameObject Cell, ResourceBuff Row, Sweep Fill)
    {
        private const float Shortest = 0.01f;

        /// <summary>As the unit has it now; it may have been renewed.</summary>
        public required TBuff Buff { get; set; }

        public void Show(double now) => Fill.Amount = Math.Clamp(1 - (float)(Buff.untilAt - now) / Math.Max(Row.time, Shortest), 0, 1);
    }
}
