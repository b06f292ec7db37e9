using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>The arithmetic of things that fly.</summary>
public static class Throwing
{
    /// <summary>Of length 1, or zero when it is too short to lead anywhere.</summary>
    public static Vector3 Normalised(Vector3 way) => way.Length() is > 1e-5f and var length ? way / length : default;

    public static bool IsZero(Vector3 point) => point.LengthSquared() < 1e-10f;

    /// <summary>
    /// The lower of the two angles at which a throw comes down on its aim, in radians upwards; none when it does not get there.
    /// </summary>
    /// <param name="way">From the hand to the aim.</param>
    public static float? FindAngle(Vector3 way, float speed, float gravity)
    {
        var distance = way.Length();
        var drop = gravity / 2 * way.LengthSquared() / (speed * speed);
        var rest = distance * distance - 4 * drop * (way.Y + drop);
        return drop != 0 && rest > 0 ? MathF.Atan((distance - MathF.Sqrt(rest)) / (2 * drop)) : null;
    }

    /// <summary>
    /// The push that brings a body from the hand to its aim. When no angle does, or only one that the skill forbids, it is the given push,
    /// turned there.
    /// </summary>
    /// <param name="force">As the skill has it: z ahead, y up.</param>
    /// <param name="pull">What pulls at the body besides gravity.</param>
    public static Vector3 Solve(Vector3 way, Vector3 force, ResourceSkill skill, Rigidbody body, ConstantForce? pull)
    {
        var gravity = (body.UseGravity ? -PhysicsWorld.Current.Gravity.Y : 0) - (pull?.Force.Y ?? 0);
        var strength = force.Length();
        if (FindAngle(way, strength / body.Mass, gravity) is { } angle && angle > skill.minTheta && angle < skill.maxTheta)
            force = new Vector3(0, MathF.Sin(angle), MathF.Cos(angle)) * strength;
        return Vector3.Transform(force, Rotation.LookAt(NetworkState.Heading(way.X, way.Z)));
    }

    /// <summary>The automatic shot of PvE. It flies straight ahead, and buffs change it.</summary>
    public static bool IsDefaultAttack_PVE(ResourceSkill skill) =>
        Match.Scene?.room.isPVEMode == true
        && (skill.ContainsTag(Tag.DEFAULT_ATTACK) || skill.dubleShotCount > 0 || skill.multiShotCount > 0 || skill.obliqueShotCount > 0);
}
