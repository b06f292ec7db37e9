using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// In an upright window the hands would be beside the picture. They look there as in a square one as broad as the window, at its lower edge.
/// </summary>
public sealed class HandsInView : Component
{
    /// <summary>From the eyes to the hands.</summary>
    private const float Distance = 0.24f;

    public Camera eyes = null!;

    protected override void OnLateUpdate()
    {
        var half = eyes.HalfExtent;
        var distance = Distance * Math.Max(1, half.Y / half.X);
        Transform.LocalPosition = new Vector3(0, Math.Min(0, half.X - half.Y) * distance, distance - Distance);
    }
}
