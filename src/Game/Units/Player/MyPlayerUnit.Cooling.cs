namespace Hubbub.Game.Units;

// How ready the player's skills are. A skill has one charge or several; used ones come back one after the other, a cool time each.
public sealed partial class MyPlayerUnit
{
    private const float ShortestCoolTime = 0.1f;

    private readonly Dictionary<int, CastingData> _skillCastingDict = [];

    public bool CanUseSkill(int dataID) => !_skillCastingDict.ContainsKey(dataID) || GetSkillStackCount(dataID) > 0;

    /// <summary>How many charges are ready.</summary>
    public int GetSkillStackCount(int dataID)
    {
        var casting = GetCastingData(dataID);
        RefreshSkillCooling(dataID);
        return casting.totalCount - casting.usedCount;
    }

    /// <summary>How much of the next charge's time is still to come, 1 at first.</summary>
    public float GetSkillCooling(int dataID)
    {
        if (_skillCastingDict.GetValueOrDefault(dataID) is not { usedCount: > 0 } casting)
            return 0;
        return GetSkillCoolTime(dataID) is > 0 and var time ? (float)Math.Clamp((casting.coolTimeUntilAt - now) / time, 0, 1) : 0;
    }

    /// <summary>Seconds for a charge, as things are now.</summary>
    public float GetSkillCoolTime(int dataID)
    {
        if (ResourceSkill.Get(dataID) is not { coolTime: > 0 } skill)
            return ShortestCoolTime;
        var time = skill.coolTime * (1 - (skill.ContainsTag(Tag.DEFAULT_ATTACK) ? tunit.decAttackCool : tunit.decSkillCool));
        if (isInPVE)
        {
            var percent = myPlayerPVEItemStat.GetDECSkillCoolDown() + MyPlayerPVEItemStat.GetTraitValue(ItemIDs.PVE_SKILLCOOLDOWN);
            time -= time * (percent * 0.01f + GetBuffLevel(Tag.PVE_SKILLCOOL_TIME, BuffIDs.PVE_SKILLCOOL_TIME) * 0.05f);
        }
        return Math.Max(0, time);
    }

    /// <summary>Gives back the charges whose time has come.</summary>
    public void RefreshSkillCooling(int dataID)
    {
        if (_skillCastingDict.GetValueOrDefault(dataID) is not { usedCount: > 0 } casting)
            return;
        var time = GetSkillCoolTime(dataID);
        while (casting.usedCount > 0 && now > casting.coolTimeUntilAt)
        {
            casting.usedCount--;
            casting.coolTimeUntilAt += time;
        }
    }

    /// <summary>Uses a charge.</summary>
    public void MarkSkillCooling(int dataID)
    {
        var casting = GetCastingData(dataID);
        var time = GetSkillCoolTime(dataID);
        RefreshSkillCooling(dataID);
        casting.usedCount = Math.Min(casting.totalCount, casting.usedCount + 1);
        if (casting.usedCount == 1)
            casting.coolTimeUntilAt = now + time;
        GameManager.Get().DispatchEvent(GameEventType.MY_SKILL_COOLTIME_STARTED, dataID, time);
    }

    /// <summary>Another skill was used, and the next charge of this one has to wait for it.</summary>
    public void MarkSkillCooling(int dataID, float coolTime)
    {
        var casting = GetCastingData(dataID);
        casting.coolTimeUntilAt = Math.Max(casting.coolTimeUntilAt, now + coolTime);
        GameManager.Get().DispatchEvent(GameEventType.MY_SKILL_COOLTIME_STARTED, dataID, coolTime);
    }

    public void ResetSkillCooling(int dataID) => _skillCastingDict.Remove(dataID);

    public void ClearAllCooltimes() => _skillCastingDict.Clear();

    /// <summary>
    /// Takes over what no server tells: which skills are not ready yet, and until when the player is a zombie. After a lost connection the
    /// match has another unit for its player.
    /// </summary>
    public void TakeOver(MyPlayerUnit former)
    {
        foreach (var (skill, casting) in former._skillCastingDict)
            _skillCastingDict[skill] = casting;
        (zombieDuration, zombieUntilTime) = (former.zombieDuration, former.zombieUntilTime);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
    }

    private CastingData GetCastingData(int dataID)
    {
        if (_skillCastingDict.TryGetValue(dataID, out var casting))
            return casting;
        var charges = ResourceSkill.Get(dataID)?.stackCount.Get(GetWeaponLevel(), 0) ?? 0;
        return _skillCastingDict[dataID] = new CastingData { totalCount = charges };
    }

    private sealed class CastingData
    {
        public int totalCount { get; init; }
        public int usedCount { get; set; }

        /// <summary>On the match's clock: when the next charge comes back.</summary>
        public double coolTimeUntilAt { get; set; }
    }
}
