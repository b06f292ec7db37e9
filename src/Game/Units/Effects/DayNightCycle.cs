using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Brings its own time of day: when a section of a map appears, the map's air becomes that of the section.</summary>
public sealed class DayNightCycle : Component
{
    public Atmosphere air = null!;

    public bool fog;
    public FogMode fogMode;
    public float fogDensity = 0.01f;
    public Color fogColor = Color.White;
    public float fogStartDistance;
    public float fogEndDistance = 300;

    /// <summary>The light from all sides.</summary>
    public Color ambientColor = Color.Parse("#8F8F8F");

    /// <summary>Whose sky the section has; none for a clear noon.</summary>
    public Atmosphere? skybox;

    protected override void OnCreate()
    {
        var sky = skybox ?? new Atmosphere();
        air.SkyTop = sky.SkyTop;
        air.SkyMiddle = sky.SkyMiddle;
        air.SkyHorizon = sky.SkyHorizon;
        air.HasFog = fog;
        air.FogColor = fogColor;
        // The renderer's fog is linear. The others become the line that is half as thick where they are.
        air.FogStart = fogMode == FogMode.Linear ? fogStartDistance : 0;
        air.FogEnd = fogMode == FogMode.Linear ? fogEndDistance : 2 * HalfDistance;
        OnUpdate();
    }

    protected override void OnUpdate() => air.LightFromAbove = air.LightFromBelow = ambientColor;

    private float HalfDistance => (fogMode == FogMode.Exponential ? MathF.Log(2) : MathF.Sqrt(MathF.Log(2))) / MathF.Max(fogDensity, 1e-4f);
}

public enum FogMode
{
    Linear,
    Exponential,
    ExponentialSquared,
}
