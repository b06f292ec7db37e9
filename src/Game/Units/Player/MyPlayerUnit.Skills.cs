namespace Hubbub.Game.Units;

// Which skills the player may use now. The server judges again; here the buttons learn it at once.
public sealed partial class MyPlayerUnit
{
    /// <summary>By how much the item enlarges the stones that its owner throws.</summary>
    private const int PercentOfBiggerStone = 25;

    private const int SkillSlots = 2;

    private double _lastNoItemsMessage;
    private double _lastSkillCoolingMessage;

    /// <summary>The delayed casts that auto attack has begun, by the attach point of their weapon.</summary>
    private readonly Dictionary<ItemSticker, Routine> coUseSkill = [];

    public TItem? GetWeapon() => equipItems[0];

    public int GetWeaponLevel() => GetWeapon()?.level ?? 1;

    /// <summary>The first attach point whose weapon casts that skill.</summary>
    public ItemSticker? GetItemSticker(int dataID) =>
        itemStickers.FirstOrDefault(sticker => sticker.OrNull()?.weapon?.resItem?.skillID == dataID);

    /// <summary>The part of the weapon's pause that is still to come.</summary>
    public float GetItemCooling() =>
        fpsItem is FPSWeaponEquipment { FireRate: > 0 and var rate, unitWeapon: { } weapon }
            ? (float)Math.Clamp((weapon.timeTemp + rate - now) / rate, 0, 1)
            : 0;

    /// <summary>In percent of the usual, for the player's sheet.</summary>
    public float GetFireSpeed() =>
        fpsItem is FPSWeaponEquipment held && GameData.Get().GetPVE_BaseAttackSpeed() is > 0 and var usual
            ? 100 + (1 - held.FireRate / usual) * 100
            : 0;

    public float GetMoveSpeed() =>
        GameData.Get().GetPVE_BaseMoveSpeed() is > 0 and var usual ? starter.charSystem.MoveSpeed / usual * 100 : 0;

    public override void UseSkill(
        int dataID,
        Vector3? pos = null,
        Vector3? dir = null,
        int param1 = 0,
        int param2 = 0,
        int param3 = 0,
        int param4 = 0,
        bool forced = false,
        Vector3? target = null,
        bool send = true
    )
    {
        if (dataID < 1 || ResourceSkill.Get(dataID) is not { } skill || !IsAbleTo(skill))
            return;
        if (skill.ContainsTag(Tag.TOGGLE_BOX) && HasBuff(Utility.GetSafe(skill.addBuffs, 0)))
        {
            param1 = 1;
            forced = true;
        }
        if (!Pay(skill, forced))
            return;
        WindUp(skill);
        if (skill.ContainsTag(Tag.THROW_STONE))
            PickStone(ref param1, ref param2, ref param3, ref param4);
        else if (skill.ContainsTag(Tag.HEALER_SKILL))
            param1 = (int)Worn(ZimoStatType.HEALER_SKILL_TIME_UP);

        if (skill.shotDelay > 0)
            Delay(skill, () => Cast(extraForce: 0, isForced: false));
        else
            Cast(param4, isForced: send);

        void Cast(int extraForce, bool isForced)
        {
            base.UseSkill(dataID, pos, dir, param1, param2, param3, extraForce, isForced);
            GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_USED_SKILL, dataID);
        }
    }

    /// <summary>Turns to the nearest foe if the unit fights by itself, and says whether it does.</summary>
    public bool AutoRotation()
    {
        if (!CanAutoAttack(checkMonster: false))
            return false;
        if (scene.GetTargetEnemyUnit() is { } enemy)
            starter.FPSmotor.Face(NetworkState.Heading(enemy.center.X - center.X, enemy.center.Z - center.Z));
        return true;
    }

    private int EquippedSkill(int slot) => Utility.GetSafe(scene.room.myTRoomPlayer.game?.equipSkills, slot);

    private bool IsAbleTo(ResourceSkill skill) =>
        !tunit.dead
        && skill.type != ResourceSkill.Type.PASSIVE
        && !HasBuffByTag(Tag.CANNOT_USE_SKILL)
        && (starter.motor.grounded || !skill.ContainsTag(Tag.GROUND));

    /// <summary>Takes a charge and what the skill needs from the bag, or says what is missing.</summary>
    private bool Pay(ResourceSkill skill, bool forced)
    {
        if (skill.bulletItemID > 0 && scene.room.CountGameItemByDataID(skill.bulletItemID) == 0)
        {
            Refuse("System_NoItems", ref _lastNoItemsMessage);
            return false;
        }
        if (!forced && !CanUseSkill(skill.id))
        {
            Refuse("System_SkillCooling", ref _lastSkillCoolingMessage);
            return false;
        }
        MarkSkillCooling(skill.id);
        if (skill.globalCoolTime > 0)
            for (var slot = 0; slot < SkillSlots; slot++)
                if (EquippedSkill(slot) != skill.id)
                    MarkSkillCooling(EquippedSkill(slot), skill.globalCoolTime);
        return skill.bulletItemID < 1 || scene.room.UseGameBagItem(skill.bulletItemID);
    }

    private void WindUp(ResourceSkill skill)
    {
        if (skill.moveDisableTime > 0)
            starter.motor.DisableMove(skill.moveDisableTime);
        if (skill.ContainsTag(Tag.ONLY_ONCE))
            Replace(skill);
        if (skill.attackAnimationID > 0)
            starter.charSystem.SendAttackAnimation(skill.attackAnimationID);
    }

    private void Delay(ResourceSkill skill, Action cast)
    {
        if (!AutoRotation() || GetItemSticker(skill.id) is not { } sticker)
        {
            this.Run(cast, skill.shotDelay);
            return;
        }
        coUseSkill[sticker] = this.Run(CastAndForget, skill.shotDelay);

        void CastAndForget()
        {
            cast();
            coUseSkill.Remove(sticker);
        }
    }

    /// <summary>
    /// Walking off cancels what auto attack has wound up, and the weapon is ready again. A button's skill is paid for and goes on.
    /// </summary>
    private void CancelAutoAttacks()
    {
        foreach (var (sticker, cast) in coUseSkill)
        {
            sticker.weapon?.timeTemp = 0;
            cast.Stop();
        }
        coUseSkill.Clear();
    }

    /// <summary>Another skill takes the place of one that works only once.</summary>
    private void Replace(ResourceSkill skill)
    {
        if (scene.room.myTRoomPlayer.game?.equipSkills is not { } skills || skills.IndexOf(skill.id) is not (>= 0 and var slot))
            return;
        skills[slot] = skill.replaceSkillID;
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_UPDATED);
    }

    /// <summary>What the player owns and wears makes of a throw.</summary>
    private void PickStone(ref int size, ref int stoneID, ref int badgeID, ref int extraForce)
    {
        var player = MyPlayer.Get();
        if (player?.HasItem(ItemIDs.BIGGER_STONE, checkUntilAt: true) == true)
            size = PercentOfBiggerStone;
        size += (int)(Math.Max(0, Worn(ZimoStatType.STONE_BIGGER_PERCENT)) * 10);
        extraForce += (int)(Math.Max(0, Worn(ZimoStatType.ATTACK_DISTANCE_PERCENT)) * 10);
        if (scene.room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD)
            stoneID = ItemIDs.DEFAULT_STONE_AVATAR;
        else if (player?.@public.stoneAvatar is { } stone)
            stoneID = stone.dataID;
        if (tunit.clothes?.badgeWeapon?.GetData() is { } badge)
            badgeID = badge.id;
    }

    private static float Worn(ZimoStatType stat) => MyPlayer.Get()?.GetOptionData((int)stat) ?? 0;

    /// <summary>Says why not, at most once a second for each reason.</summary>
    private void Refuse(string reason, ref double saidAt)
    {
        if (Time.UnscaledNow <= saidAt + 1)
            return;
        saidAt = Time.UnscaledNow;
        scene.Say("", LocalizerUtility.L(reason), GlobalData.RedText.ToArgb(), 1);
    }
}
