namespace Hubbub.Game.PlayerGames;

/// <summary>One of the three lines along which a chosen thing is moved and scaled, and about which it turns.</summary>
internal readonly record struct GizmoAxis(Vector3 Origin, Vector3 Direction)
{
    /// <summary>A ray that runs nearly along the line or the disc says nothing about places on it.</summary>
    private const float Flattest = 0.05f;

    /// <summary>How far along the line the ray comes nearest to it; none when the two run side by side.</summary>
    public float? Along(in Ray ray)
    {
        var (from, slant) = (Origin - ray.Origin, Vector3.Dot(Direction, ray.Direction));
        var apart = 1 - slant * slant;
        return apart < Flattest * Flattest ? null : (slant * Vector3.Dot(ray.Direction, from) - Vector3.Dot(Direction, from)) / apart;
    }

    /// <summary>
    /// The place, seen from the origin, where the ray goes through the disc around the line; none when it sees only its edge.
    /// </summary>
    public Vector3? Across(in Ray ray)
    {
        var slant = Vector3.Dot(Direction, ray.Direction);
        if (MathF.Abs(slant) < Flattest)
            return null;
        var distance = Vector3.Dot(Origin - ray.Origin, Direction) / slant;
        return distance < 0 ? null : ray.At(distance) - Origin;
    }

    /// <summary>The turn about the line, in radians, that takes one place on the disc to another.</summary>
    public float Angle(Vector3 from, Vector3 to) => MathF.Atan2(Vector3.Dot(Vector3.Cross(from, to), Direction), Vector3.Dot(from, to));
}
