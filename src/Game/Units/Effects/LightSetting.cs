using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Leads the light of a scene, so that a clip can change it.</summary>
public sealed class LightSetting : Component
{
    public SceneLight DirectionLight = null!;
    public Atmosphere air = null!;

    public Color LightColor = Color.White;

    /// <summary>From all sides.</summary>
    public Color AmbientColor = Color.White;

    protected override void OnUpdate()
    {
        DirectionLight.Color = LightColor;
        (air.LightFromAbove, air.LightFromBelow) = (AmbientColor, AmbientColor);
    }
}
