using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A hint that stays until the next one replaces it.</summary>
public sealed class Popup_TutorialToast : UIPopup_Base
{
    public Text text = null!;
    public CanvasGroup canvasGroup = null!;

    public void Initialize(string text)
    {
        this.text.Text = text;
        canvasGroup.Alpha = 0;
        canvasGroup.TweenAlpha(1, 0.2f).Unscaled();
    }
}
