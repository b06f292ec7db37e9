using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

/// <summary>A gun or melee weapon in the local player's hands: its pace, its ammunition and its scope.</summary>
public sealed partial class FPSWeaponEquipment : FPSItemEquipment
{
    private const string ReloadTrigger = "reloading";

    /// <summary>How fast a weapon that was fired in a hurry shoots straight again.</summary>
    private const float PanicPartLostPerSecond = 5;

    private const float SpeedUpOfBuffLevel = 0.1f;

    /// <summary>Fires for as long as the trigger is held; otherwise once for each press.</summary>
    public bool HoldFire = true;

    public bool InfinityAmmo;
    public string SoundReload = "";
    public string SoundReloadComplete = "";

    /// <summary>Heard when its owner hits something, or is hit.</summary>
    public List<string> DamageSound = [];

    /// <summary>The field of view through its scope, in degrees.</summary>
    public float FOVZoom = 65;

    public float SpreadZoomMult = 1;
    public bool HideWhenZoom;

    private CharacterSystem? character;
    private FPSController? fpsController;
    private Animator? animator;
    private bool animatorContainsKeyShootType;
    private float _FireRate = 0.09f;
    private float _distance;
    private float _overlapDot;
    private float _moveDisableTime;
    private float _shotDelay;
    private bool _inited;

    public ResourceItem? resItem { get; private set; }
    public int animationID { get; private set; }
    public bool reloading { get; private set; }

    /// <summary>The share of the pause between shots that buffs and equipment take away.</summary>
    public float Rate
    {
        get
        {
            var rate = owner?.GetBuffAttackSpeedRatio() ?? 0;
            if (!IsInPVE)
                return rate;
            if (owner is MyPlayerUnit me)
                rate += me.myPlayerPVEItemStat.GetAttackCoolPercent() * 0.01f;
            return rate + MyPlayerPVEItemStat.GetTraitValue(ItemIDs.PVE_ATTACKSPEED) * 0.01f;
        }
    }

    /// <summary>Seconds from one shot to the next.</summary>
    public float FireRate
    {
        get
        {
            var seconds = _FireRate - _FireRate * Rate;
            if (!IsInPVE || owner == null)
                return seconds;
            if (owner.HasBuffByTag(Tag.PVE_ATTACKSPEED_UP) && owner.GetBuff(BuffIDs.PVE_ATTACKSPEED_UP) is { } buff)
                seconds -= seconds * (buff.level + 1) * SpeedUpOfBuffLevel;
            var limits = GameData.Get();
            return Math.Max(seconds, owner.isZombie ? limits.PVE_AttackCooldownLimit_Zombie : limits.PVE_AttackCooldownLimit_Human);
        }
    }

    /// <summary>How long an attack holds the feet still, at the pace that attacks have now.</summary>
    public float MoveDisableTime => _FireRate > 0 ? FireRate * (_moveDisableTime / _FireRate) : 0;

    public float AttackAnimationScale => _FireRate > 0 && FireRate is > 0 and var seconds ? _FireRate / seconds : 1;

    private static bool IsInPVE => Match.Scene?.room.isPVEMode == true;
    private static double Now => EdgeClient.Get().ServerTimeAndPause;

    public override void Initialize(MovableUnit? owner, UnitWeapon unitWeapon, UnitWeapon realUnitWeapon)
    {
        base.Initialize(owner, unitWeapon, realUnitWeapon);
        unitWeapon.reloadLocked = false;
        resItem = unitWeapon.resItem;
        if (resItem == null)
            return;
        _FireRate = resItem.fireRate * (1 - (owner?.tunit.decAttackCool ?? 0));
        _distance = resItem.distance;
        _overlapDot = resItem.overlapDot;
        _moveDisableTime = resItem.moveDisableTime;
        _shotDelay = resItem.shotDelay;
        animationID = resItem.animationID;
    }

    public override void Init()
    {
        if (_inited)
            return;
        _inited = true;
        base.Init();
        animator = GetComponentInChildren<Animator>(includeInactive: true);
        animatorContainsKeyShootType = animator?.Has(Constants.keyShootType) == true;
        reloading = false;
        character = GetComponentInParent<CharacterSystem>();
        character?.DamageSound = DamageSound;
        fpsController = GetComponentInParent<FPSController>();
        fpsController?.zooming = false;
        Hide(visible: true);
        BulletNum = Math.Max(1, BulletNum);
    }

    /// <summary>Raises or lowers the scope, if the item has one.</summary>
    public override void Trigger2()
    {
        base.Trigger2();
        if (resItem?.ContainsTag(Tag.SNIPER) == true)
            fpsController?.Zoom(FOVZoom);
    }

    public override void Reload()
    {
        if (unitWeapon == null || unitWeapon.count >= unitWeapon.clipCount)
            return;
        if (!reloading)
        {
            PlayOwnSound(SoundReload);
            unitWeapon.chargedAt = Now + (resItem?.chargingDelay ?? 0);
            owner?.HandleItemReloading(this);
        }
        animator?.SetTrigger(ReloadTrigger);
        reloading = true;
    }

    public override void ReloadComplete()
    {
        if (unitWeapon?.count > 0)
            reloading = false;
        PlayOwnSound(SoundReloadComplete);
    }

    public override void EnableMove() => character?.Motor?.EnableMove();

    public override void DOLateUpdate()
    {
        if (isLocalPlayer && unitWeapon != null)
            KeepLoaded(unitWeapon);

        var hides = HideWhenZoom && fpsController is { zooming: true };
        Hide(visible: !hides);
        spreadmult = hides ? SpreadZoomMult : 1;

        if (panicfire < 0.01f)
            panicfire = 0;
        panicfire -= panicfire * Math.Min(1, PanicPartLostPerSecond * Time.Delta);
        if (animatorContainsKeyShootType)
            animator!.Set(ShootType, animationID);
    }

    protected override void OnStart() => Init();

    /// <summary>An empty weapon reloads by itself, or asks for another magazine.</summary>
    private void KeepLoaded(UnitWeapon weapon)
    {
        if (weapon.count >= weapon.clipCount)
            reloading = false;
        else if (reloading || weapon.count > 0)
            return;
        else if (weapon.totalAmmoCount > 0)
            Reload();
        else if (!weapon.reloadLocked && Match.Scene?.room.GetMagazineItem(weapon.resItem!) is { } magazine)
            UseMagazine(weapon, magazine);
    }

    /// <summary>No message carries ammunition, so any answer puts one clip into the reserve; an empty stack gives none.</summary>
    private static void UseMagazine(UnitWeapon weapon, TItem magazine)
    {
        var isFull = magazine.count > 0;
        weapon.reloadLocked = true;
        EdgeClient
            .Get()
            .SendPacket(new UseGameItem { id = magazine.id }, reply =>
            {
                weapon.reloadLocked = false;
                if (reply != null && isFull)
                    weapon.totalAmmoCount += weapon.clipCount;
            });
    }

    /// <summary>The model's own sounds are heard only while it is seen.</summary>
    private void PlayOwnSound(string sound)
    {
        if (IsActiveAndEnabled)
            GameManager.Get().PlayFX(sound, Transform);
    }
}
