using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The one message in the middle of a match. A new one replaces the last and starts its time anew.</summary>
[Rectangle]
public sealed class Panel_CenterLabel : Component
{
    private const float FadeSeconds = 0.3f,
        HoldSeconds = 4;

    public Text txtNotice = null!;

    /// <summary>Where it stands in a match that is seen from above: everybody's health is in the upper half there.</summary>
    public Vector2 lowPlace;

    /// <summary>Taken at the first message, which may come while a cut scene hides everything over the world.</summary>
    private CanvasGroup _canvasGroup => field ??= Transparent();

    /// <param name="text">An empty one hides the panel.</param>
    public void Show(string? text, Color color)
    {
        GameObject.SetActive(!string.IsNullOrEmpty(text));
        if (string.IsNullOrEmpty(text))
            return;
        if (Room.Get()?.isPVEMode == true)
            ((RectTransform)Transform).AnchoredPosition = lowPlace;
        txtNotice.Text = text.Trim();
        txtNotice.Color = color;
        _canvasGroup.KillTweens();
        _canvasGroup.TweenAlpha(1, FadeSeconds).OnComplete(FadeOutLater);
    }

    private CanvasGroup Transparent()
    {
        var group = GameObject.GetOrAddComponent<CanvasGroup>();
        group.Alpha = 0;
        return group;
    }

    private void FadeOutLater() => _canvasGroup.TweenAlpha(0, FadeSeconds).Delay(HoldSeconds).OnComplete(() => GameObject.SetActive(false));
}
