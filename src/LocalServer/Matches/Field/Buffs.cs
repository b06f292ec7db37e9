using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Buffs: what happens to people for a time. It stands in their records, so that everybody sees it.</summary>
internal sealed class Buffs(Match match)
{
    /// <summary>The buff that hides a fighter from bots.</summary>
    private const int Bag = 5;

    private readonly List<Lasting> _all = [];

    /// <summary>For how many seconds the match has stood still. Clients read the end of a buff off a clock that did not.</summary>
    private double _paused;

    /// <summary>Bots ask at each step, so it allocates nothing.</summary>
    public bool Has(Fighter fighter, int buff)
    {
        foreach (var lasting in _all)
            if (lasting.Fighter == fighter && lasting.Buff == buff)
                return true;
        return false;
    }

    /// <param name="seconds">Instead of what the table says.</param>
    public void Give(Fighter fighter, int buff, float? seconds = null)
    {
        End(fighter, buff); // it begins anew
        var row = Buff.Find(buff);
        var told = new TBuff { dataID = buff };
        var lasting = new Lasting(fighter, told, match.Now + (seconds ?? row.Seconds), fighter.SpeedsSet, row.Speed);
        _all.Add(lasting);
        TellEnd(lasting);
        (fighter.Unit.buffs ??= new TUnitBuffs()).buffs.Add(told);
        fighter.Unit.moveSpeed = (int)(fighter.Unit.moveSpeed * row.Speed);
        if (buff == Bag)
            fighter.SeenFrom = Fighter.Near;
    }

    public void End(Fighter fighter, int buff)
    {
        if (_all.Find(lasting => lasting.Fighter == fighter && lasting.Buff == buff) is { } ended)
            End(ended);
    }

    public void EndAll(Fighter fighter)
    {
        foreach (var lasting in _all.FindAll(lasting => lasting.Fighter == fighter))
            End(lasting);
    }

    /// <summary>Gives or takes a buff that comes and goes with its cause, and tells everybody of a change.</summary>
    /// <returns>False when nothing has changed.</returns>
    public bool Switch(Fighter fighter, int buff, bool isOn)
    {
        if (Has(fighter, buff) == isOn)
            return false;
        if (isOn)
            Give(fighter, buff);
        else
            End(fighter, buff);
        match.Update(fighter);
        return true;
    }

    /// <summary>The match goes on after a break, and so do the buffs.</summary>
    /// <param name="paused">The seconds of all its breaks.</param>
    public void GoOn(double paused)
    {
        _paused = paused;
        _all.ForEach(TellEnd);
        foreach (var fighter in _all.Select(static lasting => lasting.Fighter).Distinct())
            match.Update(fighter);
    }

    public void Step()
    {
        for (var i = _all.Count - 1; i >= 0; i--)
        {
            if (match.Now < _all[i].Until)
                continue;
            var fighter = _all[i].Fighter;
            End(_all[i]);
            match.Update(fighter);
        }
    }

    /// <summary>Writes into the record when a buff ends, in whole seconds and never too early.</summary>
    private void TellEnd(Lasting lasting) => lasting.Told.untilAt = (uint)Math.Ceiling(lasting.Until + _paused);

    private void End(Lasting ended)
    {
        var unit = ended.Fighter.Unit;
        _all.Remove(ended);
        if (ended.Buff == Bag)
            ended.Fighter.SeenFrom = Fighter.Far;
        unit.buffs?.buffs.RemoveAll(buff => buff.dataID == ended.Buff);
        if (ended.SpeedsSet == ended.Fighter.SpeedsSet)
            unit.moveSpeed = (int)Math.Round(unit.moveSpeed / ended.Speed); // each fighter has a speed of its own
    }

    /// <param name="Told">What the record says of it.</param>
    private sealed record Lasting(Fighter Fighter, TBuff Told, double Until, int SpeedsSet, float Speed)
    {
        public int Buff => Told.dataID;
    }

    public void MakeInvulnerable(Fighter fighter, float seconds) => Give(fighter, BuffRows.Safe, seconds);

    /// <summary>Nothing hurts the fighter now.</summary>
    public bool IsInvulnerable(Fighter fighter) => Has(fighter, BuffRows.Safe);
}
