/*
 * Keeps a unit's timed buffs in step with the list it is told, and turns each arrival or departure
 * into tint, effects, animation, sound and state. TakeBuffs compares that list with the held
 * records and calls HandleBuffAdded or RemoveBuff for the differences. Records and rows are stored
 * apart: queries by mark and the speed sum read the rows, while levels come from the records. Both
 * handlers change the row list before they ask HasBuff or HasBuffByTag, so that order must stay.
 */
using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

// What happens to it for a time.
public abstract partial class MovableUnit
{
    /// <summary>Longer than any burst: it ends with the buff, not with the time.</summary>
    private const float BurstSeconds = 10000;

    private static readonly Color BurstTint = new(1, 0, 0, 1);
    private static readonly int MoveType = StateMachine.Hash(Constants.keyMoveType);

    /// <summary>
    /// The latest record by dataID. One whose row is unknown is still held here, though HasBuff
    /// does not find it.
    /// </summary>
    private readonly Dictionary<int, TBuff> _buffs = [];

    /// <summary>Their rows, in the order of their arrival.</summary>
    private readonly List<ResourceBuff> _resBuffs = [];

    public bool HasBuff(int id)
    {
        foreach (var row in _resBuffs)
            if (row.id == id)
                return true;
        return false;
    }

    public bool HasBuffByTag(Tag tag) => GetBuffByTag(tag) != null;

    /// <summary>The first one with that mark.</summary>
    public ResourceBuff? GetBuffByTag(Tag tag)
    {
        foreach (var row in _resBuffs)
            if (row.ContainsTag(tag))
                return row;
        return null;
    }

    public TBuff? GetBuff(int buffID) => _buffs.GetValueOrDefault(buffID);

    /// <summary>The level that a buff with that mark gives, counted from 1; 0 without one.</summary>
    public int GetBuffLevel(Tag tag, int buffID) => HasBuffByTag(tag) && GetBuff(buffID) is { } buff ? buff.level + 1 : 0;

    /// <summary>By how much the buffs together speed up attacks.</summary>
    public float GetBuffAttackSpeedRatio()
    {
        // Shares add up: 0.2 and 0.3 give 0.5, and no buffs give 0.
        var sum = 0f;
        foreach (var row in _resBuffs)
            sum += row.addAttackSpeedRatio;
        return sum;
    }

    public void RemoveBuff(int buffID)
    {
        _buffs.Remove(buffID);
        HandleBuffRemoved(buffID);
    }

    protected virtual void HandleBuffAdded(TBuff buff)
    {
        if (ResourceBuff.Get(buff.dataID) is not { } row)
            return;
        // A raised level brings the same row here again; twice in the list, it would count double
        // and outlast one removal.
        if (!_resBuffs.Contains(row))
            _resBuffs.Add(row);
        if (row.ContainsTag(Tag.ZOMBIE_BURST))
            Tint(BurstTint, BurstSeconds);
        ShowBuffEffect(row);
        PlayBuffCue(row);
        if (isInHideAndSeek && HasBuff(BuffIDs.HIDEANDSEEK_FREEZE))
            isFreeze = true;
        HandleBuffChanged();
        PlayOwnSound(row.sound, row, row.soundDelay);
        if (row.ContainsTag(Tag.FAKE_RUNNING))
            AddState(UnitState.FAKE_RUNNING);
    }

    protected virtual void HandleBuffRemoved(int id)
    {
        if (ResourceBuff.Get(id) is not { } row)
            return;
        _resBuffs.Remove(row);
        // All tints share one end time, so this ends the others too; the colour goes at their next
        // check.
        if (row.ContainsTag(Tag.ZOMBIE_BURST))
            CancelTint();
        if (row.ContainsTag(Tag.FAKE_RUNNING))
            RemoveState(UnitState.FAKE_RUNNING);
        HideBuffEffect(id);
        // Asked after any buff leaves, once its row is out of the list.
        if (isInHideAndSeek && !HasBuff(BuffIDs.HIDEANDSEEK_FREEZE))
        {
            isFreeze = false;
            if (isLocalPlayer)
                scene.observeCamera?.IsFrezeMove = false;
        }
        HandleBuffChanged();
    }

    private void HandleBuffChanged() => animator?.Set(MoveType, HasBuffByTag(Tag.SLOW) ? 1 : 0);

    private void PlayBuffCue(ResourceBuff row)
    {
        if (row.ContainsTag(Tag.PLAY_HURT))
        {
            animator?.SetTrigger(Constants.keyHurt);
            HandleHurt();
        }
        else if (row.ContainsTag(Tag.PLAY_SCARED))
            animator?.SetTrigger(Constants.keyScared);
        else if (row.ContainsTag(Tag.PLAY_BLOCK))
            animator?.SetTrigger(Constants.keyBlock);
    }

    private void TakeBuffs(List<TBuff> told)
    {
        foreach (var buff in told)
        {
            // A new buff, or in PVE a higher level, plays everything again; elsewhere going from
            // level 0 to 1 only replaces the record.
            if (GetBuff(buff.dataID) is not { } held || scene.room.isPVEMode && held.level < buff.level)
                HandleBuffAdded(buff);
            // Stored only now, as the comparison above needs the old level.
            _buffs[buff.dataID] = buff;
        }
        // Removing entries does not break a dictionary's running enumeration, but adding one
        // would.
        foreach (var id in _buffs.Keys)
            if (!Lists(told, id))
                RemoveBuff(id);
        if (isLocalPlayer)
            scene.HandleMyBuffs();

        static bool Lists(List<TBuff> buffs, int id)
        {
            foreach (var buff in buffs)
                if (buff.dataID == id)
                    return true;
            return false;
        }
    }
}
