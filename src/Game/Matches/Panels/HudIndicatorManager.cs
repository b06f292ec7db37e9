using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Shows the player where a hit came from.</summary>
[Rectangle]
public sealed class HudIndicatorManager : Component
{
    private const float StaySeconds = 0.5f,
        FadeSeconds = 0.8f;

    /// <summary>For so many attackers at once.</summary>
    public CanvasGroup[] marks = [];

    private int _next;

    /// <param name="way">From the player to the attacker.</param>
    /// <param name="eye">What the player sees with: ahead of it is up on the screen.</param>
    public void Show(Vector3 way, Transform eye)
    {
        var mark = marks[_next++ % marks.Length];
        mark.SetActive(true);
        mark.KillTweens();
        mark.Transform.LocalRotation = Rotation.FromEuler(0, 0, eye.Euler.Y - float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)));
        mark.Alpha = 1;
        mark.TweenAlpha(0, FadeSeconds).Delay(StaySeconds).OnComplete(() => mark.SetActive(false));
    }
}
