/*
 * Pops a line in, lets it drift upward and fades it out. Initialize starts the entrance tweens and
 * the timer, OnUpdate takes over the movement after the fade-in, and HideAnimated ends it, called
 * by the timer or a newer line. All of it runs on unscaled time.
 */
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A line in the middle of the screen that drifts up and fades.</summary>
public sealed class Popup_CenterLabel : UIPopup
{
    private const float FadeSeconds = 0.2f,
        ShownSeconds = 3,
        DriftPerSecond = 15;

    public Text text = null!;
    public RectTransform contentsRT = null!;
    public CanvasGroup canvasGroup = null!;

    private bool _fadeInDone,
        _faded;

    /// <summary>The line before it goes at once: both would lie on each other.</summary>
    public void Initialize(string text, Color color)
    {
        foreach (var other in Host.Current.Objects.FindAll<Popup_CenterLabel>())
            if (other != this && !other._faded)
                other.HideAnimated();
        (this.text.Text, this.text.Color) = (text, color);
        _faded = false;
        canvasGroup.Alpha = 0;
        canvasGroup.TweenAlpha(1, FadeSeconds).Unscaled().OnComplete(() => _fadeInDone = true);
        contentsRT.LocalScale = new Vector3(0.5f);
        contentsRT.TweenScale(1, FadeSeconds).Unscaled();
        contentsRT.TweenAnchoredPosition(new Vector2(0, 60), FadeSeconds).Relative().Unscaled();
        Run(HideLater());
    }

    public void HideAnimated()
    {
        if (!IsAlive)
            return;
        // Set before the fade, so that newer lines pass this one over and SetFade leaves its alpha
        // alone.
        _faded = true;
        // A fade-in still running would pull against the fade-out.
        canvasGroup.KillTweens();
        canvasGroup.TweenAlpha(0, FadeSeconds).Unscaled().OnComplete(() => Hide(null));
    }

    /// <summary>Makes room for a newer line: moves up and becomes fainter with each.</summary>
    public void SetFade(int step)
    {
        if (_faded)
            return;
        // Step 0 gives an alpha of 0.4, step 1 gives 0.2, step 2 gives 0.
        canvasGroup.TweenAlpha(0.4f - 0.2f * step, 0.4f).Unscaled();
        Transform.TweenLocalPosition(new Vector3(0, 30, 0), 0.4f).Relative().Unscaled();
    }

    protected override void OnUpdate()
    {
        // Until then the entrance tween moves the same position.
        if (_fadeInDone)
            contentsRT.AnchoredPosition += new Vector2(0, DriftPerSecond * Time.UnscaledDelta);
    }

    protected override void OnDisable()
    {
        contentsRT.KillTweens();
        Transform.KillTweens();
        canvasGroup.KillTweens();
    }

    private IEnumerator<Wait?> HideLater()
    {
        // Counts from Initialize, so the fade-in comes on top: 0.2 + 3 = 3.2 seconds.
        yield return Wait.RealSeconds(FadeSeconds + ShownSeconds);
        HideAnimated();
    }
}
