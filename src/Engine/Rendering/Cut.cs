namespace Hubbub.Engine.Rendering;

/// <summary>Opens a model towards the camera, which then sees past the rest of it.</summary>
/// <param name="Plane">In the world. Only what lies on the side that its normal shows is drawn.</param>
/// <param name="Body">
/// Leads into the world from the model's solid body, which reaches from -1 to 1. What the opening would show of its inside is not drawn, and
/// what sticks out, such as an awning, only where the wall behind it is.
/// </param>
/// <param name="Window">
/// With a fourth value above 0 the model is only open around the line from the eye to this place in the world, and so wide there.
/// </param>
/// <param name="Trim">Of a window, in blocks: the body stays closed, and what sticks out of it no farther than that.</param>
public readonly record struct Cut(Plane Plane, Matrix4x4 Body, Vector4 Window = default, float Trim = 0)
{
    /// <summary>What sticks out farther is no part of the wall, but a wing of the house.</summary>
    public const float LongestOverhang = 1.8f;
}
