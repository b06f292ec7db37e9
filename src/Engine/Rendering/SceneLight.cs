namespace Hubbub.Engine.Rendering;

/// <summary>The sun: shines along its object's forward axis and casts the scene's shadows.</summary>
public sealed class SceneLight : Component
{
    public Color Color { get; set; } = Color.Parse("#FFEBC4");
    public float Strength { get; set; } = 0.94f;
    public bool CastsShadows { get; set; } = true;

    /// <summary>How much of the world before the camera has shadows, in units; more of them are less sharp.</summary>
    public float ShadowWidth { get; set; } = 34;

    protected internal override void OnEnable() => Host.Current.Renderer.Scene.Add(this);

    protected internal override void OnDisable() => Host.Current.Renderer.Scene.Remove(this);
}
