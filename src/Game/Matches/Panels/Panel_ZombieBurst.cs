using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The screen's edge glows when zombies come near.</summary>
[Rectangle]
public sealed class Panel_ZombieBurst : Component
{
    public CanvasGroup group = null!;
    public Animator zombieBurstAnimator = null!;
    public GameObject goWarning = null!;

    /// <param name="strength">From 0 to 1.</param>
    public void Show(bool visible, float strength)
    {
        goWarning.SetActive(visible);
        GameObject.SetActive(visible);
        if (visible)
            group.Alpha = zombieBurstAnimator.Speed = strength;
    }
}
