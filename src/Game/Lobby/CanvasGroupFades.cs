using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

internal static class CanvasGroupFades
{
    /// <summary>Fades a part of the interface in or out. What cannot be seen is switched off.</summary>
    public static void FadeTo(this CanvasGroup group, bool shown, float seconds, Action? done = null)
    {
        group.KillTweens();
        if (shown)
            group.GameObject.SetActive(true);
        group.Interactable = shown;
        group
            .TweenAlpha(shown ? 1 : 0, seconds)
            .OnComplete(() =>
            {
                group.GameObject.SetActive(shown);
                done?.Invoke();
            });
    }
}
