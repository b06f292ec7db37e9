using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

/// <summary>
/// On a camera: what stands beside panels stays as far from the nearer edge as they leave room there. In a window that is wider than usual,
/// that is a smaller share of the picture. Upright, it stands in the middle above them.
/// </summary>
public sealed class BesidePanels : Component
{
    /// <summary>Where the middle of the view lies in a window of the usual shape, as a share of its width from the left.</summary>
    public float middle;

    protected override void OnCreate() => OnUpdate();

    protected override void OnUpdate()
    {
        var size = Host.Current.Display.Size;
        var share = Math.Min(1, Camera.UsualAspect * size.Height / Math.Max(1, size.Width));
        var place = middle < 0.5f ? middle * share : 1 - (1 - middle) * share;
        var camera = GetComponent<Camera>()!;
        camera.Shift = camera.Shift with { X = Host.Current.Interface.IsTall ? 0 : place - 0.5f };
    }
}
