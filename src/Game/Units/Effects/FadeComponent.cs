using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>Lets a picture over the whole screen come and go, and shows another one while a scene loads.</summary>
public sealed class FadeComponent : Component
{
    private const float Faintest = 0.01f;

    public CanvasGroup BG = null!;
    public GameObject? LoadingBG;

    public float Alpha;

    /// <summary>The share of the way that it goes in a second.</summary>
    public float Delay = 0.5f;

    private float alphaTarget;

    public void Fade(float start, float end, float delay = 1)
    {
        Alpha = start;
        alphaTarget = end;
        Delay = delay;
    }

    protected override void OnCreate() => alphaTarget = Alpha;

    protected override void OnUpdate()
    {
        Alpha += (alphaTarget - Alpha) * Math.Clamp(Delay * Time.Delta, 0, 1);
        BG.Alpha = Alpha > Faintest ? Alpha : 0;
        LoadingBG?.SetActive(Host.Current.Scenes.IsLoading);
    }
}
