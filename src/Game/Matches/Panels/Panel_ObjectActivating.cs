using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Fills by itself while the player holds still beside something.</summary>
[Rectangle]
public sealed class Panel_ObjectActivating : Component
{
    public Text text = null!;
    public Bar sliderMapObjectActivating = null!;

    /// <param name="seconds">0 hides it.</param>
    /// <param name="key">Of the text; without one it says that something is being used.</param>
    public void Show(float seconds, string? key)
    {
        sliderMapObjectActivating.KillTweens();
        if (seconds <= float.Epsilon)
        {
            GameObject.SetActive(false);
            return;
        }
        sliderMapObjectActivating.Value = 0; // while nobody sees it, or it would roll back from the last time
        GameObject.SetActive(true);
        sliderMapObjectActivating.TweenValue(1, seconds).From(0f).Ease(Ease.Linear);
        text.Text = LocalizerUtility.L(string.IsNullOrEmpty(key) ? "Panel_Activating" : key);
    }
}
