namespace Hubbub.Game.Units;

/// <summary>
/// How ready the player's skills are. A skill has one charge or several; used ones come back one after the other, a cool time each.
/// </summary>
/// <param name="getCoolTime">Seconds for a skill's charge, as things are now.</param>
/// <param name="getStackCount">How many charges a skill has.</param>
/// <param name="getNow">The match's clock.</param>
public sealed class SkillCoolings(Func<int, float> getCoolTime, Func<int, int> getStackCount, Func<double> getNow)
{
    private readonly Dictionary<int, Record> _records = [];

    public bool CanUse(int skillID) => !_records.ContainsKey(skillID) || CountReady(skillID) > 0;

    public int CountReady(int skillID)
    {
        var record = Refreshed(skillID);
        return record.Total - record.Used;
    }

    /// <summary>How much of the next charge's time is still to come, 1 at first.</summary>
    public float GetShare(int skillID)
    {
        if (!_records.TryGetValue(skillID, out var record) || record.Used == 0 || getCoolTime(skillID) is not (> 0 and var time))
            return 0;
        return (float)Math.Clamp((record.ReadyAt - getNow()) / time, 0, 1);
    }

    /// <summary>Uses a charge.</summary>
    public void Mark(int skillID)
    {
        var record = Refreshed(skillID);
        record.Used = Math.Min(record.Total, record.Used + 1);
        if (record.Used == 1)
            record.ReadyAt = getNow() + getCoolTime(skillID);
    }

    /// <summary>Another skill was used, and this one has to wait for it.</summary>
    public void Delay(int skillID, float seconds)
    {
        var record = Refreshed(skillID);
        record.ReadyAt = Math.Max(record.ReadyAt, getNow() + seconds);
    }

    public void Forget(int skillID) => _records.Remove(skillID);

    public void Clear() => _records.Clear();

    private Record Refreshed(int skillID)
    {
        if (!_records.TryGetValue(skillID, out var record))
            _records[skillID] = record = new Record { Total = getStackCount(skillID) };
        var (now, time) = (getNow(), getCoolTime(skillID));
        for (; record.Used > 0 && now > record.ReadyAt; record.Used--)
            record.ReadyAt += time;
        return record;
    }

    private sealed class Record
    {
        public int Total { get; init; }
        public int Used { get; set; }
        public double ReadyAt { get; set; }
    }
}
