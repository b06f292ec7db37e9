using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

// Using skills. Each client runs each cast, the player's own as well as those it is told of; who hits whom is found out later.
public abstract partial class MovableUnit
{
    private string _lastPitched = "";
    private float _pitch = 1;
    private double _dashesUntil;

    /// <summary>Its own skill throws it ahead.</summary>
    public bool isDashing => Time.Now < _dashesUntil;

    public virtual void UseSkill(SkillCast cast)
    {
        if (ResourceSkill.Get(cast.SkillID) is not { } skill || !cast.IsFinite)
            return;
        if (isLocalPlayer && !cast.IsReplacement && FindReplacement(skill) is { } other)
        {
            UseSkill(cast with { SkillID = other, IsReplacement = true });
            return;
        }
        var shot = Prepare(skill, cast);
        if (FindShotTemplate(skill, cast) is { } template)
        {
            if (isLocalPlayer && skill.ContainsTag(Tag.THROW))
                shot = TakeAim(shot);
            if (type != UnitType.PLAYER && skill.shotDelay > 0)
                this.Run(() => Fire(template, shot), skill.shotDelay);
            else
                Fire(template, shot);
        }
        if (skill.touchPrefab.Get() is { } trap)
            TouchSkill.Put(trap, this, skill, shot.Start);
        if (skill.ContainsTag(Tag.PLAY_INSTALL))
            animator?.Set(Constants.keyInstall, true);
        PlaySkillSound(skill);
        if (skill.ContainsTag(Tag.KNOCKBACK_SELF))
            Dash(skill);
        if (skill.playEmotion > 0)
            PlayEmotion(skill.playEmotion);
        if (isLocalPlayer)
            Announce(cast, shot);
    }

    /// <summary>With some weapons another skill may come by chance.</summary>
    private int? FindReplacement(ResourceSkill skill)
    {
        var game = scene.room.GetTPlayerByID(tunit.playerID)?.game;
        var (luck, weapon, level) = (Random.Shared.NextSingle(), game?.storyWeaponDataID ?? 0, game?.storyWeaponLevel ?? 0);
        foreach (var other in skill.randomReplaceSkills)
        {
            if (other.weaponID > 0 && (other.weaponID != weapon || level < other.weaponMinLevel || level > other.weaponMaxLevel))
                continue;
            luck -= other.prob;
            if (luck < 0)
                return other.skillID;
        }
        return null;
    }

    private Shot Prepare(ResourceSkill skill, SkillCast cast)
    {
        var ahead = cast.Direction ?? direction;
        if (isLocalPlayer && skill.ContainsTag(Tag.RANDOM_DIRECTION))
            ahead = Throwing.Turn(Vector3.UnitZ, Random.Shared.NextSingle() * 360);
        var aim = Rotation.LookAt(ahead);
        var start = (cast.Position ?? starter.fpsView.Transform.Position) + Vector3.Transform(skill.shotOffset, aim);
        if (
            skill.ContainsTag(Tag.SNAP_TO_MAP)
            && PhysicsWorld.Current.Raycast(start, -Vector3.UnitY, skill.range, out var ground, GameLayers.Ground)
        )
            start = ground.Point + new Vector3(0, 0.001f, 0);
        return new Shot(this, skill, start, ahead)
        {
            Target = cast.Target is { } target ? target + Vector3.Transform(skill.targetOffset, aim) : null,
            Bonus = cast.Bonus,
            ExtraForce = cast.ExtraForce,
        };
    }

    /// <summary>Whoever throws a stone throws the one that he wears.</summary>
    private static Template? FindShotTemplate(ResourceSkill skill, SkillCast cast) =>
        (skill.ContainsTag(Tag.THROW_STONE) ? ResourceItem.Get(cast.StoneID)?.prefab.Get() : null) ?? skill.prefab.Get();

    /// <summary>Helps with the aim: at whoever is most straight ahead, and as high as it takes.</summary>
    private Shot TakeAim(Shot shot)
    {
        var (skill, best) = (shot.Skill, shot.Skill.shotCorrection);
        var picksAllies = skill.ContainsTag(Tag.SHOT_CORRECTION_ALLY);
        if (best != 0)
            foreach (var unit in scene.units)
            {
                var way = unit.position - position;
                if (
                    unit.tunit.dead
                    || (unit.tunit.teamTag & tunit.teamTag) != 0 != picksAllies
                    || way.Length() > skill.shotCorrectionMaxDistance
                    || unit.resUnit.ContainsTag(Tag.INVINCIBLE)
                    || unit.HasBuffByTag(Tag.INVINCIBLE)
                )
                    continue;
                var flat = NetworkState.Heading(way.X, way.Z);
                var straightness = shot.Direction.X * flat.X + shot.Direction.Z * flat.Z;
                if (straightness < best)
                    continue;
                best = straightness;
                shot = shot with { Target = unit.starter.charController.ClosestPoint(shot.Start), Direction = flat };
            }
        if (!skill.ContainsTag(Tag.PLAYER_ADJUST_ANGLE) || shot.Target is not { } target)
            return shot;
        return shot with { Direction = Vector3.Normalize(shot.Aim(target - shot.Start)) };
    }

    private void Fire(Template template, Shot shot)
    {
        if (!shot.IsPVEAttack)
        {
            ShotSkill.Launch(template, shot);
            return;
        }
        // In PvE buffs multiply a shot: side by side, one after the other, and in a fan.
        var skill = shot.Skill;
        var perVolley = 1 + GetBuffLevel(Tag.PVE_DOUBLESHOT, BuffIDs.PVE_DOUBLESHOT) + skill.dubleShotCount;
        var volleys = 1 + GetBuffLevel(Tag.PVE_MULTISHOT, BuffIDs.PVE_MULTISHOT) + skill.multiShotCount;
        var pairs = GetBuffLevel(Tag.PVE_OBLIQUESHOT, BuffIDs.PVE_OBLIQUESHOT) + skill.obliqueShotCount;
        shot = shot with { Target = null };
        for (var volley = 0; volley < volleys; volley++)
            this.Run(
                () =>
                {
                    for (var i = 0; i < perVolley; i++)
                        ShotSkill.Launch(template, shot with { Start = Throwing.PlaceInLine(i, perVolley, shot.Start, shot.Direction) });
                },
                volley * 0.1f
            );
        for (var pair = 1; pair <= pairs; pair++)
        {
            ShotSkill.Launch(template, shot with { Direction = Throwing.Turn(shot.Direction, 30 * pair) });
            ShotSkill.Launch(template, shot with { Direction = Throwing.Turn(shot.Direction, -30 * pair) });
        }
    }

    private void Dash(ResourceSkill skill)
    {
        _dashesUntil = Time.Now + skill.knockbackDuration;
        GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Dust", position);
        if (isLocalPlayer)
            starter.motor.Knockback3D(Vector3.Transform(skill.knockbackVelocity, Transform.Rotation), skill.knockbackDuration);
    }

    private void PlaySkillSound(ResourceSkill skill)
    {
        var sound = skill.skillSounds.Count > 0 ? skill.GetSkillSound() : skill.sound;
        if (skill.ContainsTag(Tag.PLAY_SOUND_PITCH))
        {
            // The same one again and again rises.
            _pitch =
                sound != _lastPitched ? 1
                : _pitch < skill.SoundPitchMax ? _pitch + skill.SoundAddPitch
                : skill.SoundPitchMax;
            _lastPitched = sound;
            GameManager.Get().PlayPitchFX(sound, Transform, _pitch);
        }
        else
            PlayOwnSound(sound, skill);
    }

    private static void Announce(SkillCast cast, Shot shot) =>
        EdgeClient
            .Get()
            .SendPacket(
                new UnitShotSkill
                {
                    dataSkillID = cast.SkillID,
                    posX = shot.Start.X,
                    posY = shot.Start.Y,
                    posZ = shot.Start.Z,
                    dirX = shot.Direction.X,
                    dirY = shot.Direction.Y,
                    dirZ = shot.Direction.Z,
                    param1 = cast.Bonus,
                    param2 = cast.StoneID,
                }
            );
}
