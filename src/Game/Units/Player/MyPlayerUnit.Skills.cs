namespace Hubbub.Game.Units;

// Which skills he may use now. The server judges again; here the buttons learn it at once.
public sealed partial class MyPlayerUnit
{
    private const float ShortestCoolTime = 0.1f;
    private const int BiggerStone = 25;
    private const uint Refusal = 0xFFFF0000;

    private readonly SkillCoolings _coolings;
    private readonly Dictionary<string, double> _saidAt = [];
    private Routine? _delayedCast;

    public MyPlayerUnit() =>
        _coolings = new SkillCoolings(
            GetSkillCoolTime,
            id => ResourceSkill.Get(id)?.stackCount.Get(GetWeaponLevel(), 0) ?? 0,
            static () => EdgeClient.Get().ServerTimeAndPause
        );

    public bool CanUseSkill(int skillID) => _coolings.CanUse(skillID);

    /// <summary>How much of the next charge's time is still to come, 1 at first.</summary>
    public float GetSkillCooling(int skillID) => _coolings.GetShare(skillID);

    /// <summary>How many charges are ready.</summary>
    public int GetSkillStackCount(int skillID) => _coolings.CountReady(skillID);

    public void ResetSkillCooling(int skillID) => _coolings.Forget(skillID);

    public void ClearAllCooltimes() => _coolings.Clear();

    public int GetWeaponLevel() => Math.Max(1, mainWeapon.titem.level);

    /// <summary>The part of the weapon's pause that is still to come.</summary>
    public float GetItemCooling() => _held.Cooling;

    /// <summary>In percent of the usual, for the player's sheet.</summary>
    public float GetFireSpeed() =>
        GameData.Get().GetPVE_BaseAttackSpeed() is > 0 and var usual ? 100 + (1 - _held.FireRate / usual) * 100 : 0;

    public float GetMoveSpeed() =>
        GameData.Get().GetPVE_BaseMoveSpeed() is > 0 and var usual ? starter.charSystem.MoveSpeed / usual * 100 : 0;

    public override void UseSkill(SkillCast cast)
    {
        if (tunit.dead || ResourceSkill.Get(cast.SkillID) is not { type: not ResourceSkill.Type.PASSIVE } skill)
            return;
        if (HasBuffByTag(Tag.CANNOT_USE_SKILL) || skill.ContainsTag(Tag.GROUND) && !starter.motor.grounded)
            return;
        if (skill.ContainsTag(Tag.TOGGLE_BOX) && skill.addBuffs is [var box, ..] && HasBuff(box))
            cast = cast with { Bonus = 1, IsForced = true };
        if (skill.bulletItemID > 0 && scene.room.CountGameItemByDataID(skill.bulletItemID) == 0)
            Refuse("System_NoItems");
        else if (!cast.IsForced && !CanUseSkill(skill.id))
            Refuse("System_SkillCooling");
        else
            Cast(skill, cast);
    }

    /// <summary>Turns to the nearest foe if the unit fights by itself.</summary>
    internal void AutoRotation()
    {
        if (!CanAutoAttack(checkMonster: false) || FindEnemy() is not { } enemy)
            return;
        var way = enemy.center - center;
        starter.FPSmotor.Face(NetworkState.Heading(way.X, way.Z));
    }

    private int EquippedSkill(int slot) => Utility.GetSafe(scene.room.myTRoomPlayer.game?.equipSkills, slot);

    private void Cast(ResourceSkill skill, SkillCast cast)
    {
        Cool(skill);
        if (skill.bulletItemID > 0 && !scene.room.UseGameBagItem(skill.bulletItemID))
            return;
        if (skill.moveDisableTime > 0)
            starter.motor.DisableMove(skill.moveDisableTime);
        if (skill.ContainsTag(Tag.ONLY_ONCE))
            Replace(skill);
        if (skill.attackAnimationID > 0)
            starter.charSystem.SendAttackAnimation(skill.attackAnimationID);
        cast = Equip(skill, cast);
        if (skill.shotDelay > 0)
        {
            AutoRotation();
            _delayedCast = this.Run(() => Release(cast), skill.shotDelay);
        }
        else
            Release(cast);
    }

    private void Release(SkillCast cast)
    {
        base.UseSkill(cast);
        GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_USED_SKILL, cast.SkillID);
    }

    /// <summary>Who fights by himself and walks off lets go of what has not happened yet.</summary>
    private void CancelBlows()
    {
        _delayedCast?.Stop();
        _held.Cancel();
    }

    private void Cool(ResourceSkill skill)
    {
        _coolings.Mark(skill.id);
        GameManager.Get().DispatchEvent(GameEventType.MY_SKILL_COOLTIME_STARTED, skill.id, GetSkillCoolTime(skill.id));
        if (skill.globalCoolTime <= 0)
            return;
        for (var slot = 0; slot < 2; slot++)
        {
            var other = EquippedSkill(slot);
            if (other == skill.id)
                continue;
            _coolings.Delay(other, skill.globalCoolTime);
            GameManager.Get().DispatchEvent(GameEventType.MY_SKILL_COOLTIME_STARTED, other, skill.globalCoolTime);
        }
    }

    /// <summary>Another skill takes the place of one that works only once.</summary>
    private void Replace(ResourceSkill skill)
    {
        if (scene.room.myTRoomPlayer.game?.equipSkills is not { } skills || skills.IndexOf(skill.id) is not (>= 0 and var slot))
            return;
        skills[slot] = skill.replaceSkillID;
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_UPDATED);
    }

    /// <summary>What the player owns and wears makes of it.</summary>
    private SkillCast Equip(ResourceSkill skill, SkillCast cast)
    {
        if (MyPlayer.Get() is not { } player)
            return cast;
        if (skill.ContainsTag(Tag.HEALER_SKILL))
            return cast with { Bonus = (int)player.GetOptionData((int)ZimoStatType.HEALER_SKILL_TIME_UP) };
        if (!skill.ContainsTag(Tag.THROW_STONE))
            return cast;
        return cast with
        {
            Bonus =
                cast.Bonus
                + (player.HasItem(ItemIDs.BIGGER_STONE, checkUntilAt: true) ? BiggerStone : 0)
                + (int)(player.GetOptionData((int)ZimoStatType.STONE_BIGGER_PERCENT) * 10),
            ExtraForce =
                cast.ExtraForce
                + (int)(player.GetOptionData((int)ZimoStatType.ATTACK_DISTANCE_PERCENT) * 10)
                + (int)Learned(Tag.TRAIT_ADD_SHOT_FORCE),
            StoneID = scene.room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD
                ? ItemIDs.DEFAULT_STONE_AVATAR
                : player.@public.stoneAvatar?.dataID ?? cast.StoneID,
        };
    }

    private float GetSkillCoolTime(int skillID)
    {
        if (ResourceSkill.Get(skillID) is not { coolTime: > 0 } skill)
            return ShortestCoolTime;
        var time = skill.coolTime * (1 - (skill.ContainsTag(Tag.DEFAULT_ATTACK) ? tunit.decAttackCool : tunit.decSkillCool));
        if (isInPVE)
        {
            var share =
                (myPlayerPVEItemStat.GetDECSkillCoolDown() + MyPlayerPVEItemStat.GetTraitValue(ItemIDs.PVE_SKILLCOOLDOWN)) * 0.01f
                + GetBuffLevel(Tag.PVE_SKILLCOOL_TIME, BuffIDs.PVE_SKILLCOOL_TIME) * 0.05f;
            time -= time * share;
        }
        return Math.Max(0, time + Learned(Tag.TRAIT_ADD_SKILL_COOLTIME));
    }

    /// <summary>Says why not, at most once a second for each reason.</summary>
    private void Refuse(string reason)
    {
        var clock = WorldClient.Get().serverTime;
        if (clock <= _saidAt.GetValueOrDefault(reason) + 1)
            return;
        _saidAt[reason] = clock;
        scene.Say("", LocalizerUtility.L(reason), Refusal, 1);
    }
}
