namespace Hubbub.Engine.Rendering;

/// <summary>Opens a model towards the camera, which then sees past the rest of it.</summary>
/// <param name="Plane">In the world. Only what lies on the side that its normal shows is drawn.</param>
/// <param name="Opening">
/// Leads into the world from the solid body that is opened, which reaches from -1 to 1. What the opening would show of its inside is not
/// drawn.
/// </param>
/// <param name="Body">
/// The same for the model's own. What sticks out of it, such as an awning, is drawn where the wall behind it is.
/// </param>
public readonly record struct Cut(Plane Plane, Matrix4x4 Opening, Matrix4x4 Body)
{
    /// <summary>What sticks out farther is no part of the wall, but a wing of the house.</summary>
    public const float LongestOverhang = 1.8f;
}
