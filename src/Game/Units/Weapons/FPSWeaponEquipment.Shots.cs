using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

// From the trigger to the hit test.
public sealed partial class FPSWeaponEquipment
{
    private const int MaxRays = 4;
    private const float EffectSeconds = 2;
    private const float TracerDistance = 5;

    private static readonly int ShootType = StateMachine.Hash(Constants.keyShootType);

    /// <summary>How far a ray may stray on each axis, in thousandths of its way.</summary>
    public float Spread = 20;

    /// <summary>Rays of one shot.</summary>
    public int BulletNum = 1;

    /// <summary>The length of the directions in its damage packages.</summary>
    public float Force = 10;

    /// <summary>The recoil in degrees: to the right, and up.</summary>
    public Vector2 KickPower;

    /// <summary>How many marks one ray reaches.</summary>
    public int MaxPenetrate = 1;

    /// <summary>A cue of the model's clip calls <see cref="OnAction"/>, instead of the trigger.</summary>
    public bool OnAnimationEvent;

    /// <summary>How much each shot pulls the next ones off the aim.</summary>
    public float PanicFireMult = 0.1f;

    public string SoundFire = "";
    public Template? MuzzleFX;
    public Transform? MuzzlePoint;

    /// <summary>The tracer of each ray.</summary>
    public Template? ProjectileFX;

    private readonly Vector3[] tempDirs = new Vector3[MaxRays];
    private float panicfire;
    private float spreadmult = 1;

    /// <summary>It hits what its owner's eyes look at, and not just any unit ahead.</summary>
    public bool ShootsRays => resItem is { skillID: < 1, overlapDamage: false };

    private Transform Eyes => owner!.starter.fpsCamera.Transform;
    private bool HasAmmo => InfinityAmmo || unitWeapon?.count > 0;

    /// <summary>To be called in each frame in which the button is held. Doors and switches in reach come before the attack.</summary>
    public override void Trigger()
    {
        if (!HoldFire && OnFire1)
        {
            owner?.RemoveState(UnitState.SHOOTING);
            return;
        }
        if (owner != null && character != null && fpsController != null)
        {
            if (OnHandAction() && MyPlayerUnit.Get()?.isZombie != true)
                return;
            if (unitWeapon != null && Now > unitWeapon.timeTemp + FireRate)
                Shoot();
        }
        base.Trigger();
    }

    /// <summary>Whom it would hit now if its owner faced that way.</summary>
    public MovableUnit? FindTarget(Vector3 direction)
    {
        if (owner == null || resItem == null)
            return null;
        if (ResourceSkill.Get(resItem.skillID) is { } skill)
            return owner.FindAimed(skill, NetworkState.Heading(direction.X, direction.Z));
        return resItem.overlapDamage
            ? character?.rayActive?.FindTarget(Eyes.Position, direction, resItem.overlapSize, _distance, _overlapDot)
            : character?.rayActive?.FindTarget(Eyes.Position, direction, _distance);
    }

    /// <summary>The shot itself.</summary>
    public override void OnAction()
    {
        if (owner == null || unitWeapon == null || resItem == null || !HasAmmo && isLocalPlayer)
            return;
        if (HoldFire)
            owner.AddState(UnitState.SHOOTING);
        else
            owner.HandleStateChanged(Command.SHOOT_WEAPON);
        if (!InfinityAmmo)
            unitWeapon.AddCount(-1);
        PlayOwnSound(SoundFire);
        unitWeapon.PlaySound();

        if (resItem.skillID < 1)
        {
            Strike(resItem);
            return;
        }
        owner.UseSkill(resItem.skillID, forced: true);
        DisableMove();
    }

    /// <summary>Touches what a bare hand reaches. True when that was something on the map.</summary>
    private bool OnHandAction() =>
        ResourceItem.Get(ItemIDs.HAND) is { } hand
        && character!.DoOverlapDamage(
            Eyes.Position,
            Eyes.Forward,
            damage: 0,
            hand.overlapSize,
            hand.distance,
            hand.overlapDot,
            character.Team,
            unitWeapon,
            isAttack: false
        );

    private void Shoot()
    {
        if (isLocalPlayer)
        {
            if (unitWeapon!.chargedAt > Now || !HasAmmo)
            {
                owner!.RemoveState(UnitState.SHOOTING);
                return;
            }
            reloading = false;
            unitWeapon.timeTemp = Now;
        }
        if (!OnAnimationEvent || !IsActiveAndEnabled)
            ActAfterDelay();
        if (animationID < 1)
            return;

        if (!owner!.HasState(UnitState.ACTIVATING) && !owner.disableAttackAnimation)
        {
            (owner as MyPlayerUnit)?.AutoRotation();
            character!.SendAttackAnimation(animationID);
            character.SetAttackSpeed(AttackAnimationScale);
        }
        if (animator != null && CheckDisableMove)
        {
            animator.Set(ShootType, animationID);
            animator.SetTrigger(Constants.keyShoot);
            DisableMove();
        }
    }

    private void ActAfterDelay()
    {
        if (_shotDelay <= 0)
        {
            OnAction();
            return;
        }
        owner!.SetAutoAttack(true);
        character!.Run(
            () =>
            {
                owner.SetAutoAttack(false);
                if (IsAlive)
                    OnAction();
            },
            _shotDelay
        );
    }

    private void DisableMove()
    {
        if (MoveDisableTime is > 0 and var seconds)
            character?.Motor?.DisableMove(seconds);
    }

    private void Strike(ResourceItem row)
    {
        var origin = Eyes.Position;
        var direction = Eyes.Forward;
        var rays = Scatter(origin, direction);
        fpsController?.kickPower = KickPower;
        if (!row.overlapDamage)
            character?.DoDamage(origin, rays, row.attack, _distance, MaxPenetrate, character.Team, unitWeapon);
        else if (character != null && !Swing(row, origin, direction))
            return;

        var muzzle = MuzzlePoint ?? Transform;
        if (IsActiveAndEnabled)
            PooledEffect.Show(MuzzleFX, muzzle.Position, muzzle.Rotation, EffectSeconds, Transform);
        panicfire += PanicFireMult;
    }

    /// <summary>The rays of one shot, each with its tracer.</summary>
    private Span<Vector3> Scatter(Vector3 origin, Vector3 direction)
    {
        var rays = tempDirs.AsSpan(0, Math.Min(BulletNum, MaxRays));
        if (rays.Length == 1)
            panicfire = 1;
        foreach (ref var ray in rays)
        {
            ray = direction;
            if (fpsController != null)
            {
                ray += new Vector3(Stray(), Stray(), Stray());
                PooledEffect.Show(ProjectileFX, origin + TracerDistance * ray, Rotation.LookAt(ray), EffectSeconds);
            }
            ray *= Force;
        }
        return rays;
    }

    private float Stray() => ((int)panicfire + (Host.Current.Random.NextSingle() * 2 - 1) * Spread) * 0.001f * spreadmult;

    /// <returns>False in hide and seek for all but seekers: the others' swings show no flash.</returns>
    private bool Swing(ResourceItem row, Vector3 origin, Vector3 direction)
    {
        var isHideAndSeek = Match.Scene?.room.mode == RoomMode.HIDEANDSEEK;
        character!.DoOverlapDamage(
            origin,
            direction,
            row.attack,
            row.overlapSize,
            _distance,
            _overlapDot,
            character.Team,
            unitWeapon,
            isAttack: true,
            isHitCheck: isHideAndSeek
        );
        if (!isHideAndSeek)
            return true;
        if (owner!.tunit.teamTag != Constants.TeamTag.ZOMBIE)
            return false;
        // A seeker who hits nobody is hurt.
        if (character.rayActive?.hideAndSeek_hitCount == 0)
            EdgeClient.Get().SendPacket(new UnitAttacked { targetID = owner.tunit.id });
        return true;
    }
}
