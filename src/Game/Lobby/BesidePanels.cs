using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Lobby;

/// <summary>
/// On a camera: what stands beside panels stays as far from the left edge as they do. In a window that is wider than usual, that is a
/// smaller share of the picture. Upright, it stands in the middle above them.
/// </summary>
public sealed class BesidePanels : Component
{
    private const float UsualAspect = 16f / 9;

    /// <summary>Where the middle of the view lies in a window of the usual shape, as a share of its width from the left.</summary>
    public float middle;

    protected override void OnCreate() => OnUpdate();

    protected override void OnUpdate()
    {
        var size = Host.Current.Display.Size;
        var share = Math.Min(1, UsualAspect * size.Height / Math.Max(1, size.Width));
        var camera = GetComponent<Camera>()!;
        camera.Shift = camera.Shift with { X = Host.Current.Interface.IsTall ? 0 : middle * share - 0.5f };
    }
}
