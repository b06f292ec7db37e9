namespace Hubbub.Game.Units;

/// <summary>The weapon in the hands of the player's own unit: when it may strike, and whom it reaches.</summary>
internal sealed class FPSWeaponEquipment(MyPlayerUnit unit)
{
    /// <summary>A second leaves next to nothing of a kick.</summary>
    private const float KickFade = 3;

    private readonly FPSRayActive _ray = new(unit);
    private Routine? _blow;
    private bool _reloads;
    private double _touchesAgainAt;

    public UnitWeapon Weapon => unit.mainWeapon;

    /// <summary>Seconds from one blow to the next.</summary>
    public float FireRate
    {
        get
        {
            var rate = BaseRate * (1 - SpeedUp);
            if (!unit.isInPVE)
                return Math.Max(0, rate);
            rate -= rate * unit.GetBuffLevel(Tag.PVE_ATTACKSPEED_UP, BuffIDs.PVE_ATTACKSPEED_UP) * 0.1f;
            var limits = GameData.Get();
            return Math.Max(
                rate,
                Math.Max(0, unit.isZombie ? limits.PVE_AttackCooldownLimit_Zombie : limits.PVE_AttackCooldownLimit_Human)
            );
        }
    }

    /// <summary>The part of that which is still to come.</summary>
    public float Cooling => FireRate is > 0 and var rate ? (float)Math.Clamp((Weapon.timeTemp + rate - Now) / rate, 0, 1) : 0;

    private static double Now => EdgeClient.Get().ServerTimeAndPause;
    private ResourceItem Row => Weapon.resItem;
    private float BaseRate => Row.fireRate * (1 - unit.tunit.decAttackCool);
    private float SpeedUp => unit.GetBuffAttackSpeedRatio() + (unit.isInPVE ? unit.PVEAttackSpeedUp : 0);

    /// <summary>A hold on the ground for as long as a blow takes, at the speed that blows have now.</summary>
    private float MoveDisableTime => BaseRate > 0 ? Row.moveDisableTime * FireRate / BaseRate : Row.moveDisableTime;

    /// <summary>Strikes if it is time to. To be called as long as the button is held.</summary>
    public void Trigger()
    {
        if (!unit.isZombie && ReachesOut())
            return;
        if (Now <= Weapon.timeTemp + FireRate || Now < Weapon.chargedAt)
            return;
        if (!Weapon.isInfinite && Weapon.count < 1)
        {
            OnTriggerRelease();
            return;
        }
        Weapon.timeTemp = Now;
        _reloads = false;
        unit.AutoRotation();
        if (Row.shotDelay > 0)
            _blow = unit.Run(Strike, Row.shotDelay);
        else
            Strike();

        if (Row.animationID > 0 && !unit.HasState(UnitState.ACTIVATING))
        {
            unit.starter.charSystem.SendAttackAnimation(Row.animationID);
            unit.starter.charSystem.SetAttackSpeed(FireRate > 0 ? BaseRate / FireRate : 1);
        }
        if (MoveDisableTime > 0)
            unit.starter.motor.DisableMove(MoveDisableTime);
    }

    public void OnTriggerRelease()
    {
        unit.RemoveState(UnitState.SHOOTING);
        _touchesAgainAt = 0;
    }

    /// <summary>Breaks off a blow that has not landed yet; the next one may come at once.</summary>
    public void Cancel()
    {
        if (_blow is not { IsRunning: true })
            return;
        _blow.Stop();
        Weapon.timeTemp = 0;
    }

    public void Reload()
    {
        if (_reloads || Weapon.count >= Weapon.clipCount || Weapon.totalAmmoCount < 1)
            return;
        _reloads = true;
        Weapon.chargedAt = Now + Row.chargingDelay;
        unit.HandleItemReloading(Weapon);
    }

    /// <summary>An empty weapon looks after itself: it reloads, or asks for another magazine.</summary>
    public void DOLateUpdate()
    {
        unit.starter.FPSmotor.kickPower *= MathF.Exp(-KickFade * Time.Delta);
        if (Weapon.isInfinite || Weapon.count > 0 || Weapon.clipCount < 1)
            return;
        if (Weapon.totalAmmoCount > 0)
            Reload();
        else if (!Weapon.reloadLocked && unit.FindMagazine(Weapon) is { } magazine)
        {
            var asked = Weapon;
            asked.reloadLocked = true;
            EdgeClient.Get().SendPacket(new UseGameItem { id = magazine.id }, _ => asked.reloadLocked = false);
        }
    }

    private void Strike()
    {
        unit.AddState(UnitState.SHOOTING);
        if (!Weapon.isInfinite)
            Weapon.AddCount(-1);
        Weapon.PlaySound();
        if (Row.skillID > 0)
        {
            unit.UseSkill(Row.skillID, forced: true);
            return;
        }
        var (origin, direction) = unit.Aim;
        if (!Row.overlapDamage)
        {
            Shoot(origin, direction);
            return;
        }
        var reach = Row.distance;
        var outcome = _ray.Overlap(
            origin,
            direction,
            reach,
            Row.overlapSize,
            Row.overlapDot,
            Row.attack,
            Weapon,
            isAttack: true
        );
        if (!outcome.HitsPlayer)
            unit.HandleMissed();
    }

    private void Shoot(Vector3 origin, Vector3 direction)
    {
        if (unit.unitSkin.OrNull()?.GetComponentInChildren<ItemWeaponEquipment>() is not { } gun)
        {
            _ray.ShootRay(origin, direction, Row.distance, 1, Row.attack, Weapon);
            return;
        }
        for (var i = 0; i < gun.BulletNum; i++)
        {
            var way = gun.Stray(direction);
            _ray.ShootRay(origin, way, Row.distance, gun.MaxPenetrate, Row.attack, Weapon);
            gun.Action(way);
        }
        unit.starter.FPSmotor.kickPower = gun.KickPower;
    }

    /// <summary>Doors and switches come before fights: the hand touches what it can reach, and does not drum on it while the button is held.</summary>
    private bool ReachesOut()
    {
        if (Now < _touchesAgainAt)
            return true;
        if (ResourceItem.Get(ItemIDs.HAND) is not { } hand)
            return false;
        var (origin, direction) = unit.Aim;
        var touches = _ray.Overlap(
            origin,
            direction,
            hand.distance,
            hand.overlapSize,
            hand.overlapDot,
            0,
            Weapon,
            isAttack: false
        ).HitsThing;
        if (touches)
            _touchesAgainAt = Now + hand.fireRate;
        return touches;
    }
}
