namespace Hubbub.Engine.Rendering;

/// <summary>One of the things that a <see cref="ParticleSystem"/> threw.</summary>
public struct Particle
{
    public Vector3 Position,
        Velocity;
    public float Age,
        Lifetime;

    /// <summary>When it was thrown.</summary>
    public float Size;

    /// <summary>When it was thrown.</summary>
    public Color Color;

    /// <summary>Degrees, and degrees a second.</summary>
    public float Rotation,
        Spin;

    public readonly float SizeNow(float endSize) => Size * float.Lerp(1, endSize, Age / Lifetime);

    public readonly Color ColorNow(in Color endColor) => Color * Color.Lerp(Color.White, endColor, Age / Lifetime);
}
