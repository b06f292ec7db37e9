using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>All that a flying or lingering skill object starts with.</summary>
internal sealed record Shot(MovableUnit Sender, ResourceSkill Skill, Vector3 Start, Vector3 Direction)
{
    public Vector3? Target { get; init; }
    public int Bonus { get; init; }
    public int ExtraForce { get; init; }

    /// <summary>How hard it is pushed: z ahead, y up.</summary>
    public Vector3 Force => Skill.force * (1 + ExtraForce * 0.01f);

    /// <summary>What the player fires all the time in PvE. It flies straight ahead, and buffs change it.</summary>
    public bool IsPVEAttack =>
        Match.Scene?.room.isPVEMode == true
        && (Skill.ContainsTag(Tag.DEFAULT_ATTACK) || Skill.dubleShotCount > 0 || Skill.multiShotCount > 0 || Skill.obliqueShotCount > 0);

    /// <summary>The push that brings it that way.</summary>
    public Vector3 Aim(Vector3 way) =>
        Throwing.Aim(way, Force, ShotSkill.ThrownMass, -PhysicsWorld.Current.Gravity.Y, Skill.minTheta, Skill.maxTheta);
}
