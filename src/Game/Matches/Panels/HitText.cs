/*
 * Each hit restarts the pop-up, which shrinks to normal size while it fades in, stays briefly and
 * then hides itself.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Pops up beside a unit that the player has hit.</summary>
[Rectangle]
public sealed class HitText : Component
{
    private const float Scale = 1.8f,
        ShrinkSeconds = 0.2f,
        FadeSeconds = 0.3f,
        StaySeconds = 0.5f;

    public CanvasGroup group = null!;
    public OverUnit place = null!;

    public void Show(MovableUnit unit)
    {
        GameObject.SetActive(true);
        place.Follow(unit);
        // Otherwise the OnComplete of an earlier hit could hide this one too soon.
        group.KillTweens();
        Transform.KillTweens();
        Transform.TweenScale(1, ShrinkSeconds).From(Scale);
        var fade = group.TweenAlpha(1, FadeSeconds).From(0f);
        // Alpha is already 1 here, so this only waits: it hides after 0.3 + 0.5 = 0.8 seconds.
        group.TweenAlpha(1, StaySeconds).After(fade).OnComplete(() => GameObject.SetActive(false));
    }
}
