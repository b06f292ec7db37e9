using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Brings its own time of day: when a section of a map appears, the map's air becomes that of the section.</summary>
public sealed class DayNightCycle : Component
{
    public Atmosphere air = null!;

    public bool fog;
    public Color fogColor = Color.White;
    public float fogStartDistance;
    public float fogEndDistance = 300;

    /// <summary>The light from all sides.</summary>
    public Color ambientColor = Color.Parse("#8F8F8F");

    protected override void OnCreate() =>
        (air.HasFog, air.FogColor, air.FogStart, air.FogEnd) = (fog, fogColor, fogStartDistance, fogEndDistance);

    protected override void OnUpdate() => (air.LightFromAbove, air.LightFromBelow) = (ambientColor, ambientColor);
}
