using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

// Whom the player is about to hit.
public sealed partial class MyPlayerUnit
{
    /// <summary>In blocks. What is farther away looks the same from the eyes and from the camera above them.</summary>
    public const float FarthestAim = 60;

    /// <summary>So straight ahead, a foe at arm's length cannot be shot past.</summary>
    private const float CosineOfShot = 0.6f;

    /// <summary>In blocks, from the player to the side of a foe that a blow misses by a step.</summary>
    private const float DistanceOfMiss = 4.5f;

    private const float SecondsToMiss = 0.3f,
        SecondsBetweenMisses = 2;

    private double _missesSince,
        _saysMissAt;

    /// <summary>The foe whom the next blow hits if it comes now. A player with a touch screen is shown none.</summary>
    [RuntimeState]
    public MovableUnit? aimedUnit { get; private set; }

    /// <summary>Where a throw comes down that meets nobody; none for a weapon that stays in the hand.</summary>
    [RuntimeState]
    public Vector3? aimedPoint { get; private set; }

    /// <summary>A seeker's mark tells nothing: things are marked like those who hide among them. In the town only duels hurt.</summary>
    private bool ShowsAim =>
        PlayerControls.IsAtDesk
        && CanAct
        && !HasBuffByTag(Tag.CANNOT_ATTACK)
        && scene.room.mode switch
        {
            RoomMode.HIDEANDSEEK => scene.room.isPlaying && tunit.teamTag == Constants.TeamTag.ZOMBIE,
            RoomMode.TOWN => IsIn(DuelZone),
            _ => scene.room.isPlaying,
        };

    private void RefreshAim()
    {
        aimedPoint = null;
        var aimed = ShowsAim ? FindAimed() : null;
        var isShielded = aimed is { isInvincible: true } && scene.room.mode != RoomMode.HIDEANDSEEK; // it would give a hider away
        Mark(isShielded ? null : aimed);
        if (isShielded)
            TellShielded(aimed!);
        else
            TellMiss();
    }

    /// <summary>Nothing hurts it for a moment, and blows at it would seem to miss.</summary>
    private void TellShielded(MovableUnit foe)
    {
        if (!_controls.IsHeld(PadKey.Shot) || Time.Now < _saysMissAt)
            return;
        _saysMissAt = Time.Now + SecondsBetweenMisses;
        scene.ShowShielded(foe);
    }

    /// <summary>Who strikes at the air beside a monster reads why nothing comes of it.</summary>
    private void TellMiss()
    {
        var isMissing = ShowsAim && aimedUnit == null && aimedPoint == null && (scene.room.isPVEMode || scene.room.isStoryMode);
        var foe = isMissing && FindMissed() is { } near && IsMeant(near) ? near : null;
        if (foe == null)
            _missesSince = Time.Now;
        if (foe == null || Time.Now < _missesSince + SecondsToMiss || Time.Now < _saysMissAt)
            return;
        _saysMissAt = Time.Now + SecondsBetweenMisses;
        scene.ShowOutOfReach(foe);
    }

    /// <summary>
    /// Who leaves it to the game stands apart on purpose, but not as a zombie, whose time runs, nor from a monster that cannot strike back just
    /// now. In a story that is the only one to go to, and players also miss because they look past it.
    /// </summary>
    private bool IsMeant(MovableUnit foe)
    {
        var isTrying = _controls.IsHeld(PadKey.Shot);
        var isHelpless = foe.HasBuffByTag(Tag.CANNOT_ATTACK);
        var isMeant = scene.room.isPVEMode
            ? isTrying || IsAutoAttacking && !IsMoving() && (isZombie || isHelpless)
            : scene.room.isStoryMode && isTrying && isHelpless;
        return isMeant && !Reaches(foe);
    }

    /// <summary>Near enough that a blow at the air or at a thing may have been meant for it.</summary>
    public bool HasFoeNear() => FindMissed() != null;

    private MovableUnit? FindMissed()
    {
        var (found, nearest) = ((MovableUnit?)null, DistanceOfMiss);
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i];
            var distance = Vector3.Distance(unit.position, position) - unit.resUnit.width / 2;
            if (distance < nearest && !unit.isInvincible && unit.IsFoeOf(this))
                (found, nearest) = (unit, distance);
        }
        return found;
    }

    private void Mark(MovableUnit? aimed)
    {
        if (aimed == aimedUnit)
            return;
        aimedUnit.OrNull()?.unitSkin.OrNull()?.ShowAimed(false);
        aimed?.unitSkin.OrNull()?.ShowAimed(true);
        aimedUnit = aimed;
    }

    private MovableUnit? FindAimed()
    {
        if (isInPVE && scene.isAutoAttackOn)
            return CanAutoAttack(checkMonster: true) && scene.GetTargetEnemyUnit() is { } nearest && Reaches(nearest) ? nearest : null;
        if (fpsItem is not FPSWeaponEquipment weapon)
            return null;
        var way = scene is { cameraType: CameraType.THIRD_PERSON, observeCamera: { enableTopView: false } camera }
            ? FindWay(camera)
            : starter.fpsCamera.Transform.Forward;
        var aimed = weapon.FindTarget(way);
        if (aimed == null && ResourceSkill.Get(weapon.resItem?.skillID ?? 0) is { } skill)
            aimedPoint = FindLanding(skill, NetworkState.Heading(way.X, way.Z));
        return aimed;
    }

    /// <summary>It strikes at the nearest by itself, however far away that is.</summary>
    private bool Reaches(MovableUnit foe) =>
        fpsItem is not FPSWeaponEquipment weapon
        || weapon.FindTarget(Vector3.Normalize(foe.center - starter.fpsCamera.Transform.Position)) != null;

    /// <summary>
    /// Where a blow goes: as the camera looks. It is above the eyes, so a shot has to go to what is in the middle of the
    /// picture, or it would end in the ground.
    /// </summary>
    private Vector3 FindWay(bl_LocalOrbitCamera camera)
    {
        var view = camera.Transform;
        if (fpsItem is not FPSWeaponEquipment { ShootsRays: true } weapon)
            return view.Forward;
        var start = view.Position + view.Forward * Vector3.Distance(view.Position, position);
        var seen = PhysicsWorld.Current.Raycast(start, view.Forward, FarthestAim, out var hit, GameLayers.Solid | 1 << GameLayers.Players)
            ? hit.Point
            : start + view.Forward * FarthestAim;
        var eyes = starter.fpsCamera.Transform.Position;
        var way = Vector3.Normalize(seen - eyes);
        if (weapon.FindTarget(way) != null || FindAtArmsLength(view.Forward) is not { } foe)
            return way;
        var aside = Vector3.Normalize(foe.unitSkin!.collider!.Bounds.Center - eyes);
        return weapon.FindTarget(aside) == null ? way : aside;
    }

    /// <summary>A unit beside the player is beside the middle of the picture, and the blow would pass it.</summary>
    private MovableUnit? FindAtArmsLength(Vector3 view)
    {
        MovableUnit? found = null;
        var (ahead, best) = (NetworkState.Heading(view.X, view.Z), CosineOfShot);
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i];
            if (starter.charSystem.rayActive?.IsFoe(unit) != true || unit.isInvincible || unit.unitSkin.OrNull()?.collider == null)
                continue;
            var straightness = Vector3.Dot(WayTo(unit), ahead);
            if (straightness < best || Vector3.Distance(unit.position, position) > FPSRayActive.DistanceOfArm)
                continue;
            (found, best) = (unit, straightness);
        }
        return found;
    }
}
