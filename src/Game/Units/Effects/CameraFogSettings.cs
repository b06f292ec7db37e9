using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Gives its camera another view of the fog for as long as it is on.</summary>
public sealed class CameraFogSettings : Component
{
    public bool enableFog = true;

    private bool previousFogState;

    protected override void OnEnable()
    {
        var camera = GetComponent<Camera>()!;
        previousFogState = camera.HasFog;
        camera.HasFog = enableFog;
    }

    protected override void OnDisable() => GetComponent<Camera>()!.HasFog = previousFogState;
}
