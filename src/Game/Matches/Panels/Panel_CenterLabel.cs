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

    public Transform place = null!;

    /// <summary>For when the upper half is taken.</summary>
    public Transform lowPlace = null!;

    /// <summary>Taken at the first message, which may come while a cut scene hides everything over the world.</summary>
    private CanvasGroup _canvasGroup => field ??= Transparent();

    /// <summary>Somebody speaks there, or the match is seen from above, with everybody's health in the upper half.</summary>
    private static bool IsUpperHalfTaken => Room.Get()?.isPVEMode == true || GameManager.Get().GetPopup<Popup_Briefing>() != null;

    /// <param name="text">An empty one hides the panel.</param>
    public void Show(string? text, Color color)
    {
        GameObject.SetActive(!string.IsNullOrEmpty(text));
        if (string.IsNullOrEmpty(text))
            return;
        Transform.SetParent(IsUpperHalfTaken ? lowPlace : place, keepWorldPlacement: false);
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
