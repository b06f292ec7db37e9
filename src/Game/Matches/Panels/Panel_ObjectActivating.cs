using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Fills by itself while the player holds still beside something.</summary>
[Rectangle]
public sealed class Panel_ObjectActivating : Component
{
    private const float SecondsToCount = 0.5f,
        FlashSeconds = 0.5f,
        FadeSeconds = 0.4f;

    public Text text = null!;
    public Bar sliderMapObjectActivating = null!;

    /// <summary>Flashes in its place when something has ended the work too early, and shows how far it was.</summary>
    public CanvasGroup broken = null!;
    public Bar brokenBar = null!;

    private double _beganAt,
        _endsAt;

    /// <param name="seconds">0 hides it.</param>
    /// <param name="key">Of the text; without one it says that something is being used.</param>
    public void Show(float seconds, string? key)
    {
        sliderMapObjectActivating.KillTweens();
        if (seconds <= float.Epsilon)
        {
            // A button that is still held begins anew with what is done, until the server has taken it away
            if (GameObject.ActiveSelf && Time.Now < _endsAt && Time.Now >= _beganAt + SecondsToCount)
                FlashBroken();
            GameObject.SetActive(false);
            return;
        }
        _beganAt = Time.Now;
        _endsAt = Time.Now + seconds;
        broken.SetActive(false);
        sliderMapObjectActivating.Value = 0; // while nobody sees it, or it would roll back from the last time
        GameObject.SetActive(true);
        sliderMapObjectActivating.TweenValue(1, seconds).From(0f).Ease(Ease.Linear);
        text.Text = LocalizerUtility.L(string.IsNullOrEmpty(key) ? "Panel_Activating" : key);
    }

    private void FlashBroken()
    {
        brokenBar.Value = sliderMapObjectActivating.Value;
        broken.SetActive(true);
        broken.KillTweens();
        broken.Alpha = 1;
        broken.TweenAlpha(0, FadeSeconds).Delay(FlashSeconds).OnComplete(() => broken.SetActive(false));
    }
}
