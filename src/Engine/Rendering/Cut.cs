namespace Hubbub.Engine.Rendering;

/// <summary>Opens a model towards the camera, which then sees past the rest of it.</summary>
/// <param name="Plane">In the world. Only what lies on the side that its normal shows is drawn.</param>
/// <param name="ToBody">
/// From the world into the model's solid body, which reaches from -1 to 1 there. What the opening would show of the inside is not drawn.
/// </param>
public readonly record struct Cut(Plane Plane, Matrix4x4 ToBody);
