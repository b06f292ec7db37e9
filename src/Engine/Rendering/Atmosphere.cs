namespace Hubbub.Engine.Rendering;

/// <summary>The air of a scene: its sky, the light from all sides and the fog. Without one the scene has a clear noon.</summary>
public sealed class Atmosphere : Component
{
    public Color SkyTop { get; set; } = Color.Parse("#58B9EC");
    public Color SkyMiddle { get; set; } = Color.Parse("#A9E0F6");
    public Color SkyHorizon { get; set; } = Color.Parse("#FDF3DA");

    /// <summary>What falls on surfaces that face up.</summary>
    public Color LightFromAbove { get; set; } = Color.Parse("#CBE9FF");

    /// <summary>What falls on surfaces that face down.</summary>
    public Color LightFromBelow { get; set; } = Color.Parse("#FFD9AE");

    public float LightStrength { get; set; } = 0.62f;

    /// <summary>How bright each <see cref="LampLight"/> burns; by day none does.</summary>
    public float LampStrength { get; set; }

    /// <summary>How deep the night is: 1 has bright stars, and what no lamp reaches has little colour.</summary>
    public float Night { get; set; }

    /// <summary>The moon or a low sun, on the side that the scene's light comes from.</summary>
    public Color Disc { get; set; } = Color.White;

    /// <summary>
    /// How many degrees above the horizon one sees it, lower than the light falls, so that it stands over the roofs; 0 for none.
    /// </summary>
    public float DiscHeight { get; set; }

    public bool HasFog { get; set; } = true;
    public Color FogColor { get; set; } = Color.Parse("#D9F0F7");
    public float FogStart { get; set; } = 22;
    public float FogEnd { get; set; } = 62;

    protected internal override void OnEnable() => Host.Current.Renderer.Scene.Add(this);

    protected internal override void OnDisable() => Host.Current.Renderer.Scene.Remove(this);
}
