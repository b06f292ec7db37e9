using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>What every shader knows about the camera and the light. <c>World.glsl</c> declares the same fields in the same order.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewBlock
{
    public const uint Binding = 0;

    public Matrix4x4 ToScreen;
    public Matrix4x4 ToShadow;
    public Vector4 Eye;

    /// <summary>Towards the sun; w is 1 when shadows are drawn.</summary>
    public Vector4 SunDirection;

    // Linear colours.
    public Vector4 SunLight,
        SkyLight,
        GroundLight;

    /// <summary>As seen on the screen.</summary>
    public Vector4 FogColor;

    /// <summary>Where it begins, one over its depth.</summary>
    public Vector4 FogRange;

    public Vector4 SkyTop,
        SkyMiddle,
        SkyHorizon;

    /// <summary>The moon or a low sun; w is how high it stands for each unit that it is away, and 0 for none.</summary>
    public Vector4 Disc;

    /// <summary>The lowest corner of the <see cref="LampField"/>; w is 0 without lamps.</summary>
    public Vector4 LampStart;

    /// <summary>One over the size of that field; w is how deep the night is.</summary>
    public Vector4 LampScale;

    public Vector4 Forward;

    /// <summary>From the eye through the picture's middle, and half a picture to the right and up.</summary>
    public Vector4 Ahead,
        Right,
        Up;

    /// <summary>See <see cref="Camera.Followed"/>.</summary>
    public Vector4 Followed;

    /// <summary>Shaders have more to do then, and are compiled for it.</summary>
    public readonly bool IsNight => LampStart.W > 0 || LampScale.W > 0 || Disc.W > 0;

    public readonly bool IsSame(in ViewBlock other) =>
        MemoryMarshal
            .AsBytes(new ReadOnlySpan<ViewBlock>(in this))
            .SequenceEqual(MemoryMarshal.AsBytes(new ReadOnlySpan<ViewBlock>(in other)));
}
