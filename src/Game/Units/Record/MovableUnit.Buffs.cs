using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

// What happens to it for a time.
public abstract partial class MovableUnit
{
    private static readonly Color BurstTint = new(1, 0, 0, 1);
    private static readonly int MoveType = StateMachine.Hash(Constants.keyMoveType);

    private readonly List<ActiveBuff> _buffs = [];

    public bool HasBuff(int id) => FindBuff(id) >= 0;

    public bool HasBuffByTag(Tag tag) => GetBuffByTag(tag) != null;

    /// <summary>The first one with that mark.</summary>
    public ResourceBuff? GetBuffByTag(Tag tag)
    {
        for (var i = 0; i < _buffs.Count; i++)
            if (_buffs[i].Row.ContainsTag(tag))
                return _buffs[i].Row;
        return null;
    }

    public TBuff? GetBuff(int buffID) => FindBuff(buffID) is >= 0 and var place ? _buffs[place].Record : null;

    /// <summary>The level that a buff with that mark gives, counted from 1; 0 without one.</summary>
    public int GetBuffLevel(Tag tag, int buffID) => HasBuffByTag(tag) ? (GetBuff(buffID)?.level ?? 0) + 1 : 0;

    /// <summary>By how much the buffs together speed up attacks.</summary>
    public float GetBuffAttackSpeedRatio()
    {
        var sum = 0f;
        foreach (var buff in _buffs)
            sum += buff.Row.addAttackSpeedRatio;
        return sum;
    }

    /// <summary>Ends a buff without waiting for the server.</summary>
    public void RemoveBuff(int buffID)
    {
        if (FindBuff(buffID) is >= 0 and var place)
            EndBuff(place);
    }

    protected virtual void HandleBuffAdded(ResourceBuff row, TBuff buff)
    {
        if (row.ContainsTag(Tag.ZOMBIE_BURST))
            unitSkin?.Tint(BurstTint);
        if (row.ContainsTag(Tag.PLAY_HURT))
        {
            animator?.Set(Constants.keyHurt, true);
            HandleHurt();
        }
        else if (row.ContainsTag(Tag.PLAY_SCARED))
            animator?.Set(Constants.keyScared, true);
        else if (row.ContainsTag(Tag.PLAY_BLOCK))
            animator?.Set(Constants.keyBlock, true);
        PlayOwnSound(row.sound, row, row.soundDelay);
        if (row.ContainsTag(Tag.FAKE_RUNNING))
            AddState(UnitState.FAKE_RUNNING);
    }

    protected virtual void HandleBuffRemoved(ResourceBuff row)
    {
        if (row.ContainsTag(Tag.ZOMBIE_BURST))
            unitSkin?.Tint(Color.White);
        if (row.ContainsTag(Tag.FAKE_RUNNING))
            RemoveState(UnitState.FAKE_RUNNING);
    }

    private int FindBuff(int id)
    {
        for (var i = 0; i < _buffs.Count; i++)
            if (_buffs[i].Row.id == id)
                return i;
        return -1;
    }

    private void TakeBuffs()
    {
        if (tunit.buffs is not { } told)
            return;
        foreach (var buff in told.buffs)
        {
            var place = FindBuff(buff.dataID);
            var rises = place >= 0 && scene.room.isPVEMode && _buffs[place].Record.level < buff.level;
            if (place >= 0)
                _buffs[place].Record = buff;
            if (place >= 0 && !rises || ResourceBuff.Get(buff.dataID) is not { } row)
                continue;
            if (!rises)
                _buffs.Add(new ActiveBuff(row, buff));
            HandleBuffAdded(row, buff);
        }
        for (var i = _buffs.Count - 1; i >= 0; i--)
            if (!told.buffs.Exists(buff => buff.dataID == _buffs[i].Row.id))
                EndBuff(i);
        RefreshBuffs();
    }

    private void EndBuff(int place)
    {
        var ended = _buffs[place];
        _buffs.RemoveAt(place);
        ended.HideEffect();
        HandleBuffRemoved(ended.Row);
        RefreshBuffs();
    }

    /// <summary>What all buffs together make of it.</summary>
    private void RefreshBuffs()
    {
        isFreeze = scene.room.mode == RoomMode.HIDEANDSEEK && HasBuff(BuffIDs.HIDEANDSEEK_FREEZE);
        if (!isFreeze && isLocalPlayer)
            scene.observeCamera?.isFrezeMove = false;
        animator?.Set(MoveType, HasBuffByTag(Tag.SLOW) ? 1 : 0);
        RefreshTeamBuff();
    }

    /// <summary>Friends and foes may see different things of one buff.</summary>
    private void RefreshTeamBuff()
    {
        foreach (var buff in _buffs)
            buff.ShowEffect(this, tunit.teamTag == Constants.TeamTag.NETURAL ? null : isMyAlly);
    }
}
