using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

// Aiming and spawning what a skill sends on its way.
public abstract partial class MovableUnit
{
    private const float SecondsBetweenVolleys = 0.1f;
    private const float DegreesBetweenShots = 30;
    private const float SecondsOfFlight = 2;
    private const float SecondsPerStep = 0.1f;

    /// <summary>What was thrown last.</summary>
    private (int SkillID, float Mass) _weighed;

    /// <summary>Its kind or a buff keeps it from harm.</summary>
    public bool isInvincible => resUnit.ContainsTag(Tag.INVINCIBLE) || HasBuffByTag(Tag.INVINCIBLE);

    /// <summary>Where shot <paramref name="i"/> of <paramref name="max"/> starts when they fly side by side.</summary>
    public static Vector3 GetMultiShotPos(int i, int max, Vector3 basePos, Vector3 forwardDir, float distance = 0.5f) =>
        basePos + GetAngleDir(forwardDir, 90) * (((max - 1) / 2f - i) * distance);

    /// <summary>The direction turned to the right by so many degrees, and of length 1.</summary>
    public static Vector3 GetAngleDir(Vector3 dir, float addAngle) =>
        Throwing.Normalised(Vector3.Transform(dir, Rotation.FromEuler(0, addAngle, 0)));

    public void SpawnThrowShot(
        Template objBase,
        Template? objTrail,
        ResourceSkill resSkill,
        Vector3 pos,
        Vector3 dir,
        Vector3 _target,
        int _param1,
        int _param2
    )
    {
        var made = objBase.Create();
        if (made.GetComponentInChildren<ShotSkill>() is not { } shot)
        {
            Log.Warning($"Skill {resSkill.id} shoots '{objBase.Name}', which has no {nameof(ShotSkill)}.");
            made.Destroy(); // nothing else would ever end it
            return;
        }
        if (objTrail != null && scene.room.isPVEMode)
            objTrail.Create(made.Transform).Transform.LocalPosition = default;
        made.SetLayerRecursively(GameLayers.Skills);
        shot.Initialize(this, resSkill, pos, dir, _target, _param1, _param2);
    }

    /// <returns>The direction that it takes after aiming.</returns>
    private Vector3 Launch(Shot shot)
    {
        if (isLocalPlayer && shot.Skill.ContainsTag(Tag.THROW))
            shot = AdjustAngle(CorrectAim(shot));
        if (type != UnitType.PLAYER && shot.Skill.shotDelay != 0)
            this.Run(() => Fire(shot), shot.Skill.shotDelay);
        else
            Fire(shot);
        return shot.Direction;
    }

    /// <summary>Helps with the aim: at the target that is most straight ahead.</summary>
    private Shot CorrectAim(Shot shot)
    {
        if (FindAimed(shot.Skill, shot.Direction) is not { } unit)
            return shot;
        var body = unit.unitSkin!.collider!.Bounds;
        return shot with { Target = Vector3.Clamp(shot.Start, body.Min, body.Max), Direction = WayTo(unit) };
    }

    /// <summary>Whom a throw that way is turned to.</summary>
    public MovableUnit? FindAimed(ResourceSkill skill, Vector3 ahead)
    {
        if (skill.shotCorrection == 0)
            return null;
        MovableUnit? aimed = null;
        var best = Math.Max(-1, skill.shotCorrection);
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i];
            if (unit.unitSkin.OrNull()?.collider == null || !CanAimAt(unit, skill))
                continue;
            var way = WayTo(unit);
            var straightness = ahead.X * way.X + ahead.Z * way.Z;
            if (straightness < best)
                continue;
            best = straightness;
            aimed = unit;
        }
        return aimed;
    }

    /// <summary>Where a throw that way meets the map; none for what is not thrown.</summary>
    public Vector3? FindLanding(ResourceSkill skill, Vector3 ahead)
    {
        if (!skill.ContainsTag(Tag.THROW) || skill.prefab.Get() is not { } body)
            return null;
        if (_weighed.SkillID != skill.id)
            _weighed = (skill.id, Weigh(body));
        var aim = Rotation.LookAt(ahead);
        var place = FindStart(skill, null, aim);
        var speed = Vector3.Transform(skill.force, aim) / _weighed.Mass;
        for (var passed = 0f; passed < SecondsOfFlight; passed += SecondsPerStep)
        {
            var way = speed * SecondsPerStep;
            if (PhysicsWorld.Current.Raycast(place, Vector3.Normalize(way), way.Length(), out var hit, GameLayers.Solid))
                return hit.Point;
            place += way;
            speed += PhysicsWorld.Current.Gravity * SecondsPerStep;
        }
        return place;
    }

    /// <summary>Only a made object tells its weight.</summary>
    private static float Weigh(Template body)
    {
        var sample = body.Create(active: false);
        var mass = sample.GetComponentInChildren<Rigidbody>(includeInactive: true)?.Mass ?? 1;
        sample.Destroy();
        return mass;
    }

    protected Vector3 WayTo(MovableUnit unit) => NetworkState.Heading(unit.position.X - position.X, unit.position.Z - position.Z);

    private bool CanAimAt(MovableUnit unit, ResourceSkill skill)
    {
        var sharesTeam = (unit.tunit.teamTag & tunit.teamTag) != 0;
        return !unit.tunit.dead
            && sharesTeam == skill.ContainsTag(Tag.SHOT_CORRECTION_ALLY)
            && !unit.isInvincible
            && Vector3.Distance(unit.position, position) <= skill.shotCorrectionMaxDistance;
    }

    /// <summary>Throws as high as it takes to come down on the target.</summary>
    private static Shot AdjustAngle(Shot shot)
    {
        var skill = shot.Skill;
        if (!skill.ContainsTag(Tag.PLAYER_ADJUST_ANGLE) || skill.shotCorrection > 0 && Throwing.IsZero(shot.Target))
            return shot;
        var way = shot.Target - shot.Start;
        if (Throwing.IsZero(way with { Y = 0 }))
            return shot; // it begins inside its target, so there is no way to solve for
        var sample = shot.Body.Create(active: false); // only a made object tells its weight
        if (sample.GetComponentInChildren<Rigidbody>(includeInactive: true) is { } body)
        {
            var pull = sample.GetComponentInChildren<ConstantForce>(includeInactive: true);
            shot = shot with { Direction = Throwing.Normalised(Throwing.Solve(way, skill.force, skill, body, pull)) };
        }
        sample.Destroy();
        return shot;
    }

    private void Fire(Shot shot)
    {
        if (Throwing.IsDefaultAttack_PVE(shot.Skill))
            FireVolleys(shot with { Target = default });
        else
            Spawn(shot, shot.Start, shot.Direction);
    }

    /// <summary>Against the machine buffs multiply a shot: side by side, one after the other, and in a fan.</summary>
    private void FireVolleys(Shot shot)
    {
        var perVolley = 1 + GetBuffLevel(Tag.PVE_DOUBLESHOT, BuffIDs.PVE_DOUBLESHOT) + shot.Skill.dubleShotCount;
        var volleys = 1 + GetBuffLevel(Tag.PVE_MULTISHOT, BuffIDs.PVE_MULTISHOT) + shot.Skill.multiShotCount;
        var pairs = GetBuffLevel(Tag.PVE_OBLIQUESHOT, BuffIDs.PVE_OBLIQUESHOT) + shot.Skill.obliqueShotCount;
        for (var volley = 0; volley < volleys; volley++)
            this.Run(FireVolley, volley * SecondsBetweenVolleys);
        for (var pair = 1; pair <= pairs; pair++)
        {
            Spawn(shot, shot.Start, GetAngleDir(shot.Direction, DegreesBetweenShots * pair));
            Spawn(shot, shot.Start, GetAngleDir(shot.Direction, -DegreesBetweenShots * pair));
        }

        void FireVolley()
        {
            for (var i = 0; i < perVolley; i++)
                Spawn(shot, GetMultiShotPos(i, perVolley, shot.Start, shot.Direction), shot.Direction);
        }
    }

    private void Spawn(Shot shot, Vector3 start, Vector3 dir) =>
        SpawnThrowShot(shot.Body, shot.Skill.ballTailPrefab.Get(), shot.Skill, start, dir, shot.Target, shot.Param1, shot.Param4);
}
