using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The one message at the top of a match. A new one replaces the last and starts its time anew.</summary>
[Rectangle]
public sealed class Panel_CenterLabel : Component
{
    private const float FadeSeconds = 0.3f,
        HoldSeconds = 4;

    public Text txtNotice = null!;

    private Tween _fadeIn;

    /// <summary>Taken at the first message, which may come while a cut scene hides everything over the world.</summary>
    private CanvasGroup _canvasGroup => field ??= Transparent();

    /// <param name="text">An empty one hides the panel.</param>
    public void Show(string? text, Color color)
    {
        GameObject.SetActive(!string.IsNullOrEmpty(text));
        if (string.IsNullOrEmpty(text))
            return;
        txtNotice.Text = text.Trim();
        txtNotice.Color = color;
        if (_fadeIn.IsRunning)
            return; // who holds the button at a locked door is told so in every frame, and would never see it
        _canvasGroup.KillTweens();
        _fadeIn = _canvasGroup.TweenAlpha(1, FadeSeconds).OnComplete(FadeOutLater);
    }

    private CanvasGroup Transparent()
    {
        var group = GameObject.GetOrAddComponent<CanvasGroup>();
        group.Alpha = 0;
        return group;
    }

    private void FadeOutLater() => _canvasGroup.TweenAlpha(0, FadeSeconds).Delay(HoldSeconds).OnComplete(() => GameObject.SetActive(false));
}
