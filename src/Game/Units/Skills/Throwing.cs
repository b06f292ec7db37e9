namespace Hubbub.Game.Units;

/// <summary>The arithmetic of things that fly.</summary>
public static class Throwing
{
    /// <summary>The lower of the two angles at which a throw comes down on its aim, in radians upwards; none when it does not get there.</summary>
    /// <param name="way">From the hand to the aim.</param>
    public static float? FindAngle(Vector3 way, float speed, float gravity)
    {
        var (distance, drop) = (way.Length(), gravity / 2 * way.LengthSquared() / (speed * speed));
        var rest = distance * distance - 4 * drop * (way.Y + drop);
        return drop > 0 && rest > 0 ? MathF.Atan((distance - MathF.Sqrt(rest)) / (2 * drop)) : null;
    }

    /// <summary>The push that brings something from the hand to its aim; the given one, turned there, when no angle does or only a forbidden one.</summary>
    /// <param name="force">As the skill has it: z ahead, y up.</param>
    public static Vector3 Aim(Vector3 way, Vector3 force, float mass, float gravity, float lowest, float highest)
    {
        var strength = force.Length();
        if (FindAngle(way, strength / mass, gravity) is { } angle && angle > lowest && angle < highest)
            force = new Vector3(0, MathF.Sin(angle), MathF.Cos(angle)) * strength;
        return Vector3.Transform(force, Rotation.LookAt(NetworkState.Heading(way.X, way.Z)));
    }

    /// <summary>Where the i-th of several things starts that fly side by side.</summary>
    public static Vector3 PlaceInLine(int i, int count, Vector3 middle, Vector3 ahead, float gap = 0.5f) =>
        middle + Turn(ahead, 90) * ((count - 1) / 2f - i) * gap;

    /// <summary>The direction turned to the right, and of length 1.</summary>
    public static Vector3 Turn(Vector3 direction, float degrees)
    {
        var turned = Vector3.Transform(direction, Rotation.FromEuler(0, degrees, 0));
        return turned.Length() > 1e-5f ? Vector3.Normalize(turned) : default;
    }
}
