using Hubbub.Engine.Physics;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

// Using skills. Each client runs each cast, the player's own as well as those it is told of; who hits whom is found out later.
public abstract partial class MovableUnit
{
    /// <summary>Rows may name each other as their replacement.</summary>
    private const int MaxReplacements = 8;

    /// <summary>How long the speed of a dash outlasts its push.</summary>
    private const float GlideSeconds = 0.35f;

    /// <summary>So many casts can be on their way to the server and back.</summary>
    private const int MaxReported = 10;

    /// <summary>The latest casts that this client reported, oldest first.</summary>
    private readonly List<(int dataID, Vector3 pos, Vector3 dir)> _reported = [];

    private string oldSoundName = "";
    private float pitValue = 1;
    private int _replacements;
    private double _dashesUntil;

    /// <summary>Its own skill has thrown it ahead, and it has not slowed down yet.</summary>
    public bool isDashing => Time.Now < _dashesUntil;

    /// <param name="pos">Where it starts; at the unit's eyes without one.</param>
    /// <param name="dir">Where it goes; straight ahead without one.</param>
    /// <param name="param1">How many percent larger a stone is, or how many seconds longer a healer's field stays.</param>
    /// <param name="param2">The item that is thrown instead of the skill's own stone.</param>
    /// <param name="param3">The badge on the weapon.</param>
    /// <param name="param4">How many times the skill's force is added to the throw.</param>
    /// <param name="forced">The player's own unit uses it although it is still cooling.</param>
    /// <param name="send">The player's own unit tells the server.</param>
    public virtual void UseSkill(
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
        var isFinite = float.IsFinite(((pos ?? default) + (dir ?? default) + (target ?? default)).LengthSquared());
        if (ResourceSkill.Get(dataID) is not { } skill || !isFinite)
            return;
        if (isLocalPlayer && _replacements < MaxReplacements && FindReplacement(skill) is { } other)
        {
            _replacements++;
            UseSkill(other, pos, dir, param1, param2, param3, param4, forced, target, send);
            _replacements--;
            return;
        }

        var ahead = isLocalPlayer && skill.ContainsTag(Tag.RANDOM_DIRECTION) ? RandomDirection() : dir ?? direction;
        var aim = Rotation.LookAt(ahead);
        var start = FindStart(skill, pos, aim);
        if (FindShotTemplate(skill, param2) is { } body)
        {
            var aimPoint = (target ?? default) + Vector3.Transform(skill.targetOffset, aim);
            ahead = Launch(new Shot(skill, body, start, ahead, aimPoint, param1, param4));
        }
        Perform(skill);
        if (send && isLocalPlayer)
            Announce(dataID, start, ahead, param1, param2);
    }

    /// <summary>What the server passes on of somebody's cast. Some also send the player's own back, which must not begin it anew.</summary>
    public void UseSkill(UnitShotSkill told)
    {
        var pos = new Vector3(told.posX, told.posY, told.posZ);
        var dir = new Vector3(told.dirX, told.dirY, told.dirZ);
        if (!_reported.Remove((told.dataSkillID, pos, dir)))
            UseSkill(told.dataSkillID, pos, dir, told.param1, told.param2, target: new Vector3(told.targetX, told.targetY, told.targetZ));
    }

    /// <summary>With some weapons another skill may come by chance.</summary>
    private int? FindReplacement(ResourceSkill skill)
    {
        var weapon = scene.room.GetWeaponDataID(tunit.playerID);
        var level = scene.room.GetWeaponLevel(tunit.playerID);
        var luck = Host.Current.Random.NextSingle();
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

    private static Vector3 RandomDirection()
    {
        var angle = Host.Current.Random.NextSingle() * MathF.Tau;
        return new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
    }

    private Vector3 FindStart(ResourceSkill skill, Vector3? pos, Quaternion aim)
    {
        var start = (pos ?? starter.fpsView.Transform.Position) + Vector3.Transform(skill.shotOffset, aim);
        if (!skill.ContainsTag(Tag.SNAP_TO_MAP))
            return start;
        return PhysicsWorld.Current.Raycast(start, -Vector3.UnitY, skill.range, out var ground, GameLayers.Solid)
            ? ground.Point + new Vector3(0, 0.001f, 0)
            : start;
    }

    /// <summary>The stone that a unit throws is the one that it wears.</summary>
    private static Template? FindShotTemplate(ResourceSkill skill, int stoneID)
    {
        if (skill.prefab.Get() is not { } own)
            return null;
        return skill.ContainsTag(Tag.THROW_STONE) && stoneID > 0 ? ResourceItem.Get(stoneID)?.prefab.Get() ?? own : own;
    }

    /// <summary>What the caster does, with or without a shot.</summary>
    private void Perform(ResourceSkill skill)
    {
        if (skill.ContainsTag(Tag.PLAY_INSTALL))
            animator?.SetTrigger(Constants.keyInstall);
        PlaySkillSound(skill);
        if (skill.ContainsTag(Tag.KNOCKBACK_SELF))
            Dash(skill);
        if (skill.playEmotion > 0)
            PlayEmotion(skill.playEmotion);
    }

    private void Dash(ResourceSkill skill)
    {
        _dashesUntil = Time.Now + skill.knockbackDuration + GlideSeconds;
        if (isLocalPlayer) // the others' motors are off, so a push would never wear off
            starter.motor.Knockback3D(Vector3.Transform(skill.knockbackVelocity, Rotation.LookAt(direction)), skill.knockbackDuration);
    }

    private void PlaySkillSound(ResourceSkill skill)
    {
        var sound = skill.skillSounds.Count > 0 ? skill.GetSkillSound() : skill.sound;
        if (skill.ContainsTag(Tag.PLAY_SOUND_PITCH))
            PlayRising(sound, skill);
        else if (skill.ContainsTag(Tag.PLAY_SOUND_TO_ME) || skill.ContainsTag(Tag.PLAY_SOUND_MYTEAM))
            PlayOwnSound(sound, skill);
        else
            GameManager.Get().PlayFX(sound);
    }

    /// <summary>The same sound again and again rises.</summary>
    private void PlayRising(string sound, ResourceSkill skill)
    {
        if (sound != oldSoundName)
            pitValue = 1;
        else
            pitValue = pitValue < skill.SoundPitchMax ? pitValue + skill.SoundAddPitch : skill.SoundPitchMax;
        oldSoundName = sound;
        GameManager.Get().PlayPitchFX(sound, Transform, pitValue);
    }

    private void Announce(int dataID, Vector3 pos, Vector3 dir, int param1, int param2)
    {
        if (_reported.Count == MaxReported)
            _reported.RemoveAt(0);
        _reported.Add((dataID, pos, dir));
        EdgeClient
            .Get()
            .SendPacket(
                new UnitShotSkill
                {
                    dataSkillID = dataID,
                    posX = pos.X,
                    posY = pos.Y,
                    posZ = pos.Z,
                    dirX = dir.X,
                    dirY = dir.Y,
                    dirZ = dir.Z,
                    param1 = param1,
                    param2 = param2,
                }
            );
    }
}
