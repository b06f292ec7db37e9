/*
 * Fades a notice in while its bubble drops into place, then fades it out and closes the popup.
 * Initialize starts the tweens and the routine that waits; HideAnimated ends the display and may
 * also be called before the wait is over.
 */
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A short notice that comes and goes by itself and is in nobody's way.</summary>
public sealed class Popup_Toast : UIPopup
{
    private const float FadeSeconds = 0.2f,
        ShownSeconds = 3;

    public Text text = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>What drops in from above.</summary>
    public RectTransform bubble = null!;

    /// <summary>Opens it in the layout for matches.</summary>
    public static Popup_Toast ShowAside() =>
        (Popup_Toast)GameManager.Get().ShowPopupWithPrefab(Host.Current.Templates.Find("Popups/Popup_Toast_Match")!)!;

    public void Initialize(string text)
    {
        this.text.Text = text;
        canvasGroup.Alpha = 0;
        canvasGroup.TweenAlpha(1, FadeSeconds).Unscaled();
        // Both positions are read before the tween moves anything, so the bubble starts 40 units
        // off its laid-out place and ends on it.
        bubble
            .TweenAnchoredPosition(bubble.AnchoredPosition, FadeSeconds)
            .From(bubble.AnchoredPosition + new Vector2(0, 40))
            .Ease(Ease.BackOut)
            .Unscaled();
        Run(HideLater());
    }

    public void HideAnimated()
    {
        if (!IsAlive)
            return;
        canvasGroup.KillTweens();
        canvasGroup.TweenAlpha(0, FadeSeconds).Unscaled().OnComplete(() => Hide(null));
    }

    private IEnumerator<Wait?> HideLater()
    {
        // The wait includes the fade-in: 0.2 + 3 = 3.2 real seconds until the fade-out starts.
        yield return Wait.RealSeconds(FadeSeconds + ShownSeconds);
        HideAnimated();
    }
}
