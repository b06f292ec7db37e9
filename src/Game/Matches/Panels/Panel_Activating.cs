/*
 * Each MAP_OBJECT_ACTIVATING event restarts a bar that fills over the seconds it carries, or hides
 * the panel's content when they are zero or less.
 */
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Fills while the player holds still beside something that takes its time.</summary>
[Rectangle]
public sealed class Panel_Activating : EventBehaviour
{
    public GameObject content = null!;
    public Text text = null!;
    public Bar slider = null!;

    public override void HandleEvent(GameEvent e)
    {
        if (e is not { type: GameEventType.MAP_OBJECT_ACTIVATING, args: [float seconds, ..] })
            return;
        slider.KillTweens();
        content.SetActive(seconds > 0);
        if (seconds <= 0)
            return;
        // A missing or empty second argument falls back to the general text.
        text.Text = LocalizerUtility.L(e.args is [_, string { Length: > 0 } key, ..] ? key : "Panel_Activating");
        slider.TweenValue(1, seconds).From(0f).Ease(Ease.Linear);
    }
}
